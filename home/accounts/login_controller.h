#pragma once
#include "core/permissions/permission_popup.h"
#include "core/pictures/take_photo_from_camera.h"
#include "engine/group.h"
#include "engine/interface/button.h"
#include "engine/interface/text_field.h"
#include "home/accounts/account.h"

/// Lets a grown-up sign in: an e-mail address first, then the one-time password that was sent there.
class LoginController : public Component {
public:
    COMPONENT(LoginController, Component, loginPopUp, otpPopup, alreadyLoginPopup, loginSuccessPopup, gmail_text, otp_text,
              emailText, allResponseText, allSubmitButton, working)
    OPERATIONS(LoginController, OnSignInButtonClick, SingInSubmit, OTPVerifySubmit)
    Ref<Object> loginPopUp, otpPopup;                  ///< the two dialogs
    Ref<Object> alreadyLoginPopup, loginSuccessPopup;  ///< notices
    Ref<TextField> gmail_text, otp_text;
    Ref<Text> emailText;                      ///< on the second dialog: where the password went
    std::vector<Ref<Group>> allResponseText;  ///< that this is no address, that a password was sent, that something failed
    std::vector<Ref<Button>> allSubmitButton;
    Ref<Object> working;  ///< shown until the answer is there

    virtual void OnSignInButtonClick();
    void SingInSubmit();
    void OTPVerifySubmit();

protected:
    enum Response { noAddress, passwordSent, failure };
    using Answered = void (LoginController::*)(const ReceivedData&);

    virtual std::string signInAddress() const = 0;
    virtual std::string passwordAddress() const = 0;
    virtual Web::Form signInForm() const = 0;
    virtual std::string shownAddress() const = 0;
    virtual bool isOpenElsewhere(int code) const = 0;
    virtual const char* signInFailure() const = 0;
    virtual void passwordChecked(const ReceivedData& answer) = 0;

    /// The dialogs' buttons are off until the answer is there.
    void ask(const std::string& url, const Web::Form& form, const char* ifFailed, Answered answered);
    void say(Response what);
    void showSuccess();

    std::string gmailText;  ///< of the present attempt

private:
    void signInAnswered(const ReceivedData& answer);
    void passwordAnswered(const ReceivedData& answer);
    bool isWaiting() const;
    void SubmitBtnActive(bool enable);
    Tween saying;
};

class LoginControllerParent : public LoginController {
public:
    COMPONENT(LoginControllerParent, LoginController)

protected:
    std::string signInAddress() const override;
    std::string passwordAddress() const override;
    Web::Form signInForm() const override;
    std::string shownAddress() const override { return gmail_text->value(); }
    bool isOpenElsewhere(int code) const override;
    const char* signInFailure() const override { return "not sign in"; }
    void passwordChecked(const ReceivedData& answer) override;
};

/// A teacher also sends a picture of a document, which the service looks at.
class LoginControllerTeacher : public LoginController {
public:
    COMPONENT(LoginControllerTeacher, LoginController, nametextTeacher, documentUploadasTeacher, documentSubmitSuccessasTeacher,
              CheckstatusPopUp, submissiongmailtext, documentImage, permissions, takePhotoFromCamera)
    OPERATIONS(LoginControllerTeacher, SelectImageFromGallery, TakeImageFromCamera, DocumentSubmitAsTeacher)
    Ref<TextField> nametextTeacher;
    Ref<Object> documentUploadasTeacher, documentSubmitSuccessasTeacher;  ///< the page, and what follows it
    Ref<Object> CheckstatusPopUp;                                         ///< the document is still being looked at
    Ref<Text> submissiongmailtext;
    Ref<Sprite> documentImage;
    Ref<PermissionPopup> permissions;
    Ref<TakePhotoFromCamera> takePhotoFromCamera;
    Texture documentTexture;

    void OnSignInButtonClick() override;
    void SelectImageFromGallery();
    void TakeImageFromCamera();
    void DocumentSubmitAsTeacher();

protected:
    std::string signInAddress() const override;
    std::string passwordAddress() const override;
    Web::Form signInForm() const override;
    std::string shownAddress() const override { return gmailText; }
    bool isOpenElsewhere(int code) const override;
    const char* signInFailure() const override { return " Teacher not sign in"; }
    void passwordChecked(const ReceivedData& answer) override;

private:
    void UploadDocumentPageOpen();
    void documentAnswered(const ReceivedData& answer);
    void showDocument(const Texture& picture);
};
