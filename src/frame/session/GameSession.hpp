// The score and the rules of the round being played. A plain object that outlives scenes; each title derives its own.
#pragma once
#include "engine/base/Description.hpp"
#include "engine/base/Static.hpp"
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>

class GameSession : public engine::Described {
public:
    // Why a round ended: chooses the summary's headline and goes into the end-of-game event by name.
    enum class EndGameReason { Unknown, Timeout, NoMoves, Manual, Complete };
    static const char* nameOf(EndGameReason reason);
    // As buttons and routines tell it to a controller: 0 the time, 1 no moves, 2 the player, 3 complete.
    static EndGameReason reasonOf(int code);

    // `name` is what play scripts call it: `expect GolfGameSession.strokes = 3`.
    explicit GameSession(std::string name = "GameSession") : Described(std::move(name)) {}

    float score = 0;
    float roundTime = 300;        // seconds, as the match rules set it
    float roundTimeDefault = 300; // the title's own, for when they don't
    std::string gameId, playerId, entryId;
    bool multiplayer = false; // the round counts in a match

    virtual void resetScore() { score = 0; }
    void undoScore(float prevScore) { score = prevScore; }
    // What is shown, stored and reported: the nearest whole number, an exact half to the even neighbour.
    int roundedScore() const;
    void finishGame() const; // in a match, reports the exact score
    void updateFromJson(const nlohmann::json& data);
    void addParam(std::string player, std::string entry);
    void describe(engine::Description& values) const override;

    // The session of the current game, or none; of the class asked for, or none.
    static const std::shared_ptr<GameSession>& ActiveGame() { return activeGame.get(); }
    template <class Session> static std::shared_ptr<Session> ActiveGame()
    {
        return std::dynamic_pointer_cast<Session>(activeGame.get());
    }
    static void setActiveGame(std::shared_ptr<GameSession> session) { activeGame = std::move(session); }

    // How every round controller begins: it goes on with its title's session, or makes the first one.
    template <class Session> static std::shared_ptr<Session> continueOrBegin()
    {
        if (auto session = ActiveGame<Session>()) return session;
        auto session = std::make_shared<Session>();
        setActiveGame(session);
        return session;
    }

    static inline engine::Static<bool> appInForeground{true};

protected:
    float add(float points) { return score += points, points; } // returns them

private:
    static inline engine::Static<std::shared_ptr<GameSession>> activeGame;
};
