// Send pieces across a home screen, one after the other: from just left of their own rectangle, at any height of it.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/scene/Component.hpp"

class HomeSpawner : public engine::Component {
public:
    std::vector<TemplatePool::Template> dorvoTemplateList; // one of them by chance
    engine::Ref<engine::Transform> dorvoChannel;           // holds them
    float dorvoDelayMin = 1, dorvoDelayMax = 2;            // seconds from one to the next
    float dorvoDepthMin = 30, dorvoDepthMax = 50;
    float nextDorvoTime = 0; // in the scene's time

    virtual void spawnDorvo() = 0;

protected:
    void update() override;

    void planNext();
    engine::SceneObject* makeOne(const TemplatePool::Template& otherwise = {}) const; // none without templates
    float anyHeight() const;
    void place(engine::SceneObject& piece, float height) const;
};

// For tiles: tinted one after the other, and never two at the same height.
class HomeDorvoAnimator : public HomeSpawner {
public:
    TemplatePool::Template dorvoTemplate; // while the list is empty
    float dorvoHue = 0, dorvoHueStep = 0.05f;
    float dorvoSat = 0.9f, dorvoVal = 0.95f, dorvoAlpha = 0.3f;
    float blockHeight = 0; // of the last one
    float blockZone = 100; // at least so far from it
    bool setRandomColors = true;

    void spawnDorvo() override;

private:
    engine::Color nextTint();
    float freeHeight();
};

// For bubbles, which bring their own colours and a trail.
class HomeBubbleAnimator : public HomeSpawner {
public:
    void spawnDorvo() override;
};
