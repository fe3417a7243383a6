#pragma once
#include "core/character/wardrobe.h"
#include "engine/audio.h"

namespace dance_stage {

/// A whole new look for the fox.
struct FoxDress {
    std::vector<Garment> foxDressData;
    RECORD(FoxDress, foxDressData)
};

/// A part of the fox, by the number that bubbles know it by.
class FoxPart : public DressedPart {
public:
    COMPONENT(FoxPart, DressedPart, id)
    int id = 0;
};

/// A bubble with something to wear in it.
class DressBubble : public Component {
public:
    COMPONENT(DressBubble, Component, id, ownSprite, particleEffect)
    int id = 0;                      ///< 0 to 6 is a part of the fox, from 7 on a whole dress
    std::vector<Garment> ownSprite;  ///< the first one is shown and given
    Ref<Object> particleEffect;
    Ref<Sprite> sprite;

    void created() override;
    void pressed() override;

private:
    void changeSprite();
};

/// A bubble with a dance in it.
class DanceBubble : public Component {
public:
    COMPONENT(DanceBubble, Component, animationName, particleEffect)
    std::string animationName;
    Ref<Object> particleEffect;
    void pressed() override;
};

/// A bubble that calls the frog.
class FrogBubble : public Component {
public:
    COMPONENT(FrogBubble, Component, left, particleEffect)
    bool left = false;
    Ref<Object> particleEffect;
    void pressed() override;
};

/// Changes the music.
class MusicBox : public Component {
public:
    COMPONENT(MusicBox, Component)
    void pressed() override;
};

}  // namespace dance_stage
