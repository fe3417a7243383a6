#pragma once
#include "engine/collider.h"
#include "games/arcade/party/party_manager.h"

namespace happy_chicken {

/// An egg. A chick hatches and hops away over the outer edge of its side.
class HappyChickenEgg : public Component {
public:
    COMPONENT(HappyChickenEgg, Component, eggSmoke, chicks, eggId)
    Ref<Object> eggSmoke, chicks;
    int eggId = 0;  ///< the side

    void started() override { run(eggHatchDelay()); }

private:
    Routine eggHatchDelay();
};

/// A side's hen. When it is sent somewhere it lays an egg where it stands, and hops there.
class Hen : public Component {
public:
    COMPONENT(Hen, Component, chickenId)
    int chickenId = 0;  ///< the side
    bool isComputer = false;
    bool isTouched = false;  ///< on its way to where the yard was touched
    Vec2 currentPlace;       ///< where it stands, or lands next

    void started() override { currentPlace = position(); }
    /// Touched itself, it takes a step wherever it likes.
    void pressed() override;
    void chickenControl(Vec2 target);

private:
    Routine moveDelay(Vec2 target);
};

/// A side's yard, which sends its hen to where it is touched.
class HenYard : public Component {
public:
    COMPONENT(HenYard, Component, ownHen)
    Ref<Hen> ownHen;

    void pressed() override;
};

/// The computer takes its time between two eggs.
class AiHappyChicken : public Component {
public:
    COMPONENT(AiHappyChicken, Component, computerControl)
    Ref<Hen> computerControl;

    void started() override { run(tapDelay()); }

private:
    Routine tapDelay();
};

/// Two hens lay eggs all over their yards. The first one with fifty eggs wins.
class HappyChickenParty : public PartyManager {
public:
    MANAGER(HappyChickenParty, PartyManager, henList, eggPictures, egg, maxEggCount, aiSensor, henSound, eggDrop, chickSound,
            particleSound)
    std::vector<Ref<Hen>> henList;     ///< one a side
    std::vector<Picture> eggPictures;  ///< the left side's, then as many for the right side
    Ref<Object> egg;
    int maxEggCount = 50;
    Ref<Object> aiSensor;
    bool isTapOn = false;
    AudioClip henSound, eggDrop, chickSound, particleSound;

    void eggCreate(Vec2 place, int chickenId);

protected:
    int goal() const override { return maxEggCount; }
    void getReady() override;
    void beginPlay() override;
    void endPlay() override;
    std::vector<Ref<Object>> toTouch() const override { return {henList[0]}; }
};

}  // namespace happy_chicken
