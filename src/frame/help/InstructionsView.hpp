// The how-to-play panel: pages to swipe through, over the game or the home screen. Its object carries a canvas group
// and is inactive while the panel is closed.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "frame/help/InstructionPage.hpp"
#include "presentation/screens/PagedScrollView.hpp"

namespace engine {
class Camera;
}

class IInstructionViewDelegate {
public:
    virtual ~IInstructionViewDelegate() = default;
    virtual void instructionsDone() = 0; // the panel has closed
};

class InstructionsView : public engine::Component, public IPagedScrollDelegate {
public:
    engine::Ref<PagedScrollView> scrollView;
    std::vector<engine::Ref<InstructionPage>> pages;
    std::vector<engine::Ref<engine::SceneObject>> hideObjs; // of the screen behind, with canvas groups
    engine::Ref<FTUEAudioModel> audioModel;
    engine::Ref<engine::Camera> mainCam;
    bool adjustCameraLayerFilters = false; // mainCam draws only the UI layer meanwhile, and every layer afterwards
    bool leadsToRound = false;             // once closed; else a dialog or the home screen lies behind
    bool notesReading = false;             // wasRead() is true for good once the last page has been reached

    static bool wasRead(); // in this title, on whichever screen

    void showInstructions(IInstructionViewDelegate* del = nullptr);
    void hideInstructions();
    bool isVisible() const;
    bool isOnItsWayOut() const { return isClosing && isVisible(); }
    void pageUpdated(int page) override;

    // Both steps of hideInstructions(), for those who move the panel out of sight in a way of their own.
    bool beginToClose(); // no if it is closed, or closing already
    void close();

    void describe(engine::Description& values) const override;

private:
    void showWhatIsBehind();
    void noteReading(std::size_t page) const;

    engine::Ref<IInstructionViewDelegate> viewDelegate;
    bool isClosing = false;
};
