#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/camera.h"
#include "games/kitchen/diaper_change/cabinet.h"
#include "games/kitchen/diaper_change/design.h"
#include "games/kitchen/diaper_change/pet.h"

namespace diaper_change {

/// Pets get new diapers, which the child designs. There is no end, and nothing is kept.
class DiaperChangeGame : public MiniGameManager {
public:
    MANAGER(DiaperChangeGame, MiniGameManager, characters, characterForMove, popUp, characterButton, dustBin, dirtyDiaper,
            cabinetParent, cabinets, diaperTemplate, diaperDesignPlace, photoCamera, designPanel, designTickButton,
            secondaryObject, primaryMarks, guestAtWindow, tap, appearAnything, cameraEffect, whooshSound, expression, happy,
            dragSelected)
    OPERATIONS(DiaperChangeGame, chooseCharacter, onTickButtonClick, popUpScene, primaryButton, closeDiaperDesign)
    std::vector<Ref<DiaperPet>> characters;
    Ref<Object> characterForMove;  ///< where they stand
    Ref<Object> popUp, characterButton;
    Ref<DustBin> dustBin;
    Ref<Object> dirtyDiaper;  ///< a template
    Ref<Object> cabinetParent;
    std::vector<Ref<Drawer>> cabinets;  ///< tissues, powder, diapers
    Ref<Object> diaperTemplate;
    Ref<Object> diaperDesignPlace;
    Ref<Camera> photoCamera;  ///< sees nothing but the diaper that is designed
    Ref<Object> designPanel, designTickButton;
    std::vector<Ref<Object>> secondaryObject, primaryMarks;  ///< the tools of each tab, and the mark on it
    Ref<Object> guestAtWindow;
    AudioClip tap, appearAnything, cameraEffect, whooshSound, expression, happy, dragSelected;

    int characterCount = 0;
    bool isDesign = false;  ///< the drawers bring new things at each tap
    bool isWiped = false, isPowdered = false, isThrown = false;
    Ref<NewDiaper> currentDiaper;  ///< being designed

    DiaperPet& character() const { return *characters.at(characterCount); }
    /// The pet has its new diaper, and nothing is under way.
    bool isFreePlay() const { return isDesign && !isBusy; }
    bool isPopUpOpen() const { return popUp->isShown(); }
    void popUpScene();
    void chooseCharacter(int index);
    void onTickButtonClick();
    void primaryButton(int index);
    /// The diaper flies to where it is designed, and back onto the pet.
    void doDiaperDesign(Ref<NewDiaper> diaper);
    void closeDiaperDesign();
    /// A tissue has touched the pet.
    void wiped();
    /// The powder or a toy has.
    void pleased();

    void started() override;
    std::string mistakeInScene() const override;

private:
    Routine change();
    Routine comeBack();
    Routine design();
    Routine putOn();
    Routine zoom(Vec2 place, float size);
    void moveRoom(bool hasChest);
    void cabinetDoShake(int index);
    HelpingHand::Move nextMove() override;
    bool isBusy = false;
    Ref<RolledDiaper> dirtyOne;
};

}  // namespace diaper_change
