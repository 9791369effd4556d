// The panel at the end of a round: it reveals the score row by row over the frozen picture of the game, and hands the
// player's choice to the round controller. Titles with more to tell derive from it.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "frame/round/TimedGameController.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/AudioModel.hpp"
#include <vector>

namespace engine {
class Button;
class Image;
class Label;
class SceneObject;
} // namespace engine
class EndgameCameraMgr;
class PPS_AnimateBlurWeight;
class SummaryAudioModel;

class ScoreSummaryView : public engine::Component {
public:
    using Label = engine::Ref<engine::Label>;
    using Object = engine::Ref<engine::SceneObject>;
    using Button = engine::Ref<engine::Button>;

    // ---- what the scene wires

    Object background, popupWindow;
    Object scoreWindow; // optional: what holds the rows, in titles that first show how the round went
    Label windowTitle;
    // The rows from above. One is left out where its value (today's best: its label) isn't set.
    Label scoreValue, scoreLabel;            // the score without what the stages brought
    Label timeValue, timeLabel, timeSubtext; // what the stages brought, and how many were cleared
    Label cardsValue, cardsLabel;            // only coloured here
    struct Row {
        Label label, value;
    };
    std::vector<Row> moreRows; // of the title, which writes their values
    engine::Ref<engine::Image> finalSeparator;
    Label finalValue, finalLabel, finalSubtext;
    Label dayScoreValue, dayScoreLabel, dayScoreNew;
    Label highScoreValue, highScoreLabel, highScoreNew;
    Object dayScoreNewParent, highScoreNewParent; // what lies under "new"
    Label dayScoreValueOld, highScoreValueOld;    // optional, see showsOldBests
    Object confetti;                              // for a round that was won or has beaten the all-time best
    Button submitBtn, quitBtn, restartBtn;

    engine::Ref<SummaryAudioModel> audioModel;
    engine::Ref<PPS_AnimateBlurWeight> blurScript;
    engine::Ref<EndgameCameraMgr> cameraMgr;

    // ---- what a title tunes

    float springSpeed = 0.8f;   // of the panel
    float animSpeed = 0.3f;     // of every row
    float inputDelayMax = 0.5f; // seconds after it opens in which nobody can have meant the buttons
    bool showStages = true, showFinalSubtext = false;
    engine::Color colorHighScoreNew = Colors::yellowLt(), colorHighScoreOld = Colors::grayVeryLight();
    // A new best falls into the place of the old one before the player's eyes; the old one fades, or is kept beside it.
    bool showsOldBests = false, keepsOldBests = false;
    engine::Vec2 newLabelScale{3, 1};
    Anims::Modes newLabelScaleMode = Anims::Modes::Spring;
    float newLabelScaleTime = 1, newLabelFadeInTime = 0.2f;
    float newLabelFadeOutDelay = 0.1f, newLabelFadeOutTime = 0.2f;

    int topScoreTodayOld = 0, highScoreOld = 0;            // the bests without this round; RoundController sets them
    bool forceHighToday = false, forceHighAllTime = false; // to see how a new best looks, whatever the score

    // Switch the summary's object on first. The bests may already include this round's score.
    virtual void show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore,
                      int scoreFromStage, int stage, int highScore, int topScoreToday);
    virtual void hide(bool animated);
    // The three buttons. One choice is accepted each time the summary is shown.
    virtual void saveGame();
    virtual void newGame();
    virtual void exitGame();
    virtual void setColors(engine::Color colorText, engine::Color colorBG);
    virtual void setTitle(GameSession::EndGameReason reason);
    void updateScore(int newScore, int newHighScore); // for scores that still rise while the summary is up

    void describe(engine::Description& values) const override;

protected:
    virtual void hideComponents();
    void setupButton(); // shows the buttons that fit a match or practice, and awaits a choice anew
    void startFuses(float delay);
    void stopFuses();

    // The steps of showing it. A title with more to show calls them itself, with its own in between:
    //
    //   co_await revealPanel();
    //   co_await revealMedals();
    //   co_await revealRows();
    //   co_await revealResult(finalScore, highScore, topScoreToday);
    void open(IGameControllerDelegate* del, GameSession::EndGameReason reason); // hides all rows, freezes the game
    void writeValues(int finalScore, int scoreFromStage, int stage, int highScore, int topScoreToday);
    engine::Routine showFull(int finalScore, int scoreFromStage, int stage, int highScore,
                             int topScoreToday); // all steps
    engine::Routine revealPanel();
    virtual engine::Routine revealWindow(); // the part of it that a title may do in its own way
    engine::Routine revealRows();           // those above the final score
    // The last one brings the separator.
    engine::Routine revealRow(Sound sound, Label label, Label value, bool isLast = false);
    engine::Routine revealResult(int finalScore, int highScore, int topScoreToday); // with the bests and the buttons
    virtual float rowTime(const Label&) const { return 1.5f * animSpeed; }          // from the row to the next one
    void slideInSeparator();
    void fadeIn(const Label& label, float delay = 0);

    // True for the first choice since the summary was shown: the panel takes a moment to go, and people tap twice.
    // Never before the buttons can be seen: they lie where people were just playing.
    bool acceptChoice();

    engine::Ref<IGameControllerDelegate> gameDelegate;
    bool releaseCameraOnDone = true;

private:
    struct Best; // one of the two rows of best scores
    engine::Routine revealBest(const Best& row);
    engine::Routine replaceBest(Best row);
    void celebrate(const Best& row);
    void goAway();

    bool isWon = false;
    bool isChoiceOpen = false;
    float inputDelayUntil = 0; // in the scene's time
};

// The same panel for titles that choose their own headline.
class ScoreSummaryViewRichText : public ScoreSummaryView {
public:
    void hide(bool animated) final { ScoreSummaryView::hide(animated); }
};
