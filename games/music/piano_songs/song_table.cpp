#include "games/music/piano_songs/song_table.h"

#include <iterator>
#include <sstream>
#include <utility>

namespace piano_songs {

namespace {

/// All steps are equally long. Small letters are keys, `-` is a rest or lets the note before it ring, capital letters are
/// chords that begin with the next note. A tune that is wider than the eight keys goes on at the other end of them: `d'` is the
/// key d that sounds an octave higher, `g,` one that sounds lower.
constexpr const char* songs[] = {
    // 1 Happy birthday
    "c c F d c f C e - c c d c g F f - c c c1 a f C e Dm d - a a F a f C g F f -",
    // 2 Twinkle, twinkle, little star
    "C c c g g F a a C g - F f f C e e G d d C c - C g g F f f C e e G d - C g g F f f C e e G d - C c c g g F a a C g - "
    "F f f C e e G d d C c",
    // 3 Bingo
    "g C c1 c1 g g F a a C g g c1 c1 G d' d' C e' c1 - C e' e' F f' f' f' G d' d' C e' e' e' Am c1 c1 Dm d' d' d' c1 G b "
    "g a b C c1 c1 - g C c1 c1 g g F a a C g g c1 c1 G d' d' C e' c1 - C e' e' F f' f' f' - G d' d' C e' e' e' - Am c1 c1 "
    "Dm d' d' d' - c1 G b g a b C c1 c1 -",
    // 4 The alphabet
    "C c c g g F a a C g - F f f C e e G d d C c - C g g F f f C e e G d - C g g F f f C e e G d - C c c g g F a a C g - "
    "F f f C e e G d d C c",
    // 5 Row, row, row your boat
    "C c c c d e - C e d e f g - C c1 c1 c1 g g g e e e c c c - G g f e d C c",
    // 6 Jingle bells
    "C e e e - e e e - e g c d e - F f f f f f C e e e e G d d e d - g - C e e e - e e e - e g c d e - F f f f f f C e e "
    "- e e G g g f d C c",
    // 7 Old MacDonald had a farm
    "C c c c g, F a, a, C g, - e e G d d C c - g, C c c c g, F a, a, C g, - e e G d d C c - g, g, C c c c g, g, c c c - C "
    "c c c - c c c - C c c c c c c - C c c c g, F a, a, C g, - e e G d d C c",
    // 8 Mary had a little lamb
    "C e d c d e e e - G d d d - C e g g - C e d c d e e e - C e G d d e d C c",
    // 9 London Bridge
    "C g a g f e f g - G d e f - C e f g - C g a g f e f g - G d - g - C e c - C g a g f e f g - G d e f - C e f g C g a "
    "g f e f g - G d g C e c",
    // 10 Itsy bitsy spider
    "g, C c c c d e e - e G d c d e C c - C e e f g - G g f e f g C e - C c c d e - e - G d c d e C c - g, - g, C c c c d e e - "
    "e G d c d e C c",
    // 11 Baa, baa, black sheep
    "C c c g g - F a b c' a C g - F f f C e e - G d d C c - C g g a F f f - f - C e e f G d - d - C g g a F f g f - g C e e f "
    "G d - C c c g g - F a b c' a C g - F f f C e e - G d d C c",
    // 12 If you're happy and you know it
    "g g C c1 c1 c1 c1 c1 c1 b c1 G d' - g g d' d' d' d' d' d' c1 d' C e' - c1 c1 F f' f' f' f' a' a' f' f' C e' - e' e' "
    "d' c1 c1 - e' e' G d' d' d' c1 b c1 d' b C c1 - g g C c1 c1 c1 c1 c1 c1 b c1 G d' - g g d' d' d' d' d' d' c1 d' C e' "
    "- c1 c1 F f' f' f' f' a' a' f' f' C e' - e' e' d' c1 c1 - e' e' G d' d' c1 b c1 d' b C c1",
    // 13 Yankee Doodle
    "C c1 c1 d' e' c1 e' G d' g C c1 c1 d' e' c1 G b - C c1 c1 d' e' F f' e' d' c1 G b g a b C c1 c1 - F a b a g a b c1 C "
    "g a g f e g - F a b a g a b c1 a C g c1 G b d' - C c1 c1 c1 c1 d' e' c1 e' G d' g C c1 c1 d' e' - c1 G b - C c1 c1 "
    "d' e' F f' e' d' c1 G b g a b - C c1 c1 - F a b a g a b c1 C g a g f e g - F a b a g a b c1 a C g c1 G b d' - C c1 "
    "c1",
    // 14 Brother John
    "C c d e c c d e c C e f g - C e f g - C g a g f e - c - C g a g f e - c - C c G g, C c - C c G g, C c",
    // 15 Rock-a-bye, baby
    "C e g e' d' c' e g c' G b - G f g f' e' d' d' c' a g - C e g e' d' c' e g c' b F a - C g c' F f' e' c' G d' a b C c'",
    // 16 The little snail
    "C e e G d d - F f e d c G d c e d C c - C e e G d d - C e F f f f C e G d C c - C c c G d e d C c - F f e d c G d c e d C "
    "c",
    // 17 The little ducks
    "G d b b b b c' b D a a - D d d a a a b a a G g g - G d b b b c' b D a a - D d d a a a b a a G g g",
};

SongStep read(std::string token) {
    SongStep step;
    if (token == "-") return step;
    if (token.back() == '\'') step.pitch = 2;
    if (token.back() == ',') step.pitch = 0.5f;
    if (step.pitch != 1) token.pop_back();
    step.note = token;
    return step;
}

}  // namespace

std::vector<SongStep> songSteps(int number) {
    std::vector<SongStep> steps;
    if (number < 1 || number > static_cast<int>(std::size(songs))) return steps;
    std::istringstream tokens(songs[number - 1]);
    std::string chord;
    for (std::string token; tokens >> token;) {
        if (std::isupper(static_cast<unsigned char>(token[0]))) {
            chord = token;
            continue;
        }
        steps.push_back(read(token));
        steps.back().chord = std::exchange(chord, "");
    }
    return steps;
}

}  // namespace piano_songs
