#pragma once
#include "engine/visual.h"
#include "home/home_screen/props.h"

/// Scenery far behind the islands: it goes along with their row by a share of the way, and rests when they do. What leaves at
/// one side comes back at the other.
class FarScenery : public Component {
public:
    COMPONENT(FarScenery, Component, things, row, share, length)
    std::vector<Ref<Object>> things;
    Ref<Object> row;
    float share = 0.2f;
    float length = 40;  ///< after which it repeats itself; wider than any screen with the widest thing

    void created() override;
    void lateFrame() override;

private:
    std::vector<float> places;
};

/// Where nothing else answers the finger, the sky does: it twinkles, and plays a tune, one note for each touch.
class SkyTap : public HomePress {
public:
    COMPONENT(SkyTap, HomePress, spark, tune)
    Ref<Object> spark;
    std::vector<int> tune;  ///< keys of the xylophone

protected:
    void answer() override;

private:
    size_t note = 0;
};

/// A sky that belongs to some islands. It fades in as the row brings them near.
class IslandSky : public Component {
public:
    COMPONENT(IslandSky, Component, islands, row, distance)
    std::vector<int> islands;  ///< by their numbers in the row
    Ref<Object> row;
    float distance = 24.5f;  ///< from one island to the next

    void started() override { lateFrame(); }
    void lateFrame() override;
};
