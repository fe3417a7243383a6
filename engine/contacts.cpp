#include <unordered_set>

#include "engine/body.h"
#include "engine/collider_shape.h"
#include "engine/physics.h"
#include "engine/tree.h"

namespace {

/// Things that lie on each other keep a gap of up to 2 pixels.
constexpr float closeness = 2 * b2_polygonRadius;

struct Contact {
    Ref<Collider> one, other;
    uint64_t key;
    bool isOver = false;
};
std::vector<Contact> contacts;  ///< in the order in which they began
std::unordered_set<uint64_t> known;

uint64_t keyOf(const Collider& a, const Collider& b) {
    uint64_t one = ColliderShape::of(a).number, other = ColliderShape::of(b).number;
    return std::min(one, other) << 32 | std::max(one, other);
}

void tell(Collider* to, Collider* about, void (Component::*handler)(Collider&)) {
    if (!to) return;
    Ref<Collider> other = about;
    Ref<Object> object = to;
    for (size_t i = 0; object && other && i < object->allComponents().size(); i++) {
        Component& one = *object->allComponents()[i];
        if (one.typeInfo().handlers & handlesContact && !one.isLeaving()) guarded(&one, [&] { (one.*handler)(*other); });
    }
}
void tellBoth(const Contact& contact, void (Component::*handler)(Collider&)) {
    auto [one, other, key, isOver] = contact;
    tell(one.get(), other.get(), handler);
    tell(other.get(), one.get(), handler);
}

bool canTouch(const Collider& one) { return one.isWorking() && ColliderShape::of(one).isThere; }
bool isPossible(const Contact& contact) {
    return contact.one && contact.other && canTouch(*contact.one) && canTouch(*contact.other);
}
bool isAside(const Contact& contact) {
    return contact.one && contact.other && (contact.one->object().scene().isAside || contact.other->object().scene().isAside);
}

bool areApart(const Contact& contact) {
    auto &one = ColliderShape::of(*contact.one), &other = ColliderShape::of(*contact.other);
    if (one.movedAt != frameCount() && other.movedAt != frameCount()) return false;
    return !one.meets(other, closeness);
}

void end(Contact& contact) {
    if (std::exchange(contact.isOver, true)) return;
    known.erase(contact.key);
    tellBoth(contact, &Component::contactEnded);
}
void clear() {
    std::erase_if(contacts, [](auto& contact) { return contact.isOver; });
}

/// What a collider has come to touch since it changed. Of two that changed, the second finds the first.
void findNew(Collider& one, std::vector<Contact>& begun) {
    auto& shape = ColliderShape::of(one);
    shape.isFresh = false;
    if (!canTouch(one) || one.object().scene().isAside) return;
    shape.movedAt = frameCount();
    Vec2 reach{closeness, closeness};
    colliders::visit({shape.bounds.min - reach, shape.bounds.max + reach}, [&](Collider& other) {
        auto& otherShape = ColliderShape::of(other);
        if ((!shape.isHeard && !otherShape.isHeard) || &one.object() == &other.object() || otherShape.isFresh) return;
        uint64_t key = keyOf(one, other);
        if (known.contains(key) || !otherShape.meets(shape, closeness)) return;
        if (auto body = one.object().getAbove<Body>(); body && body == other.object().getAbove<Body>()) return;
        known.insert(key);
        begun.push_back({&other, &one, key});
    });
}

/// What bodies have bounced off within the frame.
void addMeetings(std::vector<Contact>& begun) {
    for (auto [one, other] : physics::meetings()) {
        if (!ColliderShape::of(*one).isHeard && !ColliderShape::of(*other).isHeard) continue;
        if (uint64_t key = keyOf(*one, *other); known.insert(key).second) begun.push_back({one, other, key});
    }
}

}  // namespace

void steps::contacts() {
    std::vector<Contact> begun;
    for (auto& one : colliders::takeFresh())
        if (one) findNew(*one, begun);
    addMeetings(begun);
    for (size_t i = 0, count = ::contacts.size(); i < count; i++) {
        Contact contact = ::contacts[i];
        if (contact.isOver || isAside(contact)) continue;
        if (!isPossible(contact) || areApart(contact))
            end(::contacts[i]);
        else
            tellBoth(contact, &Component::contactStays);
    }
    for (auto& contact : begun) {
        if (!isPossible(contact)) {  // who was told of another one has taken it away
            known.erase(contact.key);
            continue;
        }
        ::contacts.push_back(contact);
        tellBoth(contact, &Component::contactBegan);
    }
    clear();
}

void steps::endContacts() {
    colliders::refresh();
    for (size_t i = 0; i < ::contacts.size(); i++) {
        if (!isPossible(::contacts[i]) && !isAside(::contacts[i])) end(::contacts[i]);
    }
    clear();
}
