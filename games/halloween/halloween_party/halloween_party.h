#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/visual.h"

namespace halloween_party {

/// Which parts of a thing take the colour of its house, where it is not the carried part alone.
class ColouredParts : public Component {
public:
    COMPONENT(ColouredParts, Component, bodyParts)
    std::vector<Ref<Visual>> bodyParts;
};

/// A house that wants all things of its own colour.
class House : public Component {
public:
    COMPONENT(House, Component, decorationObjects)
    std::vector<Ref<Object>> decorationObjects;  ///< hidden until they are brought, one after another
    Ref<Animator> anim;                          ///< of its window
    int index = 0;                               ///< the next decoration
    Ref<Visual> spriteRendererDrop;

    void started() override;
    void hovered() override;
    void hoverEnded() override;
    void checkObject();
    void callAnimation();
    std::string mistakeInScene() const override;
};

/// A thing that decorates a house, or a guest who goes in by the window.
class Decoration : public Drag {
public:
    COMPONENT(Decoration, Drag, gameCharacter, needAnimation)
    bool gameCharacter = false;  ///< a guest; what it stood on goes with it
    bool needAnimation = false;  ///< a guest who came alone
    Ref<Visual> spriteRendererDrag;

    void created() override;
    void pressed() override;
    void released() override;

private:
    void giveTo(Ref<House> house);
    Routine enter(Ref<House> house);
    Routine returnHome();
};

/// Begins the party in its own colour.
class PartyButton : public Component {
public:
    COMPONENT(PartyButton, Component)
    Colour colour;
    void pressed() override;
};

/// Three houses of three colours are decorated for a party. Things come by threes, one for each house: first from above,
/// then, further down in the garden, the guests.
class HalloweenPartyGame : public MiniGameManager {
public:
    MANAGER(HalloweenPartyGame, MiniGameManager, upperSpawnPlaces, lowerSecondSpawnPlaces, spawnObjects, colourList,
            lastPageObject, dancers, houseOne, houseTwo, houseThree, houseParent, gameCamera, lastPage, audioSource, tapSound,
            wrongSound, rightSound, playButtonSound, appear, endAnimationSound)
    std::vector<Ref<Object>> upperSpawnPlaces, lowerSecondSpawnPlaces;
    std::vector<Ref<Object>> spawnObjects;    ///< a template for each set; the last one is the play buttons
    std::vector<Colour> colourList;           ///< the first three are those of the houses
    std::vector<Ref<Object>> lastPageObject;  ///< take the colour of the chosen button
    std::vector<Ref<Object>> dancers;         ///< the guests, in the colours of their houses
    Ref<Object> houseOne, houseTwo, houseThree, houseParent, gameCamera;
    Ref<Object> lastPage;          ///< the party
    Ref<AudioSource> audioSource;  ///< one sound at a time: each cuts off the one before
    AudioClip tapSound, wrongSound, rightSound, playButtonSound, appear, endAnimationSound;

    int placedCount = 0;                    ///< things that have found their house
    int indexNumber = 0;                    ///< the next set
    std::vector<Ref<Collider>> touchables;  ///< what can be touched of this set
    std::vector<Ref<Object>> currentSet;    ///< the things of this set

    void started() override;
    void playAudioSource(const AudioClip& clip);
    void checkCount();
    void showLastPage(const Colour& instanceColour);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void shuffleColour();
    void changeHousesColour();
    void changeObjectsColour(Ref<Object> gameObjects, const Colour& colour);
    Routine spawnUpperObjects();
    Routine spawnLowerSecondObjects();
    void makeSet(const std::vector<Ref<Object>>& places, float y, bool isMixed);
    Routine arrive(float way, AudioClip sound);
    void openSet();
    void lookDown();
    void moveHintArrow();
    void onGameEnd();
    void stopAudio();
    RoutineHandle coroutine;  ///< brings the newest set from above
};

}  // namespace halloween_party
