/*
 * Plays a lesson's move on a board of four by three cells, again and again until its routine is
 * stopped. play() sets the board up from the picture's letters, makes the move, joins two specials
 * if there are two, clears what is hit and lets the rest fall; a picture that makes a special then
 * fires that as well. The steps share `board`, which says what stands where and is changed as soon
 * as an animation starts, and `subject` and `partner`, which follow the lesson's own tiles. Each
 * step waits for its animations, because the next one moves the same images.
 */
#include "games/match3/pregame/MatchLessonView.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/match3/board/MatchGameSolver.hpp"
#include <algorithm>

using engine::blend;
using engine::Vec2;
using engine::Vec3;
using Modes = Anims::Modes;

namespace {

// Goes from the floor up and from left to right. fall() needs that order: lower tiles must have
// settled before those above look for ground.
template <class Work> void forEachCell(Work work)
{
    for (int row = 0; row < 3; row++)
        for (int col = 0; col < 4; col++) work(MatchCell(col, row));
}
char letterAt(const std::string_view (&rows)[3], MatchCell cell)
{
    // The strings are written as one sees them, top row first, while y counts up from the floor:
    // cell (0, 2) reads rows[0][0].
    return rows[std::size_t(2 - cell.y)][std::size_t(cell.x)];
}

constexpr float stepTime = 0.07f; // of a charge, from cell to cell

MatchShapeModel::Sprite lessonSprite(std::string_view name)
{
    return engine::Sprite::find("match3/" + std::string(name));
}

// As large as the cells allow; pictures of tiles outgrow them a little.
void fitInto(engine::Image& image, MatchShapeModel::Sprite sprite, Vec2 room)
{
    constexpr float more = 4;
    // The smaller ratio keeps the picture's shape. A sprite of 100 by 50 in a room of 58 by 58 is
    // scaled by 0.58 to 58 by 29, and grows to 62 by 33 with the extra.
    const float scale = std::min(room.x / sprite->size.x, room.y / sprite->size.y);
    image.sprite = sprite;
    image.rect().setSize(sprite->size * scale + more);
}

} // namespace

void MatchLessonView::show(const MatchLesson& lesson)
{
    object().setActive(true);
    // Two running plays would fight over the same images, so the old one ends before the next
    // starts.
    stopRoutines();
    // Only the address is kept, so the lesson must live as long as it is shown.
    shown = &lesson;
    picture = MatchGameSolver::UseTileSwapInput() ? &lesson.swap : &lesson.tap;
    title->text = MatchLessons::worded(lesson.title);
    text->text = MatchLessons::worded(lesson.text);
    host->sprite = lesson.label == "Fire" ? hostWorried : hostIdle;
    start(play());
}

// Puts the board's middle at the origin. With a pitch of 58 the lower left cell is at (-87, -58)
// and the upper right one at (87, 58).
Vec3 MatchLessonView::place(MatchCell cell) const
{
    return {(float(cell.x) - 1.5f) * pitch, (float(cell.y) - 1) * pitch, 0};
}

// Undoes all that a round has changed, so that each one starts alike. In the tiles, '?' stands for
// the lesson's own tile and '!' for the second one; other letters are looked up as they are. A
// letter without a sprite, such as the blanks beside a big tile, leaves its cell empty.
void MatchLessonView::reset()
{
    subject = partner = noCell;
    forEachCell([&](MatchCell cell) {
        const Cell& each = at(cell);
        const char letter = letterAt(picture->tiles, cell);
        if (letter == '?') subject = cell;
        if (letter == '!') partner = cell;
        const char known = letter == '?' ? shown->tile : letter == '!' ? shown->second : letter;
        const MatchCell size = letter == '?' ? picture->size : MatchCell(1);
        const auto sprite = sprites.find(known);
        const bool isThere = sprite != sprites.end();
        each.tile->object().setActive(isThere);
        tileAt(cell) = isThere ? Tile{each.tile, known} : Tile{};
        if (isThere) fitInto(*each.tile, sprite->second, Vec2(size) * pitch);
        // Halfway between the tile's lower left and upper right cells. One of 2 by 2 in cell (1,
        // 0) lies between (-29, -58) and (29, 0), at (0, -29); a single tile stays on its own
        // cell.
        each.tile->transform().setLocalPosition(blend(place(cell), place(cell + size - MatchCell(1)), 0.5f));
        // The last round shrank the cleared tiles to nothing.
        each.tile->transform().setLocalScale(1);
        each.light->color.a = 0;
        each.bubble->object().setActive(letterAt(picture->lit, cell) == 'o');
    });
    handParent->setLocalPosition(place(picture->from));
    showSpreads();
    for (const auto& each : sparks) each->object().setActive(false);
    sparkCount = 0;
    cupcakes->setActive(shown->tile == 't');
    if (!cupcakes->isActive()) return;
    cupcakes->transform().setLocalPosition(tileAt(subject).image->transform().localPosition());
    // The last cupcake was shrunk by hit().
    cupcakes->children().back()->transform().setLocalScale(1);
}

// Into all neighbours that the move doesn't take away.
void MatchLessonView::showSpreads()
{
    // In the order of `spreads`: up, right, down, left.
    constexpr MatchCell steps[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
    for (const auto& spread : spreads) spread->setActive(false);
    if (shown->label != "Fire") return;
    forEachCell([&](MatchCell cell) {
        if (letterAt(picture->tiles, cell) != '?') return;
        for (std::size_t i = 0; i < spreads.size(); i++) {
            const MatchCell next = cell + steps[i];
            const bool isInside = next.x >= 0 && next.x < 4 && next.y >= 0 && next.y < 3;
            // Only cells that the move leaves alone. A fire at the right end of a matched middle
            // row shows up and down: its left neighbour is cleared, and on the right the board
            // ends.
            if (!isInside || letterAt(picture->lit, next) != '.') continue;
            spreads[i]->setActive(true);
            spreads[i]->transform().setLocalPosition(blend(place(cell), place(next), 0.55f));
        }
    });
}

// ---- the move, and what comes of it

engine::Routine MatchLessonView::play()
{
    constexpr float waitTime = 0.5f, lightTime = 0.25f, holdTime = 0.3f, restTime = 0.9f;
    while (true) {
        reset();
        co_await engine::seconds(waitTime);
        co_await makeMove();
        forEachCell([&](MatchCell cell) {
            const char lit = letterAt(picture->lit, cell);
            // Cells marked '+' are hit as well but don't glow: they aren't part of the match
            // itself.
            if (lit == '*' || lit == 'o') start(Anims::fadeIn(engine::Ref<engine::Graphic>(at(cell).light), lightTime));
        });
        co_await engine::seconds(lightTime + holdTime);
        // Looks at partner after the move, which may have shifted it to another cell.
        if (partner != noCell) co_await join();
        co_await clear();
        co_await fall();
        if (picture->makesTile) {
            co_await engine::seconds(holdTime);
            co_await fireMade();
            co_await fall();
        }
        co_await engine::seconds(restTime);
    }
}

// A picture whose `from` equals its `to` is played as a tap, any other as a swap. Both cells of a
// swap must hold a tile, as their images are moved.
engine::Routine MatchLessonView::makeMove()
{
    constexpr float moveTime = 0.35f;
    const MatchCell from = picture->from, to = picture->to;
    if (from == to) {
        co_await tap();
        co_return;
    }
    const auto slide = [&](engine::Transform& thing, MatchCell start, MatchCell end) {
        return Anims::localMove(thing, place(start), place(end), moveTime, 0, Modes::EaseInOut);
    };
    start(slide(tileAt(to).image->transform(), to, from));
    start(slide(*handParent, from, to));
    // The three slides take equally long, so waiting for this one is enough.
    co_await slide(tileAt(from).image->transform(), from, to);
    std::swap(tileAt(from), tileAt(to));
    // The lesson's tiles keep their roles in their new cells. With '?' at (1, 1) and '!' at (2,
    // 1), a swap leaves subject at (2, 1) and partner at (1, 1).
    if (subject == from) subject = to;
    if (partner == to) partner = from;
}

// Where tiles are swapped, a special wants two.
engine::Routine MatchLessonView::tap()
{
    constexpr float time = 0.12f;
    for (int taps = MatchGameSolver::UseTileSwapInput() ? 2 : 1; taps > 0; taps--) {
        co_await Anims::scale(hand->transform(), 1, 0.85f, time, 0, Modes::EaseInOut);
        co_await Anims::scale(hand->transform(), 0.85f, 1, time, 0, Modes::EaseInOut);
    }
}

// The two specials become one, and an atom turns a colour into what it was joined with.
engine::Routine MatchLessonView::join()
{
    constexpr float joinTime = 0.2f, swellTime = 0.35f, turnTime = 0.5f;
    // Empties the partner's cell on the board right away, so that clear() passes over it and
    // fall() sees a gap.
    engine::Image& guest = *std::exchange(tileAt(partner), {}).image;
    co_await Anims::localMove(guest.transform(), place(partner), place(subject), joinTime, 0, Modes::EaseIn);
    guest.object().setActive(false);
    at(partner).light->color.a = 0;
    turn(subject, lessonSprite(shown->becomes));
    co_await engine::seconds(swellTime);
    bool isTurning = false;
    forEachCell([&](MatchCell cell) {
        if (letterAt(picture->lit, cell) != 't') return;
        turn(cell, sprites[shown->second]);
        // With the new letter, clear() fires each of these cells as the special it now shows.
        tileAt(cell).letter = shown->second;
        isTurning = true;
    });
    if (isTurning) co_await engine::seconds(turnTime);
}

// A special takes the near ones first.
engine::Routine MatchLessonView::clear()
{
    constexpr float goTime = 0.2f, farthest = 3;
    // Blasts spread from the finger cell by cell; a plain match, or an atom on its own, takes its
    // tiles all at once.
    const bool isBlast = partner != noCell || tileAt(picture->to).letter == 'h';
    // Copied before the loop empties that cell: its image is used again for a special that is
    // made.
    const Tile under = tileAt(picture->to); // the finger
    // Needs subject, which the loop below forgets once its cell is cleared.
    if (partner != noCell) fireJoined();
    forEachCell([&](MatchCell cell) {
        const char lit = letterAt(picture->lit, cell);
        // A 'v' marks a tile that drops; fall() takes it at the floor.
        if (lit == '.' || lit == 'v') return;
        at(cell).bubble->object().setActive(false);
        // A blocker with a next stage stays on the board. After a join, `becomes` was the joined
        // picture and is used up, so the tile is cleared like the others.
        if (cell == subject && partner == noCell && !shown->becomes.empty()) return hit(cell);
        // The cell counts as empty from here on, though its image is still shrinking.
        const Tile tile = std::exchange(tileAt(cell), {});
        if (!tile.image) return;
        // Plain letters fire nothing. The subject is left out, because fireJoined() has already
        // fired a joined one.
        if (cell != subject) fire(cell, tile.letter);
        const MatchCell way = cell - picture->to;
        // The larger of both distances counts, so a tile two cells away, even diagonally, waits
        // 0.14 s.
        const float delay = isBlast ? stepTime * float(std::max(std::abs(way.x), std::abs(way.y))) : 0;
        start(Anims::scale(tile.image->transform(), 1, 0, goTime, delay, Modes::EaseIn));
        if (cell == subject) subject = noCell;
    });
    for (const auto& spread : spreads) spread->setActive(false);
    // Covers the farthest tile, too: 0.2 s and three steps of 0.07 s make 0.41 s.
    co_await engine::seconds(goTime + (isBlast ? farthest * stepTime : 0));
    forEachCell([&](MatchCell cell) { at(cell).light->color.a = 0; });
    if (!picture->makesTile) co_return;
    // An atom made here will take the tiles of this letter in fireMade().
    madeOf = under.letter;
    subject = picture->to;
    // The shrunken image comes back as the special; turn() sets its new sprite and scales it up
    // again.
    tileAt(subject) = {under.image, shown->tile};
    turn(picture->to, sprites[shown->tile]);
    co_await engine::seconds(goTime);
}

// The new special goes off, too.
engine::Routine MatchLessonView::fireMade()
{
    constexpr float reachTime = 0.2f, goTime = 0.2f;
    // Taken from subject and not from the picture's `to`, since the special may have fallen in the
    // meantime.
    const MatchCell center = std::exchange(subject, noCell);
    const char special = tileAt(center).letter;
    co_await Anims::localMove(*handParent, handParent->localPosition(), place(center), reachTime, 0, Modes::EaseInOut);
    co_await tap();
    fire(center, special);
    forEachCell([&](MatchCell cell) {
        const MatchCell way = cell - center;
        const int far = std::max(std::abs(way.x), std::abs(way.y));
        Tile& tile = tileAt(cell);
        // A bomb takes the cells around it, an atom the colour it was made of, and a bolt its row.
        const bool isHit = special == 'b' ? far <= 1 : special == 'a' ? tile.letter == madeOf : way.y == 0;
        if (!tile.image || (!isHit && cell != center)) return;
        start(Anims::scale(std::exchange(tile, {}).image->transform(), 1, 0, goTime, stepTime * float(far),
                           Modes::EaseIn));
    });
    co_await engine::seconds(goTime + 3 * stepTime);
}

// What has lost its ground, and what is taken at the floor.
engine::Routine MatchLessonView::fall()
{
    constexpr float fallTime = 0.25f, takeTime = 0.2f;
    bool isFalling = false;
    forEachCell([&](MatchCell cell) {
        const Tile tile = tileAt(cell);
        if (!tile.image) return;
        // Counts the free rows below, over the whole width of the subject. A tile 2 wide needs
        // both cells beneath it empty to sink by one.
        int rows = 0;
        while (isFree(cell - MatchCell(0, rows + 1), cell == subject ? picture->size.x : 1)) rows++;
        if (rows == 0) return;
        // Moves from where the image is, because the middle of a big tile isn't the middle of its
        // cell.
        const Vec3 from = tile.image->transform().localPosition();
        start(Anims::localMove(tile.image->transform(), from, from - Vec3(0, float(rows) * pitch, 0), fallTime, 0,
                               Modes::EaseIn));
        const MatchCell floor = cell - MatchCell(0, rows);
        std::swap(tileAt(cell), tileAt(floor));
        if (cell == subject) subject = floor;
        isFalling = true;
    });
    if (isFalling) co_await engine::seconds(fallTime);
    const auto digs = [](std::string_view row) { return row.find('v') != row.npos; };
    // Shrinks only after a short rest on the floor. The tile stays on the board until reset().
    if (std::ranges::any_of(picture->lit, digs))
        co_await Anims::scale(tileAt(subject).image->transform(), 1, 0, takeTime, takeTime, Modes::EaseIn);
}

// ---- what happens to single tiles

bool MatchLessonView::isFree(MatchCell cell, int width)
{
    // Comes before any look at the board, as a cell below the floor has no entry there.
    if (cell.y < 0) return false;
    const MatchCell size = picture->size;
    for (int x = cell.x; x < cell.x + width; x++) {
        // A big tile has an entry only in its lower left cell, so the others are worked out here.
        // With a subject of 2 by 2 at (1, 0), cell (2, 1) isn't free although its entry is empty.
        const bool isCovered = subject != noCell && x >= subject.x && x < subject.x + size.x && cell.y >= subject.y &&
                               cell.y < subject.y + size.y;
        if (isCovered || tileAt({x, cell.y}).image) return false;
    }
    return true;
}

// The cell must hold a tile. Its image is sized for the subject's full extent or for one cell, and
// springs up from 0.6 of that.
void MatchLessonView::turn(MatchCell cell, MatchShapeModel::Sprite sprite)
{
    constexpr float turnTime = 0.25f;
    engine::Image& image = *tileAt(cell).image;
    fitInto(image, sprite, Vec2(cell == subject ? picture->size : MatchCell(1)) * pitch);
    start(Anims::scale(image.transform(), 0.6f, 1, turnTime, 0, Modes::Spring));
}

// It stays, but not as it was.
void MatchLessonView::hit(MatchCell cell)
{
    constexpr float goTime = 0.2f, jumpTime = 0.5f;
    // On a tray only the last cupcake goes. The lesson's `becomes` isn't drawn here, but without
    // it clear() would remove the tray.
    if (cupcakes->isActive()) {
        start(Anims::scale(cupcakes->children().back()->transform(), 1, 0, goTime, 0, Modes::EaseIn));
        return;
    }
    turn(cell, lessonSprite(shown->becomes));
    if (shown->gives.empty()) return;
    engine::Image& gift = spark(shown->gives, cell, 0.8f);
    start(
        Anims::localMove(gift.transform(), place(cell), place(cell) + Vec3(0, pitch, 0), jumpTime, 0, Modes::EaseOut));
    // Fades once the jump is over.
    start(Anims::fadeOut(engine::Ref<engine::Graphic>(gift), goTime, jumpTime));
}

void MatchLessonView::fireJoined()
{
    // The cells that join() turned fire one by one in clear().
    if (shown->tile == 'a') return; // it works through the others
    fire(subject, shown->tile);
    fire(subject, shown->second);
    // Goes on only for a bolt with a bomb: the row and column through the subject and one more on
    // either side make three lanes each way.
    if (shown->tile == shown->second || shown->second != 'b') return;
    fire(subject, 'v');
    for (const int lane : {-1, 1}) {
        fire(subject + MatchCell(0, lane), 'h');
        fire(subject + MatchCell(lane, 0), 'v');
    }
}

// Letters other than 'h', 'v' and 'b' do nothing, so callers may pass any tile.
void MatchLessonView::fire(MatchCell cell, char special)
{
    using enum Anims::SlideDir;
    constexpr float blastTime = 0.2f;
    if (special == 'h') fly(cell, Left), fly(cell, Right);
    if (special == 'v') fly(cell, Up), fly(cell, Down);
    if (special != 'b') return;
    // In cells: two joined bombs burst 5 wide, a single one 3.
    engine::Image& blast = spark("burst", cell, partner != noCell && shown->tile == 'b' ? 5 : 3);
    start(Anims::scale(blast.transform(), 0, 1, blastTime, 0, Modes::EaseOut));
    start(Anims::fadeOut(engine::Ref<engine::Graphic>(blast), blastTime, blastTime));
}

void MatchLessonView::fly(MatchCell from, Anims::SlideDir dir)
{
    using enum Anims::SlideDir;
    constexpr float cellsFar = 6; // out of the picture
    engine::Image& charge = spark("charge", from, 1.8f);
    // The picture points left when it isn't turned.
    charge.transform().setLocalAngles({0, 0, dir == Left ? 0.f : dir == Right ? 180.f : dir == Up ? -90.f : 90.f});
    // One cell per stepTime, the pace at which clear() delays its tiles, so each vanishes as the
    // charge passes.
    start(Anims::localMove(charge.transform(), place(from), place(from) + Anims::toVector(dir) * (cellsFar * pitch),
                           cellsFar * stepTime, 0, Modes::Linear));
}

// `width` in cells.
engine::Image& MatchLessonView::spark(std::string_view sprite, MatchCell from, float width)
{
    // Goes round the images in turn; when a round asks for more than there are, the earliest is
    // taken over.
    engine::Image& image = *sparks[sparkCount++ % sparks.size()];
    image.sprite = lessonSprite(sprite);
    image.rect().setSize(image.sprite->size * (width * pitch / image.sprite->size.x));
    // Also brings back the alpha that an earlier fade took away.
    image.color = sprite == "burst" ? Colors::sunRamp.base : Colors::white();
    image.transform().setLocalPosition(place(from));
    image.transform().setLocalAngles(Vec3(0));
    image.transform().setLocalScale(1);
    image.object().setActive(true);
    return image;
}
