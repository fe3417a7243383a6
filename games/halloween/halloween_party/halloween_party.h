#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/visual.h"

namespace halloween_party {

/// Which parts of a thing take the colour of its house, where it is not the carried part alone.
class ColorfulHalloweenPartyBodycolor : public Component {
public:
    COMPONENT(ColorfulHalloweenPartyBodycolor, Component, bodyPartes)
    std::vector<Ref<Visual>> bodyPartes;
};

/// A house that wants all things of its own colour.
class ColorfulHalloweenPartyDrop : public Component {
public:
    COMPONENT(ColorfulHalloweenPartyDrop, Component, decorationObjects)
    std::vector<Ref<Object>> decorationObjects;  ///< hidden until they are brought, one after another
    Ref<Animator> anim;                          ///< of its window
    int index = 0;                               ///< the next decoration
    Ref<Visual> sprieteRenderDp;

    void started() override;
    void hovered() override;
    void left() override;
    void CheckObject();
    void CallAnimation();
    std::string mistakeInScene() const override;
};

/// A thing that decorates a house, or a guest who goes in by the window.
class ColorfulHalloweenPartyDrag : public Drag {
public:
    COMPONENT(ColorfulHalloweenPartyDrag, Drag, gameCharacter, needAnimation)
    bool gameCharacter = false;  ///< a guest; what it stood on goes with it
    bool needAnimation = false;  ///< a guest who came alone
    Ref<Visual> spriteRendererDr;

    void created() override;
    void pressed() override;
    void released() override;

private:
    void giveTo(Ref<ColorfulHalloweenPartyDrop> house);
    Routine enter(Ref<ColorfulHalloweenPartyDrop> house);
    Routine returnHome();
};

/// Begins the party in its own colour.
class ColorfulHalloweenPartyPlaybutton : public Component {
public:
    COMPONENT(ColorfulHalloweenPartyPlaybutton, Component)
    Colour spr;
    void pressed() override;
};

/// Three houses of three colours are decorated for a party. Things come by threes, one for each house: first from above,
/// then, further down in the garden, the guests.
class ColorfulHalloweenPartySceneManager : public MiniGameManager {
public:
    MANAGER(ColorfulHalloweenPartySceneManager, MiniGameManager, upperSpawnPos, lowerSecondSpawnPos, spawnObjects, colorList,
            lastPageObject, houseOne, houseTwo, houseThree, houseParent, gameCamera, lastPage, audioSource, tapClip, wrongClip,
            rightClip, playbuttonSound, appear, endAnimationSound)
    std::vector<Ref<Object>> upperSpawnPos, lowerSecondSpawnPos;
    std::vector<Ref<Object>> spawnObjects;    ///< a template for each set; the last one is the play buttons
    std::vector<Colour> colorList;            ///< the first three are those of the houses
    std::vector<Ref<Object>> lastPageObject;  ///< take the colour of the chosen button
    Ref<Object> houseOne, houseTwo, houseThree, houseParent, gameCamera;
    Ref<Object> lastPage;          ///< the party
    Ref<AudioSource> audioSource;  ///< one sound at a time: each cuts off the one before
    AudioClip tapClip, wrongClip, rightClip, playbuttonSound, appear, endAnimationSound;

    int destroyObjects = 0;                          ///< things that have found their house
    int indexNumber = 0;                             ///< the next set
    std::vector<Ref<Collider>> deletList;            ///< what can be touched of this set
    std::vector<Ref<Object>> deletectionGameobject;  ///< the things of this set

    void started() override;
    void PlayAudioSource(const AudioClip& clip);
    void CheckCount();
    void LastPage(const Colour& instanceColor);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void SuffelColor();
    void ChangeHousesColor();
    void ChangeObjectsColor(Ref<Object> gameObjects, const Colour& color);
    Routine SpawnUpperObjects();
    Routine SpawnLowerSecondObjects();
    void makeSet(const std::vector<Ref<Object>>& places, float y, bool isMixed);
    Routine arrive(float way, AudioClip sound);
    void openSet();
    void lookDown();
    void MoveHintArrow();
    void OnGameEnd();
    void StopAudio();
    RoutineHandle coroutine;  ///< brings the newest set from above
};

}  // namespace halloween_party
