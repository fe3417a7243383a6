#pragma once
#include "core/permissions/permission_popup.h"
#include "core/pictures/take_photo_from_camera.h"
#include "engine/interface/text_field.h"
#include "engine/sprite.h"
#include "home/settings/calendar_panel.h"

/// The child's name, birth date and picture. The picture is a friend's head, or a photo in its place.
class ProfilePage : public Component {
public:
    COMPONENT(ProfilePage, Component, nameText, dateOfBirthText, calendar, head, heads, headButton, taken, photoFrame,
              permissions, takePhotoFromCamera)
    OPERATIONS(ProfilePage, saveName, openCalendar, pickDateOfBirth, saveDateOfBirth, askForCamera)
    Ref<TextField> nameText, dateOfBirthText;
    Ref<CalendarPanel> calendar;
    Ref<Sprite> head;            ///< the chosen head
    std::vector<Picture> heads;  ///< the heads to choose from
    Ref<Button> headButton;      ///< copied for each of them
    Ref<Sprite> taken;           ///< the photo
    Ref<Object> photoFrame;      ///< its frame, in place of the head
    Ref<PermissionPopup> permissions;
    Ref<TakePhotoFromCamera> takePhotoFromCamera;

    void saveName();
    void openCalendar();
    void pickDateOfBirth();
    void saveDateOfBirth();
    void askForCamera();
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    void showWords();
    void showPicture();
    void chooseHead(int id);
    void takePhoto();
    void keepPhoto(const Texture& photo);
};
