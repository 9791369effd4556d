/*
 * Builds the pause and end dialogs into a canvas and drives them by signals alone, as a game
 * would. Opening and closing take time, so the tests wait 0.4 seconds before they look at a dialog
 * that has closed.
 */
#include "shelf/frame/CommonGameDialogs.hpp"
#include "engine/scene/Animator.hpp"
#include "presentation/kit/Look.hpp"
#include "presentation/screens/Dialogs.hpp"
#include "tests/frame/FrameTesting.hpp"

namespace {

// Adds the dialog's behaviour to parts that have only been built so far, and connects the two that
// it changes: the group of the whole dialog and the transform of its box.
template <class Dialog> Dialog& addDialog(const DialogParts& parts)
{
    auto& dialog = parts.object->add<Dialog>();
    dialog.CanvasGroup = parts.object->get<engine::CanvasGroup>();
    dialog.DialogTransform = parts.box->transform();
    return dialog;
}

class CommonGameDialogsTest : public FrameTest {
protected:
    CommonGameDialogsTest()
    {
        GlobalContext::RegisterSignals(std::make_shared<SignalContextCommon>());
        load([](engine::Scene& scene) {
            engine::SceneObject& canvas = scene.addRect("Canvas");
            canvas.add<engine::Canvas>();
            const Look& look = Look::of("sweeper");
            addDialog<CommonPauseGameDialog>(buildPauseDialog(canvas, look));
            auto& end = addDialog<CommonEndGameDialog>(buildEndDialog(canvas, look));
            auto& animator = end.object().add<engine::Animator>();
            animator.states = {{.name = "Rest"}, {.name = "Open"}};
            animator.transitions = {{"", "Open", "Open"}};
            end.Animator = animator;
        });
    }
};

} // namespace

TEST_F(CommonGameDialogsTest, FollowTheSignals)
{
    EXPECT_FALSE(seen("Game Paused"));
    GlobalContext::Invoke<PauseGameSignal>();
    EXPECT_TRUE(seen("Game Paused"));
    GlobalContext::Invoke<ResumeGameSignal>();
    wait(0.4f);
    EXPECT_FALSE(seen("Game Paused"));

    auto* end = engine::findComponent<CommonEndGameDialog>();
    GlobalContext::Invoke<RequestEndGameSignal>();
    wait(0.4f);
    EXPECT_EQ(end->Animator->state(), "Open");
    EXPECT_TRUE(seen("End this round?"));
    GlobalContext::Invoke<RequestEndGameSignal>(); // closes it again
    wait(0.4f);
    EXPECT_FALSE(seen("End this round?"));
    // A dialog that can't be seen but still blocked input would make the game beneath it deaf to
    // touches.
    EXPECT_FALSE(end->CanvasGroup->blocksInput);

    end->disableSignals();
    GlobalContext::Invoke<RequestEndGameSignal>();
    EXPECT_FALSE(end->IsVisible());
    // Without its signals the dialog ignores the request, but it can still be shown by a direct
    // call.
    end->Show(true);
    EXPECT_TRUE(end->IsVisible());
}
