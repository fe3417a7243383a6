#include "games/vehicles/car_line/car_line.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/settings.h"

namespace car_line {

namespace {
constexpr char savedLevel[] = "save_level_NO";
constexpr float stretch = 21;  ///< from one view to the next

void stars(Vec2 place, float size) { copyAt(GameManager::instance->particleEffect, place)->setLocalScale(size); }
Ref<CarLineCarController> carOf(Collider& collider) { return collider.object().getAbove<CarLineCarController>(); }
}  // namespace

// ---- On the way

void CarlineObstacle::contactBegan(Collider& other) {
    if (!carOf(other) || !object().isShown()) return;
    auto& game = *SceneMangerCarLineGame::instance;
    if (!isFlag) return game.collect(this);
    if (!std::exchange(isReached, true)) game.reachFlag(this);
}

void WaterCollision::contactBegan(Collider& other) {
    auto car = carOf(other);
    if (!car || !get<Collider>()->isOn()) return;
    get<Collider>()->setOn(false);
    play(water_sound);
    copyAt(p, {car->position().x, get<Collider>()->bounds().max.y});
    car->sink();
}

// ---- Handing out

void CarlineDragObj::pressed() {
    Drag::pressed();
    motion::stopAll(this);
    object().setLocalScale(1.2f);
}

void CarlineDragObj::released() {
    bool isOffered = isLetGo();
    GameManager::instance->isDragged = false;
    if (!std::exchange(isDragged, false)) return;
    auto guest = isOffered ? firstUnder<CarlineDropObj>([](auto& one) { return !one.is_drop; }) : nullptr;
    if (!guest) return glideHome();
    accept();
    guest->MatchComplete();
    destroy();
}

void CarlineDragObj::arrivedHome() {
    Drag::arrivedHome();
    ScaleUpDown();
}

void CarlineDragObj::ScaleUpDown() { scaleTo(this, 1, 0.4f).loops(0, Loop::backAndForth); }

void CarlineDropObj::MatchComplete() {
    is_drop = true;
    thought_Bubble->hide();
    present->show();
    get<Animator>()->play(randomOf(anim_name));
    play(objsound, {.overlaps = true, .delay = sound_Delay});
}

// ---- The game

void SceneMangerCarLineGame::started() {
    beginGame();
    comeNearer();
    shuffle(all_car);
    Set_carAndObstacel_LevelWise();
    run(play());
}

/// A long screen has room for all of it in a larger size.
void SceneMangerCarLineGame::comeNearer() {
    constexpr float isLong = 1.7f;
    if (screenWidth() < isLong * screenHeight) return;
    mainCamera()->size = 4.3f;
    mainCamera()->setPosition({0, -0.3f});
}

void SceneMangerCarLineGame::Set_carAndObstacel_LevelWise() {
    level_Count = settings.get(savedLevel, 0) % static_cast<int>(all_level.size());
    auto level = copy(all_level.at(level_Count));
    for (size_t i = 0; i < 3; i++) {
        auto car = copyAt(all_car.at(i), level->car_Position.at(i)->position())->get<CarLineCarController>();
        cars.push_back(car);
        flags.push_back(copyAt(flag, level->flag_Position.at(i)->position()));
        for (Object* place : level->allCollectablePos.at(i)->children())
            collecteable_obj.push_back(copyAt(car->collectable, place->position()));
        for (size_t k = 0; k < 3; k++)
            guests.push_back(copyAt(car->dropObj.at(k), level->allDropPos.at(i)->child(k)->position())->get<CarlineDropObj>());
    }
}

Routine SceneMangerCarLineGame::play() {
    while (true) {
        carController = cars.at(car_count);
        isAtFlag = false;
        letDraw(true);
        if (car_count == 0) showHowToDraw();  // otherwise only when the child does not begin
        co_await until([this] { return isAtFlag; });
        co_await CompletefirstStep();
        while (Obj_Count > 0) co_await CollectObjSpwan();
        if (++car_count == 3) break;
        co_await seconds(1.5f);
        co_await moveCamera();
    }
    settings.set(savedLevel, (level_Count + 1) % static_cast<int>(all_level.size()));
    co_await seconds(1);
    GameOver();
}

/// From the nose of the car to the flag.
void SceneMangerCarLineGame::showHowToDraw() {
    tutorial_hand1->startPos = carController->position() + Vec2{1.9f, 0.5f};
    tutorial_hand1->endPos = flags.at(car_count)->position() + Vec2{-1.2f, 0.5f};
    tutorial_hand1->show();
}

void SceneMangerCarLineGame::letDraw(bool canDraw) {
    constexpr float patience = 5;
    stop_LineDraw = !canDraw;
    play_btn->setShown(canDraw);
    hint.stop();
    if (!canDraw) return;
    reset_btn->show();
    play_anim->play("resting");
    hint = after(patience, &SceneMangerCarLineGame::showHowToDraw);
}

void SceneMangerCarLineGame::roadBegun() {
    hint.stop();
    tutorial_hand1->hide();
    play_anim->play("playBtn");
}

void SceneMangerCarLineGame::On_Play_Btn_Click() {
    if (stop_LineDraw) return;
    tutorial_hand1->hide();
    line_draw_parent->finish();
    letDraw(false);
    carController->OnFrontPointerDown();
    attempt = after(6, &SceneMangerCarLineGame::Reset_Game);
}

void SceneMangerCarLineGame::Reset_Game() {
    if (isAtFlag) return;
    attempt.stop();
    line_draw_parent->EndDraw();
    ::play(game_Reset_Sound, {.overlaps = true});
    for (auto& thing : collecteable_obj) thing->show();
    for (auto& water : findAll<WaterCollision>()) water->get<Collider>()->setOn(true);
    Obj_Count = 0;
    removeRoads();
    carController->Reset_Car_pos();
    letDraw(true);
}

void SceneMangerCarLineGame::removeRoads() {
    for (Object* road : line_draw_parent->object().children()) road->destroy();
}

void SceneMangerCarLineGame::collect(Ref<Object> thing) {
    ::play(collectable_sound, {.overlaps = true});
    stars(thing->position(), 0.5f);
    thing->hide();
    Obj_Count++;
}

void SceneMangerCarLineGame::reachFlag(Ref<Object> reached) {
    isAtFlag = true;
    attempt.stop();
    reset_btn->hide();
    ::play(flag_sound, {.overlaps = true});
    stars(reached->position() + Vec2{0, 3}, 1);
    carController->Stop();
    carController->driver->play("drive_happy");
}

/// On to those who wait.
Routine SceneMangerCarLineGame::CompletefirstStep() {
    co_await seconds(0.8f);
    carController->carsound->stop();
    co_await moveCamera();
    removeRoads();
    auto car = carController;
    car->park();
    car->object().setLocalScale(car->object().localScale() + Vec2{0.15f, 0.15f});
    car->object().setPosition({mainCamera()->position().x - 13.2f, car->position().y});
    co_await seconds(0.5f);
    SoundManager::instance->PlaySFX(car->carsound);
    co_await moveBy(car, {9, 0}, 1.2f).ease(Ease::sineOut);
    car->carsound->stop();
    co_await seconds(0.5f);
}

/// One thing comes out of the car, and the next one when it has been handed out.
Routine SceneMangerCarLineGame::CollectObjSpwan() {
    Obj_Count--;
    Vec2 place = carController->position() + Vec2{0, 1.5f};
    auto thing = copyAt(carController->collect_Obj, place)->get<CarlineDragObj>();
    thing->object().setLocalScale(0);
    ::play(move_sound, {.overlaps = true});
    scaleTo(thing, 1.2f, 0.4f);
    co_await move(thing, place + Vec2{0, 2.5f}, 0.4f);
    thing->defaultPosition = thing->position();
    thing->get<Collider>()->setOn(true);
    thing->ScaleUpDown();
    delivered = thing;
    co_await until([&thing] { return !thing; });
    co_await seconds(0.6f);
}

/// How a road is drawn, another hand shows.
HelpingHand::Move SceneMangerCarLineGame::nextMove() {
    if (!stop_LineDraw && !line_draw_parent->object().children().empty()) return {play_btn};
    if (!delivered) return {};
    for (int i = 0; i < 3; i++)
        if (auto guest = guests.at(car_count * 3 + i); !guest->is_drop) return {delivered, guest};
    return {};
}

Routine SceneMangerCarLineGame::moveCamera() {
    ::play(camera_Move_Sound, {.overlaps = true});
    co_await moveBy(mainCamera(), {stretch, 0}, 2).ease(Ease::sineInOut);
}

std::string SceneMangerCarLineGame::mistakeInScene() const {
    if (all_level.empty()) return "there is no level";
    return all_car.size() < 3 ? "it needs three or more cars" : "";
}

}  // namespace car_line
