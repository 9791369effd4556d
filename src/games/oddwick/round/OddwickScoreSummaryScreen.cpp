/*
 * Shows the result of a round, in a plain form and in one with a trophy. finish prepares the
 * screen when the scene is built, and only for a win does it add the trophy; from then on, whether
 * there is one decides the path. showResult writes the values and starts reveal, which runs the
 * steps in order: trophy and unrolling panel, or just the panel, then rows and result.
 */
#include "games/oddwick/round/OddwickScoreSummaryScreen.hpp"
#include "core/helpers/Extensions.hpp"
#include "presentation/kit/PPS_AnimateBlurWeight.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/SoundSets.hpp"

using namespace engine;

void OddwickScoreSummaryScreen::showResult(IGameControllerDelegate& controller, GameSession::EndGameReason reason,
                                           const OddwickGameSession& game, int secondsLeft, const BestScores& best)
{
    const bool isSun = game.victoryType > OddwickTileModel::Type::Type1;
    const int score = game.roundedScore();
    object().setActive(true);
    open(&controller, reason);
    writeValues(score, roundedInt(game.scoreFromTime), 0, best.allTime, best.today);
    // The old bests are those from before this round, so a new record can be set against what it
    // beat.
    topScoreTodayOld = best.todayBefore;
    highScoreOld = best.allTimeBefore;
    dayScoreValueOld->object().setActive(topScoreTodayOld > 0 || forceHighToday);
    highScoreValueOld->object().setActive(highScoreOld > 0 || forceHighAllTime);
    // Has to come after writeValues, which fills in the time points: without any, a dash takes
    // their place.
    if (game.scoreFromTime <= 0) timeValue->text = "-";
    timeSubtext->text = game.scoreFromTime > 0 ? std::to_string(secondsLeft) + "s" : "";
    if (trophy) {
        trophy->sprite = Sprite::find(isSun ? "oddwick/trophy-sun" : "oddwick/trophy-wick");
        windowTitle->text = isSun ? "The sun is up!" : "The Great Wick is lit!";
    }
    // The victory type picks the timing of the trophy's flight; the plain form doesn't use it.
    start(reveal(isSun ? v2 : v1, score, best));
}

void OddwickScoreSummaryScreen::hideComponents()
{
    ScoreSummaryView::hideComponents();
    if (!trophy) return;
    // Everything goes to where the reveal begins: the risers at their first place and size, the
    // panel rolled up.
    place(0);
    trophy->object().setActive(false);
    panelBG->setHeight(0);
}

// Score and bests come as copies, since the routine runs on after showResult has returned and its
// references may be gone.
Routine OddwickScoreSummaryScreen::reveal(Victory victory, int score, BestScores best)
{
    if (trophy) {
        co_await revealTrophy(victory);
        co_await unrollPanel();
    } else {
        co_await revealPanel();
    }
    co_await revealRows();
    co_await revealResult(score, best.allTime, best.today);
}

// ---- won

void OddwickScoreSummaryScreen::place(float way) const
{
    // 0 is the start and 1 the end. Halfway the trophy is at a height of 129.5, between 40 and
    // 219, and at a scale of 1.125, between 1.25 and 1.
    for (const Riser& riser : risers) {
        riser.part->setLocalPosition(blend(riser.first, riser.last, way));
        riser.part->setLocalScale(blend(riser.firstSize, 1.f, way));
    }
}

// Pieces and trophy hang on different canvases: only their sizes in the world can be compared.
Routine OddwickScoreSummaryScreen::revealTrophy(Victory victory)
{
    const auto sizeOf = [](const RectTransform& rect) {
        const Rect area = rect.worldRect();
        return std::min(area.width, area.height);
    };
    const Xform flying = trophy->transform();
    const Vec3 goal = flying->position();
    // The first riser has to be the trophy, as its first size is the one the flight ends with.
    const float size = risers.front().firstSize;
    // The scale at which the trophy looks as big as the piece. It is measured while the trophy
    // stands at its first size: if it is 5 wide in the world at 1.25 and the piece is 2, the
    // flight starts at 1.25 * 2 / 5 = 0.5. Without a piece it grows from 0 on the spot.
    const float from = trophyTile ? size * sizeOf(*trophyTile) / sizeOf(trophy->rect()) : 0;
    const Vec3 origin = trophyTile ? trophyTile->position() : goal;
    co_await seconds(victory.scaleDelayPhase0);
    co_await Anims::fadeIn(background, animSpeed);

    if (blurScript) blurScript->setEnabled(true);
    Tools::Show(popupWindow);
    // The piece goes in the same step in which the trophy appears in its place, so one seems to
    // turn into the other.
    if (trophyTile) trophyTile->object().setActive(false);
    trophy->object().setActive(true);
    Extensions::Activate(confetti);
    start(Anims::scale(flying, from, size, victory.scaleTimePhase0, 0, victory.scaleModePhase0));
    start(Anims::move(flying, origin, goal, victory.moveTimePhase0, 0, victory.moveModePhase0));
    // The rise sets the same position and scale as the flight, so this wait should last until the
    // flight is over.
    co_await seconds(victory.showDelay);
    const Anims::Step rise = [this](float way) { place(way); };
    start(Anims::interp(victory.moveTime, 0, victory.moveMode, rise, rise));
    co_await seconds(victory.moveDelay);
}

Routine OddwickScoreSummaryScreen::unrollPanel()
{
    const Anims::Step unroll = [this](float way) { panelBG->setHeight(panelHeight * way); };
    audioModel->Play(audioModel->titleRow);
    start(Anims::interp(v1PanelOpenTime, 0, v1PanelOpenMode, unroll, unroll));
    // Waits for its own delay and not for the panel, so the rows may begin while it still unrolls.
    co_await seconds(v1PanelOpenDelay);
}

// ---- the scene's part

void OddwickScoreSummaryScreen::finish(const SummaryParts& parts, bool isWin)
{
    constexpr float above = 16;
    showsOldBests = keepsOldBests = true;
    for (const Label& old : {dayScoreValueOld, highScoreValueOld}) {
        old->size = Type::note;
        old->rect().setAnchoredPosition(old->rect().anchoredPosition() + Vec2(0, above));
    }
    // Stands level with the label of the stages; showResult fills in the seconds left.
    timeSubtext = addText(
        *parts.panel, "", {-36, parts.stages.label->rect().anchoredPosition().y, 60},
        {.size = Type::note, .color = Look::dark.secondText, .align = engine::Label::Align::Left, .font = "Medium"});
    if (isWin) addTrophy(parts);
}

void OddwickScoreSummaryScreen::addTrophy(const SummaryParts& parts)
{
    constexpr Vec2 raysSize{620, 620}, ribbonSize{330, 60};
    parts.emblem->object().setActive(false);
    constexpr float height = 219, size = 192;
    trophy = addPicture(*parts.window, "oddwick/trophy-wick", {0, height, 176, size});
    // The group's top is now the trophy's upper edge: 219 + 192 / 2 = 315.
    parts.window->getAbove<MiddleGroup>()->top = height + size / 2; // higher than the emblem
    risers = {{trophy->transform(), {0, 40, 0}, {0, height, 0}, 1.25f}};

    RectTransform& rays = parts.rays->rect();
    rays.setSize(raysSize);
    risers.push_back({rays, {0, 40, 0}, {0, 200, 0}});
    RectTransform& ribbon = parts.title->object().parent()->rect();
    ribbon.setSize(ribbonSize);
    parts.title->rect().setWidth(250);
    // Ends where the ribbon stands now, so this has to be read before anything moves it.
    risers.push_back({ribbon, {0, -110, 0}, ribbon.localPosition()});

    panelBG = parts.panelPicture->rect();
    // Kept here because hideComponents sets the height to 0.
    panelHeight = panelBG->height();
    const float top = panelBG->anchoredPosition().y + panelHeight / 2;
    // With the pivot on the upper edge the panel grows downwards only. The position then has to
    // name that edge: a centre at 10 with a height of 300 becomes 160.
    panelBG->setPivot({0.5f, 1});
    panelBG->setAnchoredPosition({0, top});
}
