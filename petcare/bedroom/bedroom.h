#pragma once
#include "core/hint_hand/helping_hand.h"
#include "engine/picture.h"
#include "petcare/pet_room.h"

namespace bedroom {

/// The pet falls asleep when its blanket is up, the lamp is off, the merry-go-round turns, and it is dark outside or the curtains
/// are closed. Until then it shows what it still needs.
class Bedroom : public PetRoom {
public:
    MANAGER(Bedroom, PetRoom, blanket, lamp, lampGlow, merryGoRound, curtain, nightBg, nightScene, darkness, sun, moon, nightWind,
            buddy, dreamAnim, snore, dreams, help, needed, curtainSound, blanketSound, boingSound, switchSound)
    OPERATIONS(Bedroom, blanketTap, lampTap, merryGoRoundTap, curtainTap, skyTap, buddyTap)
    /// What the pet needs, in the order in which it asks.
    enum Need { isBlanketUp, isLightOff, isPlayingMerryGoRound, isCurtainClose };

    Ref<Object> blanket;
    Ref<Object> lamp, lampGlow;
    Ref<Animator> merryGoRound, curtain;
    Ref<Visual> nightBg;     ///< the room in the dark
    Ref<Visual> nightScene;  ///< the view out of the window by night
    Ref<Visual> darkness;    ///< over everything while neither lamp nor sun shines
    Ref<Visual> sun, moon;
    Ref<Object> nightWind;
    Ref<Animator> buddy;
    Ref<Object> dreamAnim;
    Ref<Object> snore;  ///< rises from the pet while it sleeps
    std::vector<Picture> dreams;
    Ref<HelpingHand> help;
    std::vector<Ref<Object>> needed;  ///< what to tap, by `Need`
    AudioClip curtainSound, blanketSound, boingSound, switchSound;

    std::array<bool, 4> has{};  ///< by `Need`
    bool isSleeping = false;
    bool isDay = true;

    void blanketTap();
    void lampTap();
    void merryGoRoundTap();
    void curtainTap();
    void skyTap();
    void buddyTap();
    bool canSleep() const;
    void started() override;
    void frame() override;

protected:
    void giveWayToShop(bool isOpen) override;
    bool emptiesBarAtOnce() const override { return true; }

private:
    bool isMet(int need) const { return has.at(need) || (need == isCurtainClose && !isDay); }
    /// The child has changed something; that can put the pet to sleep or wake it.
    void changed(bool isUndone);
    void wake();
    Routine ask(bool isNormalFlow);
    /// The first thing that it still needs.
    int nextNeed() const;
    HelpingHand::Move nextMove() const;
    Routine sleep();
    void dream();
    void resetForNextSleep();
    /// Whether the same thing was tapped a moment ago: that would only undo it.
    bool isHasty(int thing);
    void pullBlanket(bool isUp);
    void setDay(float seconds);
    void setLight(float seconds);
    void setTune(bool isOn);
    bool isTuneOn = false;
    /// A part of falling asleep, sleeping or waking up; ten fill the bar.
    void count(int step, float seconds);
    bool isFree() const;

    RoutineHandle asking, sleeping;
    bool isTapped = false;  ///< something was tapped since the pet last asked
    int previousDream = -1;
    bool isDreaming = false;
    bool isMorning = false;  ///< it has slept enough, and nothing keeps it from its smiley
    Vec2 blanketDownPlace;
    std::array<double, 4> tappedAt{-1, -1, -1, -1};
};

}  // namespace bedroom
