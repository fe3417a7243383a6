#include "core/game_frame/mini_game_manager.h"

#include <limits>

#include "core/ads/ad_manager.h"
#include "core/drag/belonging.h"
#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/game_frame/closing_circle.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/unasked_help.h"
#include "core/next_game/game_list.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/log.h"
#include "engine/touch.h"

void MiniGameManager::beginGame() {
    if (music) SoundManager::instance->playMusic(music, true);
    AdManager::instance->showBanner();
    findPlaceInCategory();
    if (!help && hand) {
        help = object().add<HelpingHand>();
        help->way = hand;
        help->takeTime();
    }
    if (!help) return;
    // Where there is no end, the child plays as it likes.
    if (endCircle && !help->get<UnaskedHelp>()) help->object().add<UnaskedHelp>();
    Drag::onAccepted.listen(this, [this](Ref<Object>) { hideHint(); });
    help->next = [this] { return isEnding || GameManager::instance->worldLock ? HelpingHand::Move{} : nextMove(); };
}

/// A game that was not opened from its category is followed by the others there all the same, or by itself if it has none. One
/// without an end leaves the category as it is.
void MiniGameManager::findPlaceInCategory() {
    auto& names = GameManager::instance->categoryGames;
    const std::string& own = object().scene().name;
    if (endCircle && std::ranges::find(names, own) == names.end()) {
        auto category = categoryOf(own);
        names = category ? category->allGames : std::vector{own};
        if (category) GameManager::instance->selectedSubmenuName = category->submenuPrefabPath;
    }
    auto last = std::find(names.rbegin(), names.rend(), own);
    if (last != names.rend()) GameManager::instance->currentSceneIndex = static_cast<int>(names.rend() - last) - 1;
}

void MiniGameManager::showHint(Ref<Object> thing, Ref<Object> target) {
    if (isTutorialComplete || !hand) return;
    hand->showWay(thing, target);
    isTutorialComplete = true;
}

void MiniGameManager::showNextMove() {
    if (auto [thing, goal] = nextMove(); thing) showHint(thing, goal);
}

namespace {
constexpr float cheering = 1.2f;

bool canBeCarried(const Ref<Object>& thing) {
    if (!thing || !takesPart(*thing)) return false;
    auto collider = thing->get<Collider>();
    auto item = thing->get<Drag>();
    if (!collider || !collider->isWorking() || (item && (item->isDropped || item->isMoving))) return false;
    Vec2 middle = collider->bounds().middle();
    return mainCamera()->view().holds(middle) && touchableAt(middle) == thing;
}
}  // namespace

HelpingHand::Move MiniGameManager::nextMove() {
    auto things = findAll<ThingWithPlace>(true);
    for (auto& item : things)
        if (auto place = item->isInPlay() ? item->ownPlace() : nullptr) return {item, place};
    if (!things.empty()) return {};  // what is left belongs nowhere
    if (!hand) return {};
    if (hand->thing != hand->goal && hand->goal && takesPart(*hand->goal) && canBeCarried(hand->thing))
        return {hand->thing, hand->goal};
    constexpr int nowAndThen = 30;  // frames
    if (frameCount() % nowAndThen == 0 && !canBeCarried(offered)) {
        offered = nullptr;
        for (auto& item : findAll<Drag>())
            if (canBeCarried(item)) offered = item;
    }
    return {offered, offered};
}

void MiniGameManager::hideHint() {
    if (hand) hand->hide();
}

bool MiniGameManager::countDrop(int perRound) {
    hideHint();
    if (++dropCount < perRound) return false;
    dropCount = 0;
    roundCount++;
    return true;
}

Routine MiniGameManager::popIn(std::vector<Ref<Object>> things, AudioClip pop, float interval) {
    for (auto& thing : things) {
        thing->show();
        Vec2 size = thing->localScale();
        thing->setLocalScale(size * 0.6f);
        scaleTo(thing, size, 0.25f).ease(Ease::backOut);
        play(pop);
        co_await seconds(interval);
    }
}

Routine MiniGameManager::throughCircle(Ref<Object> from, Ref<Object> to) {
    auto circle = endCircle->get<ClosingCircle>();
    co_await circle->close(0.8f);
    from->hide();
    to->show();
    co_await circle->open(0.8f);
}

void MiniGameManager::gameOver(Waiting ending) {
    if (std::exchange(isEnding, true)) return;
    if (!endCircle) return logMistake(object().path() + " has no endCircle, with which a game ends");
    celebrate();
    run(closeCircle(ending));
}

Routine MiniGameManager::closeCircle(Waiting ending) {
    constexpr float joy = 2, closing = 2;  // all see what the child has done, at least so long
    double enough = gameSeconds() + joy;
    co_await ending;
    co_await until([enough] { return gameSeconds() >= enough; });
    SoundManager::instance->playEndSound();
    endCircle->get<ClosingCircle>()->close(closing).then([] { GameManager::instance->openAtOnce("MiniGame"); });
}

void MiniGameManager::gameOver(std::vector<Ref<Object>> leaving, Routine way) {
    if (isEnding) return;
    gameOver();
    for (auto& one : leaving)
        for (auto& figure : one->allBelow<Figure>())
            if (auto animator = figure->get<Animator>(); animator && !figure->get<Onlooker>())
                animator->play(animator->state().starts_with("drive") ? "drive_happy" : "happy");
    run(letGo(leaving.back(), std::move(way)));
}

Routine MiniGameManager::letGo(Ref<Object> last, Routine way) {
    co_await seconds(cheering);
    auto circle = endCircle->get<ClosingCircle>();
    circle->closeOn(last);
    auto going = run(std::move(way));
    // Who has stood at an edge of the view waits there for the others, or crosses all of it.
    float away = std::numeric_limits<float>::max();
    auto isOut = [&] {
        if (!last) return true;
        float before = std::exchange(away, distance(last->position(), mainCamera()->view().middle()));
        return away > before + 0.001f && !circle->hasRoomFor(*last);
    };
    co_await until(isOut);
    if (!last) co_return;
    going.stop();
    motion::stopAll(last);
    for (auto& figure : last->allBelow<Figure>())
        if (auto animator = figure->get<Animator>(); animator && (animator->state() == "walk" || animator->state() == "run"))
            animator->play("wave");
}

Routine MiniGameManager::walkOff(std::vector<Ref<Object>> who, float way) {
    constexpr float pace = 4.5f, between = 0.25f;
    for (auto& one : who) {
        auto figure = one->getBelow<Figure>();
        Vec2 size = figure->object().localScale();
        figure->object().setLocalScale(Vec2{std::copysign(size.x, way), size.y});
        figure->get<Animator>()->play("walk");
        moveBy(one, {way, 0}, std::abs(way) / pace).ease(Ease::linear);
        co_await seconds(between);
    }
}

void MiniGameManager::celebrate() {
    cheerAll();
    after(cheering, [] { JoinsIn::goOn(); });
    Rect view = mainCamera()->view();
    auto confetti = copyAt(objectTemplate("core/effects/confetti"), Vec2{view.middle().x, view.max.y + 0.4f});
    moveToLayer(confetti, Layer("UIDown"));
    if (!guest) return;
    Vec2 place = guest->position();
    guest->setPosition(place - Vec2{0, 7});
    guest->show();
    move(guest, place, 0.5f).ease(Ease::backOut);
}
