#include "games/colouring/car_pixel_art/car_pixel_art.h"

#include "core/drag/drag.h"
#include "core/drag/onlooker.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "engine/settings.h"

namespace car_pixel_art {

namespace {
constexpr std::string_view saveLevel = "save_level";
constexpr float loweredBy = 12;

/// Where the truck is just out of sight, before it comes or when it has left.
float outside(bool isBefore) {
    constexpr float bonnet = 10.7f, board = 2.3f;  // from its place to its ends
    float edge = screenWidth() / screenHeight * 5;
    return isBefore ? -edge - bonnet : edge + board;
}
constexpr int inFront = 300;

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
    living().wakeAll();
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
    living().look(index);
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
    if (!isRight) return Drag::onRefused(blockAt(index));
    after(0.07f, [this, index] { clickInBeside(index); });
}

/// One right brick is enough for a row: those of its colour beside it follow, one after another.
void CarSceneManagerPixelArt::clickInBeside(int index) {
    Colour colour = allPixelInfo[static_cast<size_t>(index)];
    if (!(selectedColour == colour)) return;  // the child has taken another one
    for (int next : {index - 1, index + 1}) {
        bool isInRow = next >= 0 && next / columns() == index / columns();
        if (!isInRow || !(allPixelInfo[static_cast<size_t>(next)] == colour) || blockAt(next)->colour == colour) continue;
        playBell(next);
        changeColourWork(next);
    }
}

void CarSceneManagerPixelArt::partWoke(int index) {
    copyAt(objectTemplate("core/effects/right_move"), blockAt(index)->position());
    play(AudioClip("horn"), {.overlaps = true});
    cheerAll();
}

void CarSceneManagerPixelArt::complete() {
    play(completeSound);
    play(cheerSound);
    Drag::onAccepted(mainLayout);
    if (isHintSelected) onHintButtonTap();
    hintButton->hide();
    if (++currentGamePlayCount == noOfPlayTime)
        run(onGameEnd());
    else
        run(onGameComplete());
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

/// It hops off the board, as large as it was there, and its owner onto it, while the truck makes room.
Routine CarSceneManagerPixelArt::pictureComesAlive() {
    constexpr float hopping = 0.7f, boarding = 0.5f, onRoad = 1.3f, riderSize = 0.62f;
    constexpr Vec2 kerb{-1, -4.3f};
    auto customer = customers.at(toys.size());
    auto made = toys.emplace_back(copyAt(toy, mainLayout->position()));
    auto built = made->child("Built");
    auto bricks = copyLooks(mainLayout, built);
    bricks->setLocalScale(1);
    animate(bricks);
    made->setLocalScale(mainLayout->scale().y / built->localScale().y);
    made->setPosition(mainLayout->position() - built->localPosition() * made->localScale());
    mainLayout->hide();
    shiftOrder(made, inFront);
    play(AudioClip("boing"));
    scaleTo(made, onRoad, hopping);
    co_await motion::jump(made, kerb, 1, 1, hopping);
    co_await fitWheels(bricks);

    int column = image->seat, above = 0;
    while (image->rows.at(static_cast<size_t>(above)).at(static_cast<size_t>(column)) == '.') above++;
    int row = static_cast<int>(image->rows.size()) - 1 - above;
    customer->setParent(made);
    shiftOrder(customer, inFront);
    scaleTo(customer, riderSize, boarding);
    Vec2 top = mainLayout->child(static_cast<size_t>(row * columns() + column))->localPosition();
    co_await motion::jump(customer, built->world()(top), 1, 1, boarding);
    customer->get<Animator>()->play("happy");
    play(AudioClip("horn"));
}

/// Dark bricks at the bottom were only painted wheels. Round ones roll in, and the child puts them on.
Routine CarSceneManagerPixelArt::fitWheels(Ref<Object> bricks) {
    constexpr float rolling = 0.7f, leaping = 0.5f, aside = 4.4f, apart = 1.5f, road = -4.3f;
    struct Axle {
        Vec2 place;  ///< among the bricks
        float radius;
    };
    std::vector<Axle> axles;
    auto isDark = [this](int i) { return i < columns() && allPixelInfo[static_cast<size_t>(i)] == colourList.back(); };
    for (int first = 0; first < columns(); first++) {
        int size = 0;
        while (isDark(first + size)) size++;
        if (size == 0) continue;
        for (int row = 0; row < size; row++)
            for (int column = first; column < first + size; column++)
                bricks->child(static_cast<size_t>(row * columns() + column))->hide();
        float half = static_cast<float>(size - 1) / 2 * blockSize;
        axles.push_back({bricks->child(static_cast<size_t>(first))->localPosition() + Vec2{half, half + 0.2f * blockSize},
                         static_cast<float>(size) / 2 * blockSize});
        first += size;
    }
    std::vector<Ref<Object>> wheels;
    float x = bricks->position().x + aside;
    for (auto& axle : axles) {
        float radius = axle.radius * bricks->scale().y;
        auto one = copyAt(wheel, Vec2{outside(false), road + radius});
        one->setLocalScale(radius);
        turnBy(one, 720, rolling);
        move(one, Vec2{x + apart * static_cast<float>(wheels.size()), road + radius}, rolling).ease(Ease::quadOut);
        wheels.push_back(one);
    }
    if (wheels.empty()) co_return;
    co_await seconds(rolling);
    help->hurry();
    std::function<void(Ref<Object>)> fit = [this, wheels, axles, bricks](Ref<Object> one) {
        auto& axle = axles[static_cast<size_t>(std::ranges::find(wheels, one) - wheels.begin())];
        play(AudioClip("jump"), {.overlaps = true});
        turnBy(one, 360, leaping);
        motion::jump(one, bricks->world()(axle.place), 1.6f, 1, leaping).then([this, one, bricks] {
            one->setParent(bricks);
            playBell(static_cast<int>(bricks->children().size()));
            copyAt(objectTemplate("core/effects/right_move"), one->position());
            punchScale(toys.back(), {0.08f, -0.1f}, 0.4f);
        });
    };
    auto fitting = run(get<TouchEach>()->go(wheels, fit));
    co_await fitting;
    co_await seconds(leaping + 0.3f);
}

Routine CarSceneManagerPixelArt::truckLeaves() {
    constexpr float untilToyIsOff = 0.25f;
    co_await seconds(untilToyIsOff);
    carAnimator->play("vehiclehi");
    play(daraByeSound);
    pixelBoardAnimator->play("drives");
    play(carSound, {.loops = true});
    float road = carBoardArea->position().y;
    co_await move(carBoardArea, Vec2{outside(false), road}, 1.2f).ease(Ease::quadIn);
    hush(carSound);
}

Routine CarSceneManagerPixelArt::drive(std::vector<Ref<Object>> through) {
    for (auto& tower : through) {
        tower->show();
        tower->get<Animator>()->play("appear");
    }
    help->hurry();
    std::function<void(Ref<Object>)> crashes = [this](Ref<Object> tower) { crashInto(tower); };
    auto driving = run(toys.back()->get<Steered>()->catchAll(through, crashes));
    co_await driving;
}

void CarSceneManagerPixelArt::crashInto(Ref<Object> tower) {
    copyAt(crash, tower->position());
    tower->hide();
    play(fallSound);
    after(0.5f, [this] { hush(fallSound); });
    play(bells.back(), {.overlaps = true});
    for (auto& one : toys) punchScale(one, {0.12f, -0.14f}, 0.5f);
    cheerAll();
}

Routine CarSceneManagerPixelArt::onGameComplete() {
    constexpr float joy = 0.5f;
    moveLocal(selectionObject, Vec2{0, -loweredBy}, 0.4f);
    run(truckLeaves());
    co_await pictureComesAlive();
    co_await drive(towers);
    co_await seconds(joy);
    auto toy = toys.back();
    play(AudioClip("horn"));
    co_await move(toy, Vec2{outside(false) + 2, toy->position().y}, 0.7f).ease(Ease::quadIn);
    saveProgress();
    levelId = levelCount;
    get<Journey>()->getOn(static_cast<float>(currentGamePlayCount) / static_cast<float>(noOfPlayTime));
    run(startingSceneActivity());
}

Routine CarSceneManagerPixelArt::onGameEnd() {
    constexpr float coming = 1.2f, joy = 1.6f, crashing = 0.5f, room = 21;
    float inRow = std::clamp(screenWidth() / screenHeight * 10 / room, 0.7f, 1.05f);
    moveLocal(selectionObject, Vec2{0, -loweredBy}, 0.4f);
    run(truckLeaves());
    co_await pictureComesAlive();
    auto first = toys.back()->get<Steered>();
    float behind = first->apart *= inRow;
    first->reach.x *= inRow;
    scaleTo(toys.back(), inRow, coming);
    for (size_t i = toys.size() - 1; i-- > 0;) {
        toys[i]->setLocalScale(inRow);
        Vec2 place = toys.back()->position() - Vec2{behind * static_cast<float>(toys.size() - 1 - i), 0};
        toys[i]->setPosition({outside(true), place.y});
        first->followers.push_back(toys[i]);
        move(toys[i], place, coming).ease(Ease::quadOut);
    }
    play(AudioClip("horn"), {.overlaps = true});
    co_await seconds(coming);
    for (auto& tower : lastTowers) {  // each is higher
        std::vector<Ref<Object>> one{tower};
        co_await drive(one);
        co_await seconds(crashing);
    }
    play(cheerSound);
    copyAt(objectTemplate("core/effects/confetti"), {0, 3});
    for (auto& one : toys) one->get<Animator>()->play("laughs");
    cheerAll();
    closeCircle(joy, 2);
}

HelpingHand::Move CarSceneManagerPixelArt::nextMove() {
    auto move = PixelGame::nextMove();
    auto& wheels = get<TouchEach>()->waiting();
    if (!wheels.empty()) return {wheels.front()};
    return move.thing || toys.empty() ? move : toys.back()->get<Steered>()->nextMove();
}

}  // namespace car_pixel_art
