// A round in which points are had for a tap. It does what every title's controller does around its game.
#pragma once
#include "frame/round/RoundController.hpp"

class FrameTrialSession : public GameSession {
public:
    FrameTrialSession() : GameSession("FrameTrialSession") {}
};

class FrameTrialController : public RoundController {
public:
    void addPoints(int points, engine::Vec3 from);

protected:
    void started() override;
    std::shared_ptr<GameSession> session() const override { return game; }
    void newRound() override;
    const char* highScoreKey() const override { return "HIGHSCORE_frame"; }
    const char* todayKey() const override { return "Frame_TopScoreToday"; }
    const char* helpSeenKey() const override { return "FTUE_seen_frame"; }

private:
    std::shared_ptr<FrameTrialSession> game;
};
