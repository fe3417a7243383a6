#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/figure.h"

namespace sort_fish_and_aliens {

enum class Habitat { water, space };

/// Where creatures of a kind belong.
class Zone : public Component {
public:
    COMPONENT(Zone, Component, habitat)
    Habitat habitat = Habitat::water;
};

/// A fish or an alien that floats in, in a bubble.
class FishOrAlien : public Drag {
public:
    COMPONENT(FishOrAlien, Drag, isAbleToDrag, habitat, blastColour, isColourBlast)
    bool isAbleToDrag = true;
    Habitat habitat = Habitat::water;
    std::vector<Colour> blastColour{{1, 1, 1},
                                    {0, 0, 1},
                                    {0, 1, 0},
                                    {0, 1, 1},
                                    {1, 0, 1},
                                    {1, 0, 0},
                                    {1, 235 / 255.f, 4 / 255.f},
                                    {1, 235 / 255.f, 4 / 255.f},
                                    {1, 0, 0.5f},
                                    {1, 0, 0},
                                    {1, 0, 1}};
    bool isColourBlast = true;  ///< its bubble bursts in one of these colours
    Ref<Object> costume;        ///< as one of the others, until the child takes it up

    void arrive();
    void pressed() override;
    void released() override;
    void updateLayer(int number);
    void goTo(Vec2 home, float size);
    void ride(Ref<Object> whale, size_t seat);
    /// For one more of its kind.
    void cheer();
    /// Through the water's surface and back.
    void leap();

private:
    void undress();
    void sortIn();
    void protest();
    void burst();
};

/// At home in the sea and above it: it comes last, is right in both worlds, and grows.
class LittleWhale : public Drag {
public:
    COMPONENT(LittleWhale, Drag)
    void released() override;
};

/// Blows water up whenever it is touched.
class Whale : public SceneTap {
public:
    COMPONENT(Whale, SceneTap, fountain)
    Ref<Object> fountain;

protected:
    void answer() override;

private:
    Call drying;
};

/// How sea and sky lie for a while, and where everybody is then.
struct World {
    RECORD(World, turn, sea, until, guest, monkey, bunny, aliens, fish)
    float turn = 0;  ///< at 90 the sea stands on the right, at 180 it hangs above
    Ref<Object> sea;
    int until = 0;                          ///< somebody has so many
    Ref<Object> guest, monkey, bunny;       ///< places
    std::vector<Ref<Object>> aliens, fish;  ///< where those that were sorted stay
};

/// The monkey collects the aliens in space, the rabbit the fish in the water. All stay. Whoever has enough first
/// has won the cup, which the child then sends up on the fountain of a whale.
class SceneManagerSortFishAndAlien : public MiniGameManager {
public:
    MANAGER(SceneManagerSortFishAndAlien, MiniGameManager, worlds, monkey, bunny, allAlien, allFish, blastPrefab, monkeyUi,
            bunnyUi, totalRound, boingSound, cheerKidSound, yaySound, splashSound, littleWhale, whale, waves, costumes)
    std::vector<World> worlds;  ///< one after another; the last one for the cup
    size_t worldNumber = 0;
    Ref<Object> monkey, bunny;
    std::vector<Ref<FishOrAlien>> allAlien, allFish;
    Ref<Object> blastPrefab, monkeyUi, bunnyUi;
    int monkeyScore = 0, bunnyScore = 0;
    Ref<Object> cup;  ///< rides on the fountain, once there is a winner
    int totalRound = 5;
    AudioClip boingSound, cheerKidSound, yaySound, splashSound;
    Ref<LittleWhale> littleWhale;
    Ref<Whale> whale;                   ///< what becomes of it. It comes for the cup
    Ref<Object> waves;                  ///< the water before it
    std::vector<Ref<Object>> costumes;  ///< for fish and for aliens, towards the end

    void started() override;
    /// Returns where it may stay.
    Ref<Object> count(const FishOrAlien& creature);
    void createFishOrAlien();
    const World& world() const { return worlds.at(worldNumber); }
    /// Where water and sky meet beside a place.
    Vec2 surfaceAt(Vec2 place) const;
    /// Where somebody stays who belongs there.
    Vec2 placeOf(const Object& home) const;
    /// The child has touched the whale.
    void spout();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void introduce();
    Routine turnOver();
    void turnZones();
    Tween moveTo(Ref<Object> who, Vec2 place, float time);
    Ref<FishOrAlien> fetch(int aliens, int fish);
    Ref<FishOrAlien> waiting;  ///< the next one, just out of view
    Routine delayOnWinPop(Ref<Object> winner);
    Routine welcomeLittleWhale();
    std::vector<Ref<FishOrAlien>> aliens, fish;  ///< sorted ones
    int spouts = 0;
    Vec2 cupPlace;  ///< on the whale
};

}  // namespace sort_fish_and_aliens
