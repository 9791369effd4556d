// The tutorial: animated pages, one after the other, that the player may also turn.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/base/Static.hpp"
#include "engine/scene/Component.hpp"
#include <vector>

namespace engine {
class Label;
class SceneObject;
} // namespace engine
class InstructionAnimView;

class PipeIntroController : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;

    static inline engine::Static<Ref<PipeIntroController>> instance; // the scene's
    // Set where players are sent here before their first match: it follows when they leave.
    static inline engine::Static<bool> forcedPlay{false};

    std::vector<Ref<InstructionAnimView>> pages;
    std::vector<Ref<engine::Label>> pageKeys; // of one parent
    Ref<engine::Label> homeLabel;             // of the button that ends the last page
    int startPage = 0;
    engine::Color transitionColor{0, 0, 0, 1}; // behind which the player leaves

    void prepareView();
    void viewHelp();
    void gotoStage(int stage); // nothing while the page shown may not be left yet
    void nextStage() { gotoStage(pageVisible + 1); }
    void prevStage() { gotoStage(pageVisible - 1); }
    void restart() { gotoStage(0); }
    void exitGame();

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void update() override;

private:
    void highlightKey(int key, bool animated); // -1: none, and no keys at all
    int pageVisible = -1;
    Ref<engine::SceneObject> pageKeyParent;
};
