#include "games/halloween/mummy_hide_and_seek/mummy_hide_and_seek.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"

namespace mummy_hide_and_seek {

namespace {
constexpr int hiding = 3, rounds = 5;
constexpr float belowSand = -4, lidOpen = -1.45f;
constexpr Colour behindOthers{0.72f, 0.66f, 0.88f};  ///< an open lid stands in the shade

MummyHideAndSeekManager& game() { return *MummyHideAndSeekManager::instance; }
Ref<CoffinController> coffinOf(const Ref<Object>& mummy) { return mummy->getAbove<CoffinController>(); }
}  // namespace

// ---- Eyes in the dark

void MummyLayering::created() {
    for (auto& eye : object().allBelow<Sprite>(true)) eye->masked = Masked::inside;
    open(false);
}

void MummyLayering::open(bool isOpen) {
    for (auto& hole : {eyeMask1, eyeMask2}) {
        hole->setShown(isOpen);
        hole->setLocalScale({1, 0.05f});
        scaleTo(hole, 1, 0.25f);
    }
}

// ---- A coffin rises and sinks

void CoffinController::created() {
    doorOpenAudioSource = get<AudioSource>();
    collider2D = get<Collider>();
    coffin->get<Sprite>()->picture = box;
    coffin_cover->get<Sprite>()->picture = lid;
    game().gameOver.listen(this, &CoffinController::HideCoffin);
}

void CoffinController::enabled() {
    collider2D->setOn(false);
    ShowCoffin();
}

void CoffinController::ShowCoffin() {
    log("ShowCoffin");
    coffin->setLocalPosition({0, belowSand});
    after(game().pace(), &CoffinController::CoffinMoveUp);
}

void CoffinController::CoffinMoveUp() {
    log("CoffinMoveUp");
    mummyLayering->open(false);
    log("CoffinMoveUp 1");
    glide(0).then([this] {
        settle();
        log("CoffinMoveUp 2");
        OpenCoffin(game().pace(), false);
    });
}

void CoffinController::HideCoffin() {
    coffin->setLocalPosition({0, 0});
    collider2D->setOn(false);
    after(0.2f, &CoffinController::COffinmoveDown);
}

void CoffinController::COffinmoveDown() {
    glide(belowSand).then([this] {
        settle();
        hide();
    });
}

Tween CoffinController::glide(float height) {
    float pace = game().pace();
    sand->show();
    fade(sand, 0.9f, 3 * pace).after(pace);
    shake(this, {0.15f, 0.15f}, 4 * pace);
    return moveLocal(coffin, {0, height}, 4 * pace);
}

void CoffinController::settle() {
    sand->hide();
    sand->colour = {};
}

// ---- Its lid

void CoffinController::OpenCoffin(float delay, bool enableClick) {
    log("OpenCoffin ");
    tint(coffin_cover->get<Sprite>(), behindOthers, 2 * game().pace()).after(delay);
    moveLocal(coffin_cover, {lidOpen, 0}, 2 * game().pace())
        .after(delay)
        .onStart([this] { game().PlayCoffinDoorSound(doorOpenAudioSource); })
        .then([this, enableClick] {
            mummyLayering->open(true);
            log("OpenCoffin 1");
            CloseCoffin(enableClick);
        });
}

void CoffinController::CloseCoffin(bool enableClick) {
    log("CloseCoffin ");
    tint(coffin_cover->get<Sprite>(), Colour(), 2 * game().pace()).after(1);
    moveLocal(coffin_cover, {0, 0}, 2 * game().pace())
        .after(1)
        .onStart([this] {
            log("CloseCoffin 1");
            game().PlayCoffinDoorSound(doorOpenAudioSource);
            log("CloseCoffin 2");
            mummyLayering->open(false);
            log("CloseCoffin 3");
        })
        .then([this, enableClick] {
            log("CloseCoffin 4");
            if (enableClick) collider2D->setOn(true);
        });
}

void CoffinController::pressed() {
    if (game().mummy_found >= hiding) return;
    log("Clicked!!");
    collider2D->setOn(false);
    OpenCoffin(0.1f, true);
    if (std::exchange(mummy_exist, false)) {
        game().PlayMummyFoundSound();
        log("YAAYY!! YOU FOUND ME!!!");
        after(1.5f, &CoffinController::MummyRun);
    } else {
        game().PlayWrongSound();
        log("SORRY!! IM NOT HERE");
    }
}

void CoffinController::MummyRun() {
    game().mummy_found++;
    coffin_mummy->hide();
    auto runner = copyAt(mummyPrefab, coffin_mummy->position(), this);
    runner->setLocalScale(coffin_mummy->localScale() * Vec2{static_cast<float>(scaleX), 1});
    shiftOrder(runner, layeringUp_val);

    std::vector<Vec2> way;
    for (Vec2 point : path) way.push_back(object().world()(point));
    follow(runner, way, 7 * game().pace())
        .after(1)
        .onStart([runner] {
            runner->getBelow<Animator>()->play("walking_2");
            game().playMummyRunSound();
        })
        .then([runner] {
            game().mummy_gone++;
            game().CheckGameStatus();
            runner->destroy();
        });
}

// ---- Sand

void SandStorm::enabled() {
    letTouch(false);
    move(this, {0, 0}, 3 * game().pace()).then([this] {
        move(this, {-27, 0}, 2 * game().pace()).then([this] {
            setPosition({27, 0});
            hide();
        });
    });
}

void SandStorm::letTouch(bool isOn) {
    for (auto& coffin : coffinColliders)
        if (coffin) {
            coffin->setOn(isOn);
            log(isOn ? "True" : "False");
        }
}

void SandFall::started() {
    for (Object* stream : object().children()) sandDusts.push_back(stream);
    run(trickle());
}

Routine SandFall::trickle() {
    while (true) {
        auto stream = randomOf(sandDusts);
        Vec2 top{stream->localPosition().x, 6.4f};
        co_await seconds(randomFloat(2, 5));
        moveLocal(stream, {top.x, -3}, randomFloat(1, 2)).then([stream, top] { stream->setLocalPosition(top); });
        co_await seconds(1.5f);
    }
}

// ---- The game

void MummyHideAndSeekManager::started() {
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    lightTorches();
    StartGame();
    enterGame();
}

void MummyHideAndSeekManager::lightTorches() {
    mashal1->setPosition(camera->toWorld({0.04f * screenWidth(), 0.8f * screenHeight}));
    mashal2->setPosition(camera->toWorld({0.96f * screenWidth(), 0.8f * screenHeight}));
}

/// Should the child not know how to go on, a hand points at a mummy.
HelpingHand::Move MummyHideAndSeekManager::nextMove() {
    for (auto& mummy : mummies)
        if (auto coffin = coffinOf(mummy); coffin->mummy_exist && coffin->collider2D->isWorking()) return {coffin};
    return {};
}

void MummyHideAndSeekManager::StartGame() {
    PlayCoffinMoveSound();
    mummy_found = mummy_gone = 0;
    EnableCoffins(true);
    DisableMummies();
    RandomEnableMummies();
    after(1 + 10 * pace(), &MummyHideAndSeekManager::SandStorm);
}

void MummyHideAndSeekManager::EnableCoffins(bool enable) {
    for (auto& coffin : coffins) coffin->setShown(enable);
}

void MummyHideAndSeekManager::DisableMummies() {
    for (auto& mummy : mummies) {
        mummy->hide();
        coffinOf(mummy)->mummy_exist = false;
    }
}

void MummyHideAndSeekManager::RandomEnableMummies() {
    shuffle(mummies);
    for (int i = 0; i < hiding; i++) {
        mummies.at(i)->show();
        coffinOf(mummies[i])->mummy_exist = true;
    }
}

void MummyHideAndSeekManager::SandStorm() {
    sand->show();
    play(sandStormSound);
}

void MummyHideAndSeekManager::CheckGameStatus() {
    if (mummy_gone < hiding || mummy_found < hiding || gameOver.count() == 0) return;
    progress_fill->fill = static_cast<float>(++playCount) / rounds;
    punchScale(progress_fill->object().parent(), {0.15f, 0.15f}, 0.6f);
    if (playCount == rounds) {
        log("Game Over!!");
        return GameOver();
    }
    guard->play("happy");
    log("Game Start!!");
    gameOver();
    PlayCoffinMoveSound();
    after(7 * pace(), &MummyHideAndSeekManager::StartGame);
}

void MummyHideAndSeekManager::playMummyRunSound() { play(randomOf(mummyRunSounds)); }

void MummyHideAndSeekManager::PlayMummyFoundSound() {
    play(mummyFound, {.overlaps = true});
    guard->play("happy");
}

void MummyHideAndSeekManager::PlayWrongSound() {
    play(incorrectSound);
    guard->play("no");
}

void MummyHideAndSeekManager::PlayCoffinMoveSound() { play(coffinMoveSound); }

void MummyHideAndSeekManager::PlayCoffinDoorSound(Ref<AudioSource> audioSource) { SoundManager::instance->PlaySFX(audioSource); }

}  // namespace mummy_hide_and_seek
