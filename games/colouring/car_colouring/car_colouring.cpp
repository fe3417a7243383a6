#include "games/colouring/car_colouring/car_colouring.h"

#include "core/ads/ad_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"

namespace car_colouring {

Vec2 roomInYard() {
    constexpr float tools = 4.1f, most = 13.8f, height = 7.8f;
    return {std::min(most, screenWidth() / screenHeight * 10 - tools), height};
}

void ColoringActivityControllerColoringCar::created() {
    box->onTool.listen(this, [this] {
        if (isInYard()) letWork(painting);
    });
    savePanel->seen = roomInYard();
    for (auto& picture : stickers) copy(sticker, stickertab)->get<Sprite>()->picture = picture;
}

void ColoringActivityControllerColoringCar::started() {
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    enterGame();
    showTools(false);
}

std::string ColoringActivityControllerColoringCar::mistakeInScene() const {
    for (auto& course : obstacle_star)
        if (course->object().allBelow<CarColoringStar>().size() > star.size())
            return "a course has more stars than the end can show";
    return "";
}

// ---- A car comes

void ColoringActivityControllerColoringCar::instantiate_car(int id) {
    if (car_obj) return;
    AdManager::instance->ShowBanner();
    imageSelectMenu->hide();
    constexpr Vec2 outside{-18, 0};
    car_obj = copyAt(all_carprfab.at(id), carPlace->position() + outside, carPlace->parent())->get<CarColoringCarObj>();
    car_obj->object().setLocalScale(car_obj->sizeInYard());
    car_obj->letPaint(false);
    box->serve(car_obj->areas());
    run(arrive());
}

Routine ColoringActivityControllerColoringCar::arrive() {
    car_obj->setDriving(true);
    co_await move(car_obj, carPlace->position(), 2).ease(Ease::sineOut);
    car_obj->setDriving(false);
    car_obj->cheer("drive_wave");
    play(randomOf(break_Sound));
    showTools(true);
    box->SelectColorSection(PaintBox::colour);
    box->DisapearDrawer();  // it would lie on the car
    car_obj->letPaint(false);
    co_await seconds(1.5f);
    car_obj->letPaint(work == painting && !isCovered);
    co_await seconds(1.5f);
    showPlay(true);
}

void ColoringActivityControllerColoringCar::GotoSubgameMenu() {
    if (!isInYard()) return;
    SoundManager::instance->StopAllSfxAndButtonSound();
    AdManager::instance->HideBanner();
    stopRoutines();
    letWork(nothing);
    showTools(false);
    car_obj->destroy();
    car_obj = nullptr;
    imageSelectMenu->show();
}

// ---- Tools

void ColoringActivityControllerColoringCar::letWork(Work what) {
    work = what;
    car_obj->letPaint(what == painting);
    car_obj->letMoveStickers(what == sticking);
    stickertab->setShown(what == sticking);
    stickerTool->setShown(what == sticking);
    if (what == sticking) box->putAway();
}

void ColoringActivityControllerColoringCar::showTools(bool isShown) {
    constexpr float below = -11, time = 0.5f;
    motion::stopAll(coloring_palet);
    moveLocal(coloring_palet, {0, isShown ? 0 : below}, time);
    if (!isShown) showPlay(false);
}

/// It comes down from above the screen, and leaves there.
void ColoringActivityControllerColoringCar::showPlay(bool isShown) {
    constexpr Vec2 above{0, 3};
    auto place = playbutton->parent();
    motion::stopAll(place);
    if (!isShown) return void(moveLocal(place, above, 0.5f).then([this] { playbutton->hide(); }));
    play(move_sound);
    place->setLocalPosition(above);
    playbutton->show();
    moveLocal(place, {}, 0.5f).ease(Ease::backOut);
}

void ColoringActivityControllerColoringCar::StickerSelection() {
    if (isInYard()) letWork(sticking);
}

void ColoringActivityControllerColoringCar::CameraClick() { savePanel->CameraClick(); }

void ColoringActivityControllerColoringCar::ShowGallery() { GalleryNormal::instance->Show(); }

/// What lies over the car keeps the paint from it, until the finger has left the button that closes it.
void ColoringActivityControllerColoringCar::frame() {
    bool isOpen = savePanel->isOpen() || GalleryNormal::instance->wall->isShown();
    if (!car_obj || isOpen == isCovered || (!isOpen && isPointerDown())) return;
    isCovered = isOpen;
    car_obj->letPaint(work == painting && !isOpen);
}

// ---- To the course

void ColoringActivityControllerColoringCar::Car_play_btn_click() {
    if (work == nothing) return;
    SoundManager::instance->PlayButtonSound();
    letWork(nothing);
    showTools(false);
    star_count = 0;
    obstacle = copyAt(randomOf(obstacle_star), coursePlace->position())->get<Course>();
    run(Line_draw_Car_Spwqan());
}

/// It grows smaller on its way, and the view goes along.
Routine ColoringActivityControllerColoringCar::Line_draw_Car_Spwqan() {
    constexpr float time = 3, small = 0.34f;
    car_obj->setDriving(true);
    car_obj->cheer();
    move(mainCamera(), coursePlace->position(), time).ease(Ease::sineInOut);
    scaleTo(car_obj, small, time).ease(Ease::sineInOut);
    co_await move(car_obj, startPlace->position(), time).ease(Ease::sineInOut);
    car_obj->setDriving(false);
    play(randomOf(break_Sound));
    car_obj->get<Collider>()->setOn(true);
    car_move_panel->show();
    showWay(0.5f);
}

void ColoringActivityControllerColoringCar::showWay(float delay) {
    hint.stop();
    hint = after(delay, [this] {
        if (!obstacle) return;
        std::vector<Vec2> points{car_obj->position()};
        for (Object* one : obstacle->way->children()) points.push_back(one->position());
        points.push_back(obstacle->garage->position());
        tutorial_hand->DoMoveAlongPath(points);
    });
}

void ColoringActivityControllerColoringCar::hideWay() {
    hint.stop();
    tutorial_hand->KillExistingAnimation();
}

void ColoringActivityControllerColoringCar::On_line_renderer_panel_backbtnClick() {
    SoundManager::instance->PlayButtonSound();
    hideWay();
    car_move_panel->hide();
    car_obj->get<CarColoringMoveAlongPath>()->StopCarCororutine();
    car_obj->get<Collider>()->setOn(false);
    run(driveBack());
}

Routine ColoringActivityControllerColoringCar::driveBack() {
    constexpr float time = 2;
    car_obj->object().setFlip(0, 180);
    car_obj->setDriving(true);
    move(mainCamera(), Vec2{}, time).ease(Ease::sineInOut);
    scaleTo(car_obj, car_obj->sizeInYard(), time).ease(Ease::sineInOut);
    co_await move(car_obj, carPlace->position(), time).ease(Ease::sineInOut);
    car_obj->object().setFlip(0, 0);
    car_obj->setDriving(false);
    obstacle->destroy();
    obstacle = nullptr;
    showTools(true);
    box->SelectColorSection(box->penId);
    box->DisapearDrawer();
    co_await seconds(1);
    showPlay(true);
}

// ---- The end

void ColoringActivityControllerColoringCar::Car_collied_Star(Vec2 place) {
    star_count++;
    copyAt(GameManager::instance->particleEffect, place);
    play(drag_right_sound, {.overlaps = true});
}

void ColoringActivityControllerColoringCar::Game_End() {
    car_move_panel->hide();
    car_obj->get<Collider>()->setOn(false);
    run(Star_Apear());
}

/// The car itself stands in the middle, as large as there is room.
Routine ColoringActivityControllerColoringCar::Star_Apear() {
    constexpr float large = 0.84f;
    constexpr Vec2 place{0, -2.9f};
    co_await seconds(1);
    for (auto& one : star) one->child(size_t(0))->hide();
    play(complete_sound);
    pop_up_obj->show();
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5.4f});
    moveToLayer(car_obj, Layer("UIDown"));
    car_obj->setPosition(mainCamera()->position() + place);
    car_obj->object().setLocalScale(0);
    car_obj->cheer();
    scaleTo(car_obj, large, 0.5f).ease(Ease::backOut);
    co_await seconds(1);
    for (int i = 0; i < star_count; i++) {
        co_await seconds(0.6f);
        play(star_appear_sound, {.overlaps = true});
        auto won = star.at(i)->child(size_t(0));
        won->show();
        punchScale(won, {0.5f, 0.5f}, 0.4f);
        car_obj->cheer();
    }
    co_await seconds(0.5f);
    GameOver();
}

HelpingHand::Move ColoringActivityControllerColoringCar::nextMove() {
    if (imageSelectMenu->isShown()) return {imageSelectMenu->child("Cars")->child(size_t(0))};
    if (work != painting || isCovered) return {};
    if (!car_obj->isPainted()) return {brushStart, brushEnd};
    return {playbutton->isShown() ? playbutton : nullptr};
}

}  // namespace car_colouring
