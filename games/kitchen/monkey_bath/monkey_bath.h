#pragma once
#include "core/character/character.h"
#include "core/drag/tool.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/interface/button.h"

namespace monkey_bath {

/// What is on an animal: dirt when it comes, lather and drops of water later.
class CharacterScripts2 : public Component {
public:
    COMPONENT(CharacterScripts2, Component, shampoosToActive, dirt, waterSplash, foam)
    std::vector<Ref<Object>> shampoosToActive, dirt, waterSplash;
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
    Vec2 startPos;           ///< where the last one was put
    int bubbleLayerNumber = 100;
    int checkMudCleanProcess = 0;  ///< handfuls put so far

    void ApplySoapOnCar();

protected:
    void work() override { ApplySoapOnCar(); }
    void rest() override;

private:
    void addFoam(Vec2 place);
    int rubbedFrames = 0;  ///< now and then a bubble rises
};

/// Rinses what stands below it.
class DragShawer : public Tool {
public:
    COMPONENT(DragShawer, Tool, particleWater, splashes, basinFoam)
    Ref<Object> particleWater, splashes;
    Ref<Object> basinFoam;    ///< grows with all that is rinsed off
    bool cleanStatus = true;  ///< the animal is still dirty
    int foamRemoveCount = 0;
    bool status = false;  ///< all foam is gone

    void started() override;

protected:
    void work() override;
    void rest() override;
};

/// Wipes the drops off.
class TawelDrag : public Tool {
public:
    COMPONENT(TawelDrag, Tool)
    int cleanCount = 0;
    bool isCleaned = true;  ///< the chime was not heard yet

protected:
    void work() override;
    void rest() override;
};

// ---- The scene

/// An animal that peeps out of the mud and wants to be bathed.
class PopupCharMaskSet : public Component {
public:
    COMPONENT(PopupCharMaskSet, Component, playerNo, body)
    int playerNo = 0;  ///< which of the manager's characters it is
    Ref<Object> body;  ///< rises out of the mud

    void enabled() override;
    void pressed() override;
    void dive();

private:
    Routine goToTheBath();
};

class SceneManagerMonkeyBath : public MiniGameManager {
public:
    MANAGER(SceneManagerMonkeyBath, MiniGameManager, characters, buttons, cleanItems, shampooDrop, hand1, hand2, hand3, canvas,
            canvas2, onAnimal, aboveAnimal, shine, mudWater, popupAnimals, fanSound, showerSound, srubbingSound, bathHappySound,
            helloSound, twichSound, chimeSound, yaySound, byebyeSound)
    OPERATIONS(SceneManagerMonkeyBath, ActiveFan, ActiveShampoo, ActiveScrubber, EnterShawer, ActiveTawel)
    Ref<Character> character;  ///< the animal in the bath
    std::vector<Ref<Character>> characters;
    std::vector<Ref<Button>> buttons;  ///< in the order of the steps, as are the tools below `cleanItems`
    int charIndex = 0;
    Ref<Object> cleanItems, shampooDrop;
    Ref<HandDrag> hand1;  ///< shows the next button
    Ref<Object> hand2;    ///< shows the bottle
    Ref<HandDrag> hand3;  ///< shows what to do with a new tool
    int dustFallCount = 0;
    Ref<Object> canvas, canvas2;        ///< the bathroom, and before it the garden with its mud
    Ref<Object> onAnimal, aboveAnimal;  ///< where tools belong
    Ref<Object> shine;                  ///< round a clean animal
    Ref<Object> mudWater;               ///< runs off it when it becomes clean
    std::vector<Ref<PopupCharMaskSet>> popupAnimals;
    bool shawerButtonClicked = false;  ///< the shower is the current tool and stays
    AudioClip fanSound, showerSound, srubbingSound, bathHappySound, helloSound, twichSound, chimeSound, yaySound, byebyeSound;

    void started() override;

    // ---- The buttons
    void ActiveFan();
    void ActiveShampoo();
    void ActiveScrubber();
    void EnterShawer();
    void ActiveTawel();
    void ButtonActive(int buttonNo);
    void ButtonDeActive(int buttonNo);
    /// The next button calls; this one has done its work.
    void stepDone(int step);

    // ---- The animal
    void LoadGame();
    void CreateShampoo();
    void DeactiveShampooDrop();
    void CleanCharacteter();
    void dried();
    void act(const std::string& state) { character->animator->play(state); }
    /// The sponge or the towel is on it, and this is how it likes that; or it is not.
    void rubbed(bool isOnAnimal, const std::string& state = "");
    CharacterScripts2& marks() const { return *character->get<CharacterScripts2>(); }

protected:
    HelpingHand::Move nextMove() override;

private:
    /// Where the tool has something left to do.
    Ref<Object> dirtyPlace(int tool) const;
    Routine PopupCreate();
    Routine EndGame();
    /// The tool comes, and the one before goes.
    void take(int tool);
    /// A hand shows once what it is for.
    void showWay(int tool, Ref<Object> to);
    void DeactiveAllCleanObjects();
    Tween calling;  ///< the next button
};

}  // namespace monkey_bath
