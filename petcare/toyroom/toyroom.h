#pragma once
#include "core/drag/drag.h"
#include "core/hint_hand/helping_hand.h"
#include "core/scene_components/taps.h"
#include "petcare/pet_room.h"

namespace toyroom {

// ---- Toys

/// Carried to the pet, it is played with. Let go over the cupboard it goes to its place there, anywhere else it lies on the
/// floor.
class Toy : public Drag {
public:
    COMPONENT(Toy, Drag, state)
    std::string state;  ///< how the pet plays with it
    void dragged() override;
    void released() override;
    void started() override;
    void putBack();
};

/// Rides across the room and back. Each tap makes it faster for this ride.
class Train : public Offered {
public:
    COMPONENT(Train, Offered, startPosition, whistle)
    float startPosition = 5;  ///< from the middle to either end of the rail
    AudioClip whistle;
    float speed = normalSpeed;

protected:
    void tapped() override;

private:
    static constexpr float normalSpeed = 2;
    Routine ride();
    bool isMoving = false;
};

/// The pet answers to what is touched.
class RoomTap : public Offered {
public:
    COMPONENT(RoomTap, Offered, onTap, sound)
    Action onTap;
    AudioClip sound;

protected:
    void tapped() override;
};

/// Shows one screen after another, each for five seconds.
class Television : public Offered {
public:
    COMPONENT(Television, Offered, screens)
    std::vector<Ref<Object>> screens;

protected:
    void tapped() override;

private:
    void switchOff();
    int shown = -1;  ///< the last screen
    bool isRunning = false;
};

// ---- Behind the window

/// Flies past again and again. A tap makes it faster until it is gone.
class Plane : public Offered {
public:
    COMPONENT(Plane, Offered)
    float speed = 0;
    void started() override;
    void frame() override;

protected:
    void tapped() override;

private:
    void begin();
};

/// Sun, moon or rainbow. A tap sends it away, and another hour comes.
class SkyBody : public Offered {
public:
    COMPONENT(SkyBody, Offered, sky)
    Ref<Visual> sky;  ///< the sky it belongs to

protected:
    void tapped() override;
};

/// Falls on the head of a friend.
class Pear : public Offered {
public:
    COMPONENT(Pear, Offered)

protected:
    void tapped() override;
};

/// Comes up below the pear. A tap, and it shows something and leaves.
class PearFriend : public Offered {
public:
    COMPONENT(PearFriend, Offered, state, sound, time)
    std::string state;
    AudioClip sound;
    float time = 3;

protected:
    void tapped() override;
};

/// A stage with curtains: each time another play. A tap on the puppets, and they act, bow and close.
class PuppetTheatre : public Offered {
public:
    COMPONENT(PuppetTheatre, Offered, left, right, plays)
    Ref<Object> left, right;  ///< the curtains
    std::vector<Ref<Object>> plays;
    bool isOpen = false;
    bool isInviting = false;  ///< once, after the second play: there are more
    void frame() override;

protected:
    void tapped() override;

private:
    Routine open();
    Routine act();
    void draw(bool shouldOpen);
    Ref<Object> play;
    bool isBusy = false;
    int played = 0;
};

// ---- Talking

/// The child sends a face, and a friend sends one back.
class Chat : public Component {
public:
    COMPONENT(Chat, Component, emojis, emojiSound, moods, mine, theirs, me, them)
    OPERATIONS(Chat, send, close)
    std::vector<Picture> emojis;
    std::vector<AudioClip> emojiSound;
    std::vector<std::string> moods;  ///< how it looks on who sends it
    Ref<Sprite> mine, theirs;        ///< the last face of each
    Ref<Animator> me, them;
    void send(int index);
    void close();
    void enabled() override;

private:
    void post(Ref<Animator> sender, Ref<Sprite> bubble, int emoji);
    bool canSend = true;
};

// ---- The room

/// Five kinds of play fill the bar.
class Toyroom : public PetRoom {
public:
    enum Activity { chatted, changedSky, sat, played, droppedPear };
    MANAGER(Toyroom, PetRoom, bodies, pear, characters, theatre, seat, musicStick, cupboard, inHand, chat, gamesMenu, clown, help)
    OPERATIONS(Toyroom, playWithMusicStick, sitDown, danceOnCarpet, clownTap, openChat, openGamesMenu)
    std::vector<Ref<SkyBody>> bodies;
    Ref<Pear> pear;
    std::vector<Ref<PearFriend>> characters;
    Ref<PuppetTheatre> theatre;
    Ref<Object> seat, musicStick;
    Ref<Collider> cupboard;
    Ref<Object> inHand;  ///< shows a toy in the pet's hand
    Ref<Object> chat, gamesMenu, clown;
    Ref<HelpingHand> help;

    void playWith(Ref<Toy> toy);
    void playWithMusicStick();
    void sitDown();
    void danceOnCarpet();
    void clownTap();
    void openChat();
    void openGamesMenu();
    void changeSky(Ref<SkyBody> from);
    void dropPear();
    void sendAway(Ref<PearFriend> guest);
    bool isNearPet(Vec2 place) const;
    void started() override;
    void lateFrame() override;

private:
    /// A toy, or something else by its look alone, in place of what it held.
    void hold(Ref<Toy> toy, const Picture& look);
    Routine play(Ref<Toy> toy);
    Routine drum();
    Routine sit();
    Routine skyChanges(Ref<SkyBody> from);
    Routine pearFalls();
    Routine guestLeaves(Ref<PearFriend> guest);
    Routine idle();
    HelpingHand::Move nextMove() const;
    bool isSitting = false, isDrumming = false, isPlayingMusic = false;
    Ref<Toy> toyInHand;
    Vec2 skyPlace;  ///< where sun, moon and rainbow stand
};

}  // namespace toyroom
