#include "games/colouring/car_pixel_art/car_pixel_art.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/settings.h"

namespace car_pixel_art {

namespace {
constexpr std::string_view saveLevel = "save_level";
constexpr float loweredBy = 12;

/// Where the truck is just out of sight, before it comes or when it has left.
float outside(bool isBefore) {
    constexpr float bonnet = 9.3f, board = 2;  // from its place to its ends
    float edge = screenWidth() / screenHeight * 5;
    return isBefore ? -edge - bonnet : edge + board;
}
}  // namespace

void CarSceneManagerPixelArt::started() {
    beginGame();
    hintButton->hide();
    preparePaints();
    SelectColor(0);
    level_count = settings.get(saveLevel, 0);
    chooseLevel(allLevelGamePlayImages.size());
    run(Starting_Scene_Activity());
}

void CarSceneManagerPixelArt::disabled() {
    if (!SoundManager::instance) return;
    for (auto& sound : {car_sound, fall_sound, dara_apear, dara_duster}) hush(sound);
}

void CarSceneManagerPixelArt::SavePogress() {
    level_count = (levelId + 1) % totalNumberOfLevels;
    settings.set(saveLevel, level_count);
}

/// The picture comes complete.
void CarSceneManagerPixelArt::SetPixelColor() {
    PixelGame::SetPixelColor();
    for (int i = 0; i < totalNumberOfBlock; i++) blockAt(i)->colour = allPixelInfo[static_cast<size_t>(i)];
    filledColorCount = totalNumberOfBlock;
}

// ---- The truck arrives, and half of its picture falls off

Routine CarSceneManagerPixelArt::Starting_Scene_Activity() {
    image = allLevelGamePlayImages.at(static_cast<size_t>(levelId));
    SetPixelColor();
    dust1->colour = dust2->colour = Colour();
    play(car_sound, {.loops = true});
    pixel_board_anim->play("drives");
    car_board_area->setPosition({outside(true), car_board_area->position().y});
    co_await move(car_board_area, Vec2{-3, car_board_area->position().y}, 3).ease(Ease::linear);
    hush(car_sound);
    SelectColor(0);
    car_anim->play("vehicleidle");
    pixel_board_anim->play("idle");
    co_await Block_fall();
}

Routine CarSceneManagerPixelArt::Block_fall() {
    float floor = dara_char->position().y;
    dara_char->setPosition({-20, floor});
    dara_anim->play("dara_pixelart_walk");
    play(dara_apear, {.loops = true});
    co_await move(dara_char, Vec2{-5, floor}, 2);
    hush(dara_apear);
    dara_anim->play("dara_pixelart");
    play(dara_duster, {.loops = true});
    fade(dust1, 0, 1.8f);
    fade(dust2, 0, 1.8f);
    co_await seconds(2.6f);
    hush(dara_duster);
    dara_anim->play("scared2");
    play(fall_sound, {.loops = true});
    for (int i = 0; i < totalNumberOfBlock; i++) {
        if (i % 10 < 5) continue;
        co_await seconds(0.03f);
        drop(i);
    }
    hush(fall_sound);
    co_await seconds(0.8f);
    play(dara_exit);
    co_await seconds(1.5f);
    dara_anim->play("dara_pixelart_walk_angry");
    move(dara_char, Vec2{20, floor}, 5);
    co_await seconds(one_time_show ? 1.2f : 3.45f);  // from the second picture on, the child knows what comes
    play(move_sound);
    co_await moveLocal(selection_obj, Vec2{0, 0}, 0.8f).ease(Ease::linear);
    isGameEnd = false;
    hintButton->show();
    if (!isHintSelected) OnHintButtonTap();
    play(appear_sound);
    if (!one_time_show) help->hurry();
    one_time_show = true;
}

void CarSceneManagerPixelArt::drop(int index) {
    if (!isThere(index)) return;
    auto one = blockAt(index);
    auto falling = copyLooks(one, intro_backup);
    falling->setPosition(one->position());
    play(bells.at(static_cast<size_t>(index) % bells.size()), {.overlaps = true});
    turnBy(falling, randomFloat(-200, 200), 0.5f);
    move(falling, Vec2{one->position().x, -8}, 0.5f).ease(Ease::linear).then([falling] { falling->destroy(); });
    one->colour = Colour();
    filledColorCount--;
}

// ---- The child builds it again

void CarSceneManagerPixelArt::ChangeColorWork(int PixelIndex) {
    if (isGameEnd && isThere(PixelIndex)) {
        blockAt(PixelIndex)->get<Animator>()->play("wobble");
        play(bells.at(static_cast<size_t>(PixelIndex) % bells.size()), {.overlaps = true});
    }
    PixelGame::ChangeColorWork(PixelIndex);
}

void CarSceneManagerPixelArt::painted(int index, bool isRight) {
    blockAt(index)->get<Animator>()->play(isRight ? "click" : "wobble");
    if (!isRight) Drag::onRefused(blockAt(index));
}

void CarSceneManagerPixelArt::complete() {
    play(clip1);
    play(clip2);
    Drag::onAccepted(mainLayout);
    if (isHintSelected) OnHintButtonTap();
    hintButton->hide();
    copyLooks(mainLayout, toys.at(static_cast<size_t>(currentGamePlayCount)));
    run(++currentGamePlayCount == noOfPlayTime ? OnGameEnd() : OnGameComplete());
}

Routine CarSceneManagerPixelArt::truckLeaves() {
    co_await seconds(0.5f);
    co_await moveLocal(selection_obj, Vec2{0, -loweredBy}, 1);
    car_anim->play("vehiclehi");
    play(dara_bye_Sound);
    co_await seconds(1.5f);
    pixel_board_anim->play("drives");
    play(car_sound, {.loops = true});
    float road = car_board_area->position().y;
    co_await move(car_board_area, Vec2{outside(false), road}, 3);
    hush(car_sound);
}

Routine CarSceneManagerPixelArt::OnGameComplete() {
    co_await truckLeaves();
    SavePogress();
    levelId = level_count;
    run(Starting_Scene_Activity());
}

Routine CarSceneManagerPixelArt::OnGameEnd() {
    run(truckLeaves());
    co_await seconds(4.6f);  // until there is room behind it
    Vec2 place = parade->position();
    parade->setPosition(place - Vec2{2 * outside(false), 0});
    parade->show();
    play(clip2);
    co_await move(parade, place, 2.2f).ease(Ease::quadOut);
    play(bells.back(), {.overlaps = true});
    closeCircle(2.2f, 2);
}

}  // namespace car_pixel_art
