#pragma once
#include "core/hint_hand/helping_hand.h"
#include "petcare/closet/closet.h"
#include "petcare/coin_page.h"

namespace baby_room {

// ---- The pets

/// A pet that would like to go somewhere. A tap on it or its thought leads there.
class WishingPet : public Component {
public:
    COMPONENT(WishingPet, Component)
    std::string sceneName;
    void pressed() override;
};

/// Lets some of the pets walk in, each with another wish.
class PetArrival : public Manager {
public:
    /// How a pet shows what it would like to do.
    struct Wish {
        std::string scene, state;
        RECORD(Wish, scene, state)
    };
    MANAGER(PetArrival, Manager, babies, babyPlaces, wishes)
    std::vector<Ref<Pet>> babies;
    std::vector<Ref<Object>> babyPlaces;
    std::vector<Wish> wishes;

    void open(std::string sceneName);
    /// For the hen, which has grown.
    void cheer();
    void started() override;

private:
    Routine walkIn(Ref<Pet> pet, Vec2 place, Wish wish, float delay);
};

// ---- The hen

/// Crawls over the bed from one side to the other. The hen likes it.
class Worm : public Component {
public:
    COMPONENT(Worm, Component)
    void started() override { crawling = run(crawl()); }
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    Routine crawl();
    Tween crawlTo(float ahead, float speed);
    Vec2 offset;
    RoutineHandle crawling;
    bool isHeld = false;
};

/// A tap opens it.
class EggTap : public Component {
public:
    COMPONENT(EggTap, Component)
    void pressed() override;
};

/// Wakes up when it is touched.
class Hen : public Component {
public:
    COMPONENT(Hen, Component)
    void pressed() override;
};

/// Flies a curve over the garden and waits there. When it is touched it flies on, and after a while it comes back.
class Butterfly : public Component {
public:
    COMPONENT(Butterfly, Component)
    void started() override { run(fly()); }
    void pressed() override;

private:
    Routine fly();
    bool isTouched = false;
};

/// Before the pets, the hen lives. It grows with every worm, and the eighth becomes an egg with a smiley in it.
class BabyRoom : public Manager {
public:
    MANAGER(BabyRoom, Manager, hen, bird, wish, worm, worms, eggPanel, egg, coinPage, help, flowers)
    Ref<Hen> hen;
    Ref<Animator> bird;  ///< the hen's figure
    Ref<Object> wish;    ///< that it thinks of
    Ref<Worm> worm;
    Ref<Object> worms;     ///< all that are there
    Ref<Object> eggPanel;  ///< lies over the garden while there is an egg
    Ref<Object> egg;
    Ref<CoinPage> coinPage;
    Ref<HelpingHand> help;
    std::vector<Ref<Object>> flowers;  ///< one more with each worm, until the egg
    int eaten = 0;                     ///< since the last egg
    bool isEggPanelOn = false, isHenGrowing = false;

    bool isBusy() const { return isEggPanelOn || isHenGrowing; }
    void holdWorm(Ref<Worm> worm);
    /// The hen eats it if it is there.
    void letGo(Ref<Worm> worm);
    void openEgg();
    void wake();
    void started() override;
    void frame() override;

private:
    bool hasRoom(float side, float row) const;
    void grow(float seconds);
    Routine spawnWorms();
    void enjoyWorm();
    void showHearts();
    Routine feed();
    Routine layEgg();
    Routine giveSmiley();
    void fallAsleep();
    void countToSleep();
    HelpingHand::Move nextMove() const;
    Call sleeping;
};

}  // namespace baby_room
