#include "petcare/baby_room/baby_room.h"

#include "core/game_manager/game_manager.h"
#include "core/pet/chosen_pet.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "petcare/next_scene_thought_bubble.h"
#include "petcare/pet_house.h"

namespace baby_room {

constexpr int bigFrom = 4, biggerFrom = 7, eggAt = 8;
constexpr float bedBottom = -3.9f;
constexpr float rows[]{-1.85f, -2.7f, -3.55f};  ///< of the bed, in which worms crawl
constexpr float besideHen = 5.2f;               ///< here they begin to take their time

namespace {
auto& garden() { return *BabyRoom::instance; }
float edge() { return mainCamera()->view().max.x; }
}  // namespace

// ---- The pets

void PetArrival::started() {
    PetHouse::begin("calm");
    NextSceneThoughtBubble::onDreamBubbleClick.listen(this, &PetArrival::open);
    std::erase_if(wishes, [](auto& wish) { return !sceneExists(wish.scene); });
    shuffle(wishes);
    shuffle(babies);
    for (size_t i = 0; i < babyPlaces.size(); i++)
        run(walkIn(babies.at(i), babyPlaces[i]->position(), wishes.at(i % wishes.size()), float(i) * 0.7f));
}

Routine PetArrival::walkIn(Ref<Pet> pet, Vec2 place, Wish wish, float delay) {
    pet->object().show();
    pet->dress();
    pet->setPosition({-edge() - 1.5f, place.y});
    co_await seconds(delay + 0.1f);
    pet->get<Animator>()->play("walk");
    co_await move(pet, place, 2).ease(Ease::linear);
    pet->play(wish.state);
    pet->get<WishingPet>()->sceneName = wish.scene;
    for (Object* thought : objectTemplate("petcare/thoughts")->children()) {
        if (thought->get<NextSceneThoughtBubble>()->sceneName != wish.scene) continue;
        constexpr float size = 0.55f;
        auto bubble = copyAt(thought, place + Vec2{-0.85f, 2.45f});
        moveToLayer(bubble, Layer("Character"));
        bubble->setLocalScale(0.01f);
        scaleTo(bubble, size, 0.5f).ease(Ease::backOut);
    }
}

void WishingPet::pressed() {
    if (!sceneName.empty()) PetArrival::instance->open(sceneName);
}

void PetArrival::watch(Ref<Object> what) {
    for (auto& pet : babies) pet->get<Figure>()->lookAt(what);
}

void PetArrival::cheer() {
    for (auto& pet : babies)
        if (pet->object().isShown()) pet->get<Animator>()->play("clap");
}

void PetArrival::open(std::string sceneName) {
    if (garden().eggPanel->isShown()) return;
    playClick();
    for (auto& pet : babies)
        if (pet->get<WishingPet>()->sceneName == sceneName) {
            chosenPet = pet->number();
            pet->play("clap");
        }
    PetHouse::instance->goToScene(sceneName);
}

// ---- Worms

/// It takes its time near the hen.
void Worm::crawl() {
    constexpr float length = 1.5f, hurrying = 2.4f, strolling = 0.3f, isThere = 0.01f;
    float side = object().localScale().x > 0 ? 1.f : -1.f, way = position().x * side, seen = std::min(edge() - length, besideHen);
    bool isOut = way >= edge() + length - isThere;
    if (isOut) return destroy();
    bool isAtAnEdge = way < -seen - isThere || way >= seen - isThere;
    float goal = way < -seen - isThere ? -seen : way < seen - isThere ? seen : edge() + length;
    crawling = move(this, {side * goal, position().y}, (goal - way) / (isAtAnEdge ? hurrying : strolling)).ease(Ease::linear);
    crawling.then([this] { crawl(); });
}

/// While the hen eats it is only tickled.
void Worm::pressed() {
    if (garden().isBusy()) {
        punchScale(object().getBelow<Figure>(), {0.25f, -0.2f}, 0.4f);
        return play(AudioClip("squeak"), {.overlaps = true});
    }
    isHeld = true;
    crawling.stop();
    offset = position() - touchingFinger().position();
    shiftOrder(this, 100);
    play(AudioClip("squeak"), {.overlaps = true});
    garden().holdWorm(this);
}

void Worm::dragged() {
    if (!isHeld) {
        if (garden().isBusy()) return;
        setPosition(touchingFinger().position());  // the finger has waited for the hen
        pressed();
    }
    Vec2 place = touchingFinger().position() + offset;
    setPosition({place.x, std::clamp(place.y, bedBottom, 0.f)});
}

void Worm::released() {
    constexpr float outOfView = -10;
    if (!std::exchange(isHeld, false)) return;
    garden().letGo(this);
    if (isLeaving()) return;
    get<Collider>()->setOn(false);
    play(AudioClip("slide-whistle-down"), {.overlaps = true});
    move(this, {position().x, outOfView}, 2).ease(Ease::quadIn).then([this] { destroy(); });
}

// ---- The hen

void BabyRoom::started() {
    help->next = [this] { return nextMove(); };
    int& kept = GameManager::instance->gameData.henSize;
    eaten = kept < 0 || kept >= eggAt ? 0 : kept;
    grow(0);
    hen->get<Animator>()->play("idle");
    countToSleep();
    run(spawnWorms());
}

/// Rounder with every worm, and now and then another hen.
void BabyRoom::grow(float seconds) {
    struct Look {
        const char* figure;
        int from;
        float size;
        float top;  ///< of its head
    };
    constexpr Look looks[] = {{"hen-small", 0, 2, -0.3f}, {"hen", bigFrom, 1.5f, 0.35f}, {"hen-big", biggerFrom, 1.25f, 0.5f}};
    constexpr Vec2 perWorm{0.08f, 0.04f};
    auto& now = looks[eaten < bigFrom ? 0 : eaten < biggerFrom ? 1 : 2];
    Vec2 size = Vec2{now.size, now.size} + perWorm * float(eaten - now.from);
    hen->get<Figure>()->become(now.figure);
    auto body = hen->get<Capsule>();  // as large on the screen as that of the first one
    body->size = Vec2{3.4f, 4.4f} / now.size;
    body->offset = Vec2{0, 2.2f} / now.size;
    wish->setPosition({wish->position().x, now.top});
    if (seconds > 0)
        scaleTo(hen, size, seconds).ease(Ease::backOut);
    else
        hen->object().setLocalScale(size);
    bloom(seconds);
}

void BabyRoom::bloom(float seconds) {
    for (size_t i = 0; i < flowers.size(); i++) {
        auto flower = flowers[i];
        bool isThere = static_cast<int>(i) < eaten;
        if (isThere == flower->isShown()) continue;
        flower->show();
        flower->setLocalScale(isThere && seconds > 0 ? 0.f : 1.f);
        if (isThere)
            scaleTo(flower, 1, seconds).ease(Ease::backOut);
        else
            scaleTo(flower, 0, seconds).then([flower] { flower->hide(); });
    }
}

/// In each row they go one way, one behind the other, so that none lies on another.
bool BabyRoom::hasRoom(float side, float row) const {
    constexpr float gap = 3, sameRow = 0.3f;
    return std::ranges::none_of(worms->allBelow<Worm>(), [&](auto& other) {
        bool isInRow = std::abs(other->position().y - row) < sameRow;
        return isInRow && (other->object().localScale().x * side < 0 || other->position().x * side < gap - besideHen);
    });
}

Routine BabyRoom::spawnWorms() {
    constexpr size_t most = 10;
    constexpr float size = 1.3f;
    constexpr int behindHen = -3;  // before her face it would hide beak and eyes
    while (true) {
        std::vector<Vec2> ways;
        for (float side : {-1.f, 1.f})
            for (float row : rows)
                if (hasRoom(side, row)) ways.push_back({side, row});
        if (worms->children().size() < most && !ways.empty()) {
            auto [side, row] = randomOf(ways);
            auto next = copyAt(worm, {-side * (edge() + 1), row}, worms);
            next->setLocalScale({side * size, size});
            if (row == rows[0]) shiftOrder(next, behindHen);
        }
        co_await seconds(randomFloat(3.5f, 6));
    }
}

/// What the hen thinks of.
void BabyRoom::frame() { wish->setShown(!isBusy()); }

void BabyRoom::holdWorm(Ref<Worm> held) {
    sleeping.stop();
    hush(AudioClip("snore"));
    play(AudioClip("hens-cluck"), {.loops = true});
    hen->get<Figure>()->lookAt(held);
    hen->get<Animator>()->play("run");
}

void BabyRoom::letGo(Ref<Worm> held) {
    constexpr float reach = 0.8f;  // beside the hen
    hush(AudioClip("hens-cluck"));
    hen->get<Figure>()->lookAround();
    countToSleep();
    Vec2 place = held->position();
    if (distance(place, hen->get<Collider>()->bounds().nearest(place)) > reach) return hen->get<Animator>()->play("idle");
    held->destroy();
    eaten++;
    auto& data = GameManager::instance->gameData;
    bool isEgg = eaten == eggAt;
    data.henSize = isEgg ? 0 : eaten;
    data.TotalSmiley += isEgg;
    GameManager::instance->saveGameData();
    if (isEgg) return (void)run(layEgg());
    run(feed());
}

Routine BabyRoom::feed() {
    While growing(isHenGrowing);
    hen->get<Animator>()->play("enjoy");
    play(AudioClip("munch"), {.overlaps = true});
    PetArrival::instance->watch(hen);
    co_await seconds(2.2f);
    PetArrival::instance->cheer();
    bool isOther = eaten == bigFrom || eaten == biggerFrom;
    play(AudioClip(isOther ? "wand" : "inflate"), {.overlaps = true});
    if (isOther) copyAt(objectTemplate("core/effects/puff"), hen->position() + Vec2{0, 1});
    grow(0.5f);
    hen->get<Animator>()->play(isOther || eaten >= biggerFrom ? "grow" : "shake");
    copyAt(objectTemplate("core/effects/hearts"), hen->position() + Vec2{0, 4.7f});
    co_await seconds(0.9f);
    growing.end();
    countToSleep();
}

/// Nobody is more surprised than the hen.
Routine BabyRoom::layEgg() {
    While laying(isHenGrowing);
    sleeping.stop();
    auto animator = hen->get<Animator>();
    animator->play("enjoy");
    play(AudioClip("munch"), {.overlaps = true});
    co_await seconds(2.3f);
    animator->play("lay");
    play(AudioClip("inflate"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/hearts"), hen->position() + Vec2{0, 4.7f});
    co_await seconds(1.4f);
    isEggPanelOn = true;
    laying.end();
    eggPanel->show();
    egg->show();
    play(AudioClip("fanfare"));
    animator->play("scared");
    hen->get<Figure>()->lookAt(egg);
}

void EggTap::pressed() { garden().openEgg(); }

void BabyRoom::openEgg() {
    if (!isEggPanelOn || coinPage->object().isShown()) return;
    run(giveSmiley());
}

Routine BabyRoom::giveSmiley() {
    egg->get<EggTap>()->setOn(false);
    for (int knocks = 0; knocks < 3; knocks++) {
        play(AudioClip("egg-crack"), {.overlaps = true});
        punchTurn(egg, knocks % 2 ? 20 : -20, 0.35f);
        co_await seconds(0.4f);
    }
    copyAt(objectTemplate("core/effects/success"), egg->position());
    egg->hide();
    egg->get<EggTap>()->setOn(true);
    coinPage->show();
    coinPage->dropCoin();
    co_await until([this] { return !coinPage->object().isShown(); });
    eggPanel->hide();
    eaten = 0;
    copyAt(objectTemplate("core/effects/puff"), hen->position() + Vec2{0, 1});
    play(AudioClip("slide-whistle-down"), {.overlaps = true});
    hen->get<Figure>()->lookAround();
    grow(1);
    hen->get<Animator>()->play("grow");
    co_await seconds(1);
    isEggPanelOn = false;
    countToSleep();
}

void Hen::pressed() {
    if (!garden().isBusy()) garden().wake();
}

void BabyRoom::wake() {
    hush(AudioClip("snore"));
    play(AudioClip("cluck"), {.overlaps = true});
    hen->get<Animator>()->playAnew("shake");
    countToSleep();
}

void BabyRoom::countToSleep() {
    constexpr float patience = 15;
    sleeping.stop();
    sleeping = after(patience, &BabyRoom::fallAsleep);
}

void BabyRoom::fallAsleep() {
    if (isBusy()) return;
    play(AudioClip("snore"), {.loops = true});
    hen->get<Animator>()->play("sleep");
}

HelpingHand::Move BabyRoom::nextMove() const {
    if (isEggPanelOn) return coinPage->object().isShown() ? HelpingHand::Move{} : HelpingHand::Move{egg, nullptr};
    if (isHenGrowing) return {};
    std::vector<Ref<Object>> seen;  // the last one to come stays longest
    for (auto& one : worms->allBelow<Worm>())
        if (std::abs(one->position().x) < edge() - 1.6f && touchableAt(one->position()) != Ref<Object>(hen))
            seen.insert(seen.begin(), one);
    auto next = help->keepTo(seen);
    return {next, next ? Ref<Object>(hen) : nullptr};
}

// ---- A guest

Routine Butterfly::fly() {
    while (true) {
        float side = randomInt(0, 2) ? 1.f : -1.f, out = edge() + 1.5f;
        setPosition({-side * out, randomFloat(0, 4)});
        object().setLocalScale({side, 1});
        std::vector<Vec2> way{{-side * 5, randomFloat(0, 3)}, {-side * 2.5f, randomFloat(1, 3)}, {0, 3.7f}};
        auto flight = follow(this, way, 6);
        canMoveOut = false;
        co_await until([this] { return canMoveOut; });
        flight.stop();
        play(AudioClip("giggle"), {.overlaps = true});
        Vec2 away{side * out, randomFloat(1, 4)};
        co_await move(this, away, 2.5f);
        co_await seconds(randomFloat(4, 9));
    }
}

}  // namespace baby_room
