#include "home/spoken_sign.h"

#include <algorithm>
#include <cctype>

#include "core/sound_manager/sound_manager.h"

void sayAloud(const std::string& sign) {
    static AudioClip last;
    std::string word = sign;
    std::ranges::transform(word, word.begin(),
                           [](unsigned char c) { return c == ' ' ? '-' : static_cast<char>(std::tolower(c)); });
    hush(last);
    last = AudioClip("words/" + word);
    play(last);
}
