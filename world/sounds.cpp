#include "world/sounds.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "world/world.h"

namespace {

/// Starts a sound on a source of the object that has nothing to play.
Ref<AudioSource> playOn(Object& object, const AudioClip& clip, float volume, bool isLooping) {
    Ref<AudioSource> free;
    for (auto& one : object.allComponents())
        if (auto source = dynamic_cast<AudioSource*>(one.get()); source && !source->isPlaying()) free = source;
    if (!free) free = object.add<AudioSource>();
    free->volume = volume;
    free->isLooping = isLooping;
    SoundManager::instance->playOn(free, clip);
    return free;
}

}  // namespace

float WorldSounds::loudness(Vec2 from) {
    auto camera = mainCamera();
    if (!camera) return 1;
    Rect view = camera->view();
    Vec2 away = from - view.middle(), size = view.size();
    return std::clamp(1.5f - std::max(std::abs(away.x / size.x), std::abs(away.y / size.y)), 0.f, 1.f);
}

void WorldSounds::soundFrom(const AudioClip& clip, Vec2 from) {
    constexpr float isLong = 1.9f;
    auto world = World::instance.get();
    auto isHeard = [&](auto& one) {
        auto source = dynamic_cast<AudioSource*>(one.get());
        return source && source->clip == clip && source->isPlaying();
    };
    if (world && clip.length() > isLong && std::ranges::any_of(world->object().allComponents(), isHeard)) return;
    float volume = !world || world->isQuiet() ? 0 : loudness(from);
    if (volume > 0) playOn(world->object(), clip, volume, false);
}

void WorldSounds::say(const AudioClip& clip, Vec2 from) {
    float volume = World::instance->isQuiet() ? 0 : loudness(from);
    if (volume <= 0) return;
    hush();
    voice = playOn(World::instance->object(), clip, volume, false);
}
void WorldSounds::hush() {
    if (voice) std::exchange(voice, nullptr)->stop();
}

void WorldSounds::loop(const AudioClip& clip, Object& from) {
    auto world = World::instance.get();
    if (!world) return;
    auto isSame = [&](auto& one) { return one && &one->object() == &from && one->clip == clip && one->isPlaying(); };
    if (std::ranges::none_of(world->loops, isSame)) world->loops.push_back(playOn(from, clip, loudness(from.position()), true));
}
void WorldSounds::endLoop(const AudioClip& clip, const Object& from) {
    for (auto& one : from.allComponents())
        if (auto source = dynamic_cast<AudioSource*>(one.get()); source && source->clip == clip) source->stop();
}

void WorldSounds::playTune(const AudioClip& clip, Ref<Object> from) {
    if (tuneFrom) endTune(*tuneFrom);
    tuneFrom = from;
    tune = clip;
    loop(tune, *from);
}
void WorldSounds::endTune(const Object& from) {
    if (!isTuneOf(from)) return;
    endLoop(tune, from);
    tuneFrom = nullptr;
}

void WorldSounds::updateSounds() {
    auto hasEnded = [](auto& source) { return !source || (!source->isPlaying() && source->time() == 0); };
    std::erase_if(loops, hasEnded);  // behind a scene on top they only pause
    for (auto& source : loops) source->volume = loudness(source->position());
    if (tuneFrom && !tuneFrom->isActive()) tuneFrom = nullptr;
}
