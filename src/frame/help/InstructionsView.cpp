/*
 * Runs the help panel from opening to closing. Opening brings the panel to full alpha, hides the
 * objects behind it, sets up each page and shows the first; later page changes arrive through
 * pageUpdated(). Closing has two steps: beginToClose() claims the closing and brings the
 * background back, close() deactivates the panel and tells the delegate, and hideInstructions()
 * puts a fade between them. isClosing stays set after closing and is cleared by the next
 * showInstructions().
 */
#include "frame/help/InstructionsView.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/SoundSets.hpp"

using engine::blend;
using engine::Ref;
using Modes = Anims::Modes;

namespace {

constexpr const char* readKey = "HelpRead";
constexpr std::uint32_t uiLayerOnly = 1u << engine::Layer::UI, everyLayer = 0x7FFFFFFF;

// By the unscaled clock: the pages also open from the pause dialog, while the game's time stands still.
engine::Routine fade(engine::SceneObject& object, float from, float to, std::function<void()> onDone = {})
{
    const auto show = [object = Ref(object), from, to](float p) { Tools::setAlpha(object, blend(from, to, p)); };
    return Anims::interpUnscaled(0.3f, Modes::EaseInOut, show, std::move(onDone));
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
        // An intro page without sounds of its own gets the panel's here, before it is set up and
        // shown.
        if (auto* intro = dynamic_cast<InstructionPageIntro*>(page.get()); intro && !intro->audioModel)
            intro->audioModel = audioModel;
        page->setupPage();
    }
    scrollView->pageDelegate = this;
    scrollView->setPage(0, false);
    pages.front()->showPage(true);
    // The first page is noted at opening, so a guide of a single page counts as read at once: 0 +
    // 1 equals pages.size().
    noteReading(0);
    if (audioModel) audioModel->Play(audioModel->helpShown);
}

void InstructionsView::hideInstructions()
{
    if (!beginToClose()) return;
    start(fade(object(), 1, 0, [self = Ref(this)] {
        if (self) self->close();
    }));
}

bool InstructionsView::beginToClose()
{
    // The exchange runs only for a visible panel, so a call on a closed one leaves isClosing
    // alone. During the fade a second call finds it true and returns false, which keeps the sound
    // and the background's fades from starting twice.
    if (!isVisible() || std::exchange(isClosing, true)) return false;
    if (audioModel) audioModel->Play(audioModel->helpHide);
    showWhatIsBehind();
    return true;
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
    // The delegate hears of it last, when the camera and the panel have already been dealt with.
    if (viewDelegate) viewDelegate->instructionsDone();
}

bool InstructionsView::isVisible() const { return object().isActiveInScene(); }

bool InstructionsView::wasRead() { return engine::Store::getInt(readKey) > 0; }

void InstructionsView::noteReading(std::size_t page) const
{
    if (notesReading && page + 1 == pages.size()) engine::Store::setInt(readKey, 1);
}

void InstructionsView::pageUpdated(int page)
{
    if (!Extensions::isValidIndex(pages, page) || !pages[page]) return;
    noteReading(std::size_t(page));
    pages[page]->showPage(true);
    if (audioModel) audioModel->Play(audioModel->pageChanged);
}

void InstructionsView::describe(engine::Description& values) const
{
    values("page", scrollView ? scrollView->curPage : 0);
}
