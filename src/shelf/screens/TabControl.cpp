/*
 * Picks one tab by its button's object and updates highlights and pages by the same index. The
 * objects are gathered on creation, so buttons added to the list later are not known.
 */
#include "shelf/screens/TabControl.hpp"
#include "engine/ui/Widgets.hpp"

void TabControl::created()
{
    btnParents.clear();
    // Empty slots are kept as null, so that the indexes still match the other lists.
    for (const auto& button : tabButtons) btnParents.push_back(button ? &button->object() : nullptr);
}

void TabControl::started()
{
    if (!btnParents.empty()) pickTab(btnParents[0]);
}

void TabControl::pickTab(engine::Ref<engine::SceneObject> whichButton)
{
    for (std::size_t i = 0; i < btnParents.size(); i++) {
        // Without the first check, picking null would match each empty slot.
        const bool isPicked = btnParents[i] && whichButton == btnParents[i];
        // Highlights and pages are optional: the lists may be shorter than the buttons or have
        // gaps.
        if (i < btnHighlights.size() && btnHighlights[i]) {
            btnHighlights[i]->object().setActive(colorTabs || isPicked);
            if (colorTabs) btnHighlights[i]->color = isPicked ? tabColorOn : tabColorOff;
        }
        if (i < tabParents.size() && tabParents[i]) tabParents[i]->setActive(isPicked);
    }
}
