#pragma once
#include "engine/audio.h"
#include "engine/recording.h"

/// What stands behind the handles of one clip.
struct AudioClip::Sound {
    std::string name;
    bool isFromContent = false;
    std::vector<std::shared_ptr<Recording>> recordings;
    SoundGroup group = SoundGroup::effects;
    uint32_t known = 0;  ///< the edition of the content that the recordings are from

    /// All its recordings, found and opened when they are first needed.
    const std::vector<std::shared_ptr<Recording>>& variants();
};

/// For sounds that somebody fills while they play, such as those of films.
AudioClip clipOf(std::shared_ptr<Recording> recording);
/// There is no sound device, and all sounds follow the game's frames.
bool soundsFollowFrames();
