#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/interface/scroll_view.h"
#include "engine/sprite.h"

namespace hide_and_seek {

/// An animal that hides.
class Hider : public Component {
public:
    COMPONENT(Hider, Component, voice, looksOut)
    AudioClip voice;
    bool looksOut = false;  ///< all the time, and never jumps up
};

/// A place with an animal behind it. Now and then an ear looks out.
class HidingPlace : public StillTap {
public:
    COMPONENT(HidingPlace, StillTap, animals, hideout)
    std::vector<Ref<Object>> animals;  ///< one of them, who hides nowhere else
    Ref<Object> hideout;               ///< where it sits; what is below the ground there is not seen
    Ref<Object> cover;                 ///< what it sits behind
    Ref<Hider> hider;

    void created() override;
    void started() override;
    /// Looks out, so that a child can see who is there.
    void peek();
    /// Ducks for good, to join the others in the end.
    void leave();
    std::string animalName() const;

protected:
    void tapped() override;

private:
    Routine giveAway();
    Routine show(bool isRight);
    void rightReaction();
    void wrongReaction();
    Ref<Object> animal() const { return &hider->object(); }
    Vec2 restPlace() const;
    void measure();
    void answerAllOver();
    float peeking = 0, out = 0;  ///< how far its feet are above the ground then
    bool isBusy = false, hasLeft = false;
};

/// Something that hides nobody, but answers.
class Decoy : public StillTap {
public:
    COMPONENT(Decoy, StillTap, voice)
    AudioClip voice;

protected:
    void tapped() override;
};

/// The lens shows who is looked for. Once a hint was given, a tap repeats it.
class MagnifyingGlass : public StillTap {
public:
    COMPONENT(MagnifyingGlass, StillTap)

protected:
    void tapped() override;
};

/// Five animals are to be found in four landscapes.
class HideAndSeekGame : public MiniGameManager {
public:
    MANAGER(HideAndSeekGame, MiniGameManager, landscapes, border, beyond, land, strip, lens, lensCentre, inLens, progress,
            hintCircle, hintDelay, pushFrom, pushTo, lawn, party, success, lensSound, wrongSound, jumpSound, decoySound,
            rightSound, peekSound, cheerSound)
    static constexpr int animalsToFind = 5;
    std::vector<Ref<Object>> landscapes;
    Ref<Object> border;  ///< between two landscapes
    Ref<Object> beyond;  ///< what a push past the first and the last one shows
    Ref<Object> land;
    Ref<ScrollView> strip;
    Ref<Object> lens;
    Vec2 lensCentre;
    Ref<Figure> inLens;
    Ref<Sprite> progress;
    Ref<Object> hintCircle;
    float hintDelay = 25;
    Ref<Object> pushFrom, pushTo;    ///< the hint's way over the landscape
    Ref<Object> lawn;                ///< at the end
    std::vector<Ref<Figure>> party;  ///< all who were found come to the end
    Ref<Object> success;
    AudioClip lensSound, wrongSound, jumpSound, decoySound, rightSound, peekSound, cheerSound;

    std::vector<Ref<HidingPlace>> places;
    int soughtCount = 0;
    Ref<HidingPlace> sought;
    bool isHintGiven = false;
    bool isLocked = true;

    void started() override;
    /// Whoever hides there is not in any other place.
    bool isTaken(const Object& animal) const;
    void found();
    void showPlace();
    bool isInView(const Ref<Object>& place) const;

protected:
    HelpingHand::Move nextMove() override;

private:
    void layOut();
    void lock(bool on);
    Routine passBy();
    Routine seekNext();
    Routine giveHint();
    void endGame();
    RoutineHandle hint;
};

}  // namespace hide_and_seek
