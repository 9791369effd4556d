/*
 * Builds golf's panels and hands their parts to the components that run them. The end dialog takes
 * two steps: buildGolfEndDialog lays out the buttons, then bindSkip finds the skip button by name
 * and connects it. The tip gets pictures of its own, while the difficulty view and the shot meter
 * also take over parts of the HUD, which must exist by then. Some places and scales set here are
 * read back later by the dialog and the tip, so they are more than looks.
 */
#include "games/golf/round/GolfScreens.hpp"
#include "games/golf/round/GolfDifficultyView.hpp"
#include "games/golf/round/GolfGameController.hpp"
#include "games/golf/round/GolfPauseAlertDialog.hpp"
#include "games/golf/round/GolfPregameTipView.hpp"
#include "games/golf/round/GolfShotMeter.hpp"

using engine::Label;
using engine::Ref;
using engine::SceneObject;

EndParts buildGolfEndDialog(SceneObject& parent, const Look& look)
{
    EndParts parts;
    addDialogBox(parts, parent, look, "EndDialog", {0, -18, 430, 282});
    SceneObject& box = *parts.box;
    popIn(addSeal(box, "icon-flag", {0, 122, 78}, Colors::coralRamp.base, {}), 1);
    parts.title = addText(box, "End this round?", {0, 66}, {.size = Type::heading, .color = look.theme.text});
    // No number: what is left on the clock pays, too, and the frame would tell the score without it.
    addText(box, "Your score and the time left will count.", {0, 37, 390},
            {.color = look.theme.secondText, .font = "Medium"});
    parts.keepPlaying =
        addButton(box, {.label = "Keep playing", .icon = "icon-play", .size = Type::primary}, {0, -22, 386, 68});
    // Two buttons of 190 at -98 and 98 reach from -193 to 193, as wide as the 386 of the one
    // above. GolfPauseAlertDialog works out its full width from these numbers.
    const Place half{98, -97, 190, 60};
    // This button isn't kept in the parts; bindSkip finds it again by the name given here, so the
    // two have to agree.
    addButton(box, {.label = "Skip hole", .icon = "icon-arrow-right", .picture = "button-secondary"},
              {-half.x, half.y, half.width, half.height})
        .object()
        .name = "Skip";
    parts.endRound = addButton(box, {.label = "End round", .icon = "icon-end-round", .picture = "button-danger"}, half);
    return parts;
}

void bindSkip(const EndParts& parts, GolfPauseAlertDialog& dialog, GolfGameController& controller)
{
    engine::Button& skip = parts.box->find("Skip")->need<engine::Button>();
    skip.clicked.add(controller, &GolfGameController::confirmSkipHole);
    // setSkips measures the one and resizes the other, so both must be set before its first call.
    dialog.skipOption = skip.object();
    dialog.endButton = parts.endRound->rect();
}

// ---- the tip

GolfPregameTipView& addGolfTip(SceneObject& parent)
{
    SceneObject& object = addLayer(parent, "Tip");
    auto& tip = object.add<GolfPregameTipView>();
    const auto addCaption = [&](const char* text, float y) {
        return Ref(addText(object, text, {0, y}, {.size = Type::heading, .rim = 3, .rimColor = Colors::steelRamp.ink}));
    };
    // Both lessons use the same two heights, the first caption above and the second below, as they
    // never run at the same time.
    tip.dragText = addCaption("Pull back to aim", 116);
    tip.shootText = addCaption("Let go to shoot", 90);
    tip.dragCancelText = addCaption("Changed your mind?", 116);
    tip.cancelText = addCaption("Push back to cancel", 90);

    const engine::Color tint = engine::blend(Colors::sunRamp.light, Colors::coralRamp.base, 0.72f);
    engine::Image& line = addPicture(object, "golf/aim-dash", {}, tint);
    // updateAimLine divides by this x scale to find the width.
    line.transform().setLocalScale({0.375f, 0.5f, 1});
    // With the pivot at its left end the line starts at the cursor, turns about it and grows only
    // towards the arrow.
    line.rect().setPivot({0, 0.5f});
    line.isTiled = true;
    tip.aimLine = line;
    tip.aimCursor = addPicture(object, "golf/aim-ring", {0, 0, 32, 32}, tint);
    tip.aimArrow = addPicture(object, "golf/aim-arrow", {0, 0, 30, 30}, tint);
    // The arrow moves along one diagonal only, so its angle is set once and pull leaves it alone.
    tip.aimArrow->transform().setLocalAngles({0, 0, -45});

    constexpr engine::Vec2 fingertip(26, 6), size(56, 60);
    // Hand and ring share this mover, so pull shifts both, while turnHand turns the hand alone.
    SceneObject& mover = addBox(object, "Hand", {0, 0, 1, 1});
    tip.pointerMover = mover.transform();
    tip.pointerPressed = addPicture(mover, "fx-ring", {0, 0, 48, 48});
    engine::Image& hand = addPicture(mover, "guide-hand", {0, 0, size.x, size.y});
    // The fingertip is measured from the top left and the pivot from the bottom left: (26, 6) on
    // 56 by 60 gives about (0.46, 0.9).
    hand.rect().setPivot({fingertip.x / size.x, 1 - fingertip.y / size.y}); // it turns about the finger's tip
    tip.pointer = hand;
    tip.handDragDist = 66;
    return tip;
}

// ---- difficulty

GolfDifficultyView& addGolfDifficulty(SceneObject& parent, const HudParts& hud, const Look& look)
{
    SceneObject& object = addLayer(parent, "Difficulty");
    auto& view = object.add<GolfDifficultyView>();
    view.tierBox = *hud.tierIcon->object().parent();
    view.tierIcon = hud.tierIcon;
    view.rankNumber = hud.tier;
    SceneObject& panel = addLayer(object, "Panel");
    panel.add<engine::CanvasGroup>().blocksInput = false;
    view.introPanel = panel;
    addPicture(panel, look.theme.panel, {0, 62, 212, 116}, {}, 0.8f);
    view.tierImage = addPicture(panel, "golf/tier-1", {0, 78, 128});
    view.rankValue = addText(panel, "Difficulty: 1", {0, 29, 190}, {.color = look.theme.text});

    const std::pair<const char*, const Colors::Ramp*> tiers[] = {{"Gentle", &Colors::leafRamp},
                                                                 {"Easy", &Colors::limeRamp},
                                                                 {"Usual", &Colors::sunRamp},
                                                                 {"Hard", &Colors::orangeRamp},
                                                                 {"Fierce", &Colors::coralRamp}};
    for (const auto& [name, ramp] : tiers) {
        // The size before the push numbers the tier: the first gets 1, and with it golf/level-1
        // and golf/tier-1. The order of the table is thus the ranking, and one more row needs its
        // two pictures and a new total in tierRank.
        const std::string number = std::to_string(view.tiers.size() + 1);
        view.tiers.push_back({.icon = engine::Sprite::find("golf/level-" + number),
                              .image = engine::Sprite::find("golf/tier-" + number),
                              .color = ramp->base,
                              .tierName = name,
                              .tierRank = number + " of 5",
                              .tierRankNumber = number});
    }
    return view;
}

// The turning ball lies over one that stays.
GolfShotMeter& addGolfShotMeter(const HudParts& hud)
{
    SceneObject& group = *hud.shots.ball->object().parent();
    // Copied before the alpha goes to 0 below, or the resting ball would be invisible as well.
    SceneObject& resting = engine::copy(group, group.transform().parent());
    // Taking the group's own index puts the copy where the group was and moves the group behind it
    // in the order, so it is drawn on top.
    resting.transform().setSiblingIndex(group.transform().siblingIndex());
    auto& meter = hud.object->add<GolfShotMeter>();
    meter.ballMovingGroup = group;
    meter.ballMovingIcon = hud.shots.ball;
    group.need<engine::CanvasGroup>().alpha = 0;
    meter.lastShotParent = hud.shots.last;
    meter.strokeValueAll = hud.shots.strokes;
    meter.strokeValueStage = hud.shots.ofHole;
    meter.lastShotPower = hud.shots.power;
    meter.lastShotAngle = hud.shots.angle;
    return meter;
}
