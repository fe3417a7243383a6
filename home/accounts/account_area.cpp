#include "home/accounts/account_area.h"

#include "core/game_manager/game_manager.h"
#include "core/localization/localization_manager.h"
#include "core/player/constant.h"
#include "engine/device/device.h"
#include "engine/log.h"
#include "home/accounts/account.h"
#include "home/accounts/progress_backup.h"

void BriefNotice::enabled() {
    after(2, [this] { object().hide(); });
}

void DocumentStatus::checkStatusUploadDocument() {
    if (!AccountServer::checkOnline()) return;
    Ref<DocumentStatus> status(this);
    AccountServer::postAPICall<AccountAnswer>(
        Constant::TEACHER_DOCUMENT_STATUS(), {{"email", Account::mail()}, {"phone_uid", device::id()}},
        [status] {
            log("woho:- internal server problem");
            if (status) status->notAnswered();
        },
        [status](const AccountAnswer& answer) {
            if (status) status->statusAnswered(answer.code);
        });
}

void DocumentStatus::statusAnswered(int code) {
    constexpr int accepted = 200, underReview = 203, withdrawn = 403;
    if (Account::teacher() != Account::Teacher::underReview) return;  // signed out meanwhile
    switch (code) {
        case accepted:
            Account::setTeacher(Account::Teacher::verified);
            ProgressBackup::getAllData();
            return loginSuccessPopup->show();
        case underReview:
            return checkStatusPopUp->show();
        case withdrawn:
            accessHoldPopUp->show();
            return signOut();
        default:
            notAnswered();
    }
}

void DocumentStatus::signOut() { Account::signOut(); }

// ---- The page

void AccountArea::enabled() {
    Account::onChanged.listen(this, &AccountArea::showState);
    showState();
}
void AccountArea::disabled() { Account::onChanged.forget(this); }

void AccountArea::showState() {
    enum { signedOut, signedIn, underReview };
    size_t state = Account::isSignedIn()                                 ? signedIn
                   : Account::teacher() == Account::Teacher::underReview ? underReview
                                                                         : signedOut;
    for (size_t i = 0; i < loginButtons.size(); i++) loginButtons[i]->setShown(i == state);
    emailText->text = state == signedOut ? "" : Account::mail();  // half a sign-in leaves an address, too
    for (auto& button : signOutButtons) button->setOn(true);
}

void AccountArea::confirmSignOut() {
    signOutPopUp->hide();
    if (AccountServer::checkOnline()) signOut();
}

void AccountArea::notAnswered() {
    if (object().isActive())
        GameManager::instance->showMessage(
            LocalizationManager::instance->getLocalizedValue("That did not work. Please try again."));
}

void AccountArea::signOut() {
    for (auto& button : signOutButtons) button->setOn(false);
    Account::signOut([page = Ref<AccountArea>(this)] {
        if (!page) return;
        page->showState();
        page->notAnswered();
    });
}
