// The first screen of a title, and where every round returns to: practice, matches, help, sound.
#pragma once
#include "core/helpers/Colors.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/sound/AudioPanel.hpp"

class HomeAudioModel;
class InstructionsView;

class HomeScreenController : public engine::Component, public IAudioPanelDelegate {
public:
    using Panel = engine::Ref<engine::SceneObject>;
    using Color = engine::Color;

    engine::Ref<InstructionsView> helpView, scoreGuideView; // optional
    engine::Ref<HomeAudioModel> audioModel;
    engine::Ref<AudioPanel> audioPanel; // optional
    Panel soloPanel, multiplayerPanel;
    Panel panelQVK, panelBubble, panelRookdash; // of these titles only; optional
    Color colorTBCamera, colorTBTransition;     // of all titles without colours of their own
    Color colorQVKCamera, colorQVKTransition;
    Color colorBubbleCamera, colorBubbleTransition;
    Color colorRookdashCamera, colorRookdashTransitoin;
    Color colorMergeDorvoTransition, colorFizzbangTransition;

    // The scene's controls.
    void PlayGame();
    void PlayMultiplayer();
    void viewHelp();
    void hideHelp();
    void viewScoreGuide();
    void hideScoreGuide(bool animated = true);

    void audioPanelShown() override {}
    void audioPanelHidden() override {}

protected:
    void created() override;
    void started() override;
    void update() override;

private:
    engine::Routine startMusic();
    Color transitionColor() const;
};

// Starts the social network's service once a process; every home screen sees to it when it is created.
void startSocialNetwork();
