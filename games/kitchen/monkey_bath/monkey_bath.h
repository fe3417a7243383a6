#pragma once
#include "core/character/character.h"
#include "core/drag/tool.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/bare_spot.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/interface/button.h"

namespace monkey_bath {

/// What is on an animal: dirt when it comes, lather and drops of water later.
class BathMarks : public Component {
public:
    COMPONENT(BathMarks, Component, lather, dirt, waterSplash, foam)
    std::vector<Ref<Object>> lather, dirt, waterSplash;
    Ref<Object> foam;  ///< all foam lies below it
};

/// A leaf or a stick in the fur.
class Litter : public Component {
public:
    COMPONENT(Litter, Component)
    void blowAway();
};

/// A handful of foam. It stays on the part of the body that it was rubbed onto, until water takes it along.
class Foam : public Component {
public:
    COMPONENT(Foam, Component)
    void stickTo(const Figure& figure);
    void swell();
    void rinse();
};

// ---- The tools, in the order of the steps

/// Blows leaves and sticks off.
class DragFan : public Tool {
public:
    COMPONENT(DragFan, Tool, blades, wind)
    Ref<Animator> blades;
    Ref<Object> wind;
    bool animPlay = true;  ///< the animal may still laugh during this press

    void pressed() override;

protected:
    void work() override;
    void rest() override;
};

/// The bottle: each squeeze puts lather on the animal.
class ShampooTap : public Component {
public:
    COMPONENT(ShampooTap, Component)
    void pressed() override;
    void released() override;
};

/// The sponge rubs the lather to foam.
class Scrubber : public Tool {
public:
    COMPONENT(Scrubber, Tool, soapBubble)
    Ref<Object> soapBubble;  ///< a handful of foam
    Vec2 startPlace;         ///< where the last one was put
    int bubbleLayerNumber = 100;
    int foamCount = 0;  ///< handfuls put so far

    void applySoap();

protected:
    void work() override { applySoap(); }
    void rest() override;

private:
    void addFoam(Vec2 place);
    int rubbedFrames = 0;  ///< now and then a bubble rises
};

/// Rinses what stands below it.
class DragShower : public Tool {
public:
    COMPONENT(DragShower, Tool, particleWater, splashes, basinFoam)
    Ref<Object> particleWater, splashes;
    Ref<Object> basinFoam;  ///< grows with all that is rinsed off
    bool isDirty = true;    ///< the animal is still dirty
    int foamRemoveCount = 0;
    bool isRinsed = false;  ///< all foam is gone

    void started() override;

protected:
    void work() override;
    void rest() override;
};

/// Wipes the drops off.
class TowelDrag : public Tool {
public:
    COMPONENT(TowelDrag, Tool)
    int cleanCount = 0;
    bool isWet = true;  ///< the chime was not heard yet

protected:
    void work() override;
    void rest() override;
};

// ---- The scene

/// An animal that peeps out of the mud and wants to be bathed.
class MuddyAnimal : public Component {
public:
    COMPONENT(MuddyAnimal, Component, playerNo, body)
    int playerNo = 0;  ///< which of the manager's characters it is
    Ref<Object> body;  ///< rises out of the mud

    void enabled() override;
    void pressed() override;
    void dive();

private:
    Routine goToTheBath();
};

class MonkeyBathGame : public MiniGameManager {
public:
    MANAGER(MonkeyBathGame, MiniGameManager, characters, buttons, cleanItems, shampooDrop, bottleHand, toolHand, bathroom, garden,
            onAnimal, aboveAnimal, shine, mudWater, popupAnimals, fanSound, showerSound, scrubbingSound, bathHappySound,
            helloSound, twitchSound, chimeSound, yaySound, byeByeSound)
    OPERATIONS(MonkeyBathGame, activateFan, activateShampoo, activateScrubber, enterShower, activateTowel)
    Ref<Character> character;  ///< the animal in the bath
    std::vector<Ref<Character>> characters;
    std::vector<Ref<Button>> buttons;  ///< in the order of the steps, as are the tools below `cleanItems`
    int charIndex = 0;
    Ref<Object> cleanItems, shampooDrop;
    Ref<Object> bottleHand;     ///< shows the bottle
    Ref<SlidingHand> toolHand;  ///< shows what to do with a new tool
    int dustFallCount = 0;
    Ref<Object> bathroom, garden;       ///< the bathroom, and before it the garden with its mud
    Ref<Object> onAnimal, aboveAnimal;  ///< where tools belong
    Ref<Object> shine;                  ///< round a clean animal
    Ref<Object> mudWater;               ///< runs off it when it becomes clean
    std::vector<Ref<MuddyAnimal>> popupAnimals;
    bool showerButtonClicked = false;  ///< the shower is the current tool and stays
    AudioClip fanSound, showerSound, scrubbingSound, bathHappySound, helloSound, twitchSound, chimeSound, yaySound, byeByeSound;

    void started() override;

    // ---- The buttons
    void activateFan();
    void activateShampoo();
    void activateScrubber();
    void enterShower();
    void activateTowel();
    void buttonActive(int buttonNo);
    void buttonDeactivate(int buttonNo);
    /// The next button calls; this one has done its work.
    void stepDone(int step);

    // ---- The animal
    void loadGame();
    void createShampoo();
    void deactivateShampooDrop();
    void cleanCharacter();
    void dried();
    void act(const std::string& state) { character->animator->play(state); }
    /// The sponge or the towel is on it, and this is how it likes that; or it is not.
    void rubbed(bool isOnAnimal, const std::string& state = "");
    BathMarks& marks() const { return *character->get<BathMarks>(); }

protected:
    HelpingHand::Move nextMove() override;

private:
    /// Where the tool has something left to do.
    Ref<Object> dirtyPlace(int tool);
    BareSpot bare;
    Routine popupCreate();
    Routine endGame();
    /// The tool comes, and the one before goes.
    void take(int tool);
    /// A hand shows once what it is for.
    void showWay(int tool, Ref<Object> to);
    void deactivateAllCleanObjects();
    Tween calling;  ///< the next button
};

}  // namespace monkey_bath
