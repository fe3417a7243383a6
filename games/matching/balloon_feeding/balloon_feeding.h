#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace balloon_feeding {

/// A balloon with a hungry friend. Its stars say how much food belongs to it. It hangs in an object that moves it, so that it can
/// swell while it bobs.
class HotAirBalloon : public Drop {
public:
    COMPONENT(HotAirBalloon, Drop, stars)
    std::vector<Ref<Object>> stars;
    int starsLit = 0;
    Ref<Figure> passenger;

    Ref<Object> whole() const { return object().parent(); }
    void act(const std::string& state);
    Routine light(int count, float pace);
    void putOut();
    /// Up and down for ever, first so far.
    Routine bob(float by);
};

/// Some foods of one kind that the child carries together. They are its children. The balloon that they are let go on decides,
/// also where the one that they fit is just beside it.
class FoodGroup : public Drag {
public:
    COMPONENT(FoodGroup, Drag)
    void released() override;
    bool fits(const HotAirBalloon& balloon) const;

private:
    Routine feed(Ref<HotAirBalloon> balloon);
};

/// Four rounds, each a little higher in the sky.
class BalloonFeedingGame : public MiniGameManager {
public:
    MANAGER(BalloonFeedingGame, MiniGameManager, balloons, clouds, friends, foodPictures, foodTemplate, groupTemplate, sky,
            yaySound, byeByeSound, flyingSound, helloSound, cloudSound, popSound, biteSound)
    std::vector<Ref<HotAirBalloon>> balloons;
    std::vector<Ref<Object>> clouds, friends;
    std::vector<Picture> foodPictures;
    Ref<Object> foodTemplate, groupTemplate;
    Ref<Object> sky;
    AudioClip yaySound, byeByeSound, flyingSound, helloSound, cloudSound, popSound, biteSound;

    void started() override;
    void delivered(Ref<HotAirBalloon> to);

protected:
    HelpingHand::Move nextMove() override;

private:
    void seatFriends();
    Routine rise();
    Routine beginRound(float pace);
    Ref<FoodGroup> fill(Ref<Object> cloud, int count);
    Routine flyOn();
    Routine flyAway();
    std::vector<int> food;  ///< one for each round
    std::vector<Ref<FoodGroup>> offered;
};

}  // namespace balloon_feeding
