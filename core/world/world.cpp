/*
 * Runs a scene's world: its sounds, its music and what is kept between visits. Sounds get their
 * volume from how far they are from the camera's view, and frame() keeps loops and the tune up to
 * date as it moves. started() collects the movable things and loads their saved places; pausing or
 * leaving writes them back. While quiet is set, during loading and shortly after, spots take
 * things without making a show of it.
 */
#include "core/world/world.h"

#include <set>

#include "core/analytics/analytics_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/people/maker_visit.h"
#include "core/scene_state/json_data_service.h"
#include "core/sound_manager/sound_manager.h"
#include "core/world/ground.h"
#include "core/world/spot.h"
#include "engine/camera.h"
#include "engine/content.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/touch.h"

namespace {

/// Where a thing is: its place, its turn, and the spot that holds it; and how large the magic of the world has made it.
struct EntityStats {
    struct Angles {
        float x = 0, y = 0, z = 0;
        NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Angles, x, y, z)
    };
    SaveableEntity::SaveableGameObject parentObject;
    std::vector<SaveableEntity::SaveableGameObject> children;
    Vec2 playerPosition;
    Angles playerEulerRotation;
    float size = 0;  ///< its own; 0 in older files
    NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(EntityStats, parentObject, children, playerPosition, playerEulerRotation, size)
};
constexpr const char* recordName = "CityGame.CitySaveableObject";

}  // namespace

/// The menu's music ends before anything here begins to play.
void World::created() {
    SoundManager::instance->stopBgMusic();
    if (!savedAs.empty()) ObjectFinder::instance().fetchAllSceneObjects(object().scene());
}

void World::started() {
    AnalyticsManager::instance->logEventSceneName();
    if (!leadsBackTo.empty()) GameManager::instance->selectedSubmenuName = leadsBackTo;
    onMakerDone.listen(this, &World::takeMusicBack);
    // Gathered once, before loading: load() and save() both go through this list, so things made
    // later are not in the file.
    kept = findAll<Movable>(true);
    if (!savedAs.empty()) load();
    // From here on the world may be saved. Earlier, leaving the scene would overwrite the file
    // with places that were not yet loaded.
    isReady = true;
    quiet = true;
    after(0.5f, [this] { quiet = false; });
}

std::string World::mistakeInScene() const {
    // When a scene ends, its first object goes first, and all others are still there to be saved.
    return object().parent() || object().index() > 0 ? "a world is run by the first object of its scene" : "";
}

// ---- Sounds

namespace {

/// Starts a sound on a source of the object that has nothing to play.
Ref<AudioSource> playOn(Object& object, const AudioClip& clip, float volume, bool isLooping) {
    Ref<AudioSource> free;
    for (auto& one : object.allComponents())
        if (auto source = dynamic_cast<AudioSource*>(one.get()); source && !source->isPlaying()) free = source;
    // With all sources busy a new one is added, so no sound cuts off another on the same object.
    if (!free) free = object.add<AudioSource>();
    free->volume = volume;
    free->isLooping = isLooping;
    SoundManager::instance->playSFX(free, clip);
    return free;
}

}  // namespace

float World::loudness(Vec2 from) {
    auto camera = mainCamera();
    if (!camera) return 1;
    Rect view = camera->view();
    Vec2 away = from - view.middle(), size = view.size();
    // Full up to the edge of the view, then fading over one more view. In a view 20 wide, a sound
    // 10 from the middle gets 1, at 20 it gets 0.5 and at 30 nothing.
    return std::clamp(1.5f - std::max(std::abs(away.x / size.x), std::abs(away.y / size.y)), 0.f, 1.f);
}

void World::effectAt(const Ref<Object>& effect, Vec2 place) { moveToLayer(copyAt(effect, place), Layer("Objects")); }

void World::soundFrom(const AudioClip& clip, Vec2 from) {
    auto world = instance.get();
    float volume = !world || world->quiet || !world->isReady ? 0 : loudness(from);
    if (volume > 0) playOn(world->object(), clip, volume, false);
}

void World::say(const AudioClip& clip, Vec2 from) {
    float volume = quiet || !isReady ? 0 : loudness(from);
    if (volume <= 0) return;
    // One voice at a time. It comes after the check of the volume, so words that nobody would hear
    // do not interrupt those being spoken.
    hush();
    voice = playOn(object(), clip, volume, false);
}
void World::hush() {
    if (voice) std::exchange(voice, nullptr)->stop();
}

void World::loop(const AudioClip& clip, Object& from) {
    // Started even at volume 0, unlike single sounds, because frame() makes it louder when the
    // camera comes near.
    if (instance) instance->loops.push_back(playOn(from, clip, loudness(from.position()), true));
}
void World::endLoop(const AudioClip& clip, const Object& from) {
    // The stopped source stays in loops until the next frame() sorts it out.
    for (auto& one : from.allComponents())
        if (auto source = dynamic_cast<AudioSource*>(one.get()); source && source->clip == clip) source->stop();
}

void World::playTune(const AudioClip& clip, Ref<Object> from) {
    // Clip and place are remembered, so that takeMusicBack() can start the same tune again after
    // other music.
    tuneFrom = from;
    tune = clip;
    hasTune = true;
    SoundManager::instance->playBackgroundMusic(clip, true);
    mixer.music().setVolume(loudness(from->position()));
}
void World::endTune(const Object& from) {
    // An object can end just its own tune; if another has begun one since, that plays on.
    if (isTuneOf(from)) endTune();
}
void World::endTune() {
    hasTune = false;
    tuneFrom = nullptr;
    SoundManager::instance->stopBgMusic();
}

/// A scene on top has had its own.
void World::takeMusicBack() { hasTune&& tuneFrom ? playTune(tune, tuneFrom) : endTune(); }

void World::frame() {
    // Finished and destroyed sources have to go first, as the next line uses each one without
    // asking.
    std::erase_if(loops, [](auto& source) { return !source || !source->isPlaying(); });
    for (auto& source : loops) source->volume = loudness(source->position());
    if (!hasTune) return;
    // A tune does not outlive the object it comes from, nor go on while that is inactive.
    if (!tuneFrom || !tuneFrom->isActive()) return endTune();
    mixer.music().setVolume(loudness(tuneFrom->position()), 0.1f);
}

// ---- Taps

bool World::isTap() { return !isTouchLost() && isAboutThere(touchingFinger()) && !isPointerOverInterface(); }

// ---- Kept between visits

void World::disabled() {
    onMakerDone.forget(this);
    if (isReady) save();
}
void World::appPaused(bool isPaused) {
    if (isPaused && isReady) save();
}

void World::save() const {
    auto file = savedAs.empty() ? std::nullopt : pathInside(dataFolder(), savedAs);
    if (!file) return;
    auto& ids = ObjectFinder::instance();
    Json state = Json::object();
    for (auto& thing : kept) {
        // Destroyed since the start, it gets no record.
        if (!thing) continue;
        EntityStats record;
        // Without a spot the parent stays at its default, and load() then goes by the position
        // alone.
        if (auto spot = thing->spot()) record.parentObject.getIDFromGameObject(&spot->object());
        for (Object* child : thing->object().children()) record.children.emplace_back().getIDFromGameObject(child);
        record.playerPosition = thing->position();
        record.playerEulerRotation.z = thing->object().localTurn();
        record.size = thing->ownSize();
        state[std::to_string(ids.idOf(&thing->object()))][recordName] = record;
    }
    JSONDataService::saveData(*file, state, false);
}

void World::load() {
    auto file = pathInside(dataFolder(), savedAs);
    if (!file || !std::filesystem::exists(*file)) return;
    Json state;
    try {
        state = JSONDataService::loadData(*file, false);
    } catch (const std::exception& failure) {
        // A file that cannot be read leaves everything as the scene has it.
        return log("The world begins anew: " + std::string(failure.what()));
    }
    // Spots are filled below as if by the child; quiet keeps machines, pouring places and the like
    // from starting on it.
    bool wasQuiet = std::exchange(quiet, true);
    auto& ids = ObjectFinder::instance();
    std::map<Movable*, EntityStats> records;
    for (auto& thing : kept) {
        if (!thing) continue;
        auto entry = state.find(std::to_string(ids.idOf(&thing->object())));
        if (entry == state.end() || !entry->contains(recordName)) continue;
        // The record is read before the map makes an entry for it, so one that fails to read
        // leaves none, and its thing stays where the scene has it.
        events::guarded(this, [&] { records[thing.get()] = entry->at(recordName).get<EntityStats>(); });
    }
    // First all are free, then each finds its place; whoever holds something comes before it.
    for (auto& [thing, record] : records) {
        // Older files give 0 here, and the thing keeps the size it has in the scene.
        if (record.size > 0) thing->setOwnSize(record.size);
        thing->lieAt(record.playerPosition);
    }
    std::set<Movable*> placed;
    std::function<void(Movable&)> place = [&](Movable& thing) {
        // Entered before its holder is looked at, so two things that hold each other in the file
        // do not call one another forever.
        if (!placed.insert(&thing).second) return;
        auto& record = records.at(&thing);
        auto parent = ids.tryGetGameObject(record.parentObject.instanceID);
        auto spot = parent ? parent->get<Spot>() : nullptr;
        if (!spot) return Ground::at(thing.position()) ? thing.rest() : thing.letGo();
        // A cup in the hand of a person on a chair: the person is seated first, then the cup goes
        // into the hand. A holder without a record stays where it is and needs no turn.
        if (auto holder = spot->holder(); holder && records.contains(holder.get())) place(*holder);
        // Goes up from the spot to the root; meeting the thing itself would mean putting it inside
        // itself, so it is let go instead.
        for (auto at = parent; at; at = at->parent())
            if (at == &thing.object()) return thing.letGo();  // a damaged file
        thing.putInto(*spot);
    };
    for (auto& thing : kept)
        if (thing && records.contains(thing.get())) place(*thing);
    // Back to what it was before, not simply to false, as a caller may have wanted quiet too.
    quiet = wasQuiet;
}
