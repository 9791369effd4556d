// The board under the fingers. A tap opens a tile, a held tile gets a flag, a tapped number opens what is left around
// it; while a finger rests beside the tiles, taps place flags. Each finger acts for itself. With a mouse a right click
// flags, and a click on the band below the board leaves flag mode on until the next one.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/base/Description.hpp"
#include "engine/ui/Pointer.hpp"
#include "games/sweeper/board/PlaceFlagView.hpp"
#include "games/sweeper/board/SweeperTileGrid.hpp"

class SweeperAudioModel;
class TimedGameController;
class TouchVisualizerView;

class SweeperGameGrid : public SweeperTileGrid,
                        public engine::PressHandler,
                        public engine::DragHandler,
                        public engine::NamesPoints {
public:
    using PointerEvent = engine::PointerEvent;
    using Color = engine::Color;

    static SweeperGameGrid* Instance() { return current->get(); }

    Ref<TimedGameController> gameController; // says whether the player may act
    Ref<SweeperAudioModel> audioModel;
    Ref<PlaceFlagView> placeFlagView;         // the ring around a held tile; each finger gets a copy
    Ref<ChordProgressView> chordProgressView; // optional: the same for a held number
    Ref<engine::Transform> ringParent;
    Ref<TouchVisualizerView> touchVisualizerView, touchVisualizerView2; // for flag mode, and for numbers
    Ref<engine::SceneObject> backgroundImage, backgroundImagePressed;   // the latter in flag mode
    Ref<engine::SceneObject> flagButtonDefaultGO, flagButtonPressedGO;
    Ref<engine::Label> pressAndHoldLabel; // optional: takes the other colour in flag mode
    Color pressAndHoldHighlightColor, chordColor = Colors::green();

    void pointerDown(const PointerEvent& eventData) override;
    void pointerUp(const PointerEvent& eventData) override;
    void dragged(const PointerEvent& eventData) override;
    void CancelInput(bool keepsFlagMode); // whatever is held comes to nothing; what a click has left on may stay

    bool isFlagPressed() const { return staysInFlagMode || flagButtonId; }

    std::optional<engine::Vec3> point(std::string_view name) const override; // "column,row", from the lower left
    void describe(engine::Description& values) const override;

protected:
    void created() override;

private:
    struct Press {
        int pointer;
        float tilePressedTime;
        Ref<SweeperTile> pressedTile;
        bool placesFlag;                 // it began in flag mode
        Ref<SweeperTile> chordTile = {}; // the same, if it is a number
        bool isDraggedOffChordTile = false;
        Ref<ChordProgressView> ring = {};
    };

    SweeperTile* GetTileAt(const PointerEvent& eventData) const;
    void pressTile(SweeperTile& tile, const PointerEvent& eventData);
    void logRank(const SweeperTile& tile) const;
    void releaseTile(const Press& press, bool isOver);
    void holdFlagMode(const PointerEvent& eventData);
    engine::Routine showHeldFlagMode(PointerEvent eventData);
    void letGoOfFlagMode(const PointerEvent& eventData);
    void showFlagMode();
    SweeperTile* tileUnderMouse(PointerEvent eventData) const;
    void showPresses();
    void ShowChordState(const SweeperTile& chordTile);
    void HideChordState();
    bool TryToChord(const SweeperTile& chordTile);
    int countFlags(GridPosition cell) const;
    std::vector<SweeperTile*> hiddenAround(GridPosition cell) const;
    void OnFlagPlacedSignal(const Ref<SweeperTile>& flagTile);
    ListenTo<FlagPlacedSignal, &SweeperGameGrid::OnFlagPlacedSignal> flagPlaced{this};

    static inline engine::Static<Ref<SweeperGameGrid>> current;
    std::vector<Press> presses;
    std::optional<int> flagButtonId; // the finger that holds flag mode
    bool staysInFlagMode = false;    // without one
    std::optional<Press> rightClick; // until the other button shows that flag mode is held
    Color pressAndHoldLabelColor;
    TemplatePool rings;
};
