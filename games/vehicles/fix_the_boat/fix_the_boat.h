#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/bare_spot.h"
#include "core/repair/repair.h"
#include "engine/animator.h"

namespace fix_the_boat {

/// Lays soap bubbles on the boat.
class Scrubber : public Tool {
public:
    COMPONENT(Scrubber, Tool, foam, soapBubble, hull)
    Ref<Object> foam, soapBubble;
    Ref<Collider> hull;
    int laid = 0;  ///< bubbles laid

protected:
    void work() override;
    void rest() override;

private:
    Vec2 startPlace;
};

/// Washes the bubbles away that lie below it.
class Bucket : public Tool {
public:
    COMPONENT(Bucket, Tool, foam, water, pail)
    Ref<Object> foam, water;
    Ref<Object> pail;  ///< tilts to pour

protected:
    void work() override;
    void rest() override;

private:
    void pour(bool isPouring);
};

/// A fish that may be the wished one.
class Fish : public Drag {
public:
    COMPONENT(Fish, Drag)
    void released() override;
};

/// A boat is patched, nailed, scrubbed, rinsed and painted, and then catches fish.
class FixTheBoatGame : public MiniGameManager {
public:
    MANAGER(FixTheBoatGame, MiniGameManager, holes, patchRow, hammer, scrubber, bucket, brush, surface, colourTabs, arrow, boat,
            dirt, mast, stripes, beach, swell, swimmers, monkey, thoughtBubble, wished, fishes, fishPlaces, fishTemplate,
            patchPictures, face, seasick, ticklish, proud, rim, sparkleSound, yaySound, noSound, scrubbingSound, showerSound,
            slideSound, splashSound, popSound, helloSound, cheerSound)
    OPERATIONS(FixTheBoatGame, setSail)
    enum Step { patching, nailing, scrubbing, rinsing, painting, sailing, fishing } step = patching;
    std::vector<Ref<Object>> holes;
    Ref<Object> patchRow;  ///< holds the patches
    Ref<NailHammer> hammer;
    Ref<Scrubber> scrubber;
    Ref<Bucket> bucket;
    Ref<RepairBrush> brush;
    Ref<PaintSurface> surface;
    Ref<Object> colourTabs, arrow;
    Ref<Animator> boat;
    std::vector<Ref<Sprite>> dirt;
    Ref<Object> mast;          ///< with the sail
    Ref<Sprite> stripes;       ///< on the sail, in the colour that the child has used last
    Ref<Object> beach, swell;  ///< one stays behind when the boat sails, the other comes up before it
    Ref<Object> swimmers;      ///< come along at sea
    Ref<Animator> monkey;
    Ref<Object> thoughtBubble;
    Ref<Sprite> wished;
    std::vector<Picture> fishes;
    std::vector<Ref<Object>> fishPlaces;
    Ref<Object> fishTemplate;
    std::vector<Picture> patchPictures;
    Ref<Sprite> face;  ///< of the boat
    Picture seasick, ticklish, proud;
    std::vector<Ref<Object>> rim;  ///< where the fish that it has caught look out
    AudioClip sparkleSound, yaySound, noSound, scrubbingSound, showerSound, slideSound, splashSound, popSound, helloSound,
        cheerSound;
    int patched = 0, caught = 0;
    int fishToCome = 4;

    void started() override;
    std::string mistakeInScene() const override;
    void setSail();
    bool deliver(Ref<Fish> fish);
    void scrubbed();
    /// The dirt goes with the first water.
    void wash();
    void showerAt(float x);
    void rinsed();

private:
    void bringPatches();
    void fixed(Ref<Object> which);
    void next(Step to, Ref<Object> tool);
    Routine bringColours();
    Routine sail();
    Routine catchFish();
    Routine bringFish();
    Routine sendFishAway();
    Routine climbIn(Ref<Object> fish, Ref<Object> seat);
    HelpingHand::Move nextMove() override;
    Ref<Object> lastFoam() const;
    std::vector<Ref<Object>> patches;
    std::vector<Ref<Fish>> shoal;
    Ref<Fish> wishedFish;
    BareSpot bare;
};

}  // namespace fix_the_boat
