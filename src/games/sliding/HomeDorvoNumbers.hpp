// The number on a tile that drifts over the home screen: mostly small ones, now and then a great one.
#pragma once
#include "engine/draw/Graphics.hpp"

class HomeDorvoNumbers : public engine::Component {
public:
    bool useThreeStyle = true;
    int faceValue = 0;
    engine::Ref<engine::Label> faceLabel;
    engine::Ref<engine::Image> background;

    void setRandomValue();

protected:
    void created() override { setRandomValue(); }

private:
    void show(int value, engine::Color face, engine::Color number);
};
