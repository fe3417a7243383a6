/*
 * Decides what a tap on an island does. A door that leads somewhere opens; one that does not
 * wiggles and startles its signs. Each press is first weighed against toys touched there shortly
 * before, so that eager tapping does not open the door. The signs ask their doors whether they are
 * open, and the hint hand goes by the signs, so both follow what a tap would do.
 */
#include "home/home_screen/doors.h"

#include <algorithm>

#include "core/back/back_key.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/packs/game_packs.h"
#include "core/packs/reward_packs.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "home/home_screen/home_screen.h"
#include "home/spoken_sign.h"

/// What has just been touched does not answer again at once. An eager second tap on it must not fall through to the door.
bool IslandDoor::isBehindSomethingBusy() const {
    auto island = object().parent();
    // Looks for a collider that is switched off yet still covers the pressed point; the island's
    // own is left out.
    return std::ranges::any_of(island->allBelow<Collider>(), [&](auto& one) {
        return !one->isOn() && island != &one->object() && one->bounds().holds(downPos);
    });
}

/// A finger that goes on tapping where a toy was means the toy, though it has burst or slid away.
void IslandDoor::pressed() {
    constexpr float reach = 0.8f, patience = 2.2f;
    HomeTap::pressed();
    isPressMine = true;
    // Both must hold: a tap 1 s later and 0.5 away is still for the toy, one after 3 s no longer
    // is.
    bool wasToyHere = gameSeconds() - toyTime < patience && distance(downPos, toyPlace) < reach;
    isForToy = wasToyHere || isBehindSomethingBusy();
}

void IslandDoor::frame() {
    // The flag is taken back first, in each frame. A press inside the door's bounds that did not
    // reach pressed() went to something else, and its place and time are kept to judge the next
    // press.
    if (std::exchange(isPressMine, false) || !isPointerPressed() || isPointerOverInterface()) return;
    Vec2 place = pointer().position();
    if (!get<Collider>()->bounds().holds(place)) return;
    toyPlace = place;
    toyTime = gameSeconds();
}

void IslandDoor::tapped() {
    if (!isForToy) knock();
}

void IslandDoor::knock() {
    if (leadsSomewhere()) return open();
    Ref<Object> door = wiggles ? wiggles : Ref<Object>(this);
    motion::finishAll(door);
    punchTurn(door, 4, 0.6f);
    play(AudioClip("boing-low"));
    play(AudioClip("snore"), {.overlaps = true, .delay = 1.9f});
    for (auto& sign : findAll<PlaySign>())
        if (sign->door().get() == this) sign->startle();
}

Ref<IslandDoor> PlaySign::door() const {
    if (auto name = object().getAbove<IslandSign>()) return name->door();
    return object().getAbove<IslandDoor>();
}

void PlaySign::startle() { moon->get<Animator>()->play("startle"); }

void PlaySign::frame() {
    auto behind = door();
    bool isOpen = behind && behind->leadsSomewhere();
    if (isOpen == invites()) return;
    invitation->setShown(isOpen);
    moon->setShown(!isOpen);
}

void IslandName::tapped() {
    motion::finishAll(this);
    punchTurn(this, 5, 0.7f);
    sayAloud(get<LocalizedText>()->key);
    for (auto& sign : object().parent()->allBelow<PlaySign>()) {
        motion::finishAll(sign->object().parent());
        punchScale(sign->object().parent(), {0.12f, 0.12f}, 0.6f);
    }
}

void DoorHint::frame() {
    auto& game = *GameManager::instance;
    bool isBusy = isFingerAtWork() || !PopUp::allOpen.empty() || game.worldLock || game.buttonLock;
    // Counts up to patience, shows the hand for about length seconds more, then starts again from
    // 0. Anything busy also sets it to 0, which hides the hand.
    waited = isBusy || waited > patience + length ? 0 : waited + frameSeconds();
    bool isDue = waited > patience;
    if (isDue == hand->isShown()) return;
    if (isDue) hand->setPosition(whereToGoOn()->position());
    hand->setShown(isDue);
}

/// An open door; on an island that still sleeps, the arrow to the next one.
Ref<Object> DoorHint::whereToGoOn() const {
    for (auto& sign : findAll<PlaySign>())
        if (sign->invites()) return sign;
    auto& home = *HomeScreen::instance;
    return home.rightArrow->isShown() ? home.rightArrow : home.leftArrow;
}

bool SceneDoor::leadsSomewhere() const {
    // An empty list of games sets no condition; otherwise one game that is present, or a pack that
    // can be fetched, is enough.
    bool hasGames = games.empty() || std::ranges::any_of(games, sceneExists) || GamePacks::instance->canBeFetched(pack);
    return hasGames && sceneExists(submenuName);
}
void SceneDoor::open() {
    HomeScreen::instance->enter(submenuName);
    GameManager::instance->selectedSubmenuName = submenuName;
    // A negative category leaves the index as it was.
    if (category >= 0) Constant::submenuIndex = category;
}

void CategoryDoor::open() {
    HomeScreen::instance->enter(std::string(Constant::SUBMENU));
    Constant::submenuIndex = submenuID;
}

bool RewardDoor::leadsSomewhere() const { return RewardPacks::canBeFetched() || sceneExists(sceneName); }
void RewardDoor::open() {
    motion::finishAll(this);
    punchScale(this, {0.1f, 0.1f}, 0.9f);  // the game comes a second later
    HomeScreen::instance->loadRewardGame(sceneName);
}
