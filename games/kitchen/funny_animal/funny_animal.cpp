#include "games/kitchen/funny_animal/funny_animal.h"

#include <algorithm>

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/centred.h"
#include "core/helpers/small_hands.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/particles.h"
#include "engine/touch.h"

namespace funny_animal {

namespace {
auto& game() { return *SceneManagerFunnyAnimal::instance; }
constexpr Vec2 onStump{-0.2f, -4.1f};
constexpr float widthOfHead = 4, ground = -4.2f;
/// Beside the stump while another one gets its face. A tablet shows the first two.
constexpr float watchingSize = 0.5f;
constexpr Vec2 watchingPlaces[] = {{-4.3f, -3.3f}, {3.05f, -3}, {-7.2f, -3.6f}, {-5.8f, -2.4f}, {-8.6f, -2.4f}};
constexpr size_t facesForGreatShow = 3;
/// Who stands on the others looks out between their heads.
constexpr Vec2 towerOfTwo[] = {{-0.2f, -4.1f}, {-0.2f, -0.9f}};
constexpr Vec2 towerOfAll[] = {{-0.2f, -4.2f}, {-3, -4.2f}, {2.6f, -4.2f}, {-1.6f, -1.75f}, {1.2f, -1.75f}, {-0.2f, 0.6f}};
constexpr float sizeInTowerOfTwo = 0.75f, sizeInTowerOfAll = 0.6f;
constexpr Vec2 away{9, 0};  // of the machine
}  // namespace

// ---- The animal

void ThingSpot::wear(const Picture& thing) {
    auto sprite = get<Sprite>();
    sprite->picture = thing;
    float scale = scaleFor(thing, size);
    object().setLocalScale(scale * 0.4f);
    scaleTo(this, scale, 0.4f).ease(Ease::backOut);
    if (!replaces.empty()) object().getAbove<Figure>()->takeOff(replaces);
}

void ThingSpot::act() {
    if (!isFilled()) return;
    auto& thing = game().thingLike(get<Sprite>()->picture);
    copyAt(objectTemplate("core/effects/shower"), position())->get<Particles>()->pictures = thing.flies;
    punchScale(this, object().localScale() * 0.7f, 0.6f);
    play(thing.sound, {.overlaps = true});
    object().getAbove<Animator>()->play(thing.state);
    object().getAbove<AnimalBody>()->change(thing);
}

void AnimalBody::playAnimation() {
    get<Animator>()->play("laughing");
    play(audioClip);
}

void AnimalBody::change(const FunnyThing& thing) {
    constexpr float changing = 0.2f, lasting = 1.1f, size = 2;  // as every body has it
    auto figure = get<Figure>();
    motion::stopAll(this);
    tint(figure, thing.colour, changing);
    tint(figure, {}, changing).after(lasting);
    scaleTo(this, size * (Vec2{1, 1} + thing.swelling), changing).ease(Ease::backOut);
    scaleTo(this, size, 2 * changing).ease(Ease::backOut).after(lasting);
}

void AnimalBody::actNext() {
    auto all = spots();
    all[acts++ % all.size()]->act();
}

void AnimalBody::pressed() {
    playAnimation();
    if (game().isQueueOpen) game().choose(object().parent());
}

// ---- Things

void CarriedThing::take(ThingKind type, const Picture& picture) {
    constexpr float carried = 1.5f;
    objectType = type;
    auto sprite = object().child(0)->get<Sprite>();
    sprite->picture = picture;
    sprite->object().setLocalScale(scaleFor(picture, carried));
    pressed();
    game().activateDeactivateOutlines(true, type);
}

void CarriedThing::fit(ThingSpot& spot) {
    spot.wear(object().child(0)->get<Sprite>()->picture);
    accept();
    play(AudioClip("face-pop"));
    game().hasFitted = true;
    spot.act();
    game().admire();
    destroy();
}

void CarriedThing::released() {
    game().activateDeactivateOutlines(false, objectType);
    if (!isDragged) return;
    Ref<ThingSpot> nearest;
    for (auto& collider : collidersInBox(position(), {1.1f, 1.1f}))
        if (auto spot = collider->get<ThingSpot>(); spot && spot->objectType == objectType)
            if (!nearest || distance(spot->position(), position()) < distance(nearest->position(), position())) nearest = spot;
    if (isOnlyTapped())
        for (auto& spot : game().animal()->spots())
            if (spot->objectType == objectType && (!nearest || nearest->isFilled())) nearest = spot;
    if (nearest && isOnlyTapped()) {
        isDropped = true;
        jump(this, nearest->position(), 1, 1, 0.4f).then([this, nearest] { fit(*nearest); });
    } else if (nearest && !isTouchLost()) {
        fit(*nearest);
    } else {
        isDropped = true;
        onRefused(this);
        play(AudioClip("slide-whistle-down"));
        moveBy(this, {0, 1}, 0.1f).then([this] { moveBy(this, {0, -11}, 1.2f).ease(Ease::quadIn).then([this] { destroy(); }); });
        turnBy(this, randomInt(0, 2) ? 200.f : -200.f, 1.3f);
    }
    GameManager::instance->isDragged = false;
}

void ThingOffer::offer(ThingKind type, const Picture& picture, float delay) {
    constexpr float shown = 1.4f, above = 3;
    objectType = type;
    auto sprite = object().child(0)->get<Sprite>();
    motion::stopAll(sprite);
    sprite->picture = picture;
    sprite->object().setLocalScale(scaleFor(picture, shown));
    sprite->object().setLocalPosition({0, above});
    sprite->colour.a = 0;
    fade(sprite, 1, 0.15f).after(delay + 0.15f);
    moveLocal(sprite, {}, 0.5f).ease(Ease::bounceOut).after(delay);
}

/// The finger goes on with a copy.
void ThingOffer::pressed() {
    if (GameManager::instance->disableClickOnScreen) return;
    SoundManager::instance->playButtonSound(0);
    auto sprite = object().child(0)->get<Sprite>();
    punchScale(sprite, {0.2f, 0.2f}, 0.3f);
    if (!game().animal()) return;  // the child has not chosen one yet
    auto thing = copyAt(game().dragObject, touchingFinger().position())->get<CarriedThing>();
    thing->take(objectType, sprite->picture);
    handTouchTo(thing);
}

// ---- The lever

/// Now and then it waves, so that somebody pulls it.
void LeverWork::started() {
    object().setLocalTurn(maxAngle);
    every(10, 10, [this] {
        if (!isMouseDown) springBack();
    });
}

float LeverWork::fingerAngle() const { return (touchingFinger().position() - position()).angle(); }

void LeverWork::pressed() {
    isMouseDown = true;
    motion::stopAll(this);
    startAngle = fingerAngle() - object().localTurn();
}

void LeverWork::dragged() {
    if (!isMouseDown) return;
    float angle = std::remainder(fingerAngle() - startAngle, 360.f);
    object().setLocalTurn(std::clamp(angle, minAngle, maxAngle));
}

void LeverWork::released() {
    if (!std::exchange(isMouseDown, false)) return;
    springBack();
    button();
}

void LeverWork::springBack() {
    play(AudioClip("lever-clack"), {.overlaps = true});
    turnTo(this, minAngle, 0.12f).then([this] { turnTo(this, maxAngle, 0.4f).ease(Ease::backOut); });
}

// ---- The queue

void SceneManagerFunnyAnimal::started() {
    beginGame();
    topButtons->hide();
    machinePlace = machine->position();
    machine->setPosition(machinePlace + away);
    nextThings();
    callAnimals();
}

Ref<AnimalBody> SceneManagerFunnyAnimal::animal() const {
    return characterAnimalInstantiated ? characterAnimalInstantiated->getBelow<AnimalBody>() : nullptr;
}

void SceneManagerFunnyAnimal::moveMachine(bool isHere) {
    constexpr float untilAllHaveLeft = 0.5f;
    motion::stopAll(machine);
    move(machine, isHere ? machinePlace : machinePlace + away, 0.5f)
        .after(isHere ? untilAllHaveLeft : 0)
        .ease(isHere ? Ease::quadOut : Ease::quadIn);
    topButtons->setShown(isHere);
}

void SceneManagerFunnyAnimal::callAnimals() {
    if (isBusy || isQueueOpen) return;
    isQueueOpen = true;
    resetPopUp->hide();
    moveMachine(false);
    play(AudioClip("slide-in"));
    lineUp();
    for (auto& one : characterAnimals) one->getBelow<Animator>()->play("hello");
    help->hurry();
}

bool SceneManagerFunnyAnimal::isFinished(const Ref<Object>& one) const {
    return std::ranges::find(finished, one) != finished.end();
}

/// One row from edge to edge, all as large as there is room for.
void SceneManagerFunnyAnimal::lineUp() {
    constexpr float margin = 1.3f, farthest = 6.9f, largest = 0.78f, outside = 14, back = 0.5f;
    const float edge = std::min(mainCamera()->view().max.x - margin, farthest);
    const float apart = 2 * edge / static_cast<float>(characterAnimals.size() - 1);
    for (size_t i = 0; i < characterAnimals.size(); i++) {
        auto& one = characterAnimals[i];
        const float x = apart * static_cast<float>(i) - edge;
        if (!one->isShown()) {
            one->show();
            bool isFirstTime = !characterAnimalInstantiated;  // the child has come to see them
            one->setPosition({isFirstTime ? x : x < 0 ? -outside : outside, ground});
            one->setLocalScale(std::min(largest, apart / widthOfHead));
        }
        motion::stopAll(one);
        scaleTo(one, std::min(largest, apart / widthOfHead), 0.6f);
        jump(one, {x, ground + (i % 2 ? back : 0)}, 1.4f, 1, 0.6f);
        one->setDepth(i % 2 ? 1.f : 0.f);
    }
}

/// The next one hops onto the stump. Finished faces stay and watch, and the others wait outside.
void SceneManagerFunnyAnimal::choose(const Ref<Object>& next) {
    constexpr float outside = 15;
    isQueueOpen = false;
    characterAnimalInstantiated = next;
    if (std::erase(invited, next)) renew(next);
    size_t seat = 0;
    for (auto& one : characterAnimals) {
        motion::stopAll(one);
        one->setDepth(0);
        if (one == next) {
            scaleTo(one, 1, 0.7f);
            jump(one, onStump, 2, 1, 0.7f);
        } else if (isFinished(one)) {
            scaleTo(one, watchingSize, 0.7f);
            jump(one, watchingPlaces[seat++], 1.2f, 1, 0.7f);
        } else {
            float side = one->position().x < 0 ? -outside : outside;
            jump(one, {side, ground}, 0.7f, 4, 0.9f).then([this, one] {
                if (!isQueueOpen && one != characterAnimalInstantiated) one->hide();
            });
        }
    }
    play(AudioClip("slide-out"));
    moveMachine(true);
    help->hurry();
}

// ---- What it does

/// Once there is nothing left of its old face, all burst out laughing.
void SceneManagerFunnyAnimal::admire() {
    if (isBusy || isQueueOpen || onLeafAnimationTouchOffPanel->isShown()) return;
    if (isFinished(characterAnimalInstantiated)) return;
    if (!std::ranges::all_of(animal()->spots(), &ThingSpot::isFilled)) return;
    finished.push_back(characterAnimalInstantiated);
    run(showOff());
}

/// They leave the middle to their tower.
void SceneManagerFunnyAnimal::standAside(const std::vector<Ref<Object>>& acrobats) {
    constexpr float nearest = 5, farthest = 8.6f, margin = 1.1f, small = 0.5f;
    const float edge = std::min(mainCamera()->view().max.x - margin, farthest);
    const bool isNarrow = edge < nearest + 2;  // they stand behind each other
    const size_t half = (acrobats.size() + 1) / 2;
    for (size_t i = 0; i < acrobats.size(); i++) {
        const float number = static_cast<float>(i % half), side = i < half ? -1.f : 1.f;
        const float x = isNarrow ? edge : edge - number * (edge - nearest) / 2;
        scaleTo(acrobats[i], isNarrow ? 0.8f * small : small, 0.6f);
        jump(acrobats[i], {side * x, ground + (isNarrow ? 2.1f * number : 0)}, 1.4f, 1, 0.6f);
        acrobats[i]->setDepth(number);
    }
}

/// A show for each new face: whoever has one performs when it is touched. The second one climbs on the first, and to the third
/// one come all the others and make a tower, as all with a face do from then on. Then there is a picture of them, and the next
/// one can hop onto the stump.
Routine SceneManagerFunnyAnimal::showOff() {
    isBusy = true;
    resetPopUp->hide();
    co_await seconds(0.4f);
    play(AudioClip("yay"));
    cheerAll();
    copyAt(objectTemplate("core/effects/confetti"), onStump + Vec2{0, 9});
    moveMachine(false);
    get<Journey>()->getOn(static_cast<float>(finished.size()) / facesForGreatShow);
    std::vector<Ref<Object>> acrobats = finished, performers;
    if (finished.size() == facesForGreatShow) {
        invited.clear();
        for (auto& one : characterAnimals)
            if (!isFinished(one)) {
                one->show();
                invited.push_back(one);
            }
        acrobats = characterAnimals;
    }
    for (auto& one : acrobats) performers.push_back(one->getBelow<AnimalBody>());
    const bool isTower = acrobats.size() > 1;
    if (isTower) {
        auto places = acrobats.size() == 2 ? towerOfTwo : towerOfAll;
        tower.assign(places, places + acrobats.size());
        standAside(acrobats);
    }
    co_await seconds(0.7f);
    co_await touchEach->go(performers, [this](Ref<Object> body) { perform(body); });
    co_await seconds(1);
    play(AudioClip("yay"));
    for (auto& body : performers) {
        body->get<AnimalBody>()->playAnimation();
        Ref<Object> place = body->parent();
        jump(place, place->position(), 0.5f, 2, 0.8f);
    }
    co_await seconds(isTower ? 2 : 1.1f);
    co_await souvenir->take({onStump.x, isTower ? 0 : -0.8f}, isTower ? 9.8f : 8);
    for (auto& body : performers) body->get<Collider>()->setOn(true);
    isBusy = false;
    callAnimals();
}

/// Whoever has no funny face yet gets one, all of it from above.
Routine SceneManagerFunnyAnimal::dressAtOnce(Ref<AnimalBody> body) {
    constexpr float apart = 0.1f;
    for (auto& spot : body->spots()) {
        spot->wear(randomOf(spot->objectType == ThingKind::circle ? roundThings : longThings).picture);
        play(AudioClip("face-pop"), {.overlaps = true});
        co_await seconds(apart);
    }
    body->actNext();
}

void SceneManagerFunnyAnimal::perform(Ref<Object> body) {
    auto one = body->get<AnimalBody>();
    play(one->audioClip);
    if (std::ranges::all_of(one->spots(), &ThingSpot::isFilled))
        one->actNext();
    else
        run(dressAtOnce(one));
    Ref<Object> place = body->parent();
    if (tower.empty()) {
        jump(place, place->position(), 0.8f, 2, 0.9f);
    } else {
        jump(place, tower.front(), 2, 1, 0.7f);
        scaleTo(place, finished.size() == 2 ? sizeInTowerOfTwo : sizeInTowerOfAll, 0.7f);
        place->setDepth(tower.front().y - ground);  // the lower ones stand in front
        tower.erase(tower.begin());
    }
    copyAt(objectTemplate("core/effects/success"), place->position() + Vec2{0, 5 * place->localScale().y});
}

const FunnyThing& SceneManagerFunnyAnimal::thingLike(const Picture& picture) const {
    auto found = std::ranges::find(roundThings, picture, &FunnyThing::picture);
    return found != roundThings.end() ? *found : *std::ranges::find(longThings, picture, &FunnyThing::picture);
}

void SceneManagerFunnyAnimal::activateDeactivateOutlines(bool status, ThingKind objectType) {
    for (auto& spot : animal()->spots())
        if (spot->objectType == objectType) spot->outline->setShown(status);
}

/// Two round things and two long ones.
void SceneManagerFunnyAnimal::nextThings() {
    page++;
    for (size_t i = 0; i < offers.size(); i++) {
        auto& things = i % 2 ? longThings : roundThings;
        size_t which = (page * offers.size() / 2 + i / 2) % things.size();
        offers[i]->offer(i % 2 ? ThingKind::square : ThingKind::circle, things[which].picture,
                         0.1f * static_cast<float>(offers.size() - i));
    }
    play(AudioClip("things-tumble"), {.delay = 0.25f});
}

void SceneManagerFunnyAnimal::onResetButtonClick() { resetPopUp->show(); }
void SceneManagerFunnyAnimal::onResetPopupCloseButtonClick() { resetPopUp->hide(); }

void SceneManagerFunnyAnimal::onResetPopupTickButtonClick() {
    resetPopUp->hide();
    run(resetBehindLeaves());
}

void SceneManagerFunnyAnimal::renew(const Ref<Object>& animal) {
    auto former = animal->getBelow<AnimalBody>(true);
    auto fresh = copy(former->child, animal);
    fresh->setLocalPosition(former->object().localPosition());
    fresh->get<AnimalBody>()->child = former->child;
    former->object().destroy();
}

Routine SceneManagerFunnyAnimal::resetBehindLeaves() {
    onLeafAnimationTouchOffPanel->show();
    leafAnimator->play("monkey hanging leaf animation");
    play(AudioClip("bushes-rustle"));
    co_await seconds(2);
    renew(characterAnimalInstantiated);
    std::erase(finished, characterAnimalInstantiated);
    play(AudioClip("bushes-rustle"));
    co_await seconds(2);
    onLeafAnimationTouchOffPanel->hide();
    animal()->playAnimation();
}

HelpingHand::Move SceneManagerFunnyAnimal::nextMove() {
    if (!touchEach->waiting().empty()) return {touchEach->waiting().front()};
    if (isBusy || resetPopUp->isShown() || onLeafAnimationTouchOffPanel->isShown()) return {};
    if (isQueueOpen)
        for (auto& one : characterAnimals)
            if (!isFinished(one)) return {one->getBelow<AnimalBody>()};
    if (hasFitted || !animal()) return {};
    for (auto& spot : animal()->spots())
        if (spot->objectType == offers.at(0)->objectType) return {offers[0], spot};
    return {};
}

}  // namespace funny_animal
