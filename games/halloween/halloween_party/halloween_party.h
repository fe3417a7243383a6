#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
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
    COMPONENT(House, Component, decorationObjects, thanks)
    std::vector<Ref<Object>> decorationObjects;  ///< hidden until they are brought, one after another
    std::vector<std::string> thanks;             ///< what it does when each comes
    Colour colour;                               ///< what it wants, even when it is dark
    Ref<Animator> anim;                          ///< of its window
    int index = 0;                               ///< the next decoration
    int guests = 0;                              ///< that went in

    void started() override;
    void light();
    void goDark();  ///< only its eyes and the form of its roof are seen
    void hovered() override;
    void left() override;
    void checkObject();
    void callAnimation();
    void travelLight();
    std::string mistakeInScene() const override;

private:
    void paint(const Colour& colour);
    void burstOut();
};

/// A thing that decorates a house, or a guest who goes in by the window.
class Decoration : public Drag {
public:
    COMPONENT(Decoration, Drag, gameCharacter, needAnimation, isGiant, wrapping, roofs, flight)
    bool gameCharacter = false;      ///< a guest; what it stood on goes with it
    bool needAnimation = false;      ///< a guest who came alone
    bool isGiant = false;            ///< beside it the houses are toys
    Ref<Object> wrapping;            ///< hides it, and its colour, until it is touched
    std::vector<Ref<Object>> roofs;  ///< of the three houses: it wears that of its own, and nobody sees its colour
    Vec2 flight;                     ///< so far it flies about until it is caught
    Ref<Visual> spriteRendererDrag;

    void created() override;
    void started() override;
    void pressed() override;
    void released() override;
    void frame() override;
    bool belongsTo(const House& house) const;
    void giveTo(Ref<House> house);
    Routine goAlone(Ref<House> house);

private:
    float airTime = 0;
    void unwrap();
    Routine enter(Ref<House> house);
    Routine returnHome();
};

/// A house that has found its legs can be led to the guest of its colour, too.
class WalkingHouse : public Drag {
public:
    COMPONENT(WalkingHouse, Drag)
    void created() override;
    void pressed() override;
    void released() override;
    void frame() override;
    void setOff(bool willRun);  ///< from now on it can be led
    void rest();                ///< it has its guest, and runs no more
    void standStill();          ///< back in its place, whatever holds it

protected:
    void arrivedHome() override;

private:
    Ref<Decoration> guestHere(bool fits) const;
    bool isRunning = false;
    float runTime = 0;
};

/// Begins the party in its own colour.
class PartyButton : public Component {
public:
    COMPONENT(PartyButton, Component)
    Colour colour;
    void pressed() override;
};

/// Whoever of the guests is touched gives the whole party its colour.
class PartyDancer : public SceneTap {
public:
    COMPONENT(PartyDancer, SceneTap, laugh)
    AudioClip laugh;

protected:
    void answer() override;
};

/// Three houses of three colours are decorated for a party. Things come by threes, one for each house: first from above,
/// then, further down in the garden, the guests.
class ColourfulHalloweenPartySceneManager : public MiniGameManager {
public:
    MANAGER(ColourfulHalloweenPartySceneManager, MiniGameManager, upperSpawnPos, lowerSecondSpawnPos, spawnObjects, colourList,
            lastPageObject, dancers, houseOne, houseTwo, houseThree, houseParent, gameCamera, lastPage, audioSource, tapClip,
            wrongClip, rightClip, playButtonSound, appear, endAnimationSound, outburst, outbursts)
    std::vector<Ref<Object>> upperSpawnPos, lowerSecondSpawnPos;
    std::vector<Ref<Object>> spawnObjects;    ///< a template for each set; the last one is the play buttons
    std::vector<Colour> colourList;           ///< the first three are those of the houses
    std::vector<Ref<Object>> lastPageObject;  ///< take the colour of the chosen button
    std::vector<Ref<Object>> dancers;         ///< the guests, in the colours of their houses
    Ref<Object> houseOne, houseTwo, houseThree, houseParent, gameCamera;
    Ref<Object> lastPage;          ///< the party
    Ref<AudioSource> audioSource;  ///< one sound at a time: each cuts off the one before
    AudioClip tapClip, wrongClip, rightClip, playButtonSound, appear, endAnimationSound;
    Ref<Object> outburst;            ///< template of what bursts out of a house for each thing that it gets,
    std::vector<Picture> outbursts;  ///< and how that looks

    int placedCount = 0;                    ///< things that have found their house
    int indexNumber = 0;                    ///< the next set
    std::vector<Ref<Collider>> touchables;  ///< what can be touched of this set
    std::vector<Ref<Object>> currentSet;    ///< the things of this set

    void started() override;
    void playAudioSource(const AudioClip& clip);
    void checkCount();
    void showLastPage(const Colour& instanceColour);
    void changeLight(const Colour& colour);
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
    bool isDark() const;
    void putOutLights();
    Routine lastOneGoes();
    void lookDown();
    void changePlaces();
    bool areHousesLed() const;
    void moveHintArrow();
    Routine housesJoinIn();
    Routine danceOn();
    int lightChanges = 0;
    void stopAudio();
    RoutineHandle coroutine;  ///< brings the newest set from above
};

}  // namespace halloween_party
