#include "games/search/hat_shuffle/hat_shuffle.h"

#include <cmath>

#include "core/character/hop_off.h"
#include "core/effects/confetti.h"
#include "core/hint_hand/standstill.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace hat_shuffle {

using Show = SceneManagerHatShuffle;

constexpr float hatHeight = 1.7f, furtherBack = 0.85f;

// ---- The fruit

void BittenFruit::allPartsOn() {
    for (auto& part : {fruitPart2, fruitPart3, fruitPart4}) part->show();
}

/// The guest bites by itself, and at once when the child taps the fruit.
Routine BittenFruit::eat() {
    std::vector<Ref<Object>> eaten{fruitPart1, fruitPart2, fruitPart3, objectPointer()};
    allPartsOn();
    get<Collider>()->setOn(true);
    float patience = Show::instance->itemCount == 0 ? 1.3f : 0.7f;  // at first the child has to find out
    for (auto& part : eaten) {
        isBitten = false;
        for (float left = patience; left > 0 && !isBitten; left -= frameSeconds()) co_await nextFrame();
        play(Show::instance->biteSound, {.overlaps = true});
        part->hide();
        punchScale(this, {0.15f, 0.15f}, 0.3f);
        Show::instance->letGuestsBite();
    }
    destroy();
}

void BittenFruit::pressed() {
    isBitten = true;
    Show::instance->hint->hide();
}

// ---- The hats

void Hat::created() {
    collider = get<Collider>();
    collider->setOn(false);
}

void Hat::hatSound() { play(Show::instance->effectSound, {.overlaps = true}); }

Tween Hat::pass(Vec2 to, bool isInFront, float seconds) {
    Ref<Object> whole = object().parent();
    Vec2 from = whole->localPosition();
    int steps = isInFront ? 3 : -3;
    float bow = isInFront ? -0.32f : 0.55f, growth = isInFront ? 0.08f : -0.14f;
    int trick = Show::instance->itemCount;  // another one for each guest
    bool isLeap = trick == 1 && isInFront, isSpin = trick == 2;
    if (isLeap) bow = 2.3f;
    shiftOrder(whole, steps);
    auto go = [=](float share) {
        float arc = std::sin(share * 3.14159f), size = 1 + growth * arc;
        whole->setLocalPosition(mix(from, to, share) + Vec2{0, bow * arc});
        whole->setLocalScale({isSpin ? size * std::cos(share * 6.28318f) : size, size});
    };
    return number(0, 1, seconds, go).ease(Ease::sineInOut).then([whole, steps] { shiftOrder(whole, -steps); });
}

bool Hat::hidesFruit() const {
    auto& fruit = Show::instance->fruit;
    return fruit && fruit->parent() == &object();
}

void Hat::pressed() {
    auto& show = *Show::instance;
    if (!show.unopened.empty()) return show.openUp(this);
    if (show.isChildShuffling) {
        isHeld = true;
        return get<Animator>()->play("tap");
    }
    if (std::exchange(show.isHatTapped, true)) {  // one hat after the other
        get<Animator>()->play("tap");
        return play(show.laugh, {.overlaps = true});
    }
    show.hint->hide();
    SoundManager::instance->playButtonSound();
    if (show.isHiding) return show.hideUnder(this);
    collider->setOn(false);
    if (hidesFruit())
        run(showFruit());
    else
        run(showNothing());
}

void Hat::dragged() {
    constexpr float far = 0.9f;
    float way = touchingFinger().position().x - position().x;
    if (std::abs(way) > far && Show::instance->push(this, way > 0 ? 1 : -1)) isHeld = false;
}

void Hat::released() {
    if (std::exchange(isHeld, false) && !isTouchLost()) Show::instance->push(this, 0);
}

Routine Hat::showFruit() {
    Ref<Show> show = Show::instance;
    show->hatColliderOff();
    show->fruit->setParent(nullptr);
    co_await lift();
    shiftOrder(show->fruit, 13);
    show->characterAnimator->play("excitement");
    play(show->expressionSound);
    co_await tilt();
    play(show->rightSound);
    show->afterFindTask();
    co_await seconds(1.5f);
    co_await close();
}

Routine Hat::showSleeper() {
    Ref<Show> show = Show::instance;
    co_await lift();
    copyAt(show->nothing, position());
    play(show->laugh, {.overlaps = true});
    hopOff(randomOf(show->surprises), position(), position() + Vec2{0, -0.6f});
    co_await tilt();
}

Routine Hat::close() {
    co_await straighten();
    co_await sink();
}

Routine Hat::showNothing() {
    Ref<Show> show = Show::instance;
    co_await showSleeper();
    show->characterAnimator->play("sad");
    play(show->noSound);
    co_await seconds(1);
    co_await close();
    collider->setOn(true);
    show->isHatTapped = false;
}

// ---- The show

void Show::started() {
    dealFruits();
    shuffle(characterList);
    if (isLongScreen()) spreadSeats();
    enterWithMusic();
    gameStart();
}

/// There nobody has to stand before anybody, nor behind the rabbit.
void Show::spreadSeats() {
    constexpr float first = 3.5f, wider = 1.2f;
    float inner = seats.back().x;
    for (auto& seat : seats) seat.x = first + wider * (seat.x - inner);
}

/// In any order; the board shows them in that of the turns.
void Show::dealFruits() {
    int count = static_cast<int>(progressItem.size());
    for (int i = 0; i < count; i++) {
        int j = randomInt(0, count);
        Vec2 place = progressItem[i]->position();
        progressItem[i]->setPosition(progressItem[j]->position());
        progressItem[j]->setPosition(place);
        std::swap(progressItem[i], progressItem[j]);
        std::swap(itemPrefabs.at(i), itemPrefabs.at(j));
    }
    for (auto& item : progressItem) {
        item->get<Visual>()->colour.a = 0.5f;
        item->child(0)->hide();
    }
}

Routine Show::welcome() {
    isHatTapped = false;
    play(hiSound);
    if (isFirstTurn())
        hatPositionSet();
    else
        conjure(hatLooks.at(itemCount));
    auto guest = characterList.at(itemCount);
    character = guest;
    characterAnimator = guest->anim;
    fruit = copyAt(itemPrefabs.at(itemCount), guest->leftHandTransform->position(), guest->leftHandTransform);
    characterAnimator->play("walk");
    hostsPlay("devire_welcome2");
    play(appearSound);
    auto coming = move(character, {1.5f, character->position().y}, isFirstTurn() ? 1.5f : 1);
    if (isFirstTurn()) {  // from then on the hats are there
        zazHat->hide();
        allHat->setParent(nullptr, false);
        letHatsFall("hats_falling");
        co_await seconds(1.9f);
    }
    co_await coming;
    characterAnimator->play("offers");
    co_await chooseHat();
    co_await hideFruit();
    co_await shuffleHats();
    thinkingAnimationPlay();
}

void Show::hatPositionSet() {
    zazHat->show();
    allHat->setParent(zazHat, false);
    hatAnimator->play("hats_default");
}

void Show::letHatsFall(const std::string& state) {
    hatAnimator->setOn(true);
    hatAnimator->play(state);
    for (float delay : {0.3f, 0.8f, 1.3f}) play(fallSound, {.overlaps = true, .delay = delay});
}

/// For each guest the hats have other colours.
void Show::conjure(const Picture& look) {
    play(wandSound);
    for (auto& hat : hats) {
        copyAt(magic, hat->position() + Vec2{0, 1});
        hat->get<Sprite>()->picture = look;
        punchScale(hat, {0.2f, -0.2f}, 0.4f);
    }
}

/// A child who only watches leaves it to the hosts.
Routine Show::chooseHat() {
    endConfetti();
    fruitHat = nullptr;
    isHiding = true;
    hatColliderOn();
    if (isFirstTurn()) {
        hint->setPosition(hats.back()->position() + Vec2{0, 0.9f});
        hint->show();
    }
    for (float patience = 4; patience > 0 && !fruitHat; patience -= frameSeconds()) co_await nextFrame();
    if (!fruitHat) hideUnder(randomOf(hats));
    isHiding = false;
    isHatTapped = false;
}

void Show::hideUnder(Ref<Hat> hat) {
    fruitHat = hat;
    hint->hide();
    hatColliderOff();
}

Routine Show::hideFruit() {
    auto hat = fruitHat;
    play(wandSound);
    hostsPlay("lahir_wand");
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
    characterAnimator->play("swap");
    hatAnimator->setOn(false);
    std::vector<Vec2> places;
    for (auto& hat : hats) places.push_back(hat->object().parent()->localPosition());
    if (isLastTurn()) {
        co_await letChildShuffle();
        settleHats(places);
        co_await letHostGuess();
    } else {
        hostsPlay("zaz hats shuffle");
        std::string swaps = randomOf(hatShuffleNames);
        size_t most = static_cast<size_t>(itemCount) + 2;  // one more each turn
        co_await swapHats(swaps.substr(0, most * 3 - 1));
        settleHats(places);
    }
    hatColliderOn();
}

/// After the first turn the child gives the beat: each touch sends off the next two.
Routine Show::swapHats(std::string swaps) {
    constexpr float each = 0.75f, patience = 1.5f;
    for (size_t i = 0; i < swaps.size(); i += 3) {
        if (!isFirstTurn()) co_await nextTouch(patience);
        co_await swap(hats.at(swaps[i] - '1'), hats.at(swaps[i + 1] - '1'), each);
    }
}

Routine Show::swap(Ref<Hat> one, Ref<Hat> other, float duration) {
    Vec2 from = one->object().parent()->localPosition(), to = other->object().parent()->localPosition();
    one->hatSound();
    one->pass(to, true, duration - 0.1f);
    other->pass(from, false, duration - 0.1f);
    co_await seconds(duration);
}

/// At the end each is at its own place again and the fruit below the one that stands where it went: they look the same.
void Show::settleHats(const std::vector<Vec2>& places) {
    Vec2 found = fruit->parent()->parent()->localPosition();
    for (size_t i = 0; i < hats.size(); i++) {
        hats[i]->object().parent()->setLocalPosition(places[i]);
        if (distance(places[i], found) < 0.1f) fruit->setParent(hats[i], false);
    }
}

/// The hosts look away. If nobody pushes the hats, they go by themselves.
Routine Show::letChildShuffle() {
    constexpr int enough = 5;
    constexpr float patience = 6, quick = 0.5f;
    for (auto& host : zazAnim) host->play("looks_away");
    isChildShuffling = true;
    pushed = nullptr;
    hatColliderOn();
    help->hurry();
    for (int swaps = 0; swaps < enough; swaps++) {
        for (float left = patience; left > 0 && !pushed; left -= frameSeconds()) co_await nextFrame();
        if (!pushed) push(randomOf(hats), 0);
        co_await swap(pushed, givesWay, quick);
        pushed = nullptr;
    }
    isChildShuffling = false;
    hatColliderOff();
}

bool Show::push(Ref<Hat> hat, int side) {
    if (!isChildShuffling || pushed) return false;
    givesWay = beside(hat, side);
    if (givesWay) pushed = hat;
    return bool(givesWay);
}

Ref<Hat> Show::beside(Ref<Hat> hat, int side) const {
    auto row = hats;
    std::ranges::sort(row, {}, [](auto& one) { return one->object().parent()->localPosition().x; });
    int last = static_cast<int>(row.size()) - 1, place = static_cast<int>(std::ranges::find(row, hat) - row.begin());
    if (side == 0) side = place == 0 ? 1 : place == last ? -1 : randomInt(0, 2) * 2 - 1;
    int next = place + side;
    return next < 0 || next > last ? nullptr : row[next];
}

/// He has seen nothing, and takes the wrong one.
Routine Show::letHostGuess() {
    auto host = zazAnim.front();
    auto wrong = std::ranges::find_if(hats, [](auto& hat) { return !hat->hidesFruit(); });
    Ref<Hat> guess = *wrong;
    Vec2 home = host->position(), behind{std::max(home.x, guess->position().x - 1.7f), home.y};
    hostsPlay("devire_thinking");
    play(thinkingSound);
    co_await seconds(0.9f);
    co_await jump(host, behind, 1, 1, 0.5f);
    host->play("reach");
    co_await guess->showSleeper();
    host->play("fooled");
    characterAnimator->play("giggle");
    play(noSound);
    co_await seconds(1.2f);
    co_await guess->close();
    co_await jump(host, home, 1, 1, 0.5f);
}

void Show::thinkingAnimationPlay() {
    play(thinkingSound);
    characterAnimator->play("thinking");
    hostsPlay("devire_thinking");
    if (std::exchange(handShow, true)) return;
    hint->setPosition(randomOf(hats)->position() + Vec2{0, 0.9f});
    hint->show();
}

/// Who stands still for long has lost sight of the fruit.
HelpingHand::Move Show::nextMove() {
    if (!unopened.empty()) return {unopened.front()};
    if (isChildShuffling) return {hats.front(), hats.back()};
    if (isHatTapped || hint->isShown()) return {};
    if (isHiding) return {hats.back()};
    for (auto& hat : hats)
        if (hat->collider->isWorking() && fruit && fruit->parent() == hat->objectPointer()) return {hat};
    return {};
}

void Show::afterFindTask() {
    if (!hasJoked && randomInt(0, 4) == 0)
        run(sendToZaz());
    else
        exitCharacter();
}

/// A joke of the hosts: the fruit is gone again, and sits under Zaz's own hat.
Routine Show::sendToZaz() {
    hasJoked = true;
    co_await seconds(0.3f);
    hostsPlay("lahir_wand");
    play(wandSound);
    co_await seconds(1);
    characterAnimator->play("sad");
    play(sadSound);
    copyAt(nothing, fruit->position());
    fruit->setParent(zazYellowHat->parent());
    fruit->setPosition(zazYellowHat->position() + Vec2{0, 0.5f});
    fruit->get<Visual>()->order = zazYellowHat->get<Visual>()->order - 1;
    co_await seconds(0.8f);
    play(hatOpenSound);
    hostsPlay("zaz hat opening");
    co_await seconds(1.1f);
    exitCharacter();
}

Routine Show::celebrate() {
    copyAt(confettiParticle, {0, 6});
    play(happySound);
    characterAnimator->play("dance");
    hostsPlay("devire_dance");
    fruit->setParent(nullptr);
    moveToLayer(fruit, Layer("UIDown"));
    shiftOrder(fruit, 80);
    scaleTo(fruit, 2 + 0.6f * static_cast<float>(itemCount), 0.6f);  // there are more and more to eat it
    co_await move(fruit, overlay->position(), 0.6f);
    characterAnimator->play("hungry");
    play(tadaSound);
    overlay->show();
    fruit->get<BittenFruit>()->fruitEatAnimation();
    if (isFirstTurn()) {
        hint->setPosition(fruit->position() + Vec2{0, 0.4f});
        hint->show();
    }
    co_await until([this] { return !fruit; });
    hint->hide();
    overlay->hide();
    endTask();
    if (itemCount == static_cast<int>(progressItem.size())) {
        run(finale());
        co_return;
    }
    backdrops->getOn(static_cast<float>(itemCount));
    characterAnimator->play("walk");
    play(appearSound);
    run(takeSeat(character, characterAnimator, seats.at(itemCount - 1)));
    gameStart();
}

void Show::letGuestsBite() {
    for (int i = 0; i <= itemCount; i++) characterList.at(i)->anim->play("chomp");
}

/// Who has eaten stays and watches.
Routine Show::takeSeat(Ref<Object> guest, Ref<Animator> animator, Vec2 seat) {
    shiftOrder(guest, -9);
    Vec2 size = guest->localScale() * furtherBack;
    scaleTo(guest, size, 0.9f);
    co_await move(guest, seat, 0.9f);
    guest->setLocalScale({seat.x < 0 ? std::abs(size.x) : -std::abs(size.x), size.y});
    animator->play("idle");
}

/// The hats were never empty. The child lifts them all, and last the one that nobody has looked into.
Routine Show::finale() {
    for (auto& guest : characterList) guest->anim->play("dance");
    scaleTo(progressItem.front()->parent(), 0, 0.4f).ease(Ease::backIn);  // it would hide the rabbit
    run(takeSeat(character, characterAnimator, seats.back()));
    unopened = hats;
    hatColliderOn();
    help->hurry();
    co_await until([this] { return unopened.empty(); });
    co_await seconds(0.6f);
    auto last = zazYellowHat->get<Hat>();
    last->collider->setOn(true);
    unopened = {last};
    help->hurry();
    punchTurn(zazYellowHat, 14, 0.9f);
}

void Show::openUp(Ref<Hat> hat) {
    if (std::erase(unopened, hat) == 0) return;
    hat->collider->setOn(false);
    play(hatOpenSound, {.overlaps = true});
    auto found = std::ranges::find(hats, hat);
    run(found == hats.end() ? letRabbitOut() : giveAway(hat, found - hats.begin()));
}

/// Who has slept in it comes out, and a guest wears it.
Routine Show::giveAway(Ref<Hat> hat, size_t number) {
    constexpr float onHead = 0.6f, grown = 1.8f;
    auto head = characterList.at(number)->head;
    auto sleeper = copyAt(surprises.at(number), hat->position());
    scaleTo(sleeper, sleeper->localScale() * grown, 0.5f).ease(Ease::backOut);
    sleeper->get<Animator>()->play("dance");
    play(laugh, {.overlaps = true});
    shiftOrder(hat, 50);
    scaleTo(hat, onHead, 0.5f);
    co_await jump(hat, head->position(), 1.4f, 1, 0.5f);
    hat->object().setParent(head);
    characterList.at(number)->anim->play("dance");
}

/// It is far too large for any hat.
Routine Show::letRabbitOut() {
    constexpr Vec2 middle{-0.8f, -3.7f};
    constexpr float gigantic = 2.6f;
    punchScale(zazYellowHat, {-0.2f, 0.3f}, 0.5f);
    copyAt(magic, zazYellowHat->position() + Vec2{0, 1});
    rabbit->show();
    rabbit->setParent(nullptr);
    scaleTo(rabbit, gigantic, 0.9f).ease(Ease::backOut);
    rabbit->get<Animator>()->play("happy");
    play(tadaSound);
    co_await jump(rabbit, middle, 1.2f, 1, 0.9f);
    rabbit->get<Animator>()->play("dance");
    play(laugh, {.overlaps = true});
    hostsPlay("devire_dance");
    gameOver();
}

void Show::endTask() {
    play(tickSound);
    auto& item = progressItem.at(itemCount);
    fade(item->get<Visual>(), 1, 0.1f);
    item->child(0)->show();
    itemCount++;
}

void Show::hostsPlay(const std::string& state) {
    for (auto& host : zazAnim) host->play(state);
}

void Show::setTouchable(bool on) {
    for (auto& hat : hats) hat->collider->setOn(on);
}

}  // namespace hat_shuffle
