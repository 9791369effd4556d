// What lives in the field below the bubbles: the line that none may cross, and the air.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Component.hpp"
#include <vector>

class BubbleGameGrid;

class BubbleFieldView : public engine::Component {
public:
    std::vector<engine::Ref<engine::Image>> limit; // pulses while bubbles are close to it
    std::vector<engine::Ref<engine::Image>> air;   // rises through the field
    engine::Ref<BubbleGameGrid> grid;

protected:
    void update() override;

private:
    void updateLimit() const;
    void updateAir() const;
};
