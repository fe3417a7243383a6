#include "petcare/toyroom/toyroom.h"

#include "core/character/rising_note.h"
#include "core/helpers/small_hands.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "petcare/board/board.h"
#include "petcare/pet_house.h"

namespace toyroom {

constexpr Vec2 beforePet{0, 0.45f};
constexpr float behindFrame = 10;  ///< so far beside its place nothing is seen any more

namespace {
auto& room() { return *Toyroom::instance; }
}  // namespace

// ---- Toys

void Toy::dragged() {
    Drag::dragged();
    if (!isDragged || !room().isNearPet(position())) return;
    endHold();
    room().playWith(this);
}

void Toy::released() {
    bool isTappedOnFloor = isDragged && isOnlyTapped() && !room().cupboard->holds(position());
    if (!isLetGo() && !isTappedOnFloor) return Drag::released();
    endHold();
    for (Vec2 place : {position(), touchingFinger().position()})
        if (room().cupboard->holds(place)) return glideHome();
    constexpr float floor = -2.9f;
    move(this, {position().x, floor}, 0.35f).ease(Ease::quadIn);
    ::play(AudioClip("boing-small"), {.overlaps = true});
    arrivedHome();
}

/// On a folded screen its place is another one, and elsewhere it might lie out of reach.
void Toy::started() {
    homePlace = object().parent()->position();
    onNewShape.listen(this, [this] {
        homePlace = object().parent()->position();
        if (!isDragged && !mainCamera()->view().holds(position())) glideHome();
    });
}

void Toy::putBack() {
    setPosition(homePlace);
    show();
    arrivedHome();
}

void Train::tapped() {
    constexpr float faster = 0.3f;
    constexpr Vec2 chimney{-0.35f, 1.1f};
    ::play(whistle, {.overlaps = true});
    copyAt(objectTemplate("core/effects/puff"), position() + chimney * object().localScale());
    speed += faster;
    if (!isMoving) run(ride());
}

Routine Train::ride() {
    While riding(isMoving);
    for (float side : {-1.f, 1.f}) {
        object().setLocalScale({side < 0 ? 1.f : -1.f, 1});
        Vec2 end{side * startPosition, object().localPosition().y};
        co_await moveLocal(this, end, std::abs(end.x - object().localPosition().x) / speed).ease(Ease::linear);
    }
    object().setLocalScale(1);
    speed = normalSpeed;
}

void RoomTap::tapped() {
    ::play(sound, {.overlaps = true});
    punchScale(this, {0.1f, -0.1f}, 0.4f);
    onTap();
}

void Television::tapped() {
    if (std::exchange(isRunning, true)) return;
    constexpr float time = 5;
    shown = (shown + 1) % static_cast<int>(screens.size());
    playClick();
    screens[shown]->show();
    screens[shown]->setLocalScale({1, 0.01f});
    scaleTo(screens[shown], 1, 0.2f);
    after(time, &Television::switchOff);
}

void Television::switchOff() {
    scaleTo(screens[shown], Vec2{1, 0.01f}, 0.2f).then([this] {
        screens[shown]->hide();
        isRunning = false;
    });
}

// ---- Behind the window

void Plane::started() { begin(); }

void Plane::begin() {
    constexpr float calm = 0.8f, start = 5;
    speed = calm;
    object().setLocalPosition({-start, randomFloat(0.5f, 1)});
}

void Plane::frame() {
    constexpr float end = 9;
    object().setLocalPosition(object().localPosition() + Vec2{speed * frameSeconds(), 0});
    if (object().localPosition().x > end) begin();
}

void Plane::tapped() {
    constexpr float more = 5;
    speed += more;
    ::play(AudioClip("whoosh"), {.overlaps = true});
}

void SkyBody::tapped() { room().changeSky(this); }
void Pear::tapped() { room().dropPear(); }
void PearFriend::tapped() { room().sendAway(this); }

// ---- The theatre

void PuppetTheatre::tapped() {
    if (isBusy) return;
    run(isOpen ? act() : open());
}

void PuppetTheatre::draw(bool shouldOpen) {
    isOpen = shouldOpen;
    ::play(AudioClip("curtain"), {.overlaps = true});
    for (auto& curtain : {left, right}) {
        float side = curtain == left ? 1.f : -1.f;
        scaleTo(curtain, Vec2{side * (isOpen ? 0.16f : 1.f), 1}, 0.5f);
    }
}

Routine PuppetTheatre::open() {
    While opening(isBusy);
    for (auto& one : plays) one->hide();
    play = plays.at(randomInt(0, static_cast<int>(plays.size())));
    play->show();
    constexpr float below = -2.2f;
    play->setLocalPosition({0, below});
    draw(true);
    co_await seconds(0.5f);
    ::play(AudioClip("slide-whistle-up"), {.overlaps = true});
    co_await moveLocal(play, {0, 0}, 0.5f).ease(Ease::backOut);
}

/// They act, bow, and it is over.
Routine PuppetTheatre::act() {
    While acting(isBusy);
    for (const char* state : {"happy", "dance"}) {
        for (auto& puppet : play->allBelow<Animator>()) puppet->play(state);
        ::play(AudioClip("giggle"), {.overlaps = true});
        co_await seconds(1.5f);
    }
    for (auto& puppet : play->allBelow<Animator>()) {
        puppet->play("idle");
        punchTurn(puppet, 25, 0.8f);
    }
    ::play(AudioClip("yay"), {.overlaps = true});
    co_await seconds(1);
    draw(false);
    co_await seconds(0.6f);
    acting.end();
    isInviting = ++played == 2;
    if (isInviting) room().help->hurry();
}

void PuppetTheatre::frame() {
    if (isPointerPressed()) isInviting = false;
}

// ---- Talking

void Chat::enabled() {
    for (auto& bubble : {mine, theirs}) bubble->object().parent()->hide();
    auto pet = object().getBelow<Pet>();
    pet->beChosen();
    pet->dress();
    canSend = true;
}

void Chat::post(Ref<Animator> sender, Ref<Sprite> bubble, int emoji) {
    constexpr float moodTime = 2.5f;
    sender->play(moods.at(emoji));
    after(moodTime, [sender, mood = moods.at(emoji)] {
        if (sender->state() == mood) sender->play("idle");
    });
    bubble->picture = emojis.at(emoji);
    ::play(emojiSound.at(emoji), {.overlaps = true});
    auto whole = bubble->object().parent();
    whole->show();
    whole->setLocalScale(0.2f);
    scaleTo(whole, 1, 0.3f).ease(Ease::backOut);
}

void Chat::send(int index) {
    if (!std::exchange(canSend, false)) return;
    post(me, mine, index);
    after(0.5f, [this] {
        if (!object().isShown()) return;
        post(them, theirs, randomInt(0, static_cast<int>(emojis.size())));
        canSend = true;
    });
}

void Chat::close() {
    playClick();
    hide();
    room().earn(Toyroom::chatted);
}

// ---- The room

void Toyroom::started() {
    PetRoom::started();
    PetHouse::instance->isFromToyRoom = true;
    baby->dress();
    inHand = copy(inHand, baby);
    inHand->show();
    skyPlace = bodies.at(0)->object().localPosition();
    help->next = [this] { return nextMove(); };
    run(idle());
}

bool Toyroom::isNearPet(Vec2 place) const {
    constexpr Vec2 reach{1.6f, 2.2f};
    Vec2 away = place - baby->position() - Vec2{0, 1.7f};
    return std::abs(away.x) < reach.x && std::abs(away.y) < reach.y;
}

void Toyroom::playWith(Ref<Toy> toy) { run(play(toy)); }

void Toyroom::hold(Ref<Toy> toy, const Picture& look) {
    if (toyInHand) toyInHand->putBack();
    toyInHand = toy;
    inHand->getBelow<Sprite>()->picture = look;
}

Routine Toyroom::play(Ref<Toy> toy) {
    toy->hide();
    hold(toy, toy->object().getBelow<Sprite>(true)->picture);
    ::play(AudioClip("right"), {.overlaps = true});
    earn(played);
    baby->playAndRest(toy->state);
    co_await seconds(1.5f);
    co_await until([this, toy] { return !baby->plays(toy->state); });
    if (toyInHand == toy) hold(nullptr, {});
}

void Toyroom::playWithMusicStick() {
    earn(played);
    if (!isDrumming) run(drum());
}

Routine Toyroom::drum() {
    While drumming(isDrumming);
    hold(nullptr, Picture("drumstick"));
    baby->play("drums");
    co_await jump(musicStick, baby->position() + beforePet, 0.6f, 1, 0.4f);
    While playing(isPlayingMusic);
    float side = 1.6f;  // of the pet, from where notes rise
    for (const char* key : {"xylophone-79", "xylophone-76", "xylophone-81", "xylophone-79"}) {
        co_await seconds(0.5f);
        ::play(AudioClip(key), {.overlaps = true});
        RisingNote::rise(objectTemplate("core/character/note"), musicStick->position() + Vec2{side, 0.6f});
        side = -side;
        punchScale(musicStick, {0.08f, -0.08f}, 0.3f);
    }
    co_await seconds(0.5f);
    playing.end();
    if (!toyInHand) hold(nullptr, {});
    if (baby->plays("drums")) baby->play("idle");
    co_await jump(musicStick, musicStick->parent()->position(), 0.6f, 1, 0.4f);
}

/// The xylophone goes along when the pet sits down meanwhile.
void Toyroom::lateFrame() {
    constexpr float haste = 0.3f;
    if (isPlayingMusic) musicStick->setPosition(mix(musicStick->position(), baby->position() + beforePet, haste));
}

void Toyroom::sitDown() {
    if (!isSitting) run(sit());
}

Routine Toyroom::sit() {
    While sitting(isSitting);
    earn(sat);
    ::play(AudioClip("jump"), {.overlaps = true});
    co_await jump(baby, seat->position() + Vec2{0, 0.75f}, 1, 1, 0.5f);
    punchScale(seat, {0.15f, -0.2f}, 0.6f);
    ::play(AudioClip("boing-low"), {.overlaps = true});
    baby->play("sit");
    co_await seconds(2.5f);
    if (baby->plays("sit")) baby->play("idle");
    co_await jump(baby, babyContainer->position(), 1, 1, 0.5f);
}

void Toyroom::danceOnCarpet() {
    earn(sat);
    baby->playAndRest("dance");
}

void Toyroom::clownTap() {
    motion::stopAll(clown);
    clown->show();
    clown->setLocalScale({1, 0.1f});
    scaleTo(clown, 1, 0.4f).ease(Ease::backOut);
    scaleTo(clown, Vec2{1, 0.1f}, 0.3f).after(2).then([this] { clown->hide(); });
    baby->playAndRest("scared");
}

void Toyroom::openChat() { chat->show(); }
void Toyroom::openGamesMenu() { gamesMenu->show(); }

void Toyroom::changeSky(Ref<SkyBody> from) { run(skyChanges(from)); }

/// It always comes back to the same place, however hastily it is sent away.
Routine Toyroom::skyChanges(Ref<SkyBody> from) {
    for (auto& body : bodies) body->setOn(false);
    earn(changedSky);
    ::play(AudioClip("boing"), {.overlaps = true});
    Vec2 aside = skyPlace + Vec2{behindFrame, 0};
    co_await moveLocal(from, aside, 0.8f).ease(Ease::quadIn);
    from->hide();
    Ref<SkyBody> next;
    do next = randomOf(bodies);
    while (next == from);
    from->sky->order = 0;
    next->sky->order = -1;  // it comes through, and not the wall behind both
    next->sky->colour.a = 1;
    fade(from->sky, 0, 1.5f);
    next->show();
    next->object().setLocalPosition(aside);
    ::play(AudioClip("sparkle"), {.overlaps = true});
    co_await moveLocal(next, skyPlace, 1.5f);
    for (auto& body : bodies) body->setOn(true);
}

void Toyroom::dropPear() { run(pearFalls()); }

Routine Toyroom::pearFalls() {
    pear->setOn(false);
    earn(droppedPear);
    auto guest = randomOf(characters);
    Vec2 branch = pear->object().localPosition(), place = guest->object().localPosition();
    constexpr float below = 3;
    ::play(AudioClip("slide-whistle-down"), {.overlaps = true});
    co_await moveLocal(pear, branch - Vec2{0, below}, 0.5f).ease(Ease::quadIn);
    pear->hide();
    pear->object().setLocalPosition(branch);
    ::play(AudioClip("boing-low"), {.overlaps = true});
    guest->object().setLocalPosition(place - Vec2{0, below});
    guest->show();
    guest->setOn(false);
    auto animator = guest->object().getBelow<Animator>();
    animator->play("hit");
    co_await moveLocal(guest, place, 0.8f).ease(Ease::backOut);
    co_await seconds(0.8f);
    animator->play("giggle");
    guest->setOn(true);
}

void Toyroom::sendAway(Ref<PearFriend> guest) { run(guestLeaves(guest)); }

Routine Toyroom::guestLeaves(Ref<PearFriend> guest) {
    guest->setOn(false);
    ::play(guest->sound, {.overlaps = true});
    guest->object().getBelow<Animator>()->play(guest->state);
    co_await seconds(guest->time);
    Vec2 place = guest->object().localPosition();
    co_await moveLocal(guest, place - Vec2{0, 3}, 0.8f).ease(Ease::quadIn);
    guest->hide();
    guest->object().setLocalPosition(place);
    pear->show();
    pear->object().setLocalScale(0.01f);
    ::play(AudioClip("appear"), {.overlaps = true});
    co_await scaleTo(pear, 1, 0.6f).ease(Ease::backOut);
    pear->setOn(true);
}

Routine Toyroom::idle() {
    while (true) {
        co_await seconds(float(randomInt(7, 15)));
        baby->fidget();
    }
}

/// One thing of each kind that is still missing; in the chat a face, and then the way out.
HelpingHand::Move Toyroom::nextMove() const {
    if (isCovered() || ColouringBoard::isAnyOpen()) return {};
    if (chat->isShown()) return {chat->child(chat->child("Mine")->isShown() ? "EndChat" : "Faces"), nullptr};
    if (isThoughtVisible) return {thought, nullptr};
    if (theatre->isInviting) return {theatre, nullptr};
    if (!hasDone(played)) return {findFirst<Toy>(), baby};
    if (!hasDone(droppedPear)) {  // until it is sent away, somebody stands where the next pear grows
        if (pear->isOn()) return {pear, nullptr};
        for (auto& guest : characters)
            if (guest->isWorking()) return {guest, nullptr};
    }
    if (!hasDone(sat)) return {seat, nullptr};
    if (!hasDone(changedSky))
        for (auto& body : bodies)
            if (body->isWorking()) return {body, nullptr};
    if (!hasDone(chatted)) return {findObject("Tablet"), nullptr};
    return {};
}

}  // namespace toyroom
