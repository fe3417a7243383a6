#include "games/learning/number_farming/field.h"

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
    cover->hide();
    for (auto& grain : grains->allBelow<Sprite>()) grain->colour.a = 0;
}

void PlantingArea::pressed() {
    get<Animator>()->playAnew("tickled");
    play(AudioClip("earth-giggle"));
    if (uses >= sown) punchScale(plant, {0.1f, -0.1f}, 0.5f);
}

void PlantingArea::feel(const std::string& state) { get<Animator>()->play(state); }

void PlantingArea::bringOn() {
    uses++;
    if (uses < sown) {
        field->picture = dug.at(uses - 1);
        copyAt(objectTemplate("core/effects/puff"), position())->setLocalScale(0.7f);
        cover->setShown(uses == sown - 1);
    } else if (uses == sown) {
        growth->play("sprout");
        scaleTo(plant, plantSize, 0.15f).then([this] { punchScale(plant, {-0.15f, 0.25f}, 0.6f); });
        play(AudioClip("sprout-pops"));
    } else if (uses == watered) {
        growth->play("wake");
        play(AudioClip("sprout-pops"));
    } else if (uses == fertilised) {
        run(fertilise());
    } else if (uses == ripe) {
        growth->play("ripen");
        run(growFruit());
    }
}

Routine PlantingArea::fertilise() {
    auto all = grains->allBelow<Sprite>();
    for (auto& grain : all) grain->colour.a = 1;
    co_await seconds(0.3f);
    for (auto& grain : all) fade(grain, 0, randomFloat(0.5f, 1.5f));
    co_await seconds(0.5f);
    growth->play("grow");
    play(AudioClip("sprout-pops"));
}

/// It puffs up its cheeks once for each fruit.
Routine PlantingArea::growFruit() {
    constexpr float firstBreath = 0.7f, breath = 0.8f;
    std::vector<Ref<Object>> fruit{NumberFarmingGame::instance->fruits.at(kind)};
    co_await seconds(firstBreath);
    for (auto& place : fruitPlaces) {
        play(AudioClip("fruit-blows-up"));
        place->grow(fruit);
        co_await seconds(breath);
    }
}

// ---- The tools

void FarmTool::created() { setTouchable(false); }

void FarmTool::offer() {
    home = position();
    setTouchable(true);
}

void FarmTool::setTouchable(bool on) { get<Collider>()->setOn(on); }

bool FarmTool::isWaiting() const { return get<Collider>()->isOn() && !isHeld; }

/// It always hangs above a field; a tool that is let go must have come down to it.
Ref<PlantingArea> FarmTool::plotBelow() const {
    constexpr float reach = 8;
    for (auto& hit : castRay(position(), {0, -1}, worksWhileHeld ? reach : 0.1f))
        if (auto plot = hit.collider->get<PlantingArea>()) return plot;
    return nullptr;
}

void FarmTool::pressed() {
    isHeld = true;
    offset = position().y - touchingFinger().position().y;
    motion::stopAll(this);
    playClick();
    punchScale(this, {0.12f, 0.12f}, 0.4f);
    NumberFarmingGame::instance->farmer->watch(this);
}

void FarmTool::dragged() {
    if (!isHeld) return;
    setPosition({position().x, std::clamp(touchingFinger().position().y + offset, minY, maxY)});
    if (!worksWhileHeld) return;
    auto plot = plotBelow();
    work(plot != nullptr);
    if (!plot) return;
    plot->feel(tickles);
    holdTime += frameSeconds();
    if (holdTime < duration) return;
    holdTime = 0;
    isHeld = false;
    setTouchable(false);
    work(false);
    used(plot);
}

void FarmTool::released() {
    if (!std::exchange(isHeld, false)) return;
    work(false);
    auto plot = worksWhileHeld || isTouchLost() ? nullptr : plotBelow();
    if (plot) {
        setTouchable(false);
        run(use(plot));
    } else
        goBack();
}

void FarmTool::work(bool shouldWork) {
    if (std::exchange(isWorking, shouldWork) == shouldWork) return;
    get<Animator>()->play(shouldWork ? works : "idle");
    if (effect) effect->setShown(shouldWork);
    if (shouldWork)
        play(sound, {.loops = worksWhileHeld});
    else if (worksWhileHeld)
        hush(sound);
}

Routine FarmTool::use(Ref<PlantingArea> plot) {
    work(true);
    plot->feel(tickles);
    co_await seconds(duration);
    work(false);
    used(plot);
}

Tween FarmTool::goBack() { return move(this, home, 0.5f).ease(Ease::linear); }

void FarmTool::used(Ref<PlantingArea> plot) {
    plot->bringOn();
    if (++usesHere < usesNeeded) {
        goBack().then([this] { setTouchable(true); });
        return;
    }
    usesHere = 0;
    copyAt(objectTemplate("core/effects/success"), plot->position() + Vec2{0, 1});
    playRight();
    NumberFarmingGame::instance->farmer->act("show_harvest");
    if (std::exchange(isOnSecond, true)) return NumberFarmingGame::instance->toolDone();
    home.x = secondX;
    jump(this, home, 0.6f, 1, 0.5f).ease(Ease::linear).then([this] { setTouchable(true); });
}

}  // namespace number_farming
