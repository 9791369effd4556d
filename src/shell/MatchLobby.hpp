// The tournament platform's lobby: who plays, for what, how long and on which boards. It shows what the desk has, also
// when a play script sets it, and every tap writes into the desk.
#pragma once
#include "engine/ui/Widgets.hpp"
#include "presentation/sound/AudioModel.hpp"
#include "sdk/MatchDesk.hpp"

class MatchCountdown;
struct Look;

class MatchLobby : public engine::Component {
public:
    struct Row { // the options of a rule
        engine::Ref<engine::RectTransform> chip;
        std::vector<engine::Ref<engine::Label>> options;
        std::optional<std::string> shown;
    };
    const Look* look = nullptr;
    engine::Ref<engine::TextField> name, code;
    engine::Ref<engine::Label> initial, hint;
    engine::Ref<engine::RectTransform> frame, tick; // of the chosen card
    engine::Ref<engine::RectTransform> purse;
    static constexpr float cardHeight = 46;
    std::vector<float> cards; // where they stand
    std::vector<Row> rows;    // as the desk's choices
    engine::Ref<MatchCountdown> countdown;
    engine::Ref<AudioModel> audio;
    Sound tap;

    void chooseEntry(std::size_t entry);
    void chooseOption(std::size_t row, std::size_t option);
    void newCode();
    void copyCode();
    void play();
    void leave();
    void describe(engine::Description& values) const override;

protected:
    void started() override;
    void update() override;

private:
    void tapped();
    engine::Routine wakeUp();
    engine::Routine shakePurse();
    void showAll();
    void showEntry();
    void showRow(Row& row, const sdk::MatchDesk::Choice& choice);
    void slide(engine::RectTransform& what, float to, float hop);
    void editName(const std::string& text);
    void editCode(const std::string& text);
    void endTyping();
    void takeCode();
    void showName();

    std::optional<sdk::MatchDesk::Entry> shownEntry;
    std::string shownCode, typedCode;
    bool isTypingCode = false, isShown = false;
    bool isAwake = false; // who tapped twice to come here has chosen nothing yet
};

namespace engine {
class Scene;
}
void buildMatchLobby(engine::Scene& scene);
