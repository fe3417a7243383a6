#pragma once
#include "engine/collider.h"
#include "games/arcade/party/party_manager.h"

namespace happy_chicken {

/// An egg. A chick hatches and hops away over the outer edge of its side.
class Egg : public Component {
public:
    COMPONENT(Egg, Component, smoke, chick, side)
    Ref<Object> smoke, chick;
    int side = 0;

    void started() override { run(hatch()); }

private:
    Routine hatch();
};

/// A side's hen. When it is sent somewhere it lays an egg where it stands, and hops there.
class Hen : public Component {
public:
    COMPONENT(Hen, Component, side)
    int side = 0;
    bool isTouched = false;  ///< on its way to where the yard was touched
    Vec2 place;              ///< where it stands, or lands next

    void started() override;
    /// Touched itself, it takes a step wherever it likes.
    void pressed() override;
    void goTo(Vec2 target);

private:
    Routine hop(Vec2 target);
};

/// A side's yard, which sends its hen to where it is touched.
class HenYard : public Component {
public:
    COMPONENT(HenYard, Component, hen)
    Ref<Hen> hen;

    void pressed() override;
};

/// The computer takes its time between two eggs.
class ComputerFarmer : public Component {
public:
    COMPONENT(ComputerFarmer, Component, hen)
    Ref<Hen> hen;

    void started() override { run(playAlong()); }

private:
    Routine playAlong();
};

/// Two hens lay eggs all over their yards. The first one with fifty eggs wins.
class HappyChickenParty : public PartyManager {
public:
    MANAGER(HappyChickenParty, PartyManager, hens, eggPictures, eggTemplate, farmer, henSound, laySound, chickSound, crackSound)
    std::vector<Ref<Hen>> hens;        ///< one a side
    std::vector<Picture> eggPictures;  ///< the left side's, then as many for the right side
    Ref<Object> eggTemplate;
    Ref<Object> farmer;
    bool isOpen = false;
    AudioClip henSound, laySound, chickSound, crackSound;

    void lay(Vec2 place, int side);

protected:
    int goal() const override { return 50; }
    void getReady() override;
    void beginPlay() override;
    void endPlay() override;
    std::vector<Ref<Object>> toTouch(int side) const override { return {hens.at(side)}; }
};

}  // namespace happy_chicken
