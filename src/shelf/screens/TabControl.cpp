#include "shelf/screens/TabControl.hpp"
#include "engine/ui/Widgets.hpp"

void TabControl::started()
{
    if (!tabButtons.empty() && tabButtons[0]) pickTab(tabButtons[0]->object());
}

void TabControl::pickTab(engine::Ref<engine::SceneObject> whichButton)
{
    for (std::size_t i = 0; i < tabButtons.size(); i++) {
        const bool isPicked = tabButtons[i] && whichButton == &tabButtons[i]->object();
        if (i < btnHighlights.size() && btnHighlights[i]) {
            btnHighlights[i]->object().setActive(colorTabs || isPicked);
            if (colorTabs) btnHighlights[i]->color = isPicked ? tabColorOn : tabColorOff;
        }
        if (i < tabParents.size() && tabParents[i]) tabParents[i]->setActive(isPicked);
    }
}
