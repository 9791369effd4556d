// What both match-3 titles show: board, goal panel, cards and lessons, and what flies over them. A title's scene
// function calls this once, after it has wired its controller:
//
//   auto& controller = frame.system->add<MatchGameController>();
//   frame.wire<MatchTimerView, MatchScoreSummaryView>(controller);
//   buildMatchRound(frame, controller, {});
#pragma once
#include "frame/GameFrame.hpp"
#include "games/match3/round/MatchRoundController.hpp"
#include "games/match3/tiles/MatchTileArt.hpp"

struct MatchSceneRows {
    MatchTileArt art = {};
    // The room for the board, from the screen's upper and lower edge.
    float above = 273, below = 129;
    std::string_view music = "matchgame"; // and "matchgame-calm" before the first move
    bool showsMoves = true;               // on the cards
};

void buildMatchRound(GameFrame& frame, MatchRoundController& controller, const MatchSceneRows& rows);
// The title's ground picture, over the frame's own: on one screen, or behind the board and the help pages.
engine::Image& addGroundPicture(engine::SceneObject& screen, std::string_view picture);
void addMatchGround(GameFrame& frame, std::string_view picture);
