#include "petcare/pet_house.h"

#include <map>

#include "core/back/back_button.h"
#include "core/back/back_key.h"
#include "core/game_manager/game_manager.h"
#include "core/pet/pet.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/game.h"
#include "engine/settings.h"
#include "engine/while.h"

constexpr const char* allDoors = "Menu";

void PetHouse::created() {
    if (instance.get() != this) return destroy();
    object().makeLasting();
}

/// The first visit: at least a few smileys to spend, and clothes that wait in the shop. Who has played an earlier version of the
/// app, which left a mark, keeps all as it is.
void PetHouse::started() {
    constexpr const char* mark = "isItNotVeryFirstTime";
    auto& data = GameManager::instance->gameData;
    if (settings.has(mark)) {
        data.isDataUpdatedForPhase2 = true;
        GameManager::instance->saveGameData();
        settings.remove(mark);
    }
    if (data.isDataUpdatedForPhase2) return;
    auto lockLast = [](auto& list, int count, int locked) {
        list.resize(count, true);  // some may have been bought on another device
        std::fill(list.begin(), list.end() - locked, false);
    };
    data.TotalSmiley = std::max(data.TotalSmiley, 5);
    lockLast(data.tShirtIsLocked, 20, 5);
    lockLast(data.hatIsLocked, 16, 6);
    lockLast(data.shoeIsLocked, 18, 6);
    data.isDataUpdatedForPhase2 = true;
    GameManager::instance->saveGameData();
}

void PetHouse::goToScene(const std::string& sceneName) {
    if (!isSceneLoading) run(load(sceneName));
}

void PetHouse::goBack() { goToScene(findFirst<GameBackKey>()->previousSceneName); }

Routine PetHouse::load(std::string sceneName) {
    While loading(isSceneLoading);
    {
        InputLock::Hold world(GameManager::instance->worldLock), buttons(GameManager::instance->buttonLock);
        co_await seconds(0.5f);
    }
    SoundManager::instance->beginSilence();
    showPicture(sceneName);  // from here on it keeps touches out
    co_await seconds(2.1f);
    isInside = sceneName != allDoors;  // the back key may have opened those already
    auto load = loadScene(sceneName);
    co_await until([&load] { return load.isDone(); });
    co_await seconds(1);
    loading.end();
    loadingScreen->hide();
    loadingCamera->hide();
}

/// A game that is played again, and the balloons before that, are still in the house.
void PetHouse::frame() {
    if (std::exchange(seenScene, activeScene()) == activeScene()) return;
    if (activeScene() == allDoors) isInside = false;
    if (isInside) leadBackToDoors();
}

/// Also out of games that the app's other menus have, too.
void PetHouse::leadBackToDoors() {
    auto key = findFirst<GameBackKey>();
    if (!key || !key->previousSceneName.empty()) return;
    key->previousSceneName = allDoors;
    for (auto& button : findAll<DoubleTapToBack>()) button->destination.add(this, [this] { goBack(); });
}

void PetHouse::begin(const AudioClip& music) { SoundManager::instance->playMusic(music, true); }

void PetHouse::showPicture(const std::string& sceneName) {
    static const std::map<std::string, int> pictures{{"Dressroom", 0},     {"DressDecorationMatching", 0},
                                                     {"Piano", 1},         {"BalloonPop", 1},
                                                     {"FindTheObject", 1}, {"EggCollect", 1},
                                                     {"Toyroom", 1},       {"DressDecoration", 1},
                                                     {"Guiter", 1},        {"SpaceAdventure", 1},
                                                     {"Kitchen", 2},       {"Bathroom", 3},
                                                     {"CupCake", 4},       {"Bedroom", 5},
                                                     {"Wardrobe", 6},      {"BabyRoom", 7},
                                                     {"MudRoom", 8}};
    if (auto found = pictures.find(sceneName); found != pictures.end()) lastLoadingIndex = found->second;
    auto rooms = loadingScreen->child("Rooms");
    for (int room = 0; room < static_cast<int>(rooms->children().size()); room++)
        rooms->child(room)->setShown(room == lastLoadingIndex);
    loadingCamera->show();
    loadingScreen->show();
    auto pet = loadingScreen->getBelow<Pet>();
    pet->beChosen();
    pet->dress();
}
