// The cart below the board, with three pieces. It comes back full when all of them are used.
#pragma once
#include "engine/base/Description.hpp"
#include "games/oddwick/board/OddwickTile.hpp"
#include <map>

class OddwickHopper : public engine::Component, public engine::NamesPoints {
public:
    using Vec3 = engine::Vec3;
    static constexpr std::size_t slots = 3;
    static inline engine::Static<engine::Ref<OddwickHopper>> instance; // of the running scene

    std::array<engine::Ref<engine::Transform>, slots> parents;
    engine::Ref<engine::CanvasGroup> pointer; // marks the piece that a tap on the board puts down
    engine::Ref<engine::Image> pointerImg;
    engine::Color pointerColor;
    float pointerColorTime = 1, pointerScaleMax = 1, pointerScaleTime = 1; // after it has moved
    Anims::Modes pointerColorMode = Anims::Modes::EaseIn, pointerScaleMode = Anims::Modes::EaseIn;
    float targetFadeSpeed = 3; // of the mark, alpha a second
    Vec3 tileSpawnMoveDist{0}; // from where new pieces come
    float tileSpawnFadeTime = 0.25f, tileSpawnMoveTime = 0.5f;
    Anims::Modes tileSpawnMoveMode = Anims::Modes::EaseOut;
    engine::Curve pointerScaleCurve, tileSpawnMoveCurve; // for modes of their own

    void setup(IOddwickGameDelegate& delegate, engine::Vec2 newCellSize);
    void updateCellSize(); // takes a random piece, to measure it
    void reset();
    // Refills an empty cart, and says whether it did; in any case the key learns what homes are in play. The first cart
    // of a round has a home in its first slot, if it can.
    bool loadTiles(bool firstDraw);

    OddwickTile* getTile(std::size_t slot) const { return tiles[slot].get(); }
    OddwickTile* getActiveTile() const { return tiles[activeTileIndex].get(); }
    void setActiveTile(const OddwickTile& tile);
    void popActiveTile();                      // it lies on the board now
    void tileRemoved(const OddwickTile& tile); // so does any other

    void trackUndoState();
    void undo(); // after the board

    bool isHintActive() const { return hintActive; }
    void showHint(); // once a round for each kind of piece
    void hideHint(bool animated);

    std::optional<engine::Vec3> point(std::string_view name) const override; // "0", "1", "2"
    void describe(engine::Description& values) const override;

protected:
    void created() override { instance = engine::Ref(this); }
    void update() override;

private:
    struct Memory {
        std::array<OddwickTile::Memory, slots> tiles;
        std::size_t activeTileIndex = 0;
    };
    bool isEmpty() const;
    void setPointerPos();
    void updateActiveTileIndex();

    std::array<engine::Ref<OddwickTile>, slots> tiles;
    std::size_t activeTileIndex = 0;
    Memory last, last2;
    engine::Vec2 cellSize{0};
    Vec3 targetScale{1};
    int refills = 0;
    float pointerMoveTime = 0;
    bool hintActive = false;
    std::map<const OddwickTileModel*, int> hintTypeSeen;
    engine::Ref<IOddwickGameDelegate> gameDelegate;
};
