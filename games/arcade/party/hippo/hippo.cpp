#include "games/arcade/party/hippo/hippo.h"

#include "core/sound_manager/sound_manager.h"

namespace hippo {

// ---- A hippo

void SnappingHippo::started() {
    hippoAnimator = get<Animator>();
    playerCollider = get<Collider>();
}

void SnappingHippo::pressed() {
    auto& game = *HippoParty::instance;
    if (game.isAIOn && hippoId == 1) return game.refuse();
    if (!game.isWon) onHippoTouch();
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
        ::play(HippoParty::instance->uhOhSound, {.overlaps = true});
        play("hippo_disgusted");
    }
}

void SnappingHippo::play(const std::string& state) {
    hippoAnimator->play(state);
    after(hippoAnimator->length(), &SnappingHippo::colliderOn);
}

Routine SnappingHippo::animationDelay(Ref<RopeItem> item) {
    auto& game = *HippoParty::instance;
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
    co_await seconds(1);
    ::play(item->foodSound, {.overlaps = true});
    item->destroy();
}

// ---- Things on the rope

void RopeItem::glideTo(float x) {
    move(this, {x, position().y}, 8).ease(Ease::linear).then([this] { destroy(); });
}

void RopeItem::letGo() {
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    object().child("Hook")->hide();
}

void RopeItem::pressed() {
    auto& game = *HippoParty::instance;
    if (stopTouch) return game.refuse();
    if (game.isWon) return;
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

void HippoParty::beginPlay() {
    if (isAIOn) aiSensor->show();
    for (int side : {0, 1}) {
        scaleTo(water.at(side), {1, 1.06f}, 1).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
        itemDelays[side] = run(itemDelay(side));
    }
}

Routine HippoParty::itemDelay(int side) {
    co_await seconds(side == 0 ? 1 : 1.2f);
    std::vector<Ref<Object>> items;
    while (true) {
        if (items.empty()) {
            items = itemTemplates;
            shuffle(items);
        }
        Rect field = partyField(side);
        constexpr float hidden = 0.4f;  // behind a trunk, or beside the view
        auto item = copyAt(items.back(), {field.max.x + (side == 1 ? hidden : 0), ropeHeight})->get<RopeItem>();
        items.pop_back();
        item->itemIndex = side;
        item->stopTouch = isComputer(side);
        item->glideTo(field.min.x - (side == 0 ? hidden : 0));
        hippoPlayers.at(side)->get<Figure>()->lookAt(item);
        co_await seconds(2);
    }
}

/// The hippo, while food hangs above it.
std::vector<Ref<Object>> HippoParty::toTouch() const {
    for (auto& item : findAll<RopeItem>())
        if (item->itemIndex == 0 && item->isFood && item->isOnRope() && hippoPlayers[0]->isBelow(*item)) return {hippoPlayers[0]};
    return {};
}

void HippoParty::endPlay() {
    for (auto& one : itemDelays) one.stop();
    aiSensor->hide();
}

}  // namespace hippo
