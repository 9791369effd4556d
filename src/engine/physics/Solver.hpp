// Behind Physics.hpp: keeps the shapes of all active colliders, and steps a Box2D world while there are bodies.
#pragma once
#include "engine/physics/Physics.hpp"
#include "engine/physics/Shapes.hpp"
#include <functional>

class b2World;
class b2Fixture;
struct b2Vec2;

namespace engine {

class Solver {
public:
    static Solver& get();

    void add(Collider& collider);
    void remove(Collider& collider);
    void add(Body& body);
    void remove(Body& body);

    void cast(Cast cast, std::uint32_t layers, const std::function<void(const CastHit&)>& see);
    // World units that stand for a metre; each scene sets its own. Collisions are exact to a hundredth of it, and
    // bodies of a tenth to ten times its size behave well. Powers of two cost no accuracy.
    void setMeter(float units);

private:
    using Solid = Collider::Solid;
    using Pose = Body::Pose;
    class Listener;
    struct Touch { // two colliders that touch, the lower id first
        std::uint64_t first, second;
        Touch(const Collider& a, const Collider& b) : first(std::min(a.id(), b.id())), second(std::max(a.id(), b.id()))
        {
        }
        auto operator<=>(const Touch&) const = default;
    };
    struct Stay { // a body's collider in a zone
        Ref<Collider> zone, guest;
        bool operator==(const Stay&) const = default;
    };

    Solver();
    ~Solver() = delete; // components may outlive any order of statics
    void frame();
    void advance();
    void open();
    void close();

    static Body* bodyOf(const Collider& collider);
    void reassign();
    void measure();
    void trace(Solid& solid);
    void attach(Solid& solid);
    void loosen(Vec2 low, Vec2 high);
    void join(Solid& solid);
    void build(Solid& solid);
    void drop(Solid& solid);

    static Pose poseOf(const Transform& transform);
    void follow(Body& body);
    void prepare(Body& body);
    void weigh(Body& body);
    void read(Body& body);
    void show(Body& body, float part);

    void note(Contact contact);
    void tellContacts();
    void tellZones();
    Outline& placed(const Solid& solid, Outline& into);

    float gap() const { return meter * 0.01f; }
    b2Vec2 inMeters(Vec2 units) const;
    Vec2 inUnits(b2Vec2 meters) const;

    float meter = 32;
    double due = 0;             // seconds that are not played yet
    std::vector<Solid*> solids; // in the order in which they came
    std::vector<Body*> bodies;
    std::unique_ptr<b2World> world;
    std::unique_ptr<Listener> listener;
    b2Body* ground = nullptr; // holds all that stands still
    std::vector<Touch> touching, touchingNow;
    std::vector<Contact> begun, news;
    std::vector<Stay> stays, staysNow;
    Outline zoneOutline, guestOutline;
};

} // namespace engine
