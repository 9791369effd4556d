// A round of the bubble title: field and cannon are filled, the clock waits for the first shot, and at the end cleared
// colours raise the score. What a shot does stands in BubbleShots.
#pragma once
#include "games/bubble/round/BubbleShots.hpp"

class BubbleColorTheme;
class BubblePregameToaster;
class BubblePregameView;
class BubbleScoreSummaryView;

class BubbleDorvoGameController : public BubbleShots {
public:
    enum class VariantEnum : int { DefaultCombo, DelayedCombo, SnappyCombo };
    struct Variant {
        const char* label;
        VariantEnum value;
    };
    static constexpr Variant gameplayVariants[] = {{"Default", VariantEnum::DefaultCombo},
                                                   {"Dlayed Combo UX", VariantEnum::DelayedCombo},
                                                   {"Snappy Combo UX", VariantEnum::SnappyCombo}};

    static BubbleDorvoGameController* instance() { return latest->get(); }

    // What the scene wires.
    engine::Ref<BubbleColorTheme> colorTheme;
    engine::Ref<BubbleScoreSummaryView> bubbleSummaryView;
    engine::Ref<BubblePregameToaster> pregameView;
    engine::Ref<BubblePregameView> pregameCard;

    // The field, in cells and in the world's units, and what a round begins with.
    int gridRows = 16, gridCols = 10;
    engine::Vec2 dorvoSize{50}, dorvoSpacing{0};
    int startRows = 10, maxGameColors = 6;

    VariantEnum gameplayVariant = VariantEnum::DefaultCombo; // how matches are shown, from the next frame on

    void instructionsDone() override;
    void requestUnpauseGame() override;
    void cancelEndGame() override;
    void updateTimer() override;
    int scoreIfEnded() const override;
    using BubbleShots::firstMove; // for a toast that is sent away

    // Logs what the match stream gives on this device. It uses the stream up: never call it in a match.
    static void TestRandom();

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void update() override;

    const char* highScoreKey() const override { return "HIGHSCORE_BubbleDorvo"; }
    const char* helpSeenKey() const override { return "FTUE_seen_BubbleDorvo"; }
    void newRound() override;
    bool clockWaits() const override { return true; }
    void playEnds(Reason reason) override;
    void roundEnds(Reason reason) override;
    void showSummary(Reason reason, int score, const BestScores& best) override;
    RoundAudioModel* sounds() const override { return audioModel.get(); }
    void musicPaused() override { audioModel->PauseMusic(true); }

private:
    void prepareView();
    void getGameParameters();
    void computeBlockSize();
    void setupGameGrid();
    void updateCurrentGameplayVariant();
    void beginGame();
    engine::Routine introduce(int theme);
    void applyTheme(int index);
    void playMusic(int index);
    engine::Routine payBelowBanner();
    void payBonuses(); // once a round
    int countClearedColors() const;

    static inline engine::Static<engine::Ref<BubbleDorvoGameController>> latest;
    engine::RoutineHandle paying;
    VariantEnum currentGameplayVariant = VariantEnum::DefaultCombo;
    float gameEndScore = 0; // as the summary shows it
    int lastCountDownTime = 0;
};
