// A patience with one deck: seven columns, four foundations, three cards at a time from the hand. It gives no points.
#pragma once
#include "engine/base/Description.hpp"
#include "frame/round/PausableGameController.hpp"
#include "shelf/cards/PlayingCard.hpp"
#include "shelf/cards/SolitaireAudioModel.hpp"
#include "shelf/cards/SpiderGameTimerView.hpp"
#include <array>

class PatienceController : public PausableGameController, public ICardGameDelegate, public engine::NamesPoints {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Vec2 = engine::Vec2;

    Ref<CardStack> hand, waste;
    std::array<Ref<CardStack>, 4> foundations;
    std::array<Ref<CardStack>, 7> columns;
    Ref<CardStack> held;             // carries what the player drags, below a layer as large as the screen
    Ref<engine::SceneObject> shadow; // of what is held
    Ref<engine::Transform> flying;   // the layer for cards in the air
    float tableHeight = 427;         // from the columns' upper edge down
    Ref<SpiderGameTimerView> hud;
    Ref<SolitaireAudioModel> audioModel;
    Ref<ScoreSummaryView> summary; // never opened
    Ref<engine::Button> undoButton;
    Ref<engine::SceneObject> confetti;
    std::function<void(const PlayingCard&)> showLanding; // on a foundation
    std::function<void(const CardStack&)> showFinished;  // a whole foundation

    void drawCards(); // from the hand; if it is empty, the waste goes back into it
    void undo();

    bool pickupCard(PlayingCard& card, bool forced) override;
    void dragCard(PlayingCard& card) override;
    void dropCard(PlayingCard& card, bool onlyToParent) override;
    bool tapCard(PlayingCard& card) override;

    void confirmEndGame(int reasonCode) override; // deals anew
    void timeout() override;

    // "hand", "waste", "f0", "c3" the top card or the empty place; "c3:2" the third card of the fourth column.
    std::optional<engine::Vec3> point(std::string_view name) const override;
    void describe(engine::Description& values) const override;

protected:
    void started() override;
    void update() override;
    bool isInPlay() const override { return isPlaying; }
    bool mayMove() const override { return isPlaying; }
    const char* helpSeenKey() const override { return ""; }
    void controlTapped() override;

private:
    struct Move {
        Ref<CardStack> from, to;
        int count;
        bool turnsOver; // one by one, so that the top card comes to lie at the bottom
        bool bares;     // and turns up what lay below
    };
    struct Step {
        PlayingCard* card = nullptr;
        CardStack* to = nullptr;
    };

    std::vector<CardStack*> stacks() const;
    void makeCards();
    void measure();

    void endPlay();
    engine::Routine dealAnew(float delay);
    void gather();
    void deal();
    engine::Routine celebrate();

    void play(PlayingCard& card, CardStack& to, bool isThrown);
    void carry(PlayingCard& card, CardStack& to, bool isThrown);
    void turnOver(CardStack& from, CardStack& to, int count, bool faceUp);
    void tableChanged();
    void showUndo();
    int finishedStacks() const;                  // whose king has landed
    void countStacks(const CardStack* finished); // the one that has just become full
    engine::Routine landOnFoundation(Ref<PlayingCard> card, bool isThrown, bool isLast);

    void letGo();
    void takeHome(const std::vector<Ref<PlayingCard>>& run);
    bool mayLie(const PlayingCard& card, const CardStack& stack) const;
    CardStack* stackUnder(const PlayingCard& card, bool accepts) const;
    CardStack* bestPlaceFor(const PlayingCard& card) const;
    Step findStep() const;
    void showHint();
    void clearPlaceLight();

    CardDeck deck;
    std::vector<Move> moves;
    Ref<PlayingCard> heldCard;
    Ref<engine::SceneObject> placeLight; // a hint on an empty place
    engine::RoutineHandle lifting;
    float idleTime = 0;
    bool isPlaying = false;
};
