/*
 * Moves and fades the scenery as the row of islands scrolls, and answers taps on the sky with
 * notes.
 */
#include "home/home_screen/air.h"

#include <cmath>

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

void FarScenery::created() {
    for (auto& thing : things) places.push_back(thing->localPosition().x);
}

void FarScenery::lateFrame() {
    float shift = row->localPosition().x * share;
    // The remainder lies between minus and plus half the length: with 40, a sum of 25 becomes -15.
    for (size_t i = 0; i < things.size(); i++)
        things[i]->setLocalPosition({std::remainder(places[i] + shift, length), things[i]->localPosition().y});
}

void SkyTap::answer() {
    copyAt(spark, touchingFinger().position());
    play(AudioClip("xylophone-" + std::to_string(tune.at(note))), {.overlaps = true});
    note = (note + 1) % tune.size();
}

void IslandSky::lateFrame() {
    // Starting from distance keeps the alpha from falling below 0; halfway to an island, 12.25 of
    // 24.5, gives 0.5.
    float nearest = distance, place = -row->localPosition().x;
    for (int island : islands) nearest = std::min(nearest, std::abs(place - static_cast<float>(island) * distance));
    get<Visual>()->colour.a = 1 - nearest / distance;
}
