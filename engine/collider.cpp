/*
 * Turns colliders into convex pieces that lie in the world, keeps their bounds in a shared grid
 * and answers point, area, ray and box queries from both. Changes gather in `Tree::changed()`
 * until `colliders::refresh` hands each changed object's colliders to `ColliderShape::update`,
 * which rebuilds the pieces, corrects the grid and lists the collider for `takeFresh`. Queries go
 * through `colliders::visit`, which refreshes first, so a change made just before already counts.
 * The grid only picks by bounds; the pieces then decide, and `sort` orders what is left by
 * distance and place in the draw list.
 */
#include "engine/collider.h"

#include <box2d/b2_circle_shape.h>
#include <box2d/b2_edge_shape.h>
#include <box2d/b2_polygon_shape.h>

#include <map>
#include <optional>

#include "engine/b2_vectors.h"
#include "engine/collider_grid.h"
#include "engine/collider_shape.h"
#include "engine/draw_list.h"
#include "engine/outline.h"
#include "engine/picture_store.h"
#include "engine/sprite.h"
#include "engine/tree.h"

namespace {

ColliderGrid& places() {
    static auto* grid = new ColliderGrid;  // outlives every collider
    return *grid;
}
std::vector<Ref<Collider>> fresh;
uint32_t nextNumber = 0;

}  // namespace

// ---- Shapes

b2DistanceProxy Piece::proxy() const {
    // Box2D's proxy keeps a pointer to `points`, not a copy, so the piece has to stay alive and in
    // place as long as the proxy is used.
    b2DistanceProxy proxy;
    proxy.Set(points, count, radius);
    return proxy;
}

// Needs at least one point, as the first is read before the loop. A single point at (1, 2) with
// radius 0.5 gives (0.5, 1.5) to (1.5, 2.5).
Rect Piece::bounds() const {
    Rect all{from(points[0]), from(points[0])};
    for (int i = 1; i < count; i++) all = all.with({from(points[i]), from(points[i])});
    return {all.min - Vec2{radius, radius}, all.max + Vec2{radius, radius}};
}

void Piece::eachShape(const std::function<void(b2Shape&)>& call) const {
    // Fills the shape by hand instead of calling Box2D's `Set`, so corners are neither merged nor
    // reordered. They must therefore be convex and run against the clock already. The centroid is
    // the plain mean of the corners.
    auto polygon = [&](const b2Vec2* corners, int count) {
        b2PolygonShape shape;
        shape.m_count = count;
        for (int i = 0; i < count; i++) {
            shape.m_vertices[i] = corners[i];
            shape.m_centroid += 1.f / static_cast<float>(count) * corners[i];
            // Points outwards only if the corners run against the clock: a bottom side going (1,
            // 0) gets the normal (0, -1).
            shape.m_normals[i] = b2Cross(corners[(i + 1) % count] - corners[i], 1.f);
            shape.m_normals[i].Normalize();
        }
        call(shape);
    };
    // The radius is not passed on here; the pieces built in this file have one only with one or
    // two points.
    if (count > 2) return polygon(points, count);
    if (radius == 0 && count == 2) {
        b2EdgeShape shape;
        shape.SetTwoSided(points[0], points[1]);
        return call(shape);
    }
    for (int i = 0; i < count; i++) {
        b2CircleShape shape;
        shape.m_p = points[i];
        shape.m_radius = radius;
        call(shape);
    }
    if (count < 2) return;
    // For points (0, 0) and (2, 0) with radius 0.5 this becomes (0, -0.5), and the corners run (0,
    // -0.5), (2, -0.5), (2, 0.5), (0, 0.5): against the clock, as `polygon` needs.
    b2Vec2 across = b2Cross(points[1] - points[0], 1.f);
    across.Normalize();
    across *= radius;
    const b2Vec2 corners[] = {points[0] + across, points[1] + across, points[1] - across, points[0] - across};
    polygon(corners, 4);
}

bool meet(const Piece& a, const Piece& b, float gap) {
    b2DistanceInput input;
    input.proxyA = a.proxy();
    input.proxyB = b.proxy();
    input.transformA.SetIdentity();
    input.transformB.SetIdentity();
    // The distance is measured between the bare points and lines; the radii are added in the
    // comparison below.
    input.useRadii = false;
    b2SimplexCache cache;
    // Tells Box2D that there is no earlier result to start from; the cache does not set this
    // itself.
    cache.count = 0;
    b2DistanceOutput output;
    b2Distance(&output, &cache, &input);
    // Lets things that just touch count as meeting in spite of rounding, such as two circles of
    // radius 0.5 whose centres are 1 apart. It also lets a bare point be found on a line.
    constexpr float rounding = 1e-5f;
    return output.distance <= a.radius + b.radius + gap + rounding;
}

bool ColliderShape::meets(const Piece& other, float gap) const {
    return std::any_of(pieces.begin(), pieces.end(), [&](const Piece& one) { return meet(one, other, gap); });
}
bool ColliderShape::meets(const ColliderShape& other, float gap) const {
    return std::any_of(other.pieces.begin(), other.pieces.end(), [&](const Piece& one) { return meets(one, gap); });
}

void ColliderShape::build(const Collider& collider, std::vector<Piece>& pieces, const Affine& world) {
    pieces.clear();
    constexpr float nothing = 1e-7f;  // also what is left of a picture that is seen from the side
    // A determinant that is not a number fails this comparison too. The pieces then stay empty,
    // and `update` treats the collider as not there.
    if (std::abs(world.determinant()) > nothing && std::isfinite(world.tx + world.ty)) collider.build(pieces, world);
}

// Does nothing while the pieces are up to date; `update` clears the flag when something has
// changed.
void ColliderShape::form(const Collider& collider) {
    if (std::exchange(isFormed, true)) return;
    build(collider, pieces, collider.object().world());
    // Remains only if there are no pieces. The first piece replaces it instead of extending it, or
    // the bounds of a shape with an offset would stretch back to the position.
    bounds = {collider.position(), collider.position()};
    for (size_t i = 0; i < pieces.size(); i++) bounds = i ? bounds.with(pieces[i].bounds()) : pieces[i].bounds();
}

void ColliderShape::update(Collider& collider) {
    ColliderShape& shape = *collider.shape;
    Object& object = collider.object();
    // The grid finds an entry by the bounds it was stored with, so they are kept before `form`
    // overwrites them. While `isThere` is set, `bounds` must equal what the grid holds.
    Rect before = shape.bounds;
    bool wasThere = shape.isThere;
    shape.isFormed = false;
    shape.isThere = collider.isOn() && object.isActive();
    // A hidden collider is not formed now; `holds` and `bounds` do that when they are asked.
    if (shape.isThere) {
        shape.form(collider);
        shape.isThere = !shape.pieces.empty();
    }
    if (wasThere && shape.isThere)
        places().move(&collider, before, shape.bounds);
    else if (shape.isThere)
        places().add(&collider, shape.bounds);
    else if (wasThere)
        places().remove(&collider, before);
    if (!shape.isThere) return;
    shape.isHeard = std::any_of(object.allComponents().begin(), object.allComponents().end(),
                                [](auto& one) { return one->typeInfo().handlers & handlesContact; });
    // The flag keeps a collider from being listed twice. `takeFresh` empties the list but leaves
    // the flags set, so a later change lists it again only once its flag has been cleared.
    if (!std::exchange(shape.isFresh, true)) fresh.emplace_back(&collider);
}

void colliders::refresh() {
    if (Tree::changed().empty()) return;
    // The list is taken out first, so that changes noted during the loop go into a new one instead
    // of the one being walked.
    for (auto& object : std::exchange(Tree::changed(), {})) {
        if (!object) continue;
        for (auto& one : object->allComponents())
            if (one->typeInfo().is(Collider::type())) ColliderShape::update(static_cast<Collider&>(*one));
        Tree::watch(*object);
    }
}

std::vector<Ref<Collider>> colliders::takeFresh() {
    refresh();
    return std::exchange(fresh, {});
}

// Collects before calling, so that `call` may cause changes to the grid without disturbing the
// search. The list holds plain pointers, so `call` must not destroy colliders. Those passed on
// match by bounds only; the caller tests the exact shape.
void colliders::visit(const Rect& area, const std::function<void(Collider&)>& call) {
    refresh();
    std::vector<Collider*> found;
    places().find(area, found);
    for (Collider* one : found)
        if (takesPart(one->object()) && !one->isLeaving()) call(*one);
}

// ---- Colliders

Collider::Collider() : shape(std::make_unique<ColliderShape>()) { shape->number = nextNumber++; }
Collider::~Collider() {
    // `bounds` is still what the grid was last given, which is how the entry is found.
    if (shape->isThere) places().remove(this, shape->bounds);
}

const TypeInfo& Collider::type() {
    static const std::vector<FieldInfo> fields{FIELD_LIST(Collider, offset, isTrigger, bounce, friction)};
    static const TypeInfo info{.name = "Collider", .fields = fields};
    return info;
}

void Collider::reshaped() {
    // A measure can be set before the collider is on an object; then there is nothing to note.
    // Otherwise the shape is rebuilt at the next refresh, not here, so several assignments in a
    // row cost one rebuild.
    if (objectPointer()) Tree::noteChange(object());
}

bool Collider::holds(Vec2 point) const {
    colliders::refresh();
    // Needed for a collider that is off or hidden, which `refresh` leaves unformed. Unlike the
    // queries below, this answers for such a one too.
    shape->form(*this);
    Piece spot;
    spot.add(point);
    return shape->meets(spot);
}
Rect Collider::bounds() const {
    colliders::refresh();
    shape->form(*this);
    return shape->bounds;
}

namespace {
float growth(const Affine& world) { return std::max(Vec2{world.a, world.b}.length(), Vec2{world.c, world.d}.length()); }

/// Corners in the world, against the clock also where the picture is mirrored.
Piece polygon(const std::vector<Vec2>& corners, const Affine& world) {
    // `add` does not check for room, so there may be at most `b2_maxPolygonVertices` corners.
    Piece piece;
    for (Vec2 corner : corners) piece.add(world(corner));
    // Mirroring turns the order of the corners round; without this, the normals made in
    // `eachShape` would point inwards.
    if (world.determinant() < 0) std::reverse(piece.points, piece.points + piece.count);
    return piece;
}
}  // namespace

void Box::build(std::vector<Piece>& pieces, const Affine& world) const {
    Vec2 half = *size / 2, at = offset;
    // A negative size would otherwise reverse the order of the corners: (-2, 2) gives the half
    // (-1, 1), which becomes (1, 1).
    half = {std::abs(half.x), std::abs(half.y)};
    pieces.push_back(polygon({at - half, at + Vec2{half.x, -half.y}, at + half, at + Vec2{-half.x, half.y}}, world));
}

void Circle::build(std::vector<Piece>& pieces, const Affine& world) const {
    // A radius of 0.5 under scales of 2 and 3 becomes 1.5.
    Piece piece{.radius = *radius * growth(world)};
    piece.add(world(offset));
    pieces.push_back(piece);
}

void Capsule::build(std::vector<Piece>& pieces, const Affine& world) const {
    // Half the line between the centres of the round ends, on the longer side. Size (1, 2) gives
    // `along` (0, 0.5) and `across` (0.5, 0): centres 1 apart and radius 0.5, together 2 high.
    Vec2 along = size->x > size->y ? Vec2{(size->x - size->y) / 2, 0} : Vec2{0, (size->y - size->x) / 2};
    Vec2 across = size->x > size->y ? Vec2{0, size->y / 2} : Vec2{size->x / 2, 0};
    // Only the scale across the capsule changes its radius, so the ends stay round. Stretched to
    // twice its height, size (1, 2) has centres 2 apart, still radius 0.5, and is 3 high, not 4.
    Piece piece{.radius = world.direction(across).length()};
    piece.add(world(*offset - along));
    // With equal sides both centres coincide; one point then makes it a circle and avoids a line
    // without a direction.
    if (along != Vec2{}) piece.add(world(*offset + along));
    pieces.push_back(piece);
}

namespace {
std::vector<std::vector<Vec2>> cutPicture(const Picture& picture) {
    Texture texture = picture.texture();
    Rect box = picture.box();
    // The size of a pixel in the picture's box: 200 pixels across a box 2 wide make 0.01 each.
    Vec2 pixel = box.size() * Vec2{1 / static_cast<float>(texture.width()), 1 / static_cast<float>(texture.height())};
    std::vector<std::vector<Vec2>> all;
    for (auto& outline : outlinesOf(texture)) {
        for (Vec2& point : outline) point = box.min + point * pixel;
        // Limited to as many corners as a `Piece` can hold.
        for (auto& part : convexParts(outline, b2_maxPolygonVertices)) all.push_back(std::move(part));
    }
    return all;
}

/// Pictures of the content are cut once; code can paint in others.
std::vector<std::vector<Vec2>> partsOf(const Picture& picture) {
    if (picture.shared()->texture) return cutPicture(picture);
    static std::map<std::string, std::vector<std::vector<Vec2>>> known;
    // An entry is made even if cutting yields nothing, so a picture without outlines is not cut
    // again either.
    auto [entry, isNew] = known.try_emplace(picture.name());
    if (isNew) entry->second = cutPicture(picture);
    return entry->second;
}
}  // namespace

void Outline::build(std::vector<Piece>& pieces, const Affine& world) const {
    if (auto sprite = get<Sprite>(); points->empty() && sprite && sprite->picture) {
        // Mirrors about the object's origin and then adds the offset: with `mirrorX` and offset
        // (3, 0), the point (1, 0) comes to (2, 0). As `polygon` gets the product of both
        // transforms, a mirrored sprite on a mirrored object keeps its order of corners.
        Affine mirrored{sprite->mirrorX ? -1.f : 1.f, 0, 0, sprite->mirrorY ? -1.f : 1.f, offset->x, offset->y};
        for (auto& part : partsOf(sprite->picture)) pieces.push_back(polygon(part, world * mirrored));
        return;
    }
    // Cutting is repeated only when the points differ. The parts are kept without offset and world
    // transform, so moving or scaling reuses them.
    if (cut != *points) {
        cut = points;
        parts = convexParts(cut, b2_maxPolygonVertices);
    }
    // Works on a copy; otherwise the offset would add up in the kept parts with each build.
    for (auto part : parts) {
        for (Vec2& corner : part) corner += offset;
        pieces.push_back(polygon(part, world));
    }
}

void Edge::build(std::vector<Piece>& pieces, const Affine& world) const {
    // Makes one piece fewer than there are points, and none for fewer than two.
    for (size_t i = 1; i < points->size(); i++) {
        Piece piece;
        piece.add(world((*points)[i - 1] + offset));
        piece.add(world((*points)[i] + offset));
        pieces.push_back(piece);
    }
}

// ---- Queries

namespace {

bool isWanted(const Collider& collider, const Query& query) {
    return query.group.empty() || collider.object().wholeGroup() == query.group;
}

/// The component as something to be seen; none if it shows nothing.
const Visual* pictureIn(const Component& component) {
    if (!component.isWorking() || !component.typeInfo().is(Visual::type())) return nullptr;
    auto& visual = static_cast<const Visual&>(component);
    return visual.bounds() == Rect{} ? nullptr : &visual;
}

/// The front-most picture on an object and below it, up to the next colliders.
void findFront(const Object& object, std::optional<DrawPlace>& front) {
    for (auto& one : object.allComponents())
        if (auto picture = pictureIn(*one)) {
            DrawPlace place = drawPlace(*picture);
            if (!front || *front < place) front = place;
        }
    // A child with its own collider is skipped with all that is below it, since those pictures
    // count for that collider.
    for (Object* below : object.children())
        if (takesPart(*below) && !below->get<Collider>()) findFront(*below, front);
}

DrawPlace placeOf(const Collider& collider) {
    Object& object = collider.object();
    std::optional<DrawPlace> front;
    findFront(object, front);
    if (front) return *front;
    DrawPlace place = DrawList::all().placeOf(object);
    for (Object* at = object.parent().get(); at; at = at->parent().get())
        for (auto& one : at->allComponents())
            if (auto picture = pictureIn(*one)) {
                DrawPlace above = drawPlace(*picture);
                // Only layer and order are borrowed; the rest of the place stays the object's own.
                // The search ends at the first picture above, even if that is in another group and
                // lends nothing.
                if (above.group == place.group) std::tie(place.layer, place.order) = std::tie(above.layer, above.order);
                return place;
            }
    return place;
}

struct Found {
    Hit hit;
    DrawPlace place;
};
/// Nearest first, and the front-most of what is equally near.
void sort(std::vector<Found>& all) {
    // Places are worked out only if there is something to compare, as each takes a walk through
    // the tree. For a single find `place` stays empty.
    if (all.size() < 2) return;
    for (auto& one : all) one.place = placeOf(*one.hit.collider);
    std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) {
        // Area queries leave every distance at 0, so there the place alone decides.
        return a.hit.distance != b.hit.distance ? a.hit.distance < b.hit.distance : b.place < a.place;
    });
}

std::vector<Ref<Collider>> meeting(const Piece& area, const Query& query) {
    std::vector<Found> all;
    colliders::visit(area.bounds(), [&](Collider& one) {
        if (isWanted(one, query) && ColliderShape::of(one).meets(area)) all.push_back({{&one}, {}});
    });
    sort(all);
    std::vector<Ref<Collider>> hits;
    for (auto& one : all) hits.push_back(one.hit.collider);
    return hits;
}

Piece turnedBox(Vec2 middle, Vec2 size, float degrees) {
    // As in `Box::build`, a negative size must not reverse the corners.
    Vec2 half{std::abs(size.x) / 2, std::abs(size.y) / 2};
    Piece piece;
    for (Vec2 corner : {-half, Vec2{half.x, -half.y}, half, Vec2{-half.x, half.y}}) piece.add(middle + turned(corner, degrees));
    return piece;
}

/// Sends `start` on its way; `cast` finds how far it comes to one part of a collider, as a share of the way.
template <class Cast>
std::vector<Hit> hitsOnWay(const Piece& start, Vec2 way, const Query& query, Cast cast) {
    std::vector<Found> all;
    // The box around start and end together; for a slanting way it is larger than what is passed
    // over, and `cast` sorts out the rest.
    Rect from = start.bounds(), to{from.min + way, from.max + way};
    colliders::visit(from.with(to), [&](Collider& one) {
        if (!isWanted(one, query)) return;
        auto& shape = ColliderShape::of(one);
        // What already meets the start is recorded at distance 0 without a normal and is not cast
        // at: Box2D reports no hit for a ray that begins inside a shape.
        if (shape.meets(start)) return all.push_back({{&one, start.bounds().middle()}, {}});
        // Shares of the way run from 0 to 1, so 2 means that nothing was hit. `cast` lowers it
        // only for a nearer piece, and a share of 0.25 on a way of 10 gives the distance 2.5.
        float share = 2;
        Hit hit{&one};
        for (auto& piece : shape.pieces) cast(piece, share, hit);
        if (share > 1) return;
        hit.distance = share * way.length();
        all.push_back({hit, {}});
    });
    sort(all);
    std::vector<Hit> hits;
    for (auto& one : all) hits.push_back(one.hit);
    return hits;
}

}  // namespace

std::vector<Ref<Collider>> collidersAt(Vec2 point, const Query& query) {
    // Radius 0 makes the circle a point. What is cut off is judged at this very point, so a
    // collider that is partly covered is still found where it shows.
    auto found = collidersInCircle(point, 0, query);
    std::erase_if(found, [&](auto& one) { return isCutOff(one->object(), point); });
    return found;
}
std::vector<Ref<Collider>> collidersInBox(Vec2 middle, Vec2 size, float degrees, const Query& query) {
    return meeting(turnedBox(middle, size, degrees), query);
}
std::vector<Ref<Collider>> collidersInCircle(Vec2 middle, float radius, const Query& query) {
    Piece area{.radius = radius};
    area.add(middle);
    return meeting(area, query);
}

std::vector<Hit> castRay(Vec2 from, Vec2 direction, float length, const Query& query) {
    Vec2 way = direction.direction() * length;
    Piece start;
    start.add(from);
    return hitsOnWay(start, way, query, [&](const Piece& piece, float& share, Hit& hit) {
        piece.eachShape([&](b2Shape& shape) {
            b2RayCastOutput output;
            // The pieces lie in the world already, hence the transform that changes nothing.
            if (!shape.RayCast(&output, {toB2(from), toB2(from + way), 1}, b2Transform(b2Vec2_zero, b2Rot(0)), 0)) return;
            if (output.fraction >= share) return;
            share = output.fraction;
            hit.point = from + way * share;
            // The parameter `from` hides the function of that name, hence the `::`.
            hit.normal = ::from(output.normal);
        });
    });
}

std::vector<Hit> castBox(Vec2 middle, Vec2 size, float degrees, Vec2 direction, float length, const Query& query) {
    Vec2 way = direction.direction() * length;
    Piece start = turnedBox(middle, size, degrees);
    return hitsOnWay(start, way, query, [&](const Piece& piece, float& share, Hit& hit) {
        b2ShapeCastInput input;
        // The piece stands still as A while the box moves as B. The proxies carry the radius, so a
        // capsule needs one cast here, not three.
        input.proxyA = piece.proxy();
        input.proxyB = start.proxy();
        input.transformA.SetIdentity();
        input.transformB.SetIdentity();
        input.translationB = toB2(way);
        b2ShapeCastOutput output;
        if (!b2ShapeCast(&output, &input) || output.lambda >= share) return;
        share = output.lambda;
        hit.point = from(output.point);
        hit.normal = from(output.normal);
    });
}
