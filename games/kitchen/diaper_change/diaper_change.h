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
    MANAGER(DiaperChangeGame, MiniGameManager, pets, petPlace, popUp, petsButton, dustBin, chest, drawers, diaperTemplate,
            designPlace, photoCamera, designPanel, readyButton, tools, tabMarks, windowGuest, tap, popUpSound, cameraSound,
            whooshSound, tootSound, happy, tickSound)
    OPERATIONS(DiaperChangeGame, choosePet, startWithPet, togglePopUp, openTab, endDesign)
    std::vector<Ref<DiaperPet>> pets;
    Ref<Object> petPlace;  ///< where they stand
    Ref<Object> popUp, petsButton;
    Ref<DustBin> dustBin;
    Ref<Object> chest;
    std::vector<Ref<Drawer>> drawers;  ///< tissues, powder, diapers
    Ref<Object> diaperTemplate;
    Ref<Object> designPlace;
    Ref<Camera> photoCamera;  ///< sees nothing but the diaper that is designed
    Ref<Object> designPanel, readyButton;
    std::vector<Ref<Object>> tools, tabMarks;  ///< the tools of each tab, and the mark on it
    Ref<Object> windowGuest;
    AudioClip tap, popUpSound, cameraSound, whooshSound, tootSound, happy, tickSound;

    int chosenPet = 0;
    bool hasNewDiaper = false;  ///< the drawers bring new things at each tap
    bool isWiped = false, isPowdered = false;
    Ref<NewDiaper> currentDiaper;  ///< being designed

    DiaperPet& pet() const { return *pets.at(chosenPet); }
    /// The pet has its new diaper, and nothing is under way.
    bool isFreePlay() const { return hasNewDiaper && !isBusy; }
    bool isPopUpOpen() const { return popUp->isShown(); }
    /// The child colours and decorates the diaper now.
    bool isDesigning() const { return readyButton->isShown(); }
    void togglePopUp();
    void choosePet(int index);
    void startWithPet();
    void openTab(int index);
    /// The diaper flies to where it is designed, and back onto the pet.
    void startDesign(Ref<NewDiaper> diaper);
    void endDesign();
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
    HelpingHand::Move nextMove() override;
    bool isBusy = false;
};

}  // namespace diaper_change
