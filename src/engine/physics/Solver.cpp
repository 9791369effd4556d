/*
 * Steps a Box2D world at a fixed rate, and answers casts and trigger zones from outlines of its
 * own. Every frame plays the whole steps that are due, then shows each body blended between its
 * last two steps. A step measures changed shapes, takes over what others did to the bodies,
 * rebuilds fixtures, weighs, lets Box2D run, reads the result back and last calls the handlers.
 * Transforms are in world units and degrees, Box2D in metres and radians. Casts need no world:
 * they measure and then meet the outlines directly.
 */
#include "engine/physics/Solver.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include <algorithm>
#include <box2d/box2d.h>
#include <glm/common.hpp>

namespace engine {

// What the solver knows of an active collider.
struct Collider::Solid {
    struct Look { // whatever changes the shape; compared at each step and cast
        unsigned revision = 0;
        Vec2 dimensions{0}, offset{0};
        float friction = 0, bounciness = 0;
        int layer = 0;
        bool isTrigger = false;
        bool operator==(const Look&) const = default;
    };

    Collider* collider = nullptr;
    Body* body = nullptr; // none: it stands still
    Look look;
    Outline outline;  // in the world; one point for a circle
    Outline attached; // the same as its body sees it
    float radius = 0; // 0 unless it is a circle
    // Made by join. Stays empty for a circle, which casts meet by its center and radius.
    std::vector<Edge> edges;
    // The box around the shape in the world, radius included. An empty outline leaves low above
    // high, so that it reaches nothing.
    Vec2 low{0}, high{0};
    // Whether the edges fit the surfaces around, and whether the fixtures fit the shape. Clearing
    // one is how a change asks for that work.
    bool isJoined = false, isBuilt = false;
    std::vector<b2Fixture*> fixtures;

    // Depends on the body and the look: ask before changing either, and again afterwards.
    bool isSurface() const { return !body && radius == 0 && !look.isTrigger; }
    // True if the boxes are at most `gap` apart on both axes. With a gap of 0.32, a box that ends
    // at x = 10 reaches one that starts at 10.3.
    bool reaches(Vec2 otherLow, Vec2 otherHigh, float gap) const
    {
        return low.x - gap <= otherHigh.x && low.y - gap <= otherHigh.y && otherLow.x - gap <= high.x &&
               otherLow.y - gap <= high.y;
    }
};

namespace {

// Counterclockwise, in degrees: (1, 0) turned by 90 gives (0, 1). Angle 0 returns the vector
// untouched, free of rounding.
Vec2 turned(Vec2 v, float angle)
{
    if (angle == 0) return v;
    float c = std::cos(radians(angle)), s = std::sin(radians(angle));
    return {v.x * c - v.y * s, v.x * s + v.y * c};
}

// The pointer is the one that build put into the fixture's definition.
Collider* colliderOf(b2Fixture* fixture) { return reinterpret_cast<Collider*>(fixture->GetUserData().pointer); }

template <class Handler, class Tell> void tellAll(const SceneObject& object, const Tell& tell)
{
    // By index, with the size asked anew each time: a handler may add or remove parts, which would
    // break an iterator.
    for (std::size_t i = 0; i < object.parts().size(); i++) {
        Component& component = *object.parts()[i];
        auto* handler = component.isActiveAndEnabled() ? dynamic_cast<Handler*>(&component) : nullptr;
        if (handler) Log::attempt([&] { tell(*handler); });
    }
}

} // namespace

// Box2D calls this in the middle of a step, while its world is locked. So contacts are just noted
// here, and tellContacts calls the handlers after the step.
class Solver::Listener : public b2ContactListener {
public:
    explicit Listener(Solver& solver) : solver(solver) {}
    void BeginContact(b2Contact* contact) override
    {
        b2Fixture &a = *contact->GetFixtureA(), &b = *contact->GetFixtureB();
        b2WorldManifold manifold;
        contact->GetWorldManifold(&manifold);
        Contact fresh{.own = colliderOf(&a), .other = colliderOf(&b)};
        fresh.normal = -Vec2(manifold.normal.x, manifold.normal.y); // Box2D's points from the first to the second
        // The first as seen from the second, before the collision is solved. These are the speeds
        // of the centers of mass; spin is left out.
        fresh.velocity = solver.inUnits(a.GetBody()->GetLinearVelocity() - b.GetBody()->GetLinearVelocity());
        fresh.spotCount = std::size_t(contact->GetManifold()->pointCount);
        for (std::size_t i = 0; i < fresh.spotCount; i++) fresh.spots[i] = solver.inUnits(manifold.points[i]);
        solver.note(std::move(fresh));
    }

private:
    Solver& solver;
};

Solver& Solver::get()
{
    static Solver& solver = *new Solver;
    return solver;
}

Solver::Solver()
{
    AtPhase(Phase::Physics, [] { get().frame(); });
    AtPhase(Phase::SceneBegin, [] { get().setMeter(sceneMeter()); });
    // The solver is made when it is first asked for, which may be after the scene has begun.
    setMeter(sceneMeter());
    AtReset([] { get().close(), get().meter = 32; });
}

// At 32 units to the metre, 64 units are 2 metres.
b2Vec2 Solver::inMeters(Vec2 units) const { return {units.x / meter, units.y / meter}; }
Vec2 Solver::inUnits(b2Vec2 meters) const { return {meters.x * meter, meters.y * meter}; }

// ---- who takes part

void Solver::add(Collider& collider)
{
    auto& solid = *collider.solid;
    // Stays with the collider when it is removed, and is used again when it comes back.
    if (!solid) solid = std::make_shared<Solid>();
    solid->collider = &collider;
    // Forgetting the look makes the next measure trace the shape anew.
    solid->look = {};
    solid->body = bodyOf(collider);
    solids.push_back(solid.get());
}
void Solver::remove(Collider& collider)
{
    Solid& solid = **collider.solid;
    drop(solid);
    std::erase(solids, &solid);
    // After the erase, so that what is left of the list joins without it: edges that it covered
    // come back.
    if (solid.isSurface()) loosen(solid.low, solid.high);
}
void Solver::add(Body& body)
{
    bodies.push_back(&body);
    Body::Motion& motion = *body.motion;
    const Transform& transform = body.transform();
    // All poses start equal, so the first blend doesn't slide in from somewhere else.
    motion.before = motion.now = motion.given = motion.shown = poseOf(transform);
    motion.shownInParent = {Vec2(transform.localPosition()), transform.localAngles().z};
    motion.shownRevision = transform.revision();
    motion.isPushed = true;
    // Colliders on or below the body's object may have belonged to the ground or to a body further
    // up.
    reassign();
}
void Solver::remove(Body& body)
{
    std::erase(bodies, &body);
    // Must come before DestroyBody: that frees the body's fixtures, and reassign still takes them
    // off one by one.
    reassign();
    Body::Motion& motion = *body.motion;
    if (motion.solid) world->DestroyBody(motion.solid);
    motion = {};
}

// The nearest body on the collider's object or above it. An OutlineCollider gets none and always
// stands still.
Body* Solver::bodyOf(const Collider& collider)
{
    const auto& bodies = get().bodies;
    if (bodies.empty() || dynamic_cast<const OutlineCollider*>(&collider)) return nullptr;
    for (const SceneObject* at = &collider.object(); at; at = at->parent())
        for (Body* body : bodies)
            if (&body->object() == at) return body;
    return nullptr;
}
void Solver::reassign()
{
    for (Solid* solid : solids) {
        Body* body = bodyOf(*solid->collider);
        if (body == solid->body) continue;
        // While solid->body is still the old one: drop makes that body weigh itself anew.
        drop(*solid);
        // Also asked before the body changes. A surface that now moves with a body gives its
        // neighbours their hidden edges back.
        if (solid->isSurface()) loosen(solid->low, solid->high);
        solid->body = body;
        solid->look = {};
    }
}

// ---- time

void Solver::frame()
{
    if (bodies.empty()) return close(); // each first body finds a fresh world: equal shots end equally
    constexpr double step = Physics::step;
    // With a step of 0.02 and nothing left over, a delta of 0.05 plays two steps and keeps 0.01:
    // bodies are then shown half way between the last two. Handlers may remove the last body,
    // hence the second condition.
    for (due += Time::delta(); due >= step && !bodies.empty(); due -= step) advance();
    for (Body* body : bodies) {
        follow(*body); // handlers may have moved it
        show(*body, float(due / step));
    }
}

// The order counts: prepare creates the Box2D bodies that build hangs fixtures on, and weigh needs
// those fixtures for their area. read comes before the handlers, so that they find the state after
// the step.
void Solver::advance()
{
    open();
    measure();
    for (Body* body : bodies) prepare(*body);
    for (Solid* solid : solids)
        if (!solid->isBuilt) build(*solid);
    for (Body* body : bodies) weigh(*body);
    // 8 rounds for velocities and 3 for positions.
    world->Step(Physics::step, 8, 3);
    for (Body* body : bodies) read(*body);
    tellContacts();
    tellZones();
}

void Solver::open()
{
    if (world) return;
    world = std::make_unique<b2World>(b2Vec2(0, Physics::gravity / meter));
    listener = std::make_unique<Listener>(*this);
    world->SetContactListener(listener.get());
    // By default a body is static and lies at the origin unturned, so outlines in the world fit
    // the ground as they are.
    b2BodyDef definition;
    ground = world->CreateBody(&definition);
}
void Solver::close()
{
    due = 0;
    if (!world) return;
    // Everything that points into the world is forgotten before the world frees it. Outlines and
    // edges stay, so casts go on working.
    for (Solid* solid : solids) solid->fixtures.clear(), solid->isBuilt = false;
    // Marked as pushed, a body takes its velocity along into the next world.
    for (Body* body : bodies) body->motion->solid = nullptr, body->motion->isPushed = true;
    touching.clear(), begun.clear(), stays.clear();
    world.reset();
}
void Solver::setMeter(float units)
{
    // Written this way round, the test turns away NaN too.
    if (units == meter || !(units > 0)) return;
    // Positions, speeds and shapes in the world are all in the old metres.
    close();
    meter = units;
    // The gap grows with the metre, so outlines must be tidied and joined anew.
    for (Solid* solid : solids) solid->look = {};
}

// ---- shapes

// Brings the shapes of colliders that moved or changed up to date, with the surfaces around them.
void Solver::measure()
{
    bool areJoined = true;
    for (Solid* solid : solids) {
        const Collider& collider = *solid->collider;
        Solid::Look look{collider.transform().revision(),
                         collider.dimensions(),
                         collider.offset,
                         collider.friction,
                         collider.bounciness,
                         collider.object().layer,
                         collider.isTrigger};
        areJoined = areJoined && solid->isJoined;
        if (look == solid->look) continue;
        // Before the look is replaced: isSurface and the box still describe the old place.
        if (solid->isSurface()) loosen(solid->low, solid->high); // what it leaves
        // What stands still has its fixtures in world coordinates, so any change rebuilds it. For
        // a collider on a body, moving alone is no reason; trace and attach find out whether its
        // shape changed.
        if (!solid->body || look.friction != solid->look.friction || look.bounciness != solid->look.bounciness ||
            look.isTrigger != solid->look.isTrigger)
            solid->isBuilt = false;
        solid->look = look;
        trace(*solid);
        if (solid->isSurface()) loosen(solid->low, solid->high); // where it comes to
        // loosen may have reached solids that this loop has already passed, so areJoined has to
        // fall here as well.
        solid->isJoined = areJoined = false;
    }
    if (areJoined) return;
    // In a loop of its own, because join reads the outlines of neighbours, which must all be
    // traced by then.
    for (Solid* solid : solids)
        if (!solid->isJoined) join(*solid);
}

void Solver::trace(Solid& solid)
{
    const Collider& collider = *solid.collider;
    const Mat4& matrix = collider.transform().matrix();
    collider.outline(solid.outline);
    // The offset is added before the matrix, so it turns and scales with the object.
    for (Vec2& point : solid.outline) point = Vec2(matrix * Vec4(point + collider.offset, 0, 1));
    float radius = 0;
    if (auto* circle = dynamic_cast<const CircleCollider*>(&collider))
        radius = std::max(circle->radius * std::max(length(Vec2(matrix[0])), length(Vec2(matrix[1]))), gap());
    else
        tidyOutline(solid.outline, gap());
    // attach compares points alone and would miss this.
    if (radius != solid.radius) solid.isBuilt = false;
    solid.radius = radius;
    solid.low = Vec2(std::numeric_limits<float>::max()), solid.high = -solid.low;
    for (Vec2 point : solid.outline) {
        solid.low = glm::min(solid.low, point - radius);
        solid.high = glm::max(solid.high, point + radius);
    }
    if (solid.body) attach(solid);
}

// While a body moves, its shape stays the same as it sees it, but for rounding.
void Solver::attach(Solid& solid)
{
    // The pose of the transform, not the one in Box2D: the outline was traced through the
    // transform, which may lag behind. For a body at (5, 1) turned by 90, the point (5, 3) is
    // attached at (2, 0).
    Pose pose = poseOf(solid.body->transform());
    // Borrows guestOutline as scratch space; tellZones fills it anew for each guest.
    Outline& attached = guestOutline = solid.outline;
    for (Vec2& point : attached) point = turned(point - pose.position, -pose.angle);
    // Compared with the points that were last built, which stay as they are on return, so small
    // drifts can't add up unseen. At 32 units to the metre the limit is 0.032 units.
    if (solid.isBuilt && std::equal(attached.begin(), attached.end(), solid.attached.begin(), solid.attached.end(),
                                    [&](Vec2 a, Vec2 b) { return length(a - b) < gap() / 10; }))
        return;
    solid.attached = attached;
    solid.isBuilt = false;
}

// Surfaces in this area must be joined anew.
void Solver::loosen(Vec2 low, Vec2 high)
{
    for (Solid* solid : solids)
        if (solid->isSurface() && solid->reaches(low, high, 2 * gap())) solid->isJoined = false;
}

void Solver::join(Solid& solid)
{
    solid.isJoined = true;
    if (solid.radius > 0) return;
    // Shapes on bodies and triggers are not welded. Their edges serve casts and makeEdges alone
    // gives them, so the fixtures may stay.
    if (!solid.isSurface()) {
        makeEdges(solid.outline, solid.edges);
        return;
    }
    // Its own outline must come first: weld returns the edges of outlines[0].
    std::vector<const Outline*> outlines{&solid.outline};
    for (Solid* other : solids)
        if (other != &solid && other->isSurface() && other->look.layer == solid.look.layer &&
            other->reaches(solid.low, solid.high, gap()))
            outlines.push_back(&other->outline);
    solid.edges = weld(outlines, gap());
    // A surface that didn't move itself may have lost or regained edges to a neighbour.
    solid.isBuilt = false;
}

void Solver::drop(Solid& solid)
{
    for (b2Fixture* fixture : solid.fixtures) fixture->GetBody()->DestroyFixture(fixture);
    solid.fixtures.clear();
    solid.isBuilt = false;
    // No mass equals -1, so weigh will share the mass out again.
    if (solid.body) solid.body->motion->weighed = -1;
}

void Solver::build(Solid& solid)
{
    drop(solid);
    solid.isBuilt = true;
    // Box2D knows nothing of triggers; tellZones tests them by their outlines.
    if (solid.look.isTrigger) return;
    b2Body& holder = solid.body ? *solid.body->motion->solid : *ground;
    const Outline& outline = solid.body ? solid.attached : solid.outline;
    b2FixtureDef definition;
    definition.friction = solid.look.friction;
    definition.restitution = solid.look.bounciness;
    definition.userData.pointer = reinterpret_cast<std::uintptr_t>(solid.collider);
    auto add = [&](const b2Shape& shape) {
        // CreateFixture copies the shape, so a local one will do.
        definition.shape = &shape;
        solid.fixtures.push_back(holder.CreateFixture(&definition));
    };
    if (solid.radius > 0) {
        b2CircleShape circle;
        circle.m_p = inMeters(outline[0]);
        circle.m_radius = solid.radius / meter;
        add(circle);
    } else if (solid.body) {
        // Tidying may leave fewer than three corners, which make no polygon. weigh still gives
        // such a body its mass.
        if (outline.size() < 3) return;
        // Outlines on bodies must not have more corners than this. bodyOf keeps each
        // OutlineCollider off bodies.
        b2Vec2 corners[b2_maxPolygonVertices];
        for (std::size_t i = 0; i < outline.size(); i++) corners[i] = inMeters(outline[i]);
        b2PolygonShape polygon;
        polygon.Set(corners, int(outline.size()));
        add(polygon);
    } else {
        for (const Edge& edge : solid.edges) {
            b2EdgeShape shape;
            // One-sided: the edge pushes away from the solid alone, and the points before and
            // after keep shapes from catching at its ends.
            shape.SetOneSided(inMeters(edge.before), inMeters(edge.from), inMeters(edge.to), inMeters(edge.after));
            shape.m_radius = 0; // no skin: balls lie on the ground that is seen
            add(shape);
        }
    }
}

// ---- bodies

Solver::Pose Solver::poseOf(const Transform& transform) { return {Vec2(transform.position()), transform.angles().z}; }

// Takes over what others did to the transform since it was shown.
void Solver::follow(Body& body)
{
    Body::Motion& motion = *body.motion;
    const Transform& transform = body.transform();
    if (transform.revision() == motion.shownRevision) return;
    motion.shownRevision = transform.revision();
    Pose at = poseOf(transform), inParent{Vec2(transform.localPosition()), transform.localAngles().z};
    // The revision also changes with things that leave the pose alone, such as the scale.
    if (at == motion.shown) return;
    // Both ends of the blend move, so a jump is shown at once and not as a slide.
    for (Pose* pose : {&motion.before, &motion.now}) {
        if (inParent == motion.shownInParent) { // a parent moved
            // Shifted, not replaced, to keep the lag: shown at 10 with now at 12, a parent that
            // moves by 5 gives 15 and 17.
            pose->position += at.position - motion.shown.position;
            pose->angle += at.angle - motion.shown.angle;
            continue;
        }
        // Just the part that was changed is taken over. Setting the position leaves the angle as
        // the solver has it.
        if (at.position != motion.shown.position) pose->position = at.position;
        if (at.angle != motion.shown.angle) pose->angle = at.angle;
    }
    motion.given = motion.shown = at;
    motion.shownInParent = inParent;
    // Without a Box2D body there is nothing to move yet; prepare will create it at this pose.
    if (!motion.solid) return;
    motion.solid->SetTransform(inMeters(motion.now.position), radians(motion.now.angle));
    // SetTransform doesn't wake a sleeping body, which would then hang in the air.
    motion.solid->SetAwake(true);
}

void Solver::prepare(Body& body)
{
    follow(body);
    Body::Motion& motion = *body.motion;
    if (!motion.solid) {
        b2BodyDef definition;
        definition.type = b2_dynamicBody;
        definition.position = inMeters(motion.now.position);
        definition.angle = radians(motion.now.angle);
        motion.solid = world->CreateBody(&definition);
        motion.weighed = -1;
    }
    b2Body& solid = *motion.solid;
    solid.SetGravityScale(body.gravityScale);
    solid.SetLinearDamping(body.drag);
    solid.SetAngularDamping(body.angularDrag);
    // Otherwise Box2D goes on with the velocity it has.
    if (motion.isPushed) {
        solid.SetLinearVelocity(inMeters(motion.velocity));
        solid.SetAngularVelocity(radians(motion.spin));
        motion.isPushed = false;
    }
    Vec2 force = motion.force + body.constantForce;
    // Applying a force wakes the body, so with none it is left asleep.
    if (force != Vec2(0)) solid.ApplyForceToCenter(inMeters(force), true);
    // Torque is force times distance, and both are in units: at 32 to the metre, 2048 becomes 2.
    if (motion.torque != 0) solid.ApplyTorque(motion.torque / (meter * meter), true);
    // A force lasts for one step. constantForce is added again in each.
    motion.force = Vec2(0), motion.torque = 0;
}

// Spreads the mass evenly over the body's shapes.
void Solver::weigh(Body& body)
{
    Body::Motion& motion = *body.motion;
    if (motion.weighed == body.mass) return;
    motion.weighed = body.mass;
    float area = 0;
    b2MassData part;
    for (b2Fixture* fixture = motion.solid->GetFixtureList(); fixture; fixture = fixture->GetNext()) {
        // With density 1 the mass is the area. Shapes of 1 and 2 under a mass of 6 get density 2,
        // and so masses of 2 and 4.
        fixture->GetShape()->ComputeMass(&part, 1);
        area += part.mass;
    }
    for (b2Fixture* fixture = motion.solid->GetFixtureList(); fixture; fixture = fixture->GetNext())
        fixture->SetDensity(body.mass / area);
    motion.solid->ResetMassData();
    if (area > 0) return;
    // Without any area Box2D would choose a mass of its own. The inertia of 0 means that torque
    // doesn't turn the body.
    part = {body.mass, b2Vec2_zero, 0};
    motion.solid->SetMassData(&part);
}

void Solver::read(Body& body)
{
    Body::Motion& motion = *body.motion;
    motion.before = motion.now;
    // Box2D doesn't wrap angles, so the blend passes smoothly through full turns.
    motion.now = {inUnits(motion.solid->GetPosition()), degrees(motion.solid->GetAngle())};
    motion.velocity = inUnits(motion.solid->GetLinearVelocity());
    motion.spin = degrees(motion.solid->GetAngularVelocity());
}

void Solver::show(Body& body, float part)
{
    Body::Motion& motion = *body.motion;
    Pose next{blend(motion.before.position, motion.now.position, part),
              blend(motion.before.angle, motion.now.angle, part)};
    // Compared with what was last asked for, not with what the transform made of it. A body at
    // rest leaves its transform alone, so its colliders needn't be measured again.
    if (next == motion.given) return;
    Transform& transform = body.transform();
    transform.setPosition({next.position, transform.position().z});
    if (next.angle != motion.given.angle) body.setRotation(next.angle);
    motion.given = next;
    // Read back, so that follow doesn't take the transform's own rounding for a move by others.
    motion.shown = poseOf(transform);
    motion.shownInParent = {Vec2(transform.localPosition()), transform.localAngles().z};
    motion.shownRevision = transform.revision();
}

// ---- events

void Solver::note(Contact contact)
{
    Touch touch(*contact.own, *contact.other);
    // A surface has one fixture for each edge, so the same two colliders may begin several
    // contacts in a step. The first one counts.
    for (const Contact& earlier : begun)
        if (Touch(*earlier.own, *earlier.other) == touch) return;
    begun.push_back(std::move(contact));
}

void Solver::tellContacts()
{
    touchingNow.clear();
    for (b2Contact* contact = world->GetContactList(); contact; contact = contact->GetNext())
        if (contact->IsTouching())
            touchingNow.emplace_back(*colliderOf(contact->GetFixtureA()), *colliderOf(contact->GetFixtureB()));
    news.clear();
    for (Contact& contact : begun) {
        Touch touch(*contact.own, *contact.other);
        // Also touches that ended within the same step, which the list of contacts no longer
        // shows.
        touchingNow.push_back(touch);
        // Rebuilt fixtures begin their contacts anew, but a pair that touched in the last step is
        // no news. The search relies on the sort below.
        if (!std::binary_search(touching.begin(), touching.end(), touch)) news.push_back(std::move(contact));
    }
    begun.clear();
    std::sort(touchingNow.begin(), touchingNow.end());
    touchingNow.erase(std::unique(touchingNow.begin(), touchingNow.end()), touchingNow.end());
    std::swap(touching, touchingNow);

    for (Contact& contact : news)
        for (int side = 0; side < 2; side++) {
            Collider *own = contact.own.get(), *other = contact.other.get();
            // Checked for each side, since a handler of the first may have destroyed or switched
            // off either collider.
            if (!own || !other || !own->isActiveAndEnabled() || !other->isActiveAndEnabled()) break;
            const Body* body = (*own->solid)->body;
            auto tell = [&](ContactHandler& handler) { handler.touched(contact); };
            const SceneObject *object = &own->object(), *holder = body ? &body->object() : object;
            tellAll<ContactHandler>(*object, tell);
            // A body hears of touches on colliders that sit on objects below its own.
            if (holder != object) tellAll<ContactHandler>(*holder, tell);
            std::swap(contact.own, contact.other);
            contact.normal = -contact.normal, contact.velocity = -contact.velocity;
        }
}

// Where a shape is after this step; what is seen lags behind.
Outline& Solver::placed(const Solid& solid, Outline& into)
{
    into = solid.body ? solid.attached : solid.outline;
    if (!solid.body) return into;
    const Pose& pose = solid.body->motion.value.now;
    for (Vec2& point : into) point = pose.position + turned(point, pose.angle);
    return into;
}

void Solver::tellZones()
{
    staysNow.clear();
    for (const Solid* zone : solids) {
        if (!zone->look.isTrigger) continue;
        placed(*zone, zoneOutline);
        for (const Solid* guest : solids)
            if (guest->body && guest->body != zone->body && !guest->look.isTrigger &&
                overlap(zoneOutline, zone->radius, placed(*guest, guestOutline), guest->radius))
                staysNow.push_back({*zone->collider, *guest->collider});
    }
    std::swap(stays, staysNow);
    // After the swap staysNow holds the last step's stays. Whatever is missing there has just
    // entered; leaving is not told.
    const std::vector<Stay>& before = staysNow;
    for (std::size_t i = 0; i < stays.size(); i++) { // a handler may end them all
        // A copy, because the handler may empty the list.
        const Stay stay = stays[i];
        Collider *zone = stay.zone.get(), *guest = stay.guest.get();
        if (!zone || !guest || !zone->isActiveAndEnabled() || !guest->isActiveAndEnabled()) continue;
        if (std::find(before.begin(), before.end(), stay) != before.end()) continue;
        tellAll<TriggerHandler>(zone->object(), [&](TriggerHandler& handler) { handler.triggerEntered(*guest); });
    }
}

// ---- casts

void Solver::cast(Cast cast, std::uint32_t layers, const std::function<void(const CastHit&)>& see)
{
    float size = length(cast.direction);
    if (size == 0 || cast.reach < 0) return;
    cast.direction /= size;
    // Brings in what moved since the last step, and does so when there are no bodies at all.
    // Bodies are met where they are shown.
    measure();
    // An endless reach times a direction of 0 would be NaN; the cap keeps the box finite.
    Vec2 end = cast.from + cast.direction * std::min(cast.reach, 1e9f);
    Vec2 low = glm::min(cast.from, end) - cast.radius, high = glm::max(cast.from, end) + cast.radius;
    for (const Solid* solid : solids) {
        // One bit for each layer: layer 3 is seen if `layers` contains 8.
        if (solid->look.isTrigger || !(layers >> solid->look.layer & 1) || !solid->reaches(low, high, 0)) continue;
        auto hit = solid->radius > 0 ? meet(cast, solid->outline[0], solid->radius) : meet(cast, solid->edges);
        // Called for every collider that is hit, in the order in which they came and not by
        // distance. `see` must not add or remove colliders, as the list is being walked.
        if (hit) see({*solid->collider, hit->center, hit->point, hit->normal, hit->distance});
    }
}

} // namespace engine
