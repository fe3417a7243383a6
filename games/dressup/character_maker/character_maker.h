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
class CharacterMakerGame : public MiniGameManager {
public:
    MANAGER(CharacterMakerGame, MiniGameManager, startPanel, characterPanel, selectPopUp, deletePopUpPanel, resetPopUpPanel,
            sliderPanel, photo, characterPlace, panels, menuContent, tools, menuItems, drawnOnly, randomButton, backButtons,
            characterMakerHomeButton, normalBackButton, cityGameButton, scaleSlider, rotateSlider, permissions,
            takePhotoFromCamera, flash, drawnAnswer, randomChangeSound, shutter, landing, tryOn, goodbye, characterSound)
    OPERATIONS(CharacterMakerGame, onNewCharacterImageClick, chooseNormalCharacter, chooseCamera, closeQuestion,
               onCharacterHomeButtonClick, onRandomCharacterButtonClick, onResetYesButtonClick, onDeleteYesClick,
               onCityGameButtonClick, normalBackButtonClick, cropSaveButtonClick, cameraResetClick, scaleUpDown, rotate, leave,
               tickle, sayCheese)
    Ref<Object> startPanel, characterPanel;  ///< the class photo; the stage with its menus
    Ref<Object> selectPopUp;                 ///< drawn, or with a photo?
    Ref<Object> deletePopUpPanel, resetPopUpPanel, sliderPanel;
    Ref<ClassPhoto> photo;
    Ref<Object> characterPlace;  ///< where the person stands; it goes aside for a panel
    std::vector<Ref<ChoicePanel>> panels;
    Ref<Object> menuContent, tools;
    std::vector<Ref<Object>> menuItems;
    std::vector<Ref<Object>> drawnOnly;  ///< only for faces that are drawn
    Ref<Button> randomButton;
    std::vector<Ref<Object>> backButtons;  ///< out of the scene
    Ref<Object> characterMakerHomeButton, normalBackButton;
    Ref<Object> cityGameButton;  ///< leads from the stage into the town
    Ref<Slider> scaleSlider, rotateSlider;
    Ref<PermissionPopup> permissions;
    Ref<TakePhotoFromCamera> takePhotoFromCamera;
    Ref<Sprite> flash;
    Ref<Object> drawnAnswer;
    AudioClip randomChangeSound, shutter, landing, tryOn, goodbye;
    std::vector<AudioClip> characterSound;  ///< one for each movement that a person makes in answer

    Ref<MadePerson> currentCharacter;  ///< on the stage; none while the class photo is shown
    bool isNewCharacter = false;

    void onNewCharacterImageClick();
    void onExistingCharacterImageClick(int id);
    void chooseNormalCharacter();
    void closeQuestion();
    /// The person is done and goes back to the others.
    void onCharacterHomeButtonClick();
    void onRandomCharacterButtonClick();
    void onResetYesButtonClick();
    void onDeleteButtonClick(Ref<Classmate> who);
    void onDeleteYesClick();
    /// Who stands on the stage, or may have to go.
    Ref<MadePerson> personInQuestion() const {
        return currentCharacter || !leavingPerson ? currentCharacter : leavingPerson->character;
    }
    void onCityGameButtonClick();
    void normalBackButtonClick();
    /// The back key, while a person is on the stage.
    void leave();

    // ---- With a photo for a face
    void chooseCamera();
    void cropSaveButtonClick();
    void cameraResetClick();
    void scaleUpDown();
    void rotate();

    // ---- For menus, things and wheels
    void menuButtonClick(Ref<ChoicePanel> panel);
    void changeSprite(PersonPart type, int imageIndex);
    void setColour(int index, ColourWheelType type);

    void tickle();
    /// The large camera flashes, and whoever stands before it cheers.
    void sayCheese();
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
    Ref<ChoicePanel> openPanel() const;
    void closePanels();
    void stepTo(float x);
    void answer(int rand);
    void admire(PersonPart type);
    HelpingHand::Move nextMove() override;

    Ref<Classmate> leavingPerson;
    bool hasTriedOn = false;  ///< anything, in this visit
};

}  // namespace character_maker
