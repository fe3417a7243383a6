#include "colouring_studio/studio_fish/studio_fish.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

namespace colouring_studio {

namespace {
constexpr char good[] = "Biscuits", bad[] = "Biscuits1";
constexpr float gulp = 0.15f;  ///< seconds until a biscuit is in the mouth
constexpr float smallest = 0.5f, largest = 0.8f, mouthful = 0.05f;
}  // namespace

// ---- The fish

void PlayerFish::contactBegan(Collider& other) {
    Ref<Object> biscuit = &other.object();
    bool isGood = biscuit->name == good;
    if (!isGood && biscuit->name != bad) return;
    play(isGood ? collect : yuck, {.overlaps = true});
    auto body = get<PlayerCharacter>()->model();
    body->play(isGood ? "eat" : "no");
    if (isGood) copyAt(burp, position() + Vec2{object().localScale().x * 2, 0});
    grow(isGood ? mouthful : -mouthful);
    onFishFed(biscuit);
    move(biscuit, body->body()->get<Figure>()->point("mouth"), gulp);
}

void PlayerFish::grow(float by) {
    float size = object().localScale().x;
    if (by > 0 ? size < largest : size > smallest) scaleTo(this, size + by, 0.5f);
}

// ---- The game

void FishGame::initialize() {
    begin(smallest);
    playerFish = playerCharacter->get<PlayerFish>();
    playerFish->onFishFed.listen(this, &FishGame::removeBiscuit);
    playerCharacter->model()->play("swim");
}

void FishGame::sendThings() {
    constexpr float apart = 2;
    int count = randomInt(1, 7);
    for (int i = 0; i < count; i++) {
        Vec2 start = randomOf(thingLanes)->position();
        int kind = randomInt(0, static_cast<int>(biscuits.size()));
        auto biscuit = copyAt(biscuits[kind], start + Vec2{apart * static_cast<float>(i), 0}, passing);
        biscuit->name = kind == 0 ? good : bad;
        spawnedBiscuits.push_back(biscuit);
    }
}

void FishGame::moveThings() {
    constexpr float speed = 3;
    for (size_t i = spawnedBiscuits.size(); i-- > 0;) {
        auto biscuit = spawnedBiscuits[i];
        biscuit->setPosition(biscuit->position() - Vec2{speed * frameLength, 0});
        if (biscuit->position().x <= endOfLane->position().x) removeBiscuit(biscuit);
    }
}

void FishGame::removeBiscuit(Ref<Object> biscuit) {
    copyAt(crumbs, biscuit->position(), sceneElement);
    std::erase(spawnedBiscuits, biscuit);
    biscuit->get<Collider>()->setOn(false);
    scaleTo(biscuit, 0, gulp).then([biscuit] { biscuit->destroy(); });
}

void FishGame::goHome() {
    constexpr float seconds = 15, atHome = 0.35f, lastWindow = 8, beside = 2.2f;
    for (auto& biscuit : spawnedBiscuits) scaleTo(biscuit, 0, 0.4f).then([biscuit] { biscuit->destroy(); });
    spawnedBiscuits.clear();
    end(playerFish);
    Vec2 home = cave->position();
    float seen = camera->view().size().x / 2;
    move(camera, {home.x + std::max(0.f, lastWindow + beside - seen), 0}, seconds).ease(Ease::sineInOut);
    if (player->localScale().x > smallest) scaleTo(player, atHome, 12);
    move(player, home + Vec2{lastWindow, 0}, seconds).ease(Ease::sineInOut).then([this] { onGameWin(); });
    run(lightUp());
}

Routine FishGame::lightUp() {
    constexpr float ahead = 2.4f;
    for (auto& light : homeLights) {
        co_await until([this, &light] { return player->position().x > light->position().x - ahead; });
        light->show();
        punchScale(light, {0.3f, 0.3f}, 0.5f);
        play(welcome, {.overlaps = true});
    }
}

void FishGame::onResume() {
    LaneGame::onResume();
    playerCharacter->model()->play("swim");
}

}  // namespace colouring_studio
