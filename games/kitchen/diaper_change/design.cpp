#include "games/kitchen/diaper_change/design.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "games/kitchen/diaper_change/diaper_change.h"

namespace diaper_change {

void NewDiaper::pressed() { SceneManagerDiaperDesign::instance->doDiaperDesign(this); }

void NewDiaper::childCollider(bool isOn) {
    for (auto& one : object().allBelow<Collider>()) one->setOn(isOn);
    get<Collider>()->setOn(!isOn);
}

// ---- Colours

void DiaperPattern::pressed() {
    if (!isMoving) defaultPosition = position();
    Drag::pressed();
}

void DiaperPattern::released() {
    auto diaper = SceneManagerDiaperDesign::instance->currentDiaper;
    std::vector<Ref<DiaperPart>> parts;
    if (isDragged && isOnlyTapped())
        parts = diaper->object().allBelow<DiaperPart>();
    else if (auto part = isLetGo() ? firstUnder<DiaperPart>([](auto&) { return true; }) : nullptr)
        parts = {part};
    if (parts.empty()) return Drag::released();
    isDragged = GameManager::instance->isDragged = false;
    diaper->coloured++;
    for (auto& part : parts) {
        part->get<Sprite>()->picture = look(*part);
        punchScale(part, {0.1f, 0.1f}, 0.3f);
        copyAt(objectTemplate("core/effects/pop"), part->get<Collider>()->bounds().middle());
    }
    SoundManager::instance->playButtonSound(1);
    onAccepted(this);
    glideHome();
}

const Picture& DiaperPattern::look(const DiaperPart& part) const { return diaperPart.at(part.id == DiaperPart::front ? 0 : 1); }

// ---- Perfume

void Perfume::pressed() {
    if (!isMoving) defaultPosition = position();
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
