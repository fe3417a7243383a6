#include "core/counting/counting.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"

constexpr Vec2 betweenThings{0.98f, 0.82f};
constexpr Vec2 roomForOne{0.92f, 1.15f}, roomInTwoRows{0.92f, 0.8f};

void countAloud(int number, Vec2 place) {
    for (auto& earlier : findAll<CountedNumber>())
        if (number == 1 || distance(earlier->position(), place) < 1) earlier->get<Animator>()->play("gone");
    auto badge = copyAt(objectTemplate("core/counting/counted"), place);
    shiftOrder(badge, 2 * number);  // before the last one, which may still be there
    badge->getBelow<Text>()->text = GameManager::instance->getLocalizedNumber(number);
    play(AudioClip("words/" + std::to_string(number)), {.overlaps = true});
}

Ref<Object> addToRow(Ref<Sprite> cloud, const Picture& picture, int place, int count) {
    constexpr int mostInRow = 3;
    int rows = count > mostInRow ? 2 : 1, inRow = (count + rows - 1) / rows;
    Vec2 room = rows == 1 ? roomForOne : roomInTwoRows, size = picture.box().size();
    Vec2 fromMiddle{static_cast<float>(place % inRow) - static_cast<float>(inRow - 1) / 2,
                    static_cast<float>(rows - 1) / 2 - static_cast<float>(place / inRow)};
    auto thing = createObject("Thing", cloud);
    thing->setLocalPosition(fromMiddle * betweenThings);
    auto sprite = thing->add<Sprite>();
    sprite->picture = picture;
    sprite->layer = cloud->layer;
    sprite->order = cloud->order + 1;
    thing->setLocalScale(0.2f);
    motion::scaleTo(thing, std::min(room.x / size.x, room.y / size.y), 0.3f).ease(Ease::backOut);
    return thing;
}

void NumberCloud::fill(int count, const Picture& picture) {
    for (int i = 0; i < count; i++) addToRow(get<Sprite>(), picture, i, count);
    setTappable(true);
}

void NumberCloud::clear() {
    for (auto& thing : things()) thing->destroy();
}

void NumberCloud::setTappable(bool on) {
    calmAgain.stop();  // it may have become the right one since it shook
    get<Collider>()->setOn(on);
}

void NumberCloud::pressed() {
    playClick();
    setTappable(false);
    if (isRight()) {
        copyAt(objectTemplate("core/effects/success"), position());
        return chosen();
    }
    if (count() > 0) {  // an empty one only wobbles
        playWrong();
        refused();
    }
    punch(this, {0.5f, 0}, 0.25f);  // it may be on its way down
    calmAgain = after(0.25f, [this] { setTappable(true); });
}
