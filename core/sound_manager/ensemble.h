#pragma once
#include "engine/animator.h"
#include "engine/audio.h"

/// Parts of one piece, each an endless loop. The first one begins the piece; who joins later comes in where the others are and
/// stays in step, whatever the lengths of the loops. All end with its object.
class Ensemble : public Component {
public:
    COMPONENT(Ensemble, Component, bar, isOverMusic)
    float bar = 0;             ///< seconds; a loop that is a little off is played in whole ones
    bool isOverMusic = false;  ///< the piece has begun with the scene's music, which belongs to it
    /// A part that is played already goes on.
    void join(const AudioClip& part);
    void leave(const AudioClip& part);
    bool isPlaying(const AudioClip& part) const;
    /// Seconds since the piece began; 0 while nobody plays.
    float time() const;
    /// Lets somebody move in its beat for as long as that movement lasts.
    void lead(Ref<Animator> player, const std::string& movement);
    void frame() override;
    void disabled() override;

private:
    struct Player {
        Ref<Animator> animator;
        std::string movement;
    };
    std::vector<AudioClip> parts;
    std::vector<Player> players;
    double begun = 0;
};
