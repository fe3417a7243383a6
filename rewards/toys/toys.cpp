#include "rewards/toys/toys.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/centred.h"
#include "engine/collider.h"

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
    setOwnSize(scaleFor(kind().picture, kind().length));
    floats = kind().water;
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
