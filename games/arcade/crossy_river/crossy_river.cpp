#include "games/arcade/crossy_river/crossy_river.h"

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace crossy_river {

constexpr int kindsOfLand = 3;  ///< of stones
constexpr int lily = 2;         ///< the flat one of each land: bananas lie on these, and the last stone is one

void RiverWater::lateFrame() {
    float view = mainCamera()->position().x;
    flown = std::fmod(flown + speed * frameSeconds(), wave);
    setPosition({view - std::fmod(view + flown, wave), position().y});
}

void SceneManagerCrossyRiver::started() {
    SoundManager::instance->playBackgroundMusic(bgSound, true);
    play(daraSound);
    StoneRun::started();
}

void SceneManagerCrossyRiver::frame() {
    StoneRun::frame();
    if (isPointerPressed() && !isPointerOverInterface()) isGiftWaiting = false;
}

int SceneManagerCrossyRiver::landOf(int stone) const {
    return stone * static_cast<int>(obstaclePrefab.size()) / kindsOfLand / numberOfObstacle;
}

/// Never the same twice in a row.
int SceneManagerCrossyRiver::kindOf(int index) {
    int land = landOf(index);
    lastKind = (lastKind + randomInt(1, kindsOfLand)) % kindsOfLand;
    if (isFirstOfLand(index)) lastKind = 0;
    if (index == numberOfObstacle - 1) lastKind = lily;
    return land * kindsOfLand + lastKind;
}

void SceneManagerCrossyRiver::landedOn(DriftingStone&) {
    Journey::getAllOn(static_cast<float>(jumpCount) / static_cast<float>(numberOfObstacle));
}

void SceneManagerCrossyRiver::furnish(DriftingStone& stone, int kind) {
    if (kind % kindsOfLand == lily && !hasUpperWay(stone.id) && lilies++ % 2 == 0) put(bananaPrefab, stone);
    if (isFirstOfLand(stone.id)) stone.object().setLocalScale(1.3f);
    if (stone.id + 1 == numberOfObstacle) return;
    bool isBehind = stone.id % 3 == 2;  // a smaller one on the far side of the river
    Vec2 place{stone.position().x + spacing / 2, isBehind ? -0.75f : -3.7f};
    auto neighbour = copyAt(neighbours.at(stone.id % neighbours.size()), place, obstacleParent);
    if (!isBehind) return;
    shiftOrder(neighbour, -310);
    neighbour->setLocalScale(neighbour->localScale() * 0.7f);
}

/// Below a cloud it lies low.
Vec2 SceneManagerCrossyRiver::placeOf(int stone) const {
    Vec2 place = StoneRun::placeOf(stone);
    return hasUpperWay(stone) ? Vec2{place.x, heights.back()} : place;
}

void SceneManagerCrossyRiver::furnishUpper(DriftingStone& stone) {
    if (stone.id % 2 == 0) put(bananaPrefab, stone);
}

/// With all the breath that it has drawn while the finger was on it.
void SceneManagerCrossyRiver::sprung(DriftingStone& stone) {
    ::play(stone.obstacleSound, {.overlaps = true});
    stone.anim->play(stone.answer);
    auto blast = stone.object().child("Strong");
    blast->hide();
    blast->show();
    cheerAll();
}

StoneRun::Leap SceneManagerCrossyRiver::leapTo(int stone) const {
    bool isThrown = stone > 0 && isSpring(*obstacleList[stone - 1]);
    return isThrown ? Leap{1.5f + pressure, 0.7f} : Leap{};
}

HelpingHand::Move SceneManagerCrossyRiver::nextMove() {
    if (isGiftWaiting) return {giftBox, nullptr};
    bool isCarriedOff = !mainCamera()->view().holds(hero->position());
    return isCarriedOff ? HelpingHand::Move{} : StoneRun::nextMove();
}

void SceneManagerCrossyRiver::collected(StoneFind::Type) { bananaCount++; }

void SceneManagerCrossyRiver::showHeart(Ref<Object> heart) { heart->child("Broken")->hide(); }

Routine SceneManagerCrossyRiver::loseHeart(Ref<Object> heart) {
    ::play(stopSound);
    copyAt(objectTemplate("core/effects/splash"), hero->position());
    co_await seconds(0.2f);
    ::play(noSound);
    ::play(blastSound);
    heart->child("Broken")->show();
    copyAt(objectTemplate("core/effects/pop"), heart->position(), heart);
    co_await seconds(0.2f);
}

Routine SceneManagerCrossyRiver::arrive() {
    ::play(dovarSound);
    comeCloser();
    heroAnim->play("mimigivinggiftbox");
    Vec2 place = giftBox->position();
    giftBox->setLocalScale(0);
    giftBox->show();
    giftBox->setPosition(heroAnim->get<Figure>()->point("hand_r"));
    scaleTo(giftBox, 1, 0.3f).ease(Ease::backOut);
    co_await jump(giftBox, place, 1.5f, 1, 0.5f);
    isGiftWaiting = true;
    bunnyAnimator->play("clap");
    co_await run(openGift());
    co_await run(eat());
    heroAnim->play("dance");
    bunnyAnimator->play("dance");
    for (auto& one : followers) one->get<Animator>()->play("dance");
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 4});
    finish();
}

/// Who stands there and who swims there fill the view.
void SceneManagerCrossyRiver::comeCloser() {
    constexpr float all = 12, closest = 0.66f, seconds = 1;
    constexpr Vec2 middle{0.8f, -0.5f};
    auto camera = mainCamera();
    float closer = std::clamp(all / camera->view().size().x, closest, 1.f);
    move(camera, {camera->position().x + middle.x, middle.y}, seconds).ease(Ease::sineInOut);
    scaleTo(camera, camera->object().localScale() * closer, seconds).ease(Ease::sineInOut);
    scaleTo(obstacleList.back(), 0, 0.4f);
    fillBar->object().parent()->hide();
    for (auto& one : swimmers) {
        one->show();
        auto stone = one->get<DriftingStone>();
        stone->anim->play(stone->answer);
    }
}

Routine SceneManagerCrossyRiver::openGift() {
    constexpr int shakes = 4;
    for (int i = 0; isGiftWaiting && i < shakes; i++) {
        ::play(boxShakeSound, {.overlaps = true});
        shakeTurn(giftBox, 8, 0.8f);
        float waited = 0;
        co_await until([this, waited]() mutable { return !isGiftWaiting || (waited += frameSeconds()) > 1.3f; });
    }
    isGiftWaiting = false;
    ::play(surpriseSound);
    bunnyAnimator->play("happy");
    heroAnim->play("dara_giggle_reaction");
    jump(giftLid, giftLid->position() + Vec2{5, -9}, 3, 1, 1.1f).ease(Ease::linear);
    turnBy(giftLid, -500, 1.1f);
    giftInside->show();
    copyAt(objectTemplate("core/effects/success"), giftBox->position() + Vec2{0, 1});
    co_await seconds(0.5f);
    auto present = bunnyAnimator->object().child("Present");
    co_await jump(giftInside, present->position(), 0.8f, 1, 0.4f);
    giftInside->hide();
    present->show();
    scaleTo(giftBox, 0, 0.3f).ease(Ease::backIn);
}

/// The bananas are counted onto the grass, and the child throws them to the hungry.
Routine SceneManagerCrossyRiver::eat() {
    constexpr int most = 8;
    constexpr Vec2 firstPlace{-1.2f, 0.1f}, apart{0.85f, 0}, higher{0.42f, -0.22f};
    bananaPopUp->show();
    ::play(popUpSound);
    std::vector<Ref<Object>> bananas;
    for (int count = 1; count <= bananaCount; count++) {
        bananaCountText->text = GameManager::instance->getLocalizedNumber(count);
        ::play(numberSound, {.overlaps = true});
        punchScale(bananaCountText, {0.15f, 0.15f}, 0.1f);
        int column = (count - 1) % most, row = (count - 1) / most;
        Vec2 place = farSide->position() + firstPlace + apart * static_cast<float>(column) + higher * static_cast<float>(row);
        auto one = copyAt(food, place - Vec2{0, 4});  // from below, where no face is
        jump(one, place, 1.5f, 1, 0.5f);
        if (row == 0)
            bananas.push_back(one);
        else
            one->setParent(bananas.at(column));  // it is thrown and eaten along with that one
        co_await seconds(0.12f);
    }
    co_await seconds(0.4f);
    moveBy(bananaPopUp, {0, 9}, 0.5f).ease(Ease::backIn);
    std::vector<Ref<Object>> guests{hero, bunnyAnimator};
    for (auto& one : followers) guests.push_back(one);
    for (auto& one : swimmers) guests.push_back(one);
    auto eating = run(meal->share(bananas, guests));
    co_await eating;
}

}  // namespace crossy_river
