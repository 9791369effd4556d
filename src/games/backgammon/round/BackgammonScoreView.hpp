// The panel above the board: how many moves the race has taken and what they still earn, and the hits and blocks in a
// row, with an icon for each.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "games/backgammon/round/BackgammonGameSession.hpp"
#include <array>

namespace engine {
class Graphic;
class Image;
class Label;
class Slider;
} // namespace engine

class BackgammonScoreView : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Color = engine::Color;
    using Team = Checker::Team;
    using Medals = std::array<Ref<engine::Label>, 5>; // one a tier, the best first

    Ref<engine::Slider> moveBarSlider; // drains with each move
    Ref<engine::Graphic> moveBarFill;
    Medals moveBarMedals;
    Color expiredColor, activeColor, inactiveColor; // of medals: missed, to be had now, to be had later
    std::vector<Color> colorTiers;                  // one more than there are tiers
    Ref<engine::Label> labelCapPlayer, labelBlocks, labelTotalMoves, labelNextBonusThreshold;
    Ref<engine::Graphic> separatorNextBonusThreshold;
    Ref<engine::Transform> parentCapPlayer, parentBlockPlayer; // the rows of icons
    TemplatePool::Template templatePlayer;                     // an icon
    float medalSize = 14;

    void reset();
    void showTotalMoves(const BackgammonGameSession& game);
    void showCap(Team team, int num); // hits in a row; the computer's end it
    void showBlock(int num);
    void clearCaps() { clear(caps, *labelCapPlayer); }
    void clearBlocks() { clear(blocks, *labelBlocks); }

    // The one to be had now is larger than the others; `later` is the colour of those after it.
    void colorMedals(const Medals& medals, int tier, Color later, float size) const;

protected:
    void created() override;

private:
    using Icons = std::vector<TemplatePool::Template>;
    void setBar(float value);
    void colorBar(Color color);
    void addIcon(Icons& row, const Ref<engine::Transform>& parent);
    static void arrange(const Icons& row);
    void clear(Icons& row, engine::Label& count);
    engine::Routine drop(TemplatePool::Template icon, float delay);

    TemplatePool templatePool;
    Icons caps, blocks;
    engine::RoutineHandle draining;
};

// Marks where checkers are brought home.
class BackgammonGoalView : public engine::Component {};
