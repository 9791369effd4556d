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

    // Sun and moon are up while the sun's height on the arc is from the first, or below the second.
    engine::Ref<engine::SceneObject> sunParent, moonParent;
    engine::Ref<engine::SpriteRenderer> sunSprite, sunGlare;
    std::vector<engine::Ref<engine::SpriteRenderer>> stars;
    Vec2 sunArc{0};
    float sunThreshold = -5, moonThreshold = -5;
    float sunGlowThreshold = 5; // the height at which it glares most

    float timeOffset = 0; // ahead of either clock
    int dayColors = 1;    // hours that pass in a round
    // By a clock of its own, in seconds.
    bool updateLocalTime = false;
    float timeOfDay = 0, timeOfDayMax = 300;
    int targetIndex = -1; // without it: an hour to stay at

    bool moveCamera = false; // keeps to the x of the eye
    engine::Ref<engine::Transform> eye;

    // updateColors() takes so long, in such steps.
    float updateTimeMax = 2, updateDelay = 1;
    Anims::Modes updateMode = Anims::Modes::EaseInOut; // also of every other blend
    bool updateActive = false;                         // it is at work, for so long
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
