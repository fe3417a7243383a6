#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/permissions/permission_popup.h"
#include "core/pictures/take_photo_from_camera.h"
#include "engine/interface/button.h"
#include "engine/interface/slider.h"
#include "engine/kept.h"
#include "games/dressup/character_maker/class_photo.h"
#include "games/dressup/character_maker/panels.h"

namespace character_maker {

/// Lets the child make people, dress them and send them away. Opened on top of a world, it makes one person for that.
class CharacterMakerGame : public MiniGameManager, public Kept {
public:
    MANAGER(CharacterMakerGame, MiniGameManager, startPanel, stage, howQuestion, deleteQuestion, resetQuestion, sliders, photo,
            spot, panels, menus, tools, menuButtons, drawnOnly, randomButton, backButtons, done, worldBack, toTown, sizeSlider,
            turnSlider, permissions, photographer, flash, drawnAnswer, changing, shutter, landing, tryOn, goodbye, answers)
    OPERATIONS(CharacterMakerGame, addPerson, drawPerson, photographPerson, closeQuestion, finish, changeLook, undress,
               deletePerson, goToTown, goBack, keepFace, takeFace, resizeFace, turnFace, leave, tickle, sayCheese)
    Ref<Object> startPanel, stage;  ///< the class photo; the stage with its menus
    Ref<Object> howQuestion;        ///< drawn, or with a photo?
    Ref<Object> deleteQuestion, resetQuestion, sliders;
    Ref<ClassPhoto> photo;
    Ref<Object> spot;  ///< where the person stands; it goes aside for a panel
    std::vector<Ref<ChoicePanel>> panels;
    Ref<Object> menus, tools;
    std::vector<Ref<Object>> menuButtons;
    std::vector<Ref<Object>> drawnOnly;  ///< only for faces that are drawn
    Ref<Button> randomButton;
    std::vector<Ref<Object>> backButtons;  ///< out of the scene
    Ref<Object> done, worldBack;
    Ref<Object> toTown;  ///< leads from the stage into the town
    Ref<Slider> sizeSlider, turnSlider;
    Ref<PermissionPopup> permissions;
    Ref<TakePhotoFromCamera> photographer;
    Ref<Sprite> flash;
    Ref<Object> drawnAnswer;
    AudioClip changing, shutter, landing, tryOn, goodbye;
    std::vector<AudioClip> answers;  ///< one for each movement that a person makes in answer

    Ref<MadePerson> person;  ///< on the stage; none while the class photo is shown
    bool isNew = false;

    void addPerson();
    void callBack(int id);
    void drawPerson();
    void closeQuestion();
    /// The person is done and goes back to the others.
    void finish();
    void changeLook();
    void undress();
    void askToDelete(Ref<Classmate> who);
    void deletePerson();
    /// Who stands on the stage, or may have to go.
    Ref<MadePerson> personInQuestion() const { return person || !leavingPerson ? person : leavingPerson->person; }
    void goToTown();
    void goBack();
    /// The back key, while a person is on the stage.
    void leave();

    // ---- With a photo for a face
    void photographPerson();
    void keepFace();
    void takeFace();
    void resizeFace();
    void turnFace();

    // ---- For menus, things and wheels
    void open(Ref<ChoicePanel> panel);
    void wear(PersonPart type, int index);
    void setColour(int index, PersonPart type);

    void tickle();
    /// The large camera flashes, and whoever stands before it cheers.
    void sayCheese();
    void created() override;
    void started() override;
    /// Also somebody who stands half dressed on the stage.
    void keep() override;

private:
    void askHow();
    void callOnStage(int id);
    void emptyStage();
    void takePicture();
    void backToPhoto();
    bool keepPerson();
    bool waitsForRoom(bool isKept);
    void keepLook();
    void makePhotoPerson();
    void showMenus();
    Ref<ChoicePanel> openPanel() const;
    void closePanels();
    void stepTo(float x);
    void answer(int rand);
    void admire(PersonPart type);
    HelpingHand::Move nextMove() override;

    Vec2 middle;  ///< of the stage: where the spot is while no panel is open
    Ref<Classmate> leavingPerson;
    bool hasTriedOn = false;     ///< anything, in this visit
    bool knowsOfNoRoom = false;  ///< on the device, for who stands there
};

}  // namespace character_maker
