/*
 * Starts the glade, shows the tutorial if Vuv has no instrument after two seconds, and lets the
 * rocks sing in a new order each time. singRocks() starts the song only while no other one is
 * running.
 */
#include "games/music/musical_tap/musical_tap.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "engine/while.h"

namespace musical_tap {

void MusicalTapGame::started() {
    beginGame();
    SoundManager::instance->stopMusic();
    letEachFingerHold();
    after(2, [this] {
        if (!instrument) tutorial->show();
    });
}

void MusicalTapGame::singRocks() {
    if (!areRocksSinging) run(rockSong());
}

Routine MusicalTapGame::rockSong() {
    While singing(areRocksSinging);
    shuffle(rocks);
    for (auto rock : rocks) {
        rock->glow();
        // A rock glows for 0.3 seconds and the next follows after 0.1 to 0.3, so neighbours can
        // glow together.
        rock->after(0.3f, [rock] { rock->rest(); });
        play(rockSound, {.overlaps = true});
        co_await seconds(randomFloat(0.1f, 0.3f));
    }
}

}  // namespace musical_tap
