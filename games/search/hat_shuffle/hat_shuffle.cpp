#include "games/search/hat_shuffle/hat_shuffle.h"

#include <cmath>

#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"

namespace hat_shuffle {

using Show = HatShuffleGame;

// ---- The fruit

/// The guest bites by itself, and at once when the child taps the fruit.
Routine BittenFruit::eat() {
    get<Collider>()->setOn(true);
    for (auto& rest : bitten) {
        co_await bite();
        get<Sprite>()->picture = rest;
        punchScale(this, {0.15f, 0.15f}, 0.3f);
    }
    co_await bite();
    destroy();
}

Routine BittenFruit::bite() {
    isBitten = false;
    for (float left = 0.7f; left > 0 && !isBitten; left -= frameSeconds()) co_await nextFrame();
    play(Show::instance->biteSound, {.overlaps = true});
}

void BittenFruit::pressed() { isBitten = true; }

// ---- The hats

void Hat::created() {
    collider = get<Collider>();
    collider->setOn(false);
}

Tween Hat::pass(Vec2 to, bool isInFront, float seconds) {
    Ref<Object> whole = object().parent();
    Vec2 from = whole->localPosition();
    int steps = isInFront ? 3 : -3;
    float bow = isInFront ? -0.32f : 0.55f, growth = isInFront ? 0.08f : -0.14f;
    shiftOrder(whole, steps);
    auto go = [=](float share) {
        float arc = std::sin(share * 3.14159f);
        whole->setLocalPosition(mix(from, to, share) + Vec2{0, bow * arc});
        whole->setLocalScale(1 + growth * arc);
    };
    return number(0, 1, seconds, go).ease(Ease::sineInOut).then([whole, steps] { shiftOrder(whole, -steps); });
}

bool Hat::hidesFruit() const {
    auto& fruit = Show::instance->fruit;
    return fruit && fruit->parent() == &object();
}

void Hat::pressed() {
    auto& show = *Show::instance;
    playClick();
    if (std::exchange(show.isHatTapped, true)) {
        punchScale(this, {0.06f, -0.06f}, 0.3f);
        return;
    }
    show.hint->hide();
    collider->setOn(false);
    if (hidesFruit())
        run(showFruit());
    else
        run(showNothing());
}

void HatAtWork::pressed() {
    if (hat->collider->isOn()) return hat->pressed();
    play(AudioClip("boing-small"));
    if (!motion::isAnyRunning(hat)) punchScale(hat, {0.08f, -0.1f}, 0.4f);
}

Routine Hat::showFruit() {
    Ref<Show> show = Show::instance;
    show->setTouchable(false);
    show->fruit->setParent(nullptr);
    co_await lift();
    shiftOrder(show->fruit, 13);
    show->guest->anim->play("happy");
    play(show->surprisedSound);
    co_await tilt();
    play(show->rightSound);
    show->fruitFound();
    co_await seconds(0.3f);
    co_await straighten();
    co_await sink();
}

Routine Hat::showNothing() {
    Ref<Show> show = Show::instance;
    co_await lift();
    copyAt(show->nothing, position());
    show->run(show->surprise(position()));
    co_await tilt();
    show->guest->anim->play("sad");
    play(show->noSound);
    co_await seconds(1);
    co_await straighten();
    co_await sink();
    collider->setOn(true);
    show->isHatTapped = false;
}

// ---- The show

void Show::started() {
    dealFruits();
    shuffle(guests);
    beginGame();
    putHatsOn();
    run(welcome());
}

/// In any order; the board shows them in that of the turns.
void Show::dealFruits() {
    std::vector<Vec2> places;
    for (auto& one : board) places.push_back(one->position());
    shuffle(board);
    for (size_t i = 0; i < board.size(); i++) board[i]->setPosition(places[i]);
}

Routine Show::welcome() {
    isHatTapped = false;
    play(hiSound);
    guest = guests.at(turn);
    fruit = copyAt(board.at(turn)->fruit, guest->hand->position(), guest->hand);
    guest->anim->play("walk");
    hostsPlay("welcome");
    play(appearSound);
    co_await move(guest, {2.6f, guest->position().y}, turn == 0 ? 1.5f : 1);
    guest->anim->play("idle");
    pile->object().setParent(nullptr, false);
    moveHats("hats_falling");
    co_await seconds(1.9f);
    co_await hideFruit();
    co_await shuffleHats();
    think();
}

void Show::putHatsOn() {
    pile->object().setParent(head, false);
    pile->play("hats_default");
}

/// They jump back onto his head.
Routine Show::resetHats() {
    moveHats("hats_reset");
    co_await seconds(2);
    putHatsOn();
}

void Show::moveHats(const std::string& state) {
    pile->setOn(true);
    pile->play(state);
    for (float delay : {0.3f, 0.8f, 1.3f}) play(fallSound, {.overlaps = true, .delay = delay});
}

Routine Show::hideFruit() {
    auto hat = randomOf(hats);
    play(wandSound);
    hostsPlay("wave_wand");
    co_await seconds(0.3f);
    copyAt(magic, hat->position() + Vec2{0, 1});
    co_await hat->lift();
    co_await hat->tilt();
    play(moveSound);
    fruit->setParent(nullptr);
    shiftOrder(fruit, 13);
    turnTo(fruit, 0, 0.5f);
    co_await jump(fruit, hat->position() + Vec2{0, 0.1f}, 1.6f, 1, 0.5f);
    shiftOrder(fruit, -13);
    co_await hat->straighten();
    co_await hat->sink();
    fruit->setParent(hat);
}

Routine Show::shuffleHats() {
    guest->anim->play("think");
    play(wandSound);
    hostsPlay("watch_hats");
    std::string swaps = randomOf(shuffles);
    size_t most = static_cast<size_t>(turn) + 2;  // one more each turn
    co_await swapHats(swaps.substr(0, most * 3 - 1));
    setTouchable(true);
}

/// At the end each is at its own place again and the fruit below the one that stands where it went: they look the same.
Routine Show::swapHats(std::string swaps) {
    pile->setOn(false);
    std::vector<Vec2> places;
    for (auto& hat : hats) places.push_back(hat->object().parent()->localPosition());
    constexpr float each = 0.85f;
    for (size_t i = 0; i < swaps.size(); i += 3) {
        auto one = hats.at(swaps[i] - '1'), other = hats.at(swaps[i + 1] - '1');
        Vec2 from = one->object().parent()->localPosition(), to = other->object().parent()->localPosition();
        play(swapSound, {.overlaps = true});
        one->pass(to, true, each - 0.1f);
        other->pass(from, false, each - 0.1f);
        co_await seconds(each);
    }
    Vec2 found = fruit->parent()->parent()->localPosition();
    for (size_t i = 0; i < hats.size(); i++) {
        hats[i]->object().parent()->setLocalPosition(places[i]);
        if (distance(places[i], found) < 0.1f) fruit->setParent(hats[i], false);
    }
}

void Show::think() {
    play(thinkingSound);
    guest->anim->play("thinking");
    hostsPlay("think");
    if (std::exchange(hasPointed, true)) return;
    hint->setPosition(randomOf(hats)->position() + Vec2{0, 0.9f});
    hint->show();
}

/// Who stands still for long has lost sight of the fruit.
HelpingHand::Move Show::nextMove() {
    if (isHatTapped || hint->isShown()) return {};
    for (auto& hat : hats)
        if (hat->collider->isWorking() && hat->hidesFruit()) return {hat};
    return {};
}

/// Not the fruit, but somebody who has slept there.
Routine Show::surprise(Vec2 hat) {
    auto guest = copyAt(randomOf(surprises), hat);
    float size = guest->localScale().x;
    guest->setLocalScale(size * 0.3f);
    scaleTo(guest, size, 0.4f);
    play(laugh, {.overlaps = true});
    co_await jump(guest, hat + Vec2{0, -0.6f}, 2, 1, 0.7f);
    guest->get<Animator>()->play("wave");
    co_await seconds(0.8f);
    co_await jump(guest, Vec2{hat.x < 0 ? -13.f : 13.f, hat.y - 0.6f}, 0.8f, 4, 1.6f);
    guest->destroy();
}

void Show::fruitFound() {
    if (randomInt(0, 4) == 0)
        run(sendToZaz());
    else
        run(celebrate());
}

/// A joke of the hosts: the fruit is gone again, and sits under Zaz's own hat.
Routine Show::sendToZaz() {
    co_await seconds(0.3f);
    hostsPlay("wave_wand");
    play(wandSound);
    co_await seconds(1);
    guest->anim->play("sad");
    play(sadSound);
    copyAt(nothing, fruit->position());
    fruit->setParent(yellowHat->parent());
    fruit->setPosition(yellowHat->position() + Vec2{0, 0.5f});
    fruit->get<Visual>()->order = yellowHat->get<Visual>()->order - 1;
    co_await seconds(0.8f);
    play(hatOpenSound);
    hostsPlay("show_what_is_inside");
    co_await seconds(1.1f);
    run(celebrate());
}

Routine Show::celebrate() {
    copyAt(confetti, {0, 6});
    play(happySound);
    guest->anim->play("dance");
    hostsPlay("dance");
    fruit->setParent(nullptr);
    moveToLayer(fruit, Layer("UIDown"));
    shiftOrder(fruit, 80);
    scaleTo(fruit, 2, 0.6f);
    co_await move(fruit, shine->position(), 0.6f);
    play(tadaSound);
    shine->show();
    fruit->get<BittenFruit>()->beEaten();
    co_await until([this] { return !fruit; });
    shine->hide();
    tickOff();
    if (turn == static_cast<int>(board.size())) {
        run(finale());
        co_return;
    }
    guest->anim->play("walk");
    play(appearSound);
    run(takeSeat(guest, seats.at(turn - 1)));
    co_await resetHats();
    run(welcome());
}

/// Who has eaten stays and watches.
Routine Show::takeSeat(Ref<ShowGuest> guest, Vec2 seat) {
    constexpr float furtherBack = 0.85f;
    if (isLongScreen()) seat.x *= 1.12f;  // clear of the widest guest's ears
    shiftOrder(guest, -9);
    Vec2 size = guest->object().localScale() * furtherBack;
    scaleTo(guest, size, 0.9f);
    co_await move(guest, seat, 0.9f);
    guest->object().setLocalScale({seat.x < 0 ? std::abs(size.x) : -std::abs(size.x), size.y});
    guest->anim->play("idle");
}

/// The hats were never empty.
Routine Show::finale() {
    constexpr float hatHeight = 1.7f;
    for (auto& guest : guests) guest->anim->play("dance");
    for (size_t i = 0; i < hats.size(); i++) {
        Vec2 hat = hats[i]->position();
        play(hatOpenSound, {.overlaps = true});
        auto sleeper = copyAt(surprises.at(i), hat);
        punchScale(hats[i], {0.2f, -0.2f}, 0.4f);
        co_await jump(sleeper, hat + Vec2{0, hatHeight}, 1.4f, 1, 0.5f);
        sleeper->get<Animator>()->play("dance");
    }
    gameOver();
    hostsPlay("dance");  // on, though everybody is cheered
}

void Show::tickOff() {
    play(tickSound);
    auto& one = board.at(turn++);
    fade(one->get<Visual>(), 1, 0.1f);
    one->tick->show();
}

void Show::hostsPlay(const std::string& state) {
    for (auto& host : hosts) host->play(state);
}

void Show::setTouchable(bool on) {
    for (auto& hat : hats) hat->collider->setOn(on);
}

}  // namespace hat_shuffle
