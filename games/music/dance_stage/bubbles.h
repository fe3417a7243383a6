#pragma once
#include "engine/audio.h"
#include "core/character/wardrobe.h"

namespace dance_stage {

/// A whole new look for the fox.
struct DanceMusicalsDressChange {
    std::vector<Garment> foxDressData;
    RECORD(DanceMusicalsDressChange, foxDressData)
};

/// A part of the fox, by the number that bubbles know it by.
class DanceMusicalsBodyObject : public DressedPart {
public:
    COMPONENT(DanceMusicalsBodyObject, DressedPart, id)
    int id = 0;
};

/// A bubble with something to wear in it.
class DanceMusicalBubbalObject : public Component {
public:
    COMPONENT(DanceMusicalBubbalObject, Component, id, ownSprit, particaleffect)
    int id = 0;                     ///< 0 to 6 is a part of the fox, from 7 on a whole dress
    std::vector<Garment> ownSprit;  ///< the first one is shown and given
    Ref<Object> particaleffect;
    Ref<Sprite> spr;

    void created() override;
    void pressed() override;

private:
    void ChangeSprit();
};

/// A bubble with a dance in it.
class DanceMusicalAnimationPlay : public Component {
public:
    COMPONENT(DanceMusicalAnimationPlay, Component, aniamtionName, particaleffect)
    std::string aniamtionName;
    Ref<Object> particaleffect;
    void pressed() override;
};

/// A bubble that calls the frog.
class DanceMusicalFrog : public Component {
public:
    COMPONENT(DanceMusicalFrog, Component, left, particalEffect)
    bool left = false;
    Ref<Object> particalEffect;
    void pressed() override;
};

/// Changes the music.
class DanceMusicalBox : public Component {
public:
    COMPONENT(DanceMusicalBox, Component)
    void pressed() override;
};

}  // namespace dance_stage
