#include "games/colouring/car_pixel_art/car_pixel_art.h"

#include "core/drag/drag.h"
#include "core/drag/onlooker.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "engine/settings.h"
#include "engine/touch.h"

namespace car_pixel_art {

namespace {
constexpr std::string_view saveLevel = "save_level";
constexpr float loweredBy = 12;

/// Where the truck is just out of sight, before it comes or when it has left.
float outside(bool isBefore) {
    constexpr float bonnet = 9.3f, board = 2;  // from its place to its ends
    float edge = screenWidth() / screenHeight * 5;
    return isBefore ? -edge - bonnet : edge + board;
}
constexpr int inFront = 300;
constexpr float daraFloor = -4.5f;

}  // namespace

void CarSceneManagerPixelArt::started() {
    beginGame();
    hintButton->hide();
    preparePaints();
    selectColour(0);
    levelCount = settings.get(saveLevel, 0);
    chooseLevel(allLevelGamePlayImages.size());
    run(startingSceneActivity());
}

void CarSceneManagerPixelArt::disabled() {
    if (!SoundManager::instance) return;
    for (auto& sound : {carSound, fallSound, daraAppear, daraDuster}) hush(sound);
}

void CarSceneManagerPixelArt::saveProgress() {
    levelCount = (levelId + 1) % totalNumberOfLevels;
    settings.set(saveLevel, levelCount);
}

/// The picture comes complete.
void CarSceneManagerPixelArt::setPixelColour() {
    PixelGame::setPixelColour();
    for (int i = 0; i < totalNumberOfBlock; i++) blockAt(i)->colour = allPixelInfo[static_cast<size_t>(i)];
    filledColourCount = totalNumberOfBlock;
}

/// Only those that the picture needs, large and close together.
void CarSceneManagerPixelArt::servePaints() {
    constexpr float apart = 2, margin = 0.6f;
    auto needed = coloursOf(*image);
    std::vector<int> shown;
    for (int i = 0; i < static_cast<int>(colourList.size()); i++) {
        bool isNeeded = std::ranges::find(needed, colourList[static_cast<size_t>(i)]) != needed.end();
        colourButtonParent->child(static_cast<size_t>(i))->setShown(isNeeded);
        if (isNeeded) shown.push_back(i);
    }
    float width = apart * static_cast<float>(shown.size());
    paintPanel->stretch.x = width + margin - paintPanel->picture.size().x;
    float x = (apart - width) / 2;
    for (int paint : shown) {
        auto one = colourButtonParent->child(static_cast<size_t>(paint));
        one->setLocalPosition({x, one->localPosition().y});
        x += apart;
    }
    selectColour(shown.front());
}

// ---- The truck arrives, and half of its picture falls off

Routine CarSceneManagerPixelArt::startingSceneActivity() {
    image = allLevelGamePlayImages.at(static_cast<size_t>(levelId));
    setPixelColour();
    mainLayout->show();
    run(customerComes());
    bool isFirst = !std::exchange(oneTimeShow, true);
    dust1->colour = dust2->colour = Colour{1, 1, 1, isFirst ? 1.f : 0.f};
    play(carSound, {.loops = true});
    pixelBoardAnimator->play("drives");
    constexpr float inView = 5;  // nobody waits for the first one
    carBoardArea->setPosition({outside(true) + (isFirst ? inView : 0), carBoardArea->position().y});
    auto coming = move(carBoardArea, Vec2{-3, carBoardArea->position().y}, isFirst ? 1.8f : 1.f).ease(Ease::quadOut);
    if (isFirst) run(daraDusts());
    co_await coming;
    hush(carSound);
    servePaints();
    carAnimator->play("vehicleidle");
    pixelBoardAnimator->play("idle");
    if (isFirst) co_await seconds(1.2f);
    co_await blockFall();
    play(moveSound);
    co_await moveLocal(selectionObject, Vec2{0, 0}, 0.4f);
    isGameEnd = false;
    hintButton->show();
    if (!isHintSelected) onHintButtonTap();
    play(appearSound);
    if (isFirst) help->hurry();
}

/// She only wanted to dust it. Later the truck's brakes are enough.
Routine CarSceneManagerPixelArt::daraDusts() {
    float floor = daraCharacter->position().y;
    daraCharacter->setPosition({-20, floor});
    daraAnimator->play("dara_pixelart_walk");
    co_await move(daraCharacter, Vec2{-5, floor}, 1.8f);
    daraAnimator->play("dara_pixelart");
    play(daraDuster, {.loops = true});
    fade(dust1, 0, 1);
    fade(dust2, 0, 1);
    co_await seconds(1.2f);
    hush(daraDuster);
    daraAnimator->play("scared2");
    co_await seconds(1);
    play(daraExit);
    daraAnimator->play("dara_pixelart_walk_angry");
    daraCharacter->setLocalScale(daraCharacter->localScale() * Vec2{-1, 1});
    co_await move(daraCharacter, Vec2{-20, floor}, 1.8f);
}

Routine CarSceneManagerPixelArt::blockFall() {
    play(fallSound, {.loops = true});
    for (int i = 0; i < totalNumberOfBlock; i++) {
        if (i % 10 < 5) continue;
        if (i % 2) co_await seconds(0.03f);
        drop(i);
    }
    hush(fallSound);
    co_await seconds(0.3f);
}

/// Each block has a note of its own; many at once would be a din.
void CarSceneManagerPixelArt::playBell(int index) {
    if (gameSeconds() < lastBell + 0.08) return;
    lastBell = gameSeconds();
    play(bells.at(static_cast<size_t>(index) % bells.size()), {.overlaps = true});
}

void CarSceneManagerPixelArt::drop(int index) {
    if (!isThere(index)) return;
    auto one = blockAt(index);
    auto falling = copyLooks(one, introBackup);
    falling->setPosition(one->position());
    playBell(index);
    turnBy(falling, randomFloat(-200, 200), 0.5f);
    move(falling, Vec2{one->position().x, -8}, 0.5f).ease(Ease::linear).then([falling] { falling->destroy(); });
    one->colour = Colour();
    filledColourCount--;
}

// ---- The child builds it again

void CarSceneManagerPixelArt::changeColourWork(int pixelIndex) {
    if (isGameEnd && isThere(pixelIndex)) {
        blockAt(pixelIndex)->get<Animator>()->play("wobble");
        playBell(pixelIndex);
    }
    PixelGame::changeColourWork(pixelIndex);
}

void CarSceneManagerPixelArt::painted(int index, bool isRight) {
    blockAt(index)->get<Animator>()->play(isRight ? "click" : "wobble");
    if (!isRight) Drag::onRefused(blockAt(index));
}

void CarSceneManagerPixelArt::complete() {
    play(completeSound);
    play(cheerSound);
    Drag::onAccepted(mainLayout);
    if (isHintSelected) onHintButtonTap();
    hintButton->hide();
    run(++currentGamePlayCount == noOfPlayTime ? onGameEnd() : onGameComplete());
}

Routine CarSceneManagerPixelArt::customerComes() {
    constexpr float away = 5, coming = 1.2f;
    auto customer = customers.at(static_cast<size_t>(currentGamePlayCount));
    customer->show();
    Vec2 place = customer->position();
    customer->setPosition(place + Vec2{away, 0});
    customer->get<Animator>()->play("walk");
    co_await move(customer, place, coming).ease(Ease::linear);
    customer->get<Animator>()->play("wave");
}

/// It hops off the board, as large as it was there, and its owner onto it.
Routine CarSceneManagerPixelArt::pictureComesAlive() {
    constexpr float hopping = 0.6f, boarding = 0.5f, onRoad = 1.3f, riderSize = 0.62f;
    constexpr Vec2 kerb{-1, -4.3f};  // beside the driver
    auto customer = customers.at(toys.size());
    auto made = toys.emplace_back(copyAt(toy, mainLayout->position()));
    auto built = made->child("Built");
    copyLooks(mainLayout, built);
    made->setLocalScale(1 / built->localScale().y);
    made->setPosition(mainLayout->position() - built->localPosition() * made->localScale());
    mainLayout->hide();
    shiftOrder(made, inFront);
    play(AudioClip("boing"));
    scaleTo(made, onRoad, hopping);
    co_await motion::jump(made, kerb, 1, 1, hopping);
    if (image->water) {
        shiftOrder(copy(image->water, made), inFront);
        play(AudioClip("splash"));
    }

    int column = image->seat, above = 0;
    while (image->rows.at(static_cast<size_t>(above)).at(static_cast<size_t>(column)) == '.') above++;
    int row = static_cast<int>(image->rows.size()) - 1 - above;
    customer->setParent(made);
    shiftOrder(customer, inFront);
    scaleTo(customer, riderSize, boarding);
    Vec2 top = mainLayout->child(static_cast<size_t>(row * columns() + column))->localPosition() + Vec2{0, blockSize / 2};
    co_await motion::jump(customer, built->world()(top), 1, 1, boarding);
    customer->get<Animator>()->play("happy");
    play(AudioClip("horn"));
}

Routine CarSceneManagerPixelArt::truckLeaves() {
    co_await seconds(0.2f);
    moveLocal(selectionObject, Vec2{0, -loweredBy}, 0.4f);
    co_await pictureComesAlive();
    carAnimator->play("vehiclehi");
    play(daraByeSound);
    auto toy = toys.back();
    move(toy, Vec2{outside(false) + 2, toy->position().y}, 1.1f).ease(Ease::quadIn);
    pixelBoardAnimator->play("drives");
    play(carSound, {.loops = true});
    float road = carBoardArea->position().y;
    co_await move(carBoardArea, Vec2{outside(false), road}, 1.2f).ease(Ease::quadIn);
    hush(carSound);
}

Routine CarSceneManagerPixelArt::onGameComplete() {
    co_await truckLeaves();
    saveProgress();
    levelId = levelCount;
    get<Journey>()->getOn(static_cast<float>(currentGamePlayCount) / static_cast<float>(noOfPlayTime));
    run(startingSceneActivity());
}

Routine CarSceneManagerPixelArt::onGameEnd() {
    constexpr float comeFrom = -1.55f;
    sheep->setParent(carBoardArea);
    shiftOrder(sheep, inFront);
    motion::jump(sheep, carBoardArea->position() + Vec2{1.2f, 1.5f}, 2, 1, 0.7f);
    co_await truckLeaves();
    play(cheerSound);
    for (size_t i = 0; i < toys.size(); i++) {
        toys[i]->setParent(places.at(i));
        toys[i]->setLocalScale(1);
        toys[i]->setLocalPosition({0, 0});
        Vec2 place = toys[i]->position();
        toys[i]->setPosition(place + Vec2{comeFrom * outside(false), 0});
        move(toys[i], place, 2.2f).ease(Ease::quadOut);
    }
    co_await seconds(2.2f);
    play(bells.back(), {.overlaps = true});
    co_await daraTickles();
    co_await childTickles();
    closeCircle(1.5f, 2);
}

/// Whoever is nearest to the finger sneezes, with more bricks each time; for a child that only watches they do so by themselves.
Routine CarSceneManagerPixelArt::childTickles() {
    constexpr int times = 3;
    constexpr float patience = 2, drawingBreath = 0.45f, pause = 0.5f;
    isTicklish = true;
    for (int i = 0; i < times; i++) {
        co_await nextTouch(patience);
        Ref<Object> one = toys.at(static_cast<size_t>(i));
        auto finger = std::ranges::find_if(fingers(), &Finger::isNew);
        if (finger != fingers().end()) {
            float x = finger->position().x;
            one = *std::ranges::min_element(toys, {}, [x](auto& toy) { return std::abs(toy->position().x - x); });
        }
        play(tickled, {.overlaps = true});
        one->get<Animator>()->play("sneezes");
        co_await seconds(drawingBreath);
        play(sneeze, {.overlaps = true});
        Vec2 nose = boundsOf(*one->child("Built")).middle();
        for (int bricks = 0; bricks <= i; bricks++) {
            auto cloud = copyAt(sneezed, nose);
            cloud->setTurn(60.f * static_cast<float>(bricks));
        }
        daraAnimator->play("scared2");
        cheerAll();
        co_await seconds(pause);
    }
    for (auto& one : toys) one->get<Animator>()->play("laughs");
}

/// She has not learnt anything. What the child has built is ticklish, and sneezes her away.
Routine CarSceneManagerPixelArt::daraTickles() {
    constexpr float walking = 1.1f, tickling = 1.3f, drawingBreath = 0.45f, flying = 0.7f, size = 0.85f;
    auto ticklish = toys.at(1);
    auto animator = ticklish->get<Animator>();
    Rect box = boundsOf(*ticklish->child("Built"));
    Vec2 beside{box.max.x + 0.2f, daraFloor}, nose{box.middle().x + 0.6f, box.middle().y - 0.4f};
    motion::stopAll(daraCharacter);
    shiftOrder(daraCharacter, inFront);
    daraCharacter->setLocalScale({-size, size});
    daraCharacter->setPosition({-outside(true), daraFloor});
    daraAnimator->play("dara_pixelart_walk");
    co_await move(daraCharacter, beside, walking).ease(Ease::linear);

    daraAnimator->play("dara_pixelart");
    play(daraDuster, {.loops = true});
    animator->play("tickles");
    play(tickled);
    co_await seconds(tickling);
    animator->play("sneezes");
    co_await seconds(drawingBreath);
    hush(daraDuster);
    play(sneeze);
    copyAt(sneezed, nose);
    daraAnimator->play("scared2");
    co_await motion::jump(daraCharacter, beside, 3, 1, flying);
    daraAnimator->play("giggle");
    play(AudioClip("dara-laugh"));
    for (auto& one : toys) one->get<Animator>()->play("laughs");
    cheerAll();
}

}  // namespace car_pixel_art
