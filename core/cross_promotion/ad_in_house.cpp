#include "core/cross_promotion/ad_in_house.h"

#include <charconv>

#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/links/content_server.h"
#include "core/links/links.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/files.h"
#include "engine/lines.h"
#include "engine/log.h"
#include "engine/texture_from_server.h"
#include "engine/web.h"

namespace {

constexpr std::string_view folder = "/wp-content/uploads/AdManager/";
constexpr auto listFile = "android_petcare.txt";
constexpr auto storePage = "market://details?id=";  // of an app for which the list gives no link
constexpr Vec2 screen{19.2f, 10.8f};

/// `org.example.app`. It names a file among the child's own, so nothing else will do.
bool isPackageId(const std::string& id) {
    auto words = split(id, '.');
    return isPlainFileName(id) && words.size() > 1 && std::all_of(words.begin(), words.end(), [](auto& word) {
               return !word.empty() &&
                      std::all_of(word.begin(), word.end(), [](unsigned char c) { return std::isalnum(c) || c == '_'; });
           });
}

/// On the server as well as on the device.
std::string pictureFile(const std::string& id) { return id + ".png"; }

}  // namespace

void AdInHouse::created() {
    if (instance.get() != this) return remove();
    readTextFile();
}

void AdInHouse::readTextFile() {
    GameManager& game = *GameManager::instance;
    isReady = false;
    if (!isNetworkReachable()) return log("No Connection Internet");
    if (game.gameData.inHouseAdNumber >= 1 && game.gameData.timesPlayed % 2 == 1) return loadAd();
    auto address = onContentServer(folder);
    if (address.empty()) return;
    web.get(address + listFile, [ad = Ref<AdInHouse>(this)](auto& answer) {
        if (!answer.isGood()) return log("the list of apps did not come: " + answer.problem());
        if (ad) ad->takeList(answer.body);
    });
}

/// `5;org.example.app;https://example.org/app`, where the link can be left out.
void AdInHouse::takeList(const std::string& text) {
    auto parts = split(text, ';');
    if (parts.size() < 2) return;
    std::string link = parts.size() > 2 && !parts[2].empty() ? parts[2] : storePage + parts[1];
    int number = 0;
    auto [end, error] = std::from_chars(parts[0].data(), parts[0].data() + parts[0].size(), number);
    if (error != std::errc() || *end || !isPackageId(parts[1]) || !isLink(link))
        return log("Either Text file is not present or Data is not correct in the file");
    saveGameData(number, parts[1], link);
    loadAd();
}

void AdInHouse::saveGameData(int appNo, const std::string& appId, const std::string& url) {
    GameData& data = GameManager::instance->gameData;
    if (appNo == data.inHouseAdNumber) return;
    data.inHouseFileId = appId;
    data.isInHouseAdClicked = false;
    data.inHouseAdNumber = appNo;
    data.inHouseAdURL = url;
    GameManager::instance->saveGameData();
}

void AdInHouse::loadAd() {
    GameData& data = GameManager::instance->gameData;
    if (data.isInHouseAdClicked || !isPackageId(data.inHouseFileId) || !leadsSomewhere(data.inHouseAdURL)) return;
    std::string file = pictureFile(data.inHouseFileId);
    if (auto kept = readFile(dataFolder() / file)) {
        if (auto picture = decodeFromServer(*kept, screen)) return showPicture(picture);
        removeFile(dataFolder() / file);
    }
    auto address = onContentServer(folder);
    if (address.empty()) return;
    web.get(address + file, [ad = Ref<AdInHouse>(this)](auto& answer) {
        if (!answer.isGood()) return log("the app's picture did not come: " + answer.problem());
        if (ad) ad->takePicture(answer.body);
    });
}

void AdInHouse::takePicture(const std::string& bytes) {
    auto picture = decodeFromServer(bytes, screen);
    if (!picture) return;
    writeFileSoon(dataFolder() / pictureFile(GameManager::instance->gameData.inHouseFileId), bytes);
    showPicture(picture);
}

void AdInHouse::showPicture(const Texture& picture) {
    adImage = picture;
    isReady = true;
}

void AdInHouse::showInHouseAdCanvas() { inHouseCanvas = copy(adTemplate); }

void AdInHouse::inHouseAdClick() {
    GrownUpPopup::instance->askThen([this] {
        GameData& data = GameManager::instance->gameData;
        data.isInHouseAdClicked = true;
        GameManager::instance->saveGameData();
        inHouseCanvasClose();
        // Once the page is gone, which takes all messages along.
        after(0, [link = data.inHouseAdURL + std::string(Constant::UTM_SOURCE_HOME)] { openOrExplain(link); });
    });
}

void AdInHouse::inHouseNeverClick() {
    GameManager::instance->gameData.isInHouseAdClicked = true;
    GameManager::instance->saveGameData();
    inHouseCanvasClose();
}

void AdInHouse::inHouseCanvasClose() {
    if (inHouseCanvas) inHouseCanvas->destroy();
    inHouseCanvas = nullptr;
}

/// As large as the picture that keeps its place.
void AdInHouseCanvas::started() {
    Vec2 room = sprite->box().size();
    sprite->picture = Picture::from(AdInHouse::instance->adImage);
    Vec2 size = sprite->box().size();
    sprite->object().setLocalScale(std::min(room.x / size.x, room.y / size.y));
}

void AdInHouseCanvas::inHouseCanvasClose() {
    playClick();
    AdInHouse::instance->inHouseCanvasClose();
}
