#include "home/accounts/account_server.h"

#include "core/helpers/foreign_json.h"
#include "core/packs/game_packs.h"
#include "core/player/constant.h"
#include "engine/log.h"

namespace {

using OrderedJson = nlohmann::ordered_json;

/// A member that is missing or null reads as new.
template <class T>
T member(const OrderedJson& of, const char* name) {
    auto found = of.find(name);
    return found == of.end() || found->is_null() ? T() : found->get<T>();
}

Session sessionFrom(const OrderedJson& session) {
    if (!session.is_object()) throw std::runtime_error("no session");
    OrderedJson cookie = member<OrderedJson>(session, "cookie");
    if (cookie.is_null()) cookie = OrderedJson::object();
    OrderedJson kept{{"cookie",
                      {{"originalMaxAge", member<int64_t>(cookie, "originalMaxAge")},
                       {"expires", member<std::string>(cookie, "expires")},
                       {"httpOnly", member<bool>(cookie, "httpOnly")},
                       {"path", member<std::string>(cookie, "path")}}},
                     {"userId", member<std::string>(session, "userId")}};
    return {kept["userId"], kept.dump()};
}

template <class Answer>
std::optional<Answer> read(const std::string& text, void (*take)(const OrderedJson& from, Answer& to)) try {
    OrderedJson all = parseForeign(text);
    if (!all.is_object()) throw std::runtime_error("no answer");
    Answer answer{.code = member<int>(all, "code")};
    take(all, answer);
    return answer;
} catch (const std::exception&) {
    log("the account service talks nonsense");  // the log must not hold what it said
    return std::nullopt;
}

}  // namespace

std::optional<AccountAnswer> AccountAnswer::from(const std::string& text) {
    return read<AccountAnswer>(text, [](const OrderedJson& from, AccountAnswer& to) {
        if (OrderedJson session = member<OrderedJson>(from, "session"); !session.is_null()) to.session = sessionFrom(session);
    });
}

std::optional<BackupAnswer> BackupAnswer::from(const std::string& text) {
    return read<BackupAnswer>(text, [](const OrderedJson& from, BackupAnswer& to) {
        // Somebody on the way may have answered, and that would read as an account without a copy.
        bool isService = from.contains("code") || from.contains("data") || from.contains("message");
        if (!isService) throw std::runtime_error("no answer");
        OrderedJson data = member<OrderedJson>(from, "data");
        if (data.is_null()) return;
        to.data.emplace();
        for (auto name : {"csvjson", "json_list", "img_obj", "audio_obj"}) (*to.data)[name] = member<std::string>(data, name);
        auto records = member<std::vector<std::string>>(data, "json");
        if (!records.empty()) (*to.data)["json"] = records[0];
    });
}

bool AccountServer::isReachable() {
    std::string address = Constant::BASEURL();
    bool isOnThisMachine = address.starts_with("http:");  // no other plain address is ever asked
    return !address.empty() && (isOnThisMachine || isNetworkReachable());
}

bool AccountServer::checkOnline() {
    if (isReachable()) return true;
    GamePacks::instance->noInternetPopup->show();
    return false;
}
