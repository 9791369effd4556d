// The cart below the board, with three pieces. It comes back full when all of them are used.
#pragma once
#include "engine/base/Description.hpp"
#include "games/oddwick/board/OddwickTile.hpp"
#include <set>

class OddwickHopper : public engine::Component, public engine::NamesPoints {
public:
    static constexpr std::size_t slots = 3;

    std::array<engine::Ref<engine::Transform>, slots> parents;
    engine::Ref<engine::CanvasGroup> pointer; // marks the piece that a tap on the board puts down
    engine::Ref<engine::Image> pointerImg;
    engine::Ref<OddwickGameGrid> grid;
    engine::Ref<IOddwickGameDelegate> gameDelegate;

    void reset();
    // Refills an empty cart, and says whether it did; in any case the key learns what homes are in play. The first cart
    // of a round has a home in its first slot, if it can.
    bool loadTiles(bool firstDraw);

    OddwickTile* getTile(std::size_t slot) const { return tiles[slot].get(); }
    OddwickTile* getActiveTile() const { return tiles[activeTileIndex].get(); }
    void setActiveTile(const OddwickTile& tile);
    void tileRemoved(const OddwickTile& tile); // it goes to the board

    // For undo.
    struct Memory {
        std::array<OddwickTile::Memory, slots> tiles;
        std::size_t activeTileIndex = 0;
    };
    Memory memory() const;
    void restore(const Memory& memory); // after the board

    void showHint(); // once a round for each kind of piece
    void hideHint(bool animated);

    std::optional<engine::Vec3> point(std::string_view name) const override; // "0", "1", "2"
    void describe(engine::Description& values) const override;

protected:
    void update() override;

private:
    bool isEmpty() const;
    std::size_t slotOf(const OddwickTile& tile) const;
    void activate(std::size_t slot);

    std::array<engine::Ref<OddwickTile>, slots> tiles;
    std::size_t activeTileIndex = 0;
    int refills = 0;
    float pointerMoveTime = 0;
    bool hintActive = false;
    std::set<const OddwickTileModel*> hintTypeSeen;
};
