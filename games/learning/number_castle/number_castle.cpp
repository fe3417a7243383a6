#include "games/learning/number_castle/number_castle.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>

#include "core/counting/counting.h"
#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/motion/journey.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/log.h"

namespace number_castle {

namespace {

constexpr float reach = 2.6f;  ///< how near to its place a part of the castle has to be let go
constexpr float groundLevel = -4;
constexpr Vec2 hammerToNail{2.8f, 1};
constexpr Vec2 besideNail{-2.2f, 0.6f}, besideWindow{1.5f, 0.9f};  ///< where numbers appear that are counted
constexpr int beforeCastle = 40;                                   ///< in the draw list
constexpr Vec2 besidePlinth{3.3f, 0};                              ///< where its tower comes down
constexpr float strikeLasts = 0.18f;
constexpr Vec2 highUp{0, 16};  ///< where the head of a very tall dinosaur is

auto& game() { return *NumberCastleGameManager::instance; }

}  // namespace

// ---- The broken number

void NumberPiece::flyTo(Vec2 place) {
    turnBy(this, -360, 0.7f);
    jump(this, place, 2, 1, 0.7f).then([this] { defaultPosition = position(); });
}

void NumberPiece::pressed() {
    Drag::pressed();
    scaleTo(this, 1.5f, 0.2f);
}

void NumberPiece::released() {
    bool isOverNumber = isLetGo() && firstBelow<BreakableNumber>();
    scaleTo(this, 1, 0.2f);
    if (isOverNumber) {
        accept();
        game().instantiateNumber->fitIn(this);
    }
    Drag::released();
}

void BreakableNumber::fitIn(Ref<NumberPiece> piece) {
    move(piece, piece->slot->position(), 0.2f).then([this, piece] {
        piece->slot->show();
        piece->destroy();
        matchNumber++;
    });
}

Routine BreakableNumber::showOff() {
    co_await seconds(0.3f);
    play(word, {.overlaps = true});
    co_await scaleTo(this, 2, 0.4f);
    co_await scaleTo(this, 1.5f, 0.4f);
    get<Collider>()->setOn(false);
}

// ---- Nails and hammer

void Nail::strike() {
    strokes++;
    int stage = strokes * (static_cast<int>(nails.size()) - 1) / strokesNeeded;
    for (auto& one : nails) one->setShown(one == nails.at(stage));
}

void Hammer::pressed() {
    get<Animator>()->play("HammerHit");
    after(strikeLasts, [this] {
        play(game().hammerSound, {.overlaps = true});
        if (!nail || nail->isIn()) return;
        nail->strike();
        countAloud(nail->strokes, nail->position() + besideNail);
        copyAt(objectTemplate("core/effects/spark"), nail->position());
    });
}

// ---- The castle

void Window::open() {
    eyes->hide();
    light->show();
    friendInside->show();
    friendInside->setLocalScale({1, 0.2f});
    scaleTo(friendInside, 1, 0.35f).ease(Ease::backOut);
}

void CastlePart::pressed() {
    if (isDropped) return;
    object().setParent(nullptr);
    Drag::pressed();
    game().hideButton();
}

std::vector<Ref<CastlePlace>> CastlePart::places() const {
    std::vector<Ref<CastlePlace>> free;
    for (auto& place : findAll<CastlePlace>()) {
        bool isOnItself = false;
        for (Ref<Object> at = place->object().parent(); at; at = at->parent()) isOnItself |= at.get() == objectPointer();
        if (!isOnItself && place->isFree()) free.push_back(place);
    }
    std::ranges::stable_sort(free, {}, [](auto& place) { return place->position().y; });
    return free;
}

Ref<CastlePlace> CastlePart::nearestPlace() const {
    Ref<CastlePlace> nearest;
    float least = reach;
    for (auto& place : places()) {
        float away = distance(place->position(), position());
        if (away > least) continue;
        nearest = place;
        least = away;
    }
    return nearest;
}

void CastlePart::released() {
    defaultPosition = {position().x, groundLevel};
    bool isTapped = isDragged && isOnlyTapped();  // then it stays in the castle
    if (auto place = isLetGo() || isTapped ? nearestPlace() : nullptr)
        landOn(place);
    else if (isLetGo()) {
        isDragged = false;
        glideHome();
        playUnlessAnswered("drop");
    }
    Drag::released();
}

void CastlePart::landOn(Ref<CastlePlace> place) {
    accept();
    object().setParent(place);
    object().setLocalPosition({});
    get<Animator>()->play(tapStateName);
    play(game().fallSound, {.overlaps = true});
    isDragged = isDropped = false;  // it can be taken up again
    game().partPlaced();
}

void StampButton::pressed() {
    game().isRoundOn = true;
    game().colliderEnableDisable(false);
    get<Collider>()->setOn(false);
    SoundManager::instance->playButtonSound(0);
    punchScale(this, {0.3f, 0.3f}, 0.25f).then([this] {
        game().generateNewNumber();
        hide();
    });
}

// ---- The camera

void CastleCamera::cameraZoomOut(float right, float top) {
    float shape = screenHeight / screenWidth();
    float size = std::max((right - castlePos.x) * shape, top - castlePos.y) / 2;
    setOrthographicSize(size);
    move(this, {(castlePos.x + right) / 2, castlePos.y + size}, cameraMoveSpeed);
}

void CastleCamera::cameraZoomIn() {
    setOrthographicSize(std::max(cameraZoomInSize, boardWidth * screenHeight / screenWidth() / 2));
}

void CastleCamera::setOrthographicSize(float size) {
    orthographicSizeTween.stop();
    orthographicSizeTween = zoomTo(get<Camera>(), size, cameraMoveSpeed);
}

// ---- The game

void NumberCastleGameManager::started() {
    enterWithMusic();
    help->tap = handTap;
    run(playRound());
}

void NumberCastleGameManager::generateNewNumber() { run(playRound()); }

Routine NumberCastleGameManager::playRound() {
    co_await run(startGame());
    co_await run(mend());
    co_await run(hammerIn());
    co_await run(leaveBoard());
    co_await run(createCastlePiece());
}

Routine NumberCastleGameManager::startGame() {
    cameraController->cameraZoomIn();
    cameraController->cameraMoveLeft();
    instantiateNumber = copy(numbers.at(index++), numberPosition);
    instantiateNumber->object().setLocalPosition({});
    co_await move(menuBar, menuBarUpPos, 0.6f);
    play(instantiateNumber->word, {.overlaps = true});
    co_await seconds(0.4f);
    dinoLeg->object().show();
    dinoLeg->play("Dino_action2");
    co_await seconds(0.2f);
    play(stampSound, {.overlaps = true});
    cameraController->shakeCamera();
    co_await run(generateNumber());
}

/// The number falls apart.
Routine NumberCastleGameManager::generateNumber() {
    storeBrokenNumber.clear();
    instantiateNumber->face->hide();
    auto& slots = instantiateNumber->brokeNumbers;
    for (size_t i = 0; i < slots.size(); i++) {
        auto piece = copyAt(brokenPiece, slots[i]->position())->get<NumberPiece>();
        piece->slot = slots[i];
        piece->get<Sprite>()->picture = slots[i]->picture;
        Vec2 size = slots[i]->picture.box().size();
        piece->get<Box>()->size = Vec2{std::max(size.x, 1.8f), std::max(size.y, 1.8f)};
        slots[i]->hide();
        piece->flyTo(brokeNoPos.at(i));
        storeBrokenNumber.push_back(piece);
    }
    co_await move(menuBar, menuBarDownPos, 0.7f);
    bendDown();
    play(sorrySound);
}

void NumberCastleGameManager::bendDown() {
    mum->setPosition(mumPos + highUp);
    mum->show();
    mum->child("Head")->get<Animator>()->play("scared");
    move(mum, mumPos, 0.9f).ease(Ease::backOut);
}

void NumberCastleGameManager::straightenUp() {
    move(mum, mum->position() + highUp, 1).ease(Ease::quadIn).then([this] { mum->hide(); });
}

Routine NumberCastleGameManager::mend() {
    cameraController->cameraMoveRight();
    instantiateNumber->get<Collider>()->setOn(true);
    for (auto& piece : storeBrokenNumber) piece->get<Collider>()->setOn(true);
    if (!knowsDrag) help->hurry();
    co_await until([this] { return instantiateNumber->isWhole(); });
    knowsDrag = true;
    co_await run(instantiateNumber->showOff());
    dinoLeg->object().hide();
    straightenUp();
    move(menuBar, menuBarUpPos, 0.5f).then([this] { cameraController->cameraMoveLeft(); });
}

Routine NumberCastleGameManager::hammerIn() {
    for (auto& tool : hammer->tools) tool->setShown(tool == hammer->tools.at(index - 1));
    std::vector<Ref<Nail>> nails;
    for (auto& place : instantiateNumber->nailPositions) {
        nails.push_back(copy(nail, place));
        nails.back()->object().setLocalPosition({});
        nails.back()->strokesNeeded = index;
        play(fallSound, {.overlaps = true});
        co_await seconds(0.3f);
    }
    for (auto& next : nails) {
        co_await move(hammer, next->position() + hammerToNail, 0.6f);
        hammer->nail = next;
        if (!knowsHammer) help->hurry();
        co_await until([&next] { return next->isIn(); });
        knowsHammer = true;
        hammer->nail = nullptr;
        cheerAll();
        co_await seconds(0.3f);
    }
    instantiateNumber->face->show();
    punchScale(instantiateNumber, {0.15f, 0.15f}, 0.6f);
    play(instantiateNumber->word, {.overlaps = true});
    co_await move(hammer, hammerPos, 0.5f);
}

/// The board goes away; the number waits for its tower.
Routine NumberCastleGameManager::leaveBoard() {
    instantiateNumber->object().setParent(nullptr);
    shiftOrder(instantiateNumber, beforeCastle);
    move(menuBar, menuBarAwayPos, 1).ease(Ease::quadIn);
    co_await seconds(0.3f);
}

/// With so much room beside the newest tower and above the highest.
void NumberCastleGameManager::showCastle(float roomBeside, float roomAbove) {
    constexpr float numberHeight = 2, halfTower = 1.6f;
    float top = groundLevel, right = plinths.at(index - 1)->position().x + halfTower;
    for (auto& piece : storeCastlePiece) top = std::max(top, piece->get<Collider>()->bounds().max.y);
    cameraController->cameraZoomOut(right + roomBeside, top + numberHeight + roomAbove);
}

Routine NumberCastleGameManager::createCastlePiece() {
    constexpr float above = 14;
    auto& plinth = plinths.at(index - 1);
    Vec2 down{plinth->position().x + besidePlinth.x, groundLevel};
    auto piece = copyAt(castlePiece.at(index - 1), down + Vec2{0, above})->get<CastlePart>();
    storeCastlePiece.push_back(piece);
    piece->setPosition(down);
    showCastle(besidePlinth.x);
    piece->setPosition(down + Vec2{0, above});
    plinth->show();
    plinth->get<Animator>()->play("appear");
    co_await move(piece, down, 0.8f).ease(Ease::quadIn);
    piece->get<Animator>()->play(piece->tapStateName);
    play(fallSound, {.overlaps = true});
    auto number = std::exchange(instantiateNumber, nullptr);
    number->object().setParent(piece->top);
    scaleTo(number, 1, 0.6f);
    co_await jump(number, piece->top->position(), 2, 1, 0.6f);
    play(number->word, {.overlaps = true});
    piece->colliderOnOff(true);
    isRoundOn = false;
    help->hurry();
}

/// As many as the number says: the child knocks at each window, and they are counted.
Routine NumberCastleGameManager::moveIn() {
    auto tower = storeCastlePiece.back();
    tower->isLivedIn = true;
    colliderEnableDisable(false);
    showCastle(0.6f);
    std::vector<Ref<Object>> windows;
    for (auto& window : tower->object().allBelow<Window>()) windows.push_back(&window->object());
    std::function<void(Ref<Object>)> knock = [this](Ref<Object> window) {
        window->get<Window>()->open();
        countAloud(++friendsInside, window->position() + besideWindow);
    };
    friendsInside = 0;
    auto opening = run(get<TouchEach>()->go(windows, knock));
    co_await opening;
    co_await seconds(0.5f);
    tower->get<Animator>()->play(tower->tapStateName);
    cheerAll();
    co_await seconds(0.3f);
    partPlaced();
}

void NumberCastleGameManager::colliderEnableDisable(bool on) {
    for (auto& piece : storeCastlePiece) piece->colliderOnOff(on);
}

void NumberCastleGameManager::hideButton() { stampButton->hide(); }

/// A tower was put on its place, perhaps by a hasty child who has already asked for the next number.
void NumberCastleGameManager::partPlaced() {
    if (isRoundOn || !std::ranges::all_of(storeCastlePiece, [](auto& piece) { return piece->object().parent() != nullptr; }))
        return;
    if (!storeCastlePiece.back()->isLivedIn) {
        run(moveIn());
        return;
    }
    Journey::getAllOn(static_cast<float>(index) / static_cast<float>(numbers.size()));
    if (index == static_cast<int>(numbers.size())) {
        isRoundOn = true;
        log("GameComplete");
        run(showOff());
        return;
    }
    colliderEnableDisable(true);
    showCastle(besidePlinth.x);
    stampButton->setPosition(plinths.at(index - 1)->position() + besidePlinth + Vec2{0, 1.5f});
    stampButton->show();
    stampButton->get<Collider>()->setOn(true);
    help->hurry();
}

/// It has become night, and a very tall mother looks at the castle. From each tower that the child touches as many stars rise
/// into the sky as live in it.
Routine NumberCastleGameManager::showOff() {
    constexpr float margin = 2, roomForStars = 3;
    play(cheerSound, {.overlaps = true});
    showCastle(margin, roomForStars);
    tallMum->object().show();
    tallMum->play("rise");
    for (auto& piece : storeCastlePiece) piece->isDropped = true;  // nobody pulls the castle down now
    co_await seconds(1.1f);
    std::vector<Ref<Object>> towers(storeCastlePiece.begin(), storeCastlePiece.end());
    std::function<void(Ref<Object>)> shine = [this](Ref<Object> part) { sendStars(part->get<CastlePart>()); };
    auto lighting = run(get<TouchEach>()->go(towers, shine));
    co_await lighting;
    co_await seconds(1);
    volcano->play("hiccup");
    cheerAll();
    JoinsIn::call();
    for (auto& piece : storeCastlePiece) piece->get<Animator>()->play(piece->tapStateName);
    co_await seconds(1.8f);
    gameOver();
}

void NumberCastleGameManager::sendStars(Ref<CastlePart> part) {
    constexpr float goldenShare = 0.618f;
    auto number = part->top->getBelow<BreakableNumber>();
    play(number->word, {.overlaps = true});
    part->get<Animator>()->play(part->tapStateName);
    punchScale(number, {0.3f, 0.3f}, 0.6f);
    copyAt(objectTemplate("core/effects/success"), number->position());
    Rect view = mainCamera()->view();
    for (auto& window : part->object().allBelow<Window>()) {
        float share = std::fmod(static_cast<float>(++starsInSky) * goldenShare, 1.0f);
        float height = 0.62f + 0.34f * std::fmod(static_cast<float>(starsInSky) * goldenShare * 5, 1.0f);
        auto light = copy(star, sky);
        light->setPosition(window->position());
        Vec2 place = view.min + view.size() * Vec2{0.04f + 0.92f * share, height};
        jump(light, place, 2, 1, 0.9f);
        turnBy(light, 360, 0.9f);
    }
}

// ---- Hints

HelpingHand::Move NumberCastleGameManager::nextMove() {
    if (hammer->nail) return {hammer};
    for (auto& piece : storeBrokenNumber)
        if (piece && !piece->isDropped && piece->get<Collider>()->isWorking()) return {piece, piece->slot};
    if (stampButton->object().isShown() && stampButton->get<Collider>()->isOn()) return {stampButton};
    for (auto& piece : std::views::reverse(storeCastlePiece))
        if (!piece->object().parent() && piece->get<Collider>()->isWorking() && !piece->places().empty())
            return {piece, piece->places().front()};
    return {};
}

std::string NumberCastleGameManager::mistakeInScene() const {
    if (castlePiece.size() != numbers.size() || plinths.size() != numbers.size())
        return "each number earns a tower of the castle, and a place for it";
    if (hammer->tools.size() != numbers.size()) return "each number needs something to hammer with";
    for (auto& one : numbers)
        if (one->brokeNumbers.size() > brokeNoPos.size()) return "there is no place for all pieces of a number";
    return "";
}

}  // namespace number_castle
