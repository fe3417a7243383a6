#pragma once
#include "core/character/hanger.h"
#include "core/pet/pet.h"
#include "engine/audio.h"

/// All clothes that there are for the pets. What a child has bought is kept by the places in these lists: new ones go last.
class Closet : public Component {
public:
    struct Ware : Garment {
        int price = 0;  ///< in smileys
        RECORD(Ware, picture, layer, colour, motif, price)
    };
    /// It covers the whole pet, and brings somebody who takes the pet for one of its own.
    struct Costume {
        std::vector<Garment> garments;  ///< in the order of the parts of `core/character/clothes`
        std::string state;              ///< how the pet shows it
        Ref<Object> companion;
        RECORD(Costume, garments, state, companion)
    };
    COMPONENT(Closet, Component, glasses, hats, shirts, shoes, costumes)
    std::vector<Ware> glasses, hats, shirts, shoes;
    std::vector<Costume> costumes;

    static const Closet& get();
    /// Dresses the pet in a costume as a whole.
    static void putOn(Ref<Pet> pet, int costume);
};

/// Visits a pet that wears its costume: it comes flying or hopping, is full of joy, and stays as long as the costume does.
class Companion : public Component {
public:
    COMPONENT(Companion, Component, voice, plant)
    AudioClip voice;
    Ref<Object> plant;  ///< grows out of the ground around the pet, here and there, and is gone again

    void visit(Ref<Pet> pet);
    void leave();

private:
    Routine come(Ref<Pet> pet);
    Routine grow(Vec2 ground);
    void wither();
    std::vector<Ref<Object>> plants;
};

/// Where companions come to.
class CompanionPlace : public Component {
public:
    COMPONENT(CompanionPlace, Component, reflection)
    Ref<Pet> reflection;  ///< the same pet in the room's mirror
    /// The one that belongs to the pet's costume comes, if it wears one, and the former one leaves. The mirror shows what it
    /// wears.
    void callFor(Ref<Pet> pet);
    /// That pet has come before the mirror.
    void reflect(Ref<Pet> pet);

private:
    Ref<Companion> companion;
};
