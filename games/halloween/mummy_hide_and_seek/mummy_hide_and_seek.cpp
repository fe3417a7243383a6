#include "games/halloween/mummy_hide_and_seek/mummy_hide_and_seek.h"

#include "core/sound_manager/sound_manager.h"

namespace mummy_hide_and_seek {

namespace {
constexpr int hiding = 3, rounds = 5;
constexpr float belowSand = -4, lidOpen = -1.45f;
constexpr float look = 0.9f, search = 0.3f;          ///< how long a coffin stands open; how long its lid takes for the child
constexpr Colour behindOthers{0.72f, 0.66f, 0.88f};  ///< an open lid stands in the shade

MummyHideAndSeekGame& game() { return *MummyHideAndSeekGame::instance; }
Ref<Coffin> coffinOf(const Ref<Object>& mummy) { return mummy->getAbove<Coffin>(); }
}  // namespace

// ---- Eyes in the dark

void MummyEyes::created() {
    for (auto& eye : object().allBelow<Sprite>(true)) eye->masked = Masked::inside;
    open(false);
}

void MummyEyes::open(bool isOpen) {
    for (auto& hole : {eyeMask1, eyeMask2}) {
        hole->setShown(isOpen);
        hole->setLocalScale({1, 0.05f});
        scaleTo(hole, 1, 0.25f);
    }
}

// ---- A coffin rises and sinks

void Coffin::created() {
    doorOpenAudioSource = get<AudioSource>();
    collider2D = get<Collider>();
    coffin->get<Sprite>()->picture = box;
    coffinCover->get<Sprite>()->picture = lid;
    game().roundOver.listen(this, &Coffin::hideCoffin);
}

void Coffin::enabled() {
    collider2D->setOn(false);
    showCoffin();
}

void Coffin::showCoffin() {
    coffin->setLocalPosition({0, belowSand});
    after(game().pace(), &Coffin::coffinMoveUp);
}

void Coffin::coffinMoveUp() {
    mummyEyes->open(false);
    glide(0).then([this] {
        settle();
        run(openCoffin(false));
    });
}

void Coffin::hideCoffin() {
    coffin->setLocalPosition({0, 0});
    collider2D->setOn(false);
    after(0.2f, &Coffin::coffinMoveDown);
}

void Coffin::coffinMoveDown() {
    glide(belowSand).then([this] {
        settle();
        hide();
    });
}

Tween Coffin::glide(float height) {
    float pace = game().pace();
    sand->show();
    fade(sand, 0.9f, 3 * pace).after(pace);
    shake(this, {0.15f, 0.15f}, 4 * pace);
    return moveLocal(coffin, {0, height}, 4 * pace);
}

void Coffin::settle() {
    sand->hide();
    sand->colour = {};
}

// ---- Its lid

/// It opens and closes again. Only when the child has searched it can it be tapped afterwards.
Routine Coffin::openCoffin(bool isSearched) {
    float duration = isSearched ? search : 2 * game().pace();
    if (!isSearched) co_await seconds(0.1f);
    co_await moveLid(lidOpen, behindOthers, duration);
    mummyEyes->open(true);
    co_await seconds(isSearched ? look / 2 : look);
    mummyEyes->open(false);
    co_await moveLid(0, Colour(), duration);
    if (isSearched && game().mummiesFound < hiding) collider2D->setOn(true);
}

Tween Coffin::moveLid(float x, const Colour& shade, float duration) {
    game().playCoffinDoorSound(doorOpenAudioSource);
    tint(coffinCover->get<Sprite>(), shade, duration);
    return moveLocal(coffinCover, {x, 0}, duration);
}

void Coffin::pressed() {
    if (game().mummiesFound >= hiding) return;
    collider2D->setOn(false);
    run(openCoffin(true));
    if (std::exchange(mummyExists, false)) {
        game().mummiesFound++;
        game().playMummyFoundSound();
        after(0.5f, &Coffin::mummyRun);
    } else {
        game().playWrongSound();
    }
}

void Coffin::mummyRun() {
    coffinMummy->hide();
    auto runner = copyAt(mummyTemplate, coffinMummy->position(), this);
    runner->setLocalScale(coffinMummy->localScale() * Vec2{static_cast<float>(scaleX), 1});
    runner->setParent(object().parent());  // the coffin may sink meanwhile
    shiftOrder(runner, layeringUpValue);

    std::vector<Vec2> way;
    for (Vec2 point : path) way.push_back(object().world()(point));
    follow(runner, way, 2)
        .after(0.4f)
        .onStart([runner] {
            runner->getBelow<Animator>()->play("walking_2");
            game().playMummyRunSound();
        })
        .then([runner] {
            runner->destroy();
            game().mummiesGone++;
            game().checkGameStatus();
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

void MummyHideAndSeekGame::started() {
    SoundManager::instance->playMusic(music, true);
    lightTorches();
    startGame();
    enterGame();
    help->takeTime();  // where they hide is for the child to find out
}

void MummyHideAndSeekGame::lightTorches() {
    torch1->setPosition(camera->toWorld({0.04f * screenWidth(), 0.8f * screenHeight}));
    torch2->setPosition(camera->toWorld({0.96f * screenWidth(), 0.8f * screenHeight}));
}

/// Should the child not know how to go on, a hand points at a mummy.
HelpingHand::Move MummyHideAndSeekGame::nextMove() {
    for (auto& mummy : mummies)
        if (auto coffin = coffinOf(mummy); coffin->mummyExists && coffin->collider2D->isWorking()) return {coffin};
    return {};
}

void MummyHideAndSeekGame::startGame() {
    mummiesFound = mummiesGone = 0;
    disableMummies();
    randomEnableMummies();
    playCoffinMoveSound();
    enableCoffins(true);
    after(1 + 8 * pace(), &MummyHideAndSeekGame::sandStorm);
}

void MummyHideAndSeekGame::enableCoffins(bool enable) {
    for (auto& coffin : coffins) coffin->setShown(enable);
}

void MummyHideAndSeekGame::disableMummies() {
    for (auto& mummy : mummies) {
        mummy->hide();
        coffinOf(mummy)->mummyExists = false;
    }
}

void MummyHideAndSeekGame::randomEnableMummies() {
    shuffle(mummies);
    for (int i = 0; i < hiding; i++) {
        mummies.at(i)->show();
        coffinOf(mummies[i])->mummyExists = true;
    }
}

void MummyHideAndSeekGame::sandStorm() {
    sand->show();
    play(sandStormSound);
}

void MummyHideAndSeekGame::checkGameStatus() {
    if (mummiesGone < hiding) return;
    progressFill->fill = static_cast<float>(++playCount) / rounds;
    punchScale(progressFill->object().parent(), {0.15f, 0.15f}, 0.6f);
    joinBand(band.at(playCount - 1));
    if (playCount == rounds) return void(run(concert()));
    guard->play("happy");
    roundOver();
    playCoffinMoveSound();
    after(7 * pace(), &MummyHideAndSeekGame::startGame);
}

void MummyHideAndSeekGame::joinBand(Ref<Object> one) {
    Vec2 place = one->position();
    one->setPosition({place.x < 0 ? -12.f : 12.f, place.y});
    one->show();
    jump(one, place, 0.8f, 4, 1.2f).then([one] { one->get<Animator>()->play("dance"); });
}

/// The band plays for the cat.
Routine MummyHideAndSeekGame::concert() {
    SoundManager::instance->playMusic(bandMusic, true);
    guard->play("dance");
    constexpr int inFront = 600;
    float place = -4.7f;
    for (auto& one : band) {
        shiftOrder(one, inFront);
        jump(one, {std::exchange(place, place + 2.35f), -3.8f}, 1.5f, 1, 0.7f);
        scaleTo(one, 1.2f, 0.7f);
        play(randomOf(mummyRunSounds), {.overlaps = true});
        co_await seconds(0.2f);
    }
    gameOver();
}

void MummyHideAndSeekGame::playMummyRunSound() { play(randomOf(mummyRunSounds)); }

void MummyHideAndSeekGame::playMummyFoundSound() {
    play(mummyFound, {.overlaps = true});
    guard->play("happy");
}

void MummyHideAndSeekGame::playWrongSound() {
    play(incorrectSound);
    guard->play("no");
}

void MummyHideAndSeekGame::playCoffinMoveSound() { play(coffinMoveSound); }

void MummyHideAndSeekGame::playCoffinDoorSound(Ref<AudioSource> audioSource) { SoundManager::instance->playOn(audioSource); }

}  // namespace mummy_hide_and_seek
