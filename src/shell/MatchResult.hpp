// The tournament platform's last word on a match: own score and rival's, side by side.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "presentation/sound/AudioModel.hpp"
#include "sdk/MatchDesk.hpp"

class MatchCountdown;

class MatchResult : public engine::Component {
public:
    struct Side {
        engine::Ref<engine::Label> label;
        int score = 0;
    };
    std::vector<Side> sides;
    std::vector<engine::Ref<engine::SceneObject>> afterCount; // trophy and lead
    engine::Ref<engine::SceneObject> confetti;
    engine::Ref<MatchCountdown> countdown;
    engine::Ref<AudioModel> audio;
    Sound tap, verdict, counting;

    void playAgain();
    void leave();

protected:
    void started() override;
    void update() override;

private:
    engine::Routine reveal();
};

namespace engine {
class Scene;
}
void buildMatchResult(engine::Scene& scene);
