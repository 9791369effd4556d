// The tournament platform's last word on a match: own score and rival's, side by side.
#pragma once
#include "engine/ui/Widgets.hpp"
#include "presentation/sound/AudioModel.hpp"
#include "sdk/MatchDesk.hpp"

class MatchCountdown;
class NextPlayer;

class MatchResult : public engine::Component {
public:
    struct Side {
        engine::Ref<engine::Label> label;
        int score = 0;
    };
    std::vector<Side> sides;
    std::vector<engine::Ref<engine::SceneObject>> afterCount; // trophy, lead and buttons
    engine::Ref<engine::Button> newMatch;                     // answers when it has been seen for a moment
    std::vector<engine::Ref<engine::Button>> late;            // these a moment later
    engine::Ref<engine::Label> heading, code;
    engine::Ref<engine::Image> codeIcon; // to the left of its words
    std::string title;                   // for the heading, when all is counted
    engine::Ref<engine::SceneObject> confetti;
    engine::Ref<MatchCountdown> countdown;
    engine::Ref<NextPlayer> nextPlayer;
    engine::Ref<AudioModel> audio;
    Sound tap, verdict, counting;

    void passSeat();
    void playNew();
    void copyCode();
    void showCode(std::string words);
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
