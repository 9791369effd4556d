// The boards of both match-3 titles, from content/match3.json: kinds of tile, layouts, goals and catalogs. Boards
// are text, top row first, one letter a cell; tests write theirs the same way:
//
//   . random    - removed    _ empty at the start    * the rest of a big tile    else a tile by its letter
//
// A layout's "overlays" is a second such text with `o` for a bubble. What the rules of the game can't play is refused
// with the file, the key and the reason.
#pragma once
#include "core/titles/Content.hpp"
#include "games/match3/board/MatchGameBoardLayout.hpp"
#include <deque>
#include <map>

class MatchBoards {
public:
    explicit MatchBoards(const std::string& file = "match3.json");
    explicit MatchBoards(const Content& content);
    MatchBoards(const MatchBoards&) = delete;

    MatchShapeModel& tile(std::string_view name); // a title's scene gives it its looks; throws if there is none
    MatchShapeModel* tileOf(char letter);         // none for an unknown one
    const MatchGameBoardLayout& layout(std::string_view name) const;
    const MatchGameBoardLayoutCatalog& catalog(std::string_view name) const;
    std::deque<MatchShapeModel>& tiles() { return models; }
    const std::deque<MatchGameBoardLayout>& layouts() const { return boards; }

    // What is no part of the file: a variant of a tile, and a board.
    MatchShapeModel& addTile(std::string name, const MatchShapeModel& like);
    const MatchGameBoardLayout& addBoard(const std::vector<std::string>& rows, const MatchGoalModel& goal = {},
                                         const std::vector<std::string>& overlays = {});

private:
    struct Text; // a board that is being read

    void readTile(const Content& content);
    void linkTile(const Content& content);
    MatchGoalModel::SubGoal readSubgoal(const Content& content);
    const MatchGoalModel* readGoal(const Content& content);
    const MatchGoalModelSet* readGoalSet(const Content& content);
    void readLayout(const Content& content);
    void readCatalog(const Content& content);
    void placeBoard(MatchGameBoardLayout& layout, const std::vector<std::string>& rows,
                    const std::vector<std::string>& overlays); // throws std::invalid_argument
    static void checkGoal(const MatchGoalModel& goal, const MatchGameBoardLayout& layout);

    std::deque<MatchShapeModel> models; // references stay valid
    std::deque<MatchGoalModel> goals;
    std::deque<MatchGoalModelSet> goalSets;
    std::map<std::string, const MatchGoalModelSet*, std::less<>> goalSetNames;
    std::deque<MatchGameBoardLayout> boards;
    std::deque<MatchGameBoardLayoutCatalog> catalogs;
};
