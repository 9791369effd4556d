// The training menu: levels open one after the other.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/scene/Component.hpp"
#include <vector>

namespace engine {
class Button;
class Image;
class Label;
class SceneObject;
} // namespace engine
class AlertDialog;

class PipeTrainingStatusRow : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;

    Ref<engine::Label> titleLabel, subtitleLabel;
    Ref<engine::SceneObject> imageDone, imageNotDone;
    Ref<engine::SceneObject> parentReady, parentNotReady; // of the second: to be played, or still locked
    Ref<engine::Button> primaryButton;

    void show(bool isDone, bool isReady, int bestScore);
};

class PipeTrainingController : public engine::Component {
public:
    std::vector<engine::Ref<PipeTrainingStatusRow>> rows;
    engine::Ref<engine::SceneObject> finalRow; // when all levels are done
    engine::Ref<AlertDialog> resetDialog;

    // The scene's controls.
    void loadTraining(int which);
    void askForReset();
    void keepTraining();
    void resetTraining();
    void playMultiplayer();
    void exit();

protected:
    void started() override;
    void update() override;

private:
    void prepareView();
};
