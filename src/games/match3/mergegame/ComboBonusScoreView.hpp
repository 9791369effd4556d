// The combo of a tap: it counts the goal blocks up beside the tap, then its bonus flies to the score. A tap whose combo
// comes while the last one still shows gets a popup of its own after it, and every bonus is paid once.
#pragma once
#include "engine/scene/World.hpp"
#include "presentation/sound/AudioModel.hpp"
#include <deque>
#include <functional>

namespace engine {
class Image;
class Label;
} // namespace engine

class ComboBonusScoreView : public engine::Component {
public:
    using Vec3 = engine::Vec3;
    using Payment = std::function<void(Vec3 place, float points)>;

    struct Tier {
        int ComboLength; // its sound plays at this length, its colours follow after it
        engine::Color MainColor, SecondaryColor;
        Sound sound;
    };

    engine::Ref<AudioModel> audioModel;
    std::vector<Tier> tiers;

    // What it shows: the length, and the bonus on its plate.
    engine::Ref<engine::Image> ComboBannerImage;
    engine::Ref<engine::Label> FlavorLabel, PointsLabel;
    engine::Ref<engine::Label> PointsLabelShadow; // optional: says the same
    engine::Color PointsLabelTopColor{1, 1, 1};
    engine::Ref<engine::SceneObject> pointsPlate;

    // Where it stands, in its parent's units.
    float beside = 105;                    // the tap, where a special may just be made
    float room = 110;                      // on the tap's side, for the points that it brings meanwhile
    float highest = 0;                     // of its middle, so that the HUD stays free
    float highestAtEnd = -140;             // the same below the banner that ends the round
    engine::Ref<engine::Transform> points; // has the texts that rise beside it

    void SetStartPosition(Vec3 position) { StartPos = position; } // of the next turn's popup
    // One more step of the running turn. `onDone` gets the bonus of the turn's last step.
    void SetScoreWithComboBonus(float deltaPoints, int comboLength, Payment onDone);
    void FadeOut();           // the turn is over
    void payAll();            // the round is over: what is still open
    float unpaid() const;     // what that would pay now
    void makeRoomForBanner(); // from now on it stands below
    void restart();
    bool isVisible() const { return !turns.empty(); }
    // For the next text that would rise from there: while a combo shows, they stand beside it, one below the other.
    Vec3 freePlace(Vec3 place) const;

    void describe(engine::Description& values) const override;

private:
    struct ComboScore {
        int index;
        float deltaPoints;
    };
    struct Turn {
        Vec3 place;
        Payment onDone; // none: paid
        std::vector<ComboScore> steps = {};
        std::size_t shown = 0;
        bool isOver = false;
        float overTime = 0;
    };
    engine::Routine showTurns();
    engine::Routine DoSequential(Turn& turn);
    engine::Routine rest(float until); // in the scene's time
    void appear(Turn& turn);
    void show(const ComboScore& step);
    void UpdateGradents(int comboLength);
    void pay(Turn& turn);
    bool isTaken(Vec3 line, float height) const;

    Vec3 StartPos{0};
    std::deque<Turn> turns; // the first one shows
    bool isBelowBanner = false;
    float deltaPoints = 0, targetScale = 1;
    engine::RoutineHandle growth, motion;
};
