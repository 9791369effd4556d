/*
 * Plays a lesson's picture in an endless loop on a board four cells wide and three high. show
 * picks the swap or the tap picture and starts play, which calls reset at the start of each round,
 * then moves the hand, lights cells and takes tiles away. Two letter boards steer this: tiles
 * tells what lies in a cell, lit what happens to it. The rounds share the same images, so what a
 * round changes must be put back by reset or by the end of the round.
 */
#include "games/match3_engine/MatchLessonView.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/match3_engine/MatchGameSolver.hpp"
#include <algorithm>

using engine::blend;
using engine::Vec2;
using engine::Vec3;
using Modes = Anims::Modes;

namespace {

template <class Work> void forEachCell(Work work)
{
    for (int row = 0; row < 3; row++)
        for (int col = 0; col < 4; col++) work(MatchCell(col, row));
}
// The strings are written from the top row down, but cells count from the bottom: cell (1, 2) is
// the second letter of the first string.
char letterAt(const std::string_view (&rows)[3], MatchCell cell)
{
    return rows[std::size_t(2 - cell.y)][std::size_t(cell.x)];
}

// As large as the cells allow; pictures of tiles outgrow them a little.
void fitInto(engine::Image& image, MatchShapeModel::Sprite sprite, Vec2 room)
{
    constexpr float more = 4;
    // The smaller ratio keeps the proportions: a 40 by 20 sprite in a room of 58 by 58 is scaled
    // by 1.45 to 58 by 29, then grows to 62 by 33.
    const float scale = std::min(room.x / sprite->size.x, room.y / sprite->size.y);
    image.sprite = sprite;
    image.rect().setSize(sprite->size * scale + more);
}

} // namespace

void MatchLessonView::show(const MatchLesson& lesson)
{
    object().setActive(true);
    // The old loop must end before the pointers change, or two loops would move the same images.
    // The lesson is kept by address and must outlive its showing.
    stopRoutines();
    shown = &lesson;
    picture = MatchGameSolver::UseTileSwapInput() ? &lesson.swap : &lesson.tap;
    title->text = lesson.title;
    text->text = lesson.text;
    host->sprite = lesson.label == "Fire" ? hostWorried : hostIdle;
    start(play());
}

Vec3 MatchLessonView::place(MatchCell cell) const
{
    // The board's centre is the origin: with a pitch of 58, cell (0, 0) lies at (-87, -58).
    return {(float(cell.x) - 1.5f) * pitch, (float(cell.y) - 1) * pitch, 0};
}

void MatchLessonView::reset()
{
    forEachCell([&](MatchCell cell) {
        const Cell& each = at(cell);
        const char letter = letterAt(picture->tiles, cell), lit = letterAt(picture->lit, cell);
        // The marks '?' and '!' stand for the lesson's own two tiles; other letters are looked up
        // as they are.
        const char known = letter == '?' ? shown->tile : letter == '!' ? shown->second : letter;
        const MatchCell size = letter == '?' ? picture->size : MatchCell(1);
        const auto sprite = sprites.find(known);
        each.tile->object().setActive(sprite != sprites.end());
        // A letter without a sprite has just hidden its tile, and its iterator must not be read.
        if (each.tile->isActiveAndEnabled()) fitInto(*each.tile, sprite->second, Vec2(size) * pitch);
        // A larger tile reaches up and right from its cell, so it sits midway between its corner
        // cells: size 2 by 2 at (1, 0) is centred on (0, -29).
        each.tile->transform().setLocalPosition(blend(place(cell), place(cell + size - MatchCell(1)), 0.5f));
        each.tile->transform().setLocalScale(1);
        each.light->color.a = 0;
        each.bubble->object().setActive(lit == 'o');
    });
    handParent->setLocalPosition(place(picture->from));
    showSpreads();
}

// Into all neighbours that the move doesn't take away.
void MatchLessonView::showSpreads()
{
    constexpr MatchCell steps[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
    for (const auto& spread : spreads) spread->setActive(false);
    if (shown->label != "Fire") return;
    forEachCell([&](MatchCell cell) {
        // Leaves only this cell; the walk goes on.
        if (letterAt(picture->tiles, cell) != '?') return;
        for (std::size_t i = 0; i < spreads.size(); i++) {
            const MatchCell next = cell + steps[i];
            const bool isInside = next.x >= 0 && next.x < 4 && next.y >= 0 && next.y < 3;
            if (!isInside || letterAt(picture->lit, next) != '.') continue;
            spreads[i]->setActive(true);
            spreads[i]->transform().setLocalPosition(blend(place(cell), place(next), 0.55f));
        }
    });
}

// 2.4 seconds a round.
engine::Routine MatchLessonView::play()
{
    constexpr float waitTime = 0.5f, moveTime = 0.35f, lightTime = 0.25f, holdTime = 0.3f, goTime = 0.2f,
                    restTime = 0.8f;
    const MatchCell from = picture->from, to = picture->to;
    while (true) {
        reset();
        co_await engine::seconds(waitTime);
        // A tap: the hand shrinks and grows back in two halves, together as long as a swap.
        if (from == to) {
            co_await Anims::scale(hand->transform(), 1, 0.85f, moveTime / 2, 0, Modes::EaseInOut);
            co_await Anims::scale(hand->transform(), 0.85f, 1, moveTime / 2, 0, Modes::EaseInOut);
        } else {
            // The three moves last equally long, so waiting for the last one covers them all.
            start(Anims::localMove(at(to).tile->transform(), place(to), place(from), moveTime, 0, Modes::EaseInOut));
            start(Anims::localMove(*handParent, place(from), place(to), moveTime, 0, Modes::EaseInOut));
            co_await Anims::localMove(at(from).tile->transform(), place(from), place(to), moveTime, 0,
                                      Modes::EaseInOut);
        }
        // From here on the two have changed places.
        const auto tileAt = [&](MatchCell cell) -> engine::Image& {
            // Only the tile images have moved; lights and bubbles stay with their cells and are
            // still reached through at.
            return *at(cell == from ? to : cell == to ? from : cell).tile;
        };
        forEachCell([&](MatchCell cell) {
            const char lit = letterAt(picture->lit, cell);
            if (lit == '*' || lit == 'o') start(Anims::fadeIn(engine::Ref<engine::Graphic>(at(cell).light), lightTime));
        });
        co_await engine::seconds(lightTime + holdTime);
        forEachCell([&](MatchCell cell) {
            if (letterAt(picture->lit, cell) == '.') return;
            start(Anims::scale(tileAt(cell).transform(), 1, 0, goTime, 0, Modes::EaseIn));
            at(cell).bubble->object().setActive(false);
        });
        for (const auto& spread : spreads) spread->setActive(false);
        co_await engine::seconds(goTime);
        forEachCell([&](MatchCell cell) { at(cell).light->color.a = 0; });
        if (picture->makesTile) {
            // The image now lying on the target cell is reused, even if it has just shrunk to
            // nothing. Its size stays as reset set it.
            engine::Image& made = tileAt(to);
            made.sprite = sprites[shown->tile];
            start(Anims::scale(made.transform(), 0.4f, 1, goTime, 0, Modes::Spring));
        }
        co_await engine::seconds(restTime);
    }
}
