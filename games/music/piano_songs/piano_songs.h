#pragma once
#include "engine/audio_source.h"
#include "engine/interface/scroll_view.h"
#include "engine/text.h"
#include "games/music/key_labels.h"
#include "games/music/piano_songs/falling_note.h"
#include "games/music/piano_songs/finger_puppet.h"
#include "games/music/piano_songs/piano_keys.h"
#include "games/music/piano_songs/song_teacher.h"

namespace piano_songs {

/// Seventeen songs on eight keys, with a puppet on each. The child chooses one, and the keys light up in its order.
class PianoSongsGame : public Manager {
public:
    MANAGER(PianoSongsGame, Manager, songContainer, playPauseButton, playPausePictures, songMenuPanel, topMenuPanel, songText,
            musicalNotePictures, noteTemplate, sparkLightParticle, celebrateParticle, allSongText, celebrateSound, pianoKeys,
            voices, fingerPuppetFingers, fingerPuppetsData, characterIconPictures, characterIcon)
    OPERATIONS(PianoSongsGame, selectSong, showSongText, playSong, showSongMenu, changeCharacter)

    // ---- Songs
    Ref<ScrollView> songContainer;
    Ref<Object> songMenuPanel;
    Ref<Object> topMenuPanel;  ///< the controls that are there while a song is chosen
    Ref<Text> songText;
    std::vector<Ref<Object>> allSongText;  ///< titles, for those who speak English
    Ref<SongTeacher> teacher;
    int songNumber = 0;
    bool playOn = false;  ///< the piano plays by itself
    Ref<Sprite> playPauseButton;
    std::vector<Picture> playPausePictures;  ///< 0 while the child plays, 1 while the piano does
    std::vector<Picture> musicalNotePictures;
    Ref<Object> noteTemplate, sparkLightParticle, celebrateParticle;
    AudioClip celebrateSound;

    // ---- Keys
    std::vector<Ref<Object>> pianoKeys;  ///< each with one source for every voice
    Ref<InstrumentButtons> voices;
    int soundId = 0;  ///< the voice that is heard

    // ---- Puppets
    std::vector<Ref<KeyPuppet>> fingerPuppetFingers;
    std::vector<Ref<PuppetCostume>> fingerPuppetsData;
    int characterCount = 0;  ///< who comes next
    std::vector<Picture> characterIconPictures;
    Ref<Sprite> characterIcon;

    void created() override;
    void started() override;

    void selectSong(int songNo);
    /// Takes the title from the song's card in the menu.
    void showSongText(std::string card);
    void playSong();
    void showSongMenu();
    void hideSongMenu();
    /// The next animals come, with their own instrument.
    void changeCharacter();

    /// The key in the voice that is chosen.
    void sound(int key, float pitch);
    void songFinish();
    void makeNote(Vec2 notePosition, float scale, Ref<Object> noteParent, int index);
    void nextFingerIdleAnimation(int index) { fingerPuppetFingers.at(index)->playIdleAnim(); }

private:
    Routine begin();
    Routine autoScrollSongMenu();
    Tween scrollTo(float place, float seconds);
    Routine finishingSong();
    void allSongTextOnOff(bool active);
    bool isListTouched = false;
};

}  // namespace piano_songs
