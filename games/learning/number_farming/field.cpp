#include "games/learning/number_farming/field.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "games/learning/number_farming/number_farming.h"

namespace number_farming {

namespace {
enum Stage { sown = 4, watered, fertilised, ripe };
}  // namespace

// ---- The field

void PlantingArea::started() {
    plantSize = plant->localScale();
    plant->setLocalScale(0);
    digCover->hide();
    for (auto& grain : fertilizerSpores->allBelow<Sprite>()) grain->colour.a = 0;
}

void PlantingArea::pressed() {
    feel("tickled");
    play(AudioClip("earth-giggle"));
    if (farmToolEntered >= sown) punchScale(plant, {0.1f, -0.1f}, 0.5f);
}

void PlantingArea::feel(const std::string& state) { get<Animator>()->play(state); }

void PlantingArea::farming() {
    farmToolEntered++;
    if (farmToolEntered < sown) {
        field->picture = digSprite.at(farmToolEntered - 1);
        copyAt(objectTemplate("core/effects/puff"), position())->setLocalScale(0.7f);
        digCover->setShown(farmToolEntered == sown - 1);
    } else if (farmToolEntered == sown) {
        plantAnimation->play("sprout");
        scaleTo(plant, plantSize, 0.15f).then([this] { punchScale(plant, {-0.15f, 0.25f}, 0.6f); });
        play(AudioClip("sprout-pops"));
    } else if (farmToolEntered == watered) {
        plantAnimation->play("passWay 2");
        play(AudioClip("sprout-pops"));
    } else if (farmToolEntered == fertilised) {
        run(fertilise());
    } else if (farmToolEntered == ripe) {
        plantAnimation->play("passWay 4");
        run(growFruit());
    }
}

Routine PlantingArea::fertilise() {
    auto grains = fertilizerSpores->allBelow<Sprite>();
    for (auto& grain : grains) grain->colour.a = 1;
    co_await seconds(0.3f);
    for (auto& grain : grains) fade(grain, 0, randomFloat(0.5f, 1.5f));
    co_await seconds(0.5f);
    plantAnimation->play("passWay 3");
    play(AudioClip("sprout-pops"));
}

/// It puffs up its cheeks once for each fruit.
Routine PlantingArea::growFruit() {
    constexpr float firstBreath = 0.4f, breath = 0.6f;
    std::vector<Ref<Object>> kind{SceneManagerNumberFarming::instance->fruits.at(rand)};
    co_await seconds(firstBreath);
    for (auto& place : foodSpawnPos) {
        play(AudioClip("fruit-blows-up"));
        place->grow(kind);
        co_await seconds(breath);
    }
}

// ---- The tools

void FarmTool::created() { setTouchable(false); }

void FarmTool::offer() {
    home = {position().x, maxY};
    setTouchable(true);
}

void FarmTool::setTouchable(bool on) { get<Collider>()->setOn(on); }

bool FarmTool::isWaiting() const { return get<Collider>()->isOn() && !isHeld; }

/// It always hangs above a field; a tool that is let go must have come down to it.
Ref<PlantingArea> FarmTool::plotBelow() const {
    constexpr float reach = 8;
    for (auto& hit : castRay(position(), {0, -1}, needHold ? reach : 0.1f))
        if (auto plot = hit.collider->get<PlantingArea>()) return plot;
    return nullptr;
}

void FarmTool::pressed() {
    isHeld = true;
    finger = touchingFinger().position();
    offset = position() - finger;
    motion::stopAll(this);
    SoundManager::instance->playButtonSound(0);
    punchScale(this, {0.12f, 0.12f}, 0.4f);
    SceneManagerNumberFarming::instance->character->watch(this);
}

void FarmTool::dragged() {
    constexpr float aside = 1.3f;
    if (!isHeld) return;
    Vec2 place = touchingFinger().position() + offset;
    setPosition({std::clamp(place.x, home.x - aside, home.x + aside), std::clamp(place.y, minY, maxY)});
    if (!needHold) return rub();
    auto plot = plotBelow();
    work(plot != nullptr);
    if (!plot) return;
    for (auto& one : plots()) one->feel(tickles);
    holdTime += frameSeconds();
    if (holdTime < duration) return;
    holdTime = 0;
    isHeld = false;
    setTouchable(false);
    work(false);
    for (auto& one : plots()) one->farming();
    finish();
}

void FarmTool::rub() {
    constexpr float wayOfAll = 7, shortest = 0.3f;  // seconds of a stroke
    float way = distance(touchingFinger().position(), std::exchange(finger, touchingFinger().position()));
    work(plotBelow() != nullptr);
    if (!isWorking) return;
    for (auto& one : plots()) one->feel(tickles);
    rubbed += way;
    holdTime += frameSeconds();
    if (rubbed < wayOfAll / static_cast<float>(countHit) || holdTime < shortest) return;
    rubbed = holdTime = 0;
    stroke();
    if (strokes < countHit) return;
    isHeld = false;
    setTouchable(false);
    work(false);
    finish();
}

void FarmTool::stroke() {
    strokes++;
    for (auto& one : plots()) one->farming();
}

void FarmTool::released() {
    if (!std::exchange(isHeld, false)) return;
    work(false);
    auto plot = needHold || isTouchLost() ? nullptr : plotBelow();
    if (plot) {
        setTouchable(false);
        run(use());
    } else
        goBack();
}

void FarmTool::work(bool shouldWork) {
    if (std::exchange(isWorking, shouldWork) == shouldWork) return;
    get<Animator>()->play(shouldWork ? works : "idle");
    if (particleEffect) particleEffect->setShown(shouldWork);
    if (shouldWork)
        play(objAudio, {.loops = needHold, .overlaps = !needHold});
    else if (needHold)
        hush(objAudio);
}

Routine FarmTool::use() {
    work(true);
    while (strokes < countHit) {
        for (auto& one : plots()) one->feel(tickles);
        co_await seconds(duration);
        stroke();
    }
    work(false);
    finish();
}

std::array<Ref<PlantingArea>, 2> FarmTool::plots() const {
    auto& farm = *SceneManagerNumberFarming::instance;
    return {farm.plant1, farm.plant2};
}

void FarmTool::goBack() { move(this, home, 0.5f).ease(Ease::linear); }

void FarmTool::finish() {
    for (auto& one : plots()) copyAt(GameManager::instance->particleEffect, one->position() + Vec2{0, 1});
    SoundManager::instance->playButtonSound(1);
    SceneManagerNumberFarming::instance->character->act("happyHold");
    SceneManagerNumberFarming::instance->toolIsDone();
}

}  // namespace number_farming
