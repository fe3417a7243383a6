#pragma once
#include "core/game_frame/level_game_manager.h"
#include "engine/particles.h"
#include "engine/until_closed.h"

namespace tap_tap_colouring {

/// A white region of a page. One tap colours it: `Colour` beside it takes its place.
class Region : public Component {
public:
    COMPONENT(Region, Component, reveals)
    Ref<Object> reveals;  ///< comes with the colour, such as one more region
    Ref<Object> coloured;
    bool isTouched = false;

    void created() override;
    void started() override;
    void pressed() override;
    /// Where the bird comes to show it: at the `Spot` beside it, or else in its middle.
    Vec2 place() const;
};

/// One page, from its first white region to the last.
class TapTapColouringPage : public Component {
public:
    COMPONENT(TapTapColouringPage, Component)
    std::vector<Ref<Region>> regions;  ///< all of them, in the order in which the bird shows them

    void created() override;
    void started() override;
    void frame() override;
    void regionColoured();
    /// None if all of them have their colours.
    Ref<Region> nextRegion() const;

private:
    Routine showNext();
    RoutineHandle hint;
    bool hasColoured = false;                 ///< one touch colours one region
    static inline UntilClosed<int> idleTime;  ///< in seconds; goes on counting when the child leaves and comes back
};

/// Pages on which every tap colours something. When one is finished, two buttons offer the next one or the same again.
class TapTapColouringGame : public LevelGameManager {
public:
    MANAGER(TapTapColouringGame, LevelGameManager, pages, bird, confetti, soaking, twitter, slidingIn, complete, cheer)
    std::vector<Ref<Object>> pages;  ///< templates
    Ref<Object> bird;                ///< points at what is still white
    Ref<Particles> confetti;
    AudioClip soaking, twitter, slidingIn, complete, cheer;
    Ref<TapTapColouringPage> page;

    void started() override;
    void showBird(Vec2 place) const;
    void hideBird() const;
    void finishPage();

protected:
    int& savedLevel() override;
    int& levelsPlayed() override { return uncounted = 0; }  // no reward interrupts the pages
    void beginLevel() override;

private:
    void openPage();
    void cheerPage();
    int uncounted = 0;
};

}  // namespace tap_tap_colouring
