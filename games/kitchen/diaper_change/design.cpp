/*
 * Handles the touches that turn the new diaper into the child's own. A tap on it in its drawer
 * starts the design, and while that lasts letDecorate gives the touches to its parts, which take
 * patterns by drop or by tap. LiesInDrawer keeps the way home right for things whose parent moves.
 */
#include "games/kitchen/diaper_change/design.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "games/kitchen/diaper_change/diaper_change.h"

namespace diaper_change {

void NewDiaper::pressed() { DiaperChangeGame::instance->startDesign(this); }

void NewDiaper::letDecorate(bool isOn) {
    for (auto& one : object().allBelow<Collider>()) one->setOn(isOn);
    // Set last and the other way round: either the whole diaper can be tapped or its parts can be
    // decorated.
    get<Collider>()->setOn(!isOn);
}

// ---- What is carried

void LiesInDrawer::pressed() {
    // Pressed while it still glides, it keeps the old home, not the place it was just passing.
    if (!get<Drag>()->isMoving) home = object().localPosition();
}

void LiesInDrawer::frame() {
    // Home is kept relative to the parent and turned into a world place anew, because the drawer
    // or panel may have moved meanwhile.
    if (auto thing = get<Drag>(); thing->isMoving) thing->homePlace = object().parent()->world()(home);
}

// ---- Colours

void DiaperPattern::released() {
    if (!DiaperChangeGame::instance->isDesigning()) {  // it was held until the diaper left
        endHold();
        return glideHome();
    }
    auto diaper = DiaperChangeGame::instance->currentDiaper;
    Ref<DiaperPart> part;
    if (isDragged && isOnlyTapped()) {
        auto parts = diaper->object().allBelow<DiaperPart>();
        // Taps go round the parts: with three parts, say, a count of 4 colours the one at index 1.
        part = parts[static_cast<size_t>(diaper->coloured) % parts.size()];
    } else if (isLetGo()) {
        part = firstUnder<DiaperPart>([](auto&) { return true; });
    }
    if (!part) return Drag::released();
    endHold();
    diaper->coloured++;
    part->get<Sprite>()->picture = look(*part);
    punchScale(part, {0.1f, 0.1f}, 0.3f);
    copyAt(objectTemplate("core/effects/pop"), part->get<Collider>()->bounds().middle());
    playRight();
    glideHome();
}

const Picture& DiaperPattern::look(const DiaperPart& part) const { return looks.at(part.id == DiaperPart::front ? 0 : 1); }

// ---- Perfume

void Perfume::pressed() {
    Tool::pressed();
    if (!isDragged) return;
    object().child(size_t(0))->show();
    play(spray, {.loops = true});
}

void Perfume::rest() {
    object().child(size_t(0))->hide();
    hush(spray);
}

}  // namespace diaper_change
