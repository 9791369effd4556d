// What the tiles tell the round, and the round its HUD.
#pragma once
#include "core/signals/SignalContextCommon.hpp"

class SweeperTile;

enum class EnumRevealedBy { Player, Game, Bomb, Chord }; // Game: it opened by itself, around an empty cell

struct TileRevealedSignal : Signal<engine::Ref<SweeperTile>, EnumRevealedBy> {}; // never a mine
struct BombRevealedSignal : Signal<engine::Ref<SweeperTile>> {};
struct FlagPlacedSignal : Signal<engine::Ref<SweeperTile>> {};
struct FlagDismissedSignal : Signal<engine::Ref<SweeperTile>> {}; // tapped away, or about to be opened
struct UpdateStrikeCountSignal : Signal<int> {};
struct UpdateBombsRemaingSignal : Signal<int> {}; // mines without a flag; below 0 if there are too many flags

class SweeperSignalContext : public SignalContextCommon {
public:
    void OnRegister() override
    {
        SignalContextCommon::OnRegister();
        RegisterSignal<TileRevealedSignal>();
        RegisterSignal<BombRevealedSignal>();
        RegisterSignal<FlagPlacedSignal>();
        RegisterSignal<FlagDismissedSignal>();
        RegisterSignal<UpdateStrikeCountSignal>();
        RegisterSignal<UpdateBombsRemaingSignal>();
    }
};
