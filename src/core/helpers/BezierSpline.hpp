// A path of cubic curves in the local space of its object. Pieces move along it by a fraction of the way, 0 to 1:
//
//   path.SetPath({start, startHandle, endHandle, end});
//   piece.setPosition(path.GetPoint(t, true));        // `uniform`: the same distance in the same time
//
// Points come in threes: a joint, the handle that leaves it, the handle that reaches the next joint. A joint's mode
// keeps its two handles in line. Queries read samples that every change makes anew; before many changes pause that.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include <vector>

class BezierSpline : public engine::Component {
public:
    using Vec3 = engine::Vec3;
    enum class ControlPointMode {
        Free,
        Aligned, // the handles point in opposite directions
        Mirrored // and are equally long
    };

    BezierSpline() { Reset(); }

    // The whole path at once: 3n + 1 points, and the modes of the n + 1 joints (all Free if left out).
    void SetPath(std::vector<Vec3> newPoints, std::vector<ControlPointMode> newModes = {}, bool isLoop = false);
    void Reset(); // a straight line of one curve

    bool Loop() const { return loop; }
    void setLoop(bool value); // a closed path: the ends are one joint
    int ControlPointCount() const { return int(points.size()); }
    int CurveCount() const { return (int(points.size()) - 1) / 3; }
    Vec3 GetControlPoint(int index, bool relative = true) const;        // relative: a handle as seen from its joint
    void SetControlPoint(int index, Vec3 point, bool relative = false); // a joint takes its handles along
    ControlPointMode GetControlPointMode(int index) const { return modes.at(std::size_t(index + 1) / 3); }
    void SetControlPointMode(int index, ControlPointMode mode);
    void EnforceMode(int index); // moves the handle opposite to this point

    void AddCurve();
    void AddCurveBefore(int index); // of a joint; splits the curve there
    void AddCurveAfter(int index);
    void DeleteSegment(int index);

    int samplesPerCurve = 10;
    int sampledPoints() const { return samplesPerCurve * CurveCount() + 1; }
    void pauseResampling() { resampleActive = false; }
    void resampleCurve(); // makes the samples now, and after every change from now on

    const std::vector<Vec3>& getUniformPoints() const { return uniformPts; }                   // local, evenly spaced
    const std::vector<float>& getUniformTangentAngles() const { return uniformTangentAngles; } // in degrees
    float getLength() const { return totalLength; }
    float getSampledLength() const { return sampledLength; }

    // Fractions above 1 start again from the beginning. Results are in world space unless `useLocalPos`.
    static float clampPercent(float t);
    Vec3 CalculatePoint(float t, bool useLocalPos = false) const; // on the curve itself, equal steps of t a curve
    Vec3 GetPoint(float t, bool uniform, bool useLocalPos = false) const;
    Vec3 GetDirection(float t) const; // of length 1
    Vec3 GetVelocity(float t) const;  // the curve's derivative
    Vec3 GetBezierDirection(float t) const { return engine::normalized(GetVelocity(t)); }
    // The fraction of the way that is nearest to a point; above 1 for a point beyond the end, 0 before the start.
    // Where several parts of the path are as near, `nearPctHint` decides.
    float GetClosestPointOnPath(Vec3 testWorldPos, float nearPctHint) const;

private:
    Vec3 bezier(int curve, float t) const;
    void finishEdit();
    void changed();
    void computeNonUniformSamples();
    void computeUniformSamples();
    void computeUniformTangents();

    std::vector<Vec3> points;
    std::vector<ControlPointMode> modes;
    bool loop = false;
    bool resampleActive = true; // after each edit
    float totalLength = 0, sampledLength = 0;
    std::vector<Vec3> uniformPts, nonUniformPts, uniformTangents;
    std::vector<float> uniformTangentAngles;
    engine::Fresh<std::vector<Vec3>> cubicPts; // many more, to measure by; only their room is kept
};
