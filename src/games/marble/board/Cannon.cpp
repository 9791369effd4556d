/*
 * Keeps two marbles, the active one to shoot and the next one in its slot, and picks their
 * colours. LoadMarbles() fills both; TryShootMarble() sends off the active one and starts the
 * reload, which moves the next one up and draws another from the hopper. Until that ends
 * activeMarble is empty, and shots and swaps are refused. Colours come from the hopper queue, but
 * pickColor() may replace them by what the tracks hold.
 */
#include "games/marble/board/Cannon.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Description.hpp"
#include "games/marble/board/IMarbleGameDelegate.hpp"
#include "games/marble/board/MarbleAudioModel.hpp"
#include "games/marble/board/MarbleElement.hpp"
#include "games/marble/board/MarbleSpawner.hpp"
#include "games/marble/board/ShootBehavior.hpp"
#include "presentation/motion/Anims.hpp"

using namespace engine;

namespace {

// One draw of the match's chance.
MarbleColor oneOf(const std::vector<MarbleColor>& colors)
{
    // A draw of exactly 1 would give an index one past the end, so it is held to the last entry.
    // The list must not be empty; the callers check that.
    const std::size_t index = std::size_t(MultiplayerModel::Random::Value() * float(colors.size()));
    return colors[std::min(index, colors.size() - 1)];
}

} // namespace

void Cannon::recycleMarbles()
{
    for (auto* marble : {&activeMarble, &nextMarble}) {
        if (*marble) (*marble)->Recycle();
        *marble = nullptr;
    }
}

void Cannon::Reset()
{
    // Routines stop first, or a running reload could still end and load a marble after the reset.
    // Reset leaves both places empty until LoadMarbles().
    stopRoutines();
    recycleMarbles();
    MarbleSpawner::instance()->populateHopper(*this);
    transform().setLocalAngles(Vec3(0));
}

void Cannon::LoadMarbles()
{
    recycleMarbles();
    activeMarble = GetNextMarbleInHopper({});
    activeMarble->transform().setLocalPosition(transform().localPosition());
    putNext(GetNextMarbleInHopper(activeMarble->namedColor()));
}

Vec3 Cannon::slotPlace() const { return transform().parent()->toLocal(nextMarbleSlot->position()); }

void Cannon::putNext(MarbleElement& marble)
{
    nextMarble = marble;
    marble.transform().setLocalPosition(slotPlace());
    marble.transform().setLocalScale(nextMarbleScale);
    marble.trigger("inHopperTrigger");
}

bool Cannon::TryShootMarble(Vec3 target, float reloadTime)
{
    constexpr float recoil = 8, recoilTime = 0.14f, nowhere = 1;
    const Vec3 way = target - transform().localPosition();
    // A target less than 1 from the cannon gives no usable direction, so such a tap is refused as
    // well.
    if (!activeMarble || length(way) < nowhere) return false;
    activeMarble->shootBehavior->ShootAt(target, shotSpeed);
    // The cannon points up at angle 0, hence the 90 taken off: a target straight above gives 0,
    // one to the right -90.
    transform().setLocalAngles({0, 0, degrees(std::atan2(way.y, way.x)) - 90});
    start(Anims::localMove(face, {0, -recoil, 0}, Vec3(0), recoilTime, 0, Anims::Modes::EaseOut));
    // The slot's place is read again after the turn. LoadNextMarble() starts its move from this
    // position, so the order matters.
    nextMarble->transform().setLocalPosition(slotPlace());
    // The shot's colour is read here, before activeMarble is cleared. An active marble implies a
    // next one, which the reload uses unchecked.
    LoadNextMarble(reloadTime, activeMarble->namedColor());
    activeMarble = nullptr;
    audioModel->Play(audioModel->checkMoved);
    return true;
}

void Cannon::LoadNextMarble(float shotDelay, const NamedColor& currentColor)
{
    Transform& next = nextMarble->transform();
    nextMarble->trigger("resetTrigger");
    start(Anims::scale(next, nextMarbleScale, 1, shotDelay, 0, Anims::Modes::Exp));
    start(Anims::localMove(next, next.localPosition(), transform().localPosition(), shotDelay, 0, Anims::Modes::Linear,
                           [self = Ref(this), currentColor] {
                               // The next marble moves up before putNext() overwrites nextMarble.
                               // The new one is picked against the colour just shot, not that of
                               // the marble now active.
                               self->activeMarble = self->nextMarble;
                               self->putNext(self->GetNextMarbleInHopper(currentColor));
                           }));
}

void Cannon::SwapMarbles()
{
    constexpr float time = 0.16f, small = 0.3f;
    if (!activeMarble || !nextMarble) return;
    // Only the colours change places, so each marble keeps its position and scale. This copy holds
    // the first colour while it is overwritten.
    const NamedColor active = activeMarble->namedColor();
    activeMarble->setNamedColor(nextMarble->namedColor());
    nextMarble->setNamedColor(active);
    for (const auto& marble : {activeMarble, nextMarble})
        start(Anims::interp(time, 0, Anims::Modes::Linear, [body = marble->body](float p) {
            // The body goes from 1 down to 0.7 halfway and back to 1, leaving the marble's own
            // nextMarbleScale alone.
            body->transform().setLocalScale(1 - small * std::sin(pi * p));
        }));
    audioModel->Play(audioModel->swapMarbles);
}

// ---- colours

MarbleElement& Cannon::GetNextMarbleInHopper(const std::optional<NamedColor>& currentColor)
{
    if (hopperColorQueue.empty()) MarbleSpawner::instance()->populateHopper(*this);
    const NamedColor color = hopperColorQueue.front();
    // The hopper's colour is used up even if pickColor() then takes another.
    hopperColorQueue.pop_front();
    MarbleElement& marble = MarbleSpawner::instance()->SpawnMarble(nullptr);
    marble.setNamedColor(pickColor(color, currentColor));
    return marble;
}

// The hopper's, if it helps: if the tracks hold a pair of it and one more run. Else another that does, else one that at
// least differs from the last shot.
NamedColor Cannon::pickColor(const NamedColor& fromHopper, const std::optional<NamedColor>& currentColor) const
{
    std::vector<MarbleColor> useful, others;
    for (const auto& [color, numSets, maxSetLength] : IMarbleGameDelegate::instance()->GetColorSetInfo()) {
        // Red with 3 runs, the longest of 2, is useful; blue with a single run of 3 is not, nor
        // green with 4 runs of 1. If the hopper offers green, red comes instead.
        if (maxSetLength >= 2 && numSets > 1) useful.push_back(color);
        if (currentColor && color != currentColor->name) others.push_back(color);
    }
    const MarbleSpawner& spawner = *MarbleSpawner::instance();
    if (!useful.empty()) {
        const bool isUseful = std::ranges::find(useful, fromHopper.name) != useful.end();
        return isUseful ? fromHopper : spawner.GetNamedColor(oneOf(useful));
    }
    if (!currentColor) return fromHopper;
    // Without a useful colour the hopper's is passed over too, and the last shot's returns only if
    // the tracks hold no other.
    return others.empty() ? *currentColor : spawner.GetNamedColor(oneOf(others));
}

void Cannon::OverrideColor(const std::vector<MarbleColor>& validColors)
{
    if (validColors.empty()) return;
    const MarbleSpawner& spawner = *MarbleSpawner::instance();
    // The active marble keeps a colour that is still valid, while the next one is drawn anew each
    // time.
    if (activeMarble && std::ranges::find(validColors, activeMarble->namedColor().name) == validColors.end())
        activeMarble->setNamedColor(spawner.GetNamedColor(oneOf(validColors)));
    if (nextMarble) nextMarble->setNamedColor(spawner.GetNamedColor(oneOf(validColors)));
}

void Cannon::describe(Description& values) const
{
    const auto name = [](const Ref<MarbleElement>& marble) {
        return std::string(marble ? marbleColorNames[std::size_t(marble->namedColor().name)] : "none");
    };
    values("active", name(activeMarble));
    values("next", name(nextMarble));
}
