#pragma once
#include <gtest/gtest.h>

#include <set>

#include "engine/camera.h"
#include "engine/play.h"
#include "engine/test_device.h"
#include "world/spot.h"

/// The twelve kinds of fruit and vegetables: whatever works on food has to know them all.
std::vector<Ref<Object>> freshFoods();

/// The app ends without a word while a child plays in a world, even in the middle of a move, and begins again, so many times.
/// Nothing is lost or there twice, and all that has rested for ten seconds is about where it was.
void playWithSuddenEnds(const std::string& scene, int times, const TypeInfo& kept = Movable::type(), TestDevice tablet = {},
                        float mostMoved = 3);

/// A child in a free-play world.
struct InWorld : testing::Test {
    /// Waits until the view has flown about, where a world begins with that.
    explicit InWorld(const std::string& scene);
    /// The view stays inside the world, as it does for a child.
    static void look(Vec2 middle);

    /// A child who taps things and carries them to each other and anywhere. After each move every thing is in one place, lies
    /// within the world and can be touched; at the end nothing is missing but what the world can spare and what is `usedUp`.
    void playAtRandom(int moves, const std::set<std::string>& usedUp = {});
    /// Puts somebody into each place that takes him, behind open doors and curtains too, and pulls him out by what is seen of
    /// him.
    void takeEverybodyOut();

    /// Throws somebody out of each place that takes him: he comes down in view, dry, before no button, lever or free place, and
    /// not as if he were in another one. But for `crowded` ones, all about which answers a finger.
    void throwEverybodyOut(const std::string& crowded = "none");

    /// Strews small things about as a child would, and takes each thing in view by what is seen of it: nothing lies behind
    /// something or in it for good.
    void takeAllThatIsSeen(int strewn);

    /// Takes an apple off what holds it, with a finger right below what is seen of it: the holder is met, and hands it on.
    void takeOffByItsLowerEdge(Ref<Movable> apple);

    /// Lets somebody and some food go over each place that takes them: nobody who stands before it may catch them.
    void letGoOverEachPlace();

    /// Begins to push the view on each door and shutter: the view goes along, and what wants a tap stays as it is.
    void pushTheViewFromEachDoor();

    Play game;
};

/// In one region of it: places are counted from its middle, and the others are left in peace.
struct Region : InWorld {
    Region(const std::string& scene, const std::string& name)
        : InWorld(scene), region(findObject(name)), middle(region->position().x) {}
    void look(float x, float y = 0) {
        InWorld::look({middle + x, y});
        game.wait(0.1f);
    }
    Ref<Object> thing(const char* path) const { return region->child(path); }

    Ref<Object> region;
    float middle;
};
