#pragma once
#include "core/world/movable.h"
#include "engine/audio.h"

/// What a free-play world is run by, one a scene, on its first object. Each world derives its own.
class World : public Manager {
public:
    MANAGER(World, Manager, from, to, carriedSize, touched, dropped, piled, savedAs)
    Vec2 from, to;          ///< the corners of the world
    float carriedSize = 1;  ///< how much larger a thing is while it is carried
    AudioClip touched = "boing-small", dropped = "drop", piled = "click";
    std::string savedAs;  ///< the file in the data folder that keeps where everything is; without it all begins anew

    /// Silent, and nothing begins to work: while it sets itself up, for half a second, and while it loads.
    bool isQuiet() const { return quiet; }
    void sound(const AudioClip& clip) const;
    /// One voice at a time: it cuts off the one before.
    void say(const AudioClip& clip);
    void hush();

    void save() const;
    void load();

    /// In the draw list: whoever stands further down is nearer.
    static float depthAt(float y) { return (y + 14) / 23 - 2; }
    /// The speed that a push of the spots gives.
    static Vec2 speedOf(Vec2 push) { return push * 0.35f; }

    void created() override;
    void started() override;
    void disabled() override;
    void appPaused(bool isPaused) override;
    std::string mistakeInScene() const override;

private:
    bool quiet = true, isReady = false;
    AudioClip voice;
    std::vector<Ref<Movable>> kept;  ///< all that was there at the start
};
