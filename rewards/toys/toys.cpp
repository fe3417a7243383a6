#include "rewards/toys/toys.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/centred.h"
#include "engine/collider.h"
#include "world/world.h"

const std::vector<ToyKind>& AllToys::get() { return objectTemplate("rewards/toys/all_toys")->get<AllToys>()->toys; }

int AllToys::owned() {
    int presents = GameManager::instance->gameData.totalNumberOfActiveToy;
    return std::min(everyones + presents, static_cast<int>(get().size()));
}

Ref<PlayroomToy> PlayroomToy::make(int id, Vec2 place) {
    auto toy = copyAt(objectTemplate("rewards/toys/toy"), place)->get<PlayroomToy>();
    toy->id = id;
    toy->takeLooks();
    return toy;
}

void PlayroomToy::created() {
    Throwable::created();
    takeLooks();
}

void PlayroomToy::takeLooks() {
    get<Sprite>()->picture = kind().picture;
    setOwnSize(usualSize());
    floats = kind().water;
}

float PlayroomToy::usualSize() const { return scaleFor(kind().picture, kind().length); }

bool PlayroomToy::fits(const Spot&) const {
    if (!kind().swells || (!isCarried() && !isFalling())) return true;
    return std::ranges::none_of(collidersAt(middle()), [](auto& one) { return bool(one->template get<Pool>()); });
}

void PlayroomToy::swell(bool toBeLarge) {
    constexpr float soaking = 1;
    if (!kind().swells || spot() || isLarge == toBeLarge) return;
    isLarge = toBeLarge;
    growing = isLarge ? -soaking : 0;
    isHeard = isLarge && !World::instance->isQuiet();
}

void PlayroomToy::frame() {
    constexpr float seconds = 0.5f, growth = 1.5f;
    Throwable::frame();
    if (growing >= seconds) return;
    if (growing <= 0) sizeBefore = ownSize();
    growing += frameSeconds();
    if (growing <= 0) return;
    if (std::exchange(isHeard, false)) World::soundFrom("inflate", position());
    float goal = usualSize() * (isLarge ? growth : 1);
    setOwnSize(mix(sizeBefore, goal, eased(isLarge ? Ease::bounceOut : Ease::sineInOut, std::min(1.f, growing / seconds))));
}

void PlayroomToy::started() {
    constexpr float snug = 0.86f;  // pictures have some room around them
    Rect box = kind().picture.box();
    if (kind().isRound) {
        auto ball = object().add<Circle>();
        ball->radius = std::min(box.size().x, box.size().y) * snug / 2;
        ball->offset = box.middle();
        ball->bounce = 0.6f;
    } else {
        auto block = object().add<Box>();
        block->size = box.size() * snug;
        block->offset = box.middle();
        block->bounce = 0.2f;
    }
    moved();
    Throwable::started();
}
