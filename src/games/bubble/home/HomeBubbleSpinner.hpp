// Reveals the home screen: the wheel behind the emblem spins and grows, and the title slides in from above.
#pragma once
#include "frame/home/HomeAudioModel.hpp"
#include "presentation/motion/Anims.hpp"

class HomeBubbleSpinner : public engine::Component {
public:
    engine::Ref<HomeAudioModel> audioModel;
    engine::Ref<engine::Transform> wheel; // low screens have no room for it
    engine::Ref<engine::Transform> title;

protected:
    void created() override;
    void started() override;

private:
    void spin();
    void slide();
};
