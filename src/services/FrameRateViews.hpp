// Two overlays that show how smoothly the program runs, for developers.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Component.hpp"
#include <deque>
#include <vector>

// A bar for each of the last frames, the newest on the right, and the average twice a second. Every active image at and
// below its object counts as a bar.
class FrameRateDebugView : public engine::Component {
public:
    engine::Color colorGood = Colors::green(), colorWarn = Colors::yellowLt(), colorBad = Colors::orangeLt();
    float fpsWarn = 57, fpsBad = 31;
    bool showBars = true;
    engine::Ref<engine::SceneObject> barParent;
    engine::Ref<engine::Label> labelLast;
    float timeInterval = 0.5f;

protected:
    void created() override;
    void update() override;

private:
    engine::Color colorOf(float fps) const;
    void measure(float frameTime);
    void showSamples(float frameTime);

    std::vector<engine::Ref<engine::Image>> sampleImages;
    std::vector<float> timeQueue; // as many as bars
    int timeIndex = 0;
    float accum = 0, timeleft = 0;
    int frames = 0;
};

// The rate as a number, beside it either a dot of the matching colour or one bar for each of the last frames.
class fpsMonitor : public engine::Component {
public:
    enum class IndicatorLevel { Unknown, Good, Warn, Danger };

    engine::Ref<engine::Label> fps;
    engine::Ref<engine::SceneObject> parent; // of the dots
    std::vector<engine::Ref<engine::Image>> images;
    bool showSamples = false;
    engine::Ref<engine::Image> imgGood, imgWarn, imgDanger;

protected:
    void started() override;
    void update() override;

private:
    void updateSamples(float frameTime);
    void updateIndicator(float frameTime);

    std::deque<double> fpsSamples;
    IndicatorLevel lastLevel = IndicatorLevel::Unknown;
};
