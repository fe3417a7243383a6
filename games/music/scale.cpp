#include "games/music/scale.h"

/// Notes of instruments are numbered in half tones, from 60 as the middle C; those of singers from 1 to 8.
void FieldType<Scale>::read(const FieldReader& from, Scale& to) {
    constexpr std::array halfTones{0, 2, 4, 5, 7, 9, 11, 12};
    const std::string& lowest = from.text();
    const size_t number = lowest.rfind('-') + 1;
    const int first = std::atoi(lowest.c_str() + number);
    to.notes.clear();
    for (int i = 0; i < 8; i++) {
        AudioClip note(lowest.substr(0, number) + std::to_string(first + (first == 1 ? i : halfTones[i])));
        if (!note.exists()) from.complain("there is no sound called " + note.name());
        mixer.preload(note);
        to.notes.push_back(note);
    }
}
