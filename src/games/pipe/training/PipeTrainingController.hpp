// The training menu: levels open one after the other.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/scene/Component.hpp"
#include <vector>

namespace engine {
class Button;
class CanvasGroup;
class Image;
class Label;
class SceneObject;
} // namespace engine
class AlertDialog;

class PipeTrainingStatusRow : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;

    Ref<engine::Label> titleLabel, subtitleLabel;
    Ref<engine::SceneObject> imageNotDone, imageDone;
    Ref<engine::CanvasGroup> canvasGroup;                 // all of it
    Ref<engine::SceneObject> parentReady, parentNotReady; // to be played, or locked or done
    engine::Color colorReady, colorNotReady;
    std::vector<Ref<engine::Image>> colorImages; // in one of these colours
    Ref<engine::Button> primaryButton;
    bool isReady = false, isDone = false;

    void setup(bool done);
    void setup(const std::string& title, const std::string& subtitle, bool done); // for a row that only shows
    void setReady(bool ready, bool animated);
    void setColor(engine::Color color);

private:
    void showDone(bool done);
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
