#include "games/pipe/round/PipeRoundOutro.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/draw/Graphics.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;

void PipeRoundOutro::show(Vec3 startPos, int round, Vec3 dir, float size)
{
    object().setActive(true);
    stopRoutines();
    score = 0, hits = 0;
    writeTally();
    title->text = titles[std::size_t(std::min(round, int(titles.size()) - 1))];
    Extensions::Activate(title);
    Tools::Hide(bonusParent);
    Extensions::Deactivate(feast);
    lastBonusPos = startPos + dir * endMove.y * size;
    start(pop(startPos + dir * endMove.x * size, lastBonusPos, size));
}

Routine PipeRoundOutro::pop(Vec3 from, Vec3 to, float size)
{
    start(Anims::fadeIn(window, 0.2f));
    start(Anims::scale(window->transform(), endScale.x * size, endScale.y * size, endScaleTime, 0, pipeScaleMode));
    start(Anims::move(window->transform(), from, to, endMoveTime, 0, Modes::EaseOut));
    co_await seconds(springSpeed + 0.15f);
    Extensions::Deactivate(title);
    start(Anims::fadeIn(bonusParent));
    start(Anims::scale(bonusParent->transform(), 0, 1, pipeScaleTime, 0, pipeScaleMode));
}

void PipeRoundOutro::addMiss(float scoreDelta)
{
    score += scoreDelta;
    writeTally();
}

void PipeRoundOutro::addHit(float scoreDelta)
{
    hits++;
    addMiss(scoreDelta);
}

void PipeRoundOutro::writeTally()
{
    scoreValue->text = score == 0 ? "" : (score > 0 ? "+" : "") + Formatter::commaSep(score, 0);
    hitValue->text = Formatter::commaSep(hits);
}

void PipeRoundOutro::celebrate() { Extensions::Activate(feast); }

void PipeRoundOutro::hideScore() { scoreValue->text.clear(); }

Vec3 PipeRoundOutro::getScorePosition() const { return scoreValue->transform().position(); }

void PipeRoundOutro::hide(bool animated)
{
    if (!object().isActive()) return;
    if (!animated) return object().setActive(false);
    start(Anims::fadeOut(window, 0.2f, 0, Modes::EaseOut,
                         [self = Ref<Component>(*this)] { Extensions::Deactivate(self); }));
}

void PipeRoundOutro::setColor(Color color)
{
    for (const auto& image : backgroundImages) image->color = color;
}
