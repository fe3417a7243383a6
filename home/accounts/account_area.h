#pragma once
#include "engine/interface/button.h"
#include "engine/text.h"

/// The settings' page about the account: who is signed in, the way out, and how a teacher's document is doing.
class AccountArea : public Component {
public:
    COMPONENT(AccountArea, Component, allLoginButton, emailText, signOutPopUp, signOutButton, AccessHoldPopUp, CheckstatusPopUp,
              loginSuccessPopup)
    OPERATIONS(AccountArea, OnSingOutButtonClick, SignOutYesBtnClick, CheckStatusUploadDocument)
    std::vector<Ref<Object>> allLoginButton;  ///< signed out, signed in, document under review: one is shown
    Ref<Text> emailText;
    Ref<Object> signOutPopUp;
    std::vector<Ref<Button>> signOutButton;  ///< off while the last backup is on its way
    Ref<Object> AccessHoldPopUp, CheckstatusPopUp, loginSuccessPopup;

    void OnSingOutButtonClick() { signOutPopUp->show(); }
    void SignOutYesBtnClick();
    void CheckStatusUploadDocument();
    void enabled() override;
    void disabled() override;

private:
    void CheckLoginStatus();
    void signOut();
    void statusAnswered(int code);
};
