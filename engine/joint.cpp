#include "engine/joint.h"

#include <box2d/box2d.h>

#include "engine/physics.h"

namespace {

std::vector<Joint*> joints;

b2Vec2 toB2(Vec2 v) { return {v.x, v.y}; }
constexpr float toRadians = b2_pi / 180;

/// Box2D removes a body's joints with it.
struct Farewells : b2DestructionListener {
    void SayGoodbye(b2Joint* joint) override { *reinterpret_cast<b2Joint**>(joint->GetUserData().pointer) = nullptr; }
    void SayGoodbye(b2Fixture*) override {}
};

}  // namespace

// ---- What all have in common

const TypeInfo& Joint::type() {
    static const std::vector<FieldInfo> fields{FIELD_LIST(Joint, to)};
    static const TypeInfo info{.name = "Joint", .fields = fields};
    return info;
}

Joint::Joint() { joints.push_back(this); }
Joint::~Joint() {
    untie();
    std::erase(joints, this);
}

void Joint::untie() {
    if (real) physics::world().DestroyJoint(std::exchange(real, nullptr));
}

std::string Joint::mistakeInScene() const { return get<Body>() ? "" : "there is no Body beside it"; }

struct JointStep {
    static void take(Joint& joint) {
        auto own = joint.get<Body>();
        b2Body* one = own ? physics::realBody(*own) : nullptr;
        b2Body* other = joint.to ? physics::realBody(*joint.to) : nullptr;
        if (!joint.isWorking() || !one || !other) return joint.untie();
        if (joint.tiedTo != joint.to) joint.untie();
        if (!joint.real) {
            joint.real = joint.tie(*one, *other);
            joint.real->GetUserData().pointer = reinterpret_cast<uintptr_t>(&joint.real);
            joint.tiedTo = joint.to;
        }
        joint.tune(*joint.real);
    }
};

void physics::takeJoints() {
    static auto* farewells = new Farewells;  // outlives every body, as the world does
    world().SetDestructionListener(farewells);
    for (Joint* one : joints) JointStep::take(*one);
}

// ---- The kinds

b2Joint* Hinge::tie(b2Body& own, b2Body& other) {
    b2RevoluteJointDef def;
    def.Initialize(&own, &other, toB2(object().world()(at)));
    return physics::world().CreateJoint(&def);
}

b2Joint* WheelJoint::tie(b2Body& own, b2Body& other) {
    if (resting != to) rest = object().world().inverse()(to->position());
    resting = to;
    b2WheelJointDef def;
    def.Initialize(&own, &other, toB2(object().world()(rest)), own.GetWorldVector({0, 1}));
    def.localAnchorB = b2Vec2_zero;
    def.enableLimit = def.enableMotor = true;
    return physics::world().CreateJoint(&def);
}

void WheelJoint::tune(b2Joint& joint) {
    auto& wheel = static_cast<b2WheelJoint&>(joint);
    float spring, brake;
    b2LinearStiffness(spring, brake, stiffness, damping, joint.GetBodyA(), joint.GetBodyB());
    wheel.SetStiffness(spring);
    wheel.SetDamping(brake);
    wheel.SetLimits(-travel, travel);
    wheel.SetMotorSpeed(motorSpeed * toRadians);
    wheel.SetMaxMotorTorque(motorTorque);
}
