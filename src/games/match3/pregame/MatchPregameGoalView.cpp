#include "games/match3/pregame/MatchPregameGoalView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "games/match3/board/MatchGameFlavorView.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "presentation/kit/BackdropBlur.hpp"

using engine::Ref;
using engine::Routine;

namespace {

constexpr float uncoverTime = 0.35f, fadeInTime = 0.333f, fadeOutTime = 0.2f;

// By the number of cards: how wide they are, how long they stay, and where.
struct Deal {
    float width, time, places[3];
};
constexpr Deal deals[] = {{}, {150, 1.8f, {0}}, {150, 2.2f, {-84, 84}}, {112, 2.6f, {-119, 0, 119}}};

} // namespace

void MatchPregameGoalView::created() { group = object().get<engine::CanvasGroup>(); }

// ---- the cards of a goal

void MatchPregameGoalView::hideAll()
{
    for (const auto& card : cardViews) card->object().parent()->setActive(false);
    explainerView->clearViews();
    shouldShow = false;
}

void MatchPregameGoalView::show(int slot, const MatchGoalInstance::Subgoal& subgoal, MatchShapeModel::Sprite sprite)
{
    const MatchLesson* lesson = MatchLessons::lessonFor(subgoal);
    if (!lesson) return;
    const MatchCardText words = MatchLessons::cardOf(*lesson);
    explainerView->registerGoal(*lesson);
    shouldShow = true;
    MatchSubgoalCardView& card = *cardViews.at(std::size_t(slot));
    card.object().parent()->setActive(true);
    card.image->sprite = sprite;
    card.labelTitle->text = words.title;
    card.labelBody->text = words.message;
    card.labelCount->text = Formatter::commaSep(subgoal.count);
    card.labelType->text = words.typeName;
}

void MatchPregameGoalView::showMoves(int limit)
{
    if (!movesLabel) return;
    movesLabel->object().parent()->setActive(limit > 0);
    movesLabel->text = std::to_string(limit) + " moves";
}

std::vector<int> MatchPregameGoalView::activeCards() const
{
    std::vector<int> cards;
    for (int i = 0; i < int(cardViews.size()); i++)
        if (cardViews[std::size_t(i)]->object().parent()->isActive()) cards.push_back(i);
    return cards;
}

// ---- before the round

bool MatchPregameGoalView::isOpen() const { return object().isActiveInScene() && isBlocking; }

void MatchPregameGoalView::setBlocking(bool isOn)
{
    isBlocking = isOn;
    group->isInteractable = group->blocksInput = isOn;
}

void MatchPregameGoalView::cover()
{
    Tools::Show(veil);
    Tools::Show(heading);
    blur->setEnabled(true);
}

// The game is seen clearly again while the cards are still on their way.
void MatchPregameGoalView::uncover()
{
    const auto camera = blur->camera;
    const float full = camera->blur;
    blur->setEnabled(false);
    start(Anims::fadeOut(veil, uncoverTime));
    start(Anims::fadeOut(heading, uncoverTime));
    start(Anims::interp(uncoverTime, 0, Anims::Modes::EaseOut,
                        [camera, full](float way) { camera->blur = full * (1 - way); }));
}

void MatchPregameGoalView::close()
{
    setBlocking(false);
    uncover();
    closed();
}

void MatchPregameGoalView::beginAnimation()
{
    stopRoutines();
    const std::vector<int> cards = activeCards();
    const Deal& deal = deals[cards.size()];
    for (std::size_t i = 0; i < cards.size(); i++) {
        MatchSubgoalCardView& card = *cardViews[std::size_t(cards[i])];
        engine::RectTransform& place = card.object().parent()->rect();
        card.rect().setWidth(deal.width);
        place.setAnchoredPosition({deal.places[i], place.anchoredPosition().y});
    }
    start(animate());
}

Routine MatchPregameGoalView::waitForDelay()
{
    for (; showDelayRemain > 0; showDelayRemain -= engine::Time::delta()) co_await engine::frame();
}

Routine MatchPregameGoalView::animate()
{
    setBlocking(true);
    cover();
    group->alpha = 0;
    skipRequested = false;
    explainerView->resetViews();
    explainerView->object().setActive(false);
    cardsParent->setActive(false);
    showDelayRemain = 0.5f;
    co_await waitForDelay();

    if (explainerView->shouldShow(true)) {
        start(Anims::fadeIn(Ref(object()), fadeInTime));
        co_await showLessons(true);
    }
    cardsParent->setActive(true);
    if (group->alpha < 1) start(Anims::fadeIn(Ref(object()), fadeInTime));
    const std::vector<int> cards = activeCards();
    for (const int card : cards) cardViews[std::size_t(card)]->show(card);
    if (!skipRequested) showDelayRemain = deals[cards.size()].time;
    co_await waitForDelay();

    for (const int card : cards) {
        engine::Vec3 counter;
        mainGoalView->getGoalPosition(card, counter);
        cardViews[std::size_t(card)]->hide(counter, card);
    }
    close();
    co_await Anims::fadeOut(Ref(object()), fadeOutTime, 0.6f);
    object().setActive(false);
}

Routine MatchPregameGoalView::showLessons(bool onlyNew)
{
    MatchGameFlavorView::triggerEvent(MatchGameFlavorView::Event::Reset);
    explainerView->object().setActive(true);
    while (explainerView->shouldShow(onlyNew)) co_await explainerView->showNext(onlyNew);
    explainerView->object().setActive(false);
}

// ---- tips

void MatchPregameGoalView::showTips()
{
    stopRoutines();
    start(animateTips());
}

Routine MatchPregameGoalView::animateTips()
{
    cardsParent->setActive(false);
    skipRequested = false;
    explainerView->resetViews();
    if (explainerView->shouldShow(false)) {
        setBlocking(true);
        cover();
        group->alpha = 1;
        co_await showLessons(false);
    }
    close();
    co_await Anims::fadeOut(Ref(object()), uncoverTime); // or some blur would stay
    object().setActive(false);
}

void MatchPregameGoalView::skip()
{
    showDelayRemain = 0;
    skipRequested = true;
    if (explainerView->object().isActiveInScene()) explainerView->skip();
}
