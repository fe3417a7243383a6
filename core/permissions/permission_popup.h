#pragma once
#include "engine/text.h"

/// Asks for a right of the device, such as "android.permission.CAMERA". If the grown-up says no, it explains what the right is
/// for and offers to ask again; after a no for good only the device's settings help.
class PermissionPopup : public Component {
public:
    COMPONENT(PermissionPopup, Component, popup, txt_msg, yes_setting, yes_permission, ok)
    OPERATIONS(PermissionPopup, PermissionYesBtnClick, OpenSettingsYesButtonClick, OpenSettingsNoButtonClick)
    Ref<Object> popup;
    Ref<Text> txt_msg;
    Ref<Object> yes_setting, yes_permission, ok;  ///< buttons, of which one is shown

    struct Request {
        std::string right;
        std::string ifDenied, ifDeniedForGood;  ///< keys of what it then says
        std::function<void()> granted;
    };
    void ask(Request request);
    /// Something else that stands in the way, such as a missing camera, by its key.
    void say(const std::string& key) { explain(key, ok); }
    void PermissionYesBtnClick();
    void OpenSettingsYesButtonClick();
    void OpenSettingsNoButtonClick();

private:
    void explain(const std::string& key, const Ref<Object>& way);
    Request request;
};
