#pragma once
#include "engine/animator.h"
#include "engine/particles.h"
#include "farm/hanging_tool.h"
#include "world/crank.h"

namespace green {

/// Whoever stands here dances, each time to another music, and sings while the microphone is held to him.
class DjStage : public Spot {
public:
    COMPONENT(DjStage, Spot, songs, dances)
    std::vector<AudioClip> songs, dances;
    DjStage();
    void letSing(bool sings);
    bool isSinging() const { return sings; }

protected:
    void came(Movable&) override;
    void left(Movable&) override;

private:
    void play();
    void playWhenHeard();
    AudioClip song, dance;
    bool sings = false;
};

class Microphone : public farm::HangingTool {
public:
    COMPONENT(Microphone, HangingTool, stage)
    Ref<DjStage> stage;

protected:
    bool isFor(const Creature& who) const override { return who.spot() == stage; }
    void began(Creature&) override { stage->letSing(true); }
    void ended() override { stage->letSing(false); }
};

/// Plays while the child holds it, and all who are near dance if they have nothing better to do.
class Radio : public Component {
public:
    COMPONENT(Radio, Component, range, songs, body, notes)
    float range = 4;
    std::vector<AudioClip> songs;
    Ref<Animator> body;
    Ref<Particles> notes;
    void pressed() override;
    void frame() override;
    void released() override;
    bool isToBeHeld() const override { return true; }

private:
    bool joinsIn(const Creature& who) const;
    void rest(Creature& who);
    bool isPlaying = false;
    std::vector<Ref<Creature>> dancers;
};

/// A record on the desk: it squeals under the finger.
class Turntable : public Crank {
public:
    COMPONENT(Turntable, Crank)
    Turntable() { coasts = true; }

protected:
    void stepped(float degrees) override;
    void tapped() override;

private:
    float sinceSound = 0;
};

}  // namespace green
