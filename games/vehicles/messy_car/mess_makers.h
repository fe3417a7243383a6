#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace messy_car {

/// Somebody or something that dirties the car where the child taps it. One act ends before the next begins.
class MessMaker : public Component {
public:
    COMPONENT(MessMaker, Component, animator, animName, actionAudio, soundDelay, splashPrefabs, blastPrefab, floorSplashPrefab,
              splashSprite, splatAudio, driverFeels)
    Ref<Animator> animator;
    std::string animName;
    AudioClip actionAudio;
    float soundDelay = 0;
    std::vector<Ref<Object>> splashPrefabs;  ///< what stays on the car, one of these templates
    Ref<Object> blastPrefab;                 ///< what flies about when it lands
    Ref<Object> floorSplashPrefab;           ///< what drips on the ground
    std::vector<Picture> splashSprite;       ///< and its pictures
    AudioClip splatAudio{"splat"};
    std::string driverFeels = "drive_giggle";

    void makeMess(Vec2 place, Ref<Object> part);
    /// The child wants it on the stage.
    virtual void enter();

protected:
    virtual Routine act(Vec2 place) = 0;
    void perform();
    void splash(Vec2 place) { splash(place, static_cast<float>(randomInt(0, 360))); }
    void splash(Vec2 place, float turn);
    virtual Ref<Object> nextSplash() { return randomOf(splashPrefabs); }
    int floorMarks = 1;

private:
    Routine play(Vec2 place);
    void SpawnFloorSplash(float x);
    Ref<Object> splashParent;  ///< the part of the car that was tapped
};

// ---- Throwing

/// Throws something from its hand.
class Thrower : public MessMaker {
public:
    COMPONENT(Thrower, MessMaker, throwPrefab, handPos)
    Ref<Object> throwPrefab, handPos;

protected:
    Routine act(Vec2 place) override;
    virtual void launched() {}
    virtual void landed() {}
    float windUp = 0.25f, flight = 0.2f, rest = 0;
    bool isTurned = true;  ///< its splashes lie any way round
};

class MessyCar_Raccon : public Thrower {
public:
    COMPONENT(MessyCar_Raccon, Thrower)
    MessyCar_Raccon() { soundDelay = rest = 0.2f; }
};

class MessyCar_Rooster : public Thrower {
public:
    COMPONENT(MessyCar_Rooster, Thrower)
    MessyCar_Rooster() { soundDelay = 0.23f, windUp = 0.3f; }
};

class MessyCar_Shoes : public Thrower {
public:
    COMPONENT(MessyCar_Shoes, Thrower)
    MessyCar_Shoes() { windUp = 0.45f, rest = 0.6f; }
};

class MessyCar_Monkey : public Thrower {
public:
    COMPONENT(MessyCar_Monkey, Thrower)
};

class MessyCar_Crow : public Thrower {
public:
    COMPONENT(MessyCar_Crow, Thrower)
    MessyCar_Crow() { windUp = 0.3f, rest = 0.7f, isTurned = false, floorMarks = 2; }
};

class MessyCar_Skunk : public Thrower {
public:
    COMPONENT(MessyCar_Skunk, Thrower)
    MessyCar_Skunk() { windUp = 0.4f, rest = 0.2f, isTurned = false; }
};

class MessyCar_Dragon : public Thrower {
public:
    COMPONENT(MessyCar_Dragon, Thrower)
    MessyCar_Dragon() { soundDelay = 0.2f, windUp = 0.2f, flight = 0.6f, rest = 0.6f; }
};

/// Water balloons of many colours; the splash has the colour of its balloon.
class MessyCar_SlingShot : public Thrower {
public:
    COMPONENT(MessyCar_SlingShot, Thrower, balloon, balloonsprite, frontRope, idleRope)
    Ref<Object> balloon;                 ///< waits in the sling
    std::vector<Picture> balloonsprite;  ///< one for each splash
    Ref<Object> frontRope, idleRope;
    int randomNoBalloon = 0;  ///< the colour of the loaded one

    MessyCar_SlingShot() { windUp = 0; }
    void started() override { CreateNewBalloon(); }
    void CreateNewBalloon();

protected:
    void launched() override;
    void landed() override { CreateNewBalloon(); }
    Ref<Object> nextSplash() override { return splashPrefabs.at(randomNoBalloon); }

private:
    void load(bool isLoaded);
};

// ---- Shooting

/// Turns towards the car and shoots a jet at it.
class Shooter : public MessMaker {
public:
    COMPONENT(Shooter, MessMaker, mainGun, muzzle, jet)
    Ref<Object> mainGun;  ///< what turns; it points to the left
    Ref<Object> muzzle;
    Ref<Object> jet;  ///< one unit long, from its place to the right

protected:
    Routine act(Vec2 place) override;
    float turnTime = 0.1f, splashTime = 0.3f, rest = 0.6f;
    bool liesAlong = false;  ///< its splash lies along the shot
};

class MessyCar_Laser : public Shooter {
public:
    COMPONENT(MessyCar_Laser, Shooter)
    MessyCar_Laser() { liesAlong = true; }
};

class MessyCar_SlimeGun : public Shooter {
public:
    COMPONENT(MessyCar_SlimeGun, Shooter)
    MessyCar_SlimeGun() { splashTime = 0.4f, rest = 0.55f; }
};

class MessyCar_Elephant : public Shooter {
public:
    COMPONENT(MessyCar_Elephant, Shooter)
    MessyCar_Elephant() { turnTime = 0.15f, splashTime = 0.4f, rest = 0.3f; }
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

class MessyCar_Gloves : public Striker {
public:
    COMPONENT(MessyCar_Gloves, Striker)
    MessyCar_Gloves() { delay = 0.1f, strikeTime = 0.05f, rest = 0.35f; }
};

class MessyCar_Stone : public Striker {
public:
    COMPONENT(MessyCar_Stone, Striker)
    MessyCar_Stone() { stay = 0.5f; }
};

/// A head on a spring that stretches as far as the child wants.
class MessyCar_Hammer : public MessMaker {
public:
    COMPONENT(MessyCar_Hammer, MessMaker, mainHammer, spring)
    Ref<Object> mainHammer;  ///< the head
    Ref<Object> spring;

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
    COMPONENT(Smasher, MessMaker, fallingObject, fallsFrom, fallsTo, radius, offset, fallAudio)
    Ref<Object> fallingObject;
    int fallsFrom = 0, fallsTo = 0;  ///< it lands anywhere between
    float radius = 0;                ///< of what lies with its middle on its place
    float offset = 2.5f;             ///< so far from it stands who smashes it
    AudioClip fallAudio{"land"};

    void enter() override;

protected:
    void drop();
    float rest = 0;
};

/// Stamps on it, and the pieces fly.
class Stamper : public Smasher {
public:
    COMPONENT(Stamper, Smasher, stretchSmash, particle)
    Ref<Object> stretchSmash;  ///< the flying pieces
    Ref<Object> particle;

protected:
    Routine act(Vec2 place) override;
    float nextAfter = 0;
};

class MessyCar_Dino : public Stamper {
public:
    COMPONENT(MessyCar_Dino, Stamper)
    MessyCar_Dino() { nextAfter = 0.2f, rest = 1.25f; }
};

class MessyCar_Yeti : public Stamper {
public:
    COMPONENT(MessyCar_Yeti, Stamper)
    MessyCar_Yeti() { rest = 1.1f; }
};

class MessyCar_Rhino : public Smasher {
public:
    COMPONENT(MessyCar_Rhino, Smasher)
    MessyCar_Rhino() { rest = 0.75f; }

protected:
    Routine act(Vec2 place) override;
};

/// A tap on what lies ready sends it somewhere onto the car.
class MessyCar_FallingObjectTap : public Component {
public:
    COMPONENT(MessyCar_FallingObjectTap, Component, parent)
    Ref<MessMaker> parent;
    void pressed() override;
};

}  // namespace messy_car
