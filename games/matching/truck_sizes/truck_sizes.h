#pragma once
#include <span>

#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/group.h"
#include "engine/particles.h"
#include "engine/sprite.h"

namespace truck_sizes {

class Crate;

/// A crop in one of three sizes, buried in its mound until the truck is there.
class Crop : public Drag {
public:
    COMPONENT(Crop, Drag)
    Ref<Sprite> spriteRenderer;
    Ref<Box> objCollider;
    Vec2 defaultScale;

    void created() override;
    void released() override;
    void setDefaultPos();
    void resetPos();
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

/// A mound over a crop or a toy, which is its fifth child.
class Mound : public Drop {
public:
    COMPONENT(Mound, Drop, mudList, size)
    float size = 1;                    ///< lets guess what it hides
    std::vector<Ref<Sprite>> mudList;  ///< the earth that each dig takes away
    int dropCount = 0;                 ///< digs in this round
    Ref<Box> objCollider;

    void created() override;
    void resetMud();
    /// Earth in summer, later leaves and snow: a picture for each dig.
    void heap(std::span<const Picture> layers);
    void dig();
    bool isCleared() const { return dropCount == 3; }
    Ref<Object> buried() const { return object().child(4); }
};

class Shovel : public Drag {
public:
    COMPONENT(Shovel, Drag)
    Ref<Animator> animator;

    void created() override;
    void enabled() override;
    void dragged() override;
    void released() override;
    void onCompleteDrag();

private:
    Ref<Mound> moundBelow() const;
    void thrust(Ref<Mound> mound);
    void putAway();
    Ref<Mound> swept;
    float stroke = 0;  ///< so far over that mound
};

/// Nobody wants it on the truck, but it is nice to hold.
class Toy : public Drag {
public:
    COMPONENT(Toy, Drag)
    void resetPos() { setPosition(defaultPosition); }
    void bury();
    void free();

private:
    void arrivedHome() override;
    bool isFree = false;
};

/// The last crop is as large as a house. Whoever takes hold of it and lets go has pulled once.
class GiantCrop : public Component {
public:
    COMPONENT(GiantCrop, Component, crop, ground)
    Ref<Object> crop;
    Ref<Group> ground;  ///< cuts off what is still in the earth
    int pulls = 0;

    void pressed() override;
    void dragged() override;
    void released() override;
    void leapOut();

private:
    Vec2 grip;
};

/// Three rounds of digging out a crop in three sizes and loading it onto the truck. Then all who have watched help to
/// pull out the largest one.
class SceneManagerTruckSizes : public MiniGameManager {
public:
    MANAGER(SceneManagerTruckSizes, MiniGameManager, allDragItems, toyItems, allDropItems, allDragSprites, allDragShadows,
            allOtherSprites, otherSpriteRenderer, allMudDropItems, fillImage, shovel, truck, smokeParticle, hand1, seasons, giant,
            giants, guests, seats, neighbours, heaps, flurries, find, finds, collector, cab, cabs, drivers, carSound, byeByeSound,
            helloSound, diggingSound, foundSound, bumpSound)
    std::vector<Ref<Crop>> allDragItems;
    std::vector<Ref<Toy>> toyItems;
    std::vector<Ref<Toy>> draggableToys;  ///< dug out, waiting for the truck
    std::vector<Ref<Crate>> allDropItems;
    std::vector<Picture> allDragSprites, allDragShadows;
    std::vector<Picture> allOtherSprites;          ///< as many for each season
    std::vector<Ref<Sprite>> otherSpriteRenderer;  ///< the plants beside the field
    std::vector<Ref<Mound>> allMudDropItems;
    Ref<Sprite> fillImage;
    Ref<Object> shovel, truck;
    Ref<Particles> smokeParticle;      ///< hangs over the field while the truck is away
    Ref<SlidingHand> hand1;            ///< shows how to dig
    std::vector<Ref<Object>> seasons;  ///< one for each round
    Ref<GiantCrop> giant;
    std::vector<Picture> giants;             ///< like `allDragSprites`
    std::vector<Ref<Object>> guests, seats;  ///< who helps, and where; a seat's scale is its guest's
    std::vector<Ref<Object>> neighbours;     ///< who look out of the holes
    std::vector<Picture> heaps;              ///< as many for each season as a mound has layers
    std::vector<Ref<Object>> flurries;       ///< what flies where the spade sweeps, from the second round on
    Ref<Object> find;                        ///< a template for what comes to light before the crop does,
    std::vector<Picture> finds;              ///< how that looks, one after another,
    Ref<Object> collector;                   ///< and who catches it
    Ref<Sprite> cab;                         ///< of the truck
    std::vector<Picture> cabs;               ///< how it looks in each round
    std::vector<FigureName> drivers;         ///< and who drives it
    int digCount = 0;                        ///< crops uncovered in this round
    int dragSpriteId = 0;
    AudioClip carSound, byeByeSound, helloSound, diggingSound, foundSound, bumpSound;

    void started() override;
    /// A mound was cleared.
    void uncover(Ref<Object> thing);
    /// There was something else in the earth.
    Routine throwFind(Vec2 from);
    void gameStart();
    void dropComplete();
    void enableSmoke() { smokeParticle->play(); }
    void disableSmoke() { smokeParticle->stop(); }
    void pulled();
    std::string mistakeInScene() const override;

private:
    HelpingHand::Move nextMove() override;
    void layOut();
    void arrangeMounds();
    void arrive();
    void leave();
    void nextRound();
    void growPlants(float size);
    Routine peep(Ref<Object> mound);
    void findGiant();
    Routine loadGiant();
    size_t found = 0;
    Tween drive(const std::string& state, float toX, float seconds);
};

}  // namespace truck_sizes
