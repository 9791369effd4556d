/*
 * Builds the host's picture and drives it from two sides. Game events reach the animator as the
 * triggers Cheer, Worry and Win through the flavor view, while a small component polls the round
 * each frame for the flags IsTight and IsAlone. Each mood is a state whose two tracks set picture,
 * height and tilt. The names of states, triggers and flags are plain text and must agree between
 * the states, the transitions and the calls that set them.
 */
#include "games/match3/round/MatchHost.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Input.hpp"
#include "games/match3/board/MatchGameFlavorView.hpp"
#include "games/match3/round/MatchRoundController.hpp"

using engine::Animator;
using engine::Curve;
using engine::Ref;
using engine::Vec3;

namespace {

// Tells the animator what no event does: how much is left, and whether anybody is there.
class Watches : public engine::Component {
public:
    Ref<Animator> animator;

protected:
    void update() override
    {
        constexpr float lateSeconds = 10, sleepSeconds = 12;
        MatchRoundController* round = MatchRoundController::instance->get();
        if (!round) return;
        // A held mouse button or any finger on the screen counts as somebody being there.
        const bool isTouched = engine::Input::isMouseHeld() || !engine::Input::touches().empty();
        const bool mayMove = round->isMatchInputActive(); // what the last round left is no worry of the next
        // A turn under way or an open pregame view also sets the time back to 0, so the twelve
        // seconds run only while a move is possible, and a sleeper wakes when a swap begins.
        idleTime = isTouched || !mayMove ? 0 : idleTime + engine::Time::delta();
        animator->setBool("IsTight", mayMove && (round->getTimeNow() <= lateSeconds || round->hasFewMoves()));
        animator->setBool("IsAlone", idleTime > sleepSeconds);
    }

private:
    float idleTime = 0;
};

} // namespace

MatchGameFlavorView& addHost(engine::SceneObject& parent, const Place& place)
{
    using enum MatchGameFlavorView::Event;
    engine::Image& image = addPicture(parent, "match3/host-idle", place);
    engine::SceneObject& object = image.object();
    object.name = "Host";
    const Ref<engine::Transform> node = object.transform();
    // Taken before the first hop. Hops are added to this fixed place, so they can't pile up and
    // shift the host.
    const Vec3 rest = node->localPosition();

    // By mood: the picture, a hop as high as this, a nod as wide as that.
    const auto mood = [&](const char* name, const char* picture, float length, float hop, float nod,
                          const char* next = "") {
        const auto* sprite = engine::Sprite::find(std::string("match3/host-") + picture);
        // With a hop of 8 it rises to 8, lands, rises to 4 and rests from 0.6 seconds on, so a
        // length must be greater than 0.6.
        const Curve hops = Curve::smooth({{0, 0}, {0.15f, hop}, {0.3f, 0}, {0.45f, hop / 2}, {0.6f, 0}, {length, 0}});
        // Starts and ends at the same angle, so that a looping mood has no jerk at the seam.
        const Curve nods = Curve::smooth({{0, -nod}, {length / 2, nod}, {length, -nod}});
        // A mood with a next one plays once and hands over; the others loop. The tracks capture by
        // value because they outlive this call.
        return Animator::State{.name = name,
                               .length = length,
                               .isLooping = !*next,
                               .next = next,
                               .tracks = {{hops,
                                           [image = Ref(image), node, rest, sprite](float y) {
                                               image->sprite = sprite;
                                               node->setLocalPosition(rest + Vec3(0, y, 0));
                                           }},
                                          {nods, [node](float angle) {
                                               node->setLocalAngles({0, 0, angle});
                                           }}}};
    };
    auto& animator = object.add<Animator>();
    animator.states = {mood("Idle", "idle", 2.4f, 0, 3), mood("Happy", "happy", 1.2f, 8, 0, "Idle"),
                       mood("Worried", "worried", 2.4f, 0, 1.5f), mood("Asleep", "asleep", 4.8f, 0, 2),
                       mood("Won", "happy", 1.2f, 8, 0)};
    // IsTight is tested from Idle. A cheer in a tight moment therefore plays out as Happy, passes
    // to Idle and from there goes back to Worried.
    animator.transitions = {{"", "Cheer", "Happy"},        {"", "Win", "Won"},
                            {"", "Worry", "Worried"},      {"Idle", "IsTight", "Worried"},
                            {"Idle", "IsAlone", "Asleep"}, {"Asleep", "!IsAlone", "Idle"}};
    object.add<Watches>().animator = animator;

    auto& view = object.add<MatchGameFlavorView>();
    view.animator = animator;
    view.stateInit = "Idle";
    view.setTriggers({CascadeMatch, PowerupCreatedRocket, PowerupCreatedBomb, PowerupCreatedSpin,
                      PowerupTriggeredRocket, PowerupTriggeredBomb, PowerupTriggeredSpin, ComboTriggeredDoubleRocket,
                      ComboTriggeredTripleRocket, ComboTriggeredDoubleBomb, ComboTriggeredSpinRocket,
                      ComboTriggeredSpinBomb, ComboTriggeredSpinSpin, GoalAdvanced, GoalCompleted},
                     "Cheer");
    view.setTriggers({BoardLocked, OutOfTime, OutOfMoves}, "Worry");
    view.setTriggers({GameCompleted}, "Win");
    return view;
}
