// The band above the board and everything that flies over it, as they look in every title.
#pragma once
#include "frame/hud/BackgammonStreakView.hpp"
#include "frame/hud/GameTimerCountdownView.hpp"
#include "frame/hud/GameTimerView.hpp"
#include "presentation/kit/Effects.hpp"

namespace engine {
class Scene;
}

struct HudParts {
    engine::Ref<engine::SceneObject> object; // with the view, below two rectangles of the screen's size
    engine::Ref<engine::SceneObject> timeBox, scoreBox;
    engine::Ref<engine::Label> time, score, stage; // in these boxes
    engine::Ref<engine::Image> timePlate, timeIcon, scorePlate, stagePlate;
    engine::Ref<engine::Particles> arrivalBurst;
    engine::Ref<engine::Button> pause, endRound;

    // Only across a wide screen.
    engine::Ref<engine::Button> sound;
    engine::Ref<engine::Image> tierIcon; // how difficult the course is: colour and number
    engine::Ref<engine::Label> tier;
    struct Shots {
        engine::Ref<engine::Image> ball;            // its parent and `last` can be faded
        engine::Ref<engine::SceneObject> last;      // with the last shot's figures
        engine::Ref<engine::Label> strokes, ofHole; // in all, and on this hole
        engine::Ref<engine::Label> power, angle;
    } shots;
};

// GameFrame builds the band, and its wire() adds the title's kind of view and fills it in:
//
//   HudParts parts = buildHud(layer, look, {.hasStages = true});
//   wireHud(parts.object->add<GolfTimerView>(), parts, scene, look);
struct HudRows {
    bool hasStages = false;
    bool hasEndRound = true; // the button below the board
};
HudParts buildHud(engine::SceneObject& parent, const Look& look, const HudRows& rows = {});
HudParts buildWideHud(engine::SceneObject& parent, const Look& look, const HudRows& rows = {}); // golf's
void wireHud(GameTimerView& view, const HudParts& parts, engine::Scene& scene, const Look& look);
// For boards that reach far down: time warnings pass so high above the lower edge of any screen.
void warnAboveButtons(GameTimerView& view, float height = 84);

// The banners at the end of a round: each pops up, stays a moment, fades and switches itself off.
engine::SceneObject& addBannerTemplate(engine::Scene& scene, const std::string& text, std::string_view icon,
                                       engine::Color tint);
// For the titles that have them.
GameTimerCountdownView& buildCountdownOverlay(engine::SceneObject& parent, const HudParts& hud, const Look& look);
engine::SceneObject& addStreakPopupTemplate(engine::Scene& scene, const Look& look);
