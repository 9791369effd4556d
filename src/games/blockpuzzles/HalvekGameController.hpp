// The first sliding number title: new tiles come in from the edge, and the clock waits for the first move.
#pragma once
#include "games/blockpuzzles/SlidingGameController.hpp"
#include "presentation/sound/AudioPanel.hpp"

class HalvekAudioModel;

class HalvekGameController : public SlidingGameController, public IAudioPanelDelegate {
public:
    engine::Ref<HalvekAudioModel> audioModel;
    engine::Ref<AudioPanel> audioPanel;

    void appResumed() override;
    bool beginDrag(SlidingGameGrid& grid) override;
    void audioPanelShown() override { inputPause(false); }
    void audioPanelHidden() override { resumePlay(); }

protected:
    std::shared_ptr<SlidingGameSession> makeSession() override;
    int startTileCount() const override { return 8; }
    bool entersAtEdge() const override { return true; }
    Reason timeoutReason() const override { return Reason::Complete; }
    Reason reasonFor(int reasonCode) const override;
    void showTimeout() override;
    void showNoMoves() override;
    const char* todayKey() const override { return "Halvek_TopScoreToday"; }
    void roundBegins() override;
    void roundEnds(Reason reason) override;
    void tileEntered(int value, bool atStart) override;
    void controlTapped() override;
    // The sound panel takes the input, but doesn't stop the clock.
    bool mayMove() const override { return SlidingGameController::mayMove() && !audioPanel->isOpen(); }
    void musicPaused() override;
    void musicResumed() override;
    void musicStopped(bool animated) override;

    void created() override;
    void started() override;
    void update() override;

private:
    bool firstInput = false;
};
