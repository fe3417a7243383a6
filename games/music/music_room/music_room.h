#pragma once
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/audio.h"

namespace music_room {

/// Hums until it is tapped, and dances then.
class HummingVuv : public Component {
public:
    COMPONENT(HummingVuv, Component, songs, hum, sparkleSound)
    std::vector<AudioClip> songs;  ///< of the dances
    AudioClip hum, sparkleSound;

    void enabled() override { rest(); }
    void started() override { sing(hum); }
    void released() override;

private:
    Routine dance();
    void rest();
    void sing(const AudioClip& clip);
    void sparkle();
};

/// A room full of instruments. Each of them opens a room of its own; there is one of these at a time.
class MusicRoomGame : public Manager {
public:
    MANAGER(MusicRoomGame, Manager, mainRoom, rooms, falls, note, stars, sparkle)
    OPERATIONS(MusicRoomGame, openRoom, leaveRoom)
    Ref<Object> mainRoom;
    std::vector<Ref<Object>> rooms;  ///< templates, one for each instrument
    Ref<Object> room;                ///< the open one
    bool isMenuNew = true;           ///< the first room shows its menu once
    std::vector<Ref<Object>> falls;  ///< over the whole screen
    Ref<Object> note, stars, sparkle;

    void started() override;
    void openRoom(int index);
    void leaveRoom();
    void makeNote(Vec2 place, float scale, Ref<Object> parent) const;
    /// Now and then something falls from the sky.
    void letFall() const;

private:
    void closeRoom();
};

/// An instrument in the main room, which opens its own.
class RoomDoor : public Component {
public:
    COMPONENT(RoomDoor, Component, room)
    int room = 0;
    void pressed() override;
    void released() override;
};

/// Has no room of its own: it plays a little tune where it stands, and dances.
class ShelfInstrument : public SceneTap {
public:
    COMPONENT(ShelfInstrument, SceneTap, tune)
    AudioClip tune;

    /// Opening a room ends its tune.
    void enabled() override { get<Animator>()->play("idle"); }

protected:
    void answer() override;

private:
    void stop();
    Routine perform();
    RoutineHandle performance;
};

/// Lets the menu of a room slide in and out. It leads straight to another room.
class RoomMenu : public Component {
public:
    COMPONENT(RoomMenu, Component, panel)
    OPERATIONS(RoomMenu, toggle)
    bool isOpen = false;
    Ref<Object> panel;

    void started() override;
    void toggle();

private:
    void slide();
};

}  // namespace music_room
