#include "core/player/joined.h"

#include <algorithm>

#include "core/helpers/foreign_json.h"
#include "engine/lines.h"

namespace {

using OrderedJson = nlohmann::ordered_json;

/// Every field is one of three kinds. What is not named here was won: the higher number stays, and what was unlocked on one of
/// the devices. So nobody loses anything by a field that was forgotten here.
/// Smileys and tickets are also spent: what has changed here is added to theirs.
constexpr std::string_view chosen[] = {  // what was changed since both were last the same
    "language",
    "isPressHoldOff",
    "isMusicOn",
    "isSoundOn",
    "isMute",
    "playerName",
    "playerNameDateOfBirth",
    "playerChosenIconId",
    "coloringPageNumber",
    "currentImageIndex",
    "currentLevelIndex",
    "currentLevelId",
    "isPresentInScene",
    "selectedItemNo",
    "showRewardNotification",
    "henSize",
    "levelNumberDressMatchingForBoy",
    "levelNumberDressMatchingForGirl"};
constexpr std::string_view ofThisDevice[] = {"isSceneDownloadComplete", "dontDownloadScene",    "phaseDownloadCount",
                                             "inHouseAdNumber",         "inHouseFileId",        "inHouseAdURL",
                                             "isInHouseAdClicked",      "dataIsSavedForPhase4", "isRewardAssetsDownloaded"};
bool isIn(auto& names, std::string_view name) { return std::ranges::find(names, name) != std::end(names); }

template <class T>
const T& field(const GameData& of, std::string_view name) {
    const T* found = nullptr;
    GameData::fields(of, [&]<class U>(std::string_view one, const U& value) {
        if constexpr (std::is_same_v<T, U>)
            if (one == name) found = &value;
    });
    return *found;
}

template <class T>
bool isMissing(const T& value) {
    if constexpr (requires { value.empty(); }) return value.empty();
    return false;
}

/// `former` is what of ours does not count.
int won(int former, int ours, int theirs) { return std::max(ours - former, theirs); }
bool won(bool former, bool ours, bool theirs) { return (ours && !former) || theirs; }

template <class T>
std::vector<T> won(const std::vector<T>& former, const std::vector<T>& ours, const std::vector<T>& theirs) {
    std::vector<T> all(std::max(ours.size(), theirs.size()));
    auto at = [](auto& row, size_t place) { return place < row.size() ? row[place] : T(); };
    for (size_t i = 0; i < all.size(); i++) all[i] = won(at(former, i), at(ours, i), at(theirs, i));
    return all;
}

/// What is still to be bought stands in these lists, and what they lack is.
BoolList won(const BoolList& former, const BoolList& ours, const BoolList& theirs) {
    auto bought = [](std::vector<bool> list) {
        list.flip();
        return list;
    };
    auto locked = bought(won(bought(former), bought(ours), bought(theirs)));
    return BoolList(locked.begin(), locked.end());
}

/// The pets' shop has an entry for each thing. What the rooms show is as in `shown`, one of the two, but as in theirs if that is
/// a thing of `former`.
std::string wonInShop(const std::string& former, const std::string& ours, const std::string& theirs, const std::string& shown) {
    static constexpr const char *bought = "buyStatus", *inRoom = "isActivated";
    auto entriesOf = [](const std::string& shop) { return foreignList(shop, "data"); };
    OrderedJson own = entriesOf(ours), other = entriesOf(theirs), old = entriesOf(former), all = entriesOf(shown);
    auto isSet = [](const OrderedJson& shop, size_t i, const char* key) {
        return i < shop.size() && shop[i].is_object() && shop[i].contains(key) && shop[i][key] == true;
    };
    for (auto* shop : {&own, &other})
        for (size_t i = all.size(); i < shop->size(); i++) all.push_back((*shop)[i]);
    bool isAnyBought = false;
    for (size_t i = 0; i < all.size(); i++) {
        if (!all[i].is_object()) continue;
        bool isWon = won(isSet(old, i, bought), isSet(own, i, bought), isSet(other, i, bought));
        if (!isWon && isSet(old, i, bought) && isSet(all, i, inRoom) && shown != theirs)
            return wonInShop(former, ours, theirs, theirs);
        all[i][bought] = isWon;
        isAnyBought = isAnyBought || isWon;
    }
    if (isAnyBought) return OrderedJson{{"data", all}}.dump();
    return former.empty() ? shown : theirs;
}

}  // namespace

GameData joined(const GameData& before, const GameData& ours, const GameData& theirs, bool isOthers) {
    const GameData none, &former = isOthers ? before : none;
    GameData all = ours;
    GameData::fields(all, [&]<class T>(std::string_view name, T& value) {
        const T &old = field<T>(before, name), &own = field<T>(ours, name), &other = field<T>(theirs, name);
        const T& choice = own == old && (isOthers || !isMissing(other)) ? other : own;
        if (isIn(chosen, name))
            value = choice;
        else if (isIn(ofThisDevice, name))
            value = own;
        else if constexpr (std::is_same_v<T, std::string>)
            value = wonInShop(field<T>(former, name), own, other, choice);
        else
            value = won(field<T>(former, name), own, other);
    });
    for (auto count : {&GameData::TotalSmiley, &GameData::avalableTicketCount})
        all.*count = std::max(0, theirs.*count + ours.*count - before.*count);
    return all;
}

std::vector<std::string> thingsInRoom(const std::string& room) {
    auto lines = split(room, '\n');
    lines.erase(lines.begin(), lines.begin() + std::min<long>(1, std::ssize(lines)));
    std::erase(lines, "");
    return lines;
}

std::string joinedRoom(const std::string& ours, const std::string& theirs, const std::function<bool(const std::string&)>& isKnown,
                       bool isOthers) {
    auto all = thingsInRoom(ours), before = all, other = thingsInRoom(theirs);
    auto nameOf = [](const std::string& thing) { return thing.substr(0, thing.find(',')); };
    if (isOthers) std::erase_if(all, isKnown);
    for (auto& thing : other) {
        if (isIn(all, thing) || (isKnown(thing) && !isOthers && !ours.empty())) continue;
        // It may be one that stood somewhere else when both rooms were the same.
        auto moved = std::ranges::find_if(
            all, [&](auto& one) { return nameOf(one) == nameOf(thing) && isKnown(one) && !isIn(other, one); });
        moved == all.end() ? all.push_back(thing) : void(*moved = thing);
    }
    if (all == before) return ours;
    const std::string& head = ours.empty() ? theirs : ours;
    std::string room = head.substr(0, head.find('\n'));
    for (auto& thing : all) room += "\n" + thing;
    return room;
}
