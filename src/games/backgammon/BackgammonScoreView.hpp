// The panel above the board: how many moves the race has taken and what they still earn, and the hits and blocks in a
// row.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "games/backgammon/BackgammonGameSession.hpp"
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
    void showCap(Team team, int num);
    void showBlock(int num);
    void clearCaps() { clear(caps, labelCapPlayer); }
    void clearBlocks() { clear(blocks, labelBlocks); }

    // The one to be had now is larger.
    void colorMedal(engine::Label& medal, Color color, float size) const;

protected:
    void created() override;

private:
    using Icons = std::vector<TemplatePool::Template>;
    void setBar(float value);
    void addIcon(Icons& row, const Ref<engine::Transform>& parent);
    static void arrange(const Icons& row);
    void clear(Icons& row, const Ref<engine::Label>& label);
    engine::Routine drop(TemplatePool::Template icon, float delay);

    TemplatePool templatePool;
    Icons caps, blocks;
    engine::RoutineHandle draining;
};

// Marks where checkers are brought home.
class BackgammonGoalView : public engine::Component {};
