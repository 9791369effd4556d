/*
 * Presses random buttons of the whole kit and fails at the first complaint. The seed is fixed, so
 * a failing run can be repeated.
 */
#include "shelf/screens/KitGallery.hpp"
#include "engine/base/Random.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/sound/AudioModel.hpp"
#include "tests/presentation/Stage.hpp"

namespace {

// An impatient player: everything open at once, and long frames in between.
TEST_F(Stage, TheWholeKitBearsRandomTaps)
{
    AudioModel::loadSettings();
    engine::registerScene("kit", buildKitGallery);
    engine::loadScene("kit");
    frames(2, 1 / 60.f);
    const Complaints complaints;
    engine::Random chance(5);
    for (int i = 0; i < 2000 && complaints.heard.empty(); i++) {
        // The buttons are gathered anew for each tap, since the one before may have opened, closed
        // or removed some, and old pointers could dangle.
        std::vector<engine::Button*> buttons;
        for (const auto& root : engine::rootObjects())
            for (auto* button : root->allBelow<engine::Button>()) buttons.push_back(button);
        buttons[chance.range(0, int(buttons.size()))]->press();
        frames(chance.range(0, 20), chance.range(0, 10) ? 1 / 60.f : 0.3f);
    }
    EXPECT_THAT(complaints.heard, testing::ElementsAre());
}

} // namespace
