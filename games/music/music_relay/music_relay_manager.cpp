/*
 * Runs a relay of three legs as one chain of coroutines: relay() awaits the opening, then for each
 * leg the slide to a runner, the song and the leap onto an instrument, and last a concert.
 * Meanwhile frame() scrolls bg, draws the tail along and steers the runner, guided by isScrolling,
 * areLanesOpen and goal. Since bg moves at a fixed speed, notes and instrument are laid out by the
 * beat and reach the runner on time. Listeners delighted on the way return in the concert as
 * audience.
 */
#include "games/music/music_relay/music_relay_manager.h"

#include "core/character/rising_note.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/line_drawing.h"
#include "engine/touch.h"

namespace music_relay {

namespace {

constexpr float lowest = -1.5f, highest = 0.9f;  ///< the runner's heights
constexpr float ground = -2.6f, inClouds = 2.1f;
constexpr float runnerX = -2.6f;
constexpr float landingX = 1.8f;     ///< where an instrument is when its song ends
constexpr float speed = 200 / 45.f;  ///< of the world, units a second
constexpr float slide = 30;          ///< from one runner to the next
constexpr float wayToGo = 1;         ///< a swipe is longer than this
constexpr float quick = 0.4f;        ///< and takes no longer

}  // namespace

void MusicRelayManager::created() {
    // Leg n takes character n and song n of the shuffled lists, so both need at least three
    // entries.
    shuffle(allCharacter);
    shuffle(laneAudio->songList);
    callback.onLanesOpen.listen(this, [this](bool isOpen) { areLanesOpen = isOpen; });
    callback.onPickedUp.listen(this, [this](Ref<Object> item) { pickUp(item); });
}

void MusicRelayManager::started() {
    enterGame();
    SoundManager::instance->stopBgMusic();
    run(relay());
}

Routine MusicRelayManager::relay() {
    co_await opening();
    for (leg = 0; leg < 3; leg++) {
        co_await comeToRunner(leg);
        co_await runLeg(leg);
        co_await jumpToInstrument(leg);
    }
    // The loop leaves leg at 3; gather() and playTogether() still need it to pick the last
    // runner's song.
    leg = 2;
    co_await gather();
    play(cheerUpSound);
    closeCircle(2, 2);
}

// ---- The beginning

/// Dara plays the flute, and three runners fly ahead to their places.
Routine MusicRelayManager::opening() {
    auto camera = mainCamera();
    float wide = camera->size + 1;
    camera->size = wide;
    for (int i = 0; i < 3; i++) {
        auto one = copyAt(allCharacter.at(i)->objectPointer(), characterPos->child(i)->position(), bg);
        runners.push_back(one->get<Runner>());
    }
    dara->play("walk");
    co_await move(dara, {-4.6f, dara->position().y}, 0.8f).ease(Ease::linear);
    dara->play("dara with flute");
    for (int number : {0, 2, 4, 7}) {
        play(laneAudio->laneAudioClipList.at(0).audios.at(number), {.overlaps = true});
        co_await seconds(0.2f);
    }
    for (auto& one : runners) {
        one->playCharacterAnimation("Air");
        jump(one, one->position() + Vec2{14, 1}, 3, 1, 1);
        co_await seconds(0.15f);
    }
    co_await seconds(0.6f);
    for (auto& one : runners) one->hide();
}

/// The world slides on to the next runner, who waits at its place.
Routine MusicRelayManager::comeToRunner(int leg) {
    isInUpperLane = false;
    // Lane and goal are reset before the lanes open, or the new runner would set off towards the
    // height where the last one was led.
    goal = lowest;
    auto next = runner();
    if (leg > 0) fade(skies.at(leg - 1), 1, 1.5f);
    next->object().setParent(bg);
    next->object().setPosition({runnerX + slide, lowest});
    next->show();
    next->playCharacterAnimation("Idle");
    zoomTo(mainCamera(), 5, 2);
    co_await moveBy(bg, {-slide, 0}, 1.5f).ease(Ease::sineInOut);
}

// ---- A leg

Routine MusicRelayManager::runLeg(int leg) {
    placeInstrument(leg);
    // Out of bg, or the scrolling would carry the runner off to the left.
    runner()->object().setParent(objectPointer());
    runner()->isRunning = true;
    characterFace->picture = runner()->face;
    bar->show();
    isScrolling = areLanesOpen = true;
    enterLane();
    if (!isTutorialComplete) {
        hand->startPos = {runnerX + 1.6f, lowest};
        hand->endPos = hand->startPos + Vec2{0, highest - lowest};
        hand->show();
    }
    // One interval more than there are notes, as songSelect() waits before the first note as well
    // as after the last: 8 notes at 0.5 s make 4.5 s.
    float filled = (leg + 1) / 3.f, length = laneAudio->interval * static_cast<float>(laneAudio->knowSongLength(leg) + 1);
    number(fillBarImage->fill, filled, length, [this](float fill) { fillBarImage->fill = fill; }).ease(Ease::linear);
    co_await laneAudio->songSelect(leg);
    isScrolling = false;
    hideHint();
    runner()->isRunning = false;
    colouredFillBarMusicNotes.at(leg)->show();
}

/// Where the runner will be when the song ends.
void MusicRelayManager::placeInstrument(int leg) {
    auto notes = static_cast<float>(laneAudio->knowSongLength(leg));
    float beat = speed * laneAudio->interval;
    // With 8 notes and a beat of 2.22 units it starts at 1.8 + 9 * 2.22 = 21.8 and has come to 1.8
    // when the scrolling stops.
    instruments.push_back(copyAt(runner()->instrument, {landingX + beat * (notes + 1), ground}, bg));
    // The runner comes to each note when it sounds.
    Rect room{{runnerX + beat, lowest}, {runnerX + beat * notes, highest}};
    seatListeners(leg, spawnedCollectables(leg, laneAudio->knowSongLength(leg), room));
}

/// Beneath the high notes, and on clouds above the low ones: the runner passes on the other side.
void MusicRelayManager::seatListeners(int leg, const std::vector<Ref<Collectable>>& notes) {
    constexpr float middle = (lowest + highest) / 2;
    constexpr size_t first = 1, apart = 3;
    auto fromMiddle = [](auto& note) { return std::abs(note->position().y - middle); };
    size_t seats = listeners.size() / 3;
    for (size_t i = 0; i < seats; i++) {
        // Of notes 1 and 2, then 4 and 5, and so on, the one farther from the middle height gets
        // the listener, which leaves the runner more room. The song needs at least three notes for
        // each seat.
        auto note = std::ranges::max(std::span(notes).subspan(first + i * apart, 2), {}, fromMiddle);
        bool isAbove = note->position().y < middle;
        note->listener = copyAt(listeners.at(leg * seats + i), {note->position().x, isAbove ? inClouds : ground}, bg);
        note->listener->child("Cloud")->setShown(isAbove);
    }
}

std::vector<Ref<Collectable>> MusicRelayManager::spawnedCollectables(int song, size_t count, Rect room) {
    constexpr int steps = 8;
    // Needs a count of at least 2, no more than the song has, and two different tones among them,
    // because the shares below divide by count - 1 and by the range of tones.
    auto tones = std::span(laneAudio->songList.at(song).noteNumber).first(count);
    auto [deepest, highest] = std::ranges::minmax(tones);
    std::vector<Ref<Collectable>> notes;
    for (size_t i = 0; i < count; i++) {
        float along = static_cast<float>(i) / static_cast<float>(count - 1);
        // Pitch becomes height: with tones from 0 to 7 in a room from -1.5 to 0.9, tone 2 lies 2/7
        // of the way up, at about -0.81.
        float high = static_cast<float>(tones[i] - deepest) / static_cast<float>(highest - deepest);
        Vec2 place{mix(room.min.x, room.max.x, along), mix(room.min.y, room.max.y, high)};
        notes.push_back(copyAt(allCollectables.at(tones[i]), place, bg)->get<Collectable>());
        if (i == 0) continue;
        auto line = copyAt(way, notes[i - 1]->position(), bg)->get<LineDrawing>();
        Vec2 on = place - notes[i - 1]->position();
        // Nine points, measured from the previous note; x grows evenly while y is eased, which
        // bends the line into an S.
        for (int step = 0; step <= steps; step++) {
            float share = static_cast<float>(step) / steps;
            line->points.push_back({on.x * share, on.y * eased(Ease::sineInOut, share)});
        }
        notes[i]->way = line;
    }
    return notes;
}

/// It joins the tail. When that is long enough, the oldest one flies away.
void MusicRelayManager::pickUp(Ref<Object> item) {
    constexpr size_t longest = 6;
    copyAt(popParticle, item->position());
    play(picked, {.overlaps = true});
    if (auto line = item->get<Collectable>()->way) line->colour = shine;
    if (auto fan = item->get<Collectable>()->listener) delight(fan);
    item->setParent(objectPointer());
    item->get<Animator>()->setOn(false);
    scaleTo(item, 0.75f, 0.3f);
    tail.insert(tail.begin(), item);
    if (tail.size() <= longest) return;
    auto oldest = tail.back();
    // Off the list before it shrinks, so leadTail() lets go of it and playTail() can't meet an
    // object about to be destroyed. This happens from the seventh pick-up on.
    tail.pop_back();
    scaleTo(oldest, 0, 0.3f).then([oldest] { oldest->destroy(); });
}

/// It dances, and comes down from its cloud once the runner has passed.
void MusicRelayManager::delight(Ref<Object> fan) {
    constexpr float hasPassed = 0.7f;
    fan->get<Animator>()->play("dance");
    punchScale(fan, {0.15f, 0.25f}, 0.5f);
    copyAt(objectTemplate("core/effects/hearts"), fan->position() + Vec2{0, 1.5f});
    audience.push_back(fan);
    if (fan->child("Cloud")->isShown())
        moveLocal(fan, fan->localPosition() - Vec2{0, inClouds - ground}, 0.4f).after(hasPassed).ease(Ease::quadIn);
}

/// One flies after the other, and all make the runner's waves.
void MusicRelayManager::leadTail() {
    constexpr float apart = 0.85f, haste = 0.22f;
    Vec2 ahead = runner()->position() + Vec2{-0.4f, -0.2f};
    for (auto& item : tail) {
        Vec2 behind{ahead.x - apart, ahead.y + 0.08f * std::sin(static_cast<float>(frameCount()) * 0.12f + ahead.x)};
        // Covers 22 percent of the gap in each frame. The next item follows from where this one
        // really is, so the runner's turns ripple down the tail.
        item->setPosition(mix(item->position(), behind, haste));
        ahead = item->position();
    }
}

/// All that was picked up jumps into the instrument, with a run on the harp.
Routine MusicRelayManager::playTail(Ref<Object> instrument) {
    constexpr int harp = 4;
    // Emptied first: frame() would otherwise go on pulling the things into line while they jump.
    auto things = std::exchange(tail, {});
    Vec2 top = instrument->child("Top")->position();
    int number = 0;
    for (auto& thing : things) {
        // The number is captured by value, as the next jump starts after 0.18 s while this one
        // takes 0.35 s. It counts from the newest thing, at the front of the tail.
        jump(thing, top, 2, 1, 0.35f).then([this, thing, instrument, top, number] {
            laneAudio->playNote(harp, number);
            RisingNote::rise(note, top + Vec2{number % 2 ? 1.8f : -1.8f, 0.6f}, 1);  // beside the runner's face
            instrument->get<Animator>()->play("tap");
            thing->destroy();
        });
        number++;
        co_await seconds(0.18f);
    }
}

Routine MusicRelayManager::jumpToInstrument(int leg) {
    auto one = runner();
    auto instrument = instruments.at(leg);
    one->object().setParent(bg);
    one->playCharacterAnimation("Air");
    Vec2 landing = instrument->child("Top")->position() + Vec2{0, 1};
    int hops = std::max(1, static_cast<int>(distance(one->position(), landing)) / 3);
    co_await jump(one, landing, 1, hops, 2);
    one->playCharacterAnimation("Happy");
    instrument->get<Animator>()->play("tap");
    copyAt(objectTemplate("core/effects/success"), landing);
    co_await playTail(instrument);
    play(randomOf(gameWinSound));
    co_await seconds(1);
}

// ---- The end

/// Dara and the others come to the last runner, each with its instrument, and they play together.
Routine MusicRelayManager::gather() {
    constexpr float between = 3.4f, widest = 6.8f, tallest = 4.5f, patience = 0.9f;
    constexpr size_t tones = 8;
    bar->hide();
    auto camera = mainCamera();
    Vec2 view = camera->view().size();
    // A 16:9 view asks for 6.8 * 9 / 16 = 3.8 and gets the minimum of 4.5; a 4:3 view gets 5.1.
    // The view counts by its proportions, so the zoom at this moment doesn't matter.
    float close = std::max(tallest, widest * view.y / view.x), floor = camera->position().y - 0.55f * close;
    zoomTo(camera, close / camera->object().localScale().y, 1);
    // This sweep and the next must come before the score is laid out, or they would take its notes
    // and lines too.
    for (auto& item : findAll<Collectable>()) scaleTo(item, 0, 0.5f);
    for (auto& line : findAll<LineDrawing>()) line->destroy();
    Vec2 there = Vec2{between / 2, floor} - instruments.back()->position();
    concert->colour.a = 0;
    concert->object().show();
    fade(concert, 1, 1);
    moveLocal(lanes, lanes->localPosition() + Vec2{0, there.y}, 1);
    // Awaited, because the places below are world positions: anything put into bg during the slide
    // would be carried past them. The zoom takes the same second, so inviteAudience() can read the
    // final edge of the view.
    co_await moveLocal(bg, bg->localPosition() + Vec2{there.x, 0}, 1);
    dara->object().setPosition({-1.5f * between, floor});
    dara->play("dara with flute");
    for (int i = 0; i < 2; i++) {
        auto one = runners.at(i);
        Vec2 place{i ? 1.5f * between : -between / 2, floor};
        instruments[i] = copyAt(one->instrument, place, bg);
        one->object().setPosition({i ? 9.f : -9.f, 4});
        one->playCharacterAnimation("Air");
        jump(one, instruments[i]->child("Top")->position() + Vec2{0, 1}, 1.5f, 1, 1.2f);
    }
    inviteAudience(floor);
    co_await seconds(1.2f);
    for (auto& one : runners) {
        one->playCharacterAnimation("Happy");
        one->get<Collider>()->setOn(false);  // each touch plays the next note of the tune, wherever it is
    }
    // The song lies at their feet.
    float bottom = camera->position().y - close;
    // The last leg's song again, which must have eight tones; playTogether() takes its notes from
    // the same song, so sound and picture agree.
    score = spawnedCollectables(leg, tones, {{-1.4f * between, bottom + 0.5f}, {1.4f * between, bottom + 1.1f}});
    for (auto& one : score) {
        one->get<Collider>()->setOn(false);
        one->object().setLocalScale(0.65f);
    }
    for (int i = 0; i < static_cast<int>(tones); i++) {
        co_await nextTouch(patience);
        co_await playTogether(i);
    }
    circleMaskForGameEndTransition->setPosition(runners.back()->position() + Vec2{0, 0.5f});
}

/// Whoever has danced on the way comes along, as many as a wide view has room for beside the musicians.
void MusicRelayManager::inviteAudience(float floor) {
    constexpr float musicians = 6.5f, room = 1.7f;
    float edge = mainCamera()->view().max.x;
    for (size_t i = 0; i < audience.size(); i++) {
        // From the last delighted backwards. Even i stands to the right, odd i to the left, in
        // pairs at 7.35, 9.05 and so on; with an edge at 8.5 the first pair fits (8.2) and the
        // second (9.9) stays hidden.
        auto& fan = audience[audience.size() - 1 - i];
        float side = i % 2 ? -1.f : 1.f, x = musicians + room * (static_cast<float>(i / 2) + 0.5f);
        fan->setShown(x + room / 2 < edge);
        if (!fan->isShown()) continue;
        fan->child("Cloud")->hide();
        scaleTo(fan, 0.85f * fan->localScale(), 1);
        fan->setPosition({side * (edge + 2), floor});
        jump(fan, {side * x, floor}, 1, 3, 1);
    }
}

/// One after the other has a note, and all have the last one.
Routine MusicRelayManager::playTogether(int beat) {
    bool isLast = beat + 1 == static_cast<int>(score.size());
    auto& tone = score.at(beat);
    if (tone->way) tone->way->colour = shine;
    scaleTo(tone, 0.95f, 0.3f).ease(Ease::backOut);
    copyAt(popParticle, tone->position());
    for (int i = 0; i < 3; i++) {
        if (!isLast && i != beat % 3) continue;
        laneAudio->playNote(runners[i]->soundSet(1), laneAudio->songList.at(leg).noteNumber.at(beat));
        instruments[i]->get<Animator>()->play("tap");
        RisingNote::rise(note, runners[i]->position() + Vec2{1.6f, 0.6f}, 1);
        if (isLast) co_await seconds(0.15f);
    }
    co_await seconds(isLast ? 0.8f : 0.15f);
}

// ---- Lanes

void MusicRelayManager::enterLane() {
    runner()->enterLane(currentLane());
    // songSelect() reads this at each note, so the tune changes its sound in mid-song without a
    // restart.
    laneAudio->laneNumber = runner()->soundSet(currentLane());
}

void MusicRelayManager::frame() {
    if (isScrolling) bg->setPosition(bg->position() - Vec2{speed * frameSeconds(), 0});
    if (!tail.empty()) leadTail();
    listenToFinger();
    if (areLanesOpen) followFinger();
}

/// The runner is led up and down, or sent there by a quick swipe.
void MusicRelayManager::listenToFinger() {
    if (isPointerPressed() && areLanesOpen && !isPointerOverInterface()) {
        mousePosDown = pointer().position();
        isLed = true;
        ledFor = 0;
    }
    if (!isLed) return;
    ledFor += frameSeconds();
    Vec2 finger = pointer().position();
    float swiped = finger.y - mousePosDown.y;
    bool isSwipe = ledFor < quick && std::abs(swiped) > wayToGo;
    // A finger that goes from -1 to 0.3 within 0.2 s has swiped 1.3, so the goal is 0.9, not 0.3.
    // Once 0.4 s are over, a held finger leads by its own height again.
    goal = isSwipe ? (swiped > 0 ? highest : lowest) : std::clamp(finger.y, lowest, highest);
    isLed = !isPointerReleased() && isPointerDown();
}

void MusicRelayManager::followFinger() {
    constexpr float haste = 10, middle = (lowest + highest) / 2, clearly = 0.3f;
    auto one = runner();
    // At 60 frames a second a sixth of the gap is closed per frame; the cap at 1 keeps a frame
    // longer than 0.1 s from overshooting.
    float y = mix(one->position().y, goal, std::min(1.f, haste * frameSeconds()));
    one->setPosition({runnerX, y});
    // The lane changes at 0 on the way up and at -0.6 on the way down, so a runner hovering around
    // the middle, -0.3, doesn't flicker between the two.
    if (isInUpperLane ? y > middle - clearly : y < middle + clearly) return;
    isInUpperLane = !isInUpperLane;
    hideHint();
    isTutorialComplete = true;
    play(swish, {.overlaps = true});
    enterLane();
}

}  // namespace music_relay
