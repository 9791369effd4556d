/*
 * Opens one end dialog over another and lets the first close meanwhile, checking every frame that
 * the dimming stays even and the camera's blur stays on.
 */
#include "Stage.hpp"
#include "engine/draw/Camera.hpp"
#include "presentation/screens/Dialogs.hpp"

namespace {

TEST_F(Stage, DialogsOverEachOtherDarkenAndBlurTheGameOnce)
{
    engine::SceneObject& canvas = *engine::findObject("Canvas");
    auto& camera = make<engine::Camera>();
    camera.blur.BlurSize = 7; // as its scene likes it
    const auto build = [&] { return engine::Ref(&makeDialog<AlertDialog>(buildEndDialog(canvas, Look::of("golf")))); };
    const auto first = build(), second = build();
    // What of the game's light comes through both dims.
    const auto light = [&] {
        // Each active dialog lets through 1 minus its dim's alpha times its group's alpha. One
        // fully shown leaves 0.34, while two at once would leave about 0.34 * 0.34 = 0.12, which
        // the tolerance of 0.06 rules out.
        float light = 1;
        for (const auto& dialog : {first, second})
            if (dialog->object().isActive())
                light *= 1 - dialog->object().find("Dim")->get<engine::Image>()->color.a *
                                 dialog->object().get<engine::CanvasGroup>()->alpha;
        return light;
    };
    first->show(true);
    seconds(0.5f);
    EXPECT_NEAR(light(), 0.34f, 0.001f);
    second->show(true);
    for (int i = 0; i < 60; i++) {
        if (i == 30) first->hide(true);
        frames(1, 1 / 60.f);
        EXPECT_NEAR(light(), 0.34f, 0.06f) << "no flicker while one takes over from the other";
        EXPECT_EQ(camera.blur.finalBlend, 1);
        EXPECT_EQ(camera.blur.BlurSize, 7);
    }
    second->hide(true);
    seconds(0.5f);
    EXPECT_EQ(light(), 1);
    EXPECT_EQ(camera.blur.finalBlend, 0);
}

} // namespace
