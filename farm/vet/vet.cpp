#include "farm/vet/vet.h"

#include "world/world.h"

namespace vet {

// ---- Tools

void VetTool::dragged() {
    constexpr double pause = 1.2;
    patient = nullptr;
    Reaches::dragged();
    if (!patient || gameSeconds() < next) return;
    next = gameSeconds() + pause;
    actOn(*patient);
}

void VetTool::touches(Object& thing) {
    auto who = thing.get<Creature>();
    if (who && dynamic_cast<ExaminationTable*>(who->spot().get())) patient = who;
}

void VetTool::released() {
    Reaches::released();
    if (auto who = std::exchange(patient, nullptr)) leave(*who);
}

void Syringe::actOn(Creature& patient) {
    patient.does("scared");
    World::soundFrom("squeak", position());
}

void Syringe::leave(Creature& patient) {
    if (!patient.get<farm::Healing>()) patient.object().add<farm::Healing>()->after = 0.6f;
}

void Feather::actOn(Creature& patient) {
    patient.laugh();
    World::soundFrom("tickle", position());
}

void Stethoscope::actOn(Creature& patient) {
    patient.does("idle");
    World::soundFrom("heartbeat", position());
    auto beating = copyAt(heart, patient.middle() + Vec2{1.1f, 0.7f});
    beating->setDepth(World::depthAt(-5));
    beating->get<Animator>()->play("beat");
    motion::fade(beating->get<Sprite>(), 0, 0.3f).after(1).then([beating] { beating->destroy(); });
}

// ---- The screen

bool BoneGlass::isHeld() const { return object().getAbove<Movable>()->isCarried(); }

std::vector<Ref<Creature>> BoneGlass::behindIt() const {
    std::vector<Ref<Creature>> all;
    Vec2 from = position() - Vec2{0, isHeld() ? 0 : 0.5f};  // who stands in front of it, too
    for (auto& collider : collidersInBox(from, window * object().scale()))
        if (auto who = collider->get<Creature>(); who && !std::ranges::count(all, who)) all.push_back(who);
    return all;
}

void BoneGlass::frame() {
    lookAt(behindIt());
    for (auto& look : looks) {
        follow(look);
        if (isHeld() && gameSeconds() > look.next) giggle(look);
    }
    lookTowards(looks.empty() ? Vec2{0, 1} : looks[0].of->middle() - pupils[0]->position());
}

/// At these, and at nobody else any more.
void BoneGlass::lookAt(const std::vector<Ref<Creature>>& all) {
    constexpr double soon = 1.4;
    std::erase_if(looks, [&](auto& look) {
        bool isGone = !std::ranges::count(all, look.of);
        if (isGone) look.seen->destroy();
        return isGone;
    });
    for (auto& who : all)
        if (!std::ranges::count(looks, who, &Look::of)) looks.push_back({who, lookThrough(*who), gameSeconds() + soon});
}

/// On its stand it is behind them: their skulls are seen above their heads.
void BoneGlass::follow(const Look& look) const {
    float up = isHeld() ? 0 : position().y + 0.1f - look.of->get<Figure>()->point("mouth").y;
    look.seen->setPosition(look.of->position() + Vec2{0, up});
}

void BoneGlass::giggle(Look& look) {
    look.next = gameSeconds() + 2;
    look.of->laugh();
    if (auto bones = look.seen->getBelow<Animator>(); bones && bones->knows("giggle")) bones->play("giggle");
}

}  // namespace vet
