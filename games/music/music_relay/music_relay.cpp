#include "games/music/music_relay/music_relay.h"

#include "core/character/rising_note.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "games/music/music_relay/relay_events.h"

namespace music_relay {

namespace {

constexpr float topRow = 1.8f;  ///< where the runner is on the screen
constexpr float runnerX = -3;
constexpr float landingX = 1.8f;     ///< where an instrument is when its song ends
constexpr float speed = 200 / 45.f;  ///< of the world, units a second
constexpr float slide = 30;          ///< from one runner to the next
constexpr float wayToGo = 1;         ///< a swipe is longer than this

}  // namespace

void MusicRelayGame::created() {
    shuffle(laneOrder);
    shuffle(characters);
    shuffle(songPlayer->songs);
    RelayEvents::onLanesOpen.listen(this, [this](bool areOpen) { areLanesOpen = areOpen; });
    RelayEvents::onCollected.listen(this, &MusicRelayGame::pickUp);
    RelayEvents::onSongNote.listen(this, &MusicRelayGame::playAlong);
}

void MusicRelayGame::started() {
    beginGame();
    SoundManager::instance->stopMusic();
    run(relay());
}

Routine MusicRelayGame::relay() {
    co_await opening();
    for (int next = 0; next < 3; next++) {
        leg = next;
        co_await comeToRunner();
        co_await runLeg();
        co_await jumpToInstrument();
    }
    co_await gather();
    play(cheer);
    run(playTogether());
    gameOver();
}

// ---- The beginning

/// The runners say who they are, Dara comes and plays the flute, and all fly ahead to their places.
Routine MusicRelayGame::opening() {
    mainCamera()->size += 1;
    for (int i = 0; i < 3; i++) {
        auto one = copyAt(characters.at(i)->objectPointer(), places->child(i)->position(), world);
        runners.push_back(one->get<Runner>());
    }
    co_await seconds(0.5f);
    for (auto& one : runners) {
        one->sing();
        co_await seconds(0.5f);
    }
    co_await seconds(1);
    dara->play("walk");
    co_await move(dara, {-4.5f, dara->position().y}, 3).ease(Ease::linear);
    dara->play("flute");
    co_await playFlute();
    for (auto& one : runners) one->act("leap");
    co_await playFlute();
    for (auto& one : runners) jump(one, one->position() + Vec2{17, 1}, 3, 1, 1.5f);
    co_await seconds(2);
    for (auto& one : runners) one->hide();
    co_await seconds(1);
}

Routine MusicRelayGame::playFlute() {
    for (int number : {0, 2, 4, 7}) {
        RelayEvents::onNoteWanted(0, number);
        co_await seconds(0.2f);
    }
}

/// The world slides on to the next runner, who waits at its place.
Routine MusicRelayGame::comeToRunner() {
    scrolledLanes = runnerRow = 1;
    auto next = runner();
    if (leg > 0) {
        fade(skies.at(leg - 1), 1, 2);
        co_await seconds(1);
    }
    moveLocal(lanes, {0, rowHeight()}, 1);
    next->object().setParent(world);
    next->object().setPosition({runnerX + slide, lanes->position().y - laneStep});
    next->show();
    next->act("stand");
    auto camera = mainCamera();
    number(camera->size, 5, 2, [camera](float size) { camera->size = size; });
    co_await moveLocal(world, world->localPosition() - Vec2{slide, 0}, 2).ease(Ease::sineInOut);
    if (leg == 0) co_await seconds(1);
}

// ---- A leg

Routine MusicRelayGame::runLeg() {
    placeInstrument();
    runner()->object().setParent(objectPointer());
    runner()->isRunning = true;
    face->picture = runner()->face;
    bar->show();
    While scrolling(isScrolling);
    after(leg == 0 ? 0 : 1, [] { RelayEvents::onLanesOpen(true); });
    runner()->enterLane(currentLane());
    if (!isTutorialComplete) {
        hand->startPlace = {runnerX + 1.6f, topRow + 0.4f};
        hand->endPlace = hand->startPlace - Vec2{0, 2.2f};
        hand->show();
    }
    number(filling->fill, (leg + 1) / 3.f, songPlayer->length(leg), [this](float fill) {
        filling->fill = fill;
    }).ease(Ease::linear);
    co_await songPlayer->playSong(leg);
    scrolling.end();
    hideHint();
    runner()->isRunning = false;
    marks.at(leg)->show();
}

/// Where the runner will be when the song ends. The last one stands on the meadow, where all meet.
void MusicRelayGame::placeInstrument() {
    Vec2 place{landingX + speed * songPlayer->length(leg),
               lanes->position().y - laneStep * static_cast<float>(leg < 2 ? randomInt(1, 3) : 1) - 1};
    instruments.push_back(copyAt(runner()->instrument, place, world));
    layOut(place.x - 5);
}

/// A row in each lane, one beginning later than the other.
void MusicRelayGame::layOut(float end) {
    for (size_t i = 0; i < laneOrder.size(); i++) {
        float y = lanes->position().y - laneStep * static_cast<float>(laneOrder[i]);
        for (float x = runnerX + (i == 0 ? 5 : i % 2 ? 10 : 15); x <= end; x += 10) copyAt(randomOf(collectables), {x, y}, world);
    }
}

void MusicRelayGame::pickUp(Ref<Object> item) {
    copyAt(burst, item->position());
    play(picked, {.overlaps = true});
    item->destroy();
}

/// Who lives in the lane plays the note.
void MusicRelayGame::playAlong(int number) {
    int lane = currentLane();
    Ref<Animator> player;
    if (lane != 1) player = residents.at(lane ? lane - 1 : 0);
    if (player) player->play("note");
    Vec2 place = player ? player->position() + Vec2{0, 1.2f} : runner()->position() + Vec2{1.6f, 0.6f};
    RisingNote::rise(note, place + Vec2{0.15f * static_cast<float>(number) - 0.5f, 0}, 0.75f);
}

Routine MusicRelayGame::jumpToInstrument() {
    auto one = runner();
    auto instrument = instruments.at(leg);
    one->object().setParent(world);
    one->act("leap");
    float up = -instrument->position().y - 1.6f;  // it comes to the middle of the view, below the bar
    moveLocal(lanes, lanes->localPosition() + Vec2{0, up}, 1);
    Vec2 landing = instrument->child("Top")->position() + Vec2{0, up + 1};
    int hops = std::max(1, static_cast<int>(distance(one->position(), landing)) / 3);
    co_await jump(one, landing, 1, hops, 2);
    one->act("cheering");
    instrument->get<Animator>()->play("tap");
    play(randomOf(landingSounds));
    copyAt(objectTemplate("core/effects/success"), landing);
    co_await seconds(1);
}

// ---- The end

/// Dara and the others come to the last runner, each with its instrument.
Routine MusicRelayGame::gather() {
    constexpr float between = 3.2f, widest = 6.6f, highest = 3.8f;
    auto camera = mainCamera();
    Vec2 view = camera->view().size();
    float close = std::max(highest, widest * view.y / view.x), ground = -0.7f * close;
    number(camera->size, close, 1, [camera](float size) { camera->size = size; });
    for (auto& item : findAll<Collectable>()) scaleTo(item, 0, 0.5f);
    Vec2 way = Vec2{between / 2, ground} - instruments.back()->position();
    for (size_t nearby : {0, 1})  // out of the others' faces, and no head is cut off below them
        moveLocal(residents.at(nearby), residents[nearby]->object().localPosition() + Vec2{2 * between, 0}, 1);
    moveLocal(lanes, lanes->localPosition() + Vec2{0, way.y}, 1);
    moveLocal(world, world->localPosition() + Vec2{way.x, 0}, 1);
    dara->object().setPosition(Vec2{-1.5f * between - 6, ground} - way);
    dara->play("walk");
    moveLocal(dara, dara->object().localPosition() + Vec2{6, 0}, 1.4f).ease(Ease::linear);
    for (int i = 0; i < 2; i++) {
        auto one = runners.at(i);
        Vec2 place{i ? 1.5f * between : -between / 2, ground};
        instruments[i] = copyAt(one->instrument, place - way, world);
        one->object().setPosition({i ? 9.f : -9.f, 4});
        one->act("leap");
        jump(one, instruments[i]->child("Top")->position() + way + Vec2{0, 1}, 1.5f, 1, 1.4f);
    }
    co_await seconds(1.5f);
    dara->play("flute");
    for (auto& one : runners) one->act("cheering");
    endCircle->setPosition(runners.back()->position() + Vec2{0, 1.6f});
}

/// One after the other has a note, and all have the last one.
Routine MusicRelayGame::playTogether() {
    constexpr std::array melody{0, 2, 4, 2, 4, 5, 7};
    for (size_t beat = 0; beat < melody.size(); beat++) {
        bool isLast = beat + 1 == melody.size();
        for (size_t i = 0; i < 3; i++) {
            if (!isLast && i != beat % 3) continue;
            RelayEvents::onNoteWanted(runners[i]->soundSet(1), melody[beat]);
            instruments[i]->get<Animator>()->playAnew("tap");
            RisingNote::rise(note, runners[i]->position() + Vec2{0.6f, 1.4f}, 1);
        }
        co_await seconds(0.3f);
    }
}

// ---- Lanes

float MusicRelayGame::rowHeight() const { return topRow + laneStep * static_cast<float>(scrolledLanes); }

/// The runner keeps to the upper two rows and the world scrolls behind it; only at the very bottom it takes the third.
void MusicRelayGame::changeLane(int by) {
    int lane = currentLane() + by;
    if (lane < 0 || lane > 5) {
        punch(runner()->object().child(0), {0, -0.25f * static_cast<float>(by)}, 0.3f);
        return;
    }
    hideHint();
    isTutorialComplete = true;
    bool scrolls = by > 0 ? scrolledLanes <= 2 && runnerRow == 2 : scrolledLanes >= 1 && runnerRow == 1;
    (scrolls ? scrolledLanes : runnerRow) += by;
    isChanging = true;
    auto way = scrolls ? moveLocal(lanes, {0, rowHeight()}, 0.2f)
                       : move(runner(), {runnerX, topRow - laneStep * static_cast<float>(runnerRow - 1)}, 0.2f);
    way.then([this] { isChanging = false; });
    runner()->enterLane(currentLane());
}

void MusicRelayGame::frame() {
    if (isScrolling) world->setPosition(world->position() - Vec2{speed * frameSeconds(), 0});
    listenToFinger();
}

/// A swipe counts as soon as it is long enough, a tap goes up or down by chance.
void MusicRelayGame::listenToFinger() {
    if (isPointerPressed()) {
        pressedAt = pointer().position();
        isSwiping = !isPointerOverInterface();
    }
    if (isPointerReleased() && !areLanesOpen) isSwiping = false;
    if (!isSwiping || !areLanesOpen || isChanging) return;
    float way = pointer().position().y - pressedAt.y;
    bool isSwipe = std::abs(way) > wayToGo;
    if (!isSwipe && !isPointerReleased()) return;
    isSwiping = false;
    changeLane((isSwipe ? way > 0 : randomInt(0, 2) == 0) ? -1 : 1);
}

}  // namespace music_relay
