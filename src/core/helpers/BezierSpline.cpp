/*
 * Keeps a chain of cubic curves and the evenly spaced samples taken from it. Edits change points
 * and modes together, let EnforceMode line up the handles and end in changed(), which resamples
 * unless that is paused. GetPoint, GetDirection and GetClosestPointOnPath read the samples, so
 * while resampling is paused they answer for the path as last sampled. CalculatePoint and
 * GetVelocity work on the control points themselves and follow an edit at once.
 */
#include "core/helpers/BezierSpline.hpp"
#include "engine/base/Errors.hpp"
#include "engine/scene/Transform.hpp"
#include <algorithm>

using engine::blend;
using engine::length;
using engine::normalized;
using engine::Vec3;

namespace {

constexpr int cubicSegSamples = 50; // a curve, to measure its length by
constexpr float shortest = 1e-4f;   // a path of less length is a point

std::size_t at(int index) { return std::size_t(index); }

float lengthOf(const std::vector<Vec3>& line)
{
    float sum = 0;
    for (std::size_t i = 1; i < line.size(); i++) sum += length(line[i] - line[i - 1]);
    return sum;
}

// Walks along a line and stops at equal distances.
class Walker {
public:
    // Needs at least one point in the line, and keeps only a reference, so the line must outlive
    // the walker and stay unchanged.
    explicit Walker(const std::vector<Vec3>& line) : line(line), position(line.front()) {}
    Vec3 walk(float distance)
    {
        // `position` and `next` stay where the last call stopped, so a step can be used up over
        // several calls. On points at 0, 3 and 5, walking 2 twice stops at 2, then uses the
        // remaining 1 of the first step and 1 of the second to stop at 4. `distance` must be above
        // 0, which also keeps the division from meeting a step of length 0.
        for (; next < line.size(); next++) {
            const float step = length(line[next] - position);
            if (step >= distance) return position += (line[next] - position) * (distance / step);
            distance -= step;
            position = line[next];
        }
        // The line ran out, as rounding can cause near the end: stay on its last point.
        return position;
    }

private:
    const std::vector<Vec3>& line;
    Vec3 position;
    std::size_t next = 1;
};

} // namespace

void BezierSpline::SetPath(std::vector<Vec3> newPoints, std::vector<ControlPointMode> newModes, bool isLoop)
{
    if (newPoints.size() < 4 || newPoints.size() % 3 != 1)
        throw engine::ArgumentError("A path needs 3 points for each curve and 1 more");
    points = std::move(newPoints);
    modes = std::move(newModes);
    // There is one mode for each joint, one more than there are curves; missing ones become Free
    // and surplus ones are dropped.
    modes.resize(at(CurveCount() + 1), ControlPointMode::Free);
    loop = false;
    // Either branch resamples once: setLoop(true) gets to changed() through SetControlPoint.
    if (isLoop)
        setLoop(true);
    else
        changed();
}

void BezierSpline::Reset()
{
    points = {{1, 0, 0}, {2, 0, 0}, {3, 0, 0}, {4, 0, 0}};
    modes.assign(2, ControlPointMode::Free);
    // Called directly rather than through changed(), so a reset also ends a pause. The constructor
    // relies on it for the first samples.
    resampleCurve();
}

void BezierSpline::setLoop(bool value)
{
    loop = value;
    if (!value) return;
    modes.back() = modes.front();
    // Setting the first joint to its own place moves no handle along, but with `loop` already true
    // it puts the last joint on the first and enforces the shared mode.
    SetControlPoint(0, points[0]);
}

Vec3 BezierSpline::GetControlPoint(int index, bool relative) const
{
    const Vec3 point = points.at(at(index));
    if (!relative || index % 3 == 0) return point;
    // A handle with index % 3 == 1 leaves the joint before it, the other kind reaches the joint
    // after it: 4 belongs to 3, and so does 2.
    return point - points[at(index % 3 == 1 ? index - 1 : index + 1)];
}

void BezierSpline::SetControlPoint(int index, Vec3 point, bool relative)
{
    const int last = ControlPointCount() - 1;
    if (index % 3 != 0) {
        if (relative) point += points.at(at(index % 3 == 1 ? index - 1 : index + 1));
    } else {
        const Vec3 delta = point - points.at(at(index));
        int before = index - 1, after = index + 1;
        // In a loop both ends are one joint, whose handles lie at opposite ends of the list. With
        // 7 points, moving 0 or 6 shifts handles 5 and 1 and writes the other end as well.
        if (loop && (index == 0 || index == last)) {
            before = last - 1;
            after = 1;
            points[at(last - index)] = point;
        }
        // The ends of an open path have only one handle, so the missing neighbour is skipped.
        if (before >= 0) points[at(before)] += delta;
        if (after <= last) points[at(after)] += delta;
    }
    // Comes after the handles have moved, because `delta` needs the old position, and before
    // EnforceMode, which reads the new one.
    points.at(at(index)) = point;
    EnforceMode(index);
    changed();
}

void BezierSpline::SetControlPointMode(int index, ControlPointMode mode)
{
    // A joint and its two handles share one mode: points 2, 3 and 4 all give joint 1.
    const std::size_t joint = at((index + 1) / 3);
    modes.at(joint) = mode;
    if (loop && joint == 0) modes.back() = mode;
    if (loop && joint == modes.size() - 1) modes.front() = mode;
    EnforceMode(index);
    changed();
}

void BezierSpline::EnforceMode(int index)
{
    // The side of `index` stays and the handle across the joint is placed anew. Point 2 fixes
    // itself and moves 4, point 4 fixes itself and moves 2; for joint 3 itself, handle 2 is the
    // fixed one. Free joints and the ends of an open path have nothing to line up.
    const int joint = (index + 1) / 3;
    const ControlPointMode mode = modes.at(at(joint));
    if (mode == ControlPointMode::Free || (!loop && (joint == 0 || joint == int(modes.size()) - 1))) return;

    const int middle = joint * 3;
    // At the ends of a loop the neighbour is found by wrapping round, past the doubled end point:
    // of 7 points, 5 comes before 0 and 1 comes after 6.
    const int before = middle > 0 ? middle - 1 : ControlPointCount() - 2;
    const int after = middle + 1 < ControlPointCount() ? middle + 1 : 1;
    const int fixed = index <= middle ? before : after;
    const int enforced = index <= middle ? after : before;

    Vec3 tangent = points[at(middle)] - points[at(fixed)];
    // Aligned keeps the moved handle's own length, Mirrored takes over that of the fixed one. With
    // the fixed handle 2 from the joint and the other 5 away, the other ends up 5 away if Aligned
    // and 2 away if Mirrored.
    if (mode == ControlPointMode::Aligned)
        tangent = normalized(tangent) * length(points[at(middle)] - points[at(enforced)]);
    points[at(enforced)] = points[at(middle)] + tangent;
}

void BezierSpline::AddCurve()
{
    const Vec3 end = points.back();
    // The three points are the two handles and the new end joint. In a loop finishEdit() then
    // moves that joint onto the start.
    for (float x : {1.f, 2.f, 3.f}) points.push_back(end + Vec3(x, 0, 0));
    modes.push_back(modes.back());
    finishEdit();
}

void BezierSpline::AddCurveBefore(int index)
{
    const Vec3 start = points.front();
    // The curve that ends at this joint; `index` must be that of a joint. The first joint has
    // none, so a new curve is put in front of it.
    const int curve = index / 3 - 1;
    const std::vector<Vec3> added =
        index > 0 ? std::vector{bezier(curve, 0.3f), bezier(curve, 0.5f), bezier(curve, 0.7f)}
                  : std::vector{start + Vec3(-6, 0, 0), start + Vec3(-4, -2, 0), start + Vec3(-2, 0, 0)};
    // The new joint and its handles go between the two old handles. For joint 3, points 0 1 2 3
    // become 0 1 a b c 2 3, with b, the point at 0.5, as the new joint. The old handles stay where
    // they are, so the shape isn't kept exactly.
    points.insert(points.begin() + std::max(index - 1, 0), added.begin(), added.end());
    const ControlPointMode mode = modes.at(at(index / 3));
    // The new joint takes this place in the list and the mode of the joint it was added to, which
    // moves up by one.
    modes.insert(modes.begin() + index / 3, mode);
    finishEdit();
}

void BezierSpline::AddCurveAfter(int index)
{
    const Vec3 end = points.back();
    const bool isLast = index == ControlPointCount() - 1;
    const int curve = index / 3;
    const std::vector<Vec3> added = isLast
                                        ? std::vector{end + Vec3(-6, 0, 0), end + Vec3(-4, -2, 0), end + Vec3(-2, 0, 0)}
                                        : std::vector{bezier(curve, 0.3f), bezier(curve, 0.5f), bezier(curve, 0.7f)};
    points.insert(points.begin() + index + (isLast ? 1 : 2), added.begin(), added.end());
    const ControlPointMode mode = modes.at(at(index / 3));
    modes.insert(modes.begin() + index / 3 + 1, mode);
    finishEdit();
}

void BezierSpline::DeleteSegment(int index)
{
    // The last remaining curve can't be deleted, since bezier() needs four points.
    if (ControlPointCount() < 5) return;
    // An inner joint goes together with both its handles: 3 takes out points 2, 3 and 4. At the
    // ends the clamp removes the end joint and the two handles next to it: with 7 points, 0 takes
    // out 0 to 2, and 6 takes out 4 to 6.
    const int first = std::clamp(index - 1, 0, ControlPointCount() - 3);
    points.erase(points.begin() + first, points.begin() + first + 3);
    modes.erase(modes.begin() + index / 3);
    EnforceMode(std::min(index / 3, ControlPointCount() - 1));
    changed();
}

void BezierSpline::finishEdit()
{
    // This is the last joint but one: after AddCurve() the former end, which has just got its
    // second handle.
    EnforceMode(ControlPointCount() - 4);
    if (loop) {
        // An insertion at either end parts the two ends of a loop, so they are joined again before
        // their shared handles are enforced.
        points.back() = points.front();
        modes.back() = modes.front();
        EnforceMode(0);
    }
    changed();
}

void BezierSpline::changed()
{
    if (resampleActive) resampleCurve();
}

void BezierSpline::resampleCurve()
{
    resampleActive = true;
    // The order matters: the uniform samples take their number from the non-uniform ones, and the
    // tangents are measured between uniform samples.
    computeNonUniformSamples();
    computeUniformSamples();
    computeUniformTangents();
}

void BezierSpline::computeNonUniformSamples()
{
    // `samplesPerCurve` must be at least 1, or there would be no step to divide by. Every curve
    // gets equally many steps, however long it is: 2 curves at 10 each make 21 points, 0.05 apart
    // in t.
    nonUniformPts.resize(at(sampledPoints()));
    const float last = float(nonUniformPts.size() - 1);
    for (std::size_t i = 0; i < nonUniformPts.size(); i++) nonUniformPts[i] = CalculatePoint(float(i) / last, true);
}

void BezierSpline::computeUniformSamples()
{
    std::vector<Vec3>& dense = *cubicPts;
    dense.clear();
    for (int curve = 0; curve < CurveCount(); curve++)
        for (int j = 0; j < cubicSegSamples; j++) dense.push_back(bezier(curve, float(j) / (cubicSegSamples - 1)));
    totalLength = lengthOf(dense);

    // A path shrunk to a point keeps all samples at its start; sampledLength is then 0, which
    // GetClosestPointOnPath checks for.
    uniformPts.assign(nonUniformPts.size(), points.front());
    if (totalLength > shortest) {
        // With 21 samples and a length of 40, the walker stops every 2 units. The last sample is
        // set to the end point itself, so that rounding can't leave it short.
        const float step = totalLength / float(uniformPts.size() - 1);
        Walker walker(dense);
        for (std::size_t i = 1; i + 1 < uniformPts.size(); i++) uniformPts[i] = walker.walk(step);
        uniformPts.back() = points.back();
    }
    sampledLength = lengthOf(uniformPts);
}

void BezierSpline::computeUniformTangents()
{
    Vec3 direction{1, 0, 0};
    float angle = 0;
    uniformTangents.assign(uniformPts.size(), direction);
    uniformTangentAngles.assign(uniformPts.size(), angle);
    for (std::size_t i = 0; i < uniformPts.size(); i++) {
        if (i + 1 < uniformPts.size()) {
            Vec3 step = uniformPts[i + 1] - uniformPts[i];
            // Tangents lie in the xy plane. A step with next to no length there keeps the
            // direction and angle of the one before, as does the last sample, which has no step of
            // its own; until a usable step comes this is the x axis.
            step.z = 0;
            if (!engine::approximately(engine::dot(step, step), 0)) {
                direction = normalized(step);
                angle = engine::degrees(std::atan2(direction.y, direction.x));
            }
        }
        uniformTangents[i] = direction;
        uniformTangentAngles[i] = angle;
    }
}

Vec3 BezierSpline::bezier(int curve, float t) const
{
    t = engine::clamp01(t);
    const float u = 1 - t;
    const Vec3* p = &points.at(at(curve * 3));
    return u * u * u * p[0] + 3 * u * u * t * p[1] + 3 * u * t * t * p[2] + t * t * t * p[3];
}

// Exactly 1 stays 1, so the end can be reached, while 1.25 gives 0.25 and 2 gives 0. Negative
// values pass unchanged.
float BezierSpline::clampPercent(float t) { return t > 1 ? std::fmod(t, 1.f) : t; }

Vec3 BezierSpline::CalculatePoint(float t, bool useLocalPos) const
{
    Vec3 point = points.back();
    // The fmod below turns 1 into 0, which would put the end of an open path at its start. In a
    // loop both are the same point.
    if (loop || !engine::approximately(t, 1)) {
        // The whole part picks the curve and the rest is t on it: 0.75 of 2 curves is 1.5, the
        // middle of the second.
        const float x = std::fmod(clampPercent(t), 1.f) * float(CurveCount());
        const int curve = std::min(int(x), CurveCount() - 1);
        point = bezier(curve, x - float(curve));
    }
    return useLocalPos ? point : transform().toWorld(point);
}

Vec3 BezierSpline::GetPoint(float t, bool uniform, bool useLocalPos) const
{
    t = clampPercent(t);
    const std::vector<Vec3>& samples = uniform ? uniformPts : nonUniformPts;
    const float x = t * float(samples.size() - 1);
    const std::size_t i = std::size_t(std::max(x, 0.f));
    // With 11 samples, 0.25 gives 2.5, halfway between samples 2 and 3. At 1 there is no next
    // sample, so the last is returned.
    const Vec3 point = i + 1 < samples.size() ? blend(samples[i], samples[i + 1], x - float(i)) : samples.back();
    return useLocalPos ? point : transform().toWorld(point);
}

// In the middle of a step it is the step's own; where two steps meet it is between theirs.
Vec3 BezierSpline::GetDirection(float t) const
{
    t = clampPercent(t);
    const int steps = int(uniformPts.size()) - 1;
    const float x = t * float(steps);
    const int i = std::clamp(int(x), 0, steps - 1);
    const float part = t >= 1 ? 0.5f : x - float(i);
    const auto stepAt = [this](int step) { return normalized(uniformPts[at(step + 1)] - uniformPts[at(step)]); };

    Vec3 direction = stepAt(i);
    // The shares meet where steps meet, so the direction doesn't jump. At 3.2 it is blended 0.7 of
    // the way from step 2 to step 3, at 3.8 it is 0.3 of the way from step 3 to step 4, and at 4
    // it is half of each.
    if (part < 0.5f && i > 0)
        direction = blend(stepAt(i - 1), direction, part + 0.5f);
    else if (part > 0.5f && i + 1 < steps)
        direction = blend(direction, stepAt(i + 1), part - 0.5f);
    // Steps without length, or two opposite ones in equal shares, leave no direction; the stored
    // tangent always has one.
    if (direction == Vec3(0)) direction = uniformTangents[at(i)];
    return transform().direction(normalized(direction));
}

Vec3 BezierSpline::GetVelocity(float t) const
{
    // Unlike in GetPoint, a fraction above 1 stays at the end. The derivative is by the t of the
    // single curve, not by the fraction of the whole path.
    const float x = engine::clamp01(t) * float(CurveCount());
    const int curve = std::min(int(x), CurveCount() - 1);
    const float part = x - float(curve), u = 1 - part;
    const Vec3* p = &points[at(curve * 3)];
    return transform().vector(3 * u * u * (p[1] - p[0]) + 6 * u * part * (p[2] - p[1]) +
                              3 * part * part * (p[3] - p[2]));
}

float BezierSpline::GetClosestPointOnPath(Vec3 testWorldPos, float nearPctHint) const
{
    if (sampledLength <= 0) return 0;
    const Vec3 target = transform().toLocal(testWorldPos);
    const std::size_t last = uniformPts.size() - 1;
    const float step = sampledLength / float(last);
    float bestPerp = std::numeric_limits<float>::max(), bestHint = bestPerp, result = 0;
    for (std::size_t i = 0; i < last; i++) {
        const Vec3 way = uniformPts[i + 1] - uniformPts[i], toTarget = target - uniformPts[i],
                   direction = normalized(way);
        // `along` is how far the target lies in the direction of the step, `perp` how far off its
        // line. From (0,0,0) to (2,0,0), a target at (1,3,0) has 1 and 3.
        const float along = engine::dot(toTarget, direction);
        const float perp = length(toTarget - direction * along);
        // Only a target beside the step counts. The last step may be overshot, which is how
        // results above 1 arise.
        if (perp >= bestPerp || along < 0 || (along > length(way) && i + 1 != last)) continue;
        bestPerp = perp;
        // With 10 steps and a sampled length of 20, 1 along step 3 gives (6 + 1) / 20 = 0.35, and
        // 4 along step 9 gives 1.1.
        const float pct = (step * float(i) + along) / sampledLength;
        if (std::fabs(pct - nearPctHint) >= bestHint) continue;
        bestHint = std::fabs(pct - nearPctHint);
        result = pct;
    }
    // A point outside a bend can lie beside none of the steps that meet there; the bend itself is nearest then.
    constexpr float clearly = 0.9999f;
    for (std::size_t i = 0; i <= last; i++) {
        const float distance = length(target - uniformPts[i]);
        // A sample must be nearer by a clear margin, or rounding could replace the finer fraction
        // found above with that of a sample. A target before the start gets its 0 here.
        if (distance >= bestPerp * clearly) continue;
        bestPerp = distance;
        result = float(i) / float(last);
    }
    return result;
}
