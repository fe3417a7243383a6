#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/particles.h"
#include "engine/sprite.h"

namespace truck_sizes {

class Crate;

/// A crop in one of three sizes, buried in its mound until the truck is there.
class Crop : public Drag {
public:
    COMPONENT(Crop, Drag)
    Ref<Sprite> sprite;

    void created() override;
    void released() override;
    void bury(const Picture& crop, Vec2 size);

private:
    Routine flyInto(Ref<Crate> crate);
};

/// A crate on the truck, as large as the crop that it is for.
class Crate : public Drop {
public:
    COMPONENT(Crate, Drop, label, content)
    Ref<Sprite> label;    ///< says what belongs in here
    Ref<Sprite> content;  ///< looks out over the edge

    void expect(const Picture& shadow);
    void fill(const Picture& crop);
};

/// A mound over a crop or a toy.
class Mound : public Drop {
public:
    COMPONENT(Mound, Drop, earth, buried)
    std::vector<Ref<Sprite>> earth;  ///< the earth that each dig takes away
    Ref<Object> buried;
    size_t digs = 0;  ///< in this round

    void heapUp();
    void dig();
    void close() { dropCollider->setOn(false); }
    bool isCleared() const { return digs == earth.size(); }
};

class Shovel : public Drag {
public:
    COMPONENT(Shovel, Drag)
    Ref<Animator> animator;

    void created() override;
    void enabled() override;
    void released() override;

private:
    void dig(Ref<Mound> mound);
    void digEnded();
};

/// Nobody wants it on the truck, but it is nice to hold.
class Toy : public Drag {
public:
    COMPONENT(Toy, Drag)
    void bury();
    void free();

private:
    void arrivedHome() override;
    bool isFree = false;
};

/// Three rounds of digging out a crop in three sizes and loading it onto the truck. In the end those who watched get one of each.
class TruckSizesGame : public MiniGameManager {
public:
    MANAGER(TruckSizesGame, MiniGameManager, crops, toys, crates, cropPictures, dugOutPictures, cropShadows, plantPictures,
            plants, mounds, fillImage, shovel, truck, smokeParticle, digHand, hours, cloth, dishes, guests, seats, carSound,
            byeByeSound, helloSound, diggingSound, foundSound, crunchSound)
    std::vector<Ref<Crop>> crops;
    std::vector<Ref<Toy>> toys;
    std::vector<Ref<Crate>> crates;
    std::vector<Picture> cropPictures, cropShadows, plantPictures;
    std::vector<Picture> dugOutPictures;  ///< the crops on the field, larger than in their crates
    std::vector<Ref<Sprite>> plants;      ///< the plants beside the field
    std::vector<Ref<Mound>> mounds;
    Ref<Sprite> fillImage;
    Ref<Object> shovel, truck;
    Ref<Particles> smokeParticle;            ///< hangs over the field while the truck is away
    Ref<SlidingHand> digHand;                ///< shows how to dig
    std::vector<Ref<Object>> hours;          ///< of the day, one for each round
    Ref<Object> cloth;                       ///< for the feast on the field
    std::vector<Ref<Sprite>> dishes;         ///< one crop of each round
    std::vector<Ref<Object>> guests, seats;  ///< a seat's scale is its guest's
    int cropId = 0;                          ///< what grows here in this round
    AudioClip carSound, byeByeSound, helloSound, diggingSound, foundSound, crunchSound;

    void started() override;
    /// One that still hides a crop.
    Ref<Mound> moundToDig() const;
    /// A mound was cleared.
    void uncover(Ref<Object> thing);
    void bringTruck();
    void dropComplete();

private:
    HelpingHand::Move nextMove() override;
    void layOut();
    void arrive();
    void leave();
    void nextRound();
    void growPlants(float size);
    void feast();
    Routine eat(Ref<Object> guest, Ref<Object> dish, Ref<Object> seat);
    Tween drive(const std::string& state, float toX, float seconds);
};

}  // namespace truck_sizes
