#pragma once
#include "engine/text.h"

/// Asks for a right of the device, such as "android.permission.CAMERA". If the grown-up says no, it explains what the right is
/// for and offers to ask again; after a no for good only the device's settings help.
class PermissionPopup : public Component {
public:
    COMPONENT(PermissionPopup, Component, question, reason, toSettings, toAskAgain, ok)
    OPERATIONS(PermissionPopup, askAgain, openSettings, close)
    Ref<Object> question;
    Ref<Text> reason;
    Ref<Object> toSettings, toAskAgain, ok;  ///< buttons, of which one is shown

    struct Request {
        std::string right;
        std::string ifDenied, ifDeniedForGood;  ///< keys of what it then says
        std::function<void()> granted;
    };
    void ask(Request request);
    /// Something else that stands in the way, such as a missing camera, by its key.
    void say(const std::string& key) { explain(key, ok); }
    void askAgain();
    /// Only clicks: the grown-up finds the way there alone.
    void openSettings();
    void close();

private:
    void explain(const std::string& key, const Ref<Object>& button);
    Request request;
};
