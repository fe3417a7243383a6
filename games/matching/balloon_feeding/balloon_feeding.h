#pragma once
#include "core/drag/belonging.h"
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

/// Some foods of one kind that the child carries together. They are its children, as many as its balloon has stars.
class FoodGroup : public Belonging<HotAirBalloon> {
public:
    COMPONENT(FoodGroup, Belonging<HotAirBalloon>)

protected:
    bool fits(const HotAirBalloon& balloon) const override;
    void placed(Ref<HotAirBalloon> balloon) override;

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

private:
    void seatFriends();
    Routine rise();
    Routine beginRound(float pace);
    Ref<FoodGroup> fill(Ref<Object> cloud, int count);
    Routine flyOn();
    Routine flyAway();
    std::vector<int> food;  ///< one for each round
};

}  // namespace balloon_feeding
