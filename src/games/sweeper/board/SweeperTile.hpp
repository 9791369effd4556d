// One tile of the board: hidden, flagged or open. What it looks like follows from its state, from what presses it and
// from its neighbours; see SweeperTileGrid::UpdateTileTreatments.
#pragma once
#include "core/helpers/GridPosition.hpp"
#include "core/helpers/TemplatePool.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/sweeper/board/SweeperSignals.hpp"
#include <map>

namespace engine {
class Animator;
}

enum class TileStateEnum { Default, Flagged, Revealed, Bombed }; // Bombed: a mine has opened it
enum class TileTreatmentEnum { Edge, Fill };                     // a tile of its own, or a part of the hidden surface

// The pictures of the hidden surface, by the sides on which it ends.
class TiledFillSpriteLibrary {
public:
    enum SolidFlags {
        None = 0,
        TopLeft = 1,
        Top = 2,
        TopRight = 4,
        Left = 8,
        Middle = 16,
        Right = 32,
        BottomLeft = 64,
        Bottom = 128,
        BottomRight = 256,
        AllSides = Top | Left | Right | Bottom
    };
    struct FillSprite {
        const engine::Sprite* Sprite;
        int SolidFlags;
    };
    std::vector<FillSprite> Sprites, CornerSprites; // of two for the same flags the later one holds

    const engine::Sprite* GetFillSprite(int neighborFlags) const; // else the one without sides, else none and a warning
    const engine::Sprite* GetCornerSprite(int cornerFlags) const; // or none

private:
    using Dictionary = std::map<int, const engine::Sprite*>;
    static const engine::Sprite* find(Dictionary& dictionary, const std::vector<FillSprite>& sprites, int flags);
    mutable Dictionary SpritesDictionary, CornerSpritesDictionary; // filled when they are first asked
};

class SweeperTile : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Sprite = const engine::Sprite*;

    // What the scene wires.
    Ref<engine::Image> tileImage, numberImage, bombImage, flagImage;
    Ref<engine::Image> CornerTLImage, CornerTRImage, CornerBLImage, CornerBRImage;
    Ref<engine::Label> numberLabel, chordLabel; // the count where it has no picture; "?" while flags are missing
    Ref<engine::Animator> animator;             // plays "Flag", "Reveal", "Show" and "Explode"
    Ref<engine::RectTransform> decalRoot;       // lies on the tile and sinks with it
    Sprite pressedImage = nullptr, flaggedImage = nullptr, edgeTileSprite = nullptr;
    Sprite bombSprite = nullptr, hitBombSprite = nullptr; // found at the end, and stepped on
    std::vector<engine::Color> hintColors;                // by count, 0 to 8
    std::vector<Sprite> hintSprites;
    engine::Color bombTintColor;
    float tileHeight = 8; // by which it sinks

    int col = 0, row = 0;

    void Reset();
    void InitalizeSprites(const TiledFillSpriteLibrary& tileFillSprites);
    void SetBombCount(int count);
    GridPosition Cell() const { return {col, row}; }
    int BombCount() const { return bombCount; }
    bool IsBomb() const { return bombCount > 8; }

    TileStateEnum State() const { return state; }
    bool IsHidden() const { return state == TileStateEnum::Default; }
    bool IsFlagged() const { return state == TileStateEnum::Flagged; }
    bool IsRevealed() const { return !IsHidden() && !IsFlagged(); }
    bool IsPressed() const { return isPressed; }

    void DoAction(bool placesFlag); // a tap: opens a hidden tile or gives it a flag, and takes a flag away
    void Reveal(EnumRevealedBy revealedBy);
    void SetFlagged(bool value);   // a hidden tile, and back without a signal
    void ShowFlagMode(bool value); // a faint flag on hidden tiles
    void SetPressed(bool value, bool lacksFlags = false);
    void RevealGameOver();

    // How the hidden surface runs here.
    void ApplyEdgeTreatment() { Treatment = TileTreatmentEnum::Edge; }
    bool IsSolid() const { return !IsHidden() || isPressed || Treatment == TileTreatmentEnum::Edge; }
    void ShowAsTile(); // of its own
    void ShowAsSurface(Sprite fill, int cornerFlags);

    void describe(engine::Description& values) const override;

private:
    void SetState(TileStateEnum newState);
    void ShowCorners(int cornerFlags);
    void HideCorners() { ShowCorners(TiledFillSpriteLibrary::None); }
    void showCount();
    engine::Routine removeFlag();

    TileTreatmentEnum Treatment = TileTreatmentEnum::Fill;
    TileStateEnum state = TileStateEnum::Default;
    int bombCount = 0;
    bool isPressed = false, isFlagMode = false;
};

class SweeperTileSpawner : public engine::Component {
public:
    static SweeperTileSpawner* instance() { return current->get(); } // the first one; a second one removes itself

    engine::Ref<engine::SceneObject> tileTemplate;
    engine::Ref<engine::Transform> poolTransform;

    SweeperTile& SpawnTile(); // as new; goes back by being switched off

protected:
    void created() override;
    void started() override;

private:
    static inline engine::Static<engine::Ref<SweeperTileSpawner>> current;
    TemplatePool pool;
};
