// The sky and the hour: a gradient of three bands, sun and moon on their arc, stars, and the light and the fog that lie
// over everything. It passes through a list of hours, along with the round's clock or by a clock of its own.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/scene/World.hpp"
#include "presentation/motion/Anims.hpp"

class GradientSky : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Color = engine::Color;
    static inline engine::Static<engine::Ref<GradientSky>> instance;

    // The hours: each has its entry in all of these.
    std::vector<Color> topColors, midColors, botColors;
    std::vector<Color> ambientColors, fogColors;
    std::vector<Vec2> fogDistances; // where it begins, and where nothing else is left to see
    std::vector<Color> sunColors, starColors;
    std::vector<float> sunAng; // degrees

    engine::Ref<engine::SceneObject> sunParent, moonParent;
    engine::Ref<engine::SpriteRenderer> sunSprite, sunGlare;
    std::vector<engine::Ref<engine::SpriteRenderer>> stars;
    engine::Ref<engine::Transform> eye; // whose x the sky keeps to

    Vec2 sunArc{0};
    float timeOffset = 0; // in parts of a cycle
    int dayColors = 1;    // hours that pass in a round
    float timeOfDay = 0, timeOfDayMax = 300;
    bool updateLocalTime = false; // by its own clock
    int targetIndex = -1;         // else: an hour to stay at
    float sunThreshold = -5, moonThreshold = -5, sunGlowThreshold = 5;
    bool moveCamera = false; // keeps to the eye
    float updateDelay = 1, updateTimeMax = 2;
    Anims::Modes updateMode = Anims::Modes::EaseInOut;
    bool updateActive = false; // updateColors() is at work, for so long
    float updateTime = 0;

    void setTime(float timeNow, float timeMax);    // of a clock that counts down
    void setTimeInc(float timeNow, float timeMax); // one that counts up: all hours in timeMax
    void blendTimes(int set1, int set2, float pct, bool wrapped);
    void setGradient(Color top, Color mid, Color bot);
    void setSunPosition(Vec2 targetPos);
    engine::Routine updateColors(); // fades from the first to the second hour of the last blend
    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void update() override;

private:
    struct Hour {
        Color top, mid, bot, ambient, fog;
        Vec2 fogDistance;
    };
    Hour hourAt(int set) const;
    void blendHours(float part); // with wrapped, the last hour leads to the first
    void show(float eased);
    engine::MeshData& mesh() { return object().need<engine::MeshRenderer>().mesh; }

    int colorIndex = 0;
    Hour from{}, to{}; // of the last blend
};
