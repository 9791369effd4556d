// A bar of the moves made, with a mark for each tier. Only in matches with counters.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "games/chess/pawnik/PawnikGameSession.hpp"
#include <array>

namespace Pawnik {

class MovesBarView : public engine::Component {
public:
    engine::Ref<engine::Image> moveBarFillParent, moveBarFill;
    std::array<engine::Ref<engine::Label>, 4> moveBarMedals;
    engine::Color expiredColor, activeColor, inactiveColor;
    std::vector<engine::Color> colorTiers;
    engine::Ref<engine::Label> labelTotalMoves, labelNextBonusThreshold;
    engine::Ref<engine::Graphic> separatorNextBonusThreshold;

    void showTotalMoves(const PawnikGameSession& session);
    void reset();

private:
    void setTierColor(engine::Color color);
};

} // namespace Pawnik
