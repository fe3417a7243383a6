#pragma once
#include "core/mini_game/pop/pop_game.h"
#include "engine/visual.h"

/// On the farm: an enormous egg. Tapped, it breaks, and out comes a turkey.
class TurkeyEgg : public Component {
public:
    COMPONENT(TurkeyEgg, Component, turkey, eggPiece1, eggPiece2, boingSound, eggCrack, pathPointOut)
    Ref<Object> turkey;
    Ref<Visual> eggPiece1, eggPiece2;
    AudioClip boingSound, eggCrack;
    std::vector<Ref<Object>> pathPointOut;

    void started() override { turkey->hide(); }
    void pressed() override;

private:
    Routine hatch();
};

/// Tapped, it runs across the farm and lays fifteen eggs that fly.
class Turkey : public PopGame {
public:
    COMPONENT(Turkey, PopGame, egg, eggPictures, chickenSound, points)
    Ref<Object> egg;
    std::vector<Picture> eggPictures;
    AudioClip chickenSound;
    std::vector<Ref<Object>> points;

    void created() override {}
    void pressed() override;
};
