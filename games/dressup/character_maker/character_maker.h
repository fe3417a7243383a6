#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/permissions/permission_popup.h"
#include "core/pictures/take_photo_from_camera.h"
#include "engine/interface/button.h"
#include "engine/interface/slider.h"
#include "games/dressup/character_maker/class_photo.h"
#include "games/dressup/character_maker/panels.h"

namespace character_maker {

/// Lets the child make people, dress them and send them away. Opened on top of a world, it makes one person for that.
class SceneManagerCharacterMaker : public MiniGameManager {
public:
    MANAGER(SceneManagerCharacterMaker, MiniGameManager, startPanel, charcterPanel, selectPopUP, deletePopUpPanel,
            resetPopUpPanel, sliderPanel, photo, characPos, all_panel, menucontent, tools, menuItems, alldisableFeatures,
            randomBtn, backbtn, character_makerHomeBtn, normalBackBtn, cityGameBtn, scaleSlider, rotateSlider, permissions,
            takePhotoFromCamera, flash, drawnAnswer, randomchange_Sound, shutter, landing, tryOn, goodbye, charact_sound)
    OPERATIONS(SceneManagerCharacterMaker, OnNewCharacterImgClick, ChooseNormalCharacter, ChooseCamera, CloseQuestion,
               OnCharacterHomeBtnClick, OnRandomCharacterBtnClick, OnResetYesBtnClick, OnDeleteyesClick, OnBinClick,
               OnCityGameBtnClick, NormalBackButtonClick, CropSaveBtnClick, cameresetClick, ScaleUpDown, Rotate, Leave, Tickle,
               SayCheese)
    Ref<Object> startPanel, charcterPanel;  ///< the class photo; the stage with its menus
    Ref<Object> selectPopUP;                ///< drawn, or with a photo?
    Ref<Object> deletePopUpPanel, resetPopUpPanel, sliderPanel;
    Ref<ClassPhoto> photo;
    Ref<Object> characPos;  ///< where the person stands; it goes aside for a panel
    std::vector<Ref<CharacterMakerContentLoader>> all_panel;
    Ref<Object> menucontent, tools;
    std::vector<Ref<Object>> menuItems;
    std::vector<Ref<Object>> alldisableFeatures;  ///< only for faces that are drawn
    Ref<Button> randomBtn;
    std::vector<Ref<Object>> backbtn;  ///< out of the scene
    Ref<Object> character_makerHomeBtn, normalBackBtn;
    Ref<Object> cityGameBtn;  ///< leads from the stage into the town
    Ref<Slider> scaleSlider, rotateSlider;
    Ref<PermissionPopup> permissions;
    Ref<TakePhotoFromCamera> takePhotoFromCamera;
    Ref<Sprite> flash;
    Ref<Object> drawnAnswer;
    AudioClip randomchange_Sound, shutter, landing, tryOn, goodbye;
    std::vector<AudioClip> charact_sound;  ///< one for each movement that a person makes in answer

    Ref<CharacterMakerCharacter> currentCharater;  ///< on the stage; none while the class photo is shown
    bool is_New_Character = false;

    void OnNewCharacterImgClick();
    void OnExistCharacterImgClick(int id);
    void ChooseNormalCharacter();
    void CloseQuestion();
    /// The person is done and goes back to the others.
    void OnCharacterHomeBtnClick();
    void OnRandomCharacterBtnClick();
    void OnResetYesBtnClick();
    void OnBinClick();
    void OnDeleteBtnClick(Ref<ScrollViewCharacter> who);
    void OnDeleteyesClick();
    void OnCityGameBtnClick();
    void NormalBackButtonClick();
    /// The back key, while a person is on the stage.
    void Leave();

    // ---- With a photo for a face
    void ChooseCamera();
    void CropSaveBtnClick();
    void cameresetClick();
    void ScaleUpDown();
    void Rotate();

    // ---- For menus, things and wheels
    void MenuBtnClick(Ref<CharacterMakerContentLoader> panel);
    void ChanegeSprite(ChaterSpriteType type, int imgindex);
    void SetColor(int index, ColorWheelType type);

    void Tickle();
    /// The large camera flashes, and whoever stands before it cheers.
    void SayCheese();
    void created() override;
    void started() override;

private:
    void askHow();
    void callOnStage(int id);
    void emptyStage();
    void takePicture();
    void backToPhoto();
    bool keepPerson();
    void keepLook();
    void makePhotoPerson();
    void showMenus();
    Ref<CharacterMakerContentLoader> openPanel() const;
    void closePanels();
    void stepTo(float x);
    void answer(int rand);
    void admire(ChaterSpriteType type);
    HelpingHand::Move nextMove() override;

    Ref<ScrollViewCharacter> deleteObj;
    bool hasTriedOn = false;  ///< anything, in this visit
};

}  // namespace character_maker
