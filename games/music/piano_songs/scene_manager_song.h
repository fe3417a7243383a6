#pragma once
#include "engine/audio_source.h"
#include "engine/interface/scroll_view.h"
#include "engine/text.h"
#include "games/music/key_labels.h"
#include "games/music/piano_songs/finger_puppet.h"
#include "games/music/piano_songs/finger_puppet_music_note.h"
#include "games/music/piano_songs/piano_song.h"
#include "games/music/piano_songs/songs.h"

namespace piano_songs {

/// Seventeen songs on eight keys, with a puppet on each. The child chooses one, and the keys light up in its order.
class SceneManagerSong : public Manager {
public:
    MANAGER(SceneManagerSong, Manager, songContainer, playPauseButton, playPauseImage, songMenuPanel, topMenuPanel, songText,
            musicalNoteSprites, musicNotePrefab, sparkLightParticle, celebrateParticle, allSongText, celebrateSound, pianoKeys,
            voices, fingerPuppetFingers, fingerPuppetsData, allCharacterIconImg, characterIcon)
    OPERATIONS(SceneManagerSong, SelectSong, SongText, PlaySong, ShowSongMenu, ChangeCharacter)

    // ---- Songs
    Ref<ScrollView> songContainer;
    Ref<Object> songMenuPanel;
    Ref<Object> topMenuPanel;  ///< the controls that are there while a song is chosen
    Ref<Text> songText;
    std::vector<Ref<Object>> allSongText;  ///< titles, for those who speak English
    Ref<Songs> songScript;
    int songNumber = 0;
    bool playOn = false;  ///< the piano plays by itself
    Ref<Sprite> playPauseButton;
    std::vector<Picture> playPauseImage;  ///< 0 while the child plays, 1 while the piano does
    std::vector<Picture> musicalNoteSprites;
    Ref<Object> musicNotePrefab, sparkLightParticle, celebrateParticle;
    AudioClip celebrateSound;

    // ---- Keys
    std::vector<Ref<Object>> pianoKeys;  ///< each with one source for every voice
    Ref<PianoSongButtonOnClick> voices;
    int soundId = 0;  ///< the voice that is heard

    // ---- Puppets
    std::vector<Ref<FingerPuppetFinger>> fingerPuppetFingers;
    std::vector<Ref<FingerPuppet>> fingerPuppetsData;
    int characterCount = 0;  ///< who comes next
    std::vector<Picture> allCharacterIconImg;
    Ref<Sprite> characterIcon;

    void created() override;
    void started() override;

    void SelectSong(int songNo);
    /// Takes the title from the song's card in the menu.
    void SongText(std::string card);
    void PlaySong();
    void ShowSongMenu();
    void HideSongMenu();
    /// The next animals come, with their own instrument.
    void ChangeCharacter();

    /// The key in the voice that is chosen.
    void sound(int key, float pitch);
    void SongFinish();
    void GenerateNotePrefab(Vec2 notePosition, float scale, Ref<Object> noteParent, int index);
    void nextFingerIdleAnimation(int index) { fingerPuppetFingers.at(index)->playIdleAnim(); }

private:
    Routine begin();
    Routine AutoScrollSongMenu();
    Tween scrollTo(float place, float seconds);
    Routine FinishingSong();
    void AllSongTextOnOFF(bool active);
    bool isListTouched = false;
};

}  // namespace piano_songs
