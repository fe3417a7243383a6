#include "petcare/baby_room/baby_room.h"

#include "core/game_manager/game_manager.h"
#include "core/pet/chosen_pet.h"
#include "core/scene_components/in_between.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "petcare/next_scene_thought_bubble.h"
#include "petcare/pet_house.h"

namespace baby_room {

constexpr int bigFrom = 4, biggerFrom = 7, eggAt = 8;
constexpr float rows[]{-1.85f, -2.7f, -3.55f};  ///< of the bed, in which worms crawl
constexpr float besideHen = 5.2f;               ///< here they begin to take their time

namespace {
auto& garden() { return *BabyRoom::instance; }
float edge() { return mainCamera()->view().max.x; }
}  // namespace

// ---- The pets

/// The music that the doors of the house have begun goes on.
void PetArrival::started() {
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

void PetArrival::cheer() {
    for (auto& pet : babies) {
        if (!pet->object().isShown()) continue;
        pet->get<Figure>()->lookAt(garden().hen);
        playInBetween(*this, pet->get<Animator>(), "clap");
    }
}

void PetArrival::open(std::string sceneName) {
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
Routine Worm::crawl() {
    constexpr float length = 1.5f, hurrying = 2.4f, strolling = 0.3f;
    float near = std::min(edge() - length, besideHen);
    co_await crawlTo(-near, hurrying);
    co_await crawlTo(near, strolling);
    co_await crawlTo(edge() + length, hurrying);
    destroy();
}

/// The way that it faces.
Tween Worm::crawlTo(float ahead, float speed) {
    Vec2 goal{object().localScale().x > 0 ? ahead : -ahead, position().y};
    return move(this, goal, distance(position(), goal) / speed).ease(Ease::linear);
}

/// While the hen eats it is only tickled.
void Worm::pressed() {
    if (garden().isBusy()) {
        punchScale(object().getBelow<Figure>(), {0.25f, -0.2f}, 0.4f);
        return play(AudioClip("squeak"), {.overlaps = true});
    }
    isHeld = true;
    crawling.stop();
    motion::stopAll(this);
    offset = position() - touchingFinger().position();
    shiftOrder(this, 100);
    play(AudioClip("squeak"), {.overlaps = true});
    garden().holdWorm(this);
}

void Worm::dragged() {
    constexpr float lowest = -4, highest = -1.2f;  // on the bed
    if (!isHeld) {
        if (garden().isBusy()) return;
        setPosition(touchingFinger().position());  // the finger has waited for the hen
        pressed();
    }
    Vec2 place = touchingFinger().position() + offset;
    setPosition({place.x, std::clamp(place.y, lowest, highest)});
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
    int kept = GameManager::instance->gameData.henSize;
    eaten = kept < 0 || kept >= eggAt ? 0 : kept;
    grow(0);
    countToSleep();
    run(spawnWorms());
}

/// With every worm the hen is taller, now and then another one, and one more flower blooms.
void BabyRoom::grow(float seconds) {
    struct Look {
        const char* figure;
        float scale;  ///< at which all are equally tall
    };
    constexpr Look looks[] = {{"hen-small", 1.65f}, {"hen", 1.1f}, {"hen-big", 0.84f}};
    constexpr float chick = 0.8f, perWorm = 0.1f, besideHead = 0.6f;
    auto& look = looks[eaten < bigFrom ? 0 : eaten < biggerFrom ? 1 : 2];
    bird->get<Figure>()->become(look.figure);
    bird->object().setLocalScale(look.scale);
    float size = chick + perWorm * static_cast<float>(eaten);
    scaleTo(hen, size, seconds).ease(Ease::backOut);
    Vec2 body = hen->get<Capsule>()->size;
    wish->setPosition({wish->position().x, hen->position().y + body.y * size - besideHead});
    for (size_t i = 0; i < flowers.size(); i++) scaleTo(flowers[i], static_cast<int>(i) < eaten ? 1 : 0, seconds);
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
    bird->get<Figure>()->lookAt(held);
    bird->play("run");
}

void BabyRoom::letGo(Ref<Worm> held) {
    hush(AudioClip("hens-cluck"));
    bird->get<Figure>()->lookAround();
    if (!held->get<Collider>()->bounds().meets(hen->get<Collider>()->bounds())) {
        countToSleep();
        return bird->play("idle");
    }
    held->destroy();
    eaten++;
    auto& data = GameManager::instance->gameData;
    bool isEgg = eaten == eggAt;
    data.henSize = isEgg ? 0 : eaten;
    data.TotalSmiley += isEgg;
    GameManager::instance->saveGameData();
    run(isEgg ? layEgg() : feed());
}

void BabyRoom::enjoyWorm() {
    bird->play("enjoy");
    play(AudioClip("munch"), {.overlaps = true});
}

void BabyRoom::showHearts() {
    Rect body = hen->get<Collider>()->bounds();
    copyAt(objectTemplate("core/effects/hearts"), {body.middle().x, body.max.y});
}

Routine BabyRoom::feed() {
    While growing(isHenGrowing);
    enjoyWorm();
    co_await seconds(2.2f);
    PetArrival::instance->cheer();
    bool isOther = eaten == bigFrom || eaten == biggerFrom;
    play(AudioClip(isOther ? "wand" : "inflate"), {.overlaps = true});
    if (isOther) copyAt(objectTemplate("core/effects/puff"), hen->position() + Vec2{0, 1});
    grow(0.5f);
    bird->play(isOther ? "grow" : "shake");
    showHearts();
    co_await seconds(0.9f);
    growing.end();
    countToSleep();
}

/// Nobody is more surprised than the hen.
Routine BabyRoom::layEgg() {
    While laying(isHenGrowing);
    enjoyWorm();
    co_await seconds(2.3f);
    bird->play("lay");
    play(AudioClip("inflate"), {.overlaps = true});
    showHearts();
    co_await seconds(1.4f);
    isEggPanelOn = true;
    laying.end();
    eggPanel->show();
    egg->show();
    Vec2 beside = egg->position();
    egg->setPosition(hen->position());
    jump(egg, beside, 1, 1, 0.5f);
    play(AudioClip("fanfare"));
    bird->play("scared");
    bird->get<Figure>()->lookAt(egg);
}

void EggTap::pressed() { garden().openEgg(); }

void BabyRoom::openEgg() { run(giveSmiley()); }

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
    bird->get<Figure>()->lookAround();
    grow(1);
    bird->play("grow");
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
    bird->playAnew("shake");
    countToSleep();
}

void BabyRoom::countToSleep() {
    constexpr float patience = 15;
    sleeping.stop();
    sleeping = after(patience, &BabyRoom::fallAsleep);
}

void BabyRoom::fallAsleep() {
    play(AudioClip("snore"), {.loops = true});
    bird->play("sleep");
}

HelpingHand::Move BabyRoom::nextMove() const {
    if (egg->isShown()) return {egg, nullptr};
    if (isBusy()) return {};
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
        isTouched = false;
        setPosition({-side * out, randomFloat(0, 4)});
        object().setLocalScale({side, 1});
        std::vector<Vec2> way{{-side * 5, randomFloat(0, 3)}, {-side * 2.5f, randomFloat(1, 3)}, {0, 3.7f}};
        co_await follow(this, way, 6).ease(Ease::linear);
        co_await until([this] { return isTouched; });
        Vec2 away{side * out, randomFloat(1, 4)};
        co_await move(this, away, 2.5f).ease(Ease::linear);
        co_await seconds(randomFloat(4, 9));
    }
}

void Butterfly::pressed() {
    isTouched = true;
    play(AudioClip("giggle"), {.overlaps = true});
    punchScale(this, object().localScale() * -0.2f, 0.4f);
}

}  // namespace baby_room
