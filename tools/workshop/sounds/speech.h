#pragma once
#include <map>
#include <string>

#include "tools/workshop/sounds/signal.h"

/// Says a text: the voice `slt` in English with a melody of our own, any other by its name in espeak-ng.
/// `options` are those of `content/sound/words`: pitch, speed, and melody in half tones.
Signal speak(const std::string& text, const std::string& voice, const std::map<std::string, std::string>& options);

/// Texts that may be said later are read together with the first one, which is much quicker.
void expectEnglish(const std::string& text);
