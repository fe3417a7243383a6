/*
 * Sends things along a rope above each hippo and scores the food that is swallowed. A touch on a
 * hippo or on a thing above it, or a contact with the computer's sensor, leads to a snap. The snap
 * switches the hippo's collider off, and other code here reads that collider as the sign of a free
 * mouth. A thing lets go of the rope before it moves elsewhere, because its glide ends by
 * destroying it.
 */
#include "games/arcade/party/hippo/hippo.h"

#include "core/sound_manager/sound_manager.h"

namespace hippo {

// ---- A hippo

void SnappingHippo::started() {
    animator = get<Animator>();
    collider = get<Collider>();
}

void SnappingHippo::pressed() {
    auto& game = *HippoParty::instance;
    if (game.isComputer(side)) return game.refuse();
    // Goes straight to the animator instead of through play, as the collider is still on and no
    // waking is needed.
    if (!game.hasBegun()) return animator->playAnew("happy");  // who tries what the lesson shows does nothing wrong
    if (!game.isWon) snap();
}

float SnappingHippo::awayFrom(const RopeItem& item) const { return std::abs(item.position().x - collider->bounds().middle().x); }

bool SnappingHippo::isBelow(const RopeItem& item) const {
    constexpr float reach = 1.1f;  // to either side
    return awayFrom(item) < reach;
}

// Picks the nearest thing by horizontal distance, food or not, so a snap may earn nothing. On a
// tie the first one found stays, and the result is null when nothing hangs within reach.
Ref<RopeItem> SnappingHippo::itemAbove() const {
    Ref<RopeItem> nearest;
    for (auto& item : findAll<RopeItem>())
        if (item->side == side && item->isOnRope() && isBelow(*item) && (!nearest || awayFrom(*item) < awayFrom(*nearest)))
            nearest = item;
    return nearest;
}

// Without a wanted thing the hippo looks for one itself, and if there is none it only plays its
// disgust. Either way the collider goes off first, which keeps the computer from snapping again
// meanwhile.
void SnappingHippo::snap(Ref<RopeItem> wanted) {
    collider->setOn(false);
    if (auto item = wanted ? wanted : itemAbove()) {
        run(swallow(item));
    } else {
        ::play(HippoParty::instance->uhOhSound, {.overlaps = true});
        play("hippo_disgusted");
    }
}

void SnappingHippo::play(const std::string& state) {
    animator->play(state);
    after(animator->length(), &SnappingHippo::wake);
}

Routine SnappingHippo::swallow(Ref<RopeItem> item) {
    Ref<HippoParty> game = HippoParty::instance;
    ::play(game->snapSound, {.overlaps = true});
    animator->play("hippo_open");
    item->letGo();
    shiftOrder(item, 15);  // into the mouth, not behind the head
    move(item, get<Figure>()->point("mouth"), 0.2f);
    scaleTo(item, 0.2f, 0.2f).ease(Ease::quadIn);
    co_await seconds(0.2f);
    // Made invisible but not yet destroyed, because its reaction, its kind and its sound are still
    // needed below.
    item->object().setLocalScale(0);
    // This also sets the time of waking, by the length of the animation and not by the waits that
    // follow. The point comes 1.5 seconds after this, the thing's own sound another second later.
    play(item->reaction);
    ::play(game->chewSound, {.overlaps = true});
    co_await seconds(1.5f);
    if (item->isFood) {
        game->addPoint(side);
        ::play(game->eatenSound, {.overlaps = true});
    }
    co_await seconds(1);
    ::play(item->foodSound, {.overlaps = true});
    item->destroy();
}

// ---- Things on the rope

void RopeItem::glideTo(float x) {
    // In a field 8 wide a thing moves one unit a second. With a new one every 2 seconds they hang
    // 2 apart, so two can briefly be within a hippo's reach, which spans 2.2.
    constexpr float way = 8, growing = 0.6f;  // seconds
    move(this, {x, position().y}, way).ease(Ease::linear).then([this] { destroy(); });
    object().setLocalScale(0);
    scaleTo(this, 1, growing);
    // Starts after 7.4 seconds, so that the shrinking and the glide end together.
    scaleTo(this, 0, growing).after(way - growing).ease(Ease::quadIn);
}

void RopeItem::letGo() {
    // Ends the glide and the shrinking, which would otherwise pull against the next motion.
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    object().child("Hook")->hide();
}

void RopeItem::pressed() {
    auto& game = *HippoParty::instance;
    if (game.isWon || game.isComputer(side)) return;
    auto& hippo = game.hippos.at(side);
    // Above the hippo, the touched thing itself is handed over, even if another hangs nearer to
    // the middle.
    hippo->isBelow(*this) ? hippo->snap(this) : flickAway();
}

/// Flicked away into the water.
void RopeItem::flickAway() {
    letGo();
    float aside = randomInt(0, 2) ? -1.f : 1.f;
    Vec2 fall{position().x + aside * 1.4f, -3.4f};
    // With aside 1 it falls 1.4 to the right while turning by -540, and both take the same 1.1
    // seconds.
    turnBy(this, aside * -540, 1.1f).ease(Ease::linear);
    jump(this, fall, 1.6f, 1, 1.1f).ease(Ease::linear).then([this] {
        auto splash = copyAt(objectTemplate("core/effects/splash"), position());
        moveToLayer(splash, Layer());
        shiftOrder(splash, 45);  // between the water and who swims before it
        play(AudioClip("splash"), {.overlaps = true});
        destroy();
    });
}

// ---- The computer

void ComputerHippo::contactBegan(Collider& other) {
    if (other.get<RopeItem>() && hippo->collider->isOn()) hippo->snap();  // it never takes two at once
}

// ---- The game

void HippoParty::beginPlay() {
    if (isAgainstComputer) sensor->show();
    for (int side : {0, 1}) {
        scaleTo(water.at(side), {1, 1.06f}, 1).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
        // Kept so that endPlay can stop it, as the routine loops without an end of its own.
        sending[side] = run(sendItems(side));
    }
}

Routine HippoParty::sendItems(int side) {
    // The 0.2 seconds between the sides keep them from sending at the same moment.
    co_await seconds(side == 0 ? 1 : 1.2f);
    std::vector<Ref<Object>> coming;
    while (true) {
        // Each item comes once before they are shuffled anew: five items last ten seconds. There
        // must be at least one, or back() below would read from an empty list.
        if (coming.empty()) {
            coming = items;
            shuffle(coming);
        }
        Rect field = partyField(side);
        constexpr float ropeHeight = 1.35f;
        auto item = copyAt(coming.back(), {field.max.x, ropeHeight})->get<RopeItem>();
        coming.pop_back();
        item->side = side;
        item->glideTo(field.min.x);
        hippos.at(side)->get<Figure>()->lookAt(item);
        co_await seconds(2);
    }
}

/// The hippo, while food hangs above it and its mouth is empty.
std::vector<Ref<Object>> HippoParty::toTouch(int side) const {
    auto& hippo = hippos.at(side);
    if (!hippo->collider->isOn()) return {};
    for (auto& item : findAll<RopeItem>())
        if (item->side == side && item->isFood && item->isOnRope() && hippo->isBelow(*item)) return {hippo};
    return {};
}

void HippoParty::endPlay() {
    // Only the sending stops here; things already on the rope glide on to its end.
    for (auto& one : sending) one.stop();
    sensor->hide();
}

}  // namespace hippo
