#include "games/arcade/crossy_river/crossy_river.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace crossy_river {

constexpr int lily = 2;  ///< bananas lie on these, and the last stone is one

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

/// The day goes by along the way.
void SceneManagerCrossyRiver::frame() {
    StoneRun::frame();
    if (isPointerPressed() && !isPointerOverInterface()) isGiftWaiting = false;
    float stretch =
        mainCamera()->position().x / (spacing * static_cast<float>(numberOfObstacle)) * static_cast<float>(skies.size());
    for (size_t i = 1; i < skies.size(); i++)
        skies[i]->colour.a = std::clamp((stretch - static_cast<float>(i)) * 3 + 1, 0.f, 1.f);
}

int SceneManagerCrossyRiver::kindOf(int index) {
    if (index == numberOfObstacle - 1) return lily;
    int kind = randomInt(0, static_cast<int>(obstaclePrefab.size()));
    return randomInt(0, 2) ? kind : lily;
}

void SceneManagerCrossyRiver::furnish(DriftingStone& stone, int kind) {
    if (kind == lily && randomInt(0, 2)) put(bananaPrefab, stone);
    if (stone.id + 1 == numberOfObstacle) return;
    bool isBehind = stone.id % 3 == 2;  // a smaller one on the far side of the river
    Vec2 place{stone.position().x + spacing / 2, isBehind ? -0.75f : -4.1f};
    auto neighbour = copyAt(neighbours.at(stone.id % neighbours.size()), place, obstacleParent);
    if (!isBehind) return;
    shiftOrder(neighbour, -310);
    neighbour->setLocalScale(neighbour->localScale() * 0.7f);
}

HelpingHand::Move SceneManagerCrossyRiver::nextMove() {
    return isGiftWaiting ? HelpingHand::Move{giftBox, nullptr} : StoneRun::nextMove();
}

void SceneManagerCrossyRiver::collected(StoneFind::Type) { bananaCount++; }

void SceneManagerCrossyRiver::showHeart(Ref<Object> heart) { heart->child("Broken")->hide(); }

Routine SceneManagerCrossyRiver::loseHeart(Ref<Object> heart) {
    ::play(stopSound);
    co_await seconds(0.2f);
    ::play(noSound);
    ::play(blastSound);
    heart->child("Broken")->show();
    copyAt(objectTemplate("core/effects/pop"), heart->position(), heart);
    co_await seconds(0.2f);
}

Routine SceneManagerCrossyRiver::arrive() {
    ::play(dovarSound);
    heroAnim->play("mimigivinggiftbox");
    giftBox->setLocalScale(0);
    giftBox->show();
    Vec2 place = giftBox->position();
    giftBox->setPosition(heroAnim->get<Figure>()->point("hand_r"));
    scaleTo(giftBox, 1, 0.5f).after(0.4f).ease(Ease::backOut);
    co_await seconds(1.2f);
    ::play(moveSound);
    co_await jump(giftBox, place, 1.5f, 1, 0.5f);

    bunnyAnimator->play("clap");
    isGiftWaiting = true;
    for (int shakes = 0; isGiftWaiting && shakes < 4; shakes++) {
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
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5.4f});
    co_await seconds(0.7f);
    auto present = bunnyAnimator->object().child("Present");
    co_await jump(giftInside, present->position(), 0.8f, 1, 0.4f);
    giftInside->hide();
    present->show();
    scaleTo(giftBox, 0, 0.3f).ease(Ease::backIn);
    co_await seconds(0.5f);

    bananaPopUp->show();
    ::play(popUpSound);
    for (int count = 1; count <= bananaCount; count++) {
        bananaCountText->text = GameManager::instance->getLocalizedNumber(count);
        ::play(numberSound, {.overlaps = true});
        punchScale(bananaCountText, {0.15f, 0.15f}, 0.1f);
        co_await seconds(0.12f);
    }
    co_await seconds(0.5f);
    co_await run(eat());
    heroAnim->play("dance");
    bunnyAnimator->play("dance");
    for (auto& one : followers) one->get<Animator>()->play("dance");
    co_await seconds(0.5f);
    finish();
}

/// The bananas drop out of the panel onto the grass, and the child hands them out.
Routine SceneManagerCrossyRiver::eat() {
    constexpr int most = 5;
    constexpr Vec2 panel{-4.3f, 1}, grass{2.2f, 0.05f};
    std::vector<Ref<Object>> guests{hero, bunnyAnimator};
    for (auto& one : followers) guests.push_back(one);
    Vec2 from = mainCamera()->position() + panel, to = farSide->position() + grass;
    moveBy(bananaPopUp, {0, 9}, 0.5f).ease(Ease::backIn);
    auto eating = run(meal->serve(food, std::min(most, bananaCount), from, to, guests));
    co_await eating;
}

}  // namespace crossy_river
