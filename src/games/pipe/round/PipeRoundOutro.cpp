/*
 * Shows a card that moves out from a point when a stage is over and adds up its earnings. show
 * resets the sums, picks the labels for the stage and starts pop, which brings the card in and
 * later puts the count in place of the word of praise. addHit and addMiss may come while pop still
 * runs, for they change just the numbers and the label texts.
 */
#include "games/pipe/round/PipeRoundOutro.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"

using namespace engine;
using Modes = Anims::Modes;

void PipeRoundOutro::show(Vec3 startPos, int round, Vec3 dir, float size)
{
    object().setActive(true);
    // Ends a pop or a fade still running from an earlier card, so that its late steps cannot swap
    // labels or switch this card off.
    stopRoutines();
    score = 0, hits = 0;
    setupLabels(round);
    Extensions::Deactivate(feast);
    // Set before the routine starts, so getBonusPosition gives the place of rest while the card is
    // still on its way.
    lastBonusPos = startPos + dir * endMove.y * size;
    start(pop(startPos + dir * endMove.x * size, lastBonusPos, size));
}

void PipeRoundOutro::setupLabels(int round)
{
    // With three parents and round 7 the third one is shown, and the others are switched off
    // first.
    const auto activate = [round](const auto& parents) {
        for (const auto& each : parents) each->setActive(false);
        const auto& active = Tools::atOrLast(parents, round);
        active->setActive(true);
        return active;
    };
    activeTitle = activate(titleParents);
    activeBonus = activate(pipeBonusParents);
    // Must be found before setScoreText below, which writes the count through it.
    hitValue = activeBonus->getBelow<Label>();
    Tools::Hide(activeBonus);
    Tools::Hide(perfectBonusLabel);
    setScoreText();
}

Routine PipeRoundOutro::pop(Vec3 from, Vec3 to, float size)
{
    start(Anims::fadeIn(window, 0.2f));
    start(Anims::scale(window->transform(), endScale.x * size, endScale.y * size, endScaleTime, 0, pipeScaleMode));
    start(Anims::move(window->transform(), from, to, endMoveTime, 0, Modes::EaseOut));
    // The animations above run side by side and are not awaited; with the default times the word
    // gives way after 0.95 s, when the move of 0.6 s is over.
    co_await seconds(springSpeed + 0.15f);
    Extensions::Deactivate(activeTitle);
    start(Anims::fadeIn(activeBonus));
    start(Anims::scale(activeBonus->transform(), 0, 1, pipeScaleTime, 0, pipeScaleMode));
}

void PipeRoundOutro::addMiss(float scoreDelta)
{
    score += scoreDelta;
    setScoreText();
}

void PipeRoundOutro::addHit(float scoreDelta)
{
    // Raised first, because addMiss writes both labels.
    hits++;
    addMiss(scoreDelta);
}

void PipeRoundOutro::setScoreText()
{
    // A score of zero leaves the label blank, whereas a count of zero is written out.
    scoreValue->text = score == 0 ? "" : Formatter::commaSep(score, 0);
    hitValue->text = Formatter::commaSep(hits);
}

void PipeRoundOutro::celebrate()
{
    Extensions::Activate(feast);
    if (perfectBonusLabel) start(Anims::fadeIn(Ref<Graphic>(perfectBonusLabel)));
}

void PipeRoundOutro::hideScore() { scoreValue->text.clear(); }

Vec3 PipeRoundOutro::getScorePosition() const { return scoreValue->transform().position(); }

void PipeRoundOutro::hide(bool animated)
{
    if (!object().isActive()) return;
    if (!animated) return object().setActive(false);
    // The object is switched off when the fade has ended, not before, or nothing of the fade would
    // be seen.
    start(Anims::fadeOut(window, animSpeed, 0, Modes::EaseOut,
                         [self = Ref<Component>(*this)] { Extensions::Deactivate(self); }));
}

void PipeRoundOutro::setColor(Color color)
{
    for (const auto& image : backgroundImages) image->color = color;
}
