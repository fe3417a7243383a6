#pragma once
#include "core/hint_hand/helping_hand.h"
#include "engine/body.h"
#include "petcare/pet_game.h"

namespace find_the_object {

/// One thing of the heap. What is wanted is found by a touch; all others can be thrown about.
class HeapThing : public Component {
public:
    COMPONENT(HeapThing, Component, voice, look)
    AudioClip voice;
    Ref<Object> look;
    int kind = -1;  ///< its kind, by its place in the list of all kinds

    void created() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;

private:
    Vec2 lastPlace;
    bool isHeld = false;
};

/// A rope brings down twenty things at a time, and five of them are wanted.
class FindTheObjectGame : public PetGame {
public:
    MANAGER(FindTheObjectGame, PetGame, petPlace, rope, objectTemplates, wantedPictures, tickImages, heap, shine, seats, help,
            ropeClickSound, ropeUpSound, ropeDownSound, objectFallSound)
    OPERATIONS(FindTheObjectGame, pullRope)
    Ref<Object> petPlace;
    Ref<Object> rope;                             ///< opens the hatch above
    std::vector<Ref<HeapThing>> objectTemplates;  ///< one of each kind
    std::vector<Ref<Object>> wantedPictures;      ///< show what is wanted
    std::vector<Ref<Object>> tickImages;
    Ref<Object> heap, shine;
    std::vector<Ref<Object>> seats;  ///< for what was found
    Ref<HelpingHand> help;
    AudioClip ropeClickSound, ropeUpSound, ropeDownSound;
    AudioClip objectFallSound;  ///< when all have come down
    Ref<Pet> pet;               ///< looks on
    std::vector<int> numbers;   ///< what is wanted in each frame; -1 once it is found

    bool isWanted(int id) const { return std::ranges::find(numbers, id) != numbers.end(); }
    void pullRope();
    void found(Ref<HeapThing> thing);
    void started() override;
    void frame() override;

private:
    Routine showWanted();
    Routine drop();
    float makeRoom(size_t coming);
    Routine present(Ref<HeapThing> thing, int slot);
    HelpingHand::Move nextMove() const;
    bool isRopeDown = true, canPullRope = true;
    Vec2 ropePlace;
};

}  // namespace find_the_object
