// The game scene. The bubbles are things of the world, seen by a camera that moves back until the whole field fits the
// screen; what lies below and between them stands on canvases that the same lens sees:
//
//   FieldCanvas    ground, frame, field, counter
//   (the world)    trails, bubbles, effects
//   ColorsCanvas   the frame's upper end with the six swatches, over the bubbles that come in and fall past them
//   (the world)    popped bubbles on their way to a swatch
#include "core/helpers/ColorController.hpp"
#include "frame/GameFrame.hpp"
#include "games/bubble/BubbleHelp.hpp"
#include "games/bubble/board/BubbleCannon.hpp"
#include "games/bubble/board/BubbleColorTheme.hpp"
#include "games/bubble/board/BubbleFieldView.hpp"
#include "games/bubble/board/BubbleSpawnerView.hpp"
#include "games/bubble/board/BubbleTemplates.hpp"
#include "games/bubble/board/FX.hpp"
#include "games/bubble/round/BubbleComboMeter.hpp"
#include "games/bubble/round/BubbleDorvoGameController.hpp"
#include "games/bubble/round/BubblePregame.hpp"
#include "games/bubble/round/BubbleScoreSummaryView.hpp"
#include "games/bubble/round/BubbleTimerView.hpp"

using namespace engine;

namespace {

// The rules' units and the drawn screens' units differ: world objects are placed in this 577 by
// 1026 size, while pictures are laid out in 375 by 667 and multiplied by bubbleUnit. A number
// moved from one to the other must be converted, as the cannon's 36 * bubbleUnit is.
constexpr Vec2 canvas{577, 1026}; // a unit of the rules is a unit here

// Fields assigned in one chain share the result of a single call, so a change to one of those
// clips is heard for each event in the chain. A name passed to clip twice, such as "fuse" for the
// shot and for the pregame, is added twice and can be changed apart.
BubbleAudioModel& addTitleSounds(SceneObject& system)
{
    SceneObject& object = system.add("TitleSounds");
    auto& sounds = object.add<BubbleAudioModel>();
    const auto clip = [&](std::string_view name) { return addSound(object, name); };
    sounds.buttonTapped = clip("tap");
    sounds.loadCannonHopper = clip("load");
    sounds.loadCannonBig = clip("hopper-01"); // the short one
    sounds.loadCannonSmall = clip("hopper-02");
    sounds.fireBubble = sounds.fireBubbleIce = sounds.fireBubbleBonus = clip("shot");
    sounds.fireBubbleBomb = clip("fuse");
    sounds.fireBubbleRainbow = sounds.powerupRainbowChange = clip("magic");
    sounds.bubbleBounceSide1 = clip("bounce-01");
    sounds.bubbleBounceSide2 = clip("bounce-02");
    sounds.bubbleBounceSide3 = clip("bounce-03");
    sounds.bubbleBounceTop = clip("place");
    sounds.bubbleStop = clip("land-soft-01");
    sounds.bubblePops = addSounds(object, "pop");
    sounds.bubbleColorCollect = addSounds(object, "fill");
    sounds.clearColor = clip("star-03");
    sounds.bubblePopBonus = sounds.bubbleDropBonus = clip("coin");
    sounds.bubblePopBomb = sounds.bubbleDropBomb = clip("explode-small");
    sounds.bubblePopIce = sounds.bubbleDropIce = clip("ice-crack");
    sounds.bubblePopRainbow = sounds.bubbleDropRainbow = clip("rainbow");
    sounds.bubbleDrop = clip("drip-01");
    sounds.comboMeterPass = clip("power-up");
    sounds.comboMeterFail = clip("near-miss");
    sounds.scoreStreaks = addSounds(object, "streak");
    sounds.streakBroken = clip("streak-lost");
    sounds.gridAddRow = clip("slide");
    sounds.gridFull = clip("out-of-moves");
    sounds.powerupIceSpread = clip("freeze");
    sounds.pregameBomb = clip("fuse");
    sounds.pregameRainbow = clip("rainbow");
    sounds.pregameIce = clip("freeze");
    sounds.pregameHide = clip("panel-out");
    sounds.countdownSeconds = clip("tick");
    sounds.gameDoneTimeout = clip("time-up");
    sounds.gameDoneNoMoves = clip("lose");
    sounds.gameDoneComplete = clip("win");
    sounds.gameDoneManual = clip("round-end");
    sounds.musicBomb = sounds.musicRainbow = sounds.musicIce = addSound(object, "bubble", true);
    return sounds;
}

// What of the world the camera sees, so that on low screens the whole field stands below the HUD.
struct View {
    // scale is the share of full size at which the field is drawn, at most 1. height is how much
    // of the world is visible and middle is its centre, both in world units.
    float scale, height, middle;
    // Where the HUD has what is drawn at this height of the field.
    float onHud(float drawn) const { return (drawn - middle / bubbleUnit) * scale; }
};
// The HUD's 95.4 and the field's 930.6 make up the full 1026; a lower screen shrinks the field
// alone. At 900 the scale is 804.6 / 930.6, about 0.865, the visible height about 1041 and the
// middle about 7.5, which keeps the lower edge at -513. From 1026 up the scale is 1 and the middle
// 0, so extra height is shared above and below. The height must exceed 95.4, or the scale would
// not be positive.
View viewOf(float screenHeight)
{
    constexpr float hud = 95.4f, field = 930.6f;
    const float scale = std::min(1.f, (screenHeight - hud) / field), height = screenHeight / scale;
    return {scale, height, scale < 1 ? (height - canvas.y) / 2 : 0};
}

void addFieldCameras(GameFrame& frame, const View& view)
{
    constexpr float fieldToCannon = 808.2f; // from the swatches down
    Camera& world = *frame.worldCamera;
    world.isOrthographic = false;
    world.fieldOfView = 40;
    // The field camera draws first, and clearing here would wipe its picture from behind the
    // bubbles.
    world.clears = false;
    world.transform().setLocalPosition({0, view.middle, -100});
    auto& framing = world.object().add<BubbleCamera>();
    // 500 is ten columns of 50, the controller's default grid; the offset of 77 is what the 577
    // wide canvas has beyond them.
    framing.widthOffset = canvas.x - 500;
    framing.heightOffset = view.height - fieldToCannon;

    // As a child of the world camera it follows each move of it, and with the same angle of view
    // the field's pictures stay in line with the bubbles.
    SceneObject& object = world.object().add("FieldCamera");
    auto& field = object.add<Camera>();
    field.isOrthographic = false;
    field.fieldOfView = world.fieldOfView;
    field.order = world.order - 1;
    // Limits this camera to the UI layer, which is the layer FieldCanvas is given.
    field.mask = 1u << Layer::UI;
    // The scene builder picks the camera up from here, so this must run before the canvas of the
    // field is made.
    frame.stillCamera->additionalCamera2 = field;
}

// A canvas in the world, with a layer in the units of the drawn screens.
SceneObject& addWorldCanvas(Scene& scene, const char* name, Camera& camera, int order, int layer)
{
    SceneObject& object = scene.addRect(name);
    object.layer = layer;
    auto& drawn = object.add<Canvas>();
    drawn.camera = camera;
    drawn.order = order;
    // Callers get this inner box and not the canvas itself: whatever they add below it is measured
    // in drawn units, and the scale turns that into world units.
    SceneObject& units = addBox(object, "Drawn", {0, 0, 375, 667});
    units.transform().setLocalScale(bubbleUnit);
    return units;
}

// Six places 55 apart span 275, so the first lies at -137.5 and the last at 137.5. Sockets and
// swatches both use these numbers and so stay on top of each other.
constexpr float swatchPitch = 55, firstSwatch = -137.5f;
// The two clipped parts of the frame meet at bandBottom. Both calls must use the same value, or a
// gap or an overlap would show in the frame.
constexpr float frameTop = 280, frameBottom = -360, bandBottom = 225.5f;

// The frame's upper end lies over the bubbles, so that new rows come out from under it; the rest lies below them.
void addFramePart(SceneObject& layer, float top, float bottom, BubbleColorTheme& theme)
{
    const float middle = (top + bottom) / 2;
    SceneObject& part = addBox(layer, "Frame", {0, middle, 375, top - bottom});
    part.add<Clip>();
    // Taking the part's middle off puts the board at -38.5 in the layer for both parts, so their
    // pictures join without a step. The lower part has its middle at -67.25 and the picture at
    // 28.75 within it; the upper one has 252.75 and -291.25.
    theme.frames.push_back(addPicture(part, "board", {0, -38.5f - middle, 371, 624}));
}

// ---- below the bubbles

void addFrame(SceneObject& field, BubbleColorTheme& theme)
{
    addFramePart(field, bandBottom, frameBottom, theme);
    theme.fields.push_back(addPicture(field, "box", {0, -36.5f, 345, 524}));
    addPicture(field, "bubble/sky", {0, -7.5f, 335, 460}, Colors::white(0.8f));
}

BubbleFieldView& addLimitAndAir(SceneObject& field)
{
    auto& view = field.add<BubbleFieldView>();
    // Fifteen dashes 23 apart run from -161 to 161, centred on the field. A different count needs
    // a new start value to stay centred.
    for (int i = 0; i < 15; i++)
        view.limit.emplace_back(addPicture(field, "slider-fill", {-161 + 23 * float(i), -242.5f, 14, 5},
                                           Colors::coralRamp.base.withAlpha(0.35f), 0.6f));
    // The third number is not a depth but the ring's width and height.
    constexpr Vec3 air[] = {{-118, -136, 20}, {-98, -112, 11}, {128, -118, 24},
                            {96, -174, 15},   {-52, -190, 14}, {40, -206, 10}};
    for (const Vec3 ring : air)
        view.air.emplace_back(addPicture(field, "fx-ring", {ring.x, ring.y, ring.z, ring.z}, Colors::white(0.9f)));
    return view;
}

BubbleComboMeter& addMeter(SceneObject& counter, BubbleColorTheme& theme)
{
    using Colors::operator""_rgb;
    SceneObject& row = addBox(counter, "Lamps", {0, -300});
    auto& meter = row.add<BubbleComboMeter>();
    meter.row = row.transform();
    // Lamp and cross are children of their socket and move with it. The three lists are filled in
    // step, so one index means the same place in each, and slotFilledColors below must keep one
    // color for each of the six.
    for (int i = 0; i < 6; i++) {
        Image& socket = addPicture(row, "bubble/socket", {53 + meter.slotPitch * float(i), 0, 20, 20});
        Image& lamp = addPicture(socket.object(), "bubble/lamp", {0, 0, 21, 21});
        Image& cross = addPicture(socket.object(), "icon-close", {0, 0, 16, 16}, Colors::coralRamp.base);
        meter.slotBGs.push_back(socket);
        meter.slotFilled.push_back(lamp);
        meter.slotMissed.push_back(cross);
        theme.empties.push_back(socket);
    }
    meter.slotFilledColors = {0xFFD166_rgb, 0xFFE884_rgb, 0xEEF58A_rgb, 0xCBF067_rgb, 0x9BE86A_rgb, 0x6FDF6F_rgb};
    return meter;
}

BubbleComboMeter& addCounter(SceneObject& field, BubbleColorTheme& theme, const View& seen)
{
    constexpr float top = -254.5f, below = 37; // it goes on below the screen's edge
    // The visible lower edge in drawn units, then 37 further down. On low screens middle - height
    // / 2 is -513, so the counter ends at the same height on all of them; on taller ones it
    // reaches further down.
    const float bottom = (seen.middle - seen.height / 2) / bubbleUnit - below;
    // A smaller scale shows more of the world sideways, so the board widens with it; 430 is the
    // least.
    const float width = std::max(430.f, canvas.x / seen.scale / bubbleUnit + 55);
    theme.counters.push_back(addPicture(field, "board", {0, (top + bottom) / 2, width, top - bottom}));
    // With the least width of 430 a well is 200 wide: its centre is at 130 and it runs from 30 to
    // 230, which is 15 past the board's own edge at 215. The loop mirrors it to the other side.
    const float inner = 30, well = width / 2 + 15 - inner; // from beside the cannon to beyond the screen's edge
    for (const float side : {-1.f, 1.f})
        theme.wells.push_back(addPicture(field, "box", {side * (inner + well / 2), -293.5f, well, 50}));
    const auto addCaption = [&](const char* text, float x, Label::Align align) {
        Label& caption = addText(field, text, {x, -278}, {.size = Type::caption, .align = align});
        caption.letterSpacing = 0.08f;
        theme.captions.push_back(caption);
    };
    addCaption("NEXT", -62, Label::Align::Center); // over the bubble that comes next
    addCaption("MATCHES", 168, Label::Align::Right);
    return addMeter(field, theme);
}

// The cannon's body is a picture on the field's canvas and so lies below the bubbles, while aim,
// reticle and wall ring belong to the world object that addCannon makes. The shine is a child that
// is not handed to the theme.
Image& addCannonPicture(SceneObject& field, BubbleColorTheme& theme)
{
    Image& cannon = addPicture(field, "bubble/cannon", {0, -280.5f, 100, 98.2f});
    addPicture(cannon.object(), "bubble/cannon-shine", {0, 0, 100, 98.2f});
    theme.frames.push_back(cannon);
    return cannon;
}

// ---- between and over them

void addBand(SceneObject& layer, BubbleColorTheme& theme)
{
    // Frame first, then sockets; the builder adds the swatches to the same layer after this, so
    // that they lie in the sockets.
    addFramePart(layer, frameTop, bandBottom, theme);
    for (int i = 0; i < 6; i++)
        theme.frames.push_back(
            addPicture(layer, "bubble/socket", {firstSwatch + swatchPitch * float(i), 246.5f, 38, 38}));
}

std::vector<Ref<Image>> addSwatches(SceneObject& layer)
{
    std::vector<Ref<Image>> swatches;
    for (const BubbleColor& color : bubbleColors) {
        // The number of swatches made so far gives the place: the first is at -137.5, the second
        // at -82.5. The order of bubbleColors is therefore the order on screen and in the list the
        // grid gets, and its length must fit the six sockets.
        const float x = firstSwatch + swatchPitch * float(swatches.size());
        Image& swatch = addPicture(layer, color.sprite, {x, 247.5f, 32, 32});
        addPicture(swatch.object(), "bubble/cleared", {0, 0, 26, 26});
        swatches.emplace_back(swatch);
    }
    return swatches;
}

void addWall(Scene& scene, BubbleBoundary::Type type, float bounciness, Vec2 middle, Vec2 size)
{
    SceneObject& wall = scene.add("Wall");
    wall.layer = Layer::Boundary;
    wall.transform().setLocalPosition({middle, 0});
    wall.add<BubbleBoundary>().type = type;
    auto& collider = wall.add<BoxCollider>();
    collider.size = size;
    collider.bounciness = bounciness;
}

// The middles are moved outwards by half the depth, so the faces a bubble meets lie exactly at
// 264.5 to each side and at 343 above. Changing the depth moves none of them. The sides give the
// full bounce, the top none.
void addWalls(Scene& scene)
{
    constexpr float side = 264.5f, top = 343, depth = 200;
    for (const float x : {-1.f, 1.f})
        addWall(scene, BubbleBoundary::Type::Bouncy, 1, {x * (side + depth / 2), 0}, {depth, 1400});
    addWall(scene, BubbleBoundary::Type::Spawn, 0, {0, top + depth / 2}, {2 * side, depth});
}

BubbleGameGrid& addGrid(Scene& scene)
{
    // The grid is made before swatches, spawner and field view get connected, because the builder
    // hands this same object to each of them.
    SceneObject& object = scene.add("Grid");
    auto& grid = object.add<BubbleGameGrid>();
    grid.gridPadding = {-237.5f, -387.85f};
    grid.bubbleGlowTemplate = addGlowTemplate(scene);
    SceneObject& killPlane = scene.add("KillPlane");
    killPlane.transform().setLocalPosition({0, -363, 0}); // the counter's edge
    grid.dropBubbleKillPlane = killPlane.transform();
    return grid;
}

BubbleCannon& addCannon(Scene& scene)
{
    SceneObject& object = scene.add("Cannon");
    object.transform().setLocalPosition({0, -427.4f, 0});
    auto& cannon = object.add<BubbleCannon>();
    SceneObject& aim = object.add("Aim");
    // The pointer sits 36 drawn units above the origin of "Aim", so turning that object swings the
    // pointer in an arc around the cannon.
    addWorldPicture(aim, "bubble/pointer", 24, {}, 1).transform().setLocalPosition({0, 36 * bubbleUnit, 0});
    cannon.pointer = aim.transform();
    cannon.aimCursor = addWorldPicture(object, "bubble/reticle", 44, {}, 2);
    // Each color gets the same reticle, and the rainbow's follows as the last entry, at index
    // bubbleColors.size(). The order matters, and the cursor must have its sprite before it is
    // copied here.
    cannon.reticleSprites.assign(bubbleColors.size(), cannon.aimCursor->sprite);
    cannon.reticleSprites.push_back(Sprite::find("bubble/reticle-rainbow"));
    cannon.aimLine1 = object.add("AimLine").add<LineRenderer>();
    // Full strength over the first 70 percent of the line, then fading to a tenth at its end.
    cannon.aimDotsGradient.alphas = {{0, 1}, {0.7f, 1}, {1, 0.1f}};

    SceneObject& dot = scene.addTemplate("Dot");
    auto& picture = dot.add<SpriteRenderer>();
    picture.sprite = Sprite::find("bubble/dot");
    picture.sortingLayer = "fx_under";
    // Dividing by the sprite's own width makes the dot 9 drawn units wide whatever the size of its
    // picture. The sprite has to be set before this line.
    dot.transform().setLocalScale(9 * bubbleUnit / picture.sprite->size.x);
    cannon.dotTemplate = dot;

    auto& ring = object.add("WallHit").add<Particles>();
    ring.sprite = Sprite::find("fx-ring");
    // One particle without speed gives a single ring that stays where the wall was hit and grows
    // from half to full size within its 0.6 seconds.
    ring.burst = 1;
    ring.isLooping = true;
    ring.speed = 0;
    ring.lifetime = 0.6f;
    ring.size = 26 * bubbleUnit;
    ring.sizeOverLife = Curve::smooth({{0, 0.5f}, {1, 1}});
    ring.order = 2;
    cannon.wallHitParticles = ring;
    return cannon;
}

BubbleSpawnerView& addSpawner(Scene& scene, const View& seen)
{
    constexpr float hopperX = -98.5f, hopperScale = 0.72f, margin = 28; // which stays free at the screen's edge
    SceneObject& object = scene.add("Spawner");
    auto& spawner = object.add<BubbleSpawnerView>();
    SceneObject& panel = scene.add("SpawnPanel");
    panel.transform().setLocalPosition({hopperX, -461.5f, 0});
    panel.transform().setLocalScale(hopperScale);
    spawner.spawnPanel = panel.transform();
    // The room from the panel to the screen's left edge, less the margin, divided by the panel's
    // scale because the length is in its local units. At scale 1 that is (-98.5 + 288.5 - 28) /
    // 0.72 = 225; a smaller scale shows more at the sides and gives a longer hopper.
    spawner.hopperLength = (hopperX + canvas.x / seen.scale / 2 - margin) / hopperScale;
    addBubbleTemplates(scene, spawner);
    addEffectTemplates(scene, spawner, scene.add("FX").add<FX>());
    return spawner;
}

// ---- on the HUD

void addMultiplier(GameFrame& frame, BubbleTimerView& hud)
{
    const TextStyle style{.size = Type::label, .color = Paint::onGold};
    Image& badge = addPicture(*frame.hud.object, "badge", {-60, -56, 44, 0, From::Top}, Paint::gold);
    hud.bonusLabel = badge;
    SceneObject& text = addBox(*frame.hud.object, "Multiplier", {-60, -53.5f, 40, 20, From::Top});
    hud.bonusCallout = text.add<BonusCalloutView>();
    hud.bonusCallout->ValueLables = {addText(text, "", {0, 0, 40}, style)};
    // Panel and callout are the same object, so hiding or moving one does it to the other; the
    // badge behind the text is separate.
    hud.bonusPanel = hud.bonusCallout;

    // A template with its own badge and text, apart from the multiplier that stays on the HUD.
    SceneObject& tag = frame.scene.addRectTemplate("Multiplier", {44, 48});
    addPicture(tag, "badge", {0, 0, 44}, Paint::gold);
    tag.add<BonusCalloutView>().ValueLables = {addText(tag, "2x", {0, 2.5f, 40}, style)};
    hud.multiplierAddTemplate = tag;
}

void addStreaks(GameFrame& frame, BubbleTimerView& hud, const View& seen)
{
    using Colors::operator""_rgb;
    // The HUD does not shrink with the field, so a place beside something in the field must go
    // through onHud, or it would drift off on low screens.
    hud.streakRefTransform = addBox(*frame.hudLayer, "StreakPlace", {76, seen.onHud(-232)}).transform();
    hud.bonusScaleMax = 1.1f;
    // Texts and colors belong together by index: "Double" is at 2 and takes the color at 2. An
    // entry added to one list needs its partner in the other.
    hud.bonusTextStrings = {"", "", "Double", "Triple", "Quad", "Super", "Mega", "Unstoppable"};
    hud.bonusTextColors = {{}, {}, 0x7FE3F2_rgb, 0xFFB65A_rgb, 0xFF9AC4_rgb, 0xFF7F63_rgb, 0xB28FF8_rgb, 0xFFD166_rgb};
    SceneObject& broken = frame.scene.addRectTemplate("StreakBroken", {160, 40});
    auto& view = broken.add<BackgammonStreakView>();
    view.streakLabel = addText(
        broken, "Streak over", {0, 36, 160}, // sinks, but not onto the cannon
        {.size = Type::primary, .color = frame.look.theme.secondText, .rim = 2, .rimColor = frame.look.theme.rim});
    hud.streakBrokenTemplate = broken;
}

void tuneHud(GameFrame& frame, BubbleTimerView& hud, const View& seen)
{
    addMultiplier(frame, hud);
    addStreaks(frame, hud, seen);
    hud.scoreStyleDefault = GameTimerView::ScoreDeltaStyle::StaticSpring;
    hud.clockAnimOffsetY = -0.25f;   // where the field is free
    hud.collectionRateMax = 200'000; // what cleared colors pay is counted before the summary covers it
    hud.scoreScaleMin = 0.4f;
    hud.scoreScaleMax = 0.8f;
    hud.scoreFloatDistMin = 30;
    hud.scoreFloatDistMax = 60;
    hud.poolSizeScoreAdd = 24;
}

void addCountDown(GameFrame& frame, BubbleAudioModel& sounds, const View& seen)
{
    // Its place follows the field's scale, but its size does not: box and digits are as large on a
    // low screen as on a tall one.
    SceneObject& object = addBox(*frame.fxLayer, "CountDown", {0, seen.onHud(-110), 120, 120});
    auto& view = object.add<CountDownView>();
    view.Label = addText(object, "", {0, 0, 120}, {.size = 96, .rim = 5, .rimColor = frame.look.accentEdge()});
    view.audioModel = sounds;
}

// The toast's icons and the card's samples are both built from this list, so an index means the
// same powerup in both. A new entry also needs a look at addCard, which treats the rainbow by
// name.
constexpr std::string_view powerupPictures[] = {"bubble/bomb", "bubble/rainbow", "bubble/ice"};

BubblePregameToaster& addToast(GameFrame& frame, BubbleColorTheme& theme, const View& seen)
{
    SceneObject& toast = addBox(*frame.hudLayer, "Toast", {0, seen.onHud(-150.5f), 300, 92});
    auto& view = toast.add<BubblePregameToaster>();
    auto& group = toast.add<CanvasGroup>();
    // Touches pass through the toast to the field, so it does not get in the way of aiming.
    group.blocksInput = false;
    view.canvasGroup = group;
    view.backgroundImage = addPicture(toast, "panel-light", {0, 0, 300, 92}, {}, 0.8f);
    // Each powerup gets the panel's present sprite, so this must come after the background picture
    // is made.
    view.panelSprites.assign(std::size(powerupPictures), view.backgroundImage->sprite);
    theme.empties.push_back(addPicture(toast, "bubble/socket", {-102, 3, 64, 64}));
    // Bubble and icon share one place, with the icon added later and larger so that it covers the
    // bubble.
    view.bubble = addPicture(toast, "bubble-1", {-102, 3, 48, 48});
    view.powerupIcon = addPicture(toast, "bubble/rainbow", {-102, 3, 56, 56});
    view.descriptionLabel =
        addText(toast, "", {-58, 2.5f, 184, 44}, {.color = frame.look.theme.text, .align = Label::Align::Left});
    for (const auto picture : powerupPictures) view.powerupSprites.push_back(Sprite::find(picture));
    toast.setActive(false);
    return view;
}

BubblePregameView& addCard(GameFrame& frame, BubbleColorTheme& theme)
{
    const Look::Theme& look = frame.look.theme;
    SceneObject& card = addLayer(*frame.hudLayer, "PowerupCard");
    auto& view = card.add<BubblePregameView>();
    view.background = card.add<CanvasGroup>();
    view.offScreenOffset = 700; // at less the lower half could still be seen
    SceneObject& panel = addBox(card, "Panel", {0, 40, 300, 300});
    view.panel = panel.transform();
    addPicture(panel, "panel-light", {0, 0, 300, 300}).takesHits = true;
    theme.frames.push_back(addRays(panel, {0, 40, 220, 220}, Colors::white(0.35f)));
    for (const auto picture : powerupPictures) {
        SceneObject& sample = addBox(panel, "Powerup", {0, 48, 108, 108});
        // Bomb and ice are drawn over a bubble and are 1.3 times its size, 140.4 to 108. The
        // rainbow is a whole bubble by itself, so it gets none below it and keeps to 108.
        if (picture != "bubble/rainbow") addPicture(sample, "bubble-1", {0, 0, 108, 108});
        const float size = picture == "bubble/rainbow" ? 108 : 140.4f;
        addPicture(sample, picture, {0, 0, size, size});
        view.powerups.emplace_back(sample);
    }
    view.subtitle = addText(panel, "", {0, -52, 260}, {.size = Type::score, .color = look.text});
    view.description = addText(panel, "", {0, -86, 260}, {.color = look.secondText, .font = "Medium"});
    card.setActive(false);
    return view;
}

// Needs a summary built with two rows beyond score and time bonus; the builder's "Colors" and
// "Color bonus" are these.
void wireSummaryRows(BubbleScoreSummaryView& summary, const SummaryParts& parts)
{
    summary.bubbleLabel = parts.more.at(0).label;
    summary.bubbleValue = parts.more.at(0).value;
    summary.bubbleValue->size = Type::label;
    summary.bonusLabel = parts.more.at(1).label;
    summary.bonusValue = parts.more.at(1).value;
    // Lies in the gap between those rows: they are at 88 and -3, and this box covers 17 to 69. It
    // is added before the bubbles so that they show on top of it.
    summary.bubbleBG = addPicture(*parts.panel, "box", {0, 43, 313, 52}, Look::dark.cell);
    for (std::size_t i = 0; i < bubbleColors.size(); i++) {
        // Six bubbles 51 apart run from -127.5 to 127.5. The index is that of bubbleColors, so
        // summary and swatches agree on which color is which, and the mark is a child that goes
        // with its bubble.
        Image& bubble = addPicture(*parts.panel, bubbleColors[i].sprite, {-127.5f + 51 * float(i), 43, 38, 38});
        addPicture(bubble.object(), "icon-submit", {0, 0, 26, 26}, Colors::leafRamp.light);
        summary.summaryBubbles[i] = bubble;
    }
}

// Builds from the back to the front and from the parts to the whole. The frame comes first because
// its board gives the height from which the view is worked out, and the view then places cameras,
// counter, hopper and the HUD's parts. Grid, spawner and cannon are hung on the controller as they
// are made, and the HUD is tuned once wire has returned its views.
void buildBubbleGame(Scene& scene)
{
    scene.screen = canvas;
    scene.frameStep = 1 / 60.f; // where a shot lands must not depend on the frame rate
    GameFrame frame(scene, Look::of("bubble"),
                    {.hasEndRound = false,
                     .showsWorld = true,
                     .hasToday = false,
                     .summaryRows = {"Score", "Time bonus", "Colors", "Color bonus"},
                     .summaryPlaces = SummaryPlaces{.emblem = 246,
                                                    .ribbon = 190,
                                                    .panel = -29,
                                                    .panelHeight = 456,
                                                    .rows = {148, 118, 88, -3},
                                                    .plate = -74,
                                                    .allTime = -148,
                                                    .buttons = -208},
                     .ends = {"Out of Space", "Field Cleared!"},
                     .help = bubbleHelp()});
    const View seen = viewOf(frame.board->rect().height());
    addFieldCameras(frame, seen);
    Camera& fieldCamera = *frame.stillCamera->additionalCamera2;

    BubbleAudioModel& sounds = addTitleSounds(*frame.system);
    SceneObject& field = addWorldCanvas(scene, "FieldCanvas", fieldCamera, 0, Layer::UI);
    auto& theme = field.add<BubbleColorTheme>();
    // Centred on what the camera sees and of exactly that size, so the ground fills the screen at
    // each scale.
    SceneObject& ground =
        addBox(field, "GroundArea",
               {0, seen.middle / bubbleUnit, canvas.x / seen.scale / bubbleUnit, seen.height / bubbleUnit});
    theme.ground = addGround(ground, frame.look);
    addFrame(field, theme);
    BubbleFieldView& view = addLimitAndAir(field);

    auto& controller = frame.system->add<BubbleDorvoGameController>();
    controller.comboMeter = addCounter(field, theme, seen);
    controller.gameGrid = addGrid(scene);
    // Drawn by the world camera itself and not by the field's, with order 1, which is what lifts
    // the band over the bubbles.
    SceneObject& colors = addWorldCanvas(scene, "ColorsCanvas", *frame.worldCamera, 1, Layer::Default);
    addBand(colors, theme);
    controller.gameGrid->seedColors = addSwatches(colors);
    controller.spawner = addSpawner(scene, seen);
    controller.spawner->grid = controller.gameGrid;
    controller.cannon = addCannon(scene);
    controller.cannon->eye = frame.worldCamera;
    controller.cannon->BackgroundImage = addCannonPicture(field, theme);
    addWalls(scene);
    // The field view was made before the grid existed, so it gets it only now.
    view.grid = controller.gameGrid;

    const auto views = frame.wire<BubbleTimerView, BubbleScoreSummaryView, BubbleThemedAlertDialogView>(controller);
    controller.bubbleTimerView = views.hud;
    controller.bubbleSummaryView = views.summary;
    tuneHud(frame, views.hud, seen);
    views.pause.separatorImage = frame.pause.box->getBelow<PopIn>(true)->object().getBelow<Image>(true); // its seal
    wireSummaryRows(views.summary, frame.summary);
    // The sounds must exist by now, since the view keeps hold of them.
    addCountDown(frame, sounds, seen);
    controller.pregameView = addToast(frame, theme, seen);
    controller.pregameCard = addCard(frame, theme);

    controller.audioModel = sounds;
    controller.colorTheme = theme;
    controller.fieldCamera = frame.worldCamera;
    controller.gameplayVariant = BubbleDorvoGameController::VariantEnum::DelayedCombo;
    controller.dorvoSpacing = {0, -6};
    controller.bubblesPerStage = {8, 8, 7, 9, 10, 6, 8, 9};
    controller.bubblesNeededPerStage = {3, 4, 3, 4, 5, 3, 4, 5};
    // One color for each theme in the order of bubbleThemes, so a theme's index also finds its
    // separator.
    for (const BubbleTheme& colors : bubbleThemes) theme.separatorColors.push_back(colors.frame.base);
}

} // namespace

// Instantiating the template is what ties the name "BubbleGame" to the builder; nothing else here
// calls it.
template struct engine::RegisteredScene<"BubbleGame", buildBubbleGame>;
