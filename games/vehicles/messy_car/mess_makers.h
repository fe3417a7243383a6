#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace messy_car {

/// Somebody or something that dirties the car where the child taps it. One act ends before the next begins.
class MessMaker : public Component {
public:
    COMPONENT(MessMaker, Component, animator, acting, actionSound, soundDelay, splashes, blast, floorMark, floorPictures,
              splatSound, driverFeels)
    Ref<Animator> animator;
    std::string acting;
    AudioClip actionSound;
    float soundDelay = 0;
    std::vector<Ref<Object>> splashes;   ///< what stays on the car, one of these templates
    Ref<Object> blast;                   ///< what flies about when it lands
    Ref<Object> floorMark;               ///< what drips on the ground
    std::vector<Picture> floorPictures;  ///< and its pictures
    AudioClip splatSound{"splat"};
    std::string driverFeels = "drive_giggle";

    void makeMess(Vec2 place, Ref<Object> part);
    /// The child wants it on the stage.
    virtual void enter();

protected:
    virtual Routine act(Vec2 place) = 0;
    void perform();
    void splash(Vec2 place) { splash(place, static_cast<float>(randomInt(0, 360))); }
    void splash(Vec2 place, float turn);
    virtual Ref<Object> nextSplash() { return randomOf(splashes); }
    /// Where the floor gets a mark: somewhere below what was hit.
    virtual Vec2 dripsAt(Vec2 place) const { return {place.x, randomFloat(-2.54f, -1.43f)}; }
    int floorMarks = 1;

private:
    Routine play(Vec2 place);
    void markFloor(Vec2 place);
    Ref<Object> target;  ///< the part of the car that was tapped
};

// ---- Throwing

/// Throws something from its hand.
class Thrower : public MessMaker {
public:
    COMPONENT(Thrower, MessMaker, missile, handPlace)
    Ref<Object> missile, handPlace;

protected:
    Routine act(Vec2 place) override;
    virtual void launched() {}
    virtual void landed() {}
    float windUp = 0.25f, flight = 0.2f, rest = 0;
    bool isTurned = true;  ///< its splashes lie any way round
};

class Raccoon : public Thrower {
public:
    COMPONENT(Raccoon, Thrower)
    Raccoon() { soundDelay = rest = 0.2f; }
};

class Rooster : public Thrower {
public:
    COMPONENT(Rooster, Thrower)
    Rooster() { soundDelay = 0.23f, windUp = 0.3f; }
};

class ShoeCat : public Thrower {
public:
    COMPONENT(ShoeCat, Thrower)
    ShoeCat() { windUp = 0.45f, rest = 0.6f; }
};

class Monkey : public Thrower {
public:
    COMPONENT(Monkey, Thrower)
};

class Crow : public Thrower {
public:
    COMPONENT(Crow, Thrower, drip)
    Ref<Object> drip;  ///< stays on its perch until the next time
    Crow() { windUp = 0.3f, rest = 0.7f, isTurned = false, floorMarks = 2; }

protected:
    Routine act(Vec2 place) override;
};

class Skunk : public Thrower {
public:
    COMPONENT(Skunk, Thrower)
    Skunk() { windUp = 0.4f, rest = 0.2f, isTurned = false; }
};

class Dragon : public Thrower {
public:
    COMPONENT(Dragon, Thrower)
    Dragon() { soundDelay = 0.2f, windUp = 0.2f, flight = 0.6f, rest = 0.5f; }

protected:
    Routine act(Vec2 place) override;
};

/// Water balloons of many colours; the splash has the colour of its balloon.
class Slingshot : public Thrower {
public:
    COMPONENT(Slingshot, Thrower, balloon, balloonPictures, blasts, frontRope, idleRope)
    Ref<Object> balloon;                   ///< waits in the sling
    std::vector<Picture> balloonPictures;  ///< one for each splash
    std::vector<Ref<Object>> blasts;       ///< the same
    Ref<Object> frontRope, idleRope;
    int balloonNumber = 0;  ///< the colour of the loaded one

    Slingshot() { windUp = 0; }
    void started() override { loadNext(); }
    void loadNext();

protected:
    void launched() override;
    void landed() override { loadNext(); }
    Ref<Object> nextSplash() override { return splashes.at(balloonNumber); }

private:
    void load(bool isLoaded);
};

// ---- Shooting

/// Turns towards the car and shoots a jet at it.
class Shooter : public MessMaker {
public:
    COMPONENT(Shooter, MessMaker, gun, muzzle, jet)
    Ref<Object> gun;  ///< what turns; it points to the left
    Ref<Object> muzzle;
    Ref<Object> jet;  ///< one unit long, from its place to the right

protected:
    Routine act(Vec2 place) override;
    float turnTime = 0.1f, splashTime = 0.3f, rest = 0.6f;
    bool liesAlong = false;  ///< its splash lies along the shot
};

class RayGun : public Shooter {
public:
    COMPONENT(RayGun, Shooter)
    RayGun() { liesAlong = true; }
};

class SlimeGun : public Shooter {
public:
    COMPONENT(SlimeGun, Shooter)
    SlimeGun() { splashTime = 0.4f, rest = 0.55f; }

protected:
    Vec2 dripsAt(Vec2) const override { return {position().x, -2}; }  // it leaks, always into the same puddle
};

class Elephant : public Shooter {
public:
    COMPONENT(Elephant, Shooter)
    Elephant() { turnTime = 0.15f, splashTime = 0.4f, rest = 0.3f; }
};

// ---- Striking

/// Rushes at the car, hits it and goes back.
class Striker : public MessMaker {
public:
    COMPONENT(Striker, MessMaker, reach)
    Vec2 reach;  ///< from what hits to the object's place

protected:
    Routine act(Vec2 place) override;
    float delay = 0, strikeTime = 0.1f, stay = 0, rest = 0;
};

class BoxingGlove : public Striker {
public:
    COMPONENT(BoxingGlove, Striker)
    BoxingGlove() { delay = 0.1f, strikeTime = 0.05f, rest = 0.35f; }
};

class WreckingBall : public Striker {
public:
    COMPONENT(WreckingBall, Striker)
    WreckingBall() { stay = 0.5f; }
};

/// A head on a spring that stretches as far as the child wants.
class SpringHammer : public MessMaker {
public:
    COMPONENT(SpringHammer, MessMaker, head, spring)
    Ref<Object> head, spring;

    void started() override { stretch(restLength); }

protected:
    Routine act(Vec2 place) override;

private:
    static constexpr float restLength = 1.5f, restTurn = 20;
    void stretch(float length);
};

// ---- Smashing what has fallen from the sky

/// Something falls down beside it, and it sends that to the car.
class Smasher : public MessMaker {
public:
    COMPONENT(Smasher, MessMaker, fallen, fallsFrom, fallsTo, radius, offset)
    Ref<Object> fallen;
    int fallsFrom = 0, fallsTo = 0;  ///< it lands anywhere between
    float radius = 0;                ///< of what lies with its middle on its place
    float offset = 2.5f;             ///< so far from it stands who smashes it

    void enter() override;

protected:
    void drop();
    float rest = 0;
};

/// Stamps on it, and the pieces fly.
class Stamper : public Smasher {
public:
    COMPONENT(Stamper, Smasher, pieces, dust)
    Ref<Object> pieces, dust;

protected:
    Routine act(Vec2 place) override;
    float nextAfter = 0;
};

class Dino : public Stamper {
public:
    COMPONENT(Dino, Stamper)
    Dino() { nextAfter = 0.2f, rest = 1.25f; }
};

class Yeti : public Stamper {
public:
    COMPONENT(Yeti, Stamper)
    Yeti() { rest = 1.1f; }
};

class Rhino : public Smasher {
public:
    COMPONENT(Rhino, Smasher)
    Rhino() { rest = 0.75f; }

protected:
    Routine act(Vec2 place) override;
};

/// A tap on what lies ready sends it somewhere onto the car.
class MessTap : public Component {
public:
    COMPONENT(MessTap, Component, parent)
    Ref<MessMaker> parent;
    void pressed() override;
};

}  // namespace messy_car
