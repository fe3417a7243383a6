#pragma once
#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace ufo_match {

/// How all that belongs to one UFO looks.
struct Paint {
    Colour colour, shade;
    Picture pattern;
    AudioClip word;  ///< says the colour
};

/// A UFO that is equipped with seven things of its colour, and then flies off.
class Ufo : public Drop {
public:
    COMPONENT(Ufo, Drop, painted, shaded, parts, alienPlace, leftDoor, rightDoor, lightBeam)
    std::vector<Ref<Sprite>> painted;
    std::vector<Ref<Sprite>> shaded;  ///< the doors, then patterns
    std::vector<Ref<Object>> parts;   ///< in the order in which it gets them
    Vec2 alienPlace;
    Ref<Object> leftDoor, rightDoor, lightBeam;
    int dropCount = 0;  ///< things it has got
    Ref<Animator> alien;

    void paint(const Paint& paint);
    const Colour& colour() const { return painted.at(0)->colour; }
    void pressed() override;
    void dropComplete() override;
    void showNextPart();
    void moveDoors(bool areOpen);
    void playAlien(const std::string& state);

private:
    void leave();
    int partCount = 0;
};

/// Something for the UFO of its colour.
class UfoItem : public Belonging<Ufo> {
public:
    enum class Use { part, alien, suitcase, candy };
    COMPONENT(UfoItem, Belonging<Ufo>, painted, shaded, use, usedSound)
    std::vector<Ref<Sprite>> painted, shaded;
    Use use = Use::part;
    AudioClip usedSound;
    Colour colour;
    AudioClip colourWord;

    void paint(const Paint& paint);

protected:
    bool fits(const Ufo& ufo) const override { return ufo.colour() == colour; }
    void placed(Ref<Ufo> ufo) override;

private:
    void sitDown(Ref<Ufo> ufo);
    Routine stow(Ref<Ufo> ufo);
};

/// Three UFOs get ready in seven stages.
class UfoMatchGame : public MiniGameManager {
public:
    MANAGER(UfoMatchGame, MiniGameManager, colours, shades, colourWords, patterns, ufos, stages, popSound, leavingSound)
    std::vector<Colour> colours, shades;
    std::vector<AudioClip> colourWords;
    std::vector<Picture> patterns;
    std::vector<int> ufoColours, ufoPatterns;  ///< of this play
    std::vector<Ref<Ufo>> ufos;
    std::vector<Ref<Object>> stages;  ///< below each are its three things; for the second one an alien of each colour
    AudioClip popSound, leavingSound;

    void started() override;
    void dropComplete();
    std::string mistakeInScene() const override;

private:
    Paint paintOf(size_t ufo) const;
    std::vector<Ref<UfoItem>> itemsOf(int stage) const;
    Routine setUp(int stage);
};

}  // namespace ufo_match
