#pragma once
#include "engine/object.h"
#include "engine/picture.h"
#include "engine/routine.h"

namespace piano_songs {

/// What all eight puppets wear at a time. A data asset: a template that carries this component. It leaves out what its animal
/// does not have.
class PuppetCostume : public Component {
public:
    COMPONENT(PuppetCostume, Component, head, body, hem, ear, earPlace, horn, comb, eye, mouth, singing, bows, headBows)
    Picture head;  ///< on the button that brings it
    Picture body, hem, ear, horn, comb, mouth;
    Picture eye;                          ///< on top of the head
    Vec2 earPlace;                        ///< of the left one
    std::vector<Picture> singing;         ///< from key to key in turn
    std::vector<Picture> bows, headBows;  ///< one for each key
};

/// The puppet of one key. It sings when the key sounds.
class KeyPuppet : public Component {
public:
    COMPONENT(KeyPuppet, Component)
    void dress(const PuppetCostume& costume, int key);
    void sing() { run(song()); }
    void rest();

private:
    Routine song();
    void put(const char* part, const Picture& picture);
    void setSinging(bool sings);
};

}  // namespace piano_songs
