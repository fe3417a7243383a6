#include "games/arcade/crossy_river/crossy_river.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace crossy_river {

constexpr int lily = 2;  ///< bananas lie on these, and the last stone is one

void RiverWater::lateFrame() {
    float view = mainCamera()->position().x;
    flown = std::fmod(flown + speed * frameSeconds(), wave);
    setPosition({view - std::fmod(view + flown, wave), position().y});
}

void CrossyRiverGame::started() {
    play(daraSound);
    StoneRun::started();
}

/// The day goes by along the way: each sky appears in the last third of the stretch before its own.
void CrossyRiverGame::frame() {
    StoneRun::frame();
    float stretch = mainCamera()->position().x / (spacing * static_cast<float>(stoneCount)) * static_cast<float>(skies.size());
    for (size_t i = 1; i < skies.size(); i++)
        skies[i]->colour.a = std::clamp((stretch - static_cast<float>(i)) * 3 + 1, 0.f, 1.f);
}

int CrossyRiverGame::kindOf(int index) {
    if (index == stoneCount - 1) return lily;
    int kind = randomInt(0, static_cast<int>(stoneTemplates.size()));
    return randomInt(0, 2) ? kind : lily;
}

void CrossyRiverGame::furnish(DriftingStone& stone, int kind) {
    if (kind == lily && randomInt(0, 2)) put(bananaTemplate, stone);
    if (stone.id + 1 == stoneCount) return;
    bool isBehind = stone.id % 3 == 2;  // a smaller one on the far side of the river
    Vec2 place{stone.position().x + spacing / 2, isBehind ? -0.75f : -4.1f};
    auto neighbour = copyAt(neighbours.at(stone.id % neighbours.size()), place, allStones);
    if (!isBehind) return;
    shiftOrder(neighbour, -310);  // behind the stones
    neighbour->setLocalScale(neighbour->localScale() * 0.7f);
}

void CrossyRiverGame::collected(StoneFind::Kind) { bananaCount++; }

void CrossyRiverGame::showHeart(Ref<Object> heart) { heart->child("Broken")->hide(); }

Routine CrossyRiverGame::loseHeart(Ref<Object> heart) {
    play(sinkSound);
    co_await seconds(0.5f);
    play(sadSound);
    play(popSound);
    heart->child("Broken")->show();
    copyAt(objectTemplate("core/effects/pop"), heart->position(), heart);
    co_await seconds(0.5f);
    hero->hide();
}

Routine CrossyRiverGame::arrive() {
    play(dovarSound);
    heroAnim->play("give");
    giftBox->setLocalScale(0);
    giftBox->show();
    Vec2 place = giftBox->position();
    giftBox->setPosition(heroAnim->get<Figure>()->point("hand_r"));
    scaleTo(giftBox, 1, 0.5f).after(0.4f).ease(Ease::backOut);
    co_await seconds(1.2f);
    play(fallSound);
    co_await jump(giftBox, place, 1.5f, 1, 0.5f);

    play(boxShakeSound);
    dovar->play("clap");
    shakeTurn(giftBox, 8, 1);
    co_await seconds(1.2f);

    play(surpriseSound);
    dovar->play("happy");
    heroAnim->play("giggle");
    jump(giftLid, giftLid->position() + Vec2{1.6f, -0.9f}, 2, 1, 0.7f);
    turnBy(giftLid, -200, 0.7f);
    giftInside->show();
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5.4f});
    co_await seconds(2);

    heroAnim->play("dance");
    dovar->play("dance");
    bananaPanel->show();
    play(panelSound);
    for (int count = 1; count <= bananaCount; count++) {
        bananaText->text = GameManager::instance->getLocalizedNumber(count);
        play(numberSound, {.overlaps = true});
        punchScale(bananaText, {0.15f, 0.15f}, 0.15f);
        co_await seconds(0.2f);
    }
    finish();
}

}  // namespace crossy_river
