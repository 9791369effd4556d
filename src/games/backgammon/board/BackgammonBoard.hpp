// The board: which checkers may move, where to, and how it is laid out. It turns taps and drags into moves, which the
// round controller then plays.
//
// The player travels from stack 0 to stack 11 and on into the goal; -1 is the bar. The computer's one checker goes the
// other way, round and round. `stacks` follows the player's way in every layout: a change of the layout exchanges its
// entries and the checkers on them, so nobody may keep a stack's index.
#pragma once
#include "engine/base/Description.hpp"
#include "games/backgammon/board/CheckerGoalHighlight.hpp"
#include <array>

class BackgammonAudioModel;
class BackgammonGameController;

class BackgammonBoard : public engine::Component, public engine::NamesPoints {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Object = CheckerStack::Object;
    using Team = Checker::Team;

    static inline engine::Static<Ref<BackgammonBoard>> instance;

    // ---- wired by the scene
    Ref<BackgammonGameController> gameCtrl;
    Ref<BackgammonAudioModel> audioModel;
    Ref<engine::Transform> animationPanel;   // in which checkers fly
    Ref<engine::Transform> noCapsFxPosition; // where the last bonus shows
    std::vector<Ref<CheckerStack>> stacks;   // 12
    Ref<CheckerStack> playerBarStack, playerGoalStack, computerBarStack, computerGoalStack;
    Ref<engine::RectTransform> playerBarStackBG, playerGoalStackBG, computerBarStackBG, computerGoalStackBG;
    Ref<CheckerGoalHighlight> goalHighlight;
    Object goalClosedParent;
    std::vector<Object> goalOpenParents; // those with particles are mirrored with the layout
    Ref<engine::Transform> layoutIcon;
    Ref<engine::Label> layoutLabel;

    // ---- settings
    struct Span {
        int x, y; // the least and the most
    };
    Span checkersToStart{8, 16}, stacksToStart{2, 4};
    float delayComputerSpawn = 0.667f, delayPlayerSpawn = 0.1f; // after each checker that is dealt
    float doubleTapTime = 0.2f;
    std::array<std::string, 4> boardLayoutLabels{"Layout: Classic", "Layout: Player2", "Layout: Reversed",
                                                 "Layout: Goofy"}; // by BoardLayout

    // ---- the race as it stands
    Ref<Checker> computerChecker;
    std::vector<Ref<Checker>> playerCheckers;
    Ref<CheckerStack> activeStack;                      // the selected one
    bool isFlippedHoriz = false, isFlippedVert = false; // as the player wants the board

    // ---- rules
    CheckerStack& getStack(int index, Team team) const; // also the goals, the player's bar and the computer's next lap
    int getStackIndex(const CheckerStack* stack) const; // -1 for bars and goals
    int playerCheckerCount() const { return int(playerCheckers.size()); }
    bool isGoalOpen() const;
    bool isBackStack(int from) const;
    bool canMove(int from, bool goalIsOpen) const; // of a stack of the track
    bool canMoveToGoal(int from) const;
    bool canMoveToStack(int stackIndex, int from) const; // for the selected stack
    bool canSelectStack(const CheckerStack& stack) const;
    bool canComputerMove(int stackIndex) const;
    bool checkerOnBar(Team team) const { return playerBarStack->hasTeam(team); }
    bool isGameDone() const { return playerGoalStack->countTeam(Team::Player) == playerCheckerCount(); }
    int checkSingleMoveDist(int from) const; // what a double tap plays; 0 where that isn't clear
    bool isAnyMoving() const;                // on the way to a stack or a slot
    BoardLayout getBoardLayout() const;
    bool IsGoalOnRight() const;

    // ---- input
    bool tapStack(CheckerStack* stack); // false: nothing there can move
    bool doubleTapStack(CheckerStack& stack);
    bool pickupChecker(const Checker& checker) const;
    CheckerStack* getNearestStack(const Checker& checker, const Ref<engine::Camera>& eventCamera) const;
    void selectStack(CheckerStack* newStack);
    void selectBar(Team team);
    void clearStackSelection() { selectStack(nullptr); }
    void clearStackHighlights();
    void showDropTarget(const CheckerStack* target); // of the checker under the finger
    void showValidMoves();
    void hideValidMoves();
    bool updateGoalOpen(bool withAudio);

    // ---- rounds and settings
    void setDelegate(BackgammonGameController& newDel);
    void reset();
    engine::Routine spawnCheckers();
    void loadSettings();
    void flipX();
    void flipY();
    void applyFlipX(bool value);
    void applyFlipY(bool value);
    void applyBoardLayout(BoardLayout layout);
    void toggleBoardLayout(); // the layout button
    void updateLayoutToggle();
    // For this scene only, and without a word on the layout button.
    void FlipBoardHorizontal();
    void FlipBoardVertical();

    std::optional<engine::Vec3>
    point(std::string_view name) const override; // of a stack, "0" to "11", "bar" and "goal"
    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;

private:
    struct Move {
        int distance;
        unsigned dice; // a bit for each die that it uses
    };
    int length() const { return int(stacks.size()); }
    void computePossibleMoves(bool singleStepOnly);
    void select(CheckerStack& stack);
    void deselect();
    bool tapOther(CheckerStack& stack, int from);
    void setHighlightWithMoveCount(int toStack, int fromStack);
    void setHighlightWithMoveCountForGoal(int fromStack);
    void labelMove(CheckerStack& stack, const Move& move, int single) const;
    int singleMoveWithBoth(int from) const;

    Checker& dealChecker(Team team, CheckerStack& stack);
    template <class Rearrange> void flip(Rearrange rearrange);
    void exchangeStacks(int a, int b);
    static void exchange(const Ref<CheckerStack>& a, const Ref<CheckerStack>& b);
    engine::Routine measureCheckers();

    std::vector<Move> possibleMoveList;          // of the selected stack
    float stackSelectTime = 0;                   // 0 after a move
    bool isFlippedX = false, isFlippedY = false; // as it lies
    BoardLayout currentBoardLayout = BoardLayout::TopRight;
    int goalOpenState = -1; // what the goal shows: not known yet, closed, open
};
