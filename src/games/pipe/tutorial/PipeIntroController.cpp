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
#include "presentation/kit/ScreenKit.hpp"
#include <algorithm>

using engine::Store;

void PipeIntroController::created()
{
    engine::Input::setMultiTouch(false);
    for (const auto& page : pages) page->object().setActive(false);
    if (forcedPlay) setButtonLabel(*homeButton, "Play");
}

void PipeIntroController::started()
{
    constexpr const char* seenKey = "FTUE_seen_pipe";
    LoadingScreenView::Hide(true);
    Store::setInt(seenKey, Store::getInt(seenKey) + 1);
    gotoStage(startPage);
}

void PipeIntroController::gotoStage(int stage)
{
    if (pageVisible >= 0) {
        InstructionAnimView& shown = *pages[std::size_t(pageVisible)];
        if (!shown.canSkip()) return;
        stopRoutines();
        shown.shutdown();
        shown.object().setActive(false);
    }
    stage = std::clamp(stage, 0, int(pages.size()) - 1);
    InstructionAnimView& page = *pages[std::size_t(stage)];
    page.object().setActive(true);
    page.reset();
    highlightKey(stage);
    start(showPage(page));
    Analytics::track("home FTUE Stage " + std::to_string(stage));
}

engine::Routine PipeIntroController::showPage(Ref<InstructionAnimView> page)
{
    co_await page->show();
    if (page->hideAtEnd) nextStage();
}

void PipeIntroController::highlightKey(int key)
{
    constexpr float dim = 0.25f;
    for (int i = 0; i < int(pageKeys.size()); i++) pageKeys[std::size_t(i)]->color.a = i == key ? 1 : dim;
    start(Anims::scale(pageKeys[std::size_t(key)]->transform(), 0, 1, 1, 0, Anims::Modes::Spring));
    if (pageVisible < 0)
        start(Anims::fadeIn(engine::Ref<engine::SceneObject>(pageKeys[0]->transform().parent()->object())));
    pageVisible = key;
}

void PipeIntroController::exitGame()
{
    if (!std::exchange(*forcedPlay, false)) return TransitionView::LoadScene(true, AppModel::HomeScene());
    Analytics::track("FTUE Done");
    openTournament(Colors::black(), [] { TransitionView::LoadScene(true, AppModel::HomeScene()); });
}

void PipeIntroController::update()
{
    if (engine::Input::wasBackPressed()) exitGame();
}

void PipeIntroController::describe(engine::Description& values) const { values("page", pageVisible); }
