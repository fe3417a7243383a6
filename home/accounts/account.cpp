#include "home/accounts/account.h"

#include <nlohmann/json.hpp>

#include "core/player/constant.h"
#include "engine/log.h"
#include "engine/protected_settings.h"
#include "home/accounts/progress_backup.h"

namespace {

/// The account that the service has not yet been told to close here.
constexpr std::string_view signingOut = "SIGNINGOUT";
constexpr auto statuses = {Constant::LOGINSTATUSPARENT, Constant::LOGINSTATUSTEACHER, Constant::LOGINSTATUSADMIN};

/// Somebody is signed in, but the keys to the account cannot be read now. Until they can, nobody is.
bool isClosed() {
    return protectedSettings->isClosed(Constant::LOGINMAIL) || protectedSettings->isClosed(Constant::LOGINSESSION);
}

std::string userIdIn(const std::string& session) {
    auto all = nlohmann::json::parse(session, nullptr, false);
    return all.is_object() ? all.value("userId", "") : "";
}

/// Whoever was signed in when another account was opened here, and could not be read then.
void signOutFormer() {
    std::string mail = protectedSettings->clearLeft(Constant::LOGINMAIL);
    std::string userId = userIdIn(protectedSettings->clearLeft(Constant::LOGINSESSION));
    protectedSettings->clearLeft(signingOut);
    if (!userId.empty() && mail != Account::mail()) protectedSettings->set(signingOut, userId);
}

}  // namespace

bool Account::isParent() { return settings.get(Constant::LOGINSTATUSPARENT, 0) == 1 && !isClosed(); }
Account::Teacher Account::teacher() {
    return isClosed() ? Teacher::none : static_cast<Teacher>(settings.get(Constant::LOGINSTATUSTEACHER, 0));
}
std::string Account::mail() { return protectedSettings->get(Constant::LOGINMAIL); }
std::string Account::session() { return protectedSettings->get(Constant::LOGINSESSION); }

void Account::remember(const std::string& mail, const std::optional<Session>& session) {
    for (auto key : statuses) settings.remove(key);  // of an account that could not be read
    protectedSettings->remove(signingOut);           // it would end the new session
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
    for (auto key : statuses) settings.remove(key);
    for (auto key : {Constant::LOGINMAIL, Constant::LOGINSESSION}) protectedSettings->remove(key);
    onChanged();
}

void Account::signOut() {
    protectedSettings->set(signingOut, userIdIn(session()));  // the app may end meanwhile
    ProgressBackup::storeAllGameSpecificData([] {
        forget();
        finishSigningOut();
    });
}

void Account::finishSigningOut() {
    if (protectedSettings->get(signingOut).empty()) signOutFormer();
    std::string userId = protectedSettings->get(signingOut);
    bool isLeft = !userId.empty() && userId == userIdIn(session());
    bool isHalfForgotten = (isParent() || teacher() != Teacher::none) && mail().empty();  // the device was full
    if (isLeft || isHalfForgotten) forget();
    if (userId.empty() || !AccountServer::isReachable()) return;
    AccountServer::postAPICall<AccountAnswer>(
        Constant::SIGNOUT(), {{"userId", userId}}, [] { log("woho:- internal server problem"); },
        [](auto&) { protectedSettings->remove(signingOut); });
}
