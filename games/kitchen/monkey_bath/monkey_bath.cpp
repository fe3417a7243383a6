#include "games/kitchen/monkey_bath/monkey_bath.h"

#include "core/game_manager/game_manager.h"
#include "core/hint_hand/tap_invitation.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace monkey_bath {

enum Step { fan, shampoo, scrubber, shower, towel };

constexpr int litterCount = 7, foamNeeded = 25;
constexpr Colour dirtyGrey{188 / 255.f, 188 / 255.f, 188 / 255.f};
constexpr float faded = 120 / 255.f;
constexpr Vec2 showerHome{-3.4f, 3};
constexpr float showerGone = 8.1f;
constexpr Vec2 faceSize{1.65f, 1.2f};  ///< from its middle to its edge

namespace {

auto& game() { return *MonkeyBathGame::instance; }
void stars(Vec2 place) { copyAt(objectTemplate("core/effects/success"), place); }

template <class T>
Ref<T> firstAt(Vec2 place) {
    for (auto& collider : collidersAt(place))
        if (auto found = collider->get<T>()) return found;
    return nullptr;
}

/// No soap in the eyes, and everybody sees how it laughs.
bool isFace(Vec2 place) {
    auto figure = game().character->get<Figure>();
    Vec2 away = place - mix(figure->point("eye_r"), figure->point("eye_l"), 0.5f) + Vec2{0, 0.3f};
    return Vec2{away.x / faceSize.x, away.y / faceSize.y}.length() < 1;
}

}  // namespace

// ---- Dirt and foam

void Litter::blowAway() {
    get<Collider>()->setOn(false);
    get<OnPoint>()->remove();
    object().setParent(nullptr);
    move(this, {position().x - 4, -9.5f}, 2).ease(Ease::linear).then([this] { destroy(); });
    turnBy(this, 500, 2);
    game().blownAway++;
}

void Foam::stickTo(const Figure& figure) {
    Vec2 place = figure.object().world().inverse()(position());
    auto hold = get<OnPoint>();
    hold->point = position().y > figure.point("neck").y ? "head" : "chest";
    hold->offset = figure.pointSpace(hold->point).inverse()(place);
}

void Foam::swell() {
    if (!motion::isAnyRunning(this)) punchScale(this, {0.25f, 0.25f}, 0.4f);
}

void Foam::rinse() {
    get<Collider>()->setOn(false);
    get<OnPoint>()->remove();
    moveBy(this, {0, -1}, 4);
    scaleTo(this, object().localScale() * 0.3f, 4);
    fade(get<Sprite>(), 0, 4);
}

// ---- The fan

void Blower::pressed() {
    Tool::pressed();
    if (!isDragged) return;
    blades->speed = 9;
    wind->show();
    play(game().fanSound, {.loops = true});
}

void Blower::work() {
    game().toolHand->hide();
    for (auto& hit : castBox(position(), {0.2f, 1.2f}, 0, {-1, 0}, 2)) {
        if (auto litter = hit.collider->get<Litter>()) litter->blowAway();
        if (hit.collider->get<Character>() && std::exchange(mayLaugh, false)) {
            game().act("overjoyed");
            play(game().bathHappySound);
        }
    }
}

void Blower::rest() {
    mayLaugh = true;
    blades->speed = 0.5f;
    wind->hide();
    hush(game().fanSound);
    if (game().blownAway == litterCount) game().stepDone(fan);
}

// ---- The shampoo

void ShampooBottle::pressed() {
    game().bottleHand->hide();
    play(game().twitchSound);
    motion::stopAll(this);
    object().setLocalScale({0.75f, 1.05f});
    game().squeezeShampoo();
    game().stepDone(shampoo);
}

void ShampooBottle::released() {
    scaleTo(this, 1, 0.2f).ease(Ease::backOut);
    stars(position());
}

// ---- The sponge

void Sponge::work() {
    game().toolHand->hide();
    Vec2 place = touchingFinger().position();
    bool isOnAnimal = firstAt<Character>(place) != nullptr;
    game().rubbed(isOnAnimal, "scrubbed");
    if (!isOnAnimal) return;
    if (++rubbedFrames % 35 == 0) copyAt(objectTemplate("core/effects/soap_bubble"), place);
    if (auto foam = firstAt<Foam>(place)) foam->swell();
    if (takesFoam(place)) addFoam(place);
}

bool Sponge::takesFoam(Vec2 place) const {
    Vec2 way = place - startPlace;
    bool isFarEnough = std::abs(way.x) > 0.4f || std::abs(way.y) > 0.4f;
    return isFarEnough && firstAt<Character>(place) && !firstAt<Foam>(place) && !isFace(place);
}

void Sponge::addFoam(Vec2 place) {
    startPlace = place;
    auto& marks = game().marks();
    auto foam = copyAt(foamTemplate, place, marks.foam);
    foam->setTurn(static_cast<float>(randomInt(0, 350)));
    foam->get<Sprite>()->order = nextOrder++;
    foam->get<Foam>()->stickTo(*game().character->get<Figure>());
    float size = randomFloat(1, 1.2f);
    foam->setLocalScale(size * 0.4f);
    scaleTo(foam, size, 0.3f).ease(Ease::backOut);
    for (auto& dirt : marks.dirt)
        if (distance(dirt->position(), place) < 1) fade(dirt->get<Sprite>(), 0.5f, 0.5f);
    foamCount++;
}

void Sponge::rest() {
    game().rubbed(false);
    if (foamCount <= foamNeeded) return;
    game().stepDone(scrubber);
    game().hideLather();
}

// ---- The shower

void Shower::started() { homePlace = showerHome; }

/// Also while it still comes down.
void Shower::pressed() {
    motion::stopAll(this);
    Tool::pressed();
}

/// Always from above, however low the finger that pulled it out of the tray.
void Shower::work() {
    setPosition({position().x, std::max(position().y, showerHome.y)});
    game().toolHand->hide();
    water->show();
    play(game().showerSound, {.loops = true});
    bool isOnAnimal = false;
    for (auto& hit : castBox(position(), {1.5f, 0.1f}, 0, {0, -1}, 10)) {
        if (auto foam = hit.collider->get<Foam>()) {
            rinsedCount++;
            if (std::exchange(isDirty, false)) game().washClean();
            foam->rinse();
            basinFoam->setLocalScale(std::min(1.f, static_cast<float>(rinsedCount) / foamNeeded));
        }
        if (hit.collider->get<Character>() && !std::exchange(isOnAnimal, true)) splashes->setPosition(hit.point);
    }
    if (isOnAnimal && !splashes->isShown()) play(game().bathHappySound);
    splashes->setShown(isOnAnimal);
    game().act(isOnAnimal ? "bath" : "idle");
}

void Shower::rest() {
    if (rinsedCount == static_cast<int>(game().marks().foam->children().size()) && !std::exchange(isRinsed, true))
        game().stepDone(shower);
    stars(position());
    water->hide();
    splashes->hide();
    hush(game().showerSound);
    hush(game().bathHappySound);
    game().act("idle");
}

// ---- The towel

void Towel::work() {
    game().toolHand->hide();
    auto& drops = game().marks().drops;
    bool isOnAnimal = false;
    for (auto& collider : collidersInBox(position(), {1.2f, 1.2f})) {
        if (collider->get<Character>()) isOnAnimal = true;
        Ref<Object> drop = collider;
        if (std::ranges::find(drops, drop) == drops.end()) continue;
        copyAt(objectTemplate("core/effects/pop"), drop->position())->setLocalScale(0.5f);
        drop->hide();
        driedCount++;
    }
    object().child(0)->setShown(isOnAnimal);
    game().rubbed(isOnAnimal, "towelled");
    if (driedCount == static_cast<int>(drops.size()) && std::exchange(isWet, false)) play(game().chimeSound);
}

void Towel::rest() {
    object().child(0)->hide();
    game().rubbed(false);
    if (!isWet) game().dried();
}

// ---- The choice

void MuddyAnimal::enabled() {
    Vec2 place = body->localPosition();
    body->setLocalPosition(place - Vec2{0, 4});
    moveLocal(body, place, 0.45f).ease(Ease::backOut);
    body->get<Figure>()->colour = dirtyGrey;
    body->get<Animator>()->play("hello");
}

void MuddyAnimal::pressed() {
    playClick();
    game().run(goToTheBath());
}

void MuddyAnimal::dive() {
    moveLocal(body, body->localPosition() - Vec2{0, 4}, 0.5f).ease(Ease::backIn);
    if (thought) thought->hide();
}

Routine MuddyAnimal::goToTheBath() {
    InputLock::Hold still(GameManager::instance->worldLock);
    game().chosen = index;
    body->get<Animator>()->play("happy");
    for (auto& other : game().muddyAnimals)
        if (other != this) other->dive();
    co_await seconds(1);
    game().garden->hide();
    game().bathroom->show();
    game().bringAnimal();
}

// ---- The game

void MonkeyBathGame::started() {
    beginGame();
    run(showAnimals());
}

Routine MonkeyBathGame::showAnimals() {
    InputLock::Hold still(GameManager::instance->worldLock);
    for (auto& animal : muddyAnimals) {
        co_await seconds(0.5f);
        playClick();
        animal->show();
    }
}

void MonkeyBathGame::bringAnimal() {
    for (int step : {fan, shampoo, scrubber, shower, towel}) switchOff(step);
    character = copy(characters.at(chosen));
    for (auto& part : character->bodyParts) part->colour = dirtyGrey;
    play(helloSound);
    Vec2 place = character->position();
    character->setPosition(place - Vec2{9, 0});
    jump(character, place, 2, 2, 1).then([this, place] {
        copyAt(objectTemplate("core/effects/splash"), place + Vec2{0, 0.8f});
        act("hello");
        callButton(fan);
    });
}

// ---- The buttons

void MonkeyBathGame::callButton(int buttonNo) {
    auto button = buttons.at(buttonNo);
    button->setOn(true);
    button->get<Collider>()->setOn(true);
    button->get<TapInvitation>()->setOn(true);
    button->object().child(0)->get<Visual>()->colour.a = 1;
    calling = scaleTo(button, 1.2f, 0.5f).loops(0, Loop::backAndForth);
}

void MonkeyBathGame::switchOff(int buttonNo) {
    auto button = buttons.at(buttonNo);
    button->setOn(false);
    button->get<Collider>()->setOn(false);
    button->object().child(0)->get<Visual>()->colour.a = faded;
}

void MonkeyBathGame::stepDone(int step) {
    if (!buttons.at(step)->isOn()) return;
    switchOff(step);
    callButton(step + 1);
}

void MonkeyBathGame::take(int tool) {
    stars(pointer().position());
    playRight();
    calling.stop();
    buttons.at(tool)->object().setLocalScale(1);
    buttons.at(tool)->get<TapInvitation>()->setOn(false);
    putToolsAway();
    tools->child(tool)->show();
}

HelpingHand::Move MonkeyBathGame::nextMove() {
    if (!character) return {};
    for (int tool : {fan, scrubber, shower, towel}) {
        bool isInUse = tool == shower ? isShowerInUse : tools->child(tool)->isShown();
        if (isInUse && buttons[tool]->isOn()) return {tools->child(tool), dirtyPlace(tool)};
    }
    return {};
}

Ref<Object> MonkeyBathGame::dirtyPlace(int tool) {
    if (tool == shower) {
        for (auto& foam : marks().foam->allBelow<Foam>())
            if (foam->get<Collider>()->isOn()) return bare.at({foam->position().x, aboveAnimal->position().y});
        return aboveAnimal;
    }
    if (tool == towel)
        for (auto& drop : marks().drops)
            if (drop->isShown()) return drop;
    if (tool == fan)
        for (auto& litter : character->object().allBelow<Litter>())
            if (litter->get<Collider>()->isOn()) return litter;
    if (tool != scrubber) return onAnimal;
    auto sponge = tools->child(scrubber)->get<Sponge>();
    return bare.on(*character->get<Capsule>(), marks().foam->children(),
                   [sponge](Vec2 place) { return sponge->takesFoam(place); });
}

void MonkeyBathGame::showWay(int tool, Ref<Object> to) { toolHand->showWay(tools->child(tool), to); }

void MonkeyBathGame::takeFan() {
    take(fan);
    showWay(fan, onAnimal);
}

void MonkeyBathGame::takeShampoo() {
    take(shampoo);
    bottleHand->show();
}

void MonkeyBathGame::takeSponge() {
    take(scrubber);
    showWay(scrubber, onAnimal);
}

void MonkeyBathGame::takeShower() {
    isShowerInUse = true;
    take(shower);
    auto head = tools->child(shower);
    move(head, {showerHome.x, 1}, 0.6f).then([this, head] {
        move(head, showerHome, 0.4f).then([this] { showWay(shower, aboveAnimal); });
    });
}

void MonkeyBathGame::takeTowel() {
    isShowerInUse = false;
    take(towel);
    showWay(towel, onAnimal);
}

void MonkeyBathGame::pullTool(int tool) {
    buttons.at(tool)->onTap();
    auto thing = tools->child(tool);
    handTouchTo(thing);
    if (auto bottle = thing->get<ShampooBottle>()) return bottle->pressed();
    thing->get<Tool>()->pressed();
}

void MonkeyBathGame::putToolsAway() {
    bottleHand->hide();
    toolHand->hide();
    for (int tool : {fan, shampoo, scrubber, towel}) tools->child(tool)->hide();
    if (isShowerInUse) return;
    auto head = tools->child(shower);
    head->get<Drag>()->stay();  // it may still be on its way to its place
    move(head, {head->position().x, showerGone}, 0.7f);
}

// ---- The animal

void MonkeyBathGame::rubbed(bool isOnAnimal, const std::string& state) {
    act(isOnAnimal ? state : "idle");
    if (isOnAnimal)
        play(scrubbingSound, {.loops = true});
    else
        hush(scrubbingSound);
}

void MonkeyBathGame::squeezeShampoo() {
    auto place = shampooDrop->parent()->position();
    shampooDrop->setPosition(place);
    scaleTo(shampooDrop, 1, 0.1f).ease(Ease::linear).then([this] { scaleTo(shampooDrop, 0.01f, 0.1f).ease(Ease::linear); });
    move(shampooDrop, place - Vec2{0, 1}, 0.2f);
    for (auto& lather : marks().lather) {
        lather->show();
        punchScale(lather, {0.3f, 0.3f}, 0.6f);
    }
    act("giggle");
}

void MonkeyBathGame::hideLather() {
    for (auto& lather : marks().lather) lather->hide();
}

void MonkeyBathGame::washClean() {
    for (auto& part : character->bodyParts) tint(part, {1, 1, 1}, 3);
    for (auto& dirt : marks().dirt) fade(dirt->get<Visual>(), 0, 1.2f).then([dirt] { dirt->hide(); });
    for (auto& drop : marks().drops) drop->show();
    mudWater->show();
}

/// Dry fur stands on end and shines.
void MonkeyBathGame::dried() {
    still.emplace(GameManager::instance->worldLock);
    switchOff(towel);
    tools->child(towel)->hide();
    auto figure = character->get<Figure>();
    figure->wear("fluff");
    figure->wear("bow");
    copyAt(objectTemplate("core/effects/puff"), onAnimal->position());
    copyAt(objectTemplate("core/effects/hearts"), aboveAnimal->position());
    shine->show();
    act("happy");
    play(yaySound);
    run(endGame());
}

Routine MonkeyBathGame::endGame() {
    constexpr float outOfView = 8;
    moveBy(tray, {outOfView, 0}, 0.6f).ease(Ease::quadIn);
    co_await seconds(1);
    play(byeByeSound);
    gameOver({character}, climbOut());
}

Routine MonkeyBathGame::climbOut() {
    shine->hide();
    shiftOrder(character, 500);
    act("walk");
    character->object().setLocalScale(character->object().localScale() * Vec2{-1, 1});
    co_await jump(character, character->position() - Vec2{3.4f, 0.5f}, 1, 1, 0.5f);
    co_await move(character, character->position() - Vec2{11, 0}, 2).ease(Ease::linear);
}

}  // namespace monkey_bath
