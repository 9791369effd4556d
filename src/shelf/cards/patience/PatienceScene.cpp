// The patience's scene: the table, the 52 cards and what flies over them.
#include "shelf/cards/patience/PatienceScene.hpp"
#include "core/helpers/ColorController.hpp"
#include "frame/GameFrame.hpp"
#include "shelf/cards/CardSorter.hpp"
#include "shelf/cards/VisibleCards.hpp"
#include "shelf/cards/patience/PatienceController.hpp"

using namespace engine;

namespace {

constexpr Vec2 cardSize{48, 67};
// The seven columns stand evenly about the middle: -155.4 + 6 * 51.8 = 155.4. Cards 48 wide leave
// gaps of 3.8.
constexpr float pitch = 51.8f, left = -155.4f, upperRow = 216, lowerRow = 136;
constexpr float tableTop = 250, tableBottom = -258, clearAbove = 84, clearBelow = 76;
constexpr Color felt = 0x2F7466_rgb, mark = 0x8FC9B8_rgb;
// Indexed with the card's suit as a number, so the order must follow Card::Suit.
const Color suitColors[] = {0x0D4F40_rgb, 0xD9531A_rgb, 0xCF2438_rgb, 0x212766_rgb};

const Look& look()
{
    // Built on the first call and kept, so the reference that is returned stays valid.
    static const Look green = [] {
        Look look = Look::of("matchgame");
        look.groundTop = 0x1C5C52_rgb;
        look.groundBottom = 0x0C2A30_rgb;
        return look;
    }();
    return green;
}

// ---- cards

class GrowsIn : public Component {
protected:
    // Tied to being enabled and not to being made, so each copy of the template grows when it
    // appears.
    void enabled() override { start(Anims::scale(transform(), 0.9f, 1, 0.12f, 0, Anims::Modes::EaseOut)); }
};

SceneObject& addHighlight(Scene& scene)
{
    // Larger than a card of 48 by 67 by 10 on every side, so that a rim shows around the card in
    // front of it.
    SceneObject& highlight = scene.addRectTemplate("Highlight", {68, 87});
    addPicture(highlight, "cards/highlight", {0, 0, 68, 87});
    highlight.add<GrowsIn>();
    return highlight;
}

SceneObject& addCardTemplate(Scene& scene, const std::string& face)
{
    SceneObject& object = scene.addRectTemplate("Card", cardSize);
    object.add<CanvasGroup>();
    auto& card = object.add<PlayingCard>();
    card.front = addPicture(object, "cards/" + face, {0, 0, cardSize.x, cardSize.y});
    card.back = addPicture(object, "cards/back-1", {0, 0, cardSize.x, cardSize.y});
    // Both sides, because a card is tapped face down in the hand and face up elsewhere.
    for (const auto& side : {card.front, card.back}) side->takesHits = true;
    card.back->object().setActive(false);
    return object;
}

void addCatalogue(GameFrame& frame)
{
    // Has to exist before the controller starts: makeCards gets its cards through
    // VisibleCards::instance, which is set when this component is created.
    auto& catalogue = frame.system->add<VisibleCards>();
    catalogue.cardHighlight = addHighlight(frame.scene);
    const std::pair<const char*, VisibleCards::Templates*> suits[] = {{"clubs-", &catalogue.cardsClub},
                                                                      {"diamonds-", &catalogue.cardsDiamond},
                                                                      {"hearts-", &catalogue.cardsHeart},
                                                                      {"spades-", &catalogue.cardsSpade}};
    // Goes from ace to king because Templates wants the ace first. The picture's name is the
    // suit's prefix and the value's number.
    for (const auto& [name, templates] : suits)
        for (int value = int(Card::Value::Ace); value <= int(Card::Value::King); value++)
            templates->emplace_back(addCardTemplate(frame.scene, name + std::to_string(value)));
}

// ---- the table

CardStack& addStack(SceneObject& table, const char* name, float x, float y, CardStack::StackType type)
{
    SceneObject& object = addBox(table, name, {x, y, cardSize.x, cardSize.y});
    auto& stack = object.add<CardStack>();
    stack.type = type;
    stack.moveable = type != CardStack::StackType::Hand;
    // The waste gets no picture of its place, so its backgroundV stays as CardStack leaves it.
    if (type != CardStack::StackType::Waste)
        stack.backgroundV = addPicture(object, "cards/place", {0, 0, cardSize.x, cardSize.y}, felt);
    return stack;
}

void addStacks(SceneObject& table, PatienceController& controller)
{
    using Type = CardStack::StackType;
    CardStack& hand = addStack(table, "Hand", left, upperRow, Type::Hand);
    hand.rule = CardStack::Rule::Random;
    addPicture(hand.object(), "icon-restart", {0, 0, 24, 24}, mark.withAlpha(0.7f));
    // An empty hand has no card left to tap. This button on the place itself is what turns the
    // waste back then.
    hand.backgroundV->takesHits = true;
    hand.backgroundV->object().add<Button>().clicked.add(controller, &PatienceController::drawCards);
    controller.hand = hand;

    CardStack& waste = addStack(table, "Waste", left + 52.2f, upperRow, Type::Waste);
    waste.rule = CardStack::Rule::Random;
    waste.style = CardStack::StackStyle::Horizontal;
    // As many as one draw brings, drawnAtOnce in the controller; the two should change together.
    waste.maxVisibleCards = 3;
    waste.offsetUpH = 54;
    controller.waste = waste;

    for (std::size_t i = 0; i < controller.foundations.size(); i++) {
        // Starts at 0, where the fourth column stands (-155.4 + 3 * 51.8), so the four foundations
        // stand above the last four columns.
        CardStack& stack = addStack(table, "Foundation", pitch * float(i), upperRow, Type::Foundation);
        addText(stack.object(), "A", {0, 0}, {.size = 28, .color = mark.withAlpha(0.7f)});
        controller.foundations[i] = stack;
    }
    for (std::size_t i = 0; i < controller.columns.size(); i++) {
        CardStack& stack = addStack(table, "Column", left + pitch * float(i), lowerRow, Type::Table);
        stack.rule = CardStack::Rule::AlternatingColors;
        stack.style = CardStack::StackStyle::Vertical;
        controller.columns[i] = stack;
    }
}

// On low screens it ends higher; the cards keep their size, and long columns close up.
void addTable(GameFrame& frame, PatienceController& controller)
{
    // A screen 700 high leaves 700 - 84 - 76 = 540, more than the 508 of the full table, so the
    // bottom stays at -258. At 640 only 480 are left, and the bottom rises to 250 - 480 = -230.
    const float room = frame.scene.screen.y - clearAbove - clearBelow;
    const float bottom = std::max(tableBottom, tableTop - room);
    SceneObject& table = addMiddleGroup(*frame.board, "Table", tableTop, bottom, clearAbove, clearBelow);
    addStacks(table, controller);
    // From the upper edge of the columns' first cards: 136 + 33.5 + 258 = 427.5 on a high screen,
    // 399.5 on one of 640. measure hands it to the stacks, so this must be set before the
    // controller starts.
    controller.tableHeight = lowerRow + cardSize.y / 2 - bottom;
}

void addHeldLayer(GameFrame& frame, PatienceController& controller)
{
    SceneObject& held = addBox(addLayer(*frame.board, "HeldLayer"), "Held", {0, 0, cardSize.x, cardSize.y});
    controller.held = held.add<CardStack>();
    // A child of held, so it follows the drag. It is there before any card is picked up, and the
    // cards that join later are drawn over it.
    controller.shadow = addPicture(held, "fx-shadow", {0, 0, 58, 22}, (0x0B1230_rgb).withAlpha(0.35f)).object();
    controller.shadow->setActive(false);
}

// ---- what celebrates

// A picture that grows and fades where something has happened.
Routine flash(Ref<Image> light, float from, float time)
{
    // Read before the fading starts, so that a colour that is half clear from the outset fades
    // from there. With 1 - part * part, three quarters of it are left when part is 0.5.
    const float alpha = light->color.a;
    light->object().setActive(true);
    const auto grow = [light, from, alpha](float part) {
        light->transform().setLocalScale(blend(from, 1.f, part));
        light->color.a = alpha * (1 - part * part);
    };
    Routine growing = Anims::interp(time, 0, Anims::Modes::EaseOut, grow);
    co_await std::move(growing);
    destroy(light->object());
}

void addFlash(SceneObject& layer, std::string_view picture, Vec3 at, float from, float to, Color color, float time)
{
    Image& light = addPicture(layer, picture, {0, 0, to}, color);
    light.transform().setPosition(at);
    // Runs on the layer, not on the picture, which flash destroys at its end. The picture has its
    // final size already, so the start is a scale: a ring from 40 to 84 begins at 0.48. The layer
    // must have a CanvasGroup.
    layer.need<CanvasGroup>().start(flash(light, from / to, time));
}

void addSparks(SceneObject& layer, Vec3 at, Color color)
{
    SceneObject& object = addBox(layer, "Sparks", {});
    object.transform().setPosition(at);
    // Off while it is set up, so that the burst starts with these values and not with the
    // defaults.
    object.setActive(false);
    auto& sparks = object.add<Particles>();
    sparks.sprite = Sprite::find("fx-spark");
    sparks.startColor = color;
    sparks.burst = sparks.most = 6;
    sparks.duration = 0;
    sparks.shapeRadius = 24;
    sparks.speed = {120, 220};
    sparks.lifetime = 0.26f;
    sparks.size = 6;
    sparks.fliesHeadFirst = true;
    object.setActive(true);
    // One second is well beyond the 0.26 s that a spark lives, so none is cut off. This too runs
    // on the layer, which outlives the sparks.
    layer.need<CanvasGroup>().start(Anims::delay(1, [object = Ref(object)] { destroy(*object); }));
}

void addCelebrations(GameFrame& frame, PatienceController& controller)
{
    SceneObject& layer = addLayer(*frame.board, "Effects");
    // The layer lies over the whole table and would otherwise keep taps from the cards.
    layer.add<CanvasGroup>().blocksInput = false;
    // The controller keeps this function after the builder has returned, so it holds its own Ref
    // to the layer.
    controller.showLanding = [layer = Ref(layer)](const PlayingCard& card) {
        const Vec3 at = card.transform().position();
        addFlash(*layer, "fx-ring", at, 40, 84, 0xFFF6C2_rgb, 0.26f);
        addSparks(*layer, at, suitColors[std::size_t(card.model.suit)]);
    };
    controller.showFinished = [layer = Ref(layer)](const CardStack& stack) {
        const Vec3 at = stack.transform().position();
        addFlash(*layer, "fx-disc", at, 40, 120, 0xFFE070_rgb, 0.5f);
        addFlash(*layer, "fx-glint", at, 14, 56, {}, 0.6f);
        constexpr float pause = 0.03f, half = 0.08f, swollen = 1.08f;
        // A wave from the ace up: card i starts after i * 0.03 s, the king after 0.36 s. Swelling
        // and shrinking take 0.08 s each, so all is still after 0.52 s.
        for (std::size_t i = 0; i < stack.cards.size(); i++) {
            const Ref<PlayingCard> card = stack.cards[i];
            const auto back = [card] {
                card->start(Anims::scale(card->transform(), swollen, 1, half, 0, Anims::Modes::EaseInOut));
            };
            card->start(
                Anims::scale(card->transform(), 1, swollen, half, pause * float(i), Anims::Modes::EaseOut, back));
        }
    };
    controller.confetti = addConfetti(*frame.fxLayer);
}

// ---- HUD, dialogs, sounds

void addControls(GameFrame& frame, PatienceController& controller)
{
    SceneObject& hud = *frame.hud.object;
    SceneObject& box = popIn(addBox(hud, "StackBox", {-116.5f, 41, 110, 42, From::Bottom}), 4);
    addPicture(box, "chip", {0, 0, 110, 42}, frame.look.theme.chip);
    auto& view = frame.addHud<SpiderGameTimerView>();
    view.stackIcon = addPicture(box, "cards/icon-stack", {-33, 2, 22, 22}, frame.look.theme.highlight);
    view.stackLabel = addText(box, "-", {13, 2, 70}, {.size = Type::clock, .color = frame.look.theme.text});
    view.scoreStyleDefault = GameTimerView::ScoreDeltaStyle::Static; // a stack is no point
    view.scoreScaleMax = 1.4f;
    // One view under two names: timerView is the base class's, while the controller counts the
    // finished stacks through hud.
    controller.timerView = controller.hud = view;

    Button& undo =
        addButton(hud, {.icon = "icon-undo", .picture = "button-secondary"}, {-22.5f, 39, 60, 60, From::Bottom});
    // showUndo dims the button through this group and needs it to be there.
    undo.object().add<CanvasGroup>();
    undo.clicked.add(controller, &PatienceController::undo);
    controller.undoButton = popIn(undo, 4);
    // buildPatience tells the frame to build no such button; this one takes its place in the frame
    // before addDialogs connects the controller.
    frame.hud.endRound =
        popIn(addButton(hud, {.label = "End round", .icon = "icon-end-round", .picture = "button-secondary"},
                        {94, 39, 155, 60, From::Bottom}),
              4);
}

void addDialogs(GameFrame& frame, PatienceController& controller)
{
    controller.pauseGameDialog = makeDialog<PauseAlertDialog>(frame.pause);
    controller.endGameDialog = makeDialog<PauseAlertDialog>(frame.end);
    frame.connect(controller);
    // Set after connect, so that this value is the one that stays.
    controller.helpView = nullptr; // there is none, so the other two buttons take the middle
    frame.pause.help->object().setActive(false);
    for (const auto& button : {frame.pause.endRound, frame.pause.sound}) {
        RectTransform& place = button->rect();
        place.setAnchoredPosition(place.anchoredPosition() + Vec2(31, 0));
    }
    // Must exist all the same: the controller's update hands it to goBack when back is pressed.
    controller.summary = frame.addSummary<ScoreSummaryView>();
}

EndParts buildDealAnewDialog(SceneObject& parent, const Look& look)
{
    EndParts parts = buildEndDialog(parent, look);
    // Confirming the end leads to a new deal and not to a summary, and the text has to say so.
    parts.body->text = "The cards are dealt anew.";
    return parts;
}

SolitaireAudioModel& addSounds(SceneObject& parent)
{
    SceneObject& object = parent.add("CardSounds");
    auto& sounds = object.add<SolitaireAudioModel>();
    // Several events share a sound but keep fields of their own, so one of them can get another
    // sound without a change to the controller.
    sounds.deckDealt = sounds.redrawWaste = addSound(object, "shuffle");
    sounds.draw3 = sounds.throwCard = addSound(object, "deal");
    sounds.flipCard = addSound(object, "flip");
    sounds.pickupCard = addSound(object, "pickup");
    sounds.placeCard = sounds.placeStack = sounds.moveToFoundation = addSound(object, "place");
    sounds.dropCard = addSound(object, "drop");
    sounds.rejectMove = sounds.shakeCard = addSound(object, "swap-back");
    sounds.draw3Undo = addSound(object, "undo");
    sounds.matchCards = addSound(object, "complete");
    sounds.gameDoneComplete = addSound(object, "win");
    return sounds;
}

} // namespace

void buildPatience(Scene& scene)
{
    GameFrame frame(scene, look(), {.hasEndRound = false, .buildEnd = buildDealAnewDialog});
    frame.gameCamera->transform().setLocalPosition({0, 0, -1000}); // thrown cards come near
    // The clock asks for the colours of the running title, whose ground may be light.
    for (ColorTheme* theme : frame.system->allBelow<ColorTheme>(true)) theme->textPrimary = frame.look.theme.text;
    // Made before the parts, because the helpers below store what they build in its fields.
    auto& controller = frame.board->add<PatienceController>();
    controller.audioModel = addSounds(*frame.system);
    addPicture(*frame.board, "fx-disc", {0, 60, 620, 620}, (0x3FA68E_rgb).withAlpha(0.28f));
    addCatalogue(frame);
    addTable(frame, controller);
    // What is added later to the board is drawn above the earlier: the table, then flying cards,
    // then the held ones, then the effects. Moving these calls would change what covers what.
    SceneObject& flying = addLayer(*frame.board, "Flying");
    flying.add<CardSorter>();
    controller.flying = flying.transform();
    addHeldLayer(frame, controller);
    addCelebrations(frame, controller);
    addControls(frame, controller);
    addDialogs(frame, controller);
}
