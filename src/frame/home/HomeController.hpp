// What the home screens of all titles do: the ways to practice and to a match, help, sounds, and the back key.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/screens/AudioPanel.hpp"
#include <functional>
#include <string>
#include <vector>

class HomeAudioModel;
class InstructionsView;

class HomeController : public engine::Component, public IAudioPanelDelegate {
public:
    using Panel = engine::Ref<engine::SceneObject>;
    using Color = engine::Color;

    engine::Ref<InstructionsView> helpView, scoreGuideView; // optional
    engine::Ref<HomeAudioModel> audioModel;
    engine::Ref<AudioPanel> audioPanel; // optional

    // The scene's controls.
    void viewHelp();
    void hideHelp();
    void viewScoreGuide();
    void hideScoreGuide(bool animated = true);

    // Whatever can lie over the home: the back key closes the uppermost, and leaves the program from the bare home.
    // Add the uppermost first.
    void addCover(std::function<bool()> isOpen, std::function<void()> close);

    void audioPanelShown() override {}
    void audioPanelHidden() override {}

protected:
    void created() override;
    void update() override;

    void loadSound();                    // the player's settings, and the panel that changes them
    virtual void playMusic() = 0;        // at the start, and when the player stays after all
    virtual void stay() { playMusic(); } // no tournament platform has opened
    void leave(const std::string& event, const std::string& scene, Color slide);
    void openRound(Color slide); // of the running title
    void openMatch(Color blocker);

private:
    struct Cover {
        std::function<bool()> isOpen;
        std::function<void()> close;
    };
    std::vector<Cover> covers;
};
