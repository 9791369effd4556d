/*
 * Draws, resets and plays the animated pages of the tutorial. For the pages with a picture, draw()
 * builds it in its finished state and keeps handles to the moving parts in members, so it has to
 * run before reset() or play(). reset() hides or puts back what play() changes, and play() then
 * brings the parts on in order. Steps that are awaited follow one another, while those merely
 * started run alongside the next ones. The last page has no draw() and gets its items, delays and
 * optional fuse from outside.
 */
#include "games/pipe/tutorial/PipeIntroPages.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/scene/Time.hpp"
#include "games/pipe/tutorial/PipePicture.hpp"
#include "presentation/kit/ScreenKit.hpp"

using namespace engine;
using Kind = PipeShape::ShapeType;
using Modes = Anims::Modes;

namespace {

// What is left of a spare piece.
SceneObject& addBurst(SceneObject& parent)
{
    constexpr int count = 9;
    const Color water = PipeColorModel::getColorBlockFromBase(0).shapeFill;
    SceneObject& burst = addBox(parent, "Burst", {0, -40, 90, 90});
    burst.add<CanvasGroup>();
    addPicture(burst, "fx-ring", {0, 0, 84, 84}, water);
    for (int i = 0; i < count; i++) {
        // The drops stand 40 degrees apart, and the added 90 puts the first one straight above the
        // middle while its own turn is 0. Drop 1 has turn 40 and sits at 130 degrees, 52 out and 9
        // in size; even ones are nearer and bigger, 38 and 13.
        const float turn = 360.f * float(i) / count, angle = radians(turn + 90), way = i % 2 ? 52 : 38;
        addPicture(burst, "pipe/drop", {way * std::cos(angle), way * std::sin(angle), i % 2 ? 9.f : 13.f}, water)
            .transform()
            .setLocalAngles({0, 0, turn});
    }
    return burst;
}

SceneObject& addHand(SceneObject& parent, const Place& place)
{
    SceneObject& hand = addPicture(parent, "guide-hand", place).object();
    hand.add<CanvasGroup>();
    return hand;
}

} // namespace

// ---- 1: lay

void InstructionAnimViewPipe1::draw(SceneObject& picture)
{
    const PipePicture cells{picture};
    cells.drawCells();
    cells.addFull(Kind::StartR, 0, 1);
    // The list follows the water from left to right. Its second entry stays empty until the
    // dragged piece exists, which is made only after the target and END.
    shapes = {{cells.addFull(Kind::Horizontal, 1, 1, Side::Left, 0.6f)}, {}, {cells.addPiece(Kind::Horizontal, 3, 1)}};
    const Vec2 gap = cells.placeOf(2, 1);
    Image& target = addPicture(picture, "pipe/target", {gap.x, gap.y, cells.pitch, cells.pitch},
                               PipeColorModel::getColorBlockFromBase(0).gridHighlight);
    moveHighlight = target.object();
    PipeShape& end = cells.addPiece(Kind::EndL, 4, 1);
    // Fractions of a cell are allowed here: the piece starts about 10 to the right of the gap and
    // 43 below it.
    PipeShape& dragged = cells.addPiece(Kind::Horizontal, 2.17f, 1.72f);
    shapes[1] = {dragged};
    shapes.push_back({end});
    // The holder is moved, not the piece in it, so the slide of the piece and the drag do not
    // disturb each other, and the hand, a child of the holder, travels along.
    moveShape = dragged.transform().parent();
    moveStart = moveShape->localPosition();
    moveEnd = Vec3(gap, 0);
    movePointer = addHand(moveShape->object(), {12, -36, 44});
}

void InstructionAnimViewPipe1::reset()
{
    InstructionAnimView::reset();
    moveShape->setLocalPosition(moveStart);
    putAway(shapes);
    // END is put away with the others but made active again, because play() never slides it in.
    shapes.back().shape->object().setActive(true);
    Tools::Hide(moveHighlight);
    Tools::Hide(movePointer);
}

Routine InstructionAnimViewPipe1::play()
{
    constexpr float time = 0.3f;
    // The pieces on both sides of the gap come first and the dragged one last, so that the gap is
    // seen before something is there to fill it. They start at 0, 0.3 and 0.6 seconds.
    for (const std::size_t i : {0, 2, 1}) {
        slideIn(*shapes[i].shape, Side::Down, time);
        co_await seconds(time);
    }
    fadeIn(moveHighlight), fadeIn(movePointer);
    co_await Anims::localMove(moveShape, moveStart, moveEnd, moveTime, time, moveMode);
    fadeOut(moveHighlight), fadeOut(movePointer);
    co_await fillAll(shapes);
    co_await showTexts(textPhase2, textPhase2Speed);
}

// ---- 2: long ways

void InstructionAnimViewPipe2::draw(SceneObject& picture)
{
    const PipePicture cells{picture};
    cells.drawCells();
    cells.addFull(Kind::StartB, 1, 0, Side::Top);
    // The corner lies under START and takes the water from its top; the row after it fills from
    // the left.
    shapes = {{cells.addFull(Kind::CornerTR, 1, 1, Side::Top), Side::Top},
              {cells.addFull(Kind::Horizontal, 2, 1)},
              {cells.addFull(Kind::Horizontal, 3, 1)},
              {cells.addFull(Kind::CornerBL, 4, 1)}};
    // START and END are not in the list, so they stay in view from the beginning and bring no
    // points.
    cells.addPiece(Kind::EndT, 4, 2);
    for (std::size_t i = 0; i < shapes.size(); i++) {
        const bool isFirst = shapes[i].shape->shapeType == Kind::CornerTR;
        // The pipe at index i lies in column i + 1. The corner has START above it, so its points
        // stand to the left; the others have theirs above the pipe.
        const Vec2 at = cells.placeOf(float(i + 1), 1) + (isFirst ? Vec2(-50, 0) : Vec2(0, 50));
        scoreTexts.push_back(
            addText(picture, "+" + std::to_string(10 * (i + 1)), {at.x, at.y, 60},
                    {.size = Type::primary, .color = Look::dark.gain, .rim = 2, .rimColor = Look::dark.rim}));
        scorePlaces.push_back(scoreTexts.back()->transform().localPosition());
    }
    const Vec2 at = cells.placeOf(1.5f, 2);
    // This is the sum of 10, 20, 30 and 40, the total that scoreFlow() counts up to. With another
    // number of pipes it has to change too.
    totalScore = addText(picture, "100", {at.x, at.y, 100}, {.size = Type::score, .color = Paint::gold});
}

void InstructionAnimViewPipe2::reset()
{
    InstructionAnimView::reset();
    putAway(shapes);
    for (const auto& text : scoreTexts) Tools::Hide(text);
    totalScore->text = "0";
}

Routine InstructionAnimViewPipe2::play()
{
    co_await seconds(pipeFlowDelay);
    co_await slideInAll(shapes, Side::Down, pipeShowStep);
    co_await scoreFlow();
    co_await showTexts(textPhase2, textPhase2Speed);
}

Routine InstructionAnimViewPipe2::scoreFlow()
{
    int total = 0;
    for (std::size_t i = 0; i < shapes.size(); i++) {
        const Ref<Transform> text = scoreTexts[i]->transform();
        // Points set out from the middle of their pipe: scoreMoveDist equals the distance of 50
        // used in draw(). The second pipe is at (0, 0), so its label goes from there to (0, 50).
        const Vec3 way =
            shapes[i].shape->shapeType == Kind::CornerTR ? Vec3(-scoreMoveDist, 0, 0) : Vec3(0, scoreMoveDist, 0);
        start(Anims::fadeIn(Ref<Graphic>(scoreTexts[i])));
        start(Anims::localMove(text, scorePlaces[i] - way, scorePlaces[i], 0.5f, 0, Modes::EaseOut));
        start(Anims::scale(text, 0, 1, 1, 0, Modes::Spring));
        total += 10 * int(i + 1);
        totalScore->text = Formatter::commaSep(total);
        // Only the filling is awaited, so it sets the pace: the points and the new total appear as
        // the water enters, and the next pipe has its turn when this one is full.
        co_await fill(shapes[i]);
    }
}

// ---- 3: nothing over

void InstructionAnimViewPipe3::draw(SceneObject& picture)
{
    const auto addGroup = [&](const char* name) -> SceneObject& {
        SceneObject& group = addLayer(picture, name);
        group.add<CanvasGroup>();
        return group;
    };
    SceneObject& path = addGroup("Path");
    // One row of four cells, 62 above the middle, which leaves the space below for the spare piece
    // and the reward.
    const PipePicture row{path, 4, 1, 62};
    row.drawCells();
    DisplayPhaseGroup filled{.parent = path};
    for (const auto& [kind, col] :
         {std::pair{Kind::StartR, 0}, {Kind::Horizontal, 1}, {Kind::Horizontal, 2}, {Kind::EndL, 3}})
        filled.objects.push_back(row.addFull(kind, float(col), 0).object());

    SceneObject& spare = addGroup("Spare");
    const PipePicture corner{spare, 1, 1, -40};
    corner.drawCells();
    DisplayPhaseGroup left{.parent = spare,
                           .objects = {corner.addPiece(Kind::CornerBR, 0, 0).object(), addBurst(spare)},
                           .endPos = {-70, -4, 0},
                           .endScale = 0.9f};

    // At rest the spare piece stands where it has already made room for the reward; reset() moves
    // it back to its start.
    spare.transform().setLocalPosition(left.endPos);
    SceneObject& reward = addGroup("Reward");
    SceneObject& badge = addBox(reward, "Perfect", {44, -44, 90, 96});
    badge.add<CanvasGroup>();
    addPicture(badge, "bonus-perfect", {0, 0, 90});
    addText(badge, "x2", {0, -29, 60}, {.size = Type::label, .color = Look::light.text});
    // The groups play in this order. The first keeps the default end place and scale, so it stays
    // where it is.
    phaseGroups = {filled, left, {.parent = reward, .objects = {badge}}};
}

void InstructionAnimViewPipe3::reset()
{
    InstructionAnimView::reset();
    for (const DisplayPhaseGroup& group : phaseGroups) {
        group.parent->transform().setLocalPosition(group.startPos);
        group.parent->transform().setLocalScale(1);
        for (const auto& item : group.activeItems) item->color = activeColor;
        group.parent->setActive(false);
    }
}

Routine InstructionAnimViewPipe3::play()
{
    for (const DisplayPhaseGroup& group : phaseGroups) {
        group.parent->setActive(true);
        // The items are hidden before their parent fades in, so what is not in the list, such as
        // the empty cells, shows first and the items follow one by one.
        for (const Object& item : group.objects) Tools::Hide(item);
        co_await Anims::fadeIn(group.parent, animSpeed);
        // The list of factors may be shorter than that of the objects: an object without a factor
        // takes animSpeed once.
        for (std::size_t i = 0; i < group.objects.size(); i++)
            co_await Anims::fadeIn(group.objects[i], animSpeed * (i < group.stepScale.size() ? group.stepScale[i] : 1));
        co_await seconds(phaseDelay);
        // The last group stays in place. It is recognised by its address, so the loop has to go by
        // reference, and the vector may not change while this routine is running.
        if (&group == &phaseGroups.back()) break;
        for (const auto& item : group.activeItems)
            start(Anims::color(item, activeColor, inactiveColor, colorTime, 0, Modes::EaseInOut));
        const Ref<Transform> parent = group.parent->transform();
        // Not awaited: the next group already fades in while this one makes room.
        start(Anims::localMove(parent, group.startPos, group.endPos, scaleTime, 0, scaleMode));
        start(Anims::scale(parent, 1, group.endScale, scaleTime, 0, scaleMode));
    }
}

// ---- 4: cross

void InstructionAnimViewPipe4::draw(SceneObject& picture)
{
    const PipePicture cells{picture};
    cells.drawCells();
    // One shape serves both flows. It stands in both lists, with the side from which the water
    // enters it each time.
    const Pipe bridge{cells.addFull(Kind::Cross, 2, 1)};
    phase1Pipes = {{cells.addFull(Kind::Horizontal, 1, 1)}, bridge, {cells.addFull(Kind::Horizontal, 3, 1)}};
    phase2Pipes = {{cells.addFull(Kind::Vertical, 2, 0, Side::Top), Side::Top},
                   {bridge.shape, Side::Top},
                   {cells.addPiece(Kind::Vertical, 2, 2), Side::Top}};
}

void InstructionAnimViewPipe4::reset()
{
    InstructionAnimView::reset();
    for (const Pipes& pipes : {phase1Pipes, phase2Pipes}) putAway(pipes);
    // The first flow comes from the left, so the primary fill is turned that way again before the
    // second one enters from the top.
    phase1Pipes[1].shape->orientFillsToDir(Side::Left, true);
}

Routine InstructionAnimViewPipe4::play()
{
    co_await slideInAll(phase1Pipes, Side::Up, phase1PipeShowStep);
    co_await fillAll(phase1Pipes);
    co_await showTexts(textPhase2, textPhase2Speed);
    co_await slideInAll(phase2Pipes, Side::Down, phase2PipeShowStep);
    co_await fillAll(phase2Pipes);
}

// ---- 5: fast

void InstructionAnimViewPipe5::draw(SceneObject& picture)
{
    const PipePicture row{picture, 5, 1, 66};
    row.drawCells();
    // Only START holds water at rest, the moment at which the closed path makes Fast worth
    // tapping.
    for (const auto& [kind, col] : {std::pair{Kind::StartR, 0},
                                    {Kind::Horizontal, 1},
                                    {Kind::Horizontal, 2},
                                    {Kind::Horizontal, 3},
                                    {Kind::EndL, 4}})
        allPipes.push_back({col == 0 ? row.addFull(kind, 0, 0) : row.addPiece(kind, float(col), 0)});
    speedFastButton = addFastKey(picture, {0, -38}, [self = Ref(*this)] { self->toggleSpeed(); });
    const auto colors = PipeColorModel::getColorBlockFromBase(0);
    speedFastButton->setColors(colors.shapeBG, colors.shapeFill);
    speedFastButton->show(false, true);
    tapHandParent = addHand(picture, {44, -76, 60});
}

void InstructionAnimViewPipe5::reset()
{
    InstructionAnimView::reset();
    // The flags go first, since the button takes its look from them.
    fastForwardActive = fillComplete = pathClosed = false;
    setButtonColor();
    putAway(allPipes);
}

Routine InstructionAnimViewPipe5::play()
{
    co_await seconds(pipeShowStartBefore);
    for (const Pipe& end : {allPipes.front(), allPipes.back()}) slideIn(*end.shape, Side::Left, pipeSlideSpeed);
    co_await seconds(pipeShowStartAfter);
    co_await slideInAll(allPipes, Side::Down, pipeShowStep);
    pathClosed = true;
    setButtonColor();
    // The flow runs beside the words and the hint, and the loop at the end waits for it. Five
    // pipes take 50 seconds at the slow speed and 5 at the fast one.
    start(flow());
    co_await seconds(pipeShowAllAfter);
    co_await showTexts(textPhase2, textPhase2Speed);
    showTouchHint();
    while (!fillComplete) co_await frame();
}

Routine InstructionAnimViewPipe5::flow()
{
    for (const Pipe& pipe : allPipes) {
        pipe.shape->setState(PipeShape::ShapeState::BoardFilling, true);
        for (float filled = 0; filled < 1;) {
            // The speed is read anew in each frame, so a tap acts in the middle of a pipe: the
            // second half takes 5 seconds slowly, or half a second fast. The clamp lets the fill
            // end at exactly 1.
            filled = clamp01(filled + Time::delta() * (fastForwardActive ? flowSpeedFast : flowSpeedSlow));
            pipe.shape->setFill(filled, pipe.from, true);
            co_await frame();
        }
    }
    fillComplete = true;
}

void InstructionAnimViewPipe5::toggleSpeed()
{
    hideTouchHint();
    fastForwardActive = !fastForwardActive;
    setButtonColor();
}

void InstructionAnimViewPipe5::setButtonColor() { speedFastButton->show(fastForwardActive, pathClosed); }

// ---- 7: last words

void InstructionAnimViewPipe7::reset()
{
    InstructionAnimView::reset();
    for (const Object& item : items) {
        Tools::Hide(item);
        item->setActive(false);
    }
    Tools::Hide(imageBG);
    if (!nextFuse) return;
    // A fuse that still burns is stopped before its graphic goes back to 1.
    nextFuse->stop();
    nextFuse->updateFuseGraphic(1);
    nextFuse->object().setActive(false);
}

Routine InstructionAnimViewPipe7::show()
{
    if (imageBG) {
        // The fade is not awaited. The page follows after imageBGDelay, even if the ground needs
        // longer to appear.
        fadeIn(imageBG, imageBGSpeed);
        co_await seconds(imageBGDelay);
    }
    co_await InstructionAnimView::show();
}

Routine InstructionAnimViewPipe7::play()
{
    for (std::size_t i = 0; i < items.size(); i++) {
        items[i]->setActive(true);
        fadeIn(items[i]);
        // Each item needs a delay of its own: at() throws if the list is shorter.
        co_await seconds(itemDelays.at(i));
    }
    if (!nextFuse) co_return;
    nextFuse->object().setActive(true);
    // play() ends without waiting for the fuse, which burns for endPageDelay.
    nextFuse->startFuse(endPageDelay, 0, {});
}
