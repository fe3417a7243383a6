#include "petcare/egg_collect/egg_collect.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/group.h"
#include "engine/touch.h"

namespace egg_collect {

constexpr int allEggs = 100;
constexpr float hurryFrom = 0.8f;  ///< from here on the hens lay twice as fast
constexpr int eggsAChick = 9;
constexpr float ground = -3.1f;

namespace {
auto& game() { return *EggCollectGame::instance; }
/// As far as it is seen, with room for a whole egg.
float edge() { return mainCamera()->view().max.x - 0.9f; }
}  // namespace

// ---- Falling

void Egg::started() {
    look->picture = randomOf(game().eggPictures);
    object().setLocalScale(0.3f);
    scaleTo(this, 1, 0.7f).ease(Ease::backOut);
    falling = move(this, {position().x, randomFloat(ground, ground + 0.5f)}, 1).ease(Ease::quadIn);
    falling.then([this] { land(); });
}

void Egg::frame() {
    if (!isCaught && game().basket->holds(position())) fallIn();
}

void Egg::fallIn() {
    isCaught = true;
    falling.stop();
    object().setParent(game().basket);
    moveLocal(this, {object().localPosition().x * 0.5f, 0.85f}, 0.15f);
    after(0.2f, [this] {
        game().collect(1);
        destroy();
    });
}

void Egg::land() {
    if (game().basket->holds(position())) return fallIn();
    bool runs = randomInt(0, 2) == 0;
    auto next = copyAt(runs ? runEgg : poachedEgg, position());
    play(AudioClip(runs ? "boing-small" : "egg-crack"), {.overlaps = true});
    if (runs) next->get<RunEgg>()->look->picture = look->picture;
    destroy();
}

// ---- Running

void RunEgg::started() {
    before = position().x;
    run(hatch());
}

Routine RunEgg::hatch() {
    for (Object* one : {leftLeg.get(), rightLeg.get(), crack.get(), face.get()}) one->hide();
    hint->setShown(std::exchange(game().isFirstRunner, false));
    punchTurn(this, 20, 0.3f);
    co_await seconds(0.3f);
    crack->show();
    play(AudioClip("egg-crack"), {.overlaps = true});
    if (!isHeld && !running.isRunning()) running = jump(this, position(), 0.5f, 1, 0.3f);
    co_await seconds(0.3f);
    for (Object* one : {leftLeg.get(), rightLeg.get(), face.get()}) one->show();
    play(AudioClip("giggle"), {.overlaps = true});
    co_await seconds(0.4f);
    if (!running.isRunning()) runAway();
}

/// To one side, to the other, and away.
void RunEgg::runAway() {
    if (isHeld || isCaught) return;
    float side = randomInt(0, 2) ? 1.f : -1.f, y = position().y;
    auto turn = [&] { return std::min(float(randomInt(5, 9)), edge()); };
    Vec2 first{side * turn(), y}, second{-side * turn(), y};
    running = follow(this, {first, second, Vec2{side * (edge() + 3), y}}, 20, false);
    running.ease(Ease::linear).then([this] { destroy(); });
}

void RunEgg::pressed() {
    if (isCaught) return;
    isHeld = true;
    hint->hide();
    running.stop();
    shiftOrder(this, 500);
    play(AudioClip("squeak"), {.overlaps = true});
    dragged();
}

void RunEgg::dragged() {
    if (!isHeld || isCaught) return;
    setPosition(touchingFinger().position() + Vec2{0, 0.6f});
    fallsIntoBasket();
}

void RunEgg::released() {
    if (!std::exchange(isHeld, false) || isCaught) return;
    shiftOrder(this, -500);
    if (fallsIntoBasket()) return;
    running = move(this, {position().x, ground}, 0.5f).ease(Ease::quadIn);
    running.then([this] {
        if (!fallsIntoBasket()) runAway();
    });
}

/// It looks where it runs to, and its legs never rest.
void RunEgg::frame() {
    float way = position().x - std::exchange(before, position().x);
    if (way != 0 && !isHeld) face->setLocalPosition({way > 0 ? 0.12f : -0.12f, face->localPosition().y});
    float swing = std::sin(float(gameSeconds()) * (isHeld ? 30.f : 18.f)) * 40;
    leftLeg->setLocalTurn(swing);
    rightLeg->setLocalTurn(-swing);
}

bool RunEgg::fallsIntoBasket() {
    if (!game().basket->holds(position())) return false;
    isCaught = true;
    object().setParent(game().basket);
    constexpr int inBasket = 24;  // before the heap, behind the wicker
    get<Group>()->order = inBasket;
    copyAt(objectTemplate("core/effects/hearts"), position() + Vec2{0, 0.8f});
    auto points = copyAt(counter, position() + Vec2{0, 0.8f})->get<Sprite>();
    points->picture = randomOf(counterPictures);
    motion::moveBy(points, {0, 1.8f}, 0.8f);
    motion::fade(points, 0, 0.5f).after(0.4f).then([points] { points->object().destroy(); });
    moveLocal(this, {0, 1.1f}, 0.25f).then([this] {
        game().collect(2);
        destroy();
    });
    return true;
}

// ---- The basket

bool Basket::holds(Vec2 place) const {
    constexpr Vec2 opening{1.5f, 0.55f};
    constexpr float height = 1;
    return std::abs(place.x - position().x) < opening.x && std::abs(place.y - position().y - height) < opening.y;
}

void Basket::goTo(float x) {
    goal = std::clamp(x, -edge() + 0.6f, edge() - 0.6f);
    hasMoved = true;
}

void Basket::frame() {
    constexpr float pace = 0.3f;
    float x = position().x, next = mix(x, goal, pace);
    setPosition({next, position().y});
    object().setLocalTurn((x - next) * 20);
}

void Basket::showCount(int eggs) {
    constexpr int eggsEach = 3;
    for (int i = 0; i < static_cast<int>(heap.size()); i++) heap[i]->setShown(eggs > i * eggsEach);
    punchScale(this, {0.08f, -0.08f}, 0.3f);
}

void BasketWay::dragged() { game().basket->goTo(touchingFinger().position().x); }

// ---- The game

void EggCollectGame::started() {
    PetGame::started();
    help->next = [this] { return nextMove(); };
    basket->showCount(0);
    run(lay());
}

Routine EggCollectGame::lay() {
    co_await seconds(1.5f);
    while (laid < allEggs) {
        laid++;
        number(progressBar->fill, float(laid) / allEggs, 0.3f, [this](float fill) { progressBar->fill = fill; });
        auto hen = randomOf(hens);
        hen->playAnew("drop_egg");
        if (randomInt(0, 2)) play(AudioClip("cluck"), {.overlaps = true});
        copyAt(eggTemplate, hen->position() + Vec2{randomFloat(-0.5f, 0.5f), 0});
        bool isHurrying = laid > allEggs * hurryFrom;
        journey->getOn(float(laid) / allEggs);
        co_await seconds(randomFloat(1, 1.5f) * (isHurrying ? 0.5f : 1));
    }
    run(end());
}

void EggCollectGame::collect(int more) {
    points += more;
    countText->text = std::to_string(points);
    punchScale(countIcon, {0.3f, 0.3f}, 0.5f);
    play(AudioClip("pop"), {.overlaps = true});
    basket->showCount(points);
    while (static_cast<int>(chicks.size()) < points / eggsAChick && chicks.size() < meadow->children().size()) hatch();
}

/// Out of the full basket, and on to the meadow.
void EggCollectGame::hatch() {
    auto place = meadow->child(chicks.size());
    auto one = copyAt(chick, basket->position() + Vec2{0, 1}, place);
    copyAt(objectTemplate("core/effects/pop"), one->position());
    play(AudioClip("chirp"), {.overlaps = true});
    auto anim = one->get<Animator>();
    chicks.push_back(anim);
    jump(one, place->position(), 2.2f, 1, 0.8f).then([anim] { anim->play("happy"); });
}

/// The hens flutter off to both sides, and chick after chick begins to dance.
Routine EggCollectGame::end() {
    constexpr float lasts = 2.5f, pace = 0.15f;
    for (auto& hen : hens) {
        float side = hen->position().x < 0 ? -1.f : 1.f;
        hen->object().setLocalScale(hen->object().localScale() * Vec2{side, 1});
        hen->play("leave");
        move(hen, {side * (edge() + 3), hen->position().y + 1.5f}, lasts - 0.3f).ease(Ease::quadIn);
    }
    for (size_t i = 0; i < chicks.size(); i++)
        after(pace * static_cast<float>(i), [one = chicks[i]] {
            one->play("dance");
            play(AudioClip("chirp"), {.overlaps = true});
        });
    co_await seconds(lasts);
    complete(points >= 70 ? 3 : points >= 40 ? 2 : 1);
    for (int shown = 0; shown < points; shown += 5) {
        result->text = std::to_string(shown);
        co_await seconds(0.05f);
    }
    result->text = std::to_string(points);
}

HelpingHand::Move EggCollectGame::nextMove() const {
    if (completePanel->isShown()) return {};
    constexpr float margin = 1.1f;  // beyond it a runner is gone before a child has seen the hand
    if (basket->hasMoved)
        for (auto& runner : findAll<RunEgg>()) {
            if (runner->hint->isShown()) return {};
            if (std::abs(runner->position().x) < edge() - margin) return {runner, basket->heap.back()};
        }
    return {basket, hintGoal};
}

}  // namespace egg_collect
