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
    enum AnimationType { DYNAMIC, STATIC };  ///< jumps up and hides again, or looks out all the time
    COMPONENT(Hider, Component, audioClip, animationType)
    AudioClip audioClip;
    AnimationType animationType = DYNAMIC;
};

/// A place with an animal behind it. Now and then an ear looks out.
class HidingPlace : public StillTap {
public:
    COMPONENT(HidingPlace, StillTap, containingPlayers, hideout, placeToHide)
    std::vector<Ref<Object>> containingPlayers;  ///< one of them, who hides nowhere else
    Ref<Object> hideout;                         ///< where it sits; what is below the ground there is not seen
    Ref<Object> placeToHide;                     ///< what it sits behind
    Ref<Hider> chosenPlayer;

    void created() override;
    void started() override;
    /// Looks out, so that a child can see who is there.
    void peek();
    std::string playerName() const;

protected:
    void tapped() override;

private:
    Routine giveAway();
    Routine show(bool isRight);
    void rightReaction();
    void wrongReaction();
    Ref<Object> animal() const { return &chosenPlayer->object(); }
    Vec2 restPlace() const;
    bool isBusy = false;
};

/// Something that hides nobody, but answers.
class Decoy : public StillTap {
public:
    COMPONENT(Decoy, StillTap, audioClip)
    AudioClip audioClip;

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
    MANAGER(HideAndSeekGame, MiniGameManager, itemsToFind, levelsToAdd, xDiffBetweenTwoLevel, levels, border, levelParent, strip,
            magnifyingGlass, magnifyingGlassMovePlace, hintItem, progressCircle, hintCircle, delayToActiveHint, pushFrom, pushTo,
            lawn, party, particle, lensSound, wrongSound, jumpSound, decoySound, rightSound, peekSound, cheerSound)
    int itemsToFind = 5;
    int levelsToAdd = 4;
    float xDiffBetweenTwoLevel = 23.94f;
    std::vector<Ref<Object>> levels;
    Ref<Object> border;  ///< between two landscapes
    Ref<Object> levelParent;
    Ref<ScrollView> strip;
    Ref<Object> magnifyingGlass;
    Vec2 magnifyingGlassMovePlace;
    Ref<Figure> hintItem;  ///< in the lens
    Ref<Sprite> progressCircle;
    Ref<Object> hintCircle;
    float delayToActiveHint = 25;
    Ref<Object> pushFrom, pushTo;    ///< the hint's way over the landscape
    Ref<Object> lawn;                ///< at the end
    std::vector<Ref<Figure>> party;  ///< all who were found come to the end
    Ref<Object> particle;
    AudioClip lensSound, wrongSound, jumpSound, decoySound, rightSound, peekSound, cheerSound;

    std::vector<Ref<HidingPlace>> activatedHiddenThings;
    int counter = 0;
    Ref<HidingPlace> itemToFind;
    bool canTapOnMagnifyingGlass = false;
    bool worldLock = true;

    void started() override;
    /// Whoever hides there is not in any other place.
    bool isTaken(const Object& player) const;
    void found();
    void searchItem();
    bool isInView(const Ref<Object>& place) const;

protected:
    HelpingHand::Move nextMove() override;

private:
    void readyLevel();
    void lock(bool isLocked);
    Routine scrollBg();
    Routine choosePlayerToFind();
    Routine doHintWork();
    Routine endGame();
    RoutineHandle showHintWork;
};

}  // namespace hide_and_seek
