#pragma once
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/figure.h"

/// What a pet says: each movement can have a line, and its mouth moves along.
class PlayAudio : public Component {
public:
    struct Line {
        std::string state;
        AudioClip clip;
        RECORD(Line, state, clip)
    };
    COMPONENT(PlayAudio, Component, allAudioClips)
    std::vector<Line> allAudioClips;
    bool canPlayAudio = true;

    void PlaySound(const std::string& state);
    void started() override;
};

/// The pet that the child has chosen, with the places on it that hold what it wears. It likes to be touched: objects below it
/// that are tagged "Head", "Hand", "Belly" or "Leg" say where.
class Baby : public Component {
public:
    COMPONENT(Baby, Component, glassHolder, HatHolder, shirtHolder, shoeHolder, dressHolder)
    Ref<Object> glassHolder, HatHolder, shirtHolder;
    std::vector<Ref<Object>> shoeHolder;  ///< one for each foot
    Ref<Object> dressHolder;              ///< for a dress that covers all of it

    /// Becomes the chosen pet.
    void beChosen();
    /// Puts on what the child has dressed it in last.
    void dress();
    /// Hidden, it is silent.
    void EnableCharacter(bool enable);
    /// Moves, and says what belongs to it.
    void Play(const std::string& name);
    bool plays(const std::string& name) const { return get<Animator>()->state() == name; }
    void created() override { defaultScale = object().localScale(); }
    void frame() override;

private:
    Vec2 defaultScale;
};
