#pragma once
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/collider.h"

namespace music_room {

/// A dance with its music.
struct VuvAnimation {
    std::string aniClipName;
    float duration = 4;
    AudioClip charSounds;
    RECORD(VuvAnimation, aniClipName, duration, charSounds)
};

/// Hums until it is tapped, and dances then.
class HummingVuv : public Component {
public:
    COMPONENT(HummingVuv, Component, animations, charCollider, characterAnimator, defaultSound, particlePlace, particleSound)
    std::vector<VuvAnimation> animations;
    Ref<Collider> charCollider;
    Ref<Animator> characterAnimator;
    AudioClip defaultSound;  ///< its humming
    Ref<Object> particlePlace;
    AudioClip particleSound;

    void started() override;
    void released() override;
    void characterResetToIdle();

private:
    Routine onTapAnimation();
    void sing(const AudioClip& clip);
    void particleEffectOnCharacter();
};

/// A room full of instruments. Each of them opens a room of its own; there is one of these at a time.
class MusicRoomGame : public Manager {
public:
    MANAGER(MusicRoomGame, Manager, mainMusicRoom, musicInstruments, vuvCharacter, fallingParticles, musicNotes,
            colourStarParticle, sparkParticle)
    OPERATIONS(MusicRoomGame, resetToMusicRoom)
    Ref<Object> mainMusicRoom;
    std::vector<Ref<Object>> musicInstruments;
    bool musicPianoPlusButtonMoveUp = true;  ///< the first room shows its menu once
    Ref<HummingVuv> vuvCharacter;
    Ref<Object> currentActiveMusicRoom;
    std::vector<Ref<Object>> fallingParticles;  ///< fall over the whole screen
    Ref<Object> musicNotes, colourStarParticle, sparkParticle;

    void started() override;
    void musicItemButton(int index);
    void changeToNewMusicRoom(int index);
    void resetToMusicRoom();
    void makeNote(Vec2 notePosition, float scale, Ref<Object> noteParent) const;
    /// Now and then something falls from the sky.
    void letFall() const;

private:
    void open(int index);
};

/// An instrument in the main room, which opens its own.
class MusicInstrumentButton : public Component {
public:
    COMPONENT(MusicInstrumentButton, Component, instrumentId)
    int instrumentId = 0;
    void pressed() override;
    void released() override;
};

/// Has no room of its own: it plays a little tune where it stands, and dances.
class ShelfInstrument : public SceneTap {
public:
    COMPONENT(ShelfInstrument, SceneTap, tune)
    AudioClip tune;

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
    COMPONENT(RoomMenu, Component, movePanel, distance)
    OPERATIONS(RoomMenu, onPlusButtonClick, onMenuItemClick)
    bool moveUp = false;  ///< it is open
    Ref<Object> movePanel;
    float distance = 2.8f;

    void started() override;
    void onPlusButtonClick();
    void onMenuItemClick(int itemIndex);

private:
    void menuMoveDown();
    void slide(float by);
};

}  // namespace music_room
