// What tracks, shots and the cannon tell and ask the round controller.
#pragma once
#include "engine/base/Object.hpp"
#include "engine/base/Static.hpp"
#include "games/marble/board/MarbleColor.hpp"

class MarbleBlock;
class MarbleElement;
class MovePath;
class PathElement;

// Blocks and the debug view call through instance() without testing the result, so an
// implementation must be registered in latest before a marble lands in a block or a block is
// packed up to the end of its track.
class IMarbleGameDelegate {
public:
    virtual ~IMarbleGameDelegate() = default;
    static IMarbleGameDelegate* instance() { return latest->get(); }

    virtual bool AddElementToPath(MarbleBlock& block, float pathPosition, MarbleElement& marble) = 0; // false: no room
    // Called from the middle of a block's loop over its elements, when the marble already holds
    // its spacer's slot but hasn't been packed yet.
    virtual void OnMarbleInserted(MarbleBlock& block, MarbleElement& marble) = 0;
    virtual void OnMarbleMissed() = 0;
    virtual void OnMagnetizeBlocks(MarbleBlock& rear, MarbleBlock& front) = 0; // their ends have one colour
    virtual void OnBlocksMerged(MarbleBlock& result, const MarbleBlock& merged) = 0;
    virtual void OnElementReachedEndOfPath(PathElement& element) = 0;
    virtual const ColorSets& GetColorSetInfo() = 0;
    virtual const std::vector<engine::Ref<MovePath>>& tracks() const = 0;

protected:
    static inline engine::Static<engine::Ref<IMarbleGameDelegate>> latest;
};
