// A player for tests: sees labels, taps them, waits.
#pragma once
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/draw/Visible.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Files.hpp"
#include "engine/ui/Input.hpp"
#include <filesystem>
#include <gtest/gtest.h>
#include <string>
#include <unistd.h>

// Gives each test a fresh world and an empty data folder. Being the base class, it is set up
// before a derived fixture's constructor, which can therefore load scenes, and cleans up after the
// derived part is gone.
class FrameTest : public testing::Test {
protected:
    FrameTest()
    {
        engine::resetWorld();
        std::filesystem::remove_all(folder);
        engine::setDataFolder(folder);
    }
    ~FrameTest() override
    {
        engine::resetWorld();
        engine::setDataFolder("");
        std::filesystem::remove_all(folder);
    }

    // Runs the engine in simulated time, without sleeping. A step once begun is run in full: 0.03
    // seconds take two steps of 1/60, about 0.033.
    static void wait(float seconds, float step = 1 / 60.f)
    {
        for (float time = 0; time < seconds; time += step) engine::step(step);
    }
    static void load(engine::SceneBuilder builder)
    {
        engine::registerScene("Test", builder);
        engine::loadScene("Test");
        engine::step(1 / 60.f); // at its end the scene is there
        engine::step(0);        // and now it has started
    }

    // The topmost label of that text that can be read now.
    static engine::Graphic* seen(const std::string& text)
    {
        const engine::Visible& scene = engine::visible();
        engine::Graphic* topmost = nullptr;
        for (const auto& item : scene.items) {
            const auto* label = dynamic_cast<const engine::Label*>(item.graphic);
            // The label's own alpha times its group's must exceed 0.1, so 0.5 in a group at 0.1 is
            // not seen. Later items replace earlier ones.
            if (label && label->text == text && label->color.a * scene.groups[item.group].alpha > 0.1f)
                topmost = item.graphic;
        }
        return topmost;
    }
    static bool waitFor(const std::string& text, float within)
    {
        // Looks before the first step, so a text that is already there costs no time.
        for (float time = 0; time < within && !seen(text); time += 1 / 60.f) engine::step(1 / 60.f);
        return seen(text);
    }
    static void press(const std::string& text)
    {
        engine::Graphic* label = seen(text);
        if (!label) {
            ADD_FAILURE() << "no '" << text << "' to tap";
            return;
        }
        // Positions count from the screen's middle, input from its corner: on 375 x 667 a label at
        // (-100, 0) is pressed at (87.5, 333.5).
        const engine::Vec2 middle = engine::Vec2(label->transform().position()) + engine::Screen::size() / 2.f;
        engine::InputFeed::press(engine::mousePointer, middle);
        engine::InputFeed::release(engine::mousePointer, middle);
    }
    static void tap(const std::string& text)
    {
        press(text);
        wait(0.05f);
    }
    static void tapTwice(const std::string& text)
    {
        press(text);
        press(text);
        wait(0.1f);
    }

    // Initialised before the constructor's body, which already uses it. The process id keeps test
    // programs running side by side out of each other's files.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("varnel-frame-" + std::to_string(getpid()));
};
