/*
 * Builds the scene objects shown before a round and stores references to them in
 * MatchPregameGoalView, which later animates them. buildGoalCards makes the root and the blurred
 * veil, then addCards adds the heading and three card slots, and addLessons adds the explainer
 * with its lesson panel. Nothing is played here: the views find their parts through the references
 * set during building, so a part that is renamed is harmless, while one that is not assigned is
 * missed once an animation needs it.
 */
#include "games/match3/pregame/MatchPregameCards.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "games/match3/pregame/MatchLessonView.hpp"
#include "games/match3/pregame/MatchPregameGoalView.hpp"
#include "games/match3/tiles/MatchTileArt.hpp"
#include "presentation/kit/BackdropBlur.hpp"
#include "presentation/kit/Effects.hpp"

using namespace engine;
using Modes = Anims::Modes;

namespace {

// ---- cards

constexpr float cardY = 6, cardHeight = 200;

// Both sides get the same board and box, but texts, picture and count go on the front alone. What
// stands in them here is a placeholder: MatchPregameGoalView::show hands the goal's own title,
// message, sprite and count to the card's setup.
MatchSubgoalCardView& addCard(GameFrame& frame, SceneObject& slot)
{
    const Look& look = frame.look;
    SceneObject& object = addBox(slot, "Card", {0, 0, 112, cardHeight});
    object.add<CanvasGroup>();
    const auto addSide = [&](const char* name) -> SceneObject& {
        SceneObject& side = addLayer(object, name);
        addPicture(side, "board", {}, look.accent.base, 0.72f).rect().stretch(-6, -5, -6, -5);
        addPicture(side, "box", {}, look.theme.card, 0.9f).rect().stretch(4, 9, 4, 4);
        return side;
    };
    SceneObject &back = addSide("Back"), &front = addSide("Front");
    auto& card = object.add<MatchSubgoalCardView>();
    card.parentBack = back;
    card.parentFront = front;
    card.mCam = frame.gameCamera;
    card.labelType = addText(front, "TILE", {0, 77, 100}, {.size = Type::caption, .color = look.theme.secondText});
    card.labelType->letterSpacing = 0.08f;
    addPicture(front, "fx-disc", {0, 35, 118, 118}, look.accent.base.withAlpha(0.75f));
    card.image = addPicture(front, "gem-1", {0, 34, 66, 66});
    card.labelTitle = addText(front, "Gems", {0, -14, 94}, {.size = Type::primary, .color = look.theme.text});
    card.labelBody =
        addText(front, "", {0, -46, 98, 40}, {.size = Type::note, .color = look.theme.secondText, .font = "Medium"});
    SceneObject& count = addPicture(front, "chip", {0, -89, 62, 42}, Paint::gold).object();
    card.labelCount = addText(count, "0", {0, 2, 56}, {.size = Type::primary, .color = Paint::onGold});

    card.widthLG = 150, card.widthSM = 112;
    card.scaleIn = {.slotDelay = 0.15f,
                    .move = {.time = 0.5f, .mode = Modes::EaseOut},
                    .scale = {.time = 0.5f, .mode = Modes::Spring}};
    // The scale curve runs from 1 down to 0.3, so a leaving card shrinks to about a third and not
    // to nothing.
    card.scaleOut = {.slotDelay = 0.1f,
                     .fadeDelay = 0.35f,
                     .move = {.time = 0.45f, .mode = Modes::EaseIn},
                     .scale = {.time = 0.45f, .mode = Modes::CustomCurve, .curve = Curve::smooth({{0, 1}, {1, 0.3f}})}};
    return card;
}

SceneObject& addHostPicture(SceneObject& parent, float y, const char* mood)
{
    return addPicture(parent, std::string("match3/host-") + mood, {0, y, 112}).object();
}

void addCards(GameFrame& frame, MatchPregameGoalView& view, bool showsMoves)
{
    const Look& look = frame.look;
    // Animating code switches this whole group off while lessons are shown, which takes heading,
    // slots and moves with it.
    SceneObject& cards = addMiddleGroup(view.object(), "Cards", 262, -164);
    view.cardsParent = cards;
    SceneObject& heading = addLayer(cards, "Heading");
    // uncover() fades the heading by itself, before the cards around it are gone, so it needs a
    // group of its own.
    heading.add<CanvasGroup>();
    view.heading = heading;
    popIn(addHostPicture(heading, 210, "idle"), 1);
    Label& title = addRibbon(heading, "Your goals", {0, 152, 250, 60}, look.accent.base, look.onAccent);
    // The label sits inside its ribbon, so the parent is what pops in; otherwise the words would
    // move without their band.
    popIn(title.object().parent()->transform(), 1);
    for (int i = 0; i < 3; i++) {
        SceneObject& slot = addBox(cards, "Slot", {0, cardY, 112, cardHeight});
        // Slot and card are appended together, so one index means the same goal in both lists. The
        // view relies on that when it tests a slot and then shows or hides the card of the same
        // number.
        view.cardParents.emplace_back(slot);
        view.cardViews.emplace_back(addCard(frame, slot));
    }
    // The outer index is the number of active cards, hence the empty entry for none. Two cards
    // stand at -84 and 84, three at -119, 0 and 119. A fourth slot would need a fifth entry, or
    // beginAnimation leaves the slots where they are.
    view.cardPlaces = {{}, {0}, {-84, 84}, {-119, 0, 119}};
    // movesLabel stays unset then, which showMoves() takes as nothing to do.
    if (!showsMoves) return;
    SceneObject& moves = popIn(addPicture(heading, "chip", {0, -136, 150, 42}, look.theme.chip).object(), 5);
    addPicture(moves, "icon-hand", {-39, 2, 20, 20}, look.theme.highlight);
    view.movesLabel = addText(moves, "50 moves", {14, 2, 90}, {.color = look.theme.text});
}

// ---- lessons

void addLessons(GameFrame& frame, MatchBoards& boards, MatchPregameGoalView& view)
{
    const Look& look = frame.look;
    SceneObject& object = addLayer(view.object(), "Lessons");
    auto& explainer = object.add<MatchPregameMechanicExplainerView>();
    view.explainerView = explainer;
    SceneObject& fit = addMiddleGroup(object, "Fit", 282, -227);
    // The explainer fades the panel through this group and reads its alpha in panelClicked()
    // without a null test, so it has to be on the same object as the lesson view.
    fit.add<CanvasGroup>();
    auto& lesson = fit.add<MatchLessonView>();
    explainer.panel = lesson;
    lesson.host = addHostPicture(fit, 229, "idle").get<Image>();
    lesson.hostIdle = Sprite::find("match3/host-idle");
    lesson.hostWorried = Sprite::find("match3/host-worried");
    addPicture(fit, look.theme.panel, {0, -28, 335, 398});
    lesson.title = addRibbon(fit, "Fire", {0, 168, 230, 60}, look.accent.base, look.onAccent);
    addPicture(fit, "box", {0, 47, 299, 192}, look.theme.well);
    SceneObject& picture = addBox(fit, "Picture", {0, 49, 299, 192});

    // Lights, tiles and bubbles are made in separate passes so that they form layers: no cell's
    // light covers a neighbour's tile, and the bubbles come on top.
    for (auto& cell : lesson.cells)
        cell.light = addPicture(picture, "match3/select", {0, 0, 86, 86}, Paint::gold.withAlpha(0));
    for (auto& cell : lesson.cells) cell.tile = addPicture(picture, "gem-1", {0, 0, 62, 62});
    for (auto& cell : lesson.cells) cell.bubble = addPicture(picture, "match3/bubble", {0, 0, 58, 58});
    for (int i = 0; i < int(lesson.cells.size()); i++) {
        // Cells run four to a row around the picture's middle. Cell 0 lands at (-1.5, -1) pitches
        // and cell 11 at (1.5, 1), so row 0 is the lowest one, as y grows upwards.
        const Vec2 place((float(i % 4) - 1.5f) * lesson.pitch, (float(i / 4) - 1) * lesson.pitch);
        for (const auto& image : {lesson.cells[std::size_t(i)].light, lesson.cells[std::size_t(i)].bubble})
            image->rect().setAnchoredPosition(place);
    }
    for (std::size_t i = 0; i < lesson.spreads.size(); i++) {
        SceneObject& spread =
            addSeal(picture, "icon-arrow-right", {0, 0, 28}, Colors::orangeRamp.base, Colors::orangeRamp.ink);
        // One arrow picture serves all directions by quarter turns: 90 degrees for the first, then
        // 0, -90 and so on.
        spread.transform().setLocalAngles({0, 0, 90 - 90 * float(i)});
        lesson.spreads[i] = spread;
    }
    SceneObject& cupcakes = addBox(picture, "Cupcakes", {});
    for (const Vec2 place : smallTray)
        addPicture(cupcakes, "match3/cupcake", {place.x * lesson.pitch, place.y * lesson.pitch, 0.86f * lesson.pitch});
    lesson.cupcakes = cupcakes;
    SceneObject& flights = addLayer(picture, "Flights");
    flights.add<Clip>();
    for (auto& spark : lesson.sparks) spark = addPicture(flights, "match3/charge", {});
    SceneObject& hand = addBox(picture, "Hand", {0, 0, 10, 10});
    lesson.hand = addPicture(hand, "guide-hand", {9, -23, 52});
    lesson.handParent = hand.transform();
    // emplace keeps the first sprite stored for a letter, so the order of boards.tiles() decides
    // which variant is pictured.
    for (const MatchShapeModel& tile : boards.tiles())
        if (tile.letter) lesson.sprites.emplace(tile.letter, tile.goalSprite); // variants come later
    // Plain assignment, unlike the emplace above, so the tray wins even if a tile already uses
    // this letter.
    lesson.sprites['t'] = Sprite::find("match3/tray");

    lesson.text =
        addText(fit, "", {0, -87, 310, 48}, {.size = Type::label, .color = look.theme.text, .font = "Medium"});
    addButton(fit, {.label = "Got it", .icon = "icon-submit", .size = Type::primary}, {0, -163, 291, 68})
        .clicked.add(explainer, &MatchPregameMechanicExplainerView::panelClicked);
    // The panel starts hidden, the state in which showNext() also leaves it after each lesson.
    fit.setActive(false);
}

} // namespace

MatchPregameGoalView& buildGoalCards(GameFrame& frame, MatchBoards& boards, MatchGoalView& goals, bool showsMoves)
{
    SceneObject& object = addLayer(*frame.overlay, "PregameGoals");
    object.transform().setAfter(frame.end.object->transform()); // help, sound and summary lie above
    // Added before the view, whose created() looks up the group on this object and keeps it for
    // blocking and fading.
    object.add<CanvasGroup>();
    auto& view = object.add<MatchPregameGoalView>();
    SceneObject& veil = addLayer(object, "Veil");
    veil.add<CanvasGroup>();
    view.veil = veil;
    view.blur = addDim(veil, 0.66f).object().add<BackdropBlur>();
    view.blur->camera = frame.gameCamera;
    addRays(veil, {0, 30, 620, 620}, frame.look.accent.base.withAlpha(0.5f));
    view.mainGoalView = goals;
    // Seconds for one, two and three cards, picked by count in animate().
    view.showDelayScaleStyle = {1.8f, 2.2f, 2.6f};
    // Counted from the moment the cards leave: animate() takes off the 0.35 s that uncover()
    // lasts, so 0.25 s remain before the rest fades.
    view.fadeOutDelayScaleStyle = 0.6f;
    addCards(frame, view, showsMoves);
    addLessons(frame, boards, view);
    return view;
}
