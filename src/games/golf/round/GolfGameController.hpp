// A round of golf: the order of everything from the first tip to the last cup. Ball and club report to it.
#pragma once
#include "frame/round/RoundController.hpp"
#include "games/golf/course/GolfAudioModel.hpp"
#include "games/golf/course/IGolfGameDelegate.hpp"
#include "games/golf/round/GolfGameSession.hpp"

class GolfBallSpawner;
class GolfClub;
class GolfDifficultyView;
class GolfFX;
class GolfHole;
class GolfHoleTee;
class GolfPregameTipView;
class GolfScenery;
class GolfShotMeter;
class GolfTerrainSpawner;
class GolfTimerView;

class GolfGameController : public RoundController, public IGolfGameDelegate {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    template <class T> using Ref = engine::Ref<T>;
    static inline engine::Static<Ref<GolfGameController>> instance;

    Ref<GolfShotMeter> shotMeter;
    Ref<GolfAudioModel> audioModel;
    Ref<GolfPregameTipView> pregameView;
    Ref<GolfDifficultyView> difficultyView;
    Ref<GolfScenery> scenery;
    Ref<GolfTerrainSpawner> terrainSpawner;
    Ref<GolfBallSpawner> ballSpawner;
    Ref<GolfClub> golfClub;
    Ref<GolfFX> effects;
    Ref<GolfTimerView> golfTimerView; // the same as timerView

    float bonusDelayStep = 1.333f;           // between the sounds and pictures of one hole
    float perfectBonusScale = 1.333f;        // of a streak that has lasted the whole round
    float tooCloseGroanDist = 3;             // from the cup
    Vec2 killBufferMin{0}, killBufferMax{0}; // how far beyond the view a ball may fly

    void confirmSkipHole(); // the end dialog's button
    void requestEndGame() override;
    void requestUnpauseGame() override;
    void cancelEndGame() override;
    bool canTimeout() const override;

    // ---- IGolfGameDelegate
    bool fireBall(Vec3 dir, float forcePct) override;
    void ballCollided(GolfBall&, Vec3) override {}
    bool ballAudioActive(GolfBall&) override { return shotStarted; }
    void ballBounced(GolfBall&, int) override {}
    void ballStopped(GolfBall& ball) override;
    void ballEnteredHole(GolfBall& ball) override;
    void killBall(GolfBall& ball, bool nearGround) override;
    void clubPullStart() override;
    void clubPullCancel() override;
    void clubAimUpdate(int degrees) override;
    void clubAimLoosened() override;
    void clubAimTightened() override;
    bool isInputActive() const override { return RoundController::isInputActive(); }
    bool isShotInputActive() const override;
    // The finger that has shot must lift first.
    bool allowInputResume() const override { return !shotStarted && !shotEnded && RoundController::allowInputResume(); }

    const Ref<GolfBall>& ball() const { return golfBall; }
    const Ref<GolfHole>& flag() const { return currentFlag; }
    void describe(engine::Description& values) const override;

    // ---- for tests
    void strokeTheMonkey();                                    // a rough shot at the hole
    engine::Routine MonkeyMode() { co_await engine::frame(); } // room for a monkey that plays on by itself

protected:
    void created() override;
    void started() override;
    void update() override;

    std::shared_ptr<GameSession> session() const override { return game; }
    const char* highScoreKey() const override { return "GOLF_TopScoreAllTime"; }
    const char* todayKey() const override { return "GOLF_TopScoreToday"; }
    const char* helpSeenKey() const override { return "FTUE_seen_golf"; }
    void newRound() override;
    bool clockWaits() const override { return true; }
    bool goesOnByItself() const override { return true; }
    bool isMoveUnderWay() const override { return shotStarted; }
    bool mayMove() const override { return isDealt && RoundController::mayMove(); }
    void playEnds(Reason reason) override;
    void roundEnds(Reason reason) override;
    void showSummary(Reason reason, int score, const BestScores& best) override;
    RoundAudioModel* sounds() const override;
    void musicStopped(bool) override;

private:
    void getGameParameters();
    void setupTerrain();
    void updateGolfTee();
    void frameHole(bool animated);
    void setKillLimits();
    void showBall();
    void updateDistanceToHole();
    void showStrokes();
    bool hasUnusualDifficulty() const;

    engine::Routine beginGame(float delay);
    engine::Routine scoreShot();
    void scoreAce(float& wait);
    engine::Routine advanceHole(bool moveBall);
    engine::Routine raiseTee(bool moveBall);
    engine::Routine skipHole();
    void placeNewBall(Vec3 position);

    std::shared_ptr<GolfGameSession> game;
    Ref<GolfBall> golfBall; // none once the round has ended
    Ref<engine::Transform> currentTee;
    Ref<GolfHole> currentFlag, prevFlag;
    Ref<GolfHoleTee> currentHoleTee; // rises out of the last cup; none on the first hole
    int scoreOnBoard = 0;            // before the time left is paid
    Vec3 lastFirePos{0};
    Vec3 holeView{0};                            // from where the camera frames the hole
    bool shotStarted = false, shotEnded = false; // neither: the ball can be played
    bool isDealt = false, isChangingHole = false;
};
