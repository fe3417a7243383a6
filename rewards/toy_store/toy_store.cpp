#include "rewards/toy_store/toy_store.h"

#include "core/game_manager/game_manager.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace toy_store {

namespace {

constexpr float onShelf = 1.7f, sky = 7, trayFloor = -3.7f;
auto& game() { return *ToyStoreGame::instance; }
Ref<ToyTray> area() { return findFirst<ToyTray>(); }
void mark(int id, bool isInTray) {
    GameManager::instance->gameData.isPresentInScene.at(id) = isInTray;
    GameManager::instance->saveGameData();
}

/// Where it can carry a toy.
Vec2 fingerInTray() {
    constexpr float margin = 0.7f;
    return mainCamera()->view().shrunk(margin).nearest(touchingFinger().position());
}

}  // namespace

// ---- A toy

void Toy::pressed() {
    isHeld = true;
    area()->openSides();
    Drag::onHeld(&object());
    play(dragSound, {.loops = true});
    playClick();
    Vec2 finger = fingerInTray();
    way.begin(finger);
    offset = position() - finger;
    shiftOrder(this, 100);
    object().setIndex(static_cast<int>(object().parent()->children().size()) - 1);  // the one played with last lies in front
}

void Toy::dragged() {
    if (!isHeld) return;
    Vec2 finger = fingerInTray();
    auto body = get<Body>();
    body->gravity = 0;
    body->speed = {};
    body->spin = 0;
    setPosition(finger + offset);
    float sunk = trayFloor - get<Collider>()->bounds().min.y;
    if (sunk > 0) setPosition(position() + Vec2{0, sunk});  // let go in the floor, it would fall through
    way.follow(finger);
}

void Toy::released() {
    constexpr float force = 10;
    if (!std::exchange(isHeld, false)) return;
    hush(dragSound);
    shiftOrder(this, -100);
    auto body = get<Body>();
    body->gravity = 1;
    body->speed = force * way.last(fingerInTray());
    play(game().fallSound);
    Drag::onAccepted(&object());
}

void Toy::frame() {
    constexpr float lost = -10;
    if (position().y > lost) return;
    area()->putAway(id);
    destroy();
    area()->showWhereToysAre();
}

// ---- The tray

/// Many toys are smaller, so that none lies above the picture.
static float lengthAmong(size_t toys) {
    constexpr float perToy = 1.3f, smallest = 1.6f, largest = 2.7f;  // of width, when they are as large as that
    float share = mainCamera()->view().size().x / (perToy * static_cast<float>(toys));
    return std::max(smallest, largest * std::min(1.f, std::sqrt(share)));
}

void ToyTray::started() {
    auto& player = GameManager::instance->gameData;
    listHome = list->localPosition();
    ToyBalloon::onFreed.listen(this, &ToyTray::takeOut);
    onNewShape.listen(this, &ToyTray::gather);
    int known = std::min(player.totalNumberOfActiveToy, static_cast<int>(game().toyPictures.size()));  // a newer app has more
    int count = known - (game().hasNoNewToy ? 0 : 1);  // the newest one is on the balloon
    std::vector<int> inTray;
    for (int id = 0; id < count; id++)
        if (player.isPresentInScene.at(id))
            inTray.push_back(id);
        else
            putAway(id);
    toyLength = lengthAmong(inTray.size());
    run(fillTray(inTray));
    if (!game().hasNoNewToy) slideList(false);  // out of the balloon's way
}

void ToyTray::resizeToys(float length) {
    toyLength = length;
    for (auto& toy : findAll<Toy>()) toy->object().setLocalScale(scaleFor(toy->get<Sprite>()->picture, toyLength));
}

/// On a folded screen, whose sides would cut some of them: those fall into the tray again.
void ToyTray::gather() {
    constexpr float rim = 0.4f;
    Rect view = mainCamera()->view();
    auto toys = findAll<Toy>();
    resizeToys(lengthAmong(toys.size()));
    for (auto& toy : toys) {
        Rect seen = toy->get<Collider>()->bounds();
        float aside = std::max(0.f, view.min.x + rim - seen.min.x) - std::max(0.f, seen.max.x - view.max.x + rim);
        if (aside != 0) toy->setPosition({toy->position().x + aside, sky});
    }
    sides->show();  // until the next toy is taken up
}

/// One after another, and never onto the last one.
Routine ToyTray::fillTray(std::vector<int> ids) {
    constexpr float apart = 2.9f, rim = 2;
    float x = 0;
    for (int id : ids) {
        float half = mainCamera()->view().size().x / 2 - rim, from = x;
        while (std::abs(x - from) < apart) x = randomFloat(-half, half);
        makeToy(id, {x, sky});
        co_await seconds(0.25f);
    }
    co_await seconds(2);
    haveLanded = true;
    showWhereToysAre();
}

void ToyTray::openSides() {
    if (haveLanded) sides->hide();
}

void ToyTray::makeToy(int id, Vec2 from) {
    constexpr float high = 0.65f, low = 0.05f, usual = 0.3f;
    auto toy = copyAt(toyTemplate, from, this)->get<Toy>();
    toy->id = id;
    auto sprite = toy->get<Sprite>();
    sprite->picture = game().toyPictures.at(id);
    auto isOne = [&](auto& list) { return std::ranges::find(list, sprite->picture) != list.end(); };
    toy->object().setLocalScale(scaleFor(sprite->picture, toyLength));
    toy->get<Outline>()->fit();
    toy->get<Outline>()->bounce = isOne(bouncy) ? high : isOne(limp) ? low : usual;
    play(game().fallSound, {.overlaps = true});
}

void ToyTray::takeOut(int id, Vec2 from) {
    if (!isNewToyWaiting()) game().ask();
    resizeToys(std::min(toyLength, lengthAmong(findAll<Toy>().size() + 1)));
    sides->show();  // until the next toy is taken up
    makeToy(id, from);
    mark(id, true);
}

// ---- The list

void ToyTray::putAway(int id) {
    auto button = copy(listedToy, listed)->get<ListedToy>();
    button->id = id;
    showWhole(button->image, game().toyPictures.at(id), onShelf);
    if (GameManager::instance->gameData.isPresentInScene.at(id)) mark(id, false);
}

/// Above the edge of the tray it would roll out again.
void ListedToy::tapped() {
    constexpr float rim = 2.9f;
    Rect view = mainCamera()->view();
    area()->takeOut(id, {std::clamp(position().x, view.min.x + rim, view.max.x - rim), position().y});
    destroy();
}

void ToyTray::frame() {
    bool isAnyThere = !listed->children().empty();
    list->setShown(isAnyThere);
    showButton->setShown(isAnyThere && !isListShown);
    bool isWorldTouched = isPointerPressed() && !isPointerOverInterface() && !GameManager::instance->worldLock;
    if (isWorldTouched && isListShown) slideList(false);
}

void ToyTray::moveList() { slideList(!isListShown); }

void ToyTray::slideList(bool isShown) {
    constexpr float outOfView = 3;
    isListShown = isShown;
    motion::stopAll(list);
    moveLocal(list, isShown ? listHome : listHome + Vec2{0, outOfView}, 0.5f);
    showWhereToysAre();
}

bool ToyTray::isNewToyWaiting() { return game().balloon && !game().hasNoNewToy; }

/// The hand does, to who has thrown out all of them.
void ToyTray::showWhereToysAre() {
    if (!haveLanded || isNewToyWaiting() || !findAll<Toy>().empty() || listed->children().empty()) return;
    game().ask(isListShown ? listed->child(0) : showButton);
}

}  // namespace toy_store
