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
    /// It hides. Until then it stands there for all to see.
    void duck();
    /// It comes along with those who search.
    void leave();
    std::string playerName() const;
    bool isFound = false;  ///< it no longer hides
    bool isSeen = false;   ///< was found when somebody else was sought, and looks out from then on
    bool hasLeft = false;  ///< to come along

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

/// Hides nobody who is looked for. But when it is first touched, somebody small comes out.
class Nest : public PlayfulFigure {
public:
    COMPONENT(Nest, PlayfulFigure, dwellers)
    std::vector<Ref<Object>> dwellers;  ///< one of them
    void pressed() override;

private:
    bool isEmpty = false;
};

/// The lens shows who is looked for. Once a hint was given, a tap repeats it.
class MagnifyingGlass : public StillTap {
public:
    COMPONENT(MagnifyingGlass, StillTap)

protected:
    void tapped() override;
};

/// Hides as well as it can. But it is much larger than whatever it finds to hide behind.
class Giant : public Component {
public:
    COMPONENT(Giant, Component, covers)
    std::vector<Ref<Object>> covers;  ///< each smaller than the one before
    bool isHiding = false;

    void beginHiding();
    void pressed() override;

private:
    void hop();
    size_t hops = 0;
    bool isHopping = false;
};

/// Five animals are to be found in four landscapes, and a sixth that everybody sees.
class SceneManagerHideAndSeek : public MiniGameManager {
public:
    MANAGER(SceneManagerHideAndSeek, MiniGameManager, totalNumberOfItemsToFind, numberOfLevelToAdd, xDiffBetweenTwoLevel, levels,
            border, levelParent, strip, magnifyingGlass, magnifyingGlassMovePos, hintItem, progressCircle, hintCircle,
            delayToActiveHint, pushFrom, pushTo, party, giant, particle, lensSound, wrongSound, jumpSound, rustleSound,
            rightSound, peekSound, cheerSound)
    int totalNumberOfItemsToFind = 5;
    int numberOfLevelToAdd = 4;
    float xDiffBetweenTwoLevel = 23.94f;
    std::vector<Ref<Object>> levels;
    Ref<Object> border;  ///< between two landscapes
    Ref<Object> levelParent;
    Ref<ScrollView> strip;
    Ref<Object> magnifyingGlass;
    Vec2 magnifyingGlassMovePos;
    Ref<Figure> hintItem;  ///< in the lens
    Ref<Sprite> progressCircle;
    Ref<Object> hintCircle;
    float delayToActiveHint = 25;
    Ref<Object> pushFrom, pushTo;    ///< the hint's way over the landscape
    std::vector<Ref<Figure>> party;  ///< all who were found come along, to the party at the end
    Ref<Giant> giant;                ///< who hides last
    Ref<Object> particle;
    AudioClip lensSound, wrongSound, jumpSound, rustleSound, rightSound, peekSound, cheerSound;

    std::vector<Ref<HidingPlace>> activatedHiddenThings;
    int counter = 0;
    Ref<HidingPlace> itemToFind;
    bool canTapOnMagnifyingGlass = false;
    bool disableClickOnScreen = true;

    void started() override;
    void frame() override;
    /// Whoever hides there is not in any other place.
    bool isTaken(const Object& player) const;
    void found();
    void caught();
    void searchItem();
    bool isInView(const Ref<Object>& place) const;

protected:
    HelpingHand::Move nextMove() override;

private:
    void readyLevel();
    void lock(bool isLocked);
    Routine scrollBg();
    Routine choosePlayerToFind();
    void drawNext();
    void glideOn();
    /// Where the landscape comes to rest.
    struct Stops {
        float first, apart;
    };
    Stops stops() const;
    void leadTheWay();
    void leapOut();
    void takePlaces();
    Routine doHintWork();
    Routine hideAgain();
    RoutineHandle showHintWork;
    std::vector<Vec2> partyPlaces;
    bool wasHeld = false, isTravelling = false;
    float heldFrom = 0;
};

}  // namespace hide_and_seek
