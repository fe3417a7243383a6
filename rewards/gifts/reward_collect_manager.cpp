#include "rewards/gifts/reward_collect_manager.h"

#include "core/game_manager/game_manager.h"
#include "core/mini_game/closing_scene.h"
#include "core/mini_game/pop/balloon.h"
#include "core/packs/pack.h"
#include "core/packs/reward_packs.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "rewards/gifts/dresses.h"

void RewardCollectManager::started() try {
    play(arrival);
    for (auto& fan : findAll<Fan>()) fan->hide();  // who comes for the present may be one of them
    auto& pack = *RewardPacks::instance->gifts;
    gifts = loadAsset(pack, "RewardGameCommonData")->get<RewardGameCommonData>();
    chooseGame();
    if (!game) return void(run(giveSmileys()));
    give();
    bringBox();
} catch (const std::exception& failure) {
    log(std::string("no present: ") + failure.what());
    finish();
}

// ---- What it is

/// First a topping, then things for the rooms; later anything, as long as there is any.
void RewardCollectManager::chooseGame() {
    constexpr Badge all[]{Badge::pizza, Badge::toys, Badge::dresses, Badge::rooms};
    auto& player = GameManager::instance->gameData;
    int count = player.rewardCollectCount++;
    Badge wished = count == 0 ? Badge::pizza : count < 3 ? Badge::rooms : all[randomInt(0, std::size(all))];
    if (isAnyLeft(wished)) game = wished;
    for (Badge other : all)
        if (!game && isAnyLeft(other)) game = other;
    GameManager::instance->saveGameData();
}

bool RewardCollectManager::isAnyLeft(Badge of) const {
    auto& player = GameManager::instance->gameData;
    switch (of) {
        case Badge::pizza:
            return player.avalableToppinsCount < std::ssize(gifts->toppingPictures);
        case Badge::toys:
            return player.avalableTicketCount + player.totalNumberOfActiveToy < std::ssize(gifts->toyPictures);
        case Badge::dresses:
            return !dressKindsLeft().empty();
        default:
            return player.avalableObjectsCount < std::ssize(gifts->scrollPictures);
    }
}

/// The kinds of which some are still to be won.
std::vector<int> RewardCollectManager::dressKindsLeft() const {
    auto& owned = GameManager::instance->gameData.avalableDressCount;
    std::vector<int> left;
    for (int kind = 0; kind < std::ssize(gifts->dressTemplates); kind++)
        if (owned.at(kind) < std::ssize(gifts->dressTemplates[kind].dressPrefab)) left.push_back(kind);
    return left;
}

// ---- Giving it

/// A finger that still hammers on balloons opens it only when it has been seen.
void RewardCollectManager::bringBox() {
    panel->show();
    box->picture = randomOf(boxes);
    box->show();
    auto lid = box->get<Collider>();
    lid->setOn(false);
    Vec2 ground = box->position();
    box->setPosition(ground + Vec2{0, 8});
    move(box, ground, 0.4f).ease(Ease::quadIn).then([lid] { lid->setOn(true); });
}

/// It belongs to the child from now on, even if the present is never opened.
void RewardCollectManager::give() {
    auto& player = GameManager::instance->gameData;
    auto number = static_cast<size_t>(*game);
    taker = friends.at(number);
    hand = hands.at(number);
    if (game == Badge::pizza) showPicture(gifts->toppingPictures.at(player.avalableToppinsCount++));
    if (game == Badge::toys) showPicture(gifts->toyPictures.at(player.avalableTicketCount++ + player.totalNumberOfActiveToy));
    if (game == Badge::rooms) showPicture(gifts->scrollPictures.at(player.avalableObjectsCount++));
    if (game == Badge::dresses) {
        auto left = dressKindsLeft();
        dressKind = randomInt(0, static_cast<int>(gifts->dressTemplates.size()));
        if (std::ranges::find(left, dressKind) == left.end()) dressKind = left.at(0);
        settings.set(newestDressKey, dressKind);
        showDress(gifts->dressTemplates.at(dressKind).dressPrefab.at(player.avalableDressCount.at(dressKind)++));
    }
    if (game != Badge::rooms) taker->show();
    player.showRewardNotification.at(number) = true;
    GameManager::instance->saveGameData();
}

/// All presents are equally large here, a candle like a bed.
void RewardCollectManager::showPicture(const Picture& picture) {
    constexpr float length = 3;
    content->picture = picture;
    content->object().setLocalScale(scaleFor(picture, length));
}

/// Hangs on the present's picture, which is not seen itself.
void RewardCollectManager::showDress(Ref<Object> dress) {
    content->colour.a = 0;
    auto shown = copy(dress, content);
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
    smileyPage->show();
    co_await seconds(1.2f);
    for (auto& smiley : smileys) {
        smiley->get<Animator>()->play("idle");
        moveLocal(smiley, {0, -2.9f}, 0.5f).ease(Ease::quadIn).then([this, smiley, now = ++before] { putAway(smiley, now); });
        co_await seconds(0.8f);
    }
    co_await seconds(1.2f);
    smileyPage->hide();
    finish();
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

void RewardCollectManager::open() {
    play(opening);
    box->hide();
    burst->show();
    content->show();
    run(collect());
}

Routine RewardCollectManager::collect() {
    co_await seconds(1);
    play(randomOf(cheers));
    if (game == Badge::rooms)
        co_await swingBy();
    else
        co_await flyToFriend();
    finish();
}

/// Dara swings through the picture, takes it along, and shows it once more on her way back.
Routine RewardCollectManager::swingBy() {
    taker->show();
    Vec2 before = taker->localPosition();
    taker->setLocalPosition({});
    taker->child(0)->get<Animator>()->play("dara");
    co_await seconds(1);
    content->setPosition(hand->position());
    content->object().setParent(hand);
    scaleTo(panel->child(0), 0, 0.8f).after(1.2f);  // the light goes along
    co_await seconds(2);
    taker->setLocalPosition(before);
}

/// The friend comes into the light, holds it up for all to see, and carries it out of the picture.
Routine RewardCollectManager::flyToFriend() {
    constexpr float whileHeld = 0.9f;
    struct Way {
        const char* movement;
        Vec2 out;
    };
    Vec2 side = taker->localPosition();
    Way way = game == Badge::pizza  ? Way{"zaz", {0, side.y - 500}}  // straight down from the middle
              : game == Badge::toys ? Way{"dovar", side - Vec2{450, 0}}
                                    : Way{"tuvo", side + Vec2{600, 0}};
    play(flight);
    taker->child(0)->get<Animator>()->play(way.movement);
    Vec2 above{panel->position().x, hand->position().y};
    moveLocal(taker, {0, side.y}, 0.6f);
    scaleTo(content, content->object().localScale() * whileHeld, 0.9f);
    move(content, above, 1).then([this] {
        content->setPosition(hand->position());
        content->object().setParent(hand);
    });
    co_await seconds(3);
    scaleTo(panel->child(0), 0, 0.8f);  // the light goes along
    co_await moveLocal(taker, way.out, 1);
}

void RewardCollectManager::finish() { ClosingScene::instance->gameOver(); }
