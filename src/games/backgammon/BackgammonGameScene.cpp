// The game scene. All that lies on the board is drawn for a screen 375 units wide; distances of flights are counted on
// a canvas of 640. From below:
//
//   GameCanvas   panel, board, points, dice, stacks with what rests on them, bursts
//   (the world)  trails
//   Flights      checkers on their way
//   HudCanvas    clock, score, buttons, popups
#include "engine/scene/Animator.hpp"
#include "frame/GameFrame.hpp"
#include "games/backgammon/BackgammonHelp.hpp"
#include "games/backgammon/board/BackgammonBoard.hpp"
#include "games/backgammon/board/BackgammonDiceView.hpp"
#include "games/backgammon/board/BackgammonParts.hpp"
#include "games/backgammon/board/BackgammonTemplates.hpp"
#include "games/backgammon/round/BackgammonGameController.hpp"
#include "games/backgammon/round/BackgammonPanels.hpp"
#include "games/backgammon/round/BackgammonTipView.hpp"
#include "presentation/kit/Effects.hpp"
#include "presentation/motion/AnimAutoBase.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"
#include "presentation/sound/BackgammonAudioModel.hpp"

using namespace engine;
using namespace BackgammonParts;
using Team = Checker::Team;

namespace {

constexpr Vec2 stackSize{42, 158};
// Centres, measured from the middle of the table. With a stack height of 158 the upper row spans 8
// to 166 and the lower one -226 to -68. The 76 units between them hold the dice, which stand at
// -31 and are 60 high.
constexpr float upperRow = 87, lowerRow = -147, sideColumn = 148;
// Slightly more than the stack width of 42, so neighbours do not overlap. The outermost points are
// centred 105.8 from the middle and end at 126.8, just short of the side stacks, which begin at
// 127.
constexpr float pointPitch = 42.32f;

BackgammonAudioModel& addTitleSounds(SceneObject& system)
{
    SceneObject& object = system.add("TitleSounds");
    auto& sounds = object.add<BackgammonAudioModel>();
    sounds.pitchRandomSmall = 0.01f; // the clips are in tune with the music
    const auto clip = [&](std::string_view name) { return addSound(object, name); };
    sounds.buttonTapped = clip("tap");
    sounds.music = {addSound(object, "backgammon", true)};
    sounds.stackSelect = clip("pickup");
    sounds.stackDeselect = clip("drop");
    sounds.goalOpen = clip("unlock");
    sounds.goalClose = clip("lock");
    sounds.noMove = clip("swap-back");
    sounds.playerCaptured = {clip("checker-hit")};
    sounds.checkMoved = {clip("slide")};
    sounds.playerCheckPlaced = sounds.cpuCheckPlaced = addSounds(object, "checker");
    sounds.playerCheckPlacedInBar = clip("land-hard-01");
    sounds.blockCombo = sounds.checkScored = addSounds(object, "bonus");
    sounds.captureStreak = addSounds(object, "streak");
    // Repeats the first clip at the front, so clips a, b, c become a, a, b, c: index 1 gives the
    // first clip, and index 0 is still a valid one. There must be at least one clip, as front()
    // needs an element.
    sounds.captureStreak.insert(sounds.captureStreak.begin(), sounds.captureStreak.front()); // streaks count from 1
    sounds.streakBroken = clip("streak-lost");
    sounds.bonusNoCap = clip("magic");
    sounds.bonusOneCap = clip("star-03");
    sounds.dieRolled = sounds.dieRolledCPU = addSounds(object, "dice-roll");
    sounds.dieRolledDouble = clip("dice-double");
    sounds.timesUp = clip("time-up");
    sounds.gameDoneComplete = clip("complete"); // also when the time is up
    sounds.gameDoneTimeout = sounds.gameDoneNoMoves = sounds.gameDoneManual = clip("round-end");
    return sounds;
}

// Moves the alpha of a light between two values and leaves its colour alone. The colour is read
// once, here, so it has to be set on the image before this call.
void breathe(Image& light, float from, float to)
{
    auto& breath = light.object().add<AnimAutoColorGradient>();
    breath.graphics = {light};
    breath.gradient = {{{0, light.color.withAlpha(from)}, {1, light.color.withAlpha(to)}}};
    breath.animMode = Anims::Modes::EaseInOut;
}

// ---- stacks

CheckerStack& addStack(SceneObject& parent, const std::string& name, Vec2 at, float basePosOffset)
{
    SceneObject& object = addBox(parent, name, {at.x, at.y, stackSize.x, stackSize.y});
    // Turns every stack above the middle by half, so that "down" inside a stack points to the
    // outer edge of the table in both rows. A child at local y -57 lies at 144 in the upper row
    // and at -204 in the lower one. Whatever must be readable has to be turned back.
    object.transform().setLocalAngles({0, 0, at.y > 0 ? 180.f : 0.f});
    object.add<Image>().color.a = 0; // takes the finger
    auto& stack = object.add<CheckerStack>();
    stack.stackParent = object.transform();
    stack.basePosOffset = basePosOffset;
    stack.pathAnglePlayer = stack.pathAngleCPU = -25;
    return stack;
}

// On `ground`, which lies in what holds them all.
MoveMarks addMoveMarks(SceneObject& marks, SceneObject& ground, float y)
{
    // Braces are evaluated from left to right, so both chips are added before the text and lie
    // below it.
    return {marks, addMoveChip(ground, false, {0, y}), addMoveChip(ground, true, {0, y}),
            addText(ground, "", {0, y + 2, 44}, {.color = Paint::onPrimary, .figures = Label::Figures::Compact})};
}

// The code lifts what tells the move above the checkers; what lies under them lights up with it.
CheckerStack& addTrackStack(SceneObject& parent, int index, Vec2 at)
{
    const Color highlight = Look::dark.highlight;
    CheckerStack& stack = addStack(parent, "Stack" + std::to_string(index), at, -14.35f);
    SceneObject& object = stack.object();
    // The stack keeps separate objects for being selected and for being the target of a drag, so
    // each can be switched without the other.
    stack.stackSelected = addWell(object, highlight.withAlpha(0.47f)).object();
    stack.stackSelectedOutline = addPoint(object, highlight).object();
    SceneObject& target = addLayer(object, "DropsHere");
    addWell(target, highlight.withAlpha(0.9f));
    // Four percent larger than the outline of a selected stack, so the target of a drag stands out
    // from it.
    addPoint(target, highlight).transform().setLocalScale(1.04f);
    stack.stackDragTargetGlow = target;
    stack.goalMoveParent = addPicture(object, "icon-arrow-left", {0, 77, 15, 15}, highlight).object();

    SceneObject& marks = addLayer(object, "Move");
    SceneObject& upright = addBox(marks, "Upright", {0, 73, 48, 34});
    // Assigns only the MoveMarks part of the stack. The lights and offsets set above keep their
    // values.
    static_cast<MoveMarks&>(stack) = addMoveMarks(marks, upright, -1);
    // The chips and the text hang on a box of their own, so that it can be turned upright while
    // the stack stays as it is. Without this the figures on the upper row would stand on their
    // heads.
    stack.transformsToOrientVertically = {upright.transform()};
    return stack;
}

// At its own edge of the board: that tells on which side it lies.
CheckerStack& addSideStack(SceneObject& parent, const char* name, Vec2 at, bool isGoal)
{
    // The anchor's horizontal share: 1 is the right edge of the parent, 0 the left. The parent's
    // width is read now, so the parent must have its size before the stack is added.
    const float edge = at.x > 0 ? 1 : 0, width = parent.rect().width();
    CheckerStack& stack = addStack(parent, name, at, isGoal ? -16.85f : -14.35f);
    if (isGoal) stack.maxHeightFill = 0.8f; // the rest is for the mark of the last moves
    stack.isGoal = isGoal;
    stack.isBar = !isGoal;
    stack.rect().setAnchor({edge, 0.5f});
    // Converts a distance from the middle into one from the edge, so the stack stays in the place
    // that addStack gave it. With a parent 375 wide, x = 148 becomes 148 - 187.5 = -39.5 from the
    // right edge, and x = -148 becomes 39.5 from the left one.
    stack.rect().setAnchoredPosition({at.x - (edge - 0.5f) * width, at.y});
    return stack;
}

// A faint checker at the outer end of an empty bar, showing whose bar it is.
void addGhost(CheckerStack& bar, Team team)
{
    Image& ghost = addCheckerPicture(bar.object(), team, {0, -57});
    ghost.color.a = 0.16f;
    // Sets the angle in the world, not the local one, and so undoes the half turn of the
    // computer's bar, which lies in the upper row.
    ghost.transform().setAngles({0, 0, 0});
    bar.transformsToOrientVertically = {ghost.transform()};
}

Ref<RectTransform> addGround(SceneObject& parent, const char* name, Vec2 at)
{
    SceneObject& ground = addBox(parent, name, {at.x, at.y, 41, 156});
    addPicture(ground, "box", {0, 0, 41, 156}, feltDeep, 0.8f);
    // The cast is unchecked: it relies on addBox giving its object a RectTransform.
    return static_cast<RectTransform*>(&ground.transform());
}

// Lock and open look, and the marks for moves that lead here.
void addGoalLooks(BackgammonBoard& board)
{
    // Needs the player's goal stack as well as its ground. That is why addStacks calls this at its
    // end, and why addGrounds has to run before addStacks.
    SceneObject& ground = board.playerGoalStackBG->object();
    ground.add<BackgammonGoalView>();
    SceneObject& open = addLayer(ground, "Open");
    breathe(addPicture(open, "fx-disc", {0, 0, 60, 178}, glow), 0.35f, 0.6f);
    addPicture(open, "box", {0, 0, 41, 156}, Colors::sunRamp.base, 0.8f);
    addPicture(open, "box", {0, 0, 33, 148}, 0x5E4A1E_rgb, 0.6f);
    addSparkle(open, {0, 0, 36, 120}, glow);
    board.goalOpenParents = {open};
    board.goalClosedParent = addPicture(ground, "icon-lock", {0, 0, 22, 22}, 0x7FB3A2_rgb).object();

    auto& highlight = ground.add<CheckerGoalHighlight>();
    highlight.goalCheckerStack = board.playerGoalStack;
    // Grounds are not turned, unlike the stacks on them, so one layer serves both as the marks and
    // as what carries the chips. No upright box is needed here.
    const auto addMarks = [&](const char* name, float y) {
        SceneObject& marks = addLayer(ground, name);
        return addMoveMarks(marks, marks, y);
    };
    highlight.top = addMarks("TopMove", -74);
    highlight.bottom = addMarks("BottomMove", 72);
    board.goalHighlight = highlight;
    // These lights hang on the stack, not on its ground. They use the same two strengths as the
    // wells of the track stacks, so a lit goal looks as bright as a lit point.
    const auto addLight = [&board](float alpha) {
        return &addWell(board.playerGoalStack->object(), Look::dark.highlight.withAlpha(alpha)).object();
    };
    board.playerGoalStack->stackSelected = addLight(0.47f);
    board.playerGoalStack->stackDragTargetGlow = addLight(0.9f);
}

constexpr Vec2 playerGoal{sideColumn, upperRow}, computerBar{-sideColumn, upperRow};
constexpr Vec2 computerGoal{sideColumn, lowerRow}, playerBar{-sideColumn, lowerRow};

// Indices run from the lower right to the left and then along the upper row to the right. Index 0
// lies at x = 105.8 below, 5 at -105.8 below, 6 at -105.8 above, and 11 at 105.8 above, next to
// the player's goal.
Vec2 placeOf(int index)
{
    const float column = float(index < 6 ? 5 - index : index - 6);
    return {pointPitch * (column - 2.5f), index < 6 ? lowerRow : upperRow};
}

void addGrounds(SceneObject& table, BackgammonBoard& board)
{
    board.playerGoalStackBG = addGround(table, "PlayerGoal", playerGoal);
    board.computerBarStackBG = addGround(table, "ComputerBar", computerBar);
    board.computerGoalStackBG = addGround(table, "ComputerGoal", computerGoal);
    board.playerBarStackBG = addGround(table, "PlayerBar", playerBar);
    // The coloured points belong to the table and not to the stacks, so they stay below the dice,
    // which are added between the two.
    SceneObject& points = addLayer(table, "Points");
    for (int i = 0; i < 12; i++) {
        SceneObject& ground = addBox(points, "Point", {placeOf(i).x, placeOf(i).y, stackSize.x, stackSize.y});
        // The same rule as in addStack: placeOf puts indices from 6 on in the upper row, so these
        // points are turned to match the stacks that lie on them.
        ground.transform().setLocalAngles({0, 0, i < 6 ? 0.f : 180.f});
        addPoint(ground, pointColor(i));
    }
}

void addStacks(SceneObject& table, BackgammonBoard& board)
{
    SceneObject& stacks = addLayer(table, "Stacks");
    board.playerGoalStack = addSideStack(stacks, "PlayerGoalStack", playerGoal, true);
    board.computerGoalStack = addSideStack(stacks, "ComputerGoalStack", computerGoal, true);
    board.playerBarStack = addSideStack(stacks, "PlayerBarStack", playerBar, false);
    board.computerBarStack = addSideStack(stacks, "ComputerBarStack", computerBar, false);
    addGhost(*board.playerBarStack, Team::Player);
    addGhost(*board.computerBarStack, Team::Computer);
    // Added in index order, so board.stacks[i] is the stack that stands at placeOf(i).
    for (int i = 0; i < 12; i++) board.stacks.emplace_back(addTrackStack(stacks, i, placeOf(i)));
    addGoalLooks(board);
}

// ---- dice

void addDiceMoves(BackgammonDiceView& view)
{
    // Lengths of the states in seconds. Hidden and Blocked divide by theirs to get a share from 0
    // to 1, while the throws pass the time on as it is.
    constexpr float away = 0.15f, two = 1.05f, four = 1.35f, shake = 0.24f;
    // The tracks are called long after this function has returned, so they hold the view by a
    // copied Ref.
    const Ref<BackgammonDiceView> dice = view;
    const auto throws = [dice](float time) { dice->showThrow(time); };
    Animator& animator = view.object().add<Animator>();
    animator.states = {
        {.name = "Hidden", .length = away, .tracks = {{{}, [dice](float time) { dice->showAway(time / away); }}}},
        {.name = "Two", .length = two, .tracks = {{{}, throws}}},
        {.name = "Four", .length = four, .tracks = {{{}, throws}}},
        {.name = "Blocked", .length = shake, .tracks = {{{}, [dice](float time) {
                                                             const float part = time / shake;
                                                             // Three full swings that fade out. A twelfth of the
                                                             // way in, the sine is 1 and the value 5 * 11/12,
                                                             // about 4.6. At the end the factor is 0, so the dice
                                                             // come to rest where they started.
                                                             dice->showShake(5 * std::sin(6 * pi * part) * (1 - part));
                                                         }}}}};
    animator.transitions = {{"", "ResetTrigger", "Hidden"},
                            {"", "RollTrigger", "Two"},
                            {"", "DoublesTrigger", "Four"},
                            {"", "CPUDoublesTrigger", "Four"},
                            {"", "BlockTrigger", "Blocked"}};
    view.diceViewAnimator = animator;
}

BackgammonDiceView& addDice(SceneObject& table, const Look& look)
{
    SceneObject& object = addBox(table, "Dice", {0, -31, 300, 60});
    auto& view = object.add<BackgammonDiceView>();
    view.scaleDelay = 0.3f;
    for (int value = 1; value <= 6; value++) {
        // Faces count from 1 and the arrays from 0: the face with six lies at index 5.
        view.spriteDiePlayer[std::size_t(value - 1)] = dieFace(Team::Player, value);
        view.spriteDieComputer[std::size_t(value - 1)] = dieFace(Team::Computer, value);
    }
    // As many dice are built as diceParents has places, so diceImages and locks must have at least
    // that many. Each die starts inactive, and so does the lock on it.
    for (std::size_t i = 0; i < view.diceParents.size(); i++) {
        SceneObject& die = addBox(object, "Die", {0, 0, 50, 52});
        view.diceParents[i] = die;
        view.diceImages[i] = addPicture(die, "backgammon/die-light-1", {0, 0, 50});
        SceneObject& lock = popIn(addLock(die), 0);
        lock.setActive(false);
        view.locks[i] = lock;
        die.setActive(false);
    }
    addDiceMoves(view);

    SceneObject& roll = addBox(object, "Roll", {0, 1, 230, 110});
    roll.add<CanvasGroup>();
    addPicture(roll, "fx-disc", {0, 0, 230, 110}, look.theme.highlight.withAlpha(0.35f));
    addButton(addInvitation(roll, {0, -3, 146, 68}),
              {.label = "Roll", .icon = "backgammon/icon-dice", .size = Type::primary}, {0, 0, 146, 68});
    // This is the whole group with the glow, not the button itself, so that both appear and vanish
    // together. addButtons looks for the Button below it.
    view.rollButton = roll;
    return view;
}

BackgammonTipView& addTip(SceneObject& table, const Look& look)
{
    SceneObject& object = addBox(table, "Tip", {0, -31});
    auto& tip = object.add<BackgammonTipView>();
    tip.helpLabel = addText(object, "Tap a checker", {0, 39, 200},
                            {.color = look.theme.text, .rim = 2, .rimColor = look.theme.rim});
    // Ring and hand share this box, so moving it moves both. The ring is centred on it, and the
    // hand is shifted by (2, -22).
    SceneObject& hand = addBox(object, "Hand", {});
    tip.tapGraphic = addPicture(hand, "fx-ring", {0, 0, 170, 170});
    tip.handGraphic = addPicture(hand, "guide-hand", {2, -22, 52}); // its fingertip is the place
    return tip;
}

// ---- the table

BackgammonBoard& addTable(GameFrame& frame, SceneObject& round, BackgammonGameController& controller)
{
    SceneObject& table = addLayer(round, "Track");
    settle(table);
    auto& board = table.add<BackgammonBoard>();
    addPicture(table, "board", {0, -32.5f, 369, 427}, frame.look.accent.base);
    addPicture(table, "box", {0, -30, 345, 401}, felt, 1.5f);
    board.noCapsFxPosition = addBox(table, "Middle", {0, -30}).transform();
    // What is added later lies higher: grounds, dice, stacks, effects, tip. The order also matters
    // for the data, as addStacks uses the goal's ground that is set here.
    addGrounds(table, board);
    controller.diceView = addDice(table, frame.look); // below the stacks, and so below what is dragged
    addStacks(table, board);

    SceneObject& effects = addLayer(table, "Effects");
    auto& fx = effects.add<BackgammonFX>();
    fx.animationParent = effects.transform();
    addEffectTemplates(frame.scene, fx);
    controller.backgammonTipView = addTip(table, frame.look);

    auto& shake = table.add<ScreenShakeUI>();
    // Only the table shakes. The moves panel is added to the round beside it and stays still.
    shake.shakeParents = {table.transform()};
    shake.shakeRange.x = 5;
    return board;
}

// The canvas shares the game camera with the frame. Its transform becomes the board's
// animationPanel.
Transform& addFlights(GameFrame& frame)
{
    constexpr int aboveTrails = 2;
    SceneObject& object = frame.scene.addRect("Flights");
    auto& canvas = object.add<Canvas>();
    canvas.camera = frame.gameCamera;
    canvas.order = aboveTrails;
    return object.transform();
}

// ---- the buttons below it

constexpr float dimTime = 0.25f;

Button& addLayoutButton(SceneObject& hud, BackgammonBoard& board)
{
    Button& button = addButton(hud, {.picture = "button-secondary"}, {-47.5f, 39, 112, 60, From::Bottom});
    button.object().name = "Layout";
    // The button is made without icon or label. Both are added to its face by hand, because the
    // board holds on to them, and the text is left empty here.
    SceneObject& face = button.face->object();
    board.layoutIcon = addPicture(face, "backgammon/icon-layout", {-32.5f, 0, 24, 24}).transform();
    Label& label = addText(face, "", {-14.5f, 0, 64, 36}, {.size = Type::note, .align = Label::Align::Left});
    label.lineHeight = 1.27f;
    board.layoutLabel = label;
    button.clicked.add(board, &BackgammonBoard::toggleBoardLayout);
    return popIn(dimWhenOff(button, dimTime), 5);
}

// The controller must already have its board, dice view and audio model, since all three are
// dereferenced here. buildBackgammonGame therefore calls this after addTable.
void addButtons(GameFrame& frame, BackgammonGameController& controller)
{
    SceneObject& hud = *frame.hud.object;
    // The three buttons share the row from -171.5 to 171.5 with gaps of 8: this one ends at
    // -111.5, Layout runs from -103.5 to 8.5, and End round begins at 16.5. Changing one width
    // means moving the others.
    Button& undo =
        addButton(hud, {.icon = "icon-undo", .picture = "button-secondary"}, {-141.5f, 39, 60, 60, From::Bottom});
    undo.clicked.add(controller, &BackgammonGameController::requestUndo);
    controller.undoBtn = popIn(dimWhenOff(undo, dimTime), 5);
    controller.layoutBtn = addLayoutButton(hud, *controller.board);
    // The frame was made with hasEndRound = false, so this title supplies its own button, and does
    // so before frame.wire is called.
    frame.hud.endRound =
        popIn(addButton(hud, {.label = "End round", .icon = "icon-end-round", .picture = "button-secondary"},
                        {94, 39, 155, 60, From::Bottom}),
              5);
    for (const auto& button : {controller.undoBtn, controller.layoutBtn})
        addTapSound(button->object(), *controller.audioModel, controller.audioModel->buttonTapped);

    // The roll button has to exist below the group, as the result is dereferenced at once.
    Button& roll = *controller.diceView->rollButton->getBelow<Button>(true);
    roll.clicked.add(controller, &BackgammonGameController::requestRoll);
    addTapSound(roll.object(), *controller.audioModel, controller.audioModel->buttonTapped);
}

void buildBackgammonGame(Scene& scene)
{
    // Set before the frame is made, and used again below as the size of the table's canvas.
    scene.screen = {640, 1136};
    GameFrame frame(scene, Look::of("backgammon"),
                    {.hasEndRound = false,
                     .buildSummary = buildRaceSummary,
                     .ends = {.complete = "All Home!"},
                     .help = backgammonHelp()});
    auto& controller = frame.system->add<BackgammonGameController>();
    // Comes first, because the board and the buttons below take the audio model from the
    // controller.
    controller.audioModel = addTitleSounds(*frame.system);

    SceneObject& canvas = addScreenLayer(*frame.board, "Table", scene.screen);
    SceneObject& round = addMiddleGroup(canvas, "Round", 265, -237, 62, 74);
    BackgammonScoreView& panel = addMovesPanel(scene, round, frame.look);
    controller.backgammonScoreView = panel;
    BackgammonBoard& board = addTable(frame, round, controller);
    board.audioModel = controller.audioModel;
    board.animationPanel = addFlights(frame);
    controller.board = board;
    auto& spawner = addBox(round, "Checkers", {}).add<BackgammonCheckerSpawner>();
    addCheckerTemplates(scene, spawner);

    addButtons(frame, controller);
    // Runs once the controller has its board, dice and buttons. The views it returns are what the
    // remaining lines fill in.
    const auto views = frame.wire<BackgammonTimerView, BackgammonScoreSummaryView>(controller);
    controller.backgammonTimerView = views.hud;
    addHudTemplates(scene, views.hud, frame.look);
    views.hud.round = round.transform();
    warnAboveButtons(views.hud);
    addRaceStats(frame.summary, views.summary, panel);
}

} // namespace

// Nothing here calls the builder. It is reached through this registration, so the name must be the
// one by which the scene is loaded.
template struct engine::RegisteredScene<"BackgammonGame", buildBackgammonGame>;
