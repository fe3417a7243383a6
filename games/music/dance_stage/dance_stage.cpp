/*
 * Runs the stage: the lights come down, the fox runs in, and only then do the song, the bubbles,
 * the lamps and the floor begin, each in an endless routine of its own. Popped bubbles call back
 * to dress the fox, choose its dance or fetch the frog. Dances are timed from musicStart, which is
 * set anew with each song, so the steps stay on the beat.
 */
#include "games/music/dance_stage/dance_stage.h"

#include "core/sound_manager/in_beat.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/in_step.h"

namespace dance_stage {

constexpr float beat = 0.5f;

Routine DanceStageGame::open() {
    co_await seconds(1.5f);
    for (auto& ball : mirrorBalls) move(ball, {ball->position().x, 3}, 1).ease(Ease::linear);
    play(lightsOn);
    fox->play("run");
    // The opening waits for this run, so no bubble rises before the fox is in the middle.
    co_await move(fox, {0, fox->position().y}, 1.3f);
    fox->play("groove");
    playSong(randomInt(0, 2));
    run(sendBubbles());
    run(moveLamps());
    run(lightFloor());
    scaleTo(night, 0, 1.5f);
}

// ---- Music

void DanceStageGame::playSong(int number) {
    song = number;
    SoundManager::instance->playMusic(songs.at(number), true);
    musicStart = playedTime();
}

void DanceStageGame::dance(const std::string& name) {
    // Starts the dance as far in as the beat has gone: 10.3 seconds into the song, that is 0.3
    // seconds.
    fox->playFrom(name, static_cast<float>(std::fmod(playedTime() - musicStart, beat)));
}

/// A giggle in between takes its own time, so that the fox goes on with its dance.
void DanceStageGame::frame() {
    // Before the first song musicStart is 0, and the run of the opening is not fitted to a beat.
    if (fox->state() == "giggle")
        fox->speed = 1;
    else if (musicStart > 0)
        keepInBeat(*fox, playedTime() - musicStart, beat);
}

// ---- Bubbles

/// The first one, which goes to the end of the list.
template <class T>
static T takeTurn(std::vector<T>& list) {
    // From a, b, c it makes b, c, a and returns a. The list must not be empty.
    std::ranges::rotate(list, list.begin() + 1);
    return list.back();
}

Routine DanceStageGame::sendBubbles() {
    int pass = static_cast<int>(garments.size() + costumes.size() + dances.size());
    // Set after a whole pass, so garments come in their given order during the first one.
    for (;; mixesGarments = true) {
        shuffle(costumes);
        for (int i = 0; i < pass; i++) {
            sendBubble(i);
            co_await seconds(1.25f);
        }
    }
}

/// Over the middle of the stage.
static float overStage() { return static_cast<float>(randomInt(-4, 4) - randomInt(0, 2)); }

void DanceStageGame::sendBubble(int number) {
    // Bubbles 3, 6, 9 are dances and 5, 10, 20 are costumes; 15 fits both and is a dance. Number 0
    // would fit both too, but is a garment like the rest.
    bool isDance = number % 3 == 0 && number != 0, isCostume = !isDance && number % 5 == 0 && number != 0;
    Vec2 start{overStage(), isDance || isCostume ? -7.f : -7.5f};
    auto bubble = copyAt(takeTurn(isDance ? dances : isCostume ? costumes : garments), start);
    move(bubble, {overStage(), 18.5f}, 12).ease(Ease::linear).then([bubble] { bubble->destroy(); });
}

void DanceStageGame::dressPart(const std::string& part, const Garment& garment) {
    auto top = fox->object().child("Top")->get<DressedPart>();
    if (part == "Legs" && top->worn().layer == "dress") top->wear({});  // it would hide them
    fox->object().child(part)->get<DressedPart>()->wear(garment);
    playDressSound();
}

void DanceStageGame::dressAll(const std::vector<Garment>& costume) {
    copyAt(newCostume, {0, 0});
    dress(fox->object().allBelow<DressedPart>(), costume);
    playDressSound();
}

void DanceStageGame::playDressSound() { play(takeTurn(dressSounds), {.overlaps = true}); }

// ---- Lights

Routine DanceStageGame::moveLamps() {
    for (;;) {
        for (int i = 0; i < 5; i++) {
            // Not waited for: a sweep takes two turns of 0.25 seconds, just the half second until
            // the next one starts.
            run(sweep());
            co_await seconds(0.5f);
        }
        co_await seconds(1);
        for (int i = 0; i < 16; i++) {
            // The last round, 15, is odd and leaves the lamps lit. Off and on take 0.4 seconds
            // together, which makes two and a half flashes a second.
            for (auto& lamp : {leftLamp, rightLamp}) lamp->child(0)->setShown(i % 2 == 1);
            co_await seconds(0.2f);  // three flashes a second, or more, are bad for some children
        }
    }
}

Routine DanceStageGame::sweep() {
    constexpr float time = 0.25f;
    turnTo(leftLamp, 30, time);
    // Both lamps turn for the same time, so waiting for one is enough.
    co_await turnTo(rightLamp, -30, time);
    turnTo(leftLamp, -30, time);
    turnTo(rightLamp, 30, time);
}

Routine DanceStageGame::lightFloor() {
    for (;;)
        for (auto& picture : floorPictures) {
            floor->picture = picture;
            co_await seconds(0.5f);
        }
}

// ---- The frog

void DanceStageGame::callFrog(bool isFromLeft) {
    // Both are needed: the routine could still send the frog home later, and a jump under way
    // would pull against the new visit.
    frogVisit.stop();
    motion::stopAll(frog);
    frogVisit = run(visit(isFromLeft ? -1 : 1));
}

Routine DanceStageGame::visit(float side) {
    constexpr float ground = -1.7f;
    Vec2 outside{side * 15, ground};
    frog->setPosition(outside);
    jump(frog, {side * 3.9f, ground}, 5, 1, 1.5f).then([this] { play(randomOf(frogSounds)); });
    // Counted from the start of the jump, which takes 1.5 seconds, so the frog sits for another
    // 1.5 before it leaves.
    co_await seconds(3);
    jump(frog, outside, 5, 1, 1.5f);
}

}  // namespace dance_stage
