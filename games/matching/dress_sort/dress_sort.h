#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace dress_sort {

/// A tool or a trimming. It belongs to the dress of its colour.
class DressSortByColorDragItems : public Drag {
public:
    COMPONENT(DressSortByColorDragItems, Drag)
    int buttonId = 0;  ///< which of all buttons it is

    Ref<Sprite> spriteRenderer() const { return get<Sprite>(); }
    void released() override;
};

/// A dress in the making: cut out, given buttons and a pocket, ironed and put on a hanger.
class DressSortByColorDropItems : public Drop {
public:
    COMPONENT(DressSortByColorDropItems, Drop, enableObjects, steamingShapes, spriteRendererList, dressCuttingObject,
              dressCuttingAnimator, ironAnimator)
    std::vector<Ref<Sprite>> enableObjects;   ///< two buttons, a pocket, the iron and the hanger
    std::vector<Ref<Sprite>> steamingShapes;  ///< creases
    std::vector<Ref<Sprite>> spriteRendererList;
    Ref<Object> dressCuttingObject;  ///< the cloth that hides the dress until it is cut out
    Ref<Animator> dressCuttingAnimator, ironAnimator;
    Colour color;
    int dropCount = 0;  ///< what it has received
    int enableObjectCount = 0;

    void SetupChildObjects();
    void DropComplete() override;
    /// The child's buttons and pocket, on the dress of a friend.
    void trim(Ref<Object> wearer);

private:
    /// A trimming flies to its place.
    void PlayAnimation(Ref<DressSortByColorDragItems> item);
    void DisableDressCuttingObject();
    void riseOnHanger();
};

/// Two dresses in two colours. Each pair of right moves brings them a step further. The two for whom they
/// are look on, and wear them in the end.
class SceneManagerDressSortByColor : public MiniGameManager {
public:
    MANAGER(SceneManagerDressSortByColor, MiniGameManager, dropItems, dragItemsScissor, dragItemsButton, dragItemsPockets,
            dragItemsIron, dragItemsHanger, allButtonSprite, allButtonShadowSprite, allPocketSprite, allColor, workplace, catwalk,
            firstWearers, secondWearers, scissorSound, cleanlastSound, balloonPopSound)
    using Items = std::vector<Ref<DressSortByColorDragItems>>;
    std::vector<Ref<DressSortByColorDropItems>> dropItems;
    Items dragItemsScissor, dragItemsButton, dragItemsPockets, dragItemsIron, dragItemsHanger;
    std::vector<Picture> allButtonSprite, allButtonShadowSprite, allPocketSprite;
    std::vector<Colour> allColor;        ///< without those of the dresses once they are drawn
    std::vector<Ref<Object>> workplace;  ///< goes before the show
    Ref<Object> catwalk;
    std::vector<Ref<Object>> firstWearers, secondWearers;  ///< a friend in a dress of each of these colours
    std::vector<Ref<Object>> wearers;                      ///< those of the two dresses, who look on
    std::vector<Colour> selectedColor;
    AudioClip scissorSound, cleanlastSound, balloonPopSound;

    void started() override;
    void DropComplete();

protected:
    HelpingHand::Move nextMove() override;

private:
    void NewColor();
    void SetupDress();
    void SetupScissor();
    void SetupButton();
    void SetupPocket();
    void SetupIron();
    void SetupHanger();
    void dye(const Items& items);
    void dyeTools(const Items& items);
    Routine deal(Items items);
    Routine OnCompleteDrop();
    Routine showDresses();
    void ActiveHand();
    void ButtonParentDeActive();
    void PocketsParentDeActive();
};

}  // namespace dress_sort
