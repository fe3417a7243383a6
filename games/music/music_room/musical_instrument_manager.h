#pragma once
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
class MusicRoomVuvCharacter : public Component {
public:
    COMPONENT(MusicRoomVuvCharacter, Component, animClipList, charCollider, charAni, defaultAudioClip, particlePos, particleSound)
    std::vector<VuvAnimation> animClipList;
    Ref<Collider> charCollider;
    Ref<Animator> charAni;
    AudioClip defaultAudioClip;  ///< its humming
    Ref<Object> particlePos;
    AudioClip particleSound;

    void started() override;
    void released() override;
    void ChracterResetToIdle();

private:
    Routine OnTapAnimation();
    void sing(const AudioClip& clip);
    void ParticleEffectOnCharacter();
};

/// A room full of instruments. Each of them opens a room of its own; there is one of these at a time.
class MusicalInstrumentManager : public Manager {
public:
    MANAGER(MusicalInstrumentManager, Manager, mainMusicRoom, musicInstrumentList, vuvCharacter, fallingParticles, musicNotes,
            colorStarParticle, sparkParticle)
    OPERATIONS(MusicalInstrumentManager, ResetToMusicRoom)
    Ref<Object> mainMusicRoom;
    std::vector<Ref<Object>> musicInstrumentList;
    bool musicPianoPlusButtonMoveUp = true;  ///< the first room shows its menu once
    Ref<MusicRoomVuvCharacter> vuvCharacter;
    Ref<Object> currentActiveMusicRoom;
    std::vector<Ref<Object>> fallingParticles;  ///< fall over the whole screen
    Ref<Object> musicNotes, colorStarParticle, sparkParticle;

    void started() override;
    void MusicItemButton(int index);
    void ChangeToNewMusicRoom(int index);
    void ResetToMusicRoom();
    void GenerateNotePrefab(Vec2 notePosition, float scale, Ref<Object> noteParent) const;
    /// Now and then something falls from the sky.
    void LetFall() const;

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

/// Lets the menu of a room slide in and out. It leads straight to another room.
class PlusButtonClick : public Component {
public:
    COMPONENT(PlusButtonClick, Component, movePanel, distance)
    OPERATIONS(PlusButtonClick, OnPlusButtonClick, OnMenuItemClick)
    bool moveUp = false;  ///< it is open
    Ref<Object> movePanel;
    float distance = 2.8f;

    void started() override;
    void OnPlusButtonClick();
    void OnMenuItemClick(int itemIndex);

private:
    void MenuMoveDown();
    void slide(float by);
};

}  // namespace music_room
