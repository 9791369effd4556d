// The milliseconds that drawn frames take, beside those of Halvek in play.
#pragma once
#include "engine/draw/Window.hpp"
#include "tests/games/sliding/SlidingPlayer.hpp"
#include <chrono>
#include <cstdio>
#include <epoxy/gl.h>

using Clock = std::chrono::steady_clock;

inline double since(Clock::time_point start)
{
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// The mean of all frames: what is slow once counts, too.
inline double drawnFrame(int frames)
{
    const auto start = Clock::now();
    for (int i = 0; i < frames; i++) {
        engine::step(1 / 60.f);
        engine::Window::present();
        glFinish(); // a frame nobody waits for may never be drawn
    }
    return since(start) / frames;
}

inline double halvekInPlay()
{
    SlidingPlayer player("HalvekGame", 1);
    double time = 0;
    drawnFrame(120);
    constexpr int drags = 20;
    for (int i = 0; i < drags; i++) {
        player.move();
        time += drawnFrame(10);
    }
    return time / drags;
}

// The best of some runs: other programs are busy, too.
template <class Measure> void tellFrame(const std::string& what, const Measure& measure)
{
    double best = measure();
    for (int i = 0; i < 4; i++) best = std::min(best, measure());
    std::printf("%-18s  %7.2f ms a frame\n", what.c_str(), best);
}
