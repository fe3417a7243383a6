#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace thief_hiding {

/// A thief who hides behind a window, until the child carries it into the tower.
class Thief : public Component {
public:
    COMPONENT(Thief, Component)
    Vec2 offset;  ///< from the finger
    std::vector<Ref<Visual>> thiefSprite;
    Vec2 thiefDefaultPlace;  ///< where it was shown last
    Ref<Collider> thiefCollider;
    Ref<Animator> thief;
    bool layerUp = false;
    float sizeOutside = 1;  ///< the rooms of the tower are low

    void created() override;
    void enabled() override;
    void pressed() override;
    void dragged() override;
    void released() override;

    /// Seen only in windows and in the tower.
    void thiefMaskOn();
    void thiefMaskOff();
    /// In front of house and tower.
    void gotoDefaultLayer();
    void thiefLayerUp();
    void thiefLayerDown();

private:
    Routine goToJail();
    Routine goBack();
    Routine wriggle();
    void laugh();
    bool isCarried = false;
};

/// The shutters of a window. A tap opens them.
class Shutters : public Component {
public:
    COMPONENT(Shutters, Component, windowChild)
    Ref<Collider> windowCollider;
    Ref<Sprite> windowChild;  ///< the open window; who hides there is below it

    void created() override;
    void pressed() override;
    /// Nobody opens, but somebody laughs.
    void rattle();
};

/// The tower with three small rooms, where thieves are tickled and get cake.
class PoliceStation : public Component {
public:
    COMPONENT(PoliceStation, Component, policeGate, sirenAni, thiefShadow)
    Ref<Object> policeGate;
    Ref<Animator> sirenAni;
    std::vector<Ref<Object>> thiefShadow;  ///< where they will sit
    Vec2 gateDefaultPlace;
    int shadowIndex = 0;      ///< the next free room
    bool isJailOpen = false;  ///< the gate moves without a sound

    void created() override;
    void jailGateOpen();
    void jailGateClose();
    void shadowOnOff(bool state) { thiefShadow.at(shadowIndex)->setShown(state); }

private:
    void moveGate(float x);
};

/// Three thieves with a sweet tooth hide in a house, are found, and break out again.
class ThiefHidingGame : public MiniGameManager {
public:
    MANAGER(ThiefHidingGame, MiniGameManager, introPart, gamePart, introParent, bgParent, loader, thiefPolice, windows,
            windowSprites, windowPictures, thieves, policeStation, officer, outdoors, nightSky, feast, seats, gameRoundNumber,
            ufo, bomb, sirenSound, jailGateSound, windowSound, blastSound, ufoSound, chase, thiefEnterHouse, happySound,
            laughSound, tickleSound, cryingSounds)
    Ref<Object> introPart, gamePart, introParent, bgParent, loader, thiefPolice;
    bool isIntroPanelOff = false;
    std::vector<Ref<Shutters>> windows;  ///< each with the open window at the same place of the next list
    std::vector<Ref<Sprite>> windowSprites;
    std::vector<Picture> windowPictures;  ///< shut, with a thief, empty
    std::vector<Ref<Thief>> thieves;
    Ref<PoliceStation> policeStation;
    Ref<Object> officer;
    Ref<Object> outdoors, nightSky;  ///< it gets dark after the first round
    Ref<Object> feast;               ///< a cake for all, after the last round
    std::vector<Vec2> seats;         ///< of the thieves around it
    bool isGameStart = false;        ///< windows and thieves answer
    bool isTapOnThief = false;       ///< one is carried, or on its way
    int gameRoundNumberComplete = 0, gameRoundNumber = 2;
    Ref<Object> ufo, bomb;
    Vec2 ufoDefaultPlace;
    Ref<Animator> bombAni;
    AudioClip sirenSound, jailGateSound, windowSound, blastSound, ufoSound, chase, thiefEnterHouse, happySound, laughSound,
        tickleSound;
    std::vector<AudioClip> cryingSounds;  ///< locked in, found
    Picture currentWindowPicture;         ///< of the window that was opened last in this round

    void started() override;
    void closeAllWindow();
    /// Shows once how a thief is carried away; the next time the hand is gone.
    void toggleHint(Ref<Object> thief = nullptr);
    void restartGame() { run(breakOut()); }
    std::string mistakeInScene() const override;

private:
    HelpingHand::Move nextMove() override;
    Routine play();
    Routine intro();
    Routine shuffleWindowList();
    Routine breakOut();
    Routine share();
    void getDark();
    Routine ufoBombing();
    Routine tease();
    void deactivateThief();
};

}  // namespace thief_hiding
