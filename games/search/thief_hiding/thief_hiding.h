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
    Ref<Collider> collider;
    Ref<Animator> anim;

    void created() override;
    void enabled() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    /// In front of house and tower.
    Tween comeOut(Vec2 to);

private:
    /// Seen only in windows and in the tower.
    void stayInside();
    void showWhole();
    Routine goToJail();
    Routine goBack();
    void wriggle();
    void laugh();
    std::vector<Ref<Visual>> parts;
    float sizeOutside = 1;  ///< the rooms of the tower are low
    Vec2 hidingPlace;
    Vec2 fromFinger;
    bool isCarried = false;
};

/// The shutters of a window. A tap opens them.
class Shutters : public Component {
public:
    COMPONENT(Shutters, Component, openWindow)
    Ref<Collider> collider;
    Ref<Sprite> openWindow;  ///< who hides there is below it

    void created() override;
    void pressed() override;
    Ref<Thief> thief() const { return openWindow->object().getBelow<Thief>(true); }
    /// They stay shut, and who hides in the house laughs.
    void rattle();
};

/// The tower with three small rooms, where thieves are tickled and get cake.
class PoliceStation : public Component {
public:
    COMPONENT(PoliceStation, Component, gate, siren, rooms)
    Ref<Object> gate;
    Ref<Animator> siren;
    std::vector<Ref<Object>> rooms;  ///< where they will sit
    int freeRoom = 0;
    bool isGateSilent = false;  ///< the gate moves without a sound

    void openGate();
    void closeGate();
    void showFreeRoom(bool state) { rooms.at(freeRoom)->setShown(state); }

private:
    void moveGate(float x);
};

/// Three thieves with a sweet tooth hide in a house, are found, and break out again.
class ThiefHidingGame : public MiniGameManager {
public:
    MANAGER(ThiefHidingGame, MiniGameManager, introScene, gameScene, runners, street, transition, arrival, windows, litWindow,
            emptyWindow, thieves, station, officer, outdoors, nightSky, rounds, ufo, bomb, cake, sirenSound, gateSound,
            windowSound, blastSound, ufoSound, chaseSound, doorSound, happySound, laughSound, tickleSound, lockedInSound,
            foundSound)
    Ref<Object> introScene, gameScene, runners, street, transition, arrival;
    bool isIntroOver = false;
    std::vector<Ref<Shutters>> windows;
    Picture litWindow;  ///< with a thief
    Picture emptyWindow;
    std::vector<Ref<Thief>> thieves;
    Ref<PoliceStation> station;
    Ref<Object> officer;
    Ref<Object> outdoors, nightSky;  ///< it gets dark after the first round
    bool isPlaying = false;          ///< windows and thieves answer
    bool isThiefOnHisWay = false;    ///< one is carried, or goes back
    int roundsDone = 0, rounds = 2;
    Ref<Object> ufo, bomb;
    Ref<Animator> cake;  ///< the bomb is one
    AudioClip sirenSound, gateSound, windowSound, blastSound, ufoSound, chaseSound, doorSound, happySound, laughSound,
        tickleSound, lockedInSound, foundSound;
    Picture lastOpened;  ///< of the window that was opened last in this round

    void started() override;
    void closeWindows();
    /// Shows how the first one who is found is carried away.
    void showWayOnce(Ref<Object> thief) { showHint(thief, station); }
    /// Who looks out of his window and can be taken.
    Ref<Thief> foundThief() const;
    Routine breakOut();
    std::string mistakeInScene() const override;

private:
    HelpingHand::Move nextMove() override;
    Routine story();
    Routine intro();
    Routine hideThieves();
    void getDark();
    Routine dropBomb();
    Routine tease();
};

}  // namespace thief_hiding
