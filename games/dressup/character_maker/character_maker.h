#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/places.h"
#include "core/permissions/permission_popup.h"
#include "core/pictures/take_photo_from_camera.h"
#include "engine/interface/button.h"
#include "engine/interface/slider.h"
#include "games/dressup/character_maker/class_photo.h"
#include "games/dressup/character_maker/outing.h"
#include "games/dressup/character_maker/panels.h"

namespace character_maker {

/// Lets the child make people, dress them and send them away. Opened on top of a world, it makes one person for that.
class SceneManagerCharacterMaker : public MiniGameManager {
public:
    MANAGER(SceneManagerCharacterMaker, MiniGameManager, startPanel, characterPanel, selectPopUp, deletePopUpPanel,
            resetPopUpPanel, sliderPanel, photo, outing, backdrops, characterPos, stageRider, allPanel, menuContent, panelEnds,
            nextKind, changes, tools, menuItems, resetButton, randomButton, backButtons, characterMakerHomeButton,
            normalBackButton, cityGameButton, scaleSlider, rotateSlider, permissions, takePhotoFromCamera, flash, drawnAnswer,
            randomChangeSound, shutter, landing, tryOn, goodbye, characterSound, wish, wished, gifts, guests)
    OPERATIONS(SceneManagerCharacterMaker, onNewCharacterImageClick, chooseNormalCharacter, chooseCamera, closeQuestion,
               onCharacterHomeButtonClick, onRandomCharacterButtonClick, onResetYesButtonClick, onDeleteYesClick, onBinClick,
               onCityGameButtonClick, normalBackButtonClick, cropSaveButtonClick, cameraResetClick, scaleUpDown, rotate, leave,
               tickle, sayCheese, onKindsClick, onMoreKindsClick)
    Ref<Object> startPanel, characterPanel;  ///< the class photo; the stage with its menus
    Ref<Object> selectPopUp;                 ///< drawn, or with a photo?
    Ref<Object> deletePopUpPanel, resetPopUpPanel, sliderPanel;
    Ref<ClassPhoto> photo;
    Ref<Outing> outing;        ///< of all who are in it
    Ref<Places> backdrops;     ///< on the canvas
    Ref<Object> characterPos;  ///< where the person stands; it comes closer for what is small
    Ref<Rider> stageRider;     ///< there, too: what is put on is played in at once
    std::vector<Ref<ChoicePanel>> allPanel;
    Ref<Object> menuContent;  ///< the parts of the body; in their place the things of one kind are shown
    Ref<Object> panelEnds;    ///< back to them, and on to the next kind for the same part,
    Ref<Sprite> nextKind;     ///< which is seen there
    Ref<Object> changes;      ///< of the whole person, while no panel is open
    Ref<Object> tools;
    std::vector<Ref<Object>> menuItems;
    Ref<Object> resetButton;  ///< once there is something to take off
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

    Ref<Object> wish;                 ///< the person on the stage thinks of something,
    Ref<Sprite> wished;               ///< which looks like the menu where it is
    Ref<Object> gifts;                ///< around it: things that it would like
    std::vector<Ref<Object>> guests;  ///< places beside the stage, from which friends look on

    Ref<MadePerson> currentCharacter;  ///< on the stage; none while the class photo is shown
    bool isNewCharacter = false;

    void onNewCharacterImageClick();
    void onExistingCharacterImageClick(int id);
    void onClassmateTapped(Ref<Classmate> who);
    void chooseNormalCharacter();
    void closeQuestion();
    /// The person is done and goes back to the others.
    void onCharacterHomeButtonClick();
    void onRandomCharacterButtonClick();
    void onResetYesButtonClick();
    void onBinClick();
    void onDeleteButtonClick(Ref<Classmate> who);
    void onDeleteYesClick();
    /// Who stands on the stage, or may have to go.
    Ref<MadePerson> personInQuestion() const { return currentCharacter || !deleteObj ? currentCharacter : deleteObj->character; }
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
    void onKindsClick();
    void onMoreKindsClick();
    void changeSprite(PersonPart type, int imageIndex);
    void setColour(int index, ColourWheelType type);

    void accept(const Gift& gift);
    void tickle();
    /// The large camera flashes, and whoever stands before it cheers.
    void sayCheese();
    void created() override;
    void started() override;

private:
    void askHow();
    void callOnStage(int id);
    void rollDown(int backdrop);
    void emptyStage();
    void takePicture();
    void backToPhoto();
    void welcome();
    Routine goOut();
    void comeHome();
    int placeOfPhoto() const;
    void stayClose();
    void stepBack();
    bool keepPerson();
    void keepLook();
    void makePhotoPerson();
    void showMenus();
    Ref<ChoicePanel> openPanel() const;
    void closePanels();
    void bringMenus();
    void openPanel(Ref<ChoicePanel> panel);
    Ref<ChoicePanel> allowed(Ref<ChoicePanel> panel) const;
    void stepTo(Vec2 place, float size);
    void answer(int rand);
    void admire(PersonPart type);
    void makeWish();
    bool isWelcomeGuest() const;
    void offerGifts();
    Routine fulfil();
    void inviteGuests();
    Ref<Object> wishedMenu() const;
    bool isWished(const Ref<ChoicePanel>& panel) const;
    HelpingHand::Move nextMove() override;

    static constexpr size_t wishCount = 3;  ///< of each person
    size_t fulfilled = 0;
    Ref<Classmate> deleteObj;
    Vec2 home;  ///< where the person stands when all of it is seen, and how large it is there
    float sizeAtHome = 1;
    int place = 0;             ///< that the canvas shows
    RoutineHandle trip, joy;   ///< `joy` leads to the next wish
    bool isWelcoming = false;  ///< who is touched now plays
    bool hasTriedOn = false;   ///< anything, in this visit
};

}  // namespace character_maker
