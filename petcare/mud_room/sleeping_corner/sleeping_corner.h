#pragma once
#include "engine/sprite.h"
#include "world/props.h"

namespace sleeping_corner {

/// A cat that glows. While it does not, it is night in this corner.
class CatLamp : public SceneTap {
public:
    COMPONENT(CatLamp, SceneTap, lit, night)
    Ref<Object> lit;
    Ref<Sprite> night;  ///< lies over the corner in the dark
    bool isLit() const { return shines; }

protected:
    void answer() override;

private:
    bool shines = false;
};

/// Turns and plays its tune. In the dark that sends whoever lies below it to sleep, also who comes to bed or when the light goes
/// out while it plays, but nobody twice.
class WindBell : public SceneTap {
public:
    COMPONENT(WindBell, SceneTap, place, lamp, tune)
    Ref<Spot> place;
    Ref<CatLamp> lamp;
    AudioClip tune = "music-box";

protected:
    void answer() override;

private:
    Routine play();
    bool isPlaying = false;
};

}  // namespace sleeping_corner
