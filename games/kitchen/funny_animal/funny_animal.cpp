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
constexpr float drawerDown = 0, drawerUp = 11;
constexpr Vec2 onStump{-0.2f, -4.1f};
/// Beside the stump, each free place in turn. A tablet shows the first two.
constexpr float watchingSize = 0.46f;
constexpr Vec2 watchingPlaces[] = {{-3.6f, -2.9f}, {3.05f, -2.9f}, {-8.6f, -2.7f}, {8.9f, -2.7f}, {10.4f, -3.2f}};
constexpr size_t facesForGreatShow = 3, inGreatShow = 5;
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
}

void AnimalBody::playAnimation() {
    get<Animator>()->play("laughing");
    play(audioClip);
}

void AnimalBody::pressed() { playAnimation(); }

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
    constexpr float shown = 1.25f, above = 3;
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

// ---- The drawer

void SceneManagerFunnyAnimal::started() {
    beginGame();
    topDrawerButtons->hide();
    nextThings();
    selectedAnimalPrefab = randomOf(characterAnimals);  // stands there until the child chooses
    selectedAnimalPrefab->show();
    after(0.8f, &SceneManagerFunnyAnimal::openDrawer);
}

Ref<AnimalBody> SceneManagerFunnyAnimal::animal() const {
    return characterAnimalInstantiated ? characterAnimalInstantiated->getBelow<AnimalBody>() : nullptr;
}

void SceneManagerFunnyAnimal::openDrawer() {
    if (disableClickOnScreen) return;
    disableClickOnScreen = isDrawerOpen = true;
    play(AudioClip("slide-in"));
    submenuPopup->show();
    topDrawerButtons->hide();
    fade(submenuPopup->child("Behind")->get<Visual>(), 0.7f, 0.6f);
    showPicked();
    moveLocal(submenuPopup->child(0), {0, drawerDown}, 1).ease(Ease::backOut).then([this] { disableClickOnScreen = false; });
}

void SceneManagerFunnyAnimal::onAnimalMenuButtonClick(int animal) {
    if (disableClickOnScreen) return;
    if (!characterAnimalInstantiated) selectedAnimalPrefab->hide();
    selectedAnimalPrefab = characterAnimals.at(animal);
    if (!characterAnimalInstantiated) selectedAnimalPrefab->show();
    hasChosen = true;
    showPicked();
    selectedAnimal->getBelow<AnimalBody>()->playAnimation();
    help->hurry();
}

/// As it is now, with all that it wears.
void SceneManagerFunnyAnimal::showPicked() {
    for (Object* former : selectedAnimal->children()) former->destroy();
    auto preview = copy(selectedAnimalPrefab, selectedAnimal);
    preview->show();
    preview->setLocalPosition({});
    preview->setLocalScale(0.62f);
    moveToLayer(preview, Layer("layerondrag"));
    shiftOrder(preview, 100);
    punchScale(preview, {0.08f, 0.1f}, 0.5f);
}

void SceneManagerFunnyAnimal::instantiateCharacterAnimal() {
    if (disableClickOnScreen) return;
    if (characterAnimalInstantiated != selectedAnimalPrefab) {
        stepForward(selectedAnimalPrefab);
        if (characterAnimalInstantiated) stepAside(characterAnimalInstantiated);
    }
    characterAnimalInstantiated = selectedAnimalPrefab;
    disableClickOnScreen = true;
    play(AudioClip("slide-out"));
    fade(submenuPopup->child("Behind")->get<Visual>(), 0, 1);
    moveLocal(submenuPopup->child(0), {0, drawerUp}, 1).ease(Ease::backIn).then([this] {
        disableClickOnScreen = isDrawerOpen = false;
        submenuPopup->hide();
        topDrawerButtons->show();
        animal()->get<Animator>()->play("hello");
        help->hurry();
    });
}

/// Whoever was on the stump stays and watches, with the face that the child has made.
void SceneManagerFunnyAnimal::stepAside(Ref<Object> one) {
    size_t free = std::ranges::find(watching, Ref<Object>()) - watching.begin();
    if (free == watching.size()) watching.emplace_back();
    watching[free] = one;
    get<Journey>()->getOn(static_cast<float>(watching.size()) / facesForGreatShow);
    scaleTo(one, watchingSize, 0.8f);
    jump(one, watchingPlaces[free], 1.2f, 2, 0.8f);
}

void SceneManagerFunnyAnimal::stepForward(Ref<Object> one) {
    one->show();
    auto seat = std::ranges::find(watching, one);
    if (seat == watching.end()) return;
    *seat = nullptr;
    motion::stopAll(one);
    scaleTo(one, 1, 0.8f);
    jump(one, onStump, 1.2f, 2, 0.8f);
}

// ---- What it does

/// Once there is nothing left of its old face, all burst out laughing.
void SceneManagerFunnyAnimal::admire() {
    if (isDrawerOpen || onLeafAnimationTouchOffPanel->isShown() || admired == characterAnimalInstantiated) return;
    if (!std::ranges::all_of(animal()->spots(), &ThingSpot::isFilled)) return;
    admired = characterAnimalInstantiated;
    run(showOff());
}

/// A show for each new face: the machine makes room, all stand in one row, and whoever is touched performs.
Routine SceneManagerFunnyAnimal::showOff() {
    constexpr Vec2 away{9, 0};
    disableClickOnScreen = true;
    topDrawerButtons->hide();
    resetPopUp->hide();
    co_await seconds(0.4f);
    play(AudioClip("yay"));
    cheerAll();
    copyAt(objectTemplate("core/effects/confetti"), onStump + Vec2{0, 9});
    moveBy(machine, away, 0.5f).ease(Ease::quadIn);
    if (watching.size() + 1 == facesForGreatShow) inviteOthers();
    lineUp();
    co_await seconds(0.7f);
    std::vector<Ref<Object>> performers{animal()};
    for (auto& one : watching) performers.push_back(one->getBelow<AnimalBody>());
    co_await touchEach->go(performers, [this](Ref<Object> body) { perform(body); });
    co_await seconds(1);
    play(AudioClip("yay"));
    for (auto& body : performers) perform(body);
    co_await seconds(1.8f);
    for (auto& body : performers) body->get<Collider>()->setOn(true);
    sendOthersHome();
    for (size_t i = 0; i < watching.size(); i++) {
        scaleTo(watching[i], watchingSize, 0.5f);
        jump(watching[i], watchingPlaces[i], 1.5f, 1, 0.5f);
    }
    scaleTo(characterAnimalInstantiated, 1, 0.5f);
    co_await moveBy(machine, -away, 0.5f).ease(Ease::quadOut);
    topDrawerButtons->show();
    disableClickOnScreen = false;
}

/// To the third face come some who want one, too.
void SceneManagerFunnyAnimal::inviteOthers() {
    for (auto& one : characterAnimals) {
        if (one->isShown() || watching.size() + 1 >= inGreatShow) continue;
        bool isLeft = watching.size() % 2 == 0;
        one->show();
        one->setPosition({isLeft ? -14.f : 14.f, onStump.y});
        watching.push_back(one);
        invited.push_back(one);
    }
}

void SceneManagerFunnyAnimal::sendOthersHome() {
    constexpr float outside = 14;
    for (auto& one : std::exchange(invited, {})) {
        std::erase(watching, one);
        jump(one, {one->position().x < 0 ? -outside : outside, onStump.y}, 1, 4, 1.2f).then([this, one] {
            one->hide();
            one->setPosition(onStump);
            one->setLocalScale(1);
            renew(one);
        });
    }
}

/// The new one stays in the middle, the others take turns at its sides, as large as there is room for.
void SceneManagerFunnyAnimal::lineUp() {
    constexpr float margin = 1.1f, farthest = 7.9f, widthOfHead = 4, largest = 0.7f, ground = -4.2f;
    float edge = std::min(mainCamera()->view().max.x - margin, farthest);
    size_t aSide = (watching.size() + 1) / 2;
    bool isCrowded = aSide > 2 && edge < farthest;
    if (isCrowded) scaleTo(characterAnimalInstantiated, 0.7f, 0.5f);
    const float beside = isCrowded ? 2.3f : 3.6f;
    float apart = (edge - beside) / static_cast<float>(std::max<size_t>(1, aSide - 1));
    float size = std::min(largest, apart / widthOfHead);
    for (size_t i = 0; i < watching.size(); i++) {
        float x = beside + apart * static_cast<float>(i / 2);
        scaleTo(watching[i], size, 0.5f);
        jump(watching[i], {i % 2 ? x : -x, ground}, 1.5f, 1, 0.5f);
    }
}

/// Whoever has no funny face yet gets one, all of it from above.
Routine SceneManagerFunnyAnimal::dressAtOnce(Ref<AnimalBody> body) {
    constexpr float apart = 0.1f;
    for (auto& spot : body->spots()) {
        spot->wear(randomOf(spot->objectType == ThingKind::circle ? roundThings : longThings).picture);
        play(AudioClip("face-pop"), {.overlaps = true});
        co_await seconds(apart);
    }
}

/// One after another, the things on its face do what they can.
void SceneManagerFunnyAnimal::perform(Ref<Object> body) {
    constexpr float apart = 0.22f;
    auto one = body->get<AnimalBody>();
    auto spots = one->spots();
    if (!std::ranges::all_of(spots, &ThingSpot::isFilled)) run(dressAtOnce(one));
    for (size_t i = 0; i < spots.size(); i += 2)
        after(apart * static_cast<float>(i), [spot = spots[i]] {
            if (spot) spot->act();
        });
    one->playAnimation();
    Ref<Object> place = body->parent();
    jump(place, place->position(), 1.3f, 2, 0.9f);
    copyAt(objectTemplate("core/effects/success"), place->position() + Vec2{0, 5 * place->localScale().y});
}

void SceneManagerFunnyAnimal::playAnimation() { animal()->playAnimation(); }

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
    admired = nullptr;
    play(AudioClip("bushes-rustle"));
    co_await seconds(2);
    onLeafAnimationTouchOffPanel->hide();
    animal()->playAnimation();
}

HelpingHand::Move SceneManagerFunnyAnimal::nextMove() {
    if (!touchEach->waiting().empty()) return {touchEach->waiting().front()};
    if (disableClickOnScreen || resetPopUp->isShown() || onLeafAnimationTouchOffPanel->isShown()) return {};
    if (isDrawerOpen) return {hasChosen ? drawerUpButton : submenuPopup->child("Panel/Animal1")};
    if (hasFitted || !animal()) return {};
    for (auto& spot : animal()->spots())
        if (spot->objectType == offers.at(0)->objectType) return {offers[0], spot};
    return {};
}

}  // namespace funny_animal
