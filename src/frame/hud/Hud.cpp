/*
 * Builds the scene objects of the band around the board and hooks them up to a view. buildHud and
 * buildWideHud lay out plates, labels and buttons and collect references to them in a HudParts;
 * what a layout leaves out keeps its default there. wireHud copies those references into a
 * GameTimerView and makes the templates for the view's effects. A build therefore comes first,
 * then wireHud, and warnAboveButtons after that, because both write clockAnimOffsetY.
 */
#include "frame/hud/Hud.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "frame/hud/BonusTimerView.hpp"

using engine::Color;
using engine::Label;
using engine::Ref;
using engine::SceneObject;
using engine::operator""_rgb;
using Figures = Label::Figures;

namespace {

// Of a banner that shows by itself and goes by itself.
class ShowsOnce : public engine::Component {
public:
    engine::Ref<engine::Transform> face; // what pops up

protected:
    void enabled() override { start(show()); }

private:
    // Takes 1.9 s in all: 0.23 to grow past full size, 0.12 to settle from 115 % to 100 %, 1.2 at
    // rest and 0.35 to fade. Switching the object off comes last, so that enabling it again plays
    // the whole show anew.
    engine::Routine show()
    {
        constexpr float growTime = 0.23f, settleTime = 0.12f, holdTime = 1.2f, fadeTime = 0.35f;
        // An earlier run ended with the fade, so without this a reused banner would pop up
        // transparent.
        object().need<engine::CanvasGroup>().alpha = 1;
        co_await Anims::scale(face, 0, 1.15f, growTime, 0, Anims::Modes::EaseOut);
        co_await Anims::scale(face, 1.15f, 1, settleTime, 0, Anims::Modes::EaseInOut);
        co_await engine::seconds(holdTime);
        co_await Anims::fadeOut(engine::Ref(object()), fadeTime);
        object().setActive(false);
    }
};

// The plate on the same object comes and goes with its text.
class FadesWithText : public engine::Component {
protected:
    // Copies the alpha alone, so the plate keeps its tint. The Image and the Label must both sit
    // on this very object.
    void late() override { object().get<engine::Image>()->color.a = object().get<Label>()->color.a; }
};

SceneObject& addScoreTemplate(engine::Scene& scene, const Look& look)
{
    SceneObject& object = scene.addRectTemplate("ScoreAdd", {200, 36});
    addText(object, "+0", {0, 0, 200},
            {.size = Type::primary, .color = look.theme.text, .rim = 2, .rimColor = look.theme.rim});
    return object;
}

// spawnInfoEffect searches below the object for the label, which may therefore hang on the ribbon.
// The gold given here is what a banner shows for colour -1; other values overwrite it.
SceneObject& addInfoTemplate(engine::Scene& scene)
{
    SceneObject& object = scene.addRectTemplate("Info", {264, 48});
    engine::Image& ribbon = addPicture(object, "ribbon", {0, 0, 264, 48}, Colors::slateRamp.ink, 0.8f);
    addText(ribbon.object(), "Round 1", {0, 5, 190}, {.size = Type::primary, .color = Paint::gold});
    return object;
}

// spawnBonus puts its own text, colour and sprite into the first label and the first picture that
// it finds below. The picture named here stays only if the view's sprite list is empty.
SceneObject& addBonusTemplate(engine::Scene& scene, const Look& look)
{
    SceneObject& object = scene.addRectTemplate("BonusAdd", {96, 102});
    addPicture(object, "bonus-combo", {0, 0, 96});
    addText(object, "+0", {0, -28.5f, 74},
            {.size = Type::label, .color = look.theme.text, .rim = 1.5f, .rimColor = look.theme.rim});
    return object;
}

SceneObject& addSecondsTemplate(engine::Scene& scene, const Look& look)
{
    SceneObject& object = scene.addRectTemplate("Seconds", {120, 120});
    object.add<engine::CanvasGroup>().blocksInput = false;
    addText(object, "3", {0, 0, 120}, {.size = 96, .rim = 5, .rimColor = look.accentEdge()});
    return object;
}

void useColors(GameTimerView& view, const Look& look)
{
    view.customScoreColors = true;
    view.colorScoreAdd = look.theme.gain;
    view.colorScoreRemove = look.theme.loss;
    view.colorStage = false;
    // A light look keeps the view's own red and orange for the clock.
    if (look.isLight()) return;
    view.colorTimeMid = 0xFFB65A_rgb;
    view.colorTimeMin = 0xFF7F63_rgb;
}

void addClock(HudParts& parts, const Place& place, const Look& look)
{
    const Color text = look.theme.text;
    SceneObject& time = popIn(addBox(*parts.object, "TimeBox", place), 1);
    parts.timeBox = time;
    parts.timePlate = addPicture(time, "chip", {0, 0, 97, 42}, look.theme.chip);
    parts.timeIcon = addPicture(time, "icon-clock", {-29, 2, 22, 22}, text);
    parts.time = addText(time, "-", {14, 2, 62}, {.size = Type::clock, .color = text, .figures = Figures::Steady});
}

void addScore(HudParts& parts, const Look& look)
{
    SceneObject& score = popIn(addBox(*parts.object, "ScoreBox", {0, -34, 126, 50, From::Top}), 2);
    parts.scoreBox = score;
    parts.scorePlate = addPicture(score, "chip", {0, 0, 126, 50}, look.theme.chip);
    parts.arrivalBurst = addSoftBurst(score, {}, Colors::sunRamp.base.withAlpha(0.8f));
    parts.score =
        addText(score, "0", {0, 2, 110}, {.size = Type::score, .color = look.theme.text, .figures = Figures::Steady});
}

HudParts::Shots addShotMeter(SceneObject& hud, const Look& look)
{
    using Align = Label::Align;
    const Color text = look.theme.text, second = look.theme.secondText;
    SceneObject& box = popIn(addBox(hud, "ShotMeter", {108, 34, 184, 50, From::BottomLeft}), 4);
    addPicture(box, "chip", {0, 0, 184, 50}, look.theme.chip);
    HudParts::Shots shots;
    SceneObject& ball = addBox(box, "Ball", {-67, 2, 24, 24});
    ball.add<engine::CanvasGroup>();
    shots.ball = addPicture(ball, "golf-ball", {0, 0, 24, 24});
    shots.strokes = addText(box, "0", {-42, 8, 26}, {.size = Type::primary, .color = text});
    shots.ofHole = addText(box, "", {-21, 8, 26}, {.size = Type::note, .color = look.theme.highlight});
    addText(box, "strokes", {-31, -8, 50}, {.size = Type::caption, .color = second});
    SceneObject& last = addLayer(box, "LastShot");
    last.add<engine::CanvasGroup>();
    shots.last = last;
    // Only the figure's label goes back, since the caption stays as it is. The Ref is needed
    // because a lambda without a declared return type returns by value, which would copy a label
    // handed out by reference.
    const auto addRow = [&](const char* name, float y) {
        addText(last, name, {26, y, 60}, {.size = Type::caption, .color = second, .align = Align::Left});
        return Ref(addText(last, "-", {22, y, 34}, {.size = Type::note, .color = text, .align = Align::Right}));
    };
    shots.power = addRow("power", 9);
    shots.angle = addRow("angle", -5);
    return shots;
}

// A tab that hangs out from below the score.
void addStage(HudParts& parts, const Look& look)
{
    SceneObject& stage = popIn(addBox(*parts.object, "StageBox", {0, -62, 44, 30, From::Top}), 2);
    engine::Image& plate =
        addPicture(stage, "chip", {0, 0, 44, 30}, look.isLight() ? look.accent.base : look.accent.deep, 0.6f);
    parts.stagePlate = plate;
    // The figure hangs on the plate, 4 units below its middle: 62 + 4 = 66 below the screen's top,
    // within the strip from 59 to 77 that the score's plate leaves free.
    parts.stage = addText(plate.object(), "1", {0, -4, 40}, {.size = Type::note, .color = look.theme.text});
}

} // namespace

// Spreads the band over the corners of a wide screen. It has no stage tab, so stage and stagePlate
// stay at their defaults, and of `rows` only hasEndRound is read.
HudParts buildWideHud(SceneObject& parent, const Look& look, const HudRows& rows)
{
    HudParts parts;
    SceneObject& hud = addLayer(parent, "Hud");
    parts.object = hud;
    addClock(parts, {64.5f, -34, 97, 42, From::TopLeft}, look);
    addScore(parts, look);

    SceneObject& tier = popIn(addBox(hud, "TierBox", {152, -34, 70, 42, From::TopLeft}), 2);
    addPicture(tier, "chip", {0, 0, 70, 42}, look.theme.chip);
    parts.tierIcon = addPicture(tier, "icon-flag", {-15, 2, 20, 20}, Colors::orangeRamp.base);
    parts.tier = addText(tier, "1", {12, 2, 30}, {.size = Type::clock, .color = look.theme.text});

    // The buttons are placed from the right edge in steps of 52 units: 35.5, 87.5 and 139.5. The
    // optional one is outermost, so leaving it out opens no gap.
    parts.pause = popIn(addRoundButton(hud, "icon-pause", {-35.5f, -36, 0, 0, From::TopRight}), 3);
    parts.sound = popIn(addRoundButton(hud, "icon-sound-on", {-87.5f, -36, 0, 0, From::TopRight}), 3);
    if (rows.hasEndRound)
        parts.endRound = popIn(addRoundButton(hud, "icon-end-round", {-139.5f, -36, 0, 0, From::TopRight}), 3);
    parts.shots = addShotMeter(hud, look);
    return parts;
}

HudParts buildHud(SceneObject& parent, const Look& look, const HudRows& rows)
{
    HudParts parts;
    SceneObject& hud = addLayer(parent, "Hud");
    parts.object = hud;

    addClock(parts, {-126, -34, 97, 42, From::Top}, look);
    // Comes before the score so that the score's plate covers its upper end: the tab reaches from
    // 47 to 77 units below the top, the plate from 9 to 59, which hides 12 units.
    if (rows.hasStages) addStage(parts, look);
    addScore(parts, look);
    parts.pause = popIn(addRoundButton(hud, "icon-pause", {152, -36, 0, 0, From::Top}), 3);
    if (rows.hasEndRound)
        parts.endRound =
            popIn(addButton(hud, {.label = "End round", .icon = "icon-end-round", .picture = "button-secondary"},
                            {0, 39, 168, 60, From::Bottom}),
                  4);
    return parts;
}

void wireHud(GameTimerView& view, const HudParts& parts, engine::Scene& scene, const Look& look)
{
    view.timer = parts.time;
    view.timeBG = parts.timePlate;
    view.timeIcon = parts.timeIcon;
    view.score = parts.score;
    view.scoreBG = parts.scorePlate;
    view.stageLabel = parts.stage;
    view.stageBG = parts.stagePlate;
    view.arrivalBurst = parts.arrivalBurst;
    useColors(view, look);

    view.scoreAddTemplate = addScoreTemplate(scene, look);
    view.infoTemplate = addInfoTemplate(scene);
    view.infoAnimScaleMax = 1;                    // as wide as the board
    // Copies the value as it is now, -0.333 unless changed before, in place of the clock's own
    // -0.25; changing infoAnimOffsetY later does not move the time warnings.
    view.clockAnimOffsetY = view.infoAnimOffsetY; // below the board, too
    view.bonusAddTemplate = addBonusTemplate(scene, look);
    view.bonusAnimScaleMin = 0.7f;
    view.bonusAnimScaleMax = 1;
    // Only a view of this kind has a place for the streak popup; for others the template is not
    // even made.
    if (auto* withBonuses = dynamic_cast<BonusTimerView*>(&view))
        withBonuses->bonusTemplateText = addStreakPopupTemplate(scene, look);
    view.warnSecsTemplate = addSecondsTemplate(scene, look);
    view.timesUpTemplate = addBannerTemplate(scene, "Time's Up!", "icon-clock", Colors::coralRamp.base);
    view.outOfMovesTemplate = addBannerTemplate(scene, "Out of Moves", "icon-warning", Colors::steelRamp.base);
    view.gameCompleteTemplate = addBannerTemplate(scene, "Game Complete", "icon-trophy", Colors::violetRamp.base);
    // Order counts, as spawnBonus picks the sprite by its index, and an index past the end gets
    // the last one: 7 shows bonus-perfect. The lists are appended to, so wire a view once; after a
    // second call they would hold ten, and 7 would show bonus-accuracy.
    for (const char* picture : {"bonus-combo", "bonus-speed", "bonus-accuracy", "bonus-multiplier", "bonus-perfect"})
        view.comboSprites.push_back(engine::Sprite::find(picture));
    for (const char* picture : {"bonus-streak", "bonus-time", "bonus-moves", "bonus-stage", "bonus-clear"})
        view.streakSprites.push_back(engine::Sprite::find(picture));
}

// Counted from the middle, -0.5 of the parent's height is its lower edge, and `height` lifts the
// path from there: in a parent 800 high, 84 gives -400 + 84 = -316. The end-round button of
// buildHud reaches up to 39 + 30 = 69, so by default the middle of a warning passes 15 units above
// it.
void warnAboveButtons(GameTimerView& view, float height)
{
    view.clockAnimOffsetY = -0.5f;
    view.clockAnimOffsetYPos = height;
}

// Has two levels: the group on the banner fades disc and face together at the end, while ShowsOnce
// scales the face alone and leaves the disc its size. The text also serves as the template's name.
SceneObject& addBannerTemplate(engine::Scene& scene, const std::string& text, std::string_view icon, Color tint)
{
    constexpr Color shade = 0x0E1119_rgb;
    SceneObject& banner = scene.addRectTemplate(text.c_str(), {375, 300});
    banner.add<engine::CanvasGroup>().blocksInput = false;
    addPicture(banner, "fx-disc", {0, -20, 460, 300}, shade.withAlpha(0.55f));
    SceneObject& face = addLayer(banner, "Face");
    engine::Image& ribbon = addPicture(face, "ribbon", {0, -30, 360, 90}, tint, 1.5f);
    addText(ribbon.object(), text, {0, 9, 260}, {.size = Type::banner});
    popIn(addSeal(face, icon, {0, 32, 78}, Paint::gold, Paint::onGold), 3);
    banner.add<ShowsOnce>().face = face.transform();
    return banner;
}

GameTimerCountdownView& buildCountdownOverlay(SceneObject& parent, const HudParts& hud, const Look& look)
{
    const TextStyle number{.size = 96, .rim = 5, .rimColor = look.accentEdge()};
    SceneObject& overlay = addBox(parent, "CountdownOverlay", {0, -70, 240, 110, From::Top});
    engine::CanvasGroup& group = overlay.add<engine::CanvasGroup>();
    group.alpha = 0;
    group.blocksInput = false;
    auto& view = overlay.add<GameTimerCountdownView>();

    // The overlay's middle is 70 below the top and this box another 32 lower, at 102, whereas the
    // score's plate ends at 59. The minutes get no such offset and stay at 70.
    SceneObject& seconds = addBox(overlay, "Seconds", {0, -32, 240, 110}); // below the score, which stays
    view.labelSec = addText(seconds, "30", {0, 0, 240}, number);
    view.secParent = seconds.transform();
    SceneObject& minutes = addLayer(overlay, "Minutes");
    view.labelMin = addText(minutes, "2", {-28, 0, 90}, number);
    view.labelMinSubtext = addText(minutes, "minutes\nleft", {14, 0, 110, 56},
                                   {.size = Type::primary,
                                    .color = look.theme.text,
                                    .align = Label::Align::Left,
                                    .rim = 2,
                                    .rimColor = look.theme.rim});
    view.minParent = minutes.transform();

    view.minScaleRange = view.secScaleRange = {0.7f, 1};
    view.minScaleTime = view.secScaleTime = 0.6f;
    view.minScaleMode = view.secScaleMode = Anims::Modes::Spring;
    // keyParent is handed over with a group on it; the check avoids a second one if the box has
    // one already.
    if (!hud.scoreBox->get<engine::CanvasGroup>()) hud.scoreBox->add<engine::CanvasGroup>();
    view.keyParent = hud.scoreBox;
    return view;
}

SceneObject& addStreakPopupTemplate(engine::Scene& scene, const Look& look)
{
    SceneObject& popup = scene.addRectTemplate("StreakPopup", {160, 100});
    auto& view = popup.add<BackgammonStreakView>();
    const Color rim = look.theme.rim;
    view.streakLabel = addText(popup, "Streak x2", {0, 26, 160}, {.size = Type::heading, .rim = 2.5f, .rimColor = rim});
    view.subtextLabel = addText(popup, "Keep going!", {0, 1, 160}, {.size = Type::note, .rim = 1.5f, .rimColor = rim});
    // The value's plate goes with its label when there is no value to show.
    SceneObject& value = addPicture(popup, "chip", {0, -27, 78, 36}, Colors::coralRamp.base).object();
    // Not made with addText like the others: FadesWithText needs the Label on the same object as
    // the plate's Image, so it is added and set up by hand.
    Label& label = value.add<Label>();
    label.text = "+0";
    label.takesHits = false;
    value.add<FadesWithText>();
    view.valueLabel = label;
    return popup;
}
