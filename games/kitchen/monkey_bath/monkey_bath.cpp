#include "games/kitchen/monkey_bath/monkey_bath.h"

#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/tap_invitation.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace monkey_bath {

enum Step { fan, shampoo, scrubber, shower, towel };

constexpr int litterCount = 7, foamNeeded = 9;
constexpr Colour dirtyGrey{188 / 255.f, 188 / 255.f, 188 / 255.f};
constexpr float faded = 120 / 255.f;
constexpr Vec2 showerHome{-3.4f, 3};
constexpr float showerGone = 8.1f;
constexpr Vec2 depth{0, 4}, hidden{0, 1.3f};  ///< under the mud, and up to the eyes
constexpr int behindFriends = -20;
constexpr Vec2 faceSize{1.65f, 1.2f};  ///< from its middle to its edge

namespace {

auto& game() { return *SceneManagerMonkeyBath::instance; }
void stars(Vec2 place) { copyAt(GameManager::instance->particleEffect, place); }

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
    game().dustFallCount++;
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

void DragFan::pressed() {
    Tool::pressed();
    if (!isDragged) return;
    blades->speed = 9;
    wind->show();
    play(game().fanSound, {.loops = true});
}

void DragFan::work() {
    game().toolHand->hide();
    for (auto& hit : castBox(position(), {0.2f, 2}, 0, {-1, 0}, 3)) {
        if (auto litter = hit.collider->get<Litter>()) litter->blowAway();
        if (hit.collider->get<Character>() && std::exchange(animPlay, false)) {
            game().act("happyDouble");
            play(game().bathHappySound);
        }
    }
}

void DragFan::rest() {
    animPlay = true;
    blades->speed = 0.5f;
    wind->hide();
    hush(game().fanSound);
    if (game().dustFallCount == litterCount) game().stepDone(fan);
}

// ---- The shampoo

void ShampooTap::pressed() {
    game().bottleHand->hide();
    play(game().twitchSound);
    object().setLocalScale({0.75f, 1.05f});
    game().createShampoo();
    game().stepDone(shampoo);
}

void ShampooTap::released() {
    scaleTo(this, 1, 0.2f).ease(Ease::backOut);
    stars(position());
}

// ---- The sponge

void Scrubber::applySoap() {
    game().toolHand->hide();
    Vec2 place = touchingFinger().position();
    game().visitor->washedAt(place);
    bool isOnAnimal = false;
    Ref<Foam> foam;
    for (auto& collider : collidersAt(place)) {
        if (collider->get<Character>()) isOnAnimal = true;
        if (!foam) foam = collider->get<Foam>();
    }
    game().rubbed(isOnAnimal, "scrubbed");
    if (!isOnAnimal) return;
    if (++rubbedFrames % 35 == 0) copyAt(objectTemplate("core/effects/soap_bubble"), place);
    if (foam) return foam->swell();
    if (isFace(place)) return;
    Vec2 way = place - startPos;
    if (std::abs(way.x) > 0.4f || std::abs(way.y) > 0.4f) addFoam(place);
}

void Scrubber::addFoam(Vec2 place) {
    startPos = place;
    auto& marks = game().marks();
    auto foam = copyAt(soapBubble, place, marks.foam);
    foam->setTurn(static_cast<float>(randomInt(0, 350)));
    foam->get<Sprite>()->order = bubbleLayerNumber++;
    foam->get<Foam>()->stickTo(*game().character->get<Figure>());
    float size = randomFloat(1, 1.2f);
    foam->setLocalScale(size * 0.4f);
    scaleTo(foam, size, 0.3f).ease(Ease::backOut);
    for (auto& dirt : marks.dirt)
        if (distance(dirt->position(), place) < 1) fade(dirt->get<Sprite>(), 0.5f, 0.5f);
    foamCount++;
}

void Scrubber::rest() {
    game().rubbed(false);
    if (foamCount <= foamNeeded) return;
    game().stepDone(scrubber);
    game().deactivateShampooDrop();
}

// ---- The shower

void DragShower::started() {
    defaultPosition = showerHome;
    yMinSetValue = 11;
}

void DragShower::work() {
    game().toolHand->hide();
    game().visitor->washedAt({position().x, game().visitor->face().y});
    particleWater->show();
    play(game().showerSound, {.loops = true});
    bool isOnAnimal = false;
    for (auto& hit : castBox(position(), {1.5f, 0.1f}, 0, {0, -1}, 10)) {
        if (auto foam = hit.collider->get<Foam>()) {
            foamRemoveCount++;
            if (std::exchange(isDirty, false)) game().cleanCharacter();
            foam->rinse();
            basinFoam->setLocalScale(std::min(1.f, static_cast<float>(foamRemoveCount) / foamNeeded));
        }
        if (!hit.collider->get<Character>() || std::exchange(isOnAnimal, true)) continue;
        splashes->setPosition(hit.point);
        play(game().bathHappySound);
    }
    splashes->setShown(isOnAnimal);
    game().act(isOnAnimal ? "bath" : "idle");
}

void DragShower::rest() {
    if (foamRemoveCount == static_cast<int>(game().marks().foam->children().size()) && !std::exchange(isRinsed, true))
        game().stepDone(shower);
    stars(position());
    particleWater->hide();
    splashes->hide();
    hush(game().showerSound);
    hush(game().bathHappySound);
    game().act("idle");
}

// ---- The towel

void TowelDrag::work() {
    game().toolHand->hide();
    game().visitor->washedAt(position());
    auto& drops = game().marks().waterSplash;
    bool isOnAnimal = false;
    for (auto& collider : collidersInBox(position(), {1.8f, 1.8f})) {
        if (collider->get<Character>()) isOnAnimal = true;
        Ref<Object> drop = collider;
        if (std::ranges::find(drops, drop) == drops.end()) continue;
        copyAt(objectTemplate("core/effects/pop"), drop->position())->setLocalScale(0.5f);
        drop->hide();
        cleanCount++;
    }
    object().child(0)->setShown(isOnAnimal);
    game().rubbed(isOnAnimal, "towelled");
    if (cleanCount == static_cast<int>(drops.size()) && std::exchange(isWet, false)) play(game().chimeSound);
}

void TowelDrag::rest() {
    object().child(0)->hide();
    game().rubbed(false);
    if (!isWet) game().dried();
}

// ---- Who comes along

Vec2 Visitor::face() const { return position() + Vec2{0, 2}; }

void Visitor::started() {
    home = position();
    hide();
}

void Visitor::come(Ref<MuddyAnimal> who, Ref<Object> wears) {
    guest = who;
    hairdo = wears;
    washed = 0;
    if (worn) worn->destroy();
    show();
    body->figure = who->body->get<Figure>()->figure;
    body->colour = dirtyGrey;
    body->takeOff("fluff");
    for (Object* spot : dirt->children()) spot->show();
    setPosition(home - Vec2{6, 0});
    jump(this, home, 1.5f, 2, 0.8f).then([this] {
        copyAt(objectTemplate("core/effects/splash"), home + Vec2{0, 0.6f});
        play(AudioClip("splash"), {.overlaps = true});
        body->get<Animator>()->play("hello");
    });
}

void Visitor::washedAt(Vec2 place) {
    constexpr float needed = 0.8f, reach = 1.8f;
    if (!guest || guest->isClean || distance(place, face()) > reach) return;
    washed += frameSeconds();
    auto spots = dirt->children();
    for (size_t i = 0; i < spots.size(); i++)
        spots[i]->setShown(washed < needed * static_cast<float>(i + 1) / static_cast<float>(spots.size()));
    if (!motion::isAnyRunning(body)) punchScale(body, {0.06f, -0.06f}, 0.3f);
    if (washed < needed) return;
    guest->becomeClean();
    guest->wear(hairdo);
    worn = copy(hairdo, body);
    body->colour = {};
    body->wear("fluff");
    body->get<Animator>()->play("happy");
    copyAt(objectTemplate("core/effects/hearts"), face() + Vec2{0, 1});
    play(game().yaySound, {.overlaps = true});
}

// ---- For the friends in the garden

Ref<MuddyAnimal> QuickWash::below() const {
    constexpr float reach = 1.5f;
    constexpr Vec2 face{0, 1.2f};
    for (auto& one : game().popupAnimals)
        if (!one->isClean && distance(position(), one->position() + face) < reach) return one;
    return nullptr;
}

void QuickWash::work() {
    auto muddy = below();
    at->setShown(bool(muddy));
    if (!muddy) return hush(sound);
    play(sound, {.loops = true});
    if (!motion::isAnyRunning(muddy->body)) punchScale(muddy->body, {0.05f, -0.05f}, 0.3f);
    if (!muddy->scrub()) return;
    muddy->wear(hairdo);
    hush(sound);
    object().hide();
}

void QuickWash::rest() {
    at->hide();
    hush(sound);
}

// ---- The choice

/// Only its eyes look out at first.
void MuddyAnimal::started() {
    out = body->localPosition();
    body->setLocalPosition(body->localPosition() - hidden);
    body->get<Figure>()->colour = dirtyGrey;
}

void MuddyAnimal::peepOut() {
    moveLocal(body, body->localPosition() + hidden, 0.45f).ease(Ease::backOut);
    body->get<Animator>()->play("hello");
}

/// A little mud goes with each moment, and then all of it.
bool MuddyAnimal::scrub() {
    constexpr float needed = 0.7f;
    scrubbed += frameSeconds();
    auto mud = body->child(0)->children();
    auto left = static_cast<size_t>(static_cast<float>(mud.size()) * (1 - scrubbed / needed));
    for (size_t i = left; i < mud.size(); i++) mud[i]->hide();
    if (scrubbed < needed) return false;
    game().wash(this);
    return true;
}

void MuddyAnimal::pressed() {
    if (game().character) return body->get<Animator>()->play("giggle");
    if (GameManager::instance->disableClickOnScreen) return;
    SoundManager::instance->playButtonSound(0);
    GameManager::instance->disableClickOnScreen = true;
    game().run(goToTheBath());
}

void MuddyAnimal::dive() { moveLocal(body, out - depth, 0.5f).ease(Ease::backIn); }

void MuddyAnimal::surface(bool isAshore) {
    constexpr Vec2 shore{0, 1.85f};
    if (isAshore) return body->setLocalPosition(out + shore);  // has been there all the time
    moveLocal(body, out, 0.5f).ease(Ease::backOut).after(0.7f);
}

void MuddyAnimal::wear(Ref<Object> hairdo) {
    auto worn = copy(hairdo, body);
    Vec2 size = worn->localScale();
    worn->setLocalScale(0);
    scaleTo(worn, size, 0.4f).ease(Ease::backOut);
}

void MuddyAnimal::becomeClean() {
    isClean = true;
    auto figure = body->get<Figure>();
    figure->colour = {};
    figure->wear("fluff");
    body->child(0)->hide();
}

Routine MuddyAnimal::goToTheBath() {
    game().charIndex = playerNo;
    body->get<Animator>()->play("happy");
    for (auto& other : game().popupAnimals)
        if (other != this) other->dive();
    co_await seconds(1);
    GameManager::instance->disableClickOnScreen = false;
    game().garden->hide();
    game().bathroom->show();
    game().loadGame();
}

// ---- The game

void SceneManagerMonkeyBath::started() {
    beginGame();
    run(popupCreate());
}

Routine SceneManagerMonkeyBath::popupCreate() {
    GameManager::instance->disableClickOnScreen = true;
    for (auto& animal : popupAnimals) {
        co_await seconds(0.35f);
        SoundManager::instance->playButtonSound(0);
        animal->peepOut();
    }
    wish->show();
    GameManager::instance->disableClickOnScreen = false;
}

void SceneManagerMonkeyBath::loadGame() {
    for (int step : {fan, shampoo, scrubber, shower, towel}) buttonDeactivate(step);
    character = copy(characters.at(charIndex));
    for (auto& part : character->allBodyParts) part->colour = dirtyGrey;
    play(helloSound);
    Vec2 place = character->position();
    character->setPosition(place - Vec2{9, 0});
    jump(character, place, 2, 2, 1).then([this, place] {
        copyAt(objectTemplate("core/effects/splash"), place + Vec2{0, 0.8f});
        act("hello");
        buttonActive(fan);
    });
}

// ---- The buttons

void SceneManagerMonkeyBath::buttonActive(int buttonNo) {
    auto button = buttons.at(buttonNo);
    button->setOn(true);
    button->get<Collider>()->setOn(true);
    button->get<TapInvitation>()->setOn(true);
    button->object().child(0)->get<Visual>()->colour.a = 1;
    calling = scaleTo(button, 1.2f, 0.5f).loops(0, Loop::backAndForth);
}

void SceneManagerMonkeyBath::buttonDeactivate(int buttonNo) {
    auto button = buttons.at(buttonNo);
    button->setOn(false);
    button->get<Collider>()->setOn(false);
    button->object().child(0)->get<Visual>()->colour.a = faded;
}

void SceneManagerMonkeyBath::stepDone(int step) {
    if (!buttons.at(step)->isOn()) return;
    buttonDeactivate(step);
    buttonActive(step + 1);
    get<Journey>()->getOn(static_cast<float>(step + 1) / static_cast<float>(buttons.size()));
}

void SceneManagerMonkeyBath::take(int tool) {
    stars(pointer().position());
    SoundManager::instance->playButtonSound(1);
    calling.stop();
    buttons.at(tool)->object().setLocalScale(1);
    buttons.at(tool)->get<TapInvitation>()->setOn(false);
    deactivateAllCleanObjects();
    cleanItems->child(tool)->show();
    if (tool >= scrubber) invite(tool);
}

/// With each tool that washes somebody else from the garden wants to be clean, too.
void SceneManagerMonkeyBath::invite(int tool) {
    if (std::exchange(invitedFor, std::max(tool, invitedFor)) >= tool) return;
    for (auto& one : popupAnimals)
        if (one->playerNo != charIndex && !one->isClean && one != visitor->guest)
            return visitor->come(one, quickTools.at(tool - scrubber)->hairdo);
}

HelpingHand::Move SceneManagerMonkeyBath::nextMove() {
    if (!character) return {};
    if (auto& waiting = get<TouchEach>()->waiting(); !waiting.empty()) return {waiting.front()};
    for (auto& tool : quickTools)
        if (tool->object().isActive())
            for (auto& one : popupAnimals)
                if (!one->isClean) return {tool, one};
    for (int tool : {fan, scrubber, shower, towel}) {
        bool isInUse = tool == shower ? showerButtonClicked : cleanItems->child(tool)->isShown();
        if (isInUse && buttons[tool]->isOn()) return {cleanItems->child(tool), dirtyPlace(tool)};
    }
    return {};
}

Ref<Object> SceneManagerMonkeyBath::dirtyPlace(int tool) {
    if (tool == shower) {
        for (auto& foam : marks().foam->allBelow<Foam>())
            if (foam->get<Collider>()->isOn()) return bare.at({foam->position().x, aboveAnimal->position().y});
        return aboveAnimal;
    }
    if (tool == towel)
        for (auto& drop : marks().waterSplash)
            if (drop->isShown()) return drop;
    if (tool == fan)
        for (auto& litter : character->object().allBelow<Litter>())
            if (litter->get<Collider>()->isOn()) return litter;
    if (tool != scrubber) return onAnimal;
    auto isFree = [](Vec2 place) {
        return !isFace(place) &&
               std::ranges::none_of(collidersAt(place), [](const Ref<Collider>& one) { return one->get<Foam>() != nullptr; });
    };
    return bare.on(*character->get<Collider>(), marks().foam->children(), isFree);
}

void SceneManagerMonkeyBath::showWay(int tool, Ref<Object> to) { toolHand->showWay(cleanItems->child(tool), to); }

void SceneManagerMonkeyBath::activateFan() {
    take(fan);
    showWay(fan, onAnimal);
}

void SceneManagerMonkeyBath::activateShampoo() {
    take(shampoo);
    bottleHand->show();
}

void SceneManagerMonkeyBath::activateScrubber() {
    take(scrubber);
    showWay(scrubber, onAnimal);
}

void SceneManagerMonkeyBath::enterShower() {
    showerButtonClicked = true;
    take(shower);
    auto head = cleanItems->child(shower);
    move(head, {showerHome.x, 1}, 0.6f).then([this, head] {
        move(head, showerHome, 0.4f).then([this] { showWay(shower, aboveAnimal); });
    });
}

void SceneManagerMonkeyBath::activateTowel() {
    showerButtonClicked = false;
    take(towel);
    showWay(towel, onAnimal);
}

void SceneManagerMonkeyBath::deactivateAllCleanObjects() {
    bottleHand->hide();
    toolHand->hide();
    for (int tool : {fan, shampoo, scrubber, towel}) cleanItems->child(tool)->hide();
    auto head = cleanItems->child(shower);
    if (!showerButtonClicked) move(head, {head->position().x, showerGone}, 0.7f);
}

// ---- The animal

void SceneManagerMonkeyBath::rubbed(bool isOnAnimal, const std::string& state) {
    act(isOnAnimal ? state : "idle");
    if (isOnAnimal)
        play(scrubbingSound, {.loops = true});
    else
        hush(scrubbingSound);
}

void SceneManagerMonkeyBath::createShampoo() {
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

void SceneManagerMonkeyBath::deactivateShampooDrop() {
    for (auto& lather : marks().lather) lather->hide();
}

void SceneManagerMonkeyBath::cleanCharacter() {
    for (auto& part : character->allBodyParts) tint(part, {1, 1, 1}, 3);
    for (auto& dirt : marks().dirt) fade(dirt->get<Visual>(), 0, 1.2f).then([dirt] { dirt->hide(); });
    for (auto& drop : marks().waterSplash) drop->show();
    mudWater->show();
}

/// Dry fur stands on end and shines.
void SceneManagerMonkeyBath::dried() {
    GameManager::instance->disableClickOnScreen = true;
    buttonDeactivate(towel);
    cleanItems->child(towel)->hide();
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

/// Clean and fluffy, back to the others in the garden, who want to be like that, too.
Routine SceneManagerMonkeyBath::endGame() {
    constexpr Vec2 ashore{0, 0.1f};
    constexpr float inGarden = 1.25f;
    co_await seconds(1.4f);
    act("hello");
    play(byeByeSound);
    co_await seconds(0.8f);
    run(throughCircle(bathroom, garden));
    co_await seconds(0.8f);
    auto muddy = popupAnimals.at(charIndex);
    muddy->object().hide();
    shiftOrder(character, behindFriends);
    character->object().setLocalScale(inGarden);
    character->setPosition(muddy->position() + ashore);
    act("happy");
    for (auto& other : popupAnimals) {
        if (other == muddy) continue;
        if (other->isClean) wish->hide();
        other->surface(other->isClean);
        other->body->get<Figure>()->lookAt(character);
    }
    co_await seconds(2);
    co_await batheAll(muddy->position() - Vec2{0, 1.3f});
    circleMaskForGameEndTransition->setPosition(muddy->position() + Vec2{0, 1.2f});
    gameOver();
}

/// They dive, and a giant basin lands on the mud. There is a tool for each who is still dirty, and then all leap about in it.
Routine SceneManagerMonkeyBath::batheAll(Vec2 place) {
    for (auto& friendInMud : popupAnimals) friendInMud->dive();
    co_await seconds(0.4f);
    Vec2 onMud = giantBasin->position();
    wish->hide();
    giantBasin->show();
    giantBasin->setPosition(onMud + Vec2{0, 9});
    co_await move(giantBasin, onMud, 0.5f).ease(Ease::quadIn);
    punchScale(giantBasin, {0.04f, -0.08f}, 0.5f);
    play(AudioClip("splash"));
    for (float x : {-4.f, 0.f, 4.f}) copyAt(mudSplash, Vec2{x, onMud.y});
    for (auto& one : popupAnimals) one->surface();
    popupAnimals.at(charIndex)->isClean = true;
    every(0.6f, 0.9f, &SceneManagerMonkeyBath::bubble);
    co_await seconds(1.2f);
    GameManager::instance->disableClickOnScreen = false;
    auto dirty = static_cast<size_t>(std::ranges::count_if(popupAnimals, [](auto& one) { return !one->isClean; }));
    for (size_t i = 0; i < dirty; i++) {
        quickTools[i]->show();
        play(AudioClip("pop"), {.overlaps = true});
        co_await seconds(0.15f);
    }
    help->hurry();
    co_await until([this] { return std::ranges::all_of(popupAnimals, [](auto& one) { return one->isClean; }); });
    std::vector<Ref<Object>> leapers;
    for (auto& one : popupAnimals)
        if (one->playerNo != charIndex) leapers.push_back(one);
    auto leaping = run(get<TouchEach>()->go(leapers, [this](Ref<Object> one) { leap(one); }));
    co_await leaping;
    co_await seconds(0.6f);
    play(yaySound);
    co_await jump(character, place, 2.6f, 1, 0.8f);
    copyAt(objectTemplate("core/effects/splash"), place + Vec2{0, 1.5f});
    play(AudioClip("splash"));
    act("giggle");
    for (auto& clean : popupAnimals) clean->body->get<Animator>()->play("happy");
    play(bathHappySound);
    co_await seconds(2);
}

void SceneManagerMonkeyBath::wash(Ref<MuddyAnimal> muddy) {
    constexpr Vec2 face{0, 1.2f};
    muddy->becomeClean();
    muddy->body->get<Animator>()->play("happy");
    punchScale(muddy->body, {0.15f, -0.1f}, 0.5f);
    copyAt(objectTemplate("core/effects/splash"), muddy->position());
    copyAt(objectTemplate("core/effects/hearts"), muddy->position() + face);
    play(AudioClip("splash"), {.overlaps = true});
    play(twitchSound, {.overlaps = true});
}

/// High up, and down into the foam.
void SceneManagerMonkeyBath::leap(Ref<Object> who) {
    who->get<MuddyAnimal>()->body->get<Animator>()->play("happy");
    play(AudioClip("boing"), {.overlaps = true});
    jump(who, who->position(), 2.2f, 1, 0.9f).then([who] {
        copyAt(objectTemplate("core/effects/splash"), who->position())->setLocalScale(1.5f);
        play(AudioClip("splash"), {.overlaps = true});
    });
}

void SceneManagerMonkeyBath::bubble() {
    copyAt(objectTemplate("core/effects/soap_bubble"), Vec2{randomFloat(-6, 6), randomFloat(-2, -0.5f)});
}

}  // namespace monkey_bath
