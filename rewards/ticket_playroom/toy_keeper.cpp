#include "rewards/ticket_playroom/toy_keeper.h"

#include "engine/body.h"
#include "engine/collider.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/sprite.h"
#include "world/crank.h"

namespace ticket_playroom {

constexpr size_t recordCount = 1000;
constexpr float floorHeight = -7.6f;

ShelfPlace::ShelfPlace() {
    takes = "Throwable";
    size = 0.85f;
}

void standOnEdge(Movable& toy) {
    toy.object().setLocalPosition({0, -toy.get<Sprite>()->box().min.y * toy.object().localScale().y});
}

void OpenSpot::contactStays(Collider& other) {
    auto toy = other.get<Throwable>();
    if (!toy || !toy->isFalling() || !get<Collider>()->bounds().holds(toy->middle())) return;
    Vec2 speed = other.get<Body>()->speed;
    if (speed.y < -steep * std::abs(speed.x) && !isFull() && wants(*toy)) toy->putInto(*this);
}

std::filesystem::path ToyKeeper::file() { return dataFolder() / "gamestate.json"; }

void ToyKeeper::Place::set(const Object& object) {
    Vec2 half = turned({1, 0}, object.turn() / 2);
    position = {object.position().x, object.position().y};
    rotation = {.z = half.y, .w = half.x};
    auto holder = object.parent();
    isKeptInSlot = object.get<Movable>() && holder && holder->get<Spot>();
    attachedToCannon.linkTo(isKeptInSlot ? holder : nullptr);
}

float ToyKeeper::Place::turn() const { return 2 * Vec2{rotation.w, rotation.z}.angle(); }

/// Every other one on a shelf as long as there is one, then side by side through the whole tower where nothing stands, and at
/// last on top of those: a child with a new tablet has won many already.
std::vector<ToyKeeper::Place> ToyKeeper::firstPlaces() {
    constexpr float from = 33.5f, to = 236, gap = 0.8f, storey = 6, highest = 5, step = 0.5f;
    std::vector<Place> all(AllToys::get().size());
    Vec2 next{from, floorHeight};
    auto shelves = findAll<ShelfPlace>();
    for (size_t id = 0; id < all.size(); id++) {
        all[id].rotation.w = 1;
        if (id % 2 == 1 && id / 2 < shelves.size()) {
            auto& shelf = shelves[id / 2]->object();
            all[id].set(shelf);
            all[id].isKeptInSlot = true;
            all[id].attachedToCannon.linkTo(Ref<Object>(&shelf));
            continue;
        }
        float length = AllToys::get()[id].length, half = length / 2 + gap / 2;
        auto isFree = [&] {
            constexpr float air = 0.2f;
            return std::ranges::all_of(collidersInBox(next + Vec2{half, air + length / 2}, {2 * half, length}),
                                       [](auto& one) { return one->isTrigger && !one->template get<Crank>(); });
        };
        while (next.y < highest && !isFree())
            if (next.x += step; next.x + 2 * half > to) next = {from, next.y + storey};
        all[id].position = {next.x + half, std::min(next.y, highest)};
        next.x += 2 * half;
    }
    return all;
}

void ToyKeeper::created() { ObjectFinder::instance().numberAllOf(object().scene()); }

void ToyKeeper::started() {
    size_t count = AllToys::get().size();
    toys.resize(count);
    load();
    std::vector<std::pair<Ref<Movable>, Place>> balls;
    for (size_t i = 0; i < others.size(); i++) {
        auto& place = places[count + i];
        if (!place.isWritten()) continue;
        if (auto ball = others[i]->get<Movable>()) {
            ball->lieAt(place.at());  // first all shelves are free
            balls.emplace_back(ball, place);
        } else {
            others[i]->setPosition(place.at());
            others[i]->setTurn(place.turn());
        }
    }
    for (auto& [ball, place] : balls) put(*ball, place);
    for (int id = 0; id < AllToys::owned(); id++) put(*add(id, places[id].at()), places[id]);
    isReady = true;
}

void ToyKeeper::load() {
    places = firstPlaces();
    places.resize(recordCount);
    auto text = readFile(file());
    if (!text) return;
    try {
        Json state = Json::parse(*text), &records = state.at("toyStateArray");
        for (size_t i = 0; i < std::min(recordCount, records.size()); i++)
            if (auto place = records[i].get<Place>(); place.isWritten()) places[i] = place;
    } catch (const std::exception& failure) {
        log("The toys lie where they did at first: " + std::string(failure.what()));
    }
}

void ToyKeeper::put(Movable& thing, const Place& place) {
    if (auto slot = slotFor(thing, place)) return thing.putInto(*slot);
    thing.setOwnTurn(place.turn());
    thing.lieAt(place.at());
}

/// The one that the file names, or else the shelf that is there. Nobody is pushed out.
Ref<Spot> ToyKeeper::slotFor(const Movable& thing, const Place& place) {
    if (!place.isKeptInSlot) return nullptr;
    auto isFree = [&](const Spot& spot) { return !spot.isFull() && spot.wants(thing); };
    if (auto holder = ObjectFinder::instance().objectWith(place.attachedToCannon.instanceID)) {
        auto spot = holder->get<Spot>();
        return spot && isFree(*spot) ? spot : nullptr;
    }
    constexpr float near = 3;
    for (auto& shelf : findAll<ShelfPlace>())
        if (Vec2 up = place.at() - shelf->position(); up.length() < near && std::abs(up.x) < 1 && isFree(*shelf)) return shelf;
    return nullptr;
}

Ref<PlayroomToy> ToyKeeper::add(int id, Vec2 place) { return toys.at(id) = PlayroomToy::make(id, place); }

/// What others have squeezed into the floor lies on it again.
void ToyKeeper::frame() {
    constexpr float sunk = 0.2f;
    for (auto& toy : toys)
        if (toy && toy->isLoose() && toy->middle().y < floorHeight - sunk) {
            toy->setPosition(toy->position() + Vec2{0, floorHeight - toy->get<Collider>()->bounds().min.y});
            toy->get<Body>()->speed = {};
        }
}

void ToyKeeper::keep() {
    if (!isReady) return;
    for (size_t id = 0; id < toys.size(); id++)
        if (toys[id]) places[id].set(toys[id]->object());
    for (size_t i = 0; i < others.size(); i++)
        if (others[i]) places[toys.size() + i].set(*others[i]);
    writeFileSoon(file(), [places = places] { return Json{{"toyStateArray", places}}.dump(); }, {.byChild = true});
}

}  // namespace ticket_playroom
