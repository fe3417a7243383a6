#include "games/music/music_band/scene_manager_music_band.h"

#include <numbers>

#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"

namespace music_band {

void SceneManagerMusicBand::started() {
    lightButton->onTap.add(this, [this] { bgOnOff(); });
    for (size_t i = 0; i < instrumentsButtons.size(); i++)
        instrumentsButtons[i]->onTap.add(this, [this, i] { instrumentChangeValuePass(static_cast<Instrument>(i)); });
    for (auto& member : band->children()) standing.push_back(member);
    standAt(0);
    showMiddle();
    run(gamePlayStart());
    SoundManager::instance->stopBgMusic();
}

Routine SceneManagerMusicBand::gamePlayStart() {
    co_await seconds(1.5f);
    hasBegun = true;
    for (;;) {
        for (auto& member : character) {
            member->playSound();
            for (auto& other : character)
                if (other != member) other->get<Figure>()->lookAt(member->objectPointer());
            co_await seconds(0.5f);
        }
        for (auto& one : audience) one->play("happy");
        for (auto& member : character) {
            member->get<Figure>()->lookAround();
            member->get<Animator>()->play("bow");
        }
        co_await seconds(0.5f);
        heard.insert(played);
        if (heard.size() == instrumentsButtons.size()) co_await run(encore());
    }
}

/// Everybody plays an instrument of its own, without the arch in the way.
Routine SceneManagerMusicBand::encore() {
    constexpr float away = 10;
    constexpr int rounds = 3;
    heard.clear();
    isEncore = true;
    for (size_t i = 0; i < character.size(); i++) character[i]->changeMusic(static_cast<int>(i % instrumentsButtons.size()));
    int festival = static_cast<int>(instrumentsButtons.size());
    places->goTo(festival);
    standAt(festival);
    moveBy(arch, {0, away}, 0.6f);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    for (int i = 0; i < rounds; i++) {
        for (auto& member : character) {
            member->playSound();
            co_await seconds(0.25f);
        }
        for (auto& member : character) member->get<Animator>()->play("solo");
        co_await seconds(0.75f);
    }
    moveBy(arch, {0, -away}, 0.6f);
    isEncore = false;
    characterInstrumentChange(static_cast<int>(played));
}

/// At first the child sees those in the middle, large. Its first touch brings all into sight.
void SceneManagerMusicBand::showMiddle() {
    constexpr float size = 3.4f, below = 0.4f;
    constexpr int middle = 3;
    mainCamera()->size = size;
    mainCamera()->setPosition({0, character.at(middle)->position().y + size - below});
    after(12, &SceneManagerMusicBand::showAll);
}

void SceneManagerMusicBand::showAll() {
    if (std::exchange(areAllSeen, true)) return;
    zoomTo(mainCamera(), 5, 0.9f);
    move(mainCamera(), {}, 0.9f).ease(Ease::sineInOut);
}

void SceneManagerMusicBand::changed() {
    showAll();
    constexpr size_t perChick = 3;
    if (++changes % perChick || changes / perChick > chicks.size()) return;
    auto chick = chicks.at(changes / perChick - 1);
    chick->object().show();
    chick->play("happy");
    audience.push_back(chick);
    play(arrives);
    if (chick == chicks.back()) copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
}

void SceneManagerMusicBand::instrumentChangeValuePass(Instrument assigned) {
    if (isEncore) return;  // it is on its way out of sight
    changed();
    play(tap2);
    played = assigned;
    characterInstrumentChange(static_cast<int>(assigned));
}

void SceneManagerMusicBand::characterInstrumentChange(int index) {
    for (auto& member : character) member->changeMusic(index);
    places->goTo(index);
    standAt(index);
}

void SceneManagerMusicBand::standAt(int place) {
    auto& formation = formations.at(place);
    formation->show();
    for (size_t i = 0; i < standing.size(); i++) {
        auto& member = standing[i];
        member->setParent(formation->child(i), false);
        if (!hasBegun) continue;
        motion::stopAll(member);
        member->setLocalPosition({});
        member->setLocalScale(0.85f);  // pops up there, rather than through the others
        scaleTo(member, 1, 0.35f).ease(Ease::backOut);
        member->get<Animator>()->play("jump");
    }
    for (auto& other : formations)
        if (other != formation) other->hide();
}

void Ring::frame() {
    constexpr float round = 2 * std::numbers::pi_v<float>, seconds = 12, depth = 0.95f, middle = -3.2f;
    time += frameLength;
    float width = mainCamera()->view().max.x * 0.72f;
    auto& seats = object().children();
    for (size_t i = 0; i < seats.size(); i++) {
        float angle = round * (time / seconds + static_cast<float>(i) / static_cast<float>(seats.size()));
        float nearness = -std::sin(angle);
        seats[i]->setLocalPosition({width * std::cos(angle), middle - depth * nearness});
        seats[i]->setLocalDepth(-0.01f * nearness);
    }
}

void SceneManagerMusicBand::bgOnOff() {
    lightOn = !lightOn;
    lightSprite.at(1)->setShown(lightOn);
    bgObject.at(1)->setShown(lightOn);
    nightShow->setShown(!lightOn);
}

void ClothesChanger::started() {
    col = get<Collider>();
    run(tap());
}

Routine ClothesChanger::tap() {
    count = (count + 1) % static_cast<int>(clothes.size());
    dress(sprite, clothes[count].ChangeSprit);
    play(SceneManagerMusicBand::instance->tap);
    col->setOn(false);
    co_await seconds(0.3f);
    col->setOn(true);
}

}  // namespace music_band
