#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/bare_spot.h"
#include "core/motion/steered.h"
#include "engine/animator.h"
#include "engine/group.h"
#include "engine/sprite.h"

namespace dress_sort {

/// A tool or a trimming. It belongs to the dress of its colour.
class SewingItem : public Drag {
public:
    COMPONENT(SewingItem, Drag)
    int buttonId = 0;  ///< which of all buttons it is

    Ref<Sprite> spriteRenderer() const { return get<Sprite>(); }
    void released() override;
};

/// A tool that lies on a dress and works as long as a finger leads it.
class LedTool : public Component {
public:
    COMPONENT(LedTool, Component, tool, sound, soundEvery)
    Ref<Object> tool;
    AudioClip sound;
    float soundEvery = 0.4f;  ///< seconds
    float done = 0;           ///< from 0 to 1

    void begin(std::function<void()> whenDone);
    bool isInWork() const { return onDone && done < 1; }
    /// Where the finger leads it next, in the world.
    Vec2 ahead() const { return object().world()(next()); }
    void pressed() override {}
    void dragged() override;
    void released() override {}

protected:
    /// As seen from the dress, like all its places.
    virtual Vec2 next() const = 0;
    virtual void follow(Vec2 finger) = 0;

private:
    std::function<void()> onDone;
};

/// They run along the line after the finger, and never turn back.
class Shears : public LedTool {
public:
    COMPONENT(Shears, LedTool, way, cut)
    std::vector<Vec2> way;  ///< round the dress
    Ref<Sprite> cut;        ///< the line behind them

protected:
    Vec2 next() const override;
    void follow(Vec2 finger) override;

private:
    float goal() const { return static_cast<float>(way.size() - 1); }
    Vec2 at(float point) const;
};

/// Wherever it goes, the cloth gets smooth.
class Iron : public LedTool {
public:
    COMPONENT(Iron, LedTool, creases)
    std::vector<Ref<Sprite>> creases;

protected:
    Vec2 next() const override;
    void follow(Vec2 finger) override;
};

/// Something else to sew than a dress.
struct SewingPattern {
    Picture cloth, white, line, cut, rest, creases;
    Vec2 pocket;            ///< a small one
    std::vector<Vec2> way;  ///< of the shears
    RECORD(SewingPattern, cloth, white, line, cut, rest, creases, pocket, way)
};

/// A dress in the making: cut out, given buttons and a pocket, ironed and put on a hanger.
class Dress : public Drop {
public:
    COMPONENT(Dress, Drop, enableObjects, steamingShapes, spriteRendererList, dressCuttingObject, dressCuttingAnimator, shears,
              iron, white, line, shape, print)
    std::vector<Ref<Sprite>> enableObjects;   ///< two buttons, a pocket, the iron and the hanger
    std::vector<Ref<Sprite>> steamingShapes;  ///< creases
    std::vector<Ref<Sprite>> spriteRendererList;
    Ref<Object> dressCuttingObject;  ///< the cloth that hides the dress until it is cut out
    Ref<Animator> dressCuttingAnimator;
    Ref<LedTool> shears, iron;
    Ref<Sprite> white, line;  ///< what keeps its colour, and where the shears go
    Ref<Mask> shape;          ///< of the print
    Ref<Sprite> print;        ///< lies on the finished dress
    Colour colour;
    int dropCount = 0;  ///< what it has received
    int enableObjectCount = 0;

    /// It becomes something else.
    void follow(const SewingPattern& pattern);
    void setupChildObjects();
    void dropComplete() override;
    /// What the child leads over it now, if anything.
    Ref<LedTool> toolInWork() const;
    /// Off its hanger.
    void takeOff() { enableObjects.back()->object().hide(); }

private:
    /// A trimming flies to its place.
    void playAnimation(Ref<SewingItem> item);
    void fallOutOfCloth();
    void riseOnHanger();
};

/// Two dresses in two colours. Each pair of right moves brings them a step further, and the child itself cuts and irons them. The
/// two for whom they are look on, and wear them in the end, in a show in which the child leads them.
class SceneManagerDressSortByColour : public MiniGameManager {
public:
    MANAGER(SceneManagerDressSortByColour, MiniGameManager, dropItems, dragItemsScissor, dragItemsButton, dragItemsPockets,
            dragItemsIron, dragItemsHanger, allButtonSprite, allButtonShadowSprite, allPocketSprite, allColour, workplace, boards,
            tray, catwalk, models, stars, flowers, prints, overall, firstWearers, secondWearers, balloonPopSound, cheerSound)
    using Items = std::vector<Ref<SewingItem>>;
    std::vector<Ref<Dress>> dropItems;
    Items dragItemsScissor, dragItemsButton, dragItemsPockets, dragItemsIron, dragItemsHanger;
    std::vector<Picture> allButtonSprite, allButtonShadowSprite, allPocketSprite;
    std::vector<Colour> allColour;       ///< without those of the dresses once they are drawn
    std::vector<Ref<Object>> workplace;  ///< goes before the show
    Ref<Object> boards;                  ///< on which the dresses are cut out
    Ref<Object> tray, catwalk;
    std::vector<Ref<Object>> firstWearers, secondWearers;  ///< a friend in a dress of each of these colours
    SewingPattern overall;                                 ///< for the second one
    std::vector<Ref<Object>> wearers;                      ///< those of the two dresses, who look on
    std::vector<Colour> selectedColour;
    std::vector<Ref<Steered>> models;  ///< each friend in its dress, for the child to lead
    std::vector<Ref<Object>> stars;    ///< on their way: there they turn round
    Ref<Object> flowers;
    std::vector<Picture> prints;  ///< each star has another one
    AudioClip balloonPopSound, cheerSound;

    void started() override;
    void dropComplete();
    /// Its friend turns round in it.
    void admire(const Dress& dress);

protected:
    HelpingHand::Move nextMove() override;

private:
    void newColour();
    void setupDress();
    void setupScissor();
    void setupButton();
    void setupPocket();
    void setupIron();
    void setupHanger();
    void dye(const Items& items);
    void dyeTools(const Items& items);
    Routine deal(Items items);
    void onCompleteDrop();
    Ref<Dress> dressInWork() const;
    Routine workOnDresses();
    Routine showDresses();
    void putOnDresses();
    void prepareShow();
    Routine present(size_t which);
    void turnRound(const Ref<Steered>& model);
    void twirl(const Ref<Steered>& model);
    void layOutCloths(const Dress& dress);
    void printAs(const Ref<Object>& star, const Ref<Dress>& dress);
    void activateHand();
    /// The tray takes away what is left, and comes back with what the next step needs.
    Routine changeTray(Items used, void (SceneManagerDressSortByColour::*next)());
    RoutineHandle working;
    size_t printed = 0;
    BareSpot spot;
};

}  // namespace dress_sort
