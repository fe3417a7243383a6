#include "home/accounts/login_controller.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/helpers.h"
#include "core/localization/localized_texts.h"
#include "core/player/constant.h"
#include "engine/base64.h"
#include "engine/device/device.h"
#include "engine/device/photos.h"
#include "engine/log.h"
#include "home/accounts/progress_backup.h"

namespace {

constexpr int good = 200, administrator = 777;
constexpr const char* serviceFailed = "woho:- internal server problem";

std::string trimmed(const std::string& text) {
    size_t start = text.find_first_not_of(" \t"), end = text.find_last_not_of(" \t");
    return start == text.npos ? "" : text.substr(start, end - start + 1);
}

std::string lowerCase(std::string text) {
    for (char& letter : text) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    return text;
}

void addDevice(Web::Form& form, const char* appsData) {
    auto language = static_cast<size_t>(GameManager::instance->gameData.language);
    form.insert(form.end(), {{"apps_data", appsData},
                             {"phone_uid", device::id()},
                             {"country", device::country()},
                             {"app_language", std::string(languageNames.at(language))},
                             {"device_type", device::name()},
                             {"app_platform", device::platform()}});
}

}  // namespace

// ---- What parents and teachers have in common

void Login::open() {
    mailField->setValue("");
    loginPopUp->show();
    mailField->beginTyping();
}

void Login::ask(const Ref<Object>& dialog, const std::string& url, const Web::Form& form, const char* ifFailed,
                Answered answered) {
    Ref<Login> login(this);
    letSubmit(false);
    saying.finish();
    AccountServer::postAPICall<AccountAnswer>(
        url, form,
        [login, dialog, ifFailed] {
            log(ifFailed);
            if (login) login->letSubmit(true);
            if (dialog && dialog->isShown()) login->say(failure);
        },
        [login, dialog, answered, opened = codesOfOpened()](const AccountAnswer& answer) {
            if (login) login->letSubmit(true);
            if (dialog && dialog->isShown()) return ((*login).*answered)(answer);
            if (answer.session && std::ranges::count(opened, answer.code)) Account::giveBack(*answer.session);
        });
}

void Login::letSubmit(bool enable) {
    for (auto& button : submitButtons) button->setOn(enable);
    working->setShown(!enable);
}

/// The enter key sends, too, but nothing twice.
bool Login::isWaiting() const { return !submitButtons.at(0)->isOn(); }

std::string Login::typedMail() const { return lowerCase(trimmed(mailField->value())); }

void Login::signInSubmit() {
    if (isWaiting() || !AccountServer::checkOnline()) return;
    mail = typedMail();
    if (!isEmailAddress(mail)) {
        mailField->beginTyping();
        return say(noAddress);
    }
    ask(passwordPopUp->isShown() ? passwordPopUp : loginPopUp, signInAddress(), signInForm(), signInFailure(),
        &Login::signInAnswered);
}

void Login::signInAnswered(const AccountAnswer& answer) {
    if (typedMail() != mail) return;  // another address was begun meanwhile
    if (answer.code == good) {
        passwordField->setValue("");
        emailText->text = shownAddress();
        loginPopUp->hide();
        passwordPopUp->show();
        passwordField->beginTyping();
        say(passwordSent);
    } else if (isOpenElsewhere(answer.code)) {
        loginPopUp->hide();
        alreadyLoginPopup->show();
    } else
        say(failure);
}

void Login::passwordSubmit() {
    if (isWaiting() || !AccountServer::checkOnline()) return;
    ask(passwordPopUp, passwordAddress(),
        {{"email", mail}, {"otp", trimmed(passwordField->value())}, {"phone_uid", device::id()}}, serviceFailed,
        &Login::passwordAnswered);
}

void Login::passwordAnswered(const AccountAnswer& answer) {
    passwordChecked(answer);
    if (!passwordPopUp->isShown()) return;
    passwordField->setValue("");
    passwordField->beginTyping();
}

void Login::say(Response what) {
    saying.finish();
    auto text = responseTexts.at(what);
    text->object().show();
    saying = fade(text, 0, what == passwordSent ? 3 : 2).ease(Ease::linear).then([text] {
        text->object().hide();
        text->colour.a = 1;
    });
}

// ---- Parents

std::string ParentLogin::signInAddress() const { return Constant::SIGNIN(); }
std::string ParentLogin::passwordAddress() const { return Constant::OTPVERIFY(); }

Web::Form ParentLogin::signInForm() const {
    Web::Form form{{"email", mail}};
    addDevice(form, "Nibleton Apps");
    return form;
}

bool ParentLogin::isOpenElsewhere(int code) const { return code == 429; }
std::vector<int> ParentLogin::codesOfOpened() const { return {good, administrator}; }

void ParentLogin::passwordChecked(const AccountAnswer& answer) {
    constexpr int openElsewhere = 202;
    bool isAccepted = answer.session && (answer.code == good || answer.code == administrator);
    if (!isAccepted && answer.code != openElsewhere) return say(failure);
    passwordPopUp->hide();
    if (!isAccepted) return alreadyLoginPopup->show();
    Account::remember(mail, answer.session);
    if (answer.code == administrator) Account::setAdministrator();
    Account::setParent();
    ProgressBackup::getAllData();
    if (answer.code == good) loginSuccessPopup->show();
}

// ---- Teachers

std::string TeacherLogin::signInAddress() const { return Constant::TEACHER_SIGNIN(); }
std::string TeacherLogin::passwordAddress() const { return Constant::TEACHER_OTPVERIFY(); }

Web::Form TeacherLogin::signInForm() const {
    Web::Form form{{"email", mail}, {"name", nameField->value()}};
    addDevice(form, "Nibbleton Apps");
    return form;
}

bool TeacherLogin::isOpenElsewhere(int code) const { return code == 202 || code == 429; }
std::vector<int> TeacherLogin::codesOfOpened() const { return {good, administrator, 202, 203, 403}; }  // also without a document

void TeacherLogin::open() {
    nameField->setValue("");
    Login::open();
    nameField->beginTyping();
}

void TeacherLogin::passwordChecked(const AccountAnswer& answer) {
    bool isVerified = answer.session && (answer.code == good || answer.code == administrator);
    bool isDocumentNeeded = answer.code == 202 || answer.code == 403, isUnderReview = answer.code == 203;
    if (!isVerified && !isDocumentNeeded && !isUnderReview) return say(failure);
    Account::remember(mail, answer.session);
    if (answer.code == administrator) Account::setAdministrator();
    if (isVerified) {
        passwordPopUp->hide();
        Account::setTeacher(Account::Teacher::verified);
        ProgressBackup::getAllData();
        loginSuccessPopup->show();
    }
    if (isDocumentNeeded) openDocumentPage();
    if (isUnderReview) {
        passwordPopUp->hide();
        Account::setTeacher(Account::Teacher::underReview);
        checkStatusPopUp->show();
    }
}

void TeacherLogin::openDocumentPage() {
    showDocument({});
    passwordPopUp->hide();
    documentPage->show();
}

void TeacherLogin::showDocument(const Texture& picture) {
    documentTexture = picture;
    submitButtons.back()->setOn(picture && !isWaiting());
    documentImage->picture = picture ? Picture::from(picture) : Picture();
    if (!picture) return;
    Vec2 size = documentImage->picture.size();
    documentImage->object().setLocalScale(std::min(3.4f / size.x, 2.6f / size.y));
}

void TeacherLogin::selectImageFromGallery() {
    permissions->ask({"android.permission.READ_EXTERNAL_STORAGE", "Permission require to select photo from gallery",
                      "To give the permission go to app setting and enable ExternalStorageRead permission", [this] {
                          bool canChoose = choosePhoto([page = Ref<TeacherLogin>(this)](Texture picture) {
                              if (!page) return;
                              if (picture) return page->showDocument(picture);
                              page->permissions->say("This picture cannot be used. Please choose another one.");
                          });
                          if (!canChoose) permissions->say("Not available on this device");
                      }});
}

void TeacherLogin::takeImageFromCamera() {
    permissions->ask({"android.permission.CAMERA", "Camera Permission required to take picture",
                      "To give the permission go to app setting and enable Camera permission", [this] {
                          bool isOpen = takePhotoFromCamera->open([this](const Texture& picture) { showDocument(picture); });
                          if (!isOpen) permissions->say("No camera found");
                      }});
}

void TeacherLogin::sendDocument() {
    if (!documentTexture || !AccountServer::checkOnline()) return;
    ask(documentPage, Constant::TEACHER_DOCUMENT_UPLOAD(),
        {{"email", Account::mail()}, {"document_obj", toBase64(documentTexture.png())}, {"document_name", device::id() + ".png"}},
        serviceFailed, static_cast<Answered>(&TeacherLogin::documentAnswered));
}

void TeacherLogin::leaveWithoutDocument() {
    documentPage->hide();
    Account::signOut();
}

void TeacherLogin::documentAnswered(const AccountAnswer& answer) {
    if (answer.code != good) return say(failure);
    log("upload Data suceesfully");
    Account::setTeacher(Account::Teacher::underReview);
    documentMailText->text = Account::mail();
    documentSent->show();
    documentPage->hide();
}
