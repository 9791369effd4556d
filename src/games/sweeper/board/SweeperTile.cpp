/*
 * Keeps the state of a tile and turns each change into what its images, labels and animator show.
 * A tap enters through DoAction, which opens the tile, flags it or takes the flag away, and the
 * round hears of it through global signals. The picture of the hidden surface is set apart from
 * that, through ShowAsTile and ShowAsSurface, because it depends on the neighbours as well. Tiles
 * come from a pool, so Reset has to undo whatever an earlier use left behind.
 */
#include "games/sweeper/board/SweeperTile.hpp"
#include "core/helpers/Colors.hpp"
#include "core/signals/GlobalContext.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Animator.hpp"
#include "presentation/motion/Anims.hpp"

using engine::Ref;

template <class Part> static void show(const Ref<Part>& part, bool isShown = true)
{
    part->object().setActive(isShown);
}

const engine::Sprite* TiledFillSpriteLibrary::find(Dictionary& dictionary, const std::vector<FillSprite>& sprites,
                                                   int flags)
{
    // Filled at the first lookup; sprites added to the list after that are not seen.
    if (dictionary.empty())
        for (const FillSprite& each : sprites) dictionary[each.SolidFlags] = each.Sprite;
    const auto found = dictionary.find(flags);
    return found == dictionary.end() ? nullptr : found->second;
}

const engine::Sprite* TiledFillSpriteLibrary::GetFillSprite(int neighborFlags) const
{
    // Tries the exact sides first, then the picture without sides. Corners have no such fallback,
    // as most flags rightly have none.
    for (const int flags : {neighborFlags, int(None)})
        if (const auto* sprite = find(SpritesDictionary, Sprites, flags)) return sprite;
    engine::Log::warning("Looked for a sprite with flags {} but couldn't find one", neighborFlags);
    return nullptr;
}

const engine::Sprite* TiledFillSpriteLibrary::GetCornerSprite(int cornerFlags) const
{
    return find(CornerSpritesDictionary, CornerSprites, cornerFlags);
}

// ---- SweeperTile

void SweeperTile::Reset()
{
    animator->reset();
    // Comes before SetState and SetPressed, which set the flag's alpha and the tile's tint anew.
    for (const auto& image : {tileImage, bombImage, flagImage}) image->color = {};
    Treatment = TileTreatmentEnum::Fill;
    isFlagMode = false;
    flagImage->transform().setLocalPosition({0, 0, 0}); // it may have been falling
    SetBombCount(0);
    SetState(TileStateEnum::Default);
    SetPressed(false); // last: a mine that was hit would keep its tint
}

void SweeperTile::InitalizeSprites(const TiledFillSpriteLibrary& library)
{
    using Library = TiledFillSpriteLibrary;
    edgeTileSprite = library.GetFillSprite(Library::AllSides);
    CornerTLImage->sprite = library.GetCornerSprite(Library::TopLeft);
    CornerTRImage->sprite = library.GetCornerSprite(Library::TopRight);
    CornerBLImage->sprite = library.GetCornerSprite(Library::BottomLeft);
    CornerBRImage->sprite = library.GetCornerSprite(Library::BottomRight);
}

void SweeperTile::SetBombCount(int count)
{
    bombCount = count;
    show(numberImage, false);
    numberLabel->text.clear();
    numberImage->sprite = nullptr;
    // A mine has a count above 8, for which the lists by count hold no entry.
    if (IsBomb()) return;
    numberImage->sprite = hintSprites.at(std::size_t(count));
    if (numberImage->sprite) return;
    numberLabel->text = std::to_string(count);
    numberLabel->color = hintColors.at(std::size_t(count));
}

void SweeperTile::SetState(TileStateEnum newState)
{
    state = newState;
    // An open number uncovers the ground, while an open mine keeps its tile, which carries the
    // tint.
    show(tileImage, !IsRevealed() || IsBomb());
    show(flagImage, IsFlagged() || (IsHidden() && isFlagMode));
    flagImage->color.a = IsFlagged() ? 1 : 0.2f;
    // removeFlag shrinks the flag to 0, so a flag shown later needs its size back.
    flagImage->transform().setLocalScale(1);
    if (IsRevealed()) return;
    show(bombImage, false);
    show(numberLabel, false);
}

void SweeperTile::ShowFlagMode(bool value)
{
    isFlagMode = value;
    // Sets the same state again just to refresh the flag. Other tiles only remember the mode, and
    // a flagged one shows the faint flag once its own is taken away.
    if (IsHidden()) SetState(state);
}

void SweeperTile::DoAction(bool placesFlag)
{
    // Asked first, so a tap takes a flag away whether or not flag mode is on. A tap on an open
    // tile does nothing.
    if (IsFlagged()) {
        start(removeFlag());
        GlobalContext::Invoke<FlagDismissedSignal>(engine::Ref(this));
    } else if (IsHidden() && placesFlag)
        SetFlagged(true);
    else if (IsHidden())
        Reveal(EnumRevealedBy::Player);
}

engine::Routine SweeperTile::removeFlag()
{
    state = TileStateEnum::Default; // at once; the flag takes a moment to go
    co_await Anims::scale(flagImage->transform(), 1, 0, 0.1f, 0, Anims::Modes::EaseIn);
    // Uses the state as it is after the wait: a tile opened during that tenth of a second stays
    // open.
    SetState(state);
}

void SweeperTile::SetFlagged(bool value)
{
    if (value == IsFlagged() || IsRevealed()) return;
    SetState(value ? TileStateEnum::Flagged : TileStateEnum::Default);
    if (!value) return;
    // Stops a removeFlag that is still running, which would go on to shrink the new flag.
    stopRoutines();
    SetPressed(false);
    animator->play("Flag");
    GlobalContext::Invoke<FlagPlacedSignal>(engine::Ref(this));
}

void SweeperTile::Reveal(EnumRevealedBy revealedBy)
{
    if (IsRevealed()) return;
    // Sent before the state changes, so listeners still find the tile flagged.
    if (IsFlagged()) GlobalContext::Invoke<FlagDismissedSignal>(engine::Ref(this));
    SetPressed(false);
    SetState(revealedBy == EnumRevealedBy::Bomb ? TileStateEnum::Bombed : TileStateEnum::Revealed);
    if (!IsBomb()) {
        showCount();
        // Only tiles without a mine report who opened them; a mine sends its own signal below,
        // whatever set it off.
        return GlobalContext::Invoke<TileRevealedSignal>(engine::Ref(this), revealedBy);
    }
    bombImage->sprite = hitBombSprite;
    show(bombImage);
    animator->play("Reveal");
    tileImage->color = bombTintColor;
    GlobalContext::Invoke<BombRevealedSignal>(engine::Ref(this));
}

void SweeperTile::showCount()
{
    if (!numberImage->sprite) return show(numberLabel);
    show(numberImage);
    start(Anims::scale(numberImage->transform(), 0.7f, 1, 0.12f, 0, Anims::Modes::EaseOut));
}

// Changes the look but not the state: a mine shown here still counts as hidden, on which
// SweeperTileGrid::RevealGameOver relies when it goes on to judge the mines. Flags on mines stay
// as they are.
void SweeperTile::RevealGameOver()
{
    if (IsFlagged() && !IsBomb()) {
        // This alpha is also how ShowAsTile recognises a wrong flag, so it has to be set before
        // that call.
        flagImage->color.a = 0.5f;
        ShowAsTile();
    } else if (IsHidden() && IsBomb()) {
        bombImage->sprite = bombSprite;
        show(bombImage);
        animator->play("Show");
    }
}

// ---- its look

void SweeperTile::SetPressed(bool value, bool lacksFlags)
{
    isPressed = value;
    const bool isHit = IsRevealed() && IsBomb();
    // Missing flags outweigh the tint of a mine that was hit, and that outweighs plain white.
    tileImage->color = lacksFlags ? Colors::grayLight() : isHit ? bombTintColor : Colors::white();
    show(chordLabel, lacksFlags);
    decalRoot->setAnchoredPosition({decalRoot->anchoredPosition().x, value ? -tileHeight : 0});
}

void SweeperTile::ShowAsTile()
{
    const bool isWrong = flagImage->color.a < 1; // the round is over
    // Being pressed comes first, then a flag that isn't marked as wrong; everything else gets the
    // picture with all sides.
    tileImage->sprite = isPressed ? pressedImage : IsFlagged() && !isWrong ? flaggedImage : edgeTileSprite;
    HideCorners();
}

void SweeperTile::ShowAsSurface(Sprite fill, int cornerFlags)
{
    // Without a picture for these sides the tile keeps the one it has.
    if (fill) tileImage->sprite = fill;
    ShowCorners(cornerFlags);
}

void SweeperTile::ShowCorners(int cornerFlags)
{
    using Library = TiledFillSpriteLibrary;
    show(CornerTLImage, cornerFlags & Library::TopLeft);
    show(CornerTRImage, cornerFlags & Library::TopRight);
    show(CornerBLImage, cornerFlags & Library::BottomLeft);
    show(CornerBRImage, cornerFlags & Library::BottomRight);
}

void SweeperTile::describe(engine::Description& values) const
{
    // In the order of TileStateEnum, whose value is the index.
    constexpr const char* names[] = {"hidden", "flagged", "open", "bombed"};
    values("state", names[int(state)]);
    values("isPressed", isPressed);
}

// ---- SweeperTileSpawner

void SweeperTileSpawner::created()
{
    if (*current) return engine::destroy(object());
    current = engine::Ref(this);
    pool = TemplatePool(poolTransform);
}

void SweeperTileSpawner::started()
{
    constexpr int tilesOfABoard = 96;
    if (instance() == this) pool.warmup(tileTemplate, tilesOfABoard);
}

SweeperTile& SweeperTileSpawner::SpawnTile()
{
    SweeperTile& tile = pool.getInstance(tileTemplate)->need<SweeperTile>();
    tile.Reset();
    return tile;
}
