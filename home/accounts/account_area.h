#pragma once
#include "engine/interface/button.h"
#include "engine/text.h"

/// Goes by itself.
class BriefNotice : public Component {
public:
    COMPONENT(BriefNotice, Component)
    void enabled() override;
};

/// Asks how a teacher's document is doing, and tells the grown-up.
class DocumentStatus : public Component {
public:
    COMPONENT(DocumentStatus, Component, accessHoldPopUp, checkStatusPopUp, loginSuccessPopup)
    Ref<Object> accessHoldPopUp, checkStatusPopUp, loginSuccessPopup;

    void checkStatusUploadDocument();

protected:
    virtual void signOut();
    /// The service did not say how it is doing.
    virtual void notAnswered() {}

private:
    void statusAnswered(int code);
};

/// The settings' page about the account: who is signed in, the way out, and how a teacher's document is doing.
class AccountArea : public DocumentStatus {
public:
    COMPONENT(AccountArea, DocumentStatus, loginButtons, emailText, signOutPopUp, signOutButtons)
    OPERATIONS(AccountArea, askToSignOut, confirmSignOut, checkStatusUploadDocument)
    std::vector<Ref<Object>> loginButtons;  ///< signed out, signed in, document under review: one is shown
    Ref<Text> emailText;
    Ref<Object> signOutPopUp;
    std::vector<Ref<Button>> signOutButtons;  ///< off while the last backup is on its way

    void askToSignOut() { signOutPopUp->show(); }
    void confirmSignOut();
    void enabled() override;
    void disabled() override;

protected:
    void signOut() override;
    void notAnswered() override;

private:
    void showState();
};
