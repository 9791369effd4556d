/*
 * Runs rounds of patience with cards that are made once and dealt again each round. Drags, taps
 * and draws end in play or drawCards, which record a Move and shift the cards; undo sends them
 * back through the same carry or turnOver with the ends swapped. Cards change stacks at once while
 * their pictures still fly, so code that waits for a landing asks isResting. Each of these changes
 * finishes with tableChanged, which starts celebrate once the foundations are full. A round ends
 * with endPlay, then dealAnew; isPlaying stays false in between until the new cards lie.
 */
#include "shelf/cards/patience/PatienceController.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Input.hpp"
#include "engine/ui/Widgets.hpp"
#include "frame/covers/TransitionView.hpp"
#include "frame/summary/ScoreSummaryView.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "shelf/cards/VisibleCards.hpp"

using namespace engine;

namespace {

constexpr int drawnAtOnce = 3, suitSize = 13, deckSize = 52;
constexpr float dealPause = 0.04f, turnPause = 0.06f, gatherPause = 0.01f, throwPause = 0.08f, flipTime = 0.25f;
constexpr float heldScale = 1.06f, liftTime = 0.1f;
constexpr float hintAfter = 8; // seconds without a move

// A fan's or column's card is covered but for its upper left.
constexpr float readable = 10;

// Goes by the number alone, and a card counts as soon as it is added; whether the last one has
// landed is for finishedStacks to ask.
bool isFull(const Ref<CardStack>& foundation) { return foundation->numCards() == suitSize; }

} // namespace

std::vector<CardStack*> PatienceController::stacks() const
{
    // The order matters: findStep looks at the waste before the columns, and stackUnder keeps the
    // earlier of two stacks that are equally near.
    std::vector<CardStack*> all{hand.get(), waste.get()};
    for (const auto& stack : foundations) all.push_back(stack.get());
    for (const auto& stack : columns) all.push_back(stack.get());
    return all;
}

void PatienceController::started()
{
    AudioModel::loadSettings();
    TransitionView::PrepareForGame();
    hud->warmup();
    // The cards must be in the hand before the first deal, since dealAnew only moves cards and
    // makes none.
    makeCards();
    measure();
    showUndo();
    start(dealAnew(0));
}

void PatienceController::makeCards()
{
    deck.shuffle(1);
    // Runs until the deck yields null. The catalogue must be up by now and hold a template for
    // each card, because what getCard returns is used at once.
    while (const Card* next = deck.deal()) {
        SceneObject* made = VisibleCards::instance.get()->getCard(*next, &hand->transform());
        auto& card = made->need<PlayingCard>();
        card.gameDelegate = static_cast<ICardGameDelegate*>(this);
        card.parentStack = hand;
        card.hideFace(false);
        hand->addCard(card, true, true);
    }
}

void PatienceController::measure()
{
    const Vec2 card = Extensions::worldRect(hand->transform()).size();
    for (CardStack* stack : stacks()) stack->updateCardSize(card, {0, 0, 0, tableHeight}, true);
}

// ---- the round

void PatienceController::endPlay()
{
    // Comes first, while the cards still lie as they did. If a card is held, letGo pauses the
    // input; the inputPause(false) below lifts that again.
    letGo();
    isPlaying = false;
    // A Move knows only stacks and a count, so one kept beyond the round would make undo fetch
    // whatever lies there after the next deal.
    moves.clear();
    showUndo();
    inputPause(false);
    timerPause();
}

void PatienceController::confirmEndGame(int)
{
    // Also false while cards are dealt or celebrated, so a second dealAnew cannot start beside the
    // first.
    if (!isPlaying) return;
    for (const auto& dialog : {endGameDialog, pauseGameDialog}) dialog->hide(true);
    endPlay();
    start(dealAnew(0));
}

void PatienceController::timeout()
{
    constexpr float bannerTime = 2;
    endPlay();
    hud->spawnTimesUp();
    start(dealAnew(bannerTime));
}

Routine PatienceController::dealAnew(float delay)
{
    if (delay > 0) co_await seconds(delay);
    timerReset();
    hud->setMaxStacks(int(foundations.size()));
    audioModel->Play(audioModel->deckDealt);
    gather();
    // At most 52 cards fly, the last starting after 51 * 0.01 = 0.51 s. The wait of 0.52 + 0.25 +
    // 0.1 = 0.87 s leaves it time to arrive before the hand is put in a new order.
    co_await seconds(gatherPause * deckSize + flipTime + 0.1f);
    deck.shuffle();
    hand->sortToDeck(deck);
    hand->requestReorder();
    deal();
    // One card for the first column up to seven for the last: 1 + 2 + 3 + 4 + 5 + 6 + 7. The wait
    // is 28 * 0.04 + 0.25 = 1.37 s, and the last card starts after 1.08 s.
    constexpr int dealt = 28;
    co_await seconds(dealPause * dealt + flipTime);
    isPlaying = true;
    tableChanged();
    resumePlay();
}

// All that lies elsewhere flies back into the hand, face down.
void PatienceController::gather()
{
    // Runs on across the stacks, so that all the cards leave in one line, 0.01 s apart.
    int count = 0;
    for (CardStack* stack : stacks()) {
        // The hand has to be passed over: taking its top card and adding it again would never end.
        while (stack != hand.get() && stack->topCard()) {
            PlayingCard& card = *stack->topCard();
            stack->removeCard(card, true);
            hand->addCard(card, true, true);
            card.transform().setParent(flying.get());
            card.dropAndFlip(*hand, gatherPause * float(count++), false);
        }
    }
    hand->undoFlipTop();
    for (const auto& card : hand->cards) card->hideFace(false);
}

void PatienceController::deal()
{
    // Row 0 gives a card to each column, row 1 skips the first, and so on, so column i gets i + 1
    // cards. Only its last one, where i == row, is turned up. Of 52 cards 24 stay in the hand.
    int count = 0;
    for (std::size_t row = 0; row < columns.size(); row++)
        for (std::size_t i = row; i < columns.size(); i++) {
            PlayingCard& card = *hand->topCard(true);
            columns[i]->addCard(card, true, true);
            card.transform().setParent(flying.get());
            const float delay = dealPause * float(count++);
            card.dropAndFlip(*columns[i], delay, i == row);
            card.transform().setFirstSibling(); // who still waits lies below
            audioModel->PlayDelayed(audioModel->draw3, delay);
        }
}

// The kings leave first.
Routine PatienceController::celebrate()
{
    constexpr float pause = 0.8f;
    // Turns isPlaying off, which keeps tableChanged from starting a second celebration.
    endPlay();
    // The foundations count as full while the last cards are still in the air, so their landing is
    // awaited here.
    for (const auto& stack : foundations)
        while (!stack->topCard()->isResting()) co_await frame();
    co_await seconds(pause);
    std::vector<PlayingCard*> thrown;
    hud->spawnGameComplete();
    confetti->setActive(true);
    audioModel->Play(audioModel->gameDoneComplete);
    int count = 0;
    // Only counts the rounds: each takes the top card of all four foundations. The last of the 52
    // starts after 51 * 0.08 = 4.08 s.
    for (int value = 0; value < suitSize; value++)
        for (const auto& stack : foundations) {
            PlayingCard& card = *stack->topCard();
            stack->removeCard(card, true);
            hand->addCard(card, true, true);
            card.dropThrow(hand.get(), true, throwPause * float(count), flying.get());
            audioModel->Play(audioModel->throwCard, throwPause * float(count++), true);
            thrown.push_back(&card);
        }
    for (PlayingCard* card : thrown) card->transform().setFirstSibling(); // who still waits lies below
    while (!hand->topCard()->isResting()) co_await frame();
    // All cards are back in the hand by now, so gather finds nothing to move.
    start(dealAnew(pause));
}

void PatienceController::update()
{
    PausableGameController::update();
    if (Input::wasBackPressed()) goBack(*summary);
    if (!isInputActive() || heldCard) return;
    // Grows only while the player may move and holds nothing. showHint sets it back to 0, so a
    // hint recurs after another 8 s without a move.
    idleTime += Time::delta();
    if (idleTime >= hintAfter) showHint();
}

void PatienceController::controlTapped() { letGo(); }

// ---- moves

// A card with all that lie on it.
void PatienceController::play(PlayingCard& card, CardStack& to, bool isThrown)
{
    CardStack& from = *card.parentStack;
    // Must be worked out before carry takes the cards away, as must willFlipAfter. With five cards
    // and this one at index 3, two move.
    const int count = from.numCards() - from.indexOf(card);
    moves.push_back({from, to, count, false, from.willFlipAfter(card)});
    if (from.willFlipAfter(card)) audioModel->Play(audioModel->flipCard, flipTime / 2);
    carry(card, to, isThrown);
    audioModel->Play(count > 1 ? audioModel->placeStack : isThrown ? audioModel->throwCard : audioModel->placeCard);
    // isFull is asked after carry and so counts this card: the thirteenth makes isLast true.
    if (to.type == CardStack::StackType::Foundation) start(landOnFoundation(Ref(card), isThrown, isFull(Ref(to))));
    tableChanged();
}

void PatienceController::carry(PlayingCard& card, CardStack& to, bool isThrown)
{
    const CardStack& from = *card.parentStack;
    // A copy, because the stack loses these cards during the move.
    const std::vector<Ref<PlayingCard>> run(from.cards.begin() + from.indexOf(card), from.cards.end());
    // Only the lowest card of a run is dragged itself; the others are given its speed so that they
    // fly along with it.
    const Vec3 flick = card.dragVel;
    for (const auto& each : run) to.addCard(*each, true, true);
    to.updateStackOffsets();
    to.updateCards(false, true);
    // From the top down: the last one bares what lay below it.
    for (std::size_t i = run.size(); i-- > 0;) {
        run[i]->dragVel = flick;
        if (isThrown)
            run[i]->dropThrow(&to, true, 0, flying.get());
        else
            run[i]->drop(&to, true, 0, flying.get());
    }
    // In the run's order, so that its top card comes last and is drawn over the others.
    for (const auto& each : run) each->transform().setLastSibling();
}

void PatienceController::turnOver(CardStack& from, CardStack& to, int count, bool faceUp)
{
    // A draw keeps 0.06 s between cards. A waste of 24 takes 0.01 s instead, so its last card
    // starts after 0.23 s and not 1.38 s.
    const float pause = count > drawnAtOnce ? gatherPause : turnPause;
    // Taking from the top reverses the order: A B C with C on top becomes C B A with A on top. The
    // same call with the ends swapped restores it, which undo relies on.
    for (int i = 0; i < count; i++) {
        PlayingCard& card = *from.topCard();
        from.removeCard(card, true);
        to.addCard(card, true, true);
    }
    for (CardStack* stack : {&from, &to}) stack->updateCards(false, true);
    for (int i = 0; i < count; i++) {
        // The last count cards, in the order in which they left: with 24 in the stack and three
        // moved, the indices 21, 22 and 23.
        PlayingCard& card = *to.cards[std::size_t(to.numCards() - count + i)];
        card.transform().setParent(flying.get());
        card.dropAndFlip(to, pause * float(i), faceUp);
    }
}

void PatienceController::drawCards()
{
    if (!isInputActive() || heldCard) return;
    if (hand->cards.empty() && waste->cards.empty()) return;
    const bool draws = !hand->cards.empty();
    CardStack &from = draws ? *hand : *waste, &to = draws ? *waste : *hand;
    // The last draw may be smaller: two cards left give two. The waste goes back whole.
    const int count = draws ? std::min(drawnAtOnce, from.numCards()) : from.numCards();
    moves.push_back({from, to, count, true, false});
    turnOver(from, to, count, draws);
    audioModel->Play(draws ? audioModel->draw3 : audioModel->redrawWaste);
    tableChanged();
}

void PatienceController::undo()
{
    if (!isInputActive() || heldCard || moves.empty()) return;
    const Move last = moves.back();
    moves.pop_back();
    audioModel->Play(audioModel->draw3Undo);
    // Neither branch goes through play or drawCards, which would record the undoing as a new move.
    // What returns to the waste lies face up, what returns to the hand face down.
    if (last.turnsOver)
        turnOver(*last.to, *last.from, last.count, last.from == waste);
    else {
        // Before carry: the card to be covered again is the top one only until the others are back
        // on it.
        if (last.bares) last.from->undoFlipTop();
        carry(*last.to->cards[std::size_t(last.to->numCards() - last.count)], *last.from, false);
    }
    tableChanged();
}

void PatienceController::tableChanged()
{
    idleTime = 0;
    clearPlaceLight();
    for (CardStack* stack : stacks())
        for (const auto& card : stack->cards) {
            card->clearHighlight();
            card->setMoveable(stack->canPickup(*card) || stack->type != CardStack::StackType::Table);
        }
    showUndo();
    // Handles only a falling count, as after an undo or a new deal. A rising one waits for the
    // landing, in landOnFoundation.
    if (finishedStacks() < hud->stacksDone) countStacks(nullptr);
    if (isPlaying && std::ranges::all_of(foundations, isFull)) start(celebrate());
}

int PatienceController::finishedStacks() const
{
    // The order guards the second test: only a full stack is asked for its top card, never an
    // empty one.
    const auto isDone = [](const auto& stack) { return isFull(stack) && stack->topCard()->isResting(); };
    return int(std::ranges::count_if(foundations, isDone));
}

void PatienceController::countStacks(const CardStack* finished)
{
    constexpr Vec3 above{0, 46, 0};
    if (finishedStacks() == hud->stacksDone) return;
    hud->setStacks(finishedStacks(), finished, finished ? finished->transform().position() + above : Vec3(0));
    start(Anims::scale(hud->stackLabel->transform(), 1.5f, 1, 0.5f, 0, Anims::Modes::Spring));
}

void PatienceController::showUndo()
{
    constexpr float off = 0.45f;
    undoButton->isInteractable = !moves.empty();
    // The button's object must carry a CanvasGroup, which the scene adds.
    undoButton->object().need<CanvasGroup>().alpha = moves.empty() ? off : 1;
}

// Holds the card by a Ref of its own, not by reference, because the routine runs on after play has
// returned.
Routine PatienceController::landOnFoundation(Ref<PlayingCard> card, bool isThrown, bool isLast)
{
    while (!card->isResting()) co_await frame();
    if (card->parentStack->type != CardStack::StackType::Foundation) co_return; // taken back meanwhile
    showLanding(*card);
    if (isThrown && !isLast) audioModel->Play(audioModel->moveToFoundation); // one that was laid there has been heard
    if (!isLast) co_return;
    audioModel->Play(audioModel->matchCards);
    countStacks(card->parentStack.get());
    showFinished(*card->parentStack);
}

// ---- the player's hand

bool PatienceController::pickupCard(PlayingCard& card, bool)
{
    if (!isInputActive() || heldCard || !card.faceUp) return false;
    heldCard = card;
    idleTime = 0;
    held->copyStackOffsets(*card.parentStack);
    held->transform().setLocalScale(1);
    held->transform().setPosition(card.transform().position());
    // The card's parentStack has to go on naming the stack it came from: stackUnder, play and
    // takeHome read it as the home.
    card.parentStack->split(card, held.get(), false);
    card.childStack = held;
    for (const auto& each : held->cards) {
        each->clearHighlight();
        each->pickup(&held->transform());
    }
    constexpr float below = 6;
    const RectTransform& lowest = held->cards.back()->rect();
    // Below the run's last card by half its height and 6 more: 33.5 + 6 = 39.5 for a card 67 high.
    shadow->transform().setLocalPosition(lowest.localPosition() - Vec3(0, lowest.height() / 2 + below, 0));
    shadow->setActive(true);
    lifting = held->start(Anims::scale(held->transform(), 1, heldScale, liftTime, 0, Anims::Modes::EaseOut));
    audioModel->Play(audioModel->pickupCard);
    return true;
}

void PatienceController::dragCard(PlayingCard& card)
{
    if (heldCard == &card) card.drag();
}

void PatienceController::dropCard(PlayingCard& card, bool)
{
    if (heldCard != &card) return;
    // Copied before removeAll empties held.
    const std::vector<Ref<PlayingCard>> run = held->cards;
    CardStack* place = stackUnder(card, true);
    const CardStack* refusing = place ? nullptr : stackUnder(card, false);
    heldCard = nullptr;
    card.childStack = nullptr;
    held->removeAll();
    shadow->setActive(false);
    // Each card now shrinks by itself from the held size, so the lifting of the whole must not go
    // on.
    lifting.stop();
    for (const auto& each : run) {
        each->transform().setParent(flying.get());
        start(Anims::scale(each->transform(), heldScale, 1, liftTime, 0, Anims::Modes::EaseOut));
    }
    if (place && isInputActive()) return play(card, *place, false);
    // Only a single card bounces off a stack that refuses it. A run, a card over no stack, or one
    // let go while input is off goes straight home.
    if (!refusing || run.size() > 1 || !isInputActive()) return takeHome(run);
    audioModel->Play(audioModel->rejectMove);
    card.bounceOffStack(*refusing, [this, run] { takeHome(run); });
}

// A drag that was too short to be one counts as a tap, which may lead elsewhere.
void PatienceController::takeHome(const std::vector<Ref<PlayingCard>>& run)
{
    const Ref<CardStack> home = run.front()->parentStack;
    for (const auto& card : run) {
        // drop may be taken as a tap, and tapCard may then play the whole run elsewhere. The next
        // card has another parent in that case and must not be sent home.
        if (card->parentStack != home) return;
        card->drop(nullptr, true, 0, flying.get());
    }
    audioModel->Play(audioModel->dropCard);
}

// Home, wherever it is just now.
void PatienceController::letGo()
{
    if (!heldCard) return;
    // Before dropCard, which then finds the input inactive and neither plays nor bounces the card,
    // even above a stack that would take it. The pause outlasts this call.
    inputPause(true);
    dropCard(*heldCard, true);
}

bool PatienceController::tapCard(PlayingCard& card)
{
    if (!isInputActive() || heldCard) return false;
    if (card.parentStack == hand) {
        drawCards();
        return true;
    }
    if (CardStack* place = card.parentStack->canPickup(card) ? bestPlaceFor(card) : nullptr) {
        play(card, *place, place->type == CardStack::StackType::Foundation);
        return true;
    }
    if (card.isDragging()) return false; // it goes home by itself
    card.shake();
    audioModel->Play(audioModel->shakeCard);
    return false;
}

bool PatienceController::mayLie(const PlayingCard& card, const CardStack& stack) const
{
    using Type = CardStack::StackType;
    if (card.parentStack == &stack || (stack.type != Type::Foundation && stack.type != Type::Table)) return false;
    // A column takes a run, a foundation only a single card, so there the card must be the top one
    // of its stack.
    return stack.canAdd(card) && (stack.type == Type::Table || card.parentStack->isTop(card));
}

// The nearest one that it touches, of those that take it or of those that don't.
CardStack* PatienceController::stackUnder(const PlayingCard& card, bool accepts) const
{
    Rect area = Extensions::worldRect(card.transform());
    // Leaves the card's middle: of 48 by 67, 16 are cut from each side, and 16 by 35 remain.
    const float brush = area.width / 3; // so much of a neighbour is no touch yet
    area = {area.x + brush, area.y + brush, area.width - 2 * brush, area.height - 2 * brush};
    CardStack* nearest = nullptr;
    float least = 0;
    for (CardStack* stack : stacks()) {
        // When refusing stacks are sought, the hand and the waste count too, as mayLie turns them
        // down. The card's own stack counts in neither case.
        if (stack == card.parentStack.get() || mayLie(card, *stack) != accepts) continue;
        if (Tools::RectOverlap(area, stack->worldRect()) < 0) continue;
        const float way = length(Vec2(stack->topPosition().position - card.transform().position()));
        if (nearest && way >= least) continue;
        nearest = stack;
        least = way;
    }
    return nearest;
}

CardStack* PatienceController::bestPlaceFor(const PlayingCard& card) const
{
    // Foundations come first, but not for a card that lies on one, which would only change places.
    // Then come columns with cards, and empty ones last.
    for (const auto& stack : foundations)
        if (mayLie(card, *stack) && card.parentStack->type != CardStack::StackType::Foundation) return stack.get();
    for (const bool isEmpty : {false, true})
        for (const auto& stack : columns) {
            // A card at the bottom of its column would only swap one empty place for another.
            const bool leadsNowhere = isEmpty && card.parentStack->isBot(card);
            if (stack->cards.empty() == isEmpty && !leadsNowhere && mayLie(card, *stack)) return stack.get();
        }
    return nullptr;
}

// ---- hints

// A move that gets on: to a foundation, from the waste, or one that bares a card or a place. Else the hand, or its
// place if it is empty.
PatienceController::Step PatienceController::findStep() const
{
    for (CardStack* stack : stacks()) {
        if (stack->type != CardStack::StackType::Table && stack != waste.get()) continue;
        for (const auto& card : stack->cards) {
            if (!card->faceUp || !stack->canPickup(*card)) continue;
            CardStack* to = bestPlaceFor(*card);
            if (!to) continue;
            // Without this test a hint could send a red six from one black seven to another and
            // back again.
            const bool getsOn = stack == waste.get() || to->type == CardStack::StackType::Foundation ||
                                stack->isBot(*card) || stack->willFlipAfter(*card);
            if (getsOn) return {card.get(), to};
        }
    }
    // With both hand and waste empty, card and place are null, and showHint gives no hint.
    return {hand->topCard(), hand->cards.empty() && !waste->cards.empty() ? hand.get() : nullptr};
}

void PatienceController::clearPlaceLight()
{
    if (placeLight) destroy(*placeLight);
    placeLight = nullptr;
}

void PatienceController::showHint()
{
    idleTime = 0;
    const Step step = findStep();
    if (!step.card && !step.to) return;
    if (step.card) step.card->setHighlight();
    if (step.to && step.to->topCard())
        step.to->topCard()->setHighlight();
    else if (step.to) {
        placeLight = copy(*VisibleCards::instance.get()->cardHighlight, &step.to->transform());
        placeLight->transform().setFirstSibling();
        start(Anims::delay(PlayingCard::HighlightTimeDefault, [this] { clearPlaceLight(); }));
    }
    audioModel->Play(audioModel->highlightCard);
}

// ---- for scripts

std::optional<Vec3> PatienceController::point(std::string_view name) const
{
    const std::size_t colon = name.find(':');
    const std::string_view place = name.substr(0, colon);
    // For "c3:2" the place is "c3" and the index 3. Without a number it is -1, which is no valid
    // index.
    const int index = place.size() > 1 ? parseNumber<int>(place.substr(1)).value_or(-1) : -1;
    const CardStack* stack = nullptr;
    if (place == "hand") stack = hand.get();
    if (place == "waste") stack = waste.get();
    if (place[0] == 'f' && Extensions::isValidIndex(foundations, index)) stack = foundations[std::size_t(index)].get();
    if (place[0] == 'c' && Extensions::isValidIndex(columns, index)) stack = columns[std::size_t(index)].get();
    if (!stack) return {};
    if (colon == name.npos) return stack->nthPosition(stack->numCards() - 1).position;

    const int card = parseNumber<int>(name.substr(colon + 1)).value_or(-1);
    if (card >= stack->numCards()) return {};
    // A covered card shows only its upper part, so the point lies near the upper edge: 33.5 - 10 =
    // 23.5 above the middle of a card 67 high.
    return stack->nthPosition(card).position +
           Vec3(0, Extensions::worldRect(hand->transform()).height / 2 - readable, 0);
}

void PatienceController::describe(Description& values) const
{
    PausableGameController::describe(values);
    // Counts a card as gone once it belongs to a foundation, even if it is still flying there.
    int left = deckSize;
    for (const auto& stack : foundations) left -= stack->numCards();
    values("cardsLeft", left);
    values("inHand", hand->numCards());
    values("inWaste", waste->numCards());
    values("moves", int(moves.size()));
}
