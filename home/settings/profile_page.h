#pragma once
#include "core/permissions/permission_popup.h"
#include "core/pictures/take_photo_from_camera.h"
#include "engine/interface/text_field.h"
#include "engine/sprite.h"
#include "home/settings/calander_panel.h"

/// The child's name, birth date and picture. The picture is a friend's head, or a photo in its place.
class ProfilePage : public Component {
public:
    COMPONENT(ProfilePage, Component, nameText, dateOfBirthText, calendar, plusimage, allIconImage, sp, cameraPanel, permissions,
              takePhotoFromCamera)
    OPERATIONS(ProfilePage, SaveName, OpenCalendar, SaveDateOfBirth, OnImageIconButtonClick, CameraButtonClick)
    Ref<TextField> nameText;
    Ref<Text> dateOfBirthText;
    Ref<Calander_Panel> calendar;
    Ref<Sprite> plusimage;              ///< the chosen head
    std::vector<Picture> allIconImage;  ///< the heads to choose from
    Ref<Sprite> sp;                     ///< the photo
    Ref<Object> cameraPanel;            ///< its frame, which covers the head
    Ref<PermissionPopup> permissions;
    Ref<TakePhotoFromCamera> takePhotoFromCamera;

    void SaveName();
    void OpenCalendar();
    void SaveDateOfBirth();
    void OnImageIconButtonClick(int id);
    void CameraButtonClick();
    void enabled() override;
    void disabled() override;

private:
    void showWords();
    void showPicture();
    void takePhoto();
    void keepPhoto(const Texture& photo);
};
