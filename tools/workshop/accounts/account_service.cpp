#include "tools/workshop/accounts/account_service.h"

#include <nlohmann/json.hpp>
#include <random>

#include "engine/base64.h"

using OrderedJson = nlohmann::ordered_json;

namespace {

constexpr int good = 200, alreadyOpen = 202, documentNeeded = 202, underReview = 203, wrongPassword = 401, refused = 403,
              unknown = 404, openElsewhere = 429, administrator = 777;

std::string digits(int count) {
    std::random_device chance;
    std::string all;
    for (int i = 0; i < count; i++) all += static_cast<char>('0' + chance() % 10);
    return all;
}

OrderedJson answer(int code) { return {{"message", "code " + std::to_string(code)}, {"code", code}}; }
std::string say(int code) { return answer(code).dump(); }

std::string field(const TestServer::Request& request, const char* name) {
    auto found = request.form.find(name);
    return found == request.form.end() ? "" : found->second;
}

}  // namespace

AccountService::AccountService(std::function<void(const std::string&, const std::string&)> mail) : mail(std::move(mail)) {
    serve("/signin", [this](auto& request) { return signIn(request); });
    serve("/teacher_signin", [this](auto& request) { return signIn(request); });
    serve("/otp", [this](auto& request) { return openParent(request); });
    serve("/otp_verify", [this](auto& request) { return openTeacher(request); });
    serve("/upload_document", [this](auto& request) { return takeDocument(request); });
    serve("/document_status", [this](auto& request) { return tellStatus(request); });
    serve("/admin_status",
          [this](auto& request) { return say(accounts[field(request, "email")].isAdministrator ? good : refused); });
    serve("/logout/", [this](auto& request) { return signOut(request); });
    serveBackup("/gamejson", {"json"});
    serveBackup("/csvjson", {"csvjson"});
    serveBackup("/character", {"json_list"});
    serveBackup("/imgaud", {"img_obj", "audio_obj"});
}

void AccountService::serve(const std::string& path, std::function<std::string(const Request&)> answer) {
    answers[path] = answer;
    server.on(path, [this, answer](const Request& request) -> TestServer::Answer {
        std::lock_guard guard(mutex);
        switch (mood) {
            case Mood::good:
                return {.body = answer(request)};
            case Mood::failing:
                return {.status = 500, .body = "out of order"};
            case Mood::silent:
                return {.body = "...", .holdAt = 0};
            case Mood::nonsense:
                return {.body = "<html>Please log in to this network</html>"};
        }
        return {};
    });
}

void AccountService::serveBackup(const std::string& path, const std::vector<std::string>& fields) {
    serve(path + "store", [this, fields](const Request& request) {
        Account* account = sessionOf(request);
        if (!account) return say(refused);
        for (auto& name : fields) account->backup[name] = field(request, name.c_str());
        return say(good);
    });
    serve(path + "get", [this, fields](const Request& request) {
        Account* account = sessionOf(request);
        if (!account) return say(refused);
        if (!account->backup.contains(fields[0])) return say(unknown);
        OrderedJson all = answer(good);
        for (auto& name : fields)
            name == "json" ? all["data"][name] = OrderedJson::array({account->backup[name]})
                           : all["data"][name] = account->backup[name];
        return all.dump();
    });
}

std::string AccountService::signIn(const Request& request) {
    std::string email = field(request, "email");
    Account& account = accounts[email];
    if (!account.device.empty() && account.device != field(request, "phone_uid")) return say(openElsewhere);
    account.password = digits(6);
    mail(email, account.password);
    return say(good);
}

std::string AccountService::open(Account& account, const Request& request, int code) {
    account.device = field(request, "phone_uid");
    account.userId = digits(24);
    account.password.clear();
    OrderedJson all = answer(code);
    all["session"] = {{"cookie", {{"originalMaxAge", 31536000000}, {"expires", nullptr}, {"httpOnly", true}, {"path", "/"}}},
                      {"userId", account.userId}};
    return all.dump();
}

std::string AccountService::openParent(const Request& request) {
    Account& account = accounts[field(request, "email")];
    if (account.password.empty() || account.password != field(request, "otp")) return say(wrongPassword);
    if (!account.device.empty() && account.device != field(request, "phone_uid")) return say(alreadyOpen);
    return open(account, request, account.isAdministrator ? administrator : good);
}

std::string AccountService::openTeacher(const Request& request) {
    Account& account = accounts[field(request, "email")];
    if (account.password.empty() || account.password != field(request, "otp")) return say(wrongPassword);
    static const std::map<Document, int> codes{{Document::missing, documentNeeded},
                                               {Document::underReview, underReview},
                                               {Document::accepted, good},
                                               {Document::refused, refused}};
    return open(account, request, account.isAdministrator ? administrator : codes.at(account.document));
}

std::string AccountService::takeDocument(const Request& request) {
    auto found = accounts.find(field(request, "email"));
    auto picture = fromBase64(field(request, "document_obj"));
    if (found == accounts.end() || !picture || !picture->starts_with("\x89PNG")) return say(refused);
    found->second.document = Document::underReview;
    return say(good);
}

std::string AccountService::tellStatus(const Request& request) {
    auto found = accounts.find(field(request, "email"));
    if (found == accounts.end()) return say(unknown);
    switch (found->second.document) {
        case Document::accepted:
            return say(good);
        case Document::underReview:
            return say(underReview);
        default:
            return say(refused);
    }
}

std::string AccountService::signOut(const Request& request) {
    for (auto& [email, account] : accounts)
        if (!account.userId.empty() && account.userId == field(request, "userId")) {
            account.device.clear();
            account.userId.clear();
            return say(good);
        }
    return say(unknown);
}

AccountService::Account* AccountService::sessionOf(const Request& request) {
    auto found = accounts.find(field(request, "email"));
    OrderedJson session = OrderedJson::parse(field(request, "session"), nullptr, false);
    bool isOpen = found != accounts.end() && !found->second.userId.empty() && session.is_object() &&
                  session.value("userId", "") == found->second.userId;
    return isOpen ? &found->second : nullptr;
}

std::string AccountService::replyTo(const std::string& path, const std::map<std::string, std::string>& form) {
    std::lock_guard guard(mutex);
    return answers.at(path)({"POST", path, form});
}

void AccountService::setMood(Mood to) {
    std::lock_guard guard(mutex);
    mood = to;
}
void AccountService::judge(const std::string& email, bool isAccepted) {
    std::lock_guard guard(mutex);
    accounts[email].document = isAccepted ? Document::accepted : Document::refused;
}
void AccountService::makeAdministrator(const std::string& email) {
    std::lock_guard guard(mutex);
    accounts[email].isAdministrator = true;
}
AccountService::Backup AccountService::backupOf(const std::string& email) {
    std::lock_guard guard(mutex);
    return accounts[email].backup;
}
void AccountService::setBackup(const std::string& email, const Backup& backup) {
    std::lock_guard guard(mutex);
    accounts[email].backup = backup;
}
