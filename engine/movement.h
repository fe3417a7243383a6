#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/curve.h"

/// A movement as a text tells it: a line with its name and seconds, and below it, set in, one line for each key pose.
///
///     ring 0.8 loop                       # goes round until another state is asked for
///         0     Bell.turn=0
///         0.2   Bell.turn=14 call=SoundPlayer.play(1)
///         0.5   Bell.turn=-10 ease=bounceOut Dara.state=wave Bell.sound=ding    # for an Animator and an AudioSource there
///     cheer 1.5 next=idle                 # goes on to idle; without `next` it ends in its last pose
///         0     rest
///         0.3   happy head=9
///     hurray cheer 1.2                    # another name for it, at another length
///     sit_* in=seated                     # all there is, sitting: sit_cheer, sit_hurray
///
/// A key moves objects below the animator's own: `Arm/Hand.turn=20`, and `.turn` for the animator's own object. Without a
/// dot, its words are poses of a figure and what the joints do besides; `left=0.5` lets the left joints do the same as the
/// right ones half a second later. Instead, a key can begin another movement, so that a story is a list of them:
///
///     collect 5.3
///         0     do=wave
///         1     do=walk
///         3     do=take
struct Movement {
    using Words = std::vector<std::pair<std::string, std::string>>;

    struct Key {
        float time = 0;
        std::optional<Ease> ease;        ///< the way to here, if not a soft one
        std::vector<std::string> poses;  ///< a key without any speaks for the joints that it names, and for no other
        Words joints, objects;
        std::string call;  ///< operations: `Clock.strike(3), Bell/AudioSource.play`
        std::string does;  ///< the movement that begins here
        int line = 0;
    };

    std::string name, file;
    int line = 0;
    std::string of;     ///< the movement that this is another name for
    float length = 0;   ///< in the time of its keys
    float seconds = 0;  ///< in which it is played
    bool goesRound = false;
    bool stays = false;  ///< ends in its last pose, also for figures, which else go back to rest
    std::string next;    ///< the state that follows
    float blend = 0.15f;
    float drift = 0;               ///< units a second that a figure goes forwards by itself; else it stays on the spot
    std::string flag;              ///< played as long as this is set, or with a `-` before it, as long as it is not
    std::string posture, feeling;  ///< poses: what the first says of the body goes before the keys, the second comes on top
    std::vector<Key> keys;
};

/// The movements of one text.
class MovementList {
public:
    /// What cannot be read is told to `onSceneMistake`.
    MovementList(const std::string& file, std::string_view text);
    /// Of the built content, by its path without ending; read once. One that is not there holds nothing.
    static const MovementList& of(const std::string& path);
    const Movement* find(std::string_view state) const;
    const std::vector<Movement>& all() const { return movements; }

private:
    std::vector<Movement> movements;
};
