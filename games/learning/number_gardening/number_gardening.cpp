#include "games/learning/number_gardening/number_gardening.h"

#include "core/counting/counting.h"
#include "core/drag/onlooker.h"
#include "core/game_frame/closing_circle.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/group.h"

namespace number_gardening {

namespace {
auto& garden() { return *NumberGardeningGame::instance; }
}  // namespace

// ---- The guests

Routine Guest::comeUp(Vec2 to) {
    show();
    play(AudioClip("molehill-rumbles"));
    co_await move(this, to, 1).ease(Ease::backOut);
    act("hungry");
}

Routine Guest::goDown(Vec2 to) {
    co_await move(this, to, 1).ease(Ease::backIn);
    hide();
}

Routine Guest::eat(Ref<Object> vegetable) {
    act("open");
    scaleTo(vegetable, 0.7f, 0.5f);
    co_await move(vegetable, mouth->position(), 0.5f);
    act("eat");
    play(eatingSound);
    co_await scaleTo(vegetable, 0, 0.5f);
    vegetable->destroy();
}

// ---- Sprouts and vegetables

void Sprout::pressed() {
    get<Collider>()->setOn(false);
    play(tapSound);
    scaleTo(this, 0, 0.5f).ease(Ease::backIn).then([this] { garden().growVegetable(this); });
}

void Vegetable::created() {
    Drag::created();
    setCollider(false);
}

void Vegetable::pressed() {
    Drag::pressed();
    if (isDragged) scaleTo(this, 1.3f, 0.5f);
}

void Vegetable::released() {
    if (isLetGo() && firstUnder<Guest>([](auto&) { return true; }, {1.5f, 1.5f})) {
        accept();
        garden().run(garden().feed(this));
    } else if (isDragged) {
        scaleTo(this, 1, 0.5f);
    }
    Drag::released();
}

// ---- The game

void NumberGardeningGame::started() {
    beginGame();
    shuffle(vegetables);
    shuffle(guests);
    for (auto& guest : guests) guest->hide();
    makeNumber();
}

void NumberGardeningGame::makeNumber() {
    traced = copy(numbers.at(round), numberPlace)->get<TracedNumber>();
    size_t following = std::min<size_t>(round + 1, numbers.size() - 1);
    nextNumber = copy(numbers.at(following), nextNumberPlace);
    traced->onPassDone.listen(this, &NumberGardeningGame::nextPass);
    traced->onStart.listen(this, &NumberGardeningGame::stopHint);
    traced->onPause.listen(this, [this] {
        stopHint();
        pendingHint = after(0.5f, &NumberGardeningGame::showLine);
    });
    traced->say();
    nextPass(TracedNumber::none);
}

void NumberGardeningGame::nextPass(TracedNumber::Pass done) {
    if (done != TracedNumber::none) cheerAll();
    if (done == TracedNumber::water) {
        run(growSprouts());
        return;
    }
    auto next = static_cast<TracedNumber::Pass>(done + 1);
    auto with = next == TracedNumber::mud ? mower : next == TracedNumber::seed ? seedBag : wateringCan;
    traced->begin(next, with);
    showLine();
}

void NumberGardeningGame::showLine() { lineHand->followLine(traced->wayAhead()); }

void NumberGardeningGame::stopHint() {
    pendingHint.stop();
    lineHand->end();
}

Routine NumberGardeningGame::growSprouts() {
    play(sproutSound);
    sprouts.clear();
    for (auto& place : traced->sproutPlaces) {
        auto made = copyAt(sprout, place->position())->get<Sprout>();
        made->object().setLocalScale(0);
        scaleTo(made, 1, 0.8f).ease(Ease::backOut);
        sprouts.push_back(made);
        co_await seconds(0.25f);
    }
    co_await seconds(0.6f);
    for (auto& one : sprouts) one->get<Collider>()->setOn(true);
    help->hurry();
}

void NumberGardeningGame::growVegetable(Ref<Sprout> tapped) {
    auto vegetable = copyAt(vegetables.at(round), tapped->position() + Vec2{0, 0.4f})->get<Vegetable>();
    grown.push_back(vegetable);
    tapped->destroy();
    play(vegetableSound);
    countAloud(static_cast<int>(grown.size()), vegetable->position() + Vec2{0, 0.9f});
    vegetable->object().setLocalScale(0);
    auto growing = scaleTo(vegetable, 1, 0.5f).ease(Ease::backOut);
    if (grown.size() == sprouts.size()) growing.then([this] { run(callGuest()); });
}

/// The view goes on to the molehill.
Routine NumberGardeningGame::callGuest() {
    Vec2 view{viewBeside(guestView->position().x, *gardener), guestView->position().y};
    co_await move(camera, view, 1).ease(Ease::sineInOut);
    co_await guestNow()->comeUp(guestPlace->position());
    isServing = true;
    for (auto& one : grown) one->setCollider(true);
    help->hurry();
}

Routine NumberGardeningGame::feed(Ref<Vegetable> vegetable) {
    auto guest = guestNow();
    co_await guest->eat(vegetable);
    countAloud(++eatCount, guest->mouth->position() + Vec2{0, 2});
    if (eatCount < static_cast<int>(grown.size())) co_return;
    isServing = false;
    co_await sayThanks(guest);
    fade(traced->get<Group>(), 0, 1).then([done = traced] { done->destroy(); });
    co_await guest->goDown(guestHome->position());
    if (round + 1 < static_cast<int>(numbers.size())) {
        co_await goToNextNumber(guest);
    } else {
        play(endSound);
        gameOver();
    }
}

Routine NumberGardeningGame::sayThanks(Ref<Guest> guest) {
    co_await seconds(0.3f);
    guest->act("happy");
    copyAt(objectTemplate("core/effects/hearts"), guest->mouth->position() + Vec2{0, 2});
    play(AudioClip("burp"));
    co_await seconds(0.8f);
}

/// From where it stands the view jumps back at once, to the same place of the garden.
Routine NumberGardeningGame::goToNextNumber(Ref<Guest> guest) {
    grown.clear();
    eatCount = 0;
    round++;
    co_await move(camera, nextView->position(), 1.3f).ease(Ease::sineInOut);
    camera->setPosition(firstView->position());
    nextNumber->destroy();
    watchOverFence(guest->name());
    makeNumber();
}

void NumberGardeningGame::watchOverFence(const std::string& guest) {
    constexpr Vec2 firstPlace{0.4f, 3.1f};  // clear of the back button, also while the view is at the molehill
    constexpr float apart = 1.35f, behindFence = 1.6f;
    Vec2 place = firstPlace + Vec2{apart * static_cast<float>(round - 1), 0};
    auto fanThere = fansThere->child(guest), fan = fans->child(guest);
    fanThere->setLocalPosition(place);
    fanThere->show();
    fan->setLocalPosition(place - Vec2{0, behindFence});
    fan->show();
    endCircle->get<ClosingCircle>()->closeOn(fan);
    moveLocal(fan, place, 0.6f).ease(Ease::backOut);
    play(AudioClip("pop"));
}

HelpingHand::Move NumberGardeningGame::nextMove() {
    for (auto& one : sprouts)
        if (one && one->get<Collider>()->isOn()) return {one};
    if (!isServing) return {};
    for (auto& one : grown)
        if (one && !one->isDropped) return {one, guestNow()->mouth};
    return {};
}

std::string NumberGardeningGame::mistakeInScene() const {
    if (vegetables.size() < numbers.size() || guests.size() < numbers.size()) return "each number needs a vegetable and a guest";
    return "";
}

}  // namespace number_gardening
