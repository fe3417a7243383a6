#include "games/halloween/monster_musical/monster_musical.h"

#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/audio_source.h"
#include "engine/camera.h"
#include "engine/finger_holds.h"
#include "engine/sprite.h"

namespace monster_musical {

// ---- Monsters

constexpr float aStep = 0.6f;
constexpr int singerInFront = Drag::heldInFront / 2, leaverInFront = singerInFront / 2;

void Monster::pressed() {
    MonsterMusicalGame& scene = *MonsterMusicalGame::instance;
    if (!scene.isOpen()) return;
    if (isAsleep) return wake();
    if (scene.singer == Ref<Monster>(this)) {
        scene.singer = nullptr;
        scene.setLights(false);
    }
    hop.finish();
    Drag::pressed();
}

void Monster::wake() {
    isAsleep = false;
    animator->play("wakes");
    MonsterMusicalGame& scene = *MonsterMusicalGame::instance;
    play(randomOf(scene.monsterSounds), {.overlaps = true});
    scene.hasWoken();
}

void Monster::released() {
    if (!isDragged) return;
    endHold();
    auto any = [](SoloStage&) { return true; };
    if (auto stage = isTouchLost() ? nullptr : firstUnder<SoloStage>(any, {})) return takeStage(*stage);  // not from beside it
    stopSong();
    if (isOnlyTapped() && distance(position(), homePlace) < aStep)  // and not carried along with the street
        toggleMusic();
    else
        stopMusic();
    walkHome();
}

void Monster::takeStage(SoloStage& stage) {
    MonsterMusicalGame& scene = *MonsterMusicalGame::instance;
    if (scene.singer) scene.singer->leaveStage();
    scene.singer = this;
    isOnStage = true;
    comeForward(singerInFront);
    hop = jump(this, stage.singerPlace->position(), 0.4f, 1, 0.25f);
    settle();
    letTakeAgain();
    setCollider(true);
    stopMusic();
    perform(song, "sing");
    scene.setLights(true);
    scene.hasSung();
}

void Monster::leaveStage() {
    stopSong();
    setCollider(false);
    comeForward(leaverInFront);
    walkHome();
}

void Monster::toggleMusic() {
    if (isPlaying())
        stopMusic();
    else
        perform(music, tapState);
}

void Monster::perform(const AudioClip& part, const std::string& state) {
    auto& band = MonsterMusicalGame::instance->band;
    band->join(part);
    band->lead(animator, state);
    notes->play();
}

void Monster::stop(const AudioClip& part) {
    MonsterMusicalGame::instance->band->leave(part);
    if (!isSinging() && !isPlaying()) notes->stop();
}

void Monster::walkHome() {
    hop.stop();
    if (distance(position(), homePlace) > aStep) {
        animator->play("walk");
        Vec2 size = object().localScale();
        object().setLocalScale({std::copysign(size.x, homePlace.x - position().x), size.y});
    }
    glideHome();
}

void Monster::arrivedHome() {
    Drag::arrivedHome();
    comeForward(0);
    isOnStage = false;
    Vec2 size = object().localScale();
    object().setLocalScale({std::abs(size.x), size.y});
    if (!isPlaying()) animator->play("idle");
}

void Monster::comeForward(int orders) { shiftOrder(this, orders - std::exchange(forward, orders)); }

bool Monster::isSinging() const { return MonsterMusicalGame::instance->band->isPlaying(song); }
bool Monster::isPlaying() const { return MonsterMusicalGame::instance->band->isPlaying(music); }
void Monster::stopSong() { stop(song); }
void Monster::stopMusic() { stop(music); }

// ---- The view

bool ScrollCamera::isFree() const { return MonsterMusicalGame::instance->piano->touchRecorder.empty() && !Drag::isAnyHeld(); }

/// One that sleeps is only pushed along with the street.
Ref<Object> ScrollCamera::carriedBy(const Finger& finger) const {
    auto held = draggedBy(finger);
    auto monster = held ? held->get<Monster>() : nullptr;
    return monster && monster->isDragged ? held : nullptr;
}

void DarkEyes::lateFrame() {
    if (whose) setPosition((whose->point("eye_r") + whose->point("eye_l")) / 2);
    Vec2 way = mainCamera()->position() - position();
    pupils->setLocalPosition(Vec2{std::clamp(way.x / 4, -1.f, 1.f), std::clamp(way.y / 4, -1.f, 1.f)} * 0.09f);
}

// ---- Keys

void ToothPiano::playKey(Key key) {
    SoundManager::instance->playOn(key->get<AudioSource>());
    show(key, tiles);
    animator->play("tap");
    makeNote(key->position() - Vec2{0, 1}, 1.5f, key->object().parent()->parent());
}

void ToothPiano::rest(Key key) { show(key, tilesAtRest); }

void ToothPiano::show(const Key& key, const std::vector<Picture>& looks) {
    key->get<Sprite>()->picture = looks.at(key->object().index());
}

// ---- The street

void MonsterMusicalGame::started() {
    beginGame();
    letEachFingerHold();
    run(hintToWake());
    fade(darkness, 0, 3).after(3).ease(Ease::linear).then([this] { darkness->hide(); });
}

Routine MonsterMusicalGame::hintToWake() {
    co_await seconds(4);
    if (needsHint[0]) hintArrows.at(0)->show();
}

Routine MonsterMusicalGame::hintToSing() {
    co_await seconds(2);
    if (needsHint[1]) hintArrows.at(1)->show();
}

void MonsterMusicalGame::hasWoken() {
    needsHint[0] = false;
    hintArrows.at(0)->hide();
    run(hintToSing());
}

void MonsterMusicalGame::hasSung() {
    needsHint[0] = needsHint[1] = false;
    for (auto& arrow : hintArrows) arrow->hide();
}

void MonsterMusicalGame::setLights(bool areOn) {
    for (auto& light : {moon, stageAnimator}) areOn ? band->lead(light, "tap") : light->play("idle");
}

/// Wake somebody; then bring somebody to the stage. Where neither is in view, the street is there to be explored. The crocodile
/// behind its door is awake, but out of reach.
HelpingHand::Move MonsterMusicalGame::nextMove() {
    if (!isOpen() || !needsHint[1]) return {};
    Rect view = mainCamera()->view();
    Vec2 middle = stage->singerPlace->position();
    if (!needsHint[0] && !view.holds(middle)) return {};
    Ref<Monster> nearest;
    for (auto& one : findAll<Monster>()) {
        if (one->isAsleep != needsHint[0] || !one->get<Collider>()->isOn() || !view.holds(one->position())) continue;
        if (!nearest || distance(one->position(), middle) < distance(nearest->position(), middle)) nearest = one;
    }
    if (!nearest) return {};
    return {nearest->objectPointer(), needsHint[0] ? nullptr : stage->objectPointer()};
}

}  // namespace monster_musical
