#include "games/learning/number_farming/crops.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace number_farming {

namespace {
constexpr float ground = -3.9f;
constexpr float onPlant = 0.8f, inHeap = 0.4f;
constexpr int inAir = 450, heaped = 15;  // places in the draw list
}  // namespace

// ---- A crop

void Crop::created() {
    Drag::created();
    setCollider(false);
}

void Crop::started() {
    object().setLocalScale(0.05f);
    scaleTo(this, onPlant, 0.5f).ease(Ease::backOut).then([this] { setCollider(true); });
}

void Crop::pressed() {
    Drag::pressed();
    play(AudioClip("boing-small"));
}

void Crop::released() {
    auto plant = object().parent() ? object().parent()->get<GrowingPlace>() : nullptr;
    bool isShakenOff = plant && isDragged && isOnlyTapped();
    if (isLetGo() || isShakenOff) {
        if (plant) object().setParent(nullptr);
        auto accepts = [&](auto& one) { return one.takes(*this); };
        if (auto load = isShakenOff ? nullptr : firstUnder<Load>(accepts, {1.2f, 1.2f})) {
            accept();
            load->add(this);
        } else if (plant) {
            if (!isShakenOff) {
                playWrong();
                onRefused(this);
            }
            fall();
        }
        if (plant) plant->grow();
    }
    Drag::released();
}

/// Down to the ground, where it bounces and rolls a little; a mouse's supper.
void Crop::fall() {
    letTakeNoMore();
    Vec2 from = position();
    Vec2 to{from.x + 0.5f * (randomInt(0, 2) ? 1.f : -1.f), std::min(from.y, ground)};
    number(0, 1, 0.9f, [this, from, to](float share) {
        setPosition({mix(from.x, to.x, share), mix(from.y, to.y, eased(Ease::bounceOut, share))});
    }).ease(Ease::linear);
    turnBy(this, (from.x - to.x) * 120, 0.9f);
    scaleTo(this, 0, 0.3f).after(1.6f).then([this] {
        copyAt(objectTemplate("core/effects/puff"), position())->setLocalScale(0.6f);
        destroy();
    });
}

void Crop::comeOut(Vec2 place) {
    letTakeAgain();
    get<Sprite>()->order = inAir;
    homePlace = place;
    scaleTo(this, onPlant, 0.25f);
    move(this, place, 0.25f).then([this] { setCollider(true); });
}

// ---- Where it grows

void GrowingPlace::grow(std::vector<Ref<Object>> these) {
    kinds = std::move(these);
    grow();
}

void GrowingPlace::grow() { copyAt(randomOf(kinds), position(), this)->get<Sprite>()->order = order; }

// ---- Where it is put

/// Each row has one less than the row below, but never fewer than three.
Vec2 Load::slot(int number) const {
    constexpr Vec2 apart{0.52f, 0.42f};
    int row = 0, inRow = perRow;
    while (number >= inRow) {
        number -= inRow;
        row++;
        inRow = std::max(std::min(3, perRow), perRow - row);
    }
    return {(number - (inRow - 1) / 2.f) * apart.x, row * apart.y};
}

void Load::add(Ref<Crop> crop) {
    int number = static_cast<int>(fruits.size());
    Vec2 place = heap->world()(slot(std::min(number, most - 1)));
    fruits.push_back(crop);
    dropComplete();
    crop->object().setParent(heap);
    auto sprite = crop->get<Sprite>();
    sprite->order = inAir;
    int order = heaped - static_cast<int>(place.y - heap->position().y);
    after(0.4f, [sprite, order] { sprite->order = order; });
    scaleTo(crop, number < most ? inHeap : 0, 0.8f);
    turnTo(crop, randomFloat(-20, 20), 0.8f);
    jump(crop, place, 2, 1, 0.8f).ease(Ease::linear).then([this] { punchScale(heap, {0.05f, -0.08f}, 0.3f); });
}

/// The others slip down to fill its place.
bool Load::handOut() {
    if (left() == 0) return false;
    fruits.at(out++)->comeOut(popUp->position());
    for (int i = 0; i < left(); i++) moveLocal(fruits[out + i], slot(i), 0.3f).ease(Ease::quadIn);
    return true;
}

void Load::say(int number) {
    auto board = sign->object().parent();
    board->show();
    sign->text = GameManager::instance->getLocalizedNumber(number);
    punchScale(board, {0.3f, 0.3f}, 0.4f);
}

void Load::hideSign() { sign->object().parent()->hide(); }

}  // namespace number_farming
