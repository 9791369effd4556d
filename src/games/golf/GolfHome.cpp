// The home screen: the buttons stand in the garden, and the player may pick a ball.
#include "engine/draw/Camera.hpp"
#include "engine/scene/World.hpp"
#include "frame/Sounds.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/golf/GolfHelp.hpp"
#include "games/golf/course/GolfBallColors.hpp"
#include "games/golf/home/GolfHomeGarden.hpp"
#include "games/golf/home/HomeGolfBallSelector.hpp"
#include "games/golf/home/HomeTimeOfDayController.hpp"
#include "presentation/kit/BackdropBlur.hpp"

using namespace engine;

namespace {

Image& addBall(SceneObject& parent, const Place& place, int index)
{
    // The tint goes to the ball alone. The light is a child picture over it, so a later change of
    // the ball's colour need not touch it, and it follows the ball's place.
    Image& ball = addPicture(parent, "golf/ball", place, golfBallColor(index));
    addPicture(ball.object(), "golf/ball-light", {0, 0, place.width, place.height});
    return ball;
}

// The button's ball has the colour that was picked.
class ShowsBall : public Component {
public:
    // Both must be set before the first update, which reads them unchecked; addBallButton does so
    // right after adding the component.
    Ref<HomeGolfBallSelector> picker;
    Ref<Image> ball;

private:
    // Asks for the choice at every update instead of waiting for news of it, so it is right
    // however the selection came about.
    void update() override { ball->color = golfBallColor(picker->selectedBall); }
};

// Lies under the ball in its slot.
SceneObject& addMark(SceneObject& slot, const Look& look)
{
    // An empty box holds the three pictures, so that the mark can be moved as one.
    SceneObject& mark = addBox(slot, "Chosen", {});
    addPicture(mark, "board", {0, -1, 60, 76}, Paint::switchedOn, 0.5f);
    addPicture(mark, "box", {0, 0, 48, 60}, look.theme.card);
    addSeal(mark, "icon-submit", {23, 32, 24}, Paint::switchedOn, {});
    return mark;
}

void addSlots(SceneObject& box, const Look& look, HomeGolfBallSelector& picker)
{
    // Slots stand 52 apart and are 48 wide, which leaves gaps of 4. Slot 0 is at -156 and slot 3
    // at 0, so the row is centred for seven balls; another count needs another first.
    constexpr float first = -156, step = 52, y = 32;
    for (int i = 0; i < golfBallCount; i++) {
        SceneObject& slot = addBox(box, "Ball " + std::to_string(i + 1), {first + step * float(i), y, 48, 60});
        Image& well = addPicture(slot, "box", {0, 0, 48, 60}, look.theme.well);
        well.takesHits = true;
        auto& button = slot.add<Button>();
        button.target = well;
        // The index is captured by value, since the loop's variable is gone by the time of a
        // click.
        button.clicked.add([picker = Ref(picker), i] { picker->selectBall(i); });
        // Added once for each ball, so that index i here belongs to ball i. The holder comes
        // before the ball among the slot's children, to lie beneath it.
        picker.ballSelections.emplace_back(addBox(slot, "Mark", {}).transform());
        addBall(slot, {0, 2, 36, 36}, i);
    }
    // Starts in the first slot, so there must be at least one ball: front of an empty list is
    // undefined.
    picker.selectIcon = addMark(picker.ballSelections.front()->object(), look).transform();
}

HomeGolfBallSelector& addPicker(SceneObject& overlay, const Look& look)
{
    SceneObject& panel = addLayer(overlay, "BallPicker");
    addDim(panel).object().add<BackdropBlur>();
    SceneObject& fit = addMiddleGroup(panel, "Fit", 145, -125);
    fit.need<MiddleGroup>().width = 430;
    SceneObject& box = addLayer(fit, "Box");
    popIn(box, 0);
    auto& picker = panel.add<HomeGolfBallSelector>();
    picker.startedAwake = true;
    // Takes the hits itself, so that a tap between the slots does not reach the dimmed layer
    // behind.
    addPicture(box, "panel-light", {0, -4, 420, 236}).takesHits = true;
    addRibbon(box, "Pick your ball", {0, 112, 256, 60}, look.accent.base, look.onAccent);
    addSlots(box, look, picker);
    addText(box, "It flies in your rounds, too.", {0, -28}, {.color = look.theme.secondText, .font = "Medium"});
    addButton(box, {.label = "Done", .icon = "icon-submit", .size = Type::primary}, {0, -75, 240, 60})
        .clicked.add([picker = Ref(picker)] { picker->hidePanel(); });
    return picker;
}

void addBallButton(const HomeFrame& frame, HomeGolfBallSelector& picker)
{
    Button& button = popIn(addRoundButton(*frame.buttons, "", {-143.5f, -36, 48, 52, From::TopRight}), 5);
    button.object().name = "Pick ball";
    button.clicked.add([picker = Ref(picker)] { picker->togglePanel(); });
    auto& shows = button.object().add<ShowsBall>();
    shows.picker = picker;
    // Colour 0 is only a start; ShowsBall replaces it with the picked one at its first update.
    shows.ball = addBall(button.face->object(), {0, 0, 27, 27}, 0);
}

void addTimeOfDay(const HomeFrame& frame, GradientSky& sky)
{
    // The day and night loops go into the home screen's own sound model, which the controller of
    // the hours then shares.
    HomeAudioModel& sounds = *frame.sounds;
    sounds.timeOfDay = addSound(sounds.object(), "day", true);
    sounds.timeOfDayNight = addSound(sounds.object(), "night", true);
    auto& hours = frame.system->add<HomeTimeOfDayController>();
    hours.audioModel = sounds;
    hours.skyModel = sky;
    // The four times rise from day through night and back towards day, and should stay in this
    // order.
    hours.timeDayActive = 2;
    hours.timeNightReady = 120;
    hours.timeNightActive = 150;
    hours.timeDayReady = 240;
}

void buildGolfHome(Scene& scene)
{
    scene.screen = {667, 375};
    scene.meter = 2; // a ball
    HomeFrame frame(scene, Look::of("golf"), {.help = golfHelp(), .scoreGuide = golfScoreGuide(), .showsWorld = true});
    // Built before the hours and the picker, which need its sky and its shooter.
    const GolfHomeGarden garden = addGolfHomeGarden(scene, *frame.worldCamera);
    addTimeOfDay(frame, *garden.sky);
    HomeGolfBallSelector& picker = addPicker(*frame.overlay, frame.look);
    // Takes over the pulldown's place among the siblings, so that the pulldown comes after the
    // picker and lies over it.
    picker.transform().setSiblingIndex(frame.pulldown->transform().siblingIndex());
    picker.shooter = garden.shooter;
    addBallButton(frame, picker);
    frame.addIntro();
    auto& home = frame.wire<HomeScreenController>();
    // A cover is a pair: the first function tells whether the picker is open, the second closes
    // it. With both, the home screen can deal with the panel without knowing its type.
    home.addCover([picker = Ref(picker)] { return picker->shown; }, [picker = Ref(picker)] { picker->hidePanel(); });
}

} // namespace

// Instantiated explicitly to tie the builder to the name "GolfHome"; the builder itself stays
// hidden in the unnamed namespace.
template struct engine::RegisteredScene<"GolfHome", buildGolfHome>;
