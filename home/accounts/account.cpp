#include "home/accounts/account.h"

#include <nlohmann/json.hpp>

#include "core/player/constant.h"
#include "engine/log.h"
#include "engine/protected_settings.h"
#include "home/accounts/progress_backup.h"

/// The account that the service has not yet been told to close here.
static constexpr std::string_view signingOut = "SIGNINGOUT";

bool Account::isParent() { return settings.get(Constant::LOGINSTATUSPARENT, 0) == 1; }
Account::Teacher Account::teacher() { return static_cast<Teacher>(settings.get(Constant::LOGINSTATUSTEACHER, 0)); }
std::string Account::mail() { return protectedSettings->get(Constant::LOGINMAIL); }
std::string Account::session() { return protectedSettings->get(Constant::LOGINSESSION); }

void Account::remember(const std::string& mail, const std::optional<Session>& session) {
    protectedSettings->remove(signingOut);  // it would end the new session
    protectedSettings->set(Constant::LOGINMAIL, mail);
    protectedSettings->set(Constant::LOGINSESSION, session ? session->text : "");
}

void Account::setParent() {
    settings.set(Constant::LOGINSTATUSPARENT, 1);
    onChanged();
}
void Account::setTeacher(Teacher to) {
    settings.set(Constant::LOGINSTATUSTEACHER, static_cast<int>(to));
    onChanged();
}
void Account::setAdministrator() { settings.set(Constant::LOGINSTATUSADMIN, 1); }

void Account::forget() {
    for (auto key : {Constant::LOGINSTATUSPARENT, Constant::LOGINSTATUSTEACHER, Constant::LOGINSTATUSADMIN}) settings.remove(key);
    for (auto key : {Constant::LOGINMAIL, Constant::LOGINSESSION}) protectedSettings->remove(key);
    ProgressBackup::forgetWhatWasAgreed();
    onChanged();
}

void Account::signOut() {
    auto session = nlohmann::json::parse(Account::session(), nullptr, false);
    protectedSettings->set(signingOut, session.is_object() ? session.value("userId", "") : "");  // the app may end meanwhile
    ProgressBackup::storeAllGameSpecificData([] {
        forget();
        finishSigningOut();
    });
}

void Account::finishSigningOut() {
    std::string userId = protectedSettings->get(signingOut);
    bool isLeft = !userId.empty() && !session().empty();
    bool isHalfForgotten = (isParent() || teacher() != Teacher::none) && mail().empty();  // the device was full
    if (isLeft || isHalfForgotten) forget();
    if (userId.empty() || !AccountServer::isReachable()) return;
    AccountServer::postAPICall<AccountAnswer>(
        Constant::SIGNOUT(), {{"userId", userId}}, [] { log("woho:- internal server problem"); },
        [](auto&) { protectedSettings->remove(signingOut); });
}
