/*
 * Leads through the tutorial's pages, one visible at a time. created() prepares the view,
 * started() opens the first page, and gotoStage() makes each change: it closes the page shown,
 * then resets and starts the new one. pageVisible tells which page that is, with -1 for none, and
 * is set by highlightKey().
 */
#include "games/pipe/tutorial/PipeIntroController.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "frame/covers/LoadingScreenView.hpp"
#include "frame/covers/TransitionView.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/pipe/tutorial/InstructionAnimView.hpp"
#include <algorithm>

using engine::Store;

void PipeIntroController::created()
{
    instance = Ref(this);
    engine::Input::setMultiTouch(false);
    prepareView();
}

void PipeIntroController::started() { viewHelp(); }

void PipeIntroController::prepareView()
{
    for (const auto& page : pages) page->object().setActive(false);
    // At least one page key is needed: at(0) throws if there is none.
    pageKeyParent = pageKeys.at(0)->transform().parent()->object();
    highlightKey(-1, false);
    if (forcedPlay) homeLabel->text = "Play";
}

void PipeIntroController::viewHelp()
{
    constexpr const char* seenKey = "FTUE_seen_pipe";
    LoadingScreenView::Hide(true);
    Store::setInt(seenKey, Store::getInt(seenKey) + 1);
    // With no page visible, gotoStage() has nothing to close and can't be refused.
    pageVisible = -1;
    gotoStage(startPage);
}

void PipeIntroController::gotoStage(int stage)
{
    if (pageVisible >= 0) {
        InstructionAnimView& shown = *pages[std::size_t(pageVisible)];
        // A page that may not be left yet ignores the request, and nothing has been changed by
        // then.
        if (!shown.canSkip()) return;
        // The page's show() was started by this controller and is stopped here; what the page
        // started itself is stopped by its shutdown().
        stopRoutines();
        shown.shutdown();
        shown.object().setActive(false);
    }
    // With six pages, 6 becomes 5 and -1 becomes 0, so going past either end shows the outermost
    // page again from its beginning.
    stage = std::clamp(stage, 0, int(pages.size()) - 1);
    InstructionAnimView& page = *pages[std::size_t(stage)];
    page.object().setActive(true);
    page.reset();
    // Also records the new page in pageVisible, so it can't be left out as mere decoration.
    highlightKey(stage, true);
    start(page.show());
    Analytics::track("home FTUE Stage " + std::to_string(stage));
}

void PipeIntroController::highlightKey(int key, bool animated)
{
    constexpr float dim = 0.25f;
    // Read before the next line changes it, so the row of keys fades in only when it was away.
    const bool wasActive = pageKeyParent->isActive();
    pageKeyParent->setActive(key >= 0);
    if (key >= 0 && !wasActive) start(Anims::fadeIn(pageKeyParent));
    for (int i = 0; i < int(pageKeys.size()); i++) pageKeys[std::size_t(i)]->color.a = i == key ? 1 : dim;
    pageVisible = key;
    if (animated && key >= 0)
        start(Anims::scale(pageKeys.at(std::size_t(key))->transform(), 0, 1, 1, 0, Anims::Modes::Spring));
}

void PipeIntroController::exitGame()
{
    // The exchange clears forcedPlay: only a forced showing goes on to the tournament, and only
    // once. Any other exit leads straight home.
    if (!std::exchange(*forcedPlay, false))
        return TransitionView::LoadScene(true, AppModel::HomeScene(), transitionColor);
    Analytics::track("FTUE Done");
    // The colour is copied into the callback, which then doesn't depend on this controller.
    openTournament(transitionColor,
                   [color = transitionColor] { TransitionView::LoadScene(true, AppModel::HomeScene(), color); });
}

void PipeIntroController::update()
{
    if (engine::Input::wasBackPressed()) exitGame();
}

void PipeIntroController::describe(engine::Description& values) const { values("page", pageVisible); }
