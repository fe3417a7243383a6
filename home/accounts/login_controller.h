#pragma once
#include "core/permissions/permission_popup.h"
#include "core/pictures/take_photo_from_camera.h"
#include "engine/group.h"
#include "engine/interface/button.h"
#include "engine/interface/text_field.h"
#include "home/accounts/account.h"

/// Lets a grown-up sign in: an e-mail address first, then the one-time password that was sent there.
class Login : public Component {
public:
    COMPONENT(Login, Component, loginPopUp, passwordPopUp, alreadyLoginPopup, loginSuccessPopup, mailField, passwordField,
              emailText, responseTexts, submitButtons, working)
    OPERATIONS(Login, open, signInSubmit, passwordSubmit)
    Ref<Object> loginPopUp, passwordPopUp;             ///< the two dialogs
    Ref<Object> alreadyLoginPopup, loginSuccessPopup;  ///< notices
    Ref<TextField> mailField, passwordField;
    Ref<Text> emailText;                    ///< on the second dialog: where the password went
    std::vector<Ref<Group>> responseTexts;  ///< that this is no address, that a password was sent, that something failed
    std::vector<Ref<Button>> submitButtons;
    Ref<Object> working;  ///< shown until the answer is there

    virtual void open();
    void signInSubmit();
    void passwordSubmit();

protected:
    enum Response { noAddress, passwordSent, failure };
    using Answered = void (Login::*)(const AccountAnswer&);

    virtual std::string signInAddress() const = 0;
    virtual std::string passwordAddress() const = 0;
    virtual Web::Form signInForm() const = 0;
    virtual std::string shownAddress() const = 0;
    virtual bool isOpenElsewhere(int code) const = 0;
    /// Of the answers that have opened the account here. Others can bring a session, too: that of another device.
    virtual std::vector<int> codesOfOpened() const = 0;
    virtual const char* signInFailure() const = 0;
    virtual void passwordChecked(const AccountAnswer& answer) = 0;

    /// The dialogs' buttons are off until the answer is there. Whoever has closed `dialog` by then hears nothing of it.
    void ask(const Ref<Object>& dialog, const std::string& url, const Web::Form& form, const char* ifFailed, Answered answered);
    bool isWaiting() const;
    void say(Response what);

    std::string mail;  ///< of the present attempt

private:
    void signInAnswered(const AccountAnswer& answer);
    void passwordAnswered(const AccountAnswer& answer);
    std::string typedMail() const;
    void letSubmit(bool enable);
    Tween saying;
};

class ParentLogin : public Login {
public:
    COMPONENT(ParentLogin, Login)

protected:
    std::string signInAddress() const override;
    std::string passwordAddress() const override;
    Web::Form signInForm() const override;
    std::string shownAddress() const override { return mailField->value(); }
    bool isOpenElsewhere(int code) const override;
    std::vector<int> codesOfOpened() const override;
    const char* signInFailure() const override { return "not sign in"; }
    void passwordChecked(const AccountAnswer& answer) override;
};

/// A teacher also sends a picture of a document, which the service looks at.
class TeacherLogin : public Login {
public:
    COMPONENT(TeacherLogin, Login, nameField, documentPage, documentSent, checkStatusPopUp, documentMailText, documentImage,
              permissions, takePhotoFromCamera)
    OPERATIONS(TeacherLogin, selectImageFromGallery, takeImageFromCamera, sendDocument, leaveWithoutDocument)
    Ref<TextField> nameField;
    Ref<Object> documentPage, documentSent;  ///< the page, and what follows it
    Ref<Object> checkStatusPopUp;            ///< the document is still being looked at
    Ref<Text> documentMailText;
    Ref<Sprite> documentImage;
    Ref<PermissionPopup> permissions;
    Ref<TakePhotoFromCamera> takePhotoFromCamera;
    Texture documentTexture;

    void open() override;
    void selectImageFromGallery();
    void takeImageFromCamera();
    void sendDocument();
    /// The account can be opened elsewhere then.
    void leaveWithoutDocument();

protected:
    std::string signInAddress() const override;
    std::string passwordAddress() const override;
    Web::Form signInForm() const override;
    std::string shownAddress() const override { return mail; }
    bool isOpenElsewhere(int code) const override;
    std::vector<int> codesOfOpened() const override;
    const char* signInFailure() const override { return " Teacher not sign in"; }
    void passwordChecked(const AccountAnswer& answer) override;

private:
    void openDocumentPage();
    void documentAnswered(const AccountAnswer& answer);
    void showDocument(const Texture& picture);
};
