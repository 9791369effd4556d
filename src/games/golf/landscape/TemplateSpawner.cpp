/*
 * Walks along x in random steps and places a copy of a random template at each stop. It seeds the
 * numbers from the course first, so the order of the draws in the loop is part of the result: one
 * more or one moved changes what follows.
 */
#include "games/golf/landscape/TemplateSpawner.hpp"
#include "core/chance/MatchRandom.hpp"
#include "frame/session/GameSession.hpp"
#include "games/golf/course/GolfCourse.hpp"
#include "games/golf/landscape/RollingTerrainMesh.hpp"

namespace Random = MultiplayerModel::Random;
using engine::lerp;

void TemplateSpawner::spawnTemplates()
{
    if (const auto course = GameSession::ActiveGame<GolfCourse>()) Random::SetSeed(seedOf(course->clutterSeed));
    Vec3 at{startX, 0, 0};
    for (int i = 0; i < numSpawns; i++) {
        at.x += lerp(walkMin.x, walkMax.x, Random::SeededValue());
        at.y = lerp(walkMin.y, walkMax.y, Random::SeededValue());
        at.z = lerp(walkMin.z, walkMax.z, Random::SeededValue());
        Vec3 scale = lerp(scaleMin, scaleMax, Random::SeededValue());
        const int which = Random::SeededRange(0, int(templates.size()));
        engine::Transform& thing = engine::copy(*templates[std::size_t(which)], &transform()).transform();
        if (flipsEveryOther && i % 2) scale.x = -scale.x;
        thing.setLocalPosition(at);
        thing.setLocalScale(thing.localScale() * scale);
        if (!ground) continue;
        // The world x is known only once the local position is set. From here at.y counts as a
        // height above the ground's edge.
        const Vec3 spot = thing.position();
        thing.setPosition({spot.x, ground->edgeAt(spot.x) + at.y, spot.z});
    }
}
