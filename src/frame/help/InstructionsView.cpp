#include "frame/help/InstructionsView.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/SoundSets.hpp"

using engine::blend;
using engine::Ref;
using engine::Vec2;
using Modes = Anims::Modes;

namespace {

constexpr std::uint32_t uiLayerOnly = 1u << engine::Layer::UI, everyLayer = 0x7FFFFFFF;

// By the unscaled clock: the pages also open from the pause dialog, while the game's time stands still.
engine::Routine fade(engine::SceneObject& object, float from, float to, std::function<void()> onDone = {})
{
    const auto show = [object = Ref(object), from, to](float p) { Tools::setAlpha(object, blend(from, to, p)); };
    return Anims::interpUnscaled(0.3f, Modes::EaseInOut, show, std::move(onDone));
}

// What they haven't told when the panel closes is neither shown nor heard any more.
void hush(const std::vector<Ref<InstructionPage>>& pages)
{
    for (const auto& page : pages) page->stopRoutines();
}

} // namespace

void InstructionsView::showInstructions(IInstructionViewDelegate* del)
{
    viewDelegate = del;
    isClosing = false;
    stopRoutines(); // a panel still on its way out would close itself again
    Extensions::Activate(Ref(object()));
    Tools::setAlpha(Ref(object()), 1);
    if (adjustCameraLayerFilters && mainCam) mainCam->mask = uiLayerOnly;
    for (const auto& behind : hideObjs)
        if (behind) Tools::setAlpha(Ref(behind->get<engine::CanvasGroup>()), 0);
    for (const auto& page : pages) {
        if (auto* intro = dynamic_cast<InstructionPageIntro*>(page.get()); intro && !intro->audioModel)
            intro->audioModel = audioModel;
        page->setupPage();
    }
    scrollView->pageDelegate = this;
    scrollView->setPage(0, false);
    pages.front()->showPage(true);
    if (audioModel) audioModel->Play(audioModel->helpShown);
}

void InstructionsView::hideInstructions()
{
    if (!isVisible() || isClosing) return;
    isClosing = true;
    hush(pages);
    if (audioModel) audioModel->Play(audioModel->helpHide);
    showWhatIsBehind();
    start(fade(object(), 1, 0, [self = Ref(this)] {
        if (self) self->close();
    }));
}

// These fades belong to the objects themselves, or closing the panel would cut them short.
void InstructionsView::showWhatIsBehind()
{
    for (const auto& behind : hideObjs) {
        if (behind && behind->isActiveInScene())
            behind->transform().start(fade(*behind, 0, 1));
        else
            Tools::setAlpha(behind, 1);
    }
}

void InstructionsView::close()
{
    if (adjustCameraLayerFilters && mainCam) mainCam->mask = everyLayer;
    Extensions::Deactivate(Ref(object()));
    if (viewDelegate) viewDelegate->instructionsDone();
}

bool InstructionsView::isVisible() const { return object().isActiveInScene(); }

void InstructionsView::pageUpdated(int page)
{
    if (!Extensions::isValidIndex(pages, page) || !pages[page]) return;
    pages[page]->showPage(true);
    if (audioModel) audioModel->Play(audioModel->pageChanged);
}

void InstructionsView::describe(engine::Description& values) const
{
    values("page", scrollView ? scrollView->curPage : 0);
}

void InstructionsViewAnimator::HideInstructions()
{
    if (!InstructionsView->isVisible() || InstructionsView->isClosing) return;
    InstructionsView->isClosing = true;
    hush(InstructionsView->pages);
    if (const auto& sounds = InstructionsView->audioModel) sounds->Play(sounds->helpHide);
    InstructionsView->showWhatIsBehind();

    const engine::Rect button = HelpButton->rect().rect();
    const Vec2 size = AnimationRoot->rect().size(), place = AnimationRoot->anchoredPosition();
    const engine::Vec3 target = AnimationRoot->toLocal(HelpButton->transform().position());
    const Vec2 end{size.x / 2 + target.x - button.width, -button.height};

    // First narrow and across, then flat and up into the button.
    start(Anims::interp(0.1f, 0, Modes::Linear,
                        [panel = Ref(rect()), place, end, narrow = 1 - button.width / size.x](float t) {
                            panel->setAnchoredPosition(blend(place, end, t));
                            panel->setLocalScale({1 - narrow * t, panel->localScale().y, 1});
                        }));
    start(Anims::interp(
        0.15f, 0.07f, Modes::Linear,
        [panel = Ref(rect()), y = end.y, way = end.y + size.y / 2 + target.y](float t) {
            panel->setAnchoredPosition({panel->anchoredPosition().x, y + way * t});
            panel->setLocalScale({panel->localScale().x, 1 - 0.99f * t, 1});
        },
        {},
        [self = Ref(this), place] {
            if (self) self->finish(place);
        }));
}

void InstructionsViewAnimator::finish(Vec2 rootPlace)
{
    const engine::Vec3 low = HelpButton->transform().position(), high = low + engine::Vec3(0, 20, 0);
    HelpButton->start(
        Anims::move(HelpButton->transform(), low, high, 0.1f, 0, Modes::EaseOut, [button = HelpButton, low, high] {
            if (button) button->start(Anims::move(button->transform(), high, low, 0.1f, 0, Modes::EaseIn));
        }));
    rect().setLocalScale(1);
    AnimationRoot->setAnchoredPosition(rootPlace);
    rect().setAnchoredPosition({0, 0});
    InstructionsView->close();
}
