#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/camera.h"
#include "games/kitchen/diaper_change/cabinet.h"
#include "games/kitchen/diaper_change/design.h"
#include "games/kitchen/diaper_change/pet.h"

namespace diaper_change {

/// Pets get new diapers, which the child designs. There is no end, and nothing is kept.
class SceneManagerDiaperDesign : public MiniGameManager {
public:
    MANAGER(SceneManagerDiaperDesign, MiniGameManager, characters, characterForMove, pupUp, characterBtn, dustBin, diartyDiaper,
            cabinatePrent, cabaniat, newDesignDieaperPrefab, diaperDiasignPos, photoCamera, desinePanal, disignThickbutton,
            secondaryObject, primaryMarks, guestAtWindow, tap, appreAnyThing, cameraEffect, whose, exprection, happy,
            dragSelected)
    OPERATIONS(SceneManagerDiaperDesign, ChooseCharacter, OnThickButtonClick, PupUPScene, PrimaryButton, CloseDiaperDigsine)
    std::vector<Ref<CharacterControllerdiaperDesign>> characters;
    Ref<Object> characterForMove;  ///< where they stand
    Ref<Object> pupUp, characterBtn;
    Ref<DustBin> dustBin;
    Ref<Object> diartyDiaper;  ///< a template
    Ref<Object> cabinatePrent;
    std::vector<Ref<CabinetDiaperDisine>> cabaniat;  ///< tissues, powder, diapers
    Ref<Object> newDesignDieaperPrefab;
    Ref<Object> diaperDiasignPos;
    Ref<Camera> photoCamera;  ///< sees nothing but the diaper that is designed
    Ref<Object> desinePanal, disignThickbutton;
    std::vector<Ref<Object>> secondaryObject, primaryMarks;  ///< the tools of each tab, and the mark on it
    Ref<Object> guestAtWindow;
    AudioClip tap, appreAnyThing, cameraEffect, whose, exprection, happy, dragSelected;

    int countCharater = 0;
    bool isDesign = false;  ///< the drawers bring new things at each tap
    bool isWiped = false, isPowdered = false, isThrown = false;
    Ref<CreatDiaperDesignForGame> currentDiaper;  ///< being designed

    CharacterControllerdiaperDesign& character() const { return *characters.at(countCharater); }
    /// The pet has its new diaper, and nothing is under way.
    bool isFreePlay() const { return isDesign && !isBusy; }
    bool isPopUpOpen() const { return pupUp->isShown(); }
    void PupUPScene();
    void ChooseCharacter(int index);
    void OnThickButtonClick();
    void PrimaryButton(int index);
    /// The diaper flies to where it is designed, and back onto the pet.
    void DoDiaperDigsine(Ref<CreatDiaperDesignForGame> diaper);
    void CloseDiaperDigsine();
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
    void CabinateDoShake(int index);
    HelpingHand::Move nextMove() override;
    bool isBusy = false;
    Ref<DiartyDiaperDesign> dirtyOne;
};

}  // namespace diaper_change
