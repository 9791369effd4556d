// What lives behind emblem, name and buttons of a home screen: pieces of the game in the air, its scene at the lower
// edge. Each picture is a row of content/homes.tsv, whose last cell tells how it moves.
#pragma once
#include "presentation/kit/ScreenKit.hpp"
#include <vector>

namespace engine {
class Scene;
}

struct HomeScenery {
    template <class T> using Ref = engine::Ref<T>;
    using SceneObject = engine::SceneObject;

    Ref<SceneObject> air;     // rays and what stands still around the title
    Ref<SceneObject> channel; // as large as the screen, for what drifts across it
    Ref<SceneObject> land;    // its origin is the middle of the lower edge
    struct Thing {
        std::string moves;
        Ref<SceneObject> object;
    };
    std::vector<Thing> things;                    // in drawing order; what moves together is one
    std::vector<Ref<SceneObject>> floatTemplates; // with `drifts`, for those that send more of them

    bool isEmpty() const { return things.empty(); }
    SceneObject* moving(std::string_view how) const;   // the first that moves so
    SceneObject* find(std::string_view picture) const; // the first of that name: "stone" for "pawnik/stone"
};

// By the title's word; nothing for a title without rows. With `drifts` its floating pieces cross the
// screen.
HomeScenery addHomeScenery(engine::Scene& scene, engine::SceneObject& backdrop, std::string_view title, bool drifts);

// Where a floating piece belongs on lower and taller screens: the upper ones stay clear of the buttons at the top, the
// others spread with the height.
engine::Vec2 fittedToHeight(engine::Vec2 place, float height);
