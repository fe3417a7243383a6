/*
 * Keeps the scene's bodies and the Box2D world in step. In each frame steps::bodies() first lets
 * BodyState::take() carry over what code has changed, then wakeNearby() sets up colliders without
 * a body around the free ones, then the world moves on and give() writes the results back. A Solid
 * owns one b2Body and rebuilds fixtures only where a collider has changed. Each Body keeps its
 * Solid in its state; those of the colliders around are kept in nearby only as long as they are
 * needed. Contacts that begin in a step are gathered in met until the next one.
 */
#include "engine/body.h"

#include <box2d/box2d.h>

#include <map>

#include "engine/b2_vectors.h"
#include "engine/collider_shape.h"
#include "engine/physics.h"
#include "engine/tree.h"

using physics::world;

namespace {

// Filled while the world steps and emptied at the start of the next steps::bodies(). The pointers
// are plain ones and do not keep their colliders alive.
std::vector<std::pair<Collider*, Collider*>> met;

class Meetings : public b2ContactListener {
    void BeginContact(b2Contact* contact) override {
        // The pointer that Solid::add() has put into the fixture.
        auto colliderOf = [](b2Fixture* one) { return reinterpret_cast<Collider*>(one->GetUserData().pointer); };
        met.emplace_back(colliderOf(contact->GetFixtureA()), colliderOf(contact->GetFixtureB()));
    }
} listener;

b2World* current = nullptr;  // outlives every body

}  // namespace

const std::vector<std::pair<Collider*, Collider*>>& physics::meetings() { return met; }

b2World& physics::world() {
    if (!current) {
        current = new b2World({usualGravity.x, usualGravity.y});
        current->SetContactListener(&listener);
    }
    return *current;
}

namespace {

constexpr float toRadians = b2_pi / 180;
constexpr uint16_t withoutBody = 1, withBody = 2;  // kinds of what is met; the first is what Box2D takes for granted

/// One collider as a part of a solid thing.
struct Part {
    Ref<Collider> collider;
    std::vector<Piece> pieces;  ///< as seen from the thing
    float bounce = 0, friction = 0;
    bool isPlatform = false;
    std::vector<b2Fixture*> fixtures;
};

bool isPlatform(const Collider& collider) {
    return collider.typeInfo().is(Edge::type()) && static_cast<const Edge&>(collider).isPlatform;
}

// Allows for the rounding of the transforms. Without that, fixtures would be rebuilt for nothing,
// and contacts that go on would be lost and reported as new.
bool areAlike(const std::vector<Piece>& a, const std::vector<Piece>& b) {
    constexpr float rounding = 1e-4f;
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](const Piece& one, const Piece& other) {
        return one.count == other.count && std::abs(one.radius - other.radius) < rounding &&
               std::equal(one.points, one.points + one.count, other.points,
                          [](b2Vec2 p, b2Vec2 q) { return b2DistanceSquared(p, q) < rounding * rounding; });
    });
}

/// A thing that free bodies can meet.
class Solid {
public:
    Solid(b2BodyType type, const Object& object) {
        b2BodyDef def;
        def.type = type;
        def.position = toB2(object.position());
        def.angle = object.turn() * toRadians;
        real = world().CreateBody(&def);
        rememberPlace(object);
    }
    ~Solid() { world().DestroyBody(real); }
    Solid(const Solid&) = delete;

    /// Takes over what has changed about its colliders; true if anything has.
    bool reshape(const Object& object, const std::vector<Ref<Collider>>& colliders) {
        bool hasChanged = false;
        // Drops parts whose collider is gone or no longer belongs to the thing, together with
        // their fixtures.
        std::erase_if(parts, [&](Part& part) {
            if (part.collider && std::find(colliders.begin(), colliders.end(), part.collider) != colliders.end()) return false;
            for (b2Fixture* one : part.fixtures) real->DestroyFixture(one);
            return hasChanged = true;
        });
        // Leaves the scale out, since a b2Body has none. It stays in the pieces instead, so a
        // change of scale shows as a change of shape.
        Affine toThing = Affine::of(object.position(), object.turn(), {1, 1}).inverse();
        for (auto& collider : colliders) {
            auto known = std::find_if(parts.begin(), parts.end(), [&](Part& part) { return part.collider == collider; });
            Part& part = known == parts.end() ? parts.emplace_back(Part{collider}) : *known;
            std::vector<Piece> pieces;
            ColliderShape::build(*collider, pieces, toThing * collider->object().world());
            if (areAlike(pieces, part.pieces) && part.bounce == collider->bounce && part.friction == collider->friction &&
                part.isPlatform == isPlatform(*collider))
                continue;
            // Has to come before the assignment, which empties the list of fixtures.
            for (b2Fixture* one : part.fixtures) real->DestroyFixture(one);
            part = {collider, std::move(pieces), collider->bounce, collider->friction, isPlatform(*collider)};
            addFixtures(part);
            hasChanged = true;
        }
        return hasChanged;
    }

    // Compares with what the object itself reported last, not with the b2Body, so that rounding
    // between the two is not taken for a movement.
    bool hasMoved(const Object& object) const { return object.position() != place || object.turn() != turn; }
    void rememberPlace(const Object& object) {
        place = object.position();
        turn = object.turn();
    }
    void jumpTo(const Object& object) {
        real->SetTransform(toB2(object.position()), object.turn() * toRadians);
        // Box2D would let a sleeping body sleep on at its new place, even in mid-air.
        real->SetAwake(true);
    }
    /// Moves there during the next step, so that others are pushed, unless it is too far to be a movement.
    void glideTo(const Object& object) {
        Vec2 way = object.position() - from(real->GetPosition());
        // The short way round: from 350 to 10 degrees is 20, not -340.
        float turn = std::remainder(object.turn() - real->GetAngle() / toRadians, 360.f);
        constexpr float farthest = 1, widest = 45;
        if (way.length() > farthest || std::abs(turn) > widest) {
            jumpTo(object);
            way = {};
            turn = 0;
        }
        // Just fast enough to cover the way in one step. After a jump this is zero, so that no
        // earlier glide goes on.
        real->SetLinearVelocity(toB2(way / frameLength));
        real->SetAngularVelocity(turn * toRadians / frameLength);
    }

    /// Spreads its mass over its shape, and hangs it lower or higher if code wants that.
    void weigh(float mass, std::optional<b2Vec2> centre) {
        b2MassData all{0, b2Vec2_zero, 0};
        for (b2Fixture* one = real->GetFixtureList(); one; one = one->GetNext()) {
            b2MassData part;
            // With a density of 1 the mass is the area, and the inertia is that around the body's
            // origin.
            one->GetShape()->ComputeMass(&part, 1);
            all.mass += part.mass;
            all.center += part.mass * part.center;
            all.I += part.I;
        }
        if (all.mass > 0) all.center *= 1 / all.mass;
        // Inertia for each unit of mass around the shape's own centre. A square of side 1 whose
        // centre is 2 from the origin has 1/6 + 4 around the origin; less the 4 this leaves 1/6.
        float away = all.center.LengthSquared(), inertia = all.mass > 0 ? all.I / all.mass - away : 0;
        const float least = pixel * pixel + away / 1000;  // never less than rounding leaves
        if (centre) all.center = *centre;
        // Box2D wants the inertia around the origin, so the distance of the centre is added again,
        // now that of the wanted centre. The square above with a mass of 3 gets 3 * (1/6 + 4) =
        // 12.5. Lines have no area and get the least.
        all.I = mass * (std::max(inertia, least) + all.center.LengthSquared());
        all.mass = mass;
        real->SetMassData(&all);
    }

    // Box2D lets two things meet only if each one's mask has the other's category. So two bodies
    // meet only if both want to, while colliders without a body, which keep the default filter,
    // meet either kind.
    void meet(bool otherBodies) {
        uint16_t who = otherBodies ? withoutBody | withBody : withoutBody;
        // The default mask has all bits set, so the first call gets past this and sets the
        // category too.
        if (std::exchange(filter.maskBits, who) == who) return;
        filter.categoryBits = withBody;
        for (b2Fixture* one = real->GetFixtureList(); one; one = one->GetNext()) one->SetFilterData(filter);
    }

    b2Body* real;
    uint64_t neededAt = 0;

private:
    void addFixtures(Part& part) {
        bool isLine = part.collider->typeInfo().is(Edge::type());
        for (size_t i = 0; i < part.pieces.size(); i++) {
            if (isLine)
                addLine(part, i);
            else
                part.pieces[i].eachShape([&](b2Shape& shape) { add(part, shape); });
        }
    }
    /// Both sides of a line know the next ones, so that wheels do not bump where they meet.
    void addLine(Part& part, size_t i) {
        auto& pieces = part.pieces;
        b2Vec2 a = pieces[i].points[0], b = pieces[i].points[1];
        // At an open end the neighbour is made up by carrying the line straight on.
        b2Vec2 before = i > 0 ? pieces[i - 1].points[0] : a + (a - b),
               after = i + 1 < pieces.size() ? pieces[i + 1].points[1] : b + (b - a);
        b2EdgeShape side;  // its front is on the right of the way from its first end to the second
        // A platform gets only one of its two sides, the one whose front faces positive y: that is
        // the right-hand side of a way that leads towards negative x.
        if (!part.isPlatform || real->GetWorldVector(b - a).x < 0) {
            side.SetOneSided(before, a, b, after);
            add(part, side);
        }
        if (!part.isPlatform || real->GetWorldVector(b - a).x >= 0) {
            side.SetOneSided(after, b, a, before);
            add(part, side);
        }
    }
    void add(Part& part, b2Shape& shape) {
        if (shape.GetType() == b2Shape::e_polygon && areaOf(static_cast<b2PolygonShape&>(shape)) < pixel * pixel) return;
        // The density stays 0, since weigh() sets the mass. Box2D copies the shape, so the caller
        // may use it again.
        b2FixtureDef def;
        def.shape = &shape;
        def.restitution = part.bounce;
        def.friction = part.friction;
        def.filter = filter;
        def.userData.pointer = reinterpret_cast<uintptr_t>(part.collider.get());
        part.fixtures.push_back(real->CreateFixture(&def));
    }
    static float areaOf(const b2PolygonShape& shape) {
        float sum = 0;
        // Adds up the triangles between the first corner and each pair that follows.
        for (int i = 2; i < shape.m_count; i++)
            sum += b2Cross(shape.m_vertices[i - 1] - shape.m_vertices[0], shape.m_vertices[i] - shape.m_vertices[0]);
        return sum / 2;
    }

    static constexpr float pixel = 0.01f;
    std::vector<Part> parts;
    b2Filter filter;
    Vec2 place;
    float turn = 0;
};

std::vector<Body*> bodies;
/// Colliders without a body that lie near a free one, by their numbers: what is freed first decides what meets first.
std::map<uint32_t, std::unique_ptr<Solid>> nearby;

}  // namespace

struct BodyState {
    std::unique_ptr<Solid> solid;
    float mass = 0;
    std::optional<Vec2> centre;

    // Null until the first step after the body was made, since take() creates the Solid.
    static b2Body* realOf(const Body& body) { return body.state->solid ? body.state->solid->real : nullptr; }

    /// Before the step: all that code has changed.
    static void take(Body& body) {
        BodyState& state = *body.state;
        // In the order of BodyKind, whose value is the index.
        constexpr b2BodyType types[] = {b2_dynamicBody, b2_kinematicBody, b2_staticBody};
        b2BodyType type = types[static_cast<int>(body.kind)];
        Object& object = body.object();
        if (!state.solid) state.solid = std::make_unique<Solid>(type, object);
        Solid& solid = *state.solid;
        b2Body& real = *solid.real;
        bool isThere = body.isWorking() && takesPart(object);
        if (real.IsEnabled() != isThere) real.SetEnabled(isThere);
        if (!isThere) return;

        // Before reshape(), so that new fixtures are made with the right filter.
        solid.meet(body.meetsBodies);
        bool isOther = real.GetType() != type || real.IsFixedRotation() != body.hasFixedTurn || state.mass != body.mass ||
                       state.centre != body.centre;
        real.SetType(type);
        real.SetFixedRotation(body.hasFixedTurn);
        // reshape() stands first because it must run even if something else has changed. Box2D
        // works the mass out anew when a fixture is removed or the type or fixed turn changes, so
        // weigh() has to follow all of these.
        if (solid.reshape(object, shapeOf(body)) || isOther) {
            state.mass = body.mass;
            state.centre = body.centre;
            // The centre is given in the object's own measure, which Box2D does not scale.
            solid.weigh(body.mass, body.centre ? std::optional(toB2(*body.centre * object.scale())) : std::nullopt);
        }
        if (real.GetGravityScale() != body.gravity) {
            real.SetGravityScale(body.gravity);
            real.SetAwake(true);
        }
        bool hasMoved = solid.hasMoved(object);
        // Returns here because speed and spin would overwrite the velocity of the glide.
        if (hasMoved && body.kind == BodyKind::moved) return solid.glideTo(object);
        if (hasMoved) solid.jumpTo(object);
        if (from(real.GetLinearVelocity()) != body.speed) real.SetLinearVelocity(toB2(body.speed));
        if (real.GetAngularVelocity() != body.spin * toRadians) real.SetAngularVelocity(body.spin * toRadians);
    }

    /// After the step: where it has come to.
    static void give(Body& body) {
        Solid& solid = *body.state->solid;
        b2Body& real = *solid.real;
        if (!real.IsEnabled() || body.kind == BodyKind::still) return;
        Object& object = body.object();
        // The object is already where code has put it, and the b2Body was only sent after it.
        // Writing its place back would bring in rounding.
        bool isMovedByCode = body.kind == BodyKind::moved && solid.hasMoved(object);
        if (real.IsAwake() && !isMovedByCode) {
            object.setPosition(from(real.GetPosition()));
            object.setTurn(real.GetAngle() / toRadians);
        }
        // Otherwise the next take() would mistake the step's own movement for one made by code.
        solid.rememberPlace(object);
        // The velocity of a glide must not end up in speed, or the body would go on by itself in
        // the next frame.
        if (body.kind == BodyKind::moved) return;
        body.speed = from(real.GetLinearVelocity());
        body.spin = real.GetAngularVelocity() / toRadians;
    }

    /// Colliders without a body stand in the way only where a free one may come in the next step.
    static void wakeNearby(const Body& body) {
        if (body.kind != BodyKind::free || !body.state->solid->real->IsEnabled()) return;
        bool isInterface = body.object().wholeGroup() == "UI";
        for (auto& one : shapeOf(body)) {
            // Half a unit and the way of one frame: at a speed of 30 and 60 frames a second, 0.5 +
            // 0.5 = 1.
            float reach = 0.5f + body.speed.length() * frameLength;
            Rect around = one->bounds();
            colliders::visit({around.min - Vec2{reach, reach}, around.max + Vec2{reach, reach}}, [&](Collider& other) {
                // Colliders below a Body are already parts of its Solid. The interface and the
                // rest of the scene do not stand in each other's way.
                if (other.isTrigger || other.object().getAbove<Body>() || (other.object().wholeGroup() == "UI") != isInterface)
                    return;
                auto& solid = nearby[ColliderShape::of(other).number];
                // Another body, or another collider of this one, has already seen to it in this
                // frame.
                if (solid && solid->neededAt == frameCount()) return;
                // Kinematic, so that a collider that code moves pushes free bodies along.
                if (!solid) solid = std::make_unique<Solid>(b2_kinematicBody, other.object());
                solid->neededAt = frameCount();
                solid->reshape(other.object(), {&other});
                // Also when it has not moved, since that ends the glide of the frame before.
                solid->glideTo(other.object());
            });
        }
    }

private:
    static std::vector<Ref<Collider>> shapeOf(const Body& body) {
        std::vector<Ref<Collider>> all;
        collect(body.object(), all);
        return all;
    }
    static void collect(const Object& object, std::vector<Ref<Collider>>& all) {
        for (auto& one : object.allComponents())
            if (one->typeInfo().is(Collider::type()) && one->isWorking() && !static_cast<Collider&>(*one).isTrigger)
                all.emplace_back(static_cast<Collider*>(one.get()));
        // A child with its own Body carries its colliders itself, and so does all that is below
        // it.
        for (Object* one : object.children())
            if (takesPart(*one) && !one->get<Body>()) collect(*one, all);
    }
};

b2Body* physics::realBody(const Body& body) { return BodyState::realOf(body); }

Body::Body() : state(std::make_unique<BodyState>()) { bodies.push_back(this); }
Body::~Body() { std::erase(bodies, this); }

void Body::kick(Vec2 impulse) {
    // Changes only the field, which take() hands to Box2D before the next step. An impulse of 6 on
    // a mass of 2 adds 3 to the speed.
    if (kind == BodyKind::free) speed += impulse / mass;
}

void setGravity(Vec2 gravity) {
    world().SetGravity(toB2(gravity));
    // Box2D does not wake sleeping bodies when gravity changes.
    for (b2Body* one = world().GetBodyList(); one; one = one->GetNext()) one->SetAwake(true);
}

void steps::bodies() {
    // Before the early return, so that no old meetings remain when the last body is gone.
    met.clear();
    if (::bodies.empty()) return;
    auto all = ::bodies;  // parents first, since they take their children along
    std::erase_if(all, [](Body* one) { return &one->object().scene() == &Tree::templates(); });
    std::sort(all.begin(), all.end(), [](Body* a, Body* b) { return treeOrder(a->object()) < treeOrder(b->object()); });
    for (Body* one : all) BodyState::take(*one);
    // A loop of its own, after every body has taken over its new place, shape and speed.
    for (Body* one : all) BodyState::wakeNearby(*one);
    // What is no longer near a free body leaves the world before it steps.
    std::erase_if(nearby, [](auto& one) { return one.second->neededAt != frameCount(); });
    // After the bodies have been taken over, since realBody() has nothing to give before that.
    physics::takeJoints();
    world().Step(frameLength, 8, 3);
    for (Body* one : all) BodyState::give(*one);
}

namespace {
const bool isWorldOfScene = [] {
    game::at(game::Phase::closed, [] {
        setGravity(usualGravity);
        // These are bodies in the world too. They have to go first, or the count below would not
        // reach zero.
        nearby.clear();
        if (world().GetBodyCount() == 0) delete std::exchange(current, nullptr);  // it remembers what was in it
    });
    return true;
}();
}  // namespace
