#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "games/music/musical_tap/playable.h"

namespace musical_tap {

/// One of a row of stones that sing together.
class SingingRock : public Playable {
public:
    COMPONENT(SingingRock, Playable, glowPicture)
    Picture glowPicture, normPicture;
    Ref<Sprite> sprite;

    void started() override;
    void glow() { sprite->picture = glowPicture; }
    void rest() { sprite->picture = normPicture; }

protected:
    void play() override;
};

class HoneyPot;

/// Dives into its honey pot, where it stays until the child lets it out.
class HoneyBee : public Playable {
public:
    COMPONENT(HoneyBee, Playable, pot)
    Ref<HoneyPot> pot;

protected:
    void play() override;
};

/// Lets the bee out, or only a drop of honey when it is empty.
class HoneyPot : public Playable {
public:
    COMPONENT(HoneyPot, Playable, story, bee, diveSound, outSound, dropSound)
    Ref<Animator> story;  ///< moves pot and bee
    Ref<HoneyBee> bee;
    AudioClip diveSound, outSound, dropSound;
    bool isBeeInside = false;

    void takeBee();

protected:
    void play() override;

private:
    /// What went on before ends.
    void tell(const std::string& movement, const AudioClip& sound);
    Routine wait(bool endsInside);
    RoutineHandle busy;
};

/// The glade itself: wherever nothing else is, the finger finds a quiet tone and a little glitter.
class Glade : public Playable {
public:
    COMPONENT(Glade, Playable, audioClip, glitter)
    AudioClip audioClip;
    Ref<Object> glitter;

protected:
    void play() override;
};

}  // namespace musical_tap
