#pragma once
#include <map>

#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/standstill.h"
#include "engine/sprite.h"

namespace balloon_feeding {

/// A balloon with a hungry friend. Its stars say how much food belongs to it.
class HotAirBalloon : public Drop {
public:
    COMPONENT(HotAirBalloon, Drop, ripe)
    Ref<Object> ripe;  ///< what it is between two rounds: a giant fruit or cake
    int noOfStarActivated = 0;
    Ref<Object> player, stars;
    std::vector<Ref<Object>> gathered;  ///< for the picnic, in the basket

    void act(const std::string& state);
    /// White stars in the middle of its band wait for so much food.
    void showStars(int count);
    /// With each bite it gets lighter, and one more star shines.
    void rise(int bites, int ofAll);
    void ripen(const Picture& food);
};

/// Some foods of one kind that the child carries together, and then hands to the friend one by one. They are its children.
class FoodGroup : public Drag {
public:
    COMPONENT(FoodGroup, Drag)
    Ref<HotAirBalloon> drop;

    void arrive();
    void released() override;
    bool fits(const HotAirBalloon& balloon) const;

private:
    Routine feed();
};

/// Four rounds, each a little higher in the sky, up to a planet where somebody very large is hungry, too.
class SceneManagerBalloonFeeding : public MiniGameManager {
public:
    MANAGER(SceneManagerBalloonFeeding, MiniGameManager, balloons, clouds, stars, thoughtFoodSprite, ripeFood, players,
            thoughtFoodPrefab, thoughtFoodParent, round, bg, yaySound, byeByeSound, appearSound, helloSound, boingSound,
            balloonPopSound, planet, blanket, giant, alien, met, numbers, burp, high)
    /// They hang in the objects that move them, so that a balloon can swell while it bobs.
    std::vector<Ref<HotAirBalloon>> balloons;
    std::vector<Ref<Object>> clouds, stars, players;
    std::vector<Picture> thoughtFoodSprite, ripeFood;  ///< the same foods, small and as large as a balloon
    Ref<Object> thoughtFoodPrefab, thoughtFoodParent;
    int counter = 0;  ///< groups delivered in this round
    int round = 4;
    Ref<Object> bg;
    Ref<Object> planet, blanket, alien;  ///< where they land, what is laid there for the food, and who lives there
    Ref<Object> giant;                   ///< comes up behind the planet
    Ref<Object> high;                    ///< where the hand pulls the balloons to
    std::vector<Ref<Object>> met;        ///< two in the second round, two in the third; from then on they fly along
    bool isBobbing = true;               ///< the balloons go on bobbing
    int noOfStar[2] = {};
    std::vector<int> food;  ///< one for each round
    Ref<FoodGroup> thoughtFoodParents[2];
    AudioClip yaySound, byeByeSound, appearSound, helloSound, boingSound, balloonPopSound, burp;
    std::vector<AudioClip> numbers;  ///< the bites are counted

    bool isClimbing = false;  ///< the child pulls them up

    void started() override;
    void frame() override;
    void delivered(Ref<HotAirBalloon> to);
    size_t foodOfRound() const { return static_cast<size_t>(food.at(roundCount)); }

protected:
    HelpingHand::Move nextMove() override;

private:
    void howManyStarsToActivate();
    void playerInstantiate();
    void gather(Ref<HotAirBalloon> balloon);
    Routine climb();
    void takeAlong();
    void hopTo(Ref<Object> one, Vec2 place, float size);
    Routine endGame();
    Routine feedGiant();
    void bob();
    Routine raiseBalloons();
    Routine balloonAnimationWork(int balloonNumber, float yPos, float time);
    Routine starActivateDeactivate(bool status, float time, float scale);
    Routine bringClouds();
    Ref<FoodGroup> thoughtFoodInstantiate(Ref<Object> cloud, int count);
    float pulled();
    RoutineHandle bobbing[2];
    float climbed = 0, aim = 0;  ///< towards the next sky
    std::map<int, float> fingerHeights;
    Standstill standstill;
};

}  // namespace balloon_feeding
