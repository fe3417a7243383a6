#pragma once
#include <optional>

#include "core/character/character.h"
#include "core/drag/tool.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/game_manager/input_lock.h"
#include "core/hint_hand/bare_spot.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/interface/button.h"

namespace monkey_bath {

/// What is on an animal: dirt when it comes, lather and drops of water later.
class BathMarks : public Component {
public:
    COMPONENT(BathMarks, Component, lather, dirt, drops, foam)
    std::vector<Ref<Object>> lather, dirt, drops;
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
class Blower : public Tool {
public:
    COMPONENT(Blower, Tool, blades, wind)
    Ref<Animator> blades;
    Ref<Object> wind;
    bool mayLaugh = true;  ///< the animal may still laugh during this press

    void pressed() override;

protected:
    void work() override;
    void rest() override;
};

/// The bottle: each squeeze puts lather on the animal.
class ShampooBottle : public Component {
public:
    COMPONENT(ShampooBottle, Component)
    void pressed() override;
    void released() override;
};

/// The sponge rubs the lather to foam.
class Sponge : public Tool {
public:
    COMPONENT(Sponge, Tool, foamTemplate)
    Ref<Object> foamTemplate;  ///< a handful of foam
    Vec2 startPlace;           ///< where the last one was put
    int nextOrder = 100;
    int foamCount = 0;  ///< handfuls put so far

    bool takesFoam(Vec2 place) const;

protected:
    void work() override;
    void rest() override;

private:
    void addFoam(Vec2 place);
    int rubbedFrames = 0;  ///< now and then a bubble rises
};

/// Rinses what stands below it.
class Shower : public Tool {
public:
    COMPONENT(Shower, Tool, water, splashes, basinFoam)
    Ref<Object> water, splashes;
    Ref<Object> basinFoam;  ///< grows with all that is rinsed off
    bool isDirty = true;    ///< the animal is still dirty
    int rinsedCount = 0;
    bool isRinsed = false;  ///< all foam is gone

    void started() override;
    void pressed() override;

protected:
    void work() override;
    void rest() override;
};

/// Wipes the drops off.
class Towel : public Tool {
public:
    COMPONENT(Towel, Tool)
    int driedCount = 0;
    bool isWet = true;  ///< the chime was not heard yet

protected:
    void work() override;
    void rest() override;
};

// ---- The scene

/// An animal that peeps out of the mud and wants to be bathed.
class MuddyAnimal : public Component {
public:
    COMPONENT(MuddyAnimal, Component, index, body, thought)
    int index = 0;        ///< which of the manager's characters it is
    Ref<Object> body;     ///< rises out of the mud
    Ref<Object> thought;  ///< of a bath; one of them shows it

    void enabled() override;
    void pressed() override;
    void dive();

private:
    Routine goToTheBath();
};

class MonkeyBathGame : public MiniGameManager {
public:
    MANAGER(MonkeyBathGame, MiniGameManager, characters, buttons, tray, tools, shampooDrop, bottleHand, toolHand, bathroom,
            garden, onAnimal, aboveAnimal, shine, mudWater, muddyAnimals, fanSound, showerSound, scrubbingSound, bathHappySound,
            helloSound, twitchSound, chimeSound, yaySound, byeByeSound)
    OPERATIONS(MonkeyBathGame, takeFan, takeShampoo, takeSponge, takeShower, takeTowel, pullTool)
    Ref<Character> character;  ///< the animal in the bath
    std::vector<Ref<Character>> characters;
    std::vector<Ref<Button>> buttons;  ///< in the order of the steps, as are the tools below `tools`
    Ref<Object> tray;                  ///< in which the buttons lie
    int chosen = 0;
    Ref<Object> tools, shampooDrop;
    Ref<Object> bottleHand;     ///< shows the bottle
    Ref<SlidingHand> toolHand;  ///< shows what to do with a new tool
    int blownAway = 0;
    Ref<Object> bathroom, garden;       ///< the bathroom, and before it the garden with its mud
    Ref<Object> onAnimal, aboveAnimal;  ///< where tools belong
    Ref<Object> shine;                  ///< round a clean animal
    Ref<Object> mudWater;               ///< runs off it when it becomes clean
    std::vector<Ref<MuddyAnimal>> muddyAnimals;
    bool isShowerInUse = false;  ///< the shower is the current tool and stays
    AudioClip fanSound, showerSound, scrubbingSound, bathHappySound, helloSound, twitchSound, chimeSound, yaySound, byeByeSound;

    void started() override;

    // ---- The buttons
    void takeFan();
    void takeShampoo();
    void takeSponge();
    void takeShower();
    void takeTowel();
    /// Out of the tray: the finger goes on with the tool itself.
    void pullTool(int tool);
    void callButton(int buttonNo);
    void switchOff(int buttonNo);
    /// The next button calls; this one has done its work.
    void stepDone(int step);

    // ---- The animal
    void bringAnimal();
    void squeezeShampoo();
    void hideLather();
    void washClean();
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
    Routine showAnimals();
    Routine endGame();
    Routine climbOut();
    /// The tool comes, and the one before goes.
    void take(int tool);
    /// A hand shows once what it is for.
    void showWay(int tool, Ref<Object> to);
    void putToolsAway();
    Tween calling;                         ///< the next button
    std::optional<InputLock::Hold> still;  ///< once the animal is dry
};

}  // namespace monkey_bath
