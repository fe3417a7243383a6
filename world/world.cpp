#include "world/world.h"

#include <limits>
#include <nlohmann/json.hpp>
#include <set>

#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/people/maker_visit.h"
#include "core/scene_state/json_data_service.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/content.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/original.h"
#include "world/creature.h"
#include "world/ground.h"
#include "world/grower.h"
#include "world/spot.h"
#include "world/tap_answer.h"

/// Where a thing is: its place, its turn, and the spot that holds it; how large the magic of the world has made it, and what it
/// is a copy of, if it was made in play.
struct World::Placement {
    struct Angles {
        float x = 0, y = 0, z = 0;
        NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Angles, x, y, z)
    };
    SaveableEntity::ObjectLink parentObject;
    std::vector<SaveableEntity::ObjectLink> children;
    Vec2 playerPosition;
    Angles playerEulerRotation;
    float size = 0;  ///< its own; 0 in older files
    float turn = 0;  ///< its own
    int row = 0;     ///< among all that the spot holds, or that lie about
    std::string original;
    int madeAt = 0;
    int mostAbout = 0;
    bool isSpare = false;
    std::optional<Vec2> inSpot;  ///< for worlds that keep it as seen from there
    NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Placement, parentObject, children, playerPosition, playerEulerRotation, size,
                                                turn, row, original, madeAt, mostAbout, isSpare)
};

/// The menu's music ends before anything here begins to play.
void World::created() {
    if (takesEachFinger) letEachFingerHold();
    object().add<TapAnswers>();
    SoundManager::instance->stopMusic();
    if (!savedAs.empty()) ObjectFinder::instance().numberAllOf(object().scene());
}

void World::started() {
    if (!leadsBackTo.empty()) GameManager::instance->selectedSubmenuName = leadsBackTo;
    onMakerDone.listen(this, &World::takeMusicBack);
    for (auto& thing : findAll<Movable>(true))
        if (ObjectFinder::instance().idOf(&thing->object())) thing->isMade = false;
    if (!savedAs.empty()) load();
    if (music) SoundManager::instance->playMusic(music, true);
    isReady = true;
    quiet = true;
    after(0.5f, [this] { quiet = false; });
}

std::string World::mistakeInScene() const {
    return from.x < to.x && from.y < to.y ? "" : "a world goes from its lower left corner to its upper right one";
}

// ---- What is seen and heard

void World::effectAt(const Ref<Object>& effect, Vec2 place) { moveToLayer(copyAt(effect, place), Layer("Objects")); }

/// After a tune, and after a scene on top, which has had its own.
void World::takeMusicBack() {
    music && !isTuneHeard() ? SoundManager::instance->playMusic(music, true) : SoundManager::instance->stopMusic();
}

void World::frame() {
    updateSounds();
    if (isTuneHeard() != std::exchange(wasTuneHeard, isTuneHeard())) takeMusicBack();
}

Rect World::area() {
    bool hasEdges = instance && instance->from != instance->to;
    return hasEdges ? Rect{instance->from, instance->to} : Rect{{-1e9f, -1e9f}, {1e9f, 1e9f}};
}

float World::openSide(Vec2 place) {
    auto camera = mainCamera();
    Rect view = camera ? camera->view() : Rect{};
    float aside = camera ? (place.x - view.middle().x) / view.size().x : 0;
    if (std::abs(aside) < 0.15f || std::abs(aside) > 0.5f) return randomInt(0, 2) ? 1 : -1;
    return aside > 0 ? -1 : 1;
}

// ---- Taps

bool World::isRestingThumb() {
    auto& finger = touchingFinger();
    return finger.holdsGlass && finger.id != pointer().id && isAboutThere(finger);
}

// ---- Kept between visits

void World::disabled() { onMakerDone.forget(this); }

/// All that the scene has, and what was made in play where that is kept. It has an id then.
bool World::isKept(Movable& thing) const {
    auto& ids = ObjectFinder::instance();
    auto spot = thing.spot();
    if (!thing.isMade) return true;
    if ((spot && !spot->keepsMade()) || originalName(thing.object()).empty()) return false;
    if (!ids.idOf(&thing.object())) ids.add(thing.object(), thing.get<Spare>() ? 0 : thing.heirTo);
    return true;
}

World::Placement World::placementOf(const Movable& thing) const {
    Placement record;
    for (auto at = thing.object().parent(); at && record.parentObject.instanceID == 0; at = at->parent())
        if (at->get<Spot>()) record.parentObject.linkTo(at);
    for (Object* child : thing.object().children()) record.children.emplace_back().linkTo(child);
    record.playerPosition = thing.position();
    record.playerEulerRotation.z = thing.object().localTurn();
    record.size = thing.ownSize();
    record.turn = thing.ownTurn();
    record.row = thing.object().index();
    if (!thing.isMade) return record;
    record.original = originalName(thing.object());
    record.madeAt = thing.madeAt;
    record.mostAbout = thing.mostAbout;
    record.isSpare = bool(thing.get<Spare>());
    return record;
}

namespace {

/// A toy or some food that was made in play.
struct Extra {
    bool isAtHome;  ///< lives here, or somebody has it
    int madeAt;
    std::string id, kind;  ///< its kind only if it lies about by itself
    int mostAbout;         ///< of its kind; 0 for any number
    float share = 0;       ///< of those, with all that came after it
};

/// Ten visits leave more pears and stones than a world keeps: no chick has to move out of its window for them, and no doll goes.
void leaveOutTheOldest(Json& state, std::vector<Extra> extras, int mostMade) {
    std::ranges::sort(extras, std::greater(), &Extra::madeAt);
    std::map<std::string, int> about;
    for (auto& one : extras)
        if (!one.kind.empty() && one.mostAbout > 0)
            one.share = static_cast<float>(++about[one.kind]) / static_cast<float>(one.mostAbout);
    std::ranges::stable_sort(extras, {}, [](auto& one) { return one.isAtHome ? -1 : one.share; });
    int kept = 0;
    for (auto& one : extras)
        if ((mostMade > 0 && kept == mostMade) || one.share > 1)
            state.erase(one.id);
        else
            kept++;
}

}  // namespace

void World::keep() {
    auto file = !isReady || savedAs.empty() ? std::nullopt : pathInside(dataFolder(), savedAs);
    if (!file) return;
    Json state = unknown ? *unknown : Json::object();
    auto& ids = ObjectFinder::instance();
    std::vector<Extra> extras;
    auto newestIn = [](const Movable& tower) {
        int newest = tower.madeAt;
        for (auto& one : tower.object().allBelow<Movable>(true)) newest = std::max(newest, one->madeAt);
        return newest;
    };
    std::function<void(Object&)> keep = [&](Object& one) {
        if (one.isLeaving()) return;
        auto thing = one.get<Movable>();
        if ((!thing || isKept(*thing)) && !one.get<SaveableEntity>()) {
            Json entry = captureStates(one);
            if (thing) entry[recordName] = placementOf(*thing);
            int id = ids.idOf(&one);
            if (thing && thing->isMade && thing->heirTo != id && !thing->get<Person>()) {
                bool isLeft = liesAbout(*thing);
                auto tower = isLeft ? towerOf(*thing) : nullptr;
                extras.push_back({!isLeft || thing->get<Creature>(), tower ? newestIn(*tower) : thing->madeAt, std::to_string(id),
                                  isLeft && !tower ? originalName(one) : "", thing->mostAbout});
            }
            if (id && !entry.empty()) state[std::to_string(id)] = std::move(entry);
        }
        for (Object* child : one.children()) keep(*child);
    };
    for (Object* root : object().scene().roots) keep(*root);
    leaveOutTheOldest(state, std::move(extras), mostMade);
    pack(state);
    JSONDataService::saveSoon(*file, std::move(state));
}

/// What was made in play at another visit, once more; or what the scene's own thing had become.
Ref<Movable> World::makeAgain(Ref<Movable> now, int id, const std::string& name) {
    if (now && now->isMade) return now;
    auto original = originalNamed(name);
    if (!original || !original->get<Movable>()) return now;
    if (now) {
        for (auto& thing : now->load()) thing->letGo();
        now->object().destroy();
    }
    auto thing = copyAt(original, {})->get<Movable>();
    for (auto& inner : thing->object().allBelow<Movable>(true))
        if (inner != thing) inner->object().destroy();  // it has a record of its own
    thing->heirTo = now ? id : 0;
    ObjectFinder::instance().add(thing->object(), id);
    return thing;
}

void World::load() {
    auto file = pathInside(dataFolder(), savedAs);
    if (!file) return;
    Json state;
    try {
        state = JSONDataService::loadData(*file, false);
    } catch (const std::exception&) {
        return;  // the first visit; whoever lost a file to damage, or its name to a sudden end, has its last copy
    }
    try {
        unpack(state);
    } catch (const std::exception& failure) {
        return log("The world begins anew: " + std::string(failure.what()));
    }
    bool wasQuiet = std::exchange(quiet, true);
    Placements records;
    for (auto& [key, entry] : state.items())
        events::guarded(this, [this, &records, key = &key, entry = &entry] { restore(*key, *entry, records); });
    putBack(records);
    quiet = wasQuiet;
}

/// What a thing had become, and its state; where it was goes into the records.
void World::restore(const std::string& key, const Json& entry, Placements& records) {
    int id = std::atoi(key.c_str());
    auto object = ObjectFinder::instance().objectWith(id);
    auto placement = entry.find(recordName);
    if (placement == entry.end()) {
        if (object) restoreStates(*object, entry);
        return;
    }
    auto thing = object ? object->get<Movable>() : nullptr;
    auto record = placement->get<Placement>();
    if (placement->contains("localPosition")) record.inSpot = placement->at("localPosition").get<Vec2>();
    if (!record.original.empty()) {
        thing = makeAgain(thing, id, record.original);
        if (!thing) {
            if (!unknown) unknown = std::make_shared<Json>();
            (*unknown)[key] = entry;
            ObjectFinder::instance().add(*createObject("Unknown", this), id);  // what is made later gets another id
        }
    }
    if (thing) {
        object = &thing->object();
        thing->mostAbout = record.mostAbout;
        if (record.isSpare && !thing->get<Spare>()) object->add<Spare>();
    }
    if (object) restoreStates(*object, entry);
    if (thing && !thing->isLeaving()) records[thing.get()] = record;
}

/// First all are free, then each finds its place; whoever holds something comes before it.
void World::putBack(const Placements& records) {
    auto& ids = ObjectFinder::instance();
    std::vector<Movable*> all;
    for (auto& [thing, record] : records) {
        if (record.size > 0) thing->setOwnSize(record.size);
        thing->setOwnTurn(record.turn);
        thing->lieAt(record.playerPosition);
        all.push_back(thing);
    }
    std::ranges::sort(all, {}, [&](Movable* one) { return std::pair(records.at(one).row, ids.idOf(&one->object())); });
    std::set<Movable*> placed;
    std::function<void(Movable&)> place = [&](Movable& thing) {
        if (!placed.insert(&thing).second) return;
        auto& record = records.at(&thing);
        auto parent = ids.objectWith(record.parentObject.instanceID);
        auto spot = parent && !parent->isLeaving() ? parent->get<Spot>() : nullptr;  // not the hand of whoever was deleted
        bool isAtRest = thing.missed == Missed::fliesHome ? distance(thing.position(), thing.home) < 0.01f
                                                          : bool(Ground::at(thing.position()));
        if (!spot) {
            thing.object().setIndex(std::numeric_limits<int>::max());  // in front of those that lay behind it
            return isAtRest ? thing.rest() : thing.letGo();
        }
        if (auto holder = spot->holder(); holder && records.contains(holder.get())) place(*holder);
        for (auto at = parent; at; at = at->parent())
            if (at == &thing.object()) return thing.letGo();  // a damaged file
        if (record.inSpot) thing.lieAt(spot->object().world()(*record.inSpot));
        thing.putInto(*spot);
    };
    for (Movable* thing : all) place(*thing);
    // All that was made before is older than what comes now.
    std::ranges::sort(all, {}, [&](Movable* one) { return records.at(one).madeAt; });
    for (size_t i = 0; i < all.size(); i++) all[i]->madeAt = static_cast<int>(i) - static_cast<int>(all.size());
}
