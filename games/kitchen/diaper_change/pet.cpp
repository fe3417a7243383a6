#include "games/kitchen/diaper_change/pet.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"
#include "games/kitchen/diaper_change/diaper_change.h"

namespace diaper_change {

namespace {
DiaperChangeGame& game() { return *DiaperChangeGame::instance; }
}  // namespace

// ---- The dirty diaper

void DiaperFlap::tapped() {
    get<Collider>()->setOn(false);
    get<Sprite>()->setOn(false);
    play(openSound);
    opened->show();
    punchScale(opened, {0.3f, 0.3f}, 0.4f);
    auto worn = object().getAbove<WornDiaper>();
    worn->openCount++;
    worn->awaitNext();
}

void WornDiaper::awaitNext() {
    arrow->setShown(!isOpen());
    if (isOpen()) return cloud->show();
    auto& next = flaps.at(openCount);
    next->get<Collider>()->setOn(true);
    arrow->setPosition(next->get<Collider>()->bounds().middle());
}

void WornDiaper::setTakenOff(bool isOff) {
    get<OnPoint>()->setOn(!isOff);
    spread->setShown(!isOff);
    roll->setShown(isOff);
    object().getAbove<DiaperPet>()->dirt->setShown(isOff);
    game().dustBin->holdBreath(isOff);
}

void WornDiaper::pressed() {
    setTakenOff(true);
    Drag::pressed();
}

void WornDiaper::released() {
    if (auto bin = isLetGo() ? firstUnder<DustBin>() : nullptr) {
        accept();
        Vec2 mouth = bin->position() + Vec2{0, 2.2f};
        scaleTo(this, 0.4f, 0.6f);
        jump(this, mouth, 1.6f, 1, 0.6f).then([this] { hide(); });
    }
    Drag::released();
}

void WornDiaper::arrivedHome() {
    Drag::arrivedHome();
    setTakenOff(false);
}

void DustBin::holdBreath(bool isHolding) {
    face->setShown(!isHolding);
    breathless->setShown(isHolding);
}

// ---- A pet

void DiaperPet::wear(const Picture& picture) {
    get<Figure>()->cover("chest", picture);
    portrait->cover("chest", picture);
}

void DiaperPet::answer() {
    play("giggle");
    ::play(game().happy);
}

}  // namespace diaper_change
