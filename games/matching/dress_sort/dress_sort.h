#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace dress_sort {

/// A tool or a trimming. It belongs to the dress of its colour.
class SewingItem : public Drag {
public:
    COMPONENT(SewingItem, Drag)
    int buttonId = 0;  ///< which of all buttons it is

    Ref<Sprite> sprite() const { return get<Sprite>(); }
    void released() override;
};

/// A dress in the making: cut out, given buttons and a pocket, ironed and put on a hanger.
class Dress : public Drop {
public:
    COMPONENT(Dress, Drop, enableObjects, steamingShapes, sprites, clothToCut, dressCuttingAnimator, iron)
    std::vector<Ref<Sprite>> enableObjects;   ///< two buttons, a pocket, the iron and the hanger
    std::vector<Ref<Sprite>> steamingShapes;  ///< creases
    std::vector<Ref<Sprite>> sprites;
    Ref<Object> clothToCut;  ///< the cloth that hides the dress until it is cut out
    Ref<Animator> dressCuttingAnimator, iron;
    Colour colour;
    int dropCount = 0;  ///< what it has received
    int enableObjectCount = 0;

    void setupChildObjects();
    void dropComplete() override;
    /// The child's buttons and pocket, on the dress of a friend.
    void trim(Ref<Object> wearer);

private:
    /// A trimming flies to its place.
    void playAnimation(Ref<SewingItem> item);
    void disableDressCuttingObject();
    void riseOnHanger();
};

/// Two dresses in two colours. Each pair of right moves brings them a step further. The two for whom they
/// are look on, and wear them in the end.
class DressSortGame : public MiniGameManager {
public:
    MANAGER(DressSortGame, MiniGameManager, dropItems, dragItemsScissor, dragItemsButton, dragItemsPockets, dragItemsIron,
            dragItemsHanger, buttonPictures, buttonShadowPictures, pocketPictures, allColour, workplace, catwalk, wornGown,
            wearers, firstLooks, secondLooks, scissorSound, cleanLastSound, balloonPopSound)
    using Items = std::vector<Ref<SewingItem>>;
    std::vector<Ref<Dress>> dropItems;
    Items dragItemsScissor, dragItemsButton, dragItemsPockets, dragItemsIron, dragItemsHanger;
    std::vector<Picture> buttonPictures, buttonShadowPictures, pocketPictures;
    std::vector<Colour> allColour;       ///< without those of the dresses once they are drawn
    std::vector<Ref<Object>> workplace;  ///< goes before the show
    Ref<Object> catwalk;
    std::vector<Ref<Object>> wearers;                 ///< for whom the two dresses are; they look on
    std::vector<FigureName> firstLooks, secondLooks;  ///< theirs in each of these colours
    Picture wornGown;                                 ///< on the chest of who has it on
    std::vector<Colour> selectedColour;
    AudioClip scissorSound, cleanLastSound, balloonPopSound;

    void started() override;
    void dropComplete();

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
    Routine onCompleteDrop();
    Routine showDresses();
    void activateHand();
    void buttonParentDeactivate();
    void pocketsParentDeactivate();
};

}  // namespace dress_sort
