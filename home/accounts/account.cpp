#include "home/accounts/account.h"

#include <nlohmann/json.hpp>

#include "core/player/constant.h"
#include "engine/lines.h"
#include "engine/log.h"
#include "engine/protected_settings.h"
#include "home/accounts/progress_backup.h"

namespace {

/// The accounts that the service has not yet been told to close here, with a blank between them.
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

std::vector<std::string> leftAccounts() {
    auto all = split(protectedSettings->get(signingOut), ' ');
    std::erase(all, "");
    return all;
}

void noteSigningOut(const std::string& userId, bool isWaiting) {
    auto all = leftAccounts();
    bool isNoted = std::erase(all, userId) != 0;
    if (userId.empty() || isNoted == isWaiting) return;
    if (isWaiting) all.push_back(userId);
    std::string text;
    for (auto& one : all) text += (text.empty() ? "" : " ") + one;
    text.empty() ? protectedSettings->remove(signingOut) : protectedSettings->set(signingOut, text);
}

/// Whoever was signed in when another account was opened here, and could not be read then.
void signOutFormer() {
    std::string mail = protectedSettings->clearLeft(Constant::LOGINMAIL);
    std::string userId = userIdIn(protectedSettings->clearLeft(Constant::LOGINSESSION));
    protectedSettings->clearLeft(signingOut);
    if (mail != Account::mail()) noteSigningOut(userId, true);
}

}  // namespace

bool Account::isParent() { return settings.get(Constant::LOGINSTATUSPARENT, 0) == 1 && !isClosed(); }
Account::Teacher Account::teacher() {
    return isClosed() ? Teacher::none : static_cast<Teacher>(settings.get(Constant::LOGINSTATUSTEACHER, 0));
}
std::string Account::mail() { return protectedSettings->get(Constant::LOGINMAIL); }
std::string Account::session() { return protectedSettings->get(Constant::LOGINSESSION); }

void Account::remember(const std::string& mail, const std::optional<Session>& session) {
    for (auto key : statuses) settings.remove(key);       // of an account that could not be read
    if (session) noteSigningOut(session->userId, false);  // it would end the new session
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

void Account::signOut(const std::function<void()>& ifNotKept) {
    std::string userId = userIdIn(session());
    noteSigningOut(userId, true);  // the app may end meanwhile
    ProgressBackup::storeAllGameSpecificData([userId, ifNotKept](bool isKept) {
        if (userId != userIdIn(session())) return;  // it was asked for twice
        noteSigningOut(userId, isKept);
        if (!isKept) return ifNotKept();
        forget();
        finishSigningOut();
    });
}

void Account::giveBack(const Session& unwanted) {
    if (unwanted.userId == userIdIn(session())) return;  // the same account was opened here again
    noteSigningOut(unwanted.userId, true);
    finishSigningOut();
}

void Account::finishSigningOut() {
    signOutFormer();
    bool isHalfForgotten = (isParent() || teacher() != Teacher::none) && mail().empty();  // the device was full
    if (isHalfForgotten) forget();
    for (auto& userId : leftAccounts())
        if (userId == userIdIn(session()))
            signOut([userId] { noteSigningOut(userId, true); });
        else if (AccountServer::isReachable())
            AccountServer::postAPICall<AccountAnswer>(
                Constant::SIGNOUT(), {{"userId", userId}}, [] { log("woho:- internal server problem"); },
                [userId](auto&) { noteSigningOut(userId, false); });
}
