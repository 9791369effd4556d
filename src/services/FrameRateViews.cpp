/*
 * Turns the time of each frame into numbers, bars and colours for two overlays that work
 * independently of each other. Both skip a frame whose time is zero or less, so the divisions by
 * it further down stay defined. The first writes frame times into a ring with one slot for each
 * bar and averages the rates over an interval. The second either keeps a short queue of rates or
 * holds the current rate against the target frame rate, depending on `showSamples`.
 */
#include "services/FrameRateViews.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/scene/Time.hpp"
#include <fmt/format.h>
#include <numeric>

using engine::Time;

void FrameRateDebugView::created()
{
    for (engine::Image* image : object().allBelow<engine::Image>()) sampleImages.emplace_back(image);
    // Slots not yet measured count as 60 frames a second, so their rate is finite when the bars
    // are first drawn.
    timeQueue.assign(sampleImages.size(), 1 / 60.f);
    timeleft = timeInterval;
    labelLast->text = "-";
    for (const auto& bar : sampleImages) {
        bar->transform().setLocalScale({1, 0.25f, 1});
        bar->color = colorBad;
    }
}

void FrameRateDebugView::update()
{
    const float frameTime = Time::delta();
    if (frameTime <= 0) return; // the game stands still, the frames don't
    measure(frameTime);
    if (!showBars) return static_cast<void>(Extensions::Deactivate(barParent));
    Extensions::Activate(barParent);
    if (!sampleImages.empty()) showSamples(frameTime);
}

engine::Color FrameRateDebugView::colorOf(float fps) const
{
    return fps <= fpsBad ? colorBad : fps <= fpsWarn ? colorWarn : colorGood;
}

void FrameRateDebugView::measure(float frameTime)
{
    timeleft -= frameTime;
    // With the time scale over the frame's time, a step of 0.01 at scale 0.5 counts as a rate of
    // 50.
    accum += Time::scale() / frameTime;
    frames++;
    if (timeleft > 0) return;
    // The mean of the single rates, not frames over time: one frame at 60 and one at 30 give 45.
    const float average = accum / float(frames);
    labelLast->text = fmt::format("{:.2f}", average);
    labelLast->color = colorOf(average);
    accum = 0;
    frames = 0;
    timeleft = timeInterval;
}

// Needs at least one bar, since the ring's index is taken modulo their number; `update` checks
// that.
void FrameRateDebugView::showSamples(float frameTime)
{
    const int n = int(sampleImages.size());
    timeQueue[std::size_t(timeIndex)] = frameTime;
    for (int i = 0; i < n; i++) {
        // Walks back from the newest frame. Adding n keeps the index from going negative: with 60
        // bars, index 0 and i = 1 it reads slot 59.
        const float fps = 1 / timeQueue[std::size_t((timeIndex - i + n) % n)];
        engine::Image& bar = *sampleImages[std::size_t(n - 1 - i)];
        bar.transform().setLocalScale({1, fps / 60, 1});
        bar.color = colorOf(fps);
    }
    timeIndex = (timeIndex + 1) % n;
}

void fpsMonitor::started()
{
    fpsSamples.clear();
    const float n = float(images.size());
    for (std::size_t i = 0; i < images.size(); i++) {
        engine::RectTransform& column = images[i]->rect();
        // Image 0 takes the rightmost column: of 30 images it spans 29/30 to 1 of the width.
        column.setAnchors({1 - float(i + 1) / n, 0}, {1 - float(i) / n, 1});
        column.setOffsets({0, 0}, {0, 0});
    }
    if (showSamples) return static_cast<void>(Extensions::Deactivate(parent));
    for (const auto& dot : {imgGood, imgWarn, imgDanger}) Extensions::Deactivate(dot);
}

void fpsMonitor::update()
{
    const float frameTime = Time::delta();
    if (frameTime <= 0) return;
    if (showSamples)
        updateSamples(frameTime);
    else
        updateIndicator(frameTime);
}

void fpsMonitor::updateSamples(float frameTime)
{
    constexpr std::size_t most = 30;
    const auto colorOf = [](double rate, double good) {
        return rate >= good ? Colors::green() : rate >= 30 ? Colors::orange() : Colors::red();
    };
    // Makes room before adding, so the queue never holds more than 30 rates.
    if (fpsSamples.size() >= most) fpsSamples.pop_front();
    fpsSamples.push_back(1 / double(frameTime));

    const double sum = std::accumulate(fpsSamples.begin(), fpsSamples.end(), 0.0);
    // The colour follows the newest rate alone, while the number is the mean of the queue.
    fps->color = colorOf(engine::roundHalfEven(fpsSamples.back()), 59);
    fps->text = Formatter::commaSep(int(engine::roundHalfEven(sum / double(fpsSamples.size()))));
    for (std::size_t i = 0; i < images.size(); i++) {
        const bool hasValue = i < fpsSamples.size();
        engine::RectTransform& column = images[i]->rect();
        // Only the upper edge moves: a rate of 30 fills half the height, and an image without a
        // sample shrinks to nothing.
        column.setAnchors(column.anchorMin(), {column.anchorMax().x, hasValue ? float(fpsSamples[i] / 60) : 0});
        if (hasValue) images[i]->color = colorOf(fpsSamples[i], 59);
    }
}

void fpsMonitor::updateIndicator(float frameTime)
{
    const int target = Time::targetFrameRate();
    const int rate = int(engine::roundHalfEven(1 / frameTime));
    fps->text = std::to_string(rate);
    // With a target of 60, a rate from 58 up is good, 55 to 57 is a warning and below 55 is
    // danger.
    const IndicatorLevel level = rate >= target - 2  ? IndicatorLevel::Good
                                 : rate < target - 5 ? IndicatorLevel::Danger
                                                     : IndicatorLevel::Warn;
    // The dots are touched only when the level changes. `Unknown` matches none of the three, so
    // the first measured frame gets past this.
    if (level == lastLevel) return;
    lastLevel = level;

    for (const auto& dot : {imgGood, imgWarn, imgDanger}) Extensions::Deactivate(dot);
    const auto& [dot, color] = level == IndicatorLevel::Good   ? std::pair(imgGood, Colors::green())
                               : level == IndicatorLevel::Warn ? std::pair(imgWarn, Colors::orange())
                                                               : std::pair(imgDanger, Colors::red());
    Extensions::Activate(dot);
    fps->color = color;
}
