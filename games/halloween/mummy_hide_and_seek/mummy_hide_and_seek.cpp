#include "games/halloween/mummy_hide_and_seek/mummy_hide_and_seek.h"

#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace mummy_hide_and_seek {

namespace {
constexpr int hiding = 3, rounds = 5;
constexpr float belowSand = -4, lidOpen = -1.45f;
constexpr float look = 2, search = 0.3f;             ///< how long a coffin stands open; how long its lid takes for the child
constexpr Colour behindOthers{0.72f, 0.66f, 0.88f};  ///< an open lid stands in the shade

MummyHideAndSeekGame& game() { return *MummyHideAndSeekGame::instance; }
}  // namespace

// ---- Eyes in the dark

void MummyEyes::created() {
    for (auto& eye : object().allBelow<Sprite>(true)) eye->masked = Masked::inside;
    open(false);
}

void MummyEyes::open(bool isOpen) {
    for (auto& hole : {leftHole, rightHole}) {
        hole->setShown(isOpen);
        hole->setLocalScale({1, 0.05f});
        scaleTo(hole, 1, 0.25f);
    }
}

// ---- A coffin rises and sinks

void Coffin::created() {
    doorSound = get<AudioSource>();
    collider = get<Collider>();
    coffin->get<Sprite>()->picture = box;
    cover->get<Sprite>()->picture = lid;
    game().roundOver.listen(this, &Coffin::hideCoffin);
}

void Coffin::enabled() {
    collider->setOn(false);
    showCoffin();
}

void Coffin::showCoffin() {
    coffin->setLocalPosition({0, belowSand});
    after(game().pace(), &Coffin::rise);
}

void Coffin::rise() {
    eyes->open(false);
    glide(0).then([this] {
        settle();
        run(openCoffin(false));
    });
}

void Coffin::hideCoffin() {
    coffin->setLocalPosition({0, 0});
    collider->setOn(false);
    after(0.2f, &Coffin::sink);
}

void Coffin::sink() {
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
    eyes->open(true);
    co_await seconds(isSearched ? 0.45f : look);
    eyes->open(false);
    co_await moveLid(0, Colour(), duration);
    if (isSearched && game().mummiesFound < hiding) collider->setOn(true);
}

Tween Coffin::moveLid(float x, const Colour& shade, float duration) {
    SoundManager::instance->playOn(doorSound);
    tint(cover->get<Sprite>(), shade, duration);
    return moveLocal(cover, {x, 0}, duration);
}

void Coffin::pressed() {
    if (game().mummiesFound >= hiding) return;
    collider->setOn(false);
    run(openCoffin(true));
    bool hadMummy = std::exchange(hasMummy, false);
    game().coffinSearched(hadMummy);
    if (hadMummy) after(0.5f, &Coffin::letMummyRun);
}

void Coffin::letMummyRun() {
    constexpr int inFront = 500;
    float facing = path.back().x < 0 ? -1.f : 1.f;
    mummy->hide();
    auto runner = copyAt(mummyTemplate, mummy->position(), this);
    runner->setLocalScale(mummy->localScale() * Vec2{facing, 1});
    runner->setParent(object().parent());  // the coffin may sink meanwhile
    shiftOrder(runner, inFront);

    std::vector<Vec2> way;
    for (Vec2 point : path) way.push_back(object().world()(point));
    follow(runner, way, 2)
        .after(0.4f)
        .onStart([runner] {
            runner->getBelow<Animator>()->play("mummy_walk");
            play(randomOf(game().mummyRunSounds));
        })
        .then([runner] {
            runner->destroy();
            game().mummiesGone++;
            game().runnerGone();
        });
}

// ---- Sand

void SandStorm::enabled() {
    letTouch(false);
    run(blow());
}

Routine SandStorm::blow() {
    co_await move(this, {0, 0}, 3 * game().pace());
    co_await move(this, {-27, 0}, 2 * game().pace());
    setPosition({27, 0});
    hide();
}

void SandStorm::letTouch(bool isOn) {
    for (auto& coffin : coffins)
        if (coffin) coffin->setOn(isOn);
}

void SandFall::started() {
    for (Object* stream : object().children()) streams.push_back(stream);
    run(trickle());
}

Routine SandFall::trickle() {
    while (true) {
        auto stream = randomOf(streams);
        Vec2 top{stream->localPosition().x, 6.4f};
        co_await seconds(randomFloat(2, 5));
        moveLocal(stream, {top.x, -3}, randomFloat(1, 2)).then([stream, top] { stream->setLocalPosition(top); });
        co_await seconds(1.5f);
    }
}

// ---- The game

void MummyHideAndSeekGame::started() {
    lightTorches();
    onNewShape.listen(this, &MummyHideAndSeekGame::lightTorches);
    startGame();
    beginGame();
    letEachFingerHold();  // both hands tap
    help->takeTime();     // where they hide is for the child to find out
}

void MummyHideAndSeekGame::lightTorches() {
    torch1->setPosition(camera->toWorld({0.04f * screenWidth(), 0.8f * screenHeight}));
    torch2->setPosition(camera->toWorld({0.96f * screenWidth(), 0.8f * screenHeight}));
}

/// Should the child not know how to go on, a hand points at a mummy.
HelpingHand::Move MummyHideAndSeekGame::nextMove() {
    for (auto& coffin : coffins)
        if (coffin->hasMummy && coffin->collider->isWorking()) return {coffin};
    return {};
}

void MummyHideAndSeekGame::startGame() {
    mummiesFound = mummiesGone = 0;
    hideMummies();
    play(coffinMoveSound);
    for (auto& coffin : coffins) coffin->object().show();
    after(look + 8 * pace(), &MummyHideAndSeekGame::sandStorm);  // on its way while they close
}

void MummyHideAndSeekGame::hideMummies() {
    shuffle(coffins);
    for (int i = 0; i < std::ssize(coffins); i++) {
        coffins[i]->hasMummy = i < hiding;
        coffins[i]->mummy->setShown(i < hiding);
    }
}

void MummyHideAndSeekGame::sandStorm() {
    storm->show();
    play(sandStormSound);
}

void MummyHideAndSeekGame::runnerGone() {
    if (mummiesGone < hiding) return;
    moonlight->fill = static_cast<float>(++roundsDone) / rounds;
    punchScale(moonlight->object().parent(), {0.15f, 0.15f}, 0.6f);
    joinBand(band.at(roundsDone - 1));
    if (roundsDone == rounds) return void(run(concert()));
    guard->play("happy");
    roundOver();
    play(coffinMoveSound);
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
    for (auto& one : band) one->get<Animator>()->play("dance");
    guard->play("dance");
}

void MummyHideAndSeekGame::coffinSearched(bool hadMummy) {
    mummiesFound += hadMummy;
    play(hadMummy ? mummyFound : wrongSound, {.overlaps = hadMummy});
    guard->play(hadMummy ? "happy" : "no");
}

}  // namespace mummy_hide_and_seek
