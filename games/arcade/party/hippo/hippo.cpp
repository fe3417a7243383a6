#include "games/arcade/party/hippo/hippo.h"

#include "core/sound_manager/sound_manager.h"

namespace hippo {

// ---- A hippo

void SnappingHippo::started() {
    hippoAnimator = get<Animator>();
    playerCollider = get<Collider>();
}

void SnappingHippo::pressed() {
    auto& game = *HippoGameManagerTwoPlayer::instance;
    if (game.isAIOn && hippoId == 1) return game.refuse();
    if (!game.isWinPopUpOn) onHippoTouch();
}

/// Its eyes stay where they were.
void SnappingHippo::setSize(float size) {
    constexpr Vec2 head{0.6f, 2.5f};
    float before = object().localScale().y;
    object().setLocalPosition(object().localPosition() + head * (before - size));
    object().setLocalScale(size);
}

void SnappingHippo::grow(float share) {
    constexpr float slim = 1.5f, round = 1.9f;
    number(object().localScale().y, slim + (round - slim) * share, 0.3f, [this](float size) {
        setSize(size);
    }).ease(Ease::backOut);
}

Routine SnappingHippo::flop() {
    Vec2 place = object().localPosition();
    hippoAnimator->play("hippo_food");
    co_await moveLocal(this, place + Vec2{0, 1.6f}, 0.35f).ease(Ease::quadOut);
    co_await moveLocal(this, place, 0.25f).ease(Ease::quadIn);
}

float SnappingHippo::awayFrom(const RopeItem& item) const {
    return std::abs(item.position().x - playerCollider->bounds().middle().x);
}

Ref<RopeItem> SnappingHippo::itemAbove() const {
    Ref<RopeItem> nearest;
    for (auto& item : findAll<RopeItem>())
        if (item->itemIndex == hippoId && item->isOnRope() && isBelow(*item) &&
            (!nearest || awayFrom(*item) < awayFrom(*nearest)))
            nearest = item;
    return nearest;
}

void SnappingHippo::onHippoTouch() {
    if (!playerCollider->isOn()) return;
    playerCollider->setOn(false);
    if (auto item = itemAbove()) {
        run(animationDelay(item));
    } else {
        ::play(HippoGameManagerTwoPlayer::instance->uhOhSound, {.overlaps = true});
        play("hippo_disgusted");
    }
}

void SnappingHippo::play(const std::string& state) {
    hippoAnimator->play(state);
    after(hippoAnimator->length(), &SnappingHippo::colliderOn);
}

Routine SnappingHippo::animationDelay(Ref<RopeItem> item) {
    auto& game = *HippoGameManagerTwoPlayer::instance;
    ::play(game.allFoodSound, {.overlaps = true});
    hippoAnimator->play("hippo_open");
    item->letGo();
    move(item, get<Figure>()->point("mouth"), 0.2f);
    scaleTo(item, 0.2f, 0.2f).ease(Ease::quadIn);
    co_await seconds(0.2f);
    item->object().setLocalScale(0);
    play(item->animationName);
    ::play(game.hippoChewSound, {.overlaps = true});
    co_await seconds(1.5f);
    if (item->isFood) {
        game.progressBarFill(hippoId);
        ::play(game.afterChewSound, {.overlaps = true});
    }
    co_await seconds(0.3f);
    ::play(item->foodSound, {.overlaps = true});
    item->destroy();
}

// ---- Things on the rope

constexpr float hidden = 0.4f;  ///< so far behind a trunk, or beside the view, they come and go

void RopeItem::glideTo(float x, float speed) {
    move(this, {x, position().y}, std::abs(x - position().x) / speed).ease(Ease::linear).then([this] { destroy(); });
}

void RopeItem::letGo() {
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    object().child("Hook")->hide();
}

void RopeItem::pressed() {
    auto& game = *HippoGameManagerTwoPlayer::instance;
    if (stopTouch) return game.refuse();
    if (game.isWinPopUpOn) return;
    auto& hippo = game.hippoPlayers.at(itemIndex);
    hippo->isBelow(*this) ? hippo->onHippoTouch() : foodMove();
}

/// Flicked away into the water.
void RopeItem::foodMove() {
    letGo();
    float aside = randomInt(0, 2) ? -1.f : 1.f;
    Vec2 fall{position().x + aside * 1.4f, -3.4f};
    turnBy(this, aside * -540, 1.1f).ease(Ease::linear);
    jump(this, fall, 1.6f, 1, 1.1f).ease(Ease::linear).then([this] {
        copyAt(objectTemplate("core/effects/splash"), position());
        play(AudioClip("splash"), {.overlaps = true});
        destroy();
    });
}

// ---- The computer

Routine HippoGameAi::aiFunctionality() {
    auto sensor = get<Collider>();
    sensor->setOn(false);
    co_await seconds(1);
    for (bool isAwake = true;; isAwake = !isAwake) {
        sensor->setOn(isAwake);
        co_await seconds(tapSpeed);
    }
}

void HippoGameAi::contactBegan(Collider& other) {
    if (other.get<RopeItem>()) computer->onHippoTouch();
}

// ---- The game

void HippoGameManagerTwoPlayer::beginPlay() {
    if (isAIOn) aiSensor->show();
    for (int side : {0, 1}) {
        scaleTo(water.at(side), {1, 1.06f}, 1).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
        itemDelays[side] = run(itemDelay(side));
    }
}

Routine HippoGameManagerTwoPlayer::itemDelay(int side) {
    co_await seconds(side == 0 ? 1 : 1.2f);
    std::vector<Ref<Object>> items;
    bool isFirst = true;
    while (true) {
        if (items.empty()) {
            items = itemPrefab;
            shuffle(items);
        }
        float edge = partyField(side).max.x + (side == 1 ? hidden : 0), near = hippoPlayers.at(side)->position().x + 3;
        hang(side, items.back(), std::exchange(isFirst, false) ? std::min(near, edge) : edge);
        items.pop_back();
        co_await seconds(2);
    }
}

void HippoGameManagerTwoPlayer::hang(int side, Ref<Object> kind, float x) {
    constexpr float slowest = 1.25f;  // else they would touch each other on a narrow screen
    Rect field = partyField(side);
    auto item = copyAt(kind, {x, ropeHeight})->get<RopeItem>();
    item->itemIndex = side;
    item->stopTouch = isComputer(side);
    item->glideTo(field.min.x - (side == 0 ? hidden : 0), std::max(field.size().x / 8, slowest));
    hippoPlayers.at(side)->get<Figure>()->lookAt(item);
}

void HippoGameManagerTwoPlayer::scored(int side) {
    hippoPlayers.at(side)->grow(fillBarIncreaseValue.at(side) / static_cast<float>(maxCount));
}

/// The hippo, while food hangs above it.
std::vector<Ref<Object>> HippoGameManagerTwoPlayer::toTouch() const {
    for (auto& item : findAll<RopeItem>())
        if (item->itemIndex == 0 && item->isFood && item->isOnRope() && hippoPlayers[0]->isBelow(*item)) return {hippoPlayers[0]};
    return {};
}

void HippoGameManagerTwoPlayer::endPlay() {
    for (auto& one : itemDelays) one.stop();
    aiSensor->hide();
    run(wave(fillBarIncreaseValue[1] > fillBarIncreaseValue[0]));
}

/// The fat one jumps for joy, and everybody gets wet.
Routine HippoGameManagerTwoPlayer::wave(int winner) {
    auto& hippo = hippoPlayers.at(winner);
    co_await seconds(0.3f);  // until it has grown
    co_await run(hippo->flop());
    play(AudioClip("splash"), {.overlaps = true});
    Vec2 middle = hippo->playerCollider->bounds().middle();
    for (float aside : {-2.2f, 0.f, 2.2f})
        copyAt(objectTemplate("core/effects/splash"), {middle.x + aside, -2.6f})->setLocalScale(1.8f);
    for (int side : {0, 1}) {
        punchScale(water.at(side), {0, 0.35f}, 1);
        jump(playerFriends.at(side), playerFriends[side]->position(), 0.9f, 1, 0.6f);
        playerFriends[side]->get<Animator>()->play("hit");
    }
}

}  // namespace hippo
