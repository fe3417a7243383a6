#include "rewards/gifts/reward_collect_manager.h"

#include "core/game_manager/game_manager.h"
#include "core/hint_hand/tap_invitation.h"
#include "core/mini_game/mini_game.h"
#include "core/mini_game/pop/balloon.h"
#include "core/packs/pack.h"
#include "core/packs/reward_packs.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "rewards/gifts/dresses.h"

void RewardCollectManager::started() try {
    play(audioClip.at(0));
    for (auto& fan : findAll<Fan>()) fan->hide();  // who comes for the present may be one of them
    for (auto& other : findAll<TapInvitation>())   // what brought the balloons may still be there
        if (!other->object().getAbove<RewardCollectManager>()) other->remove();
    auto& pack = *RewardPacks::instance->gifts;
    rewardGameCommonData = loadAsset(pack, "RewardGameCommonData")->get<RewardGameCommonData>();
    startRewardCollect();
} catch (const std::exception& failure) {
    log(std::string("no present: ") + failure.what());
    onRewardCollectComplete();
}

void RewardCollectManager::startRewardCollect() {
    auto& all = *rewardGameCommonData;
    totalToppingsCount = static_cast<int>(all.toppingPictures.size());
    totalTicketCount = static_cast<int>(all.toyPictures.size());
    totalObjectsCount = static_cast<int>(all.scrollPictures.size());
    totalDressCount.clear();
    for (auto& kind : all.dressTemplates) totalDressCount.push_back(static_cast<int>(kind.dressPrefab.size()));
    checkAvailableRewardGame();
    showRewardAndCollect();
}

// ---- What it is

void RewardCollectManager::checkAvailableRewardGame() {
    auto& player = GameManager::instance->gameData;
    int candidate = player.rewardCollectCount == 0 ? 0 : player.rewardCollectCount < 3 ? 3 : randomInt(0, totalNoOfRewardGame);
    availableRewardGame = checkAvailableReward(candidate);
    player.rewardCollectCount++;
    GameManager::instance->saveGameData();
    for (int other = 0; other < totalNoOfRewardGame && availableRewardGame == RewardGame::NONE; other++)
        availableRewardGame = checkAvailableReward(other);
}

RewardGame RewardCollectManager::checkAvailableReward(int tempSelected) {
    auto& player = GameManager::instance->gameData;
    auto when = [](bool isLeft, RewardGame game) { return isLeft ? game : RewardGame::NONE; };
    switch (tempSelected) {
        case 0:
            return when(player.avalableToppinsCount < totalToppingsCount, RewardGame::PIZZA_MAKING);
        case 1:
            return when(player.avalableTicketCount + player.totalNumberOfActiveToy < totalTicketCount,
                        RewardGame::TOY_STORE_GAME);
        case 2:
            return when(findDress(), RewardGame::DRESS_UP);
        default:
            return when(player.avalableObjectsCount < totalObjectsCount, RewardGame::ROOM_DECORATION);
    }
}

/// Of a random kind, or of the first one that has any left.
bool RewardCollectManager::findDress() {
    auto& owned = GameManager::instance->gameData.avalableDressCount;
    int kinds = static_cast<int>(totalDressCount.size());
    auto isLeft = [&](int kind) { return owned.at(kind) < totalDressCount.at(kind); };
    availableDressItemNo = randomInt(0, kinds);
    if (kinds > 0 && isLeft(availableDressItemNo)) return true;
    for (int kind = 0; kind < kinds; kind++)
        if (isLeft(kind)) return availableDressItemNo = kind, true;
    return false;
}

// ---- Giving it

void RewardCollectManager::showRewardAndCollect() {
    if (availableRewardGame == RewardGame::NONE) return void(run(giveSmileys()));
    rewardPanel->show();
    selectedGiftBoxId = randomInt(0, static_cast<int>(giftBoxes.size()));
    giftBoxImage->picture = giftBoxes.at(selectedGiftBoxId);
    dropGiftBox();
    give();
    GameManager::instance->saveGameData();
}

/// A finger that still hammers on balloons opens it only when it has been seen.
void RewardCollectManager::dropGiftBox() {
    giftBoxImage->show();
    auto lid = giftBoxImage->get<Collider>();
    lid->setOn(false);
    Vec2 ground = giftBoxImage->position();
    giftBoxImage->setPosition(ground + Vec2{0, 8});
    move(giftBoxImage, ground, 0.4f).ease(Ease::quadIn).then([lid] { lid->setOn(true); });
}

/// It belongs to the child from now on, even if the present is never opened.
void RewardCollectManager::give() {
    auto& player = GameManager::instance->gameData;
    auto& all = *rewardGameCommonData;
    switch (availableRewardGame) {
        case RewardGame::PIZZA_MAKING:
            showPicture(all.toppingPictures.at(player.avalableToppinsCount++));
            return choose(2, "zaz", {0, -500}, Badge::pizza);
        case RewardGame::TOY_STORE_GAME:
            showPicture(all.toyPictures.at(player.avalableTicketCount++ + player.totalNumberOfActiveToy));
            return choose(1, "bini", {-450, 0}, Badge::toys);
        case RewardGame::DRESS_UP:
            settings.set(newestDressKey, availableDressItemNo);
            showDress(
                all.dressTemplates.at(availableDressItemNo).dressPrefab.at(player.avalableDressCount.at(availableDressItemNo)++));
            return choose(0, "tuvo", {500, 0}, Badge::dresses);
        default:
            showPicture(all.scrollPictures.at(player.avalableObjectsCount++));
            return choose(3, "dara", {}, Badge::rooms);
    }
}

void RewardCollectManager::choose(int character, const char* movement, Vec2 way, Badge badge) {
    characterIndex = character;
    selectedCharacter = characters.at(character);
    if (availableRewardGame != RewardGame::ROOM_DECORATION) selectedCharacter->show();
    animName = movement;
    movePlace = selectedCharacter->localPosition() + way;
    GameManager::instance->gameData.showRewardNotification.at(static_cast<size_t>(badge)) = true;
}

/// All presents are equally large here, a candle like a bed.
void RewardCollectManager::showPicture(const Picture& picture) {
    constexpr float length = 3;
    collectObjectImage->picture = picture;
    collectObjectImage->object().setLocalScale(scaleFor(picture, length));
}

/// Hangs on the present's picture, which is not seen itself.
void RewardCollectManager::showDress(Ref<Object> dress) {
    collectObjectImage->colour.a = 0;
    auto shown = copy(dress, collectObjectImage);
    constexpr float size = 1.9f;
    shown->setLocalPosition({0, size * 0.8f});
    shown->setLocalScale(size);
    shown->get<Collider>()->setOn(false);
    for (auto& sprite : shown->allBelow<Sprite>()) sprite->masked = Masked::always;
}

Routine RewardCollectManager::giveSmileys() {
    log("No Reward Available");
    int before = GameManager::instance->gameData.TotalSmiley;
    GameManager::instance->gameData.TotalSmiley += static_cast<int>(smileys.size());
    GameManager::instance->saveGameData();
    savings->text = std::to_string(before);
    coinPage->show();
    co_await seconds(1.2f);
    for (auto& smiley : smileys) {
        smiley->get<Animator>()->play("idle");
        moveLocal(smiley, {0, -2.9f}, 0.5f).ease(Ease::quadIn).then([this, smiley, now = ++before] { putAway(smiley, now); });
        co_await seconds(0.8f);
    }
    co_await seconds(1.2f);
    coinPage->hide();
    onRewardCollectComplete();
}

void RewardCollectManager::putAway(Ref<Object> smiley, int now) {
    smiley->hide();
    savings->text = std::to_string(now);
    Ref<Object> purse = savings->object().parent();
    motion::finishAll(purse);
    punchScale(purse, {0.12f, -0.1f}, 0.4f);
    play(AudioClip("coin"), {.overlaps = true});
}

// ---- Opening it

void RewardCollectManager::onGiftBoxTap() {
    play(audioClip.at(1));
    giftBoxImage->hide();
    giftBoxParticles.at(selectedGiftBoxId)->show();
    collectObjectImage->show();
    run(collect());
}

Routine RewardCollectManager::collect() {
    co_await seconds(1);
    play(audioClip.at(randomInt(3, 5)));
    if (selectedCharacter->name == "Dara")
        co_await swingBy();
    else
        co_await flyToFriend();
    onRewardCollectComplete();
}

/// She swings through the picture, takes it along, and shows it once more on her way back.
Routine RewardCollectManager::swingBy() {
    selectedCharacter->show();
    Vec2 before = selectedCharacter->localPosition();
    selectedCharacter->setLocalPosition({});
    selectedCharacter->child(0)->get<Animator>()->play(animName);
    co_await seconds(1);
    auto hand = collectPlaces.at(characterIndex);
    collectObjectImage->setPosition(hand->position());
    collectObjectImage->object().setParent(hand);
    scaleTo(rewardPanel->child(0), 0, 0.8f).after(1.2f);  // the light goes along
    co_await seconds(2);
    selectedCharacter->setLocalPosition(before);
}

/// The friend comes into the light, holds it up for all to see, and carries it out of the picture.
Routine RewardCollectManager::flyToFriend() {
    constexpr float whileHeld = 0.9f;
    play(audioClip.at(2));
    selectedCharacter->child(0)->get<Animator>()->play(animName);
    auto hands = collectPlaces.at(characterIndex);
    Vec2 above{rewardPanel->position().x, hands->position().y};
    Vec2 side = selectedCharacter->localPosition();
    moveLocal(selectedCharacter, {0, side.y}, 0.6f);
    scaleTo(collectObjectImage, collectObjectImage->object().localScale() * whileHeld, 0.9f);
    move(collectObjectImage, above, 1).then([this, hands] {
        collectObjectImage->setPosition(hands->position());
        collectObjectImage->object().setParent(hands);
    });
    co_await seconds(3);
    scaleTo(rewardPanel->child(0), 0, 0.8f);     // the light goes along
    if (movePlace.x == side.x) movePlace.x = 0;  // straight down from the middle
    co_await moveLocal(selectedCharacter, movePlace, 1);
}

void RewardCollectManager::onRewardCollectComplete() { ClosingScene::instance->gameOver(); }
