// The end of a training level: its goal and whether it was met, and the way on. Built from the parts of the shared
// summary.
#pragma once
#include "frame/summary/ScoreSummaryView.hpp"

class PipeTrainingSummary : public ScoreSummaryView {
public:
    Label goalTitle, goalText, goalResultTitle, goalResultText;
    Object goalImageSuccess, goalImageFail;
    // Beside the way out: once more, alone or next to the way on; the next level; or home after the last one.
    Button retryBtn, retrySmallBtn, nextBtn, doneBtn;

    void show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore, const std::string& goal,
              bool goalComplete, bool allowNext, bool isTrainingDone);
    void saveGame() override; // the next level, in the same scene, or home

protected:
    void hideComponents() override;

private:
    void setupButton(bool allowNext, bool trainingDone);
    void setText(GameSession::EndGameReason reason, int finalScore, const std::string& goal, bool goalComplete);
    engine::Routine reveal();
};
