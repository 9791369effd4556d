// Wavy lines on the UI that grow from one point to another and then keep moving.
//
//   TendrilView* tendril = TendrilSpawner::Instance->get()->SpawnTendril();
//   tendril->SetEndPoints(from, to);
//   tendril->Animate(0.5f, 0.2f);      // and at the end: Reset(), and switch its object off
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/base/Curve.hpp"
#include "engine/scene/Component.hpp"

class CanvasMesh;

class TendrilView : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    engine::Ref<CanvasMesh> canvasMesh;
    float Amplitude = 10;              // of the wave, sideways
    float Wavelength = 100, Speed = 3; // units, radians a second
    float SegmentLength = 10;
    float LineWidth = 6, MinLineWidth = 5, LineWidthWavelength = 200; // the width swings between the two
    float StartRadius = 32, RadiusVariation = 5;                      // it starts so far from the start point
    engine::Curve InfluenceCurve;                                     // how much of the wave there is along the line

    void Reset();
    void SetEndPoints(Vec3 startWorldPos, Vec3 endWorldPos);
    void Animate(float seekTime, float startTimeVariance); // grows in that time, after a random wait
    Vec3 GetLocalPos(Vec3 worldPos) const;

protected:
    void update() override;

private:
    Vec3 startLocalPos{0}, endLocalPos{0}, headLocalPos{0}; // the head is how far it has grown
    float targetLength = 0, currentLength = 0;
    float startSecondsDelay = 0, seekTime = 0;
    float val = 0; // phase of the waves

    void grow(Vec3 direction);
    void wave(Vec3 direction);
    // The line's middle and width where segment `i` of `count` begins.
    Vec3 PerterbatePosition(int i, int count, Vec3 direction) const;
    float PerterbateLineWidth(int i, int count) const;
    float swing(float along, float wavelength) const;
};

class TendrilSpawner : public engine::Component {
public:
    static inline engine::Static<engine::Ref<TendrilSpawner>> Instance; // the scene's first one; others go

    engine::Ref<engine::SceneObject> tendrilTemplate;
    engine::Ref<engine::Transform> poolTransform;

    TendrilView* SpawnTendril();

protected:
    void created() override;

private:
    TemplatePool templatePool;
};
