#pragma once
#include <array>

#include "core/character/wardrobe.h"
#include "engine/animator.h"
#include "engine/audio_source.h"

/// What a pet wears: single garments, or a costume that covers all of it.
struct Outfit {
    std::vector<Garment> garments;  ///< in the order of the parts of `core/character/clothes`; none are none
    int costume = -1;               ///< its number among the costumes
};

/// What each of the six pets wears, until the app ends.
class PetOutfits : public Manager {
public:
    MANAGER(PetOutfits, Manager)
    std::array<Outfit, 6> outfits;
    std::array<Outfit, 6> designed;  ///< dresses that the child has made, to put on again
};

/// What a pet says: each movement can have a line, and its mouth moves along.
class PetVoice : public Component {
public:
    struct Line {
        std::string state;
        AudioClip clip;
        bool lasts = false;  ///< goes on as long as the movement does
        RECORD(Line, state, clip, lasts)
    };
    COMPONENT(PetVoice, Component, lines)
    std::vector<Line> lines;
    bool canPlayAudio = true;  ///< else what lasts waits in silence

    void playSound(const std::string& state);
    void started() override;
    void frame() override;

private:
    std::string lasting;  ///< the state whose sound goes on
};

/// A pet, and what it wears: `copy(objectTemplate("core/pet/pet"), place)`, then `beChosen`. It likes to be touched: objects
/// below it that are tagged "Head", "Hand", "Belly" or "Leg" say where.
class Pet : public Component {
public:
    COMPONENT(Pet, Component, clothes)
    Ref<Object> clothes;  ///< a copy of `core/character/clothes`

    /// Becomes the chosen pet.
    void beChosen();
    /// Which of the pets it is.
    int number() const;

    /// Shows what this pet was dressed in last, wherever that was.
    void dress() { show(outfit()); }
    /// Shows it here alone.
    void show(const Outfit& outfit);
    using Component::show;
    /// Puts one thing on a part: "Hat". A costume comes off as a whole.
    void wear(const std::string& part, const Garment& garment);
    void wear(const Outfit& costume);
    void undress() { wear(Outfit()); }
    const Outfit& outfit() const { return PetOutfits::instance->outfits.at(number()); }

    /// Hidden, it is silent.
    void enableCharacter(bool enable);
    /// Moves, and says what belongs to it.
    void play(const std::string& name);
    bool plays(const std::string& name) const { return get<Animator>()->state() == name; }
    /// The same, for a moment only: dancing has no end of its own.
    void playAndRest(const std::string& name);
    /// At rest, it does something by itself.
    void fidget();
    void created() override { defaultScale = object().localScale(); }
    void frame() override;

private:
    void rest();
    Vec2 defaultScale;
};
