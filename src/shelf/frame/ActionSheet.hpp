// A sheet of options that rises from below. Choosing or cancelling doesn't close it: its owner does.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include <string>
#include <vector>

namespace engine {
class CanvasGroup;
class SceneObject;
} // namespace engine

class IActionSheetDelegate {
public:
    virtual ~IActionSheetDelegate() = default;
    virtual void actionSheetSelected(int index) = 0;
    virtual void actionSheetCanceled() = 0;
};

class ActionSheet : public engine::Component {
public:
    engine::Ref<engine::Transform> dialogTransform;  // the part that moves
    engine::Ref<engine::SceneObject> buttonTemplate; // a button with a label
    engine::Ref<engine::SceneObject> header;
    float animSpeedIn = 0.6f, animSpeedOut = 0.3f;

    // One button an option, below the header, in place of the old ones.
    void setup(const std::vector<std::string>& options);
    void show(bool animated, IActionSheetDelegate* delIn);
    void hide(bool animated);
    void optionSelected(int index);
    void cancel();

protected:
    void created() override;

private:
    void addOption(const std::string& text, int index);
    engine::Routine rise();
    engine::Routine sink();
    void pose(engine::Vec3 place, float visible);
    void putAway();

    engine::Ref<IActionSheetDelegate> del;
    engine::Ref<engine::CanvasGroup> canvasGroup;
    engine::RoutineHandle motion;
    engine::Vec3 place{0}; // where it stands when it is up
    bool shown = false;
};
