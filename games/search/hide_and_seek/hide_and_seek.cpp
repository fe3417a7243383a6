#include "games/search/hide_and_seek/hide_and_seek.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "engine/while.h"

namespace hide_and_seek {

namespace {
constexpr float hidden = -2.9f;  ///< how far an animal's feet are above the ground

HideAndSeekGame& game() { return *HideAndSeekGame::instance; }
}  // namespace

// ---- Hiding places

void HidingPlace::created() {
    std::vector<Ref<Object>> free;
    for (auto& one : animals)
        if (!game().isTaken(*one)) free.push_back(one);
    if (free.empty()) return hide();
    cover = object().child("Front");
    hider = copy(randomOf(free), hideout)->get<Hider>();
    measure();
    animal()->setLocalPosition(restPlace());
    answerAllOver();
    game().places.push_back(this);
}

/// Covers and animals are of all sizes. It shows its ears at first, and then its face.
void HidingPlace::measure() {
    constexpr float ears = 0.7f, face = 0.7f, halfFace = 0.2f;
    auto figure = animal()->getBelow<Figure>();
    float top = boundsOf(*cover).max.y, head = boundsOf(figure->object()).max.y, mouth = figure->point("mouth").y;
    float size = hideout->scale().y;
    out = (top + face - mouth) / size;
    peeking = (hider->looksOut ? top + halfFace - mouth : top + ears - head) / size;
}

/// The whole cover, and whoever looks out above it all the time.
void HidingPlace::answerAllOver() {
    auto box = get<Box>();
    float scale = object().scale().y;
    Rect seen = boundsOf(*cover);
    auto coverBox = object().add<Box>();
    coverBox->size = seen.size() * Vec2{0.9f, 1} / scale;
    coverBox->offset = (seen.middle() - position()) / scale;
    if (!hider->looksOut) return;
    float more = (boundsOf(*animal()).max.y - box->bounds().max.y) / scale;
    box->size = *box->size + Vec2{0, more};
    box->offset = *box->offset + Vec2{0, more / 2};
}

void HidingPlace::started() {
    if (hider) run(giveAway());
}

std::string HidingPlace::animalName() const { return hider->object().getBelow<Figure>()->figureName(); }

Vec2 HidingPlace::restPlace() const { return {0, hider->looksOut && !hasLeft ? peeking : hidden}; }

Routine HidingPlace::giveAway() {
    for (;;) {
        co_await seconds(randomFloat(3, 7));
        if (!isBusy && !hasLeft) peek();
    }
}

void HidingPlace::peek() {
    bool isSought = game().sought == this;
    if (isSought && game().isInView(this)) play(game().peekSound);
    shakeTurn(cover, 4, 0.6f);
    motion::stopAll(animal());  // it may be on its way down
    moveLocal(animal(), {0, peeking}, 0.3f).ease(Ease::backOut);
    moveLocal(animal(), restPlace(), 0.3f).after(isSought ? 1.6f : 0.9f);
}

void HidingPlace::leave() {
    hasLeft = true;
    motion::stopAll(animal());
    moveLocal(animal(), restPlace(), 0.3f);
}

void HidingPlace::tapped() {
    if (!motion::isAnyRunning(cover)) punchScale(cover, {0, 0.15f}, 0.5f);
    if (game().isLocked || isBusy) return play(game().decoySound);
    bool isRight = game().sought == this;
    if (isRight) game().found();
    run(show(isRight));
}

Routine HidingPlace::show(bool isRight) {
    While showing(isBusy);
    motion::stopAll(animal());
    if (!hider->looksOut) {
        play(game().jumpSound, {.overlaps = true});
        co_await moveLocal(animal(), {0, out}, 0.4f).ease(Ease::backOut);
    }
    if (isRight)
        rightReaction();
    else
        wrongReaction();
    co_await seconds(1.5f);
    co_await moveLocal(animal(), restPlace(), 0.4f);
}

void HidingPlace::rightReaction() {
    play(hider->voice, {.overlaps = true});
    play(game().rightSound);
    animal()->getBelow<Animator>()->play("happy");
    copyAt(game().success, position() + Vec2{0, 2});
}

void HidingPlace::wrongReaction() {
    play(game().wrongSound, {.overlaps = true});
    animal()->getBelow<Animator>()->play("no");
}

void Decoy::tapped() {
    play(game().decoySound, {.overlaps = true});
    play(voice);
    get<Animator>()->playAnew("tap");
}

void MagnifyingGlass::tapped() {
    if (game().isLocked) return play(game().peekSound);
    punchScale(this, {0.1f, 0.1f}, 0.4f);
    play(game().lensSound);
    if (game().isHintGiven) game().showPlace();
}

// ---- The landscape

void HideAndSeekGame::started() {
    beginGame();
    lock(true);
    layOut();
    run(passBy());
}

void HideAndSeekGame::layOut() {
    constexpr int shownLandscapes = 4;
    constexpr float width = 23.94f;
    shuffle(landscapes);
    for (int i = -1; i <= shownLandscapes; i++) {
        Vec2 place{static_cast<float>(i - 1) * width, 0};
        bool isOutside = i < 0 || i == shownLandscapes;
        copy(isOutside ? beyond : landscapes.at(i), land)->setLocalPosition(place);
        if (i >= 0) copy(border, land)->setLocalPosition(place - Vec2{width / 2, 0});
    }
}

bool HideAndSeekGame::isTaken(const Object& animal) const {
    return std::ranges::any_of(places, [&](auto& one) { return one->hider->name() == animal.name; });
}

void HideAndSeekGame::lock(bool on) { isLocked = strip->isLocked = on; }

/// All of it passes by once.
Routine HideAndSeekGame::passBy() {
    constexpr float toTheEnd = 1000;
    co_await seconds(0.3f);
    strip->scrollTo(-toTheEnd, 0.9f);
    co_await seconds(0.95f);
    strip->scrollTo(toTheEnd, 1.3f);
    co_await seconds(1.35f);
    strip->scrollTo(0, 0.5f);
    co_await seconds(0.5f);
    co_await seekNext();
}

bool HideAndSeekGame::isInView(const Ref<Object>& place) const {
    Rect view = mainCamera()->view();
    return place->position().x > view.min.x + 1 && place->position().x < view.max.x - 1;
}

// ---- Who is looked for

Routine HideAndSeekGame::seekNext() {
    lock(true);
    sought = nullptr;
    if (soughtCount == animalsToFind) {
        endGame();
        co_return;
    }
    Vec2 size = lens->localScale();
    play(lensSound);
    scaleTo(lens, size * 1.75f, 0.4f);
    co_await moveLocal(lens, lensCentre - lens->parent()->localPosition(), 0.4f);
    std::swap(places.at(soughtCount), places.at(randomInt(soughtCount, static_cast<int>(places.size()))));
    sought = places[soughtCount++];
    inLens->become(sought->animalName());
    inLens->object().setLocalScale(sought->hider->object().getBelow<Figure>()->object().localScale() * 0.72f);
    inLens->show();
    inLens->get<Animator>()->play("wave");
    play(sought->hider->voice);
    co_await seconds(1.1f);
    play(lensSound);
    scaleTo(lens, size, 0.4f);
    co_await moveLocal(lens, {}, 0.4f);
    lock(false);
    hint = run(giveHint());
}

void HideAndSeekGame::found() {
    hint.stop();
    hintCircle->hide();
    isHintGiven = false;
    lock(true);
    float share = static_cast<float>(soughtCount) / static_cast<float>(animalsToFind);
    number(progress->fill, share, 1, [this](float now) { progress->fill = now; });
    party.at(soughtCount - 1)->become(sought->animalName());
    after(1.7f, [this] { run(seekNext()); });
}

// ---- Hints

Routine HideAndSeekGame::giveHint() {
    co_await seconds(hintDelay);
    hintCircle->setParent(sought, false);
    hintCircle->setLocalPosition({0, 0.9f});
    hintCircle->show();
    isHintGiven = true;
    showPlace();
}

void HideAndSeekGame::showPlace() {
    if (!isInView(sought)) {
        constexpr float time = 1.2f;
        lock(true);  // a push would stop it
        strip->scrollTo(strip->place() - sought->position().x, time);
        after(time, [this] { lock(false); });
    }
    sought->peek();
}

/// First where to look, by and by also where it is.
HelpingHand::Move HideAndSeekGame::nextMove() {
    if (isLocked || !sought || strip->isMoving()) return {};
    if (isInView(sought)) return isHintGiven ? HelpingHand::Move{sought, nullptr} : HelpingHand::Move{};
    float side = sought->position().x > 0 ? 1 : -1;
    pushFrom->setPosition({2.5f * side, 2.5f});
    pushTo->setPosition({-2.5f * side, 2.5f});
    return {pushFrom, pushTo};
}

void HideAndSeekGame::endGame() {
    play(cheerSound);
    scaleTo(lens, 0, 0.4f);
    for (auto& place : places) place->leave();  // nobody looks out behind the guests' heads
    auto rise = [this](Ref<Object> thing, float delay) {
        Vec2 place = thing->localPosition();
        thing->setLocalPosition(place - Vec2{0, 8});
        thing->show();
        moveLocal(thing, place, 0.6f).after(delay).ease(Ease::backOut);
    };
    rise(lawn, 0);
    for (size_t i = 0; i < party.size(); i++) rise(party[i], 0.3f + 0.15f * static_cast<float>(i));
    gameOver();
}

}  // namespace hide_and_seek
