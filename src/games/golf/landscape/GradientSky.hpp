// The sky and the hour: a gradient of three bands, sun and moon on their arc, stars, and the light and the fog that lie
// over everything. It passes through a list of hours, along with the round's clock or by a clock of its own.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/scene/World.hpp"

class GradientSky : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Color = engine::Color;

    struct Hour {
        Color top, mid, bot;
        Color ambient, fog;
        Vec2 fogDistance; // where it begins, and where nothing else is left to see
        Color sun, star;
        float sunAng; // degrees
    };
    std::vector<Hour> hours;
    engine::Ref<engine::SceneObject> sunParent, moonParent;
    engine::Ref<engine::SpriteRenderer> sunSprite, sunGlare;
    std::vector<engine::Ref<engine::SpriteRenderer>> stars;
    engine::Ref<engine::Transform> eye; // whose x the sky keeps to

    float timeOfDay = 0, timeOfDayMax = 300;
    bool updateLocalTime = false; // by its own clock

    void setTime(float timeNow, float timeMax);    // of a clock that counts down: a round sees three hours pass
    void setTimeInc(float timeNow, float timeMax); // one that counts up: all hours in timeMax
    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void update() override;

private:
    void blendHours(float part);
    void setSunPosition(Vec2 place);
    engine::MeshData& mesh() { return object().need<engine::MeshRenderer>().mesh; }

    int colorIndex = 0;
};
