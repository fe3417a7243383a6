#pragma once
#include <optional>

#include "core/game_manager/input_lock.h"
#include "engine/audio_source.h"
#include "engine/interface/scroll_view.h"
#include "engine/sprite.h"
#include "engine/text.h"
#include "games/music/piano_songs/finger_puppet.h"
#include "games/music/piano_songs/piano_keys.h"
#include "games/music/piano_songs/song_teacher.h"
#include "games/music/scale.h"
#include "games/music/voice_buttons.h"

namespace piano_songs {

/// Seventeen songs on eight keys, with a puppet on each. The child chooses one, and the keys light up in its order.
class PianoSongsGame : public Manager {
public:
    MANAGER(PianoSongsGame, Manager, menu, songs, bar, title, playSign, playPictures, sparkle, confetti, fanfare, voices, scales,
            puppets, costumes, nextHead)
    OPERATIONS(PianoSongsGame, selectSong, playOrPause, showMenu, changePuppets)

    // ---- Songs
    Ref<Object> menu;
    Ref<ScrollView> songs;
    Ref<Object> bar;  ///< the controls that are there while a song is chosen
    Ref<Text> title;
    Ref<SongTeacher> teacher;
    bool isPlaying = false;  ///< the piano plays by itself
    Ref<Sprite> playSign;
    std::vector<Picture> playPictures;  ///< 0 while the child plays, 1 while the piano does
    Ref<Object> sparkle, confetti;
    AudioClip fanfare;

    // ---- Keys
    Ref<VoiceButtons> voices;
    std::vector<Scale> scales;  ///< of the voices

    // ---- Puppets
    std::vector<Ref<KeyPuppet>> puppets;
    std::vector<Ref<PuppetCostume>> costumes;
    int nextCostume = 0;
    Ref<Sprite> nextHead;

    void created() override;
    void started() override;

    void selectSong(int number);
    void playOrPause();
    void showMenu();
    /// The next animals come, with their own instrument.
    void changePuppets();

    /// The key in the voice that is chosen.
    void sound(int key, float pitch);
    void endSong();

private:
    Routine begin();
    Routine showWholeList();
    Tween scrollTo(float place, float seconds);
    Routine celebrate();
    void setPlaying(bool plays);
    void lockKeys(bool areLocked);
    std::optional<InputLock::Hold> still;
    Ref<Text> titleOf(Ref<Object> card) const { return card->getBelow<Text>(true); }
    bool isListTouched = false;
};

}  // namespace piano_songs
