#include "farm/vet/vet.h"

#include "world/world.h"

namespace vet {

// ---- Tools

void VetTool::dragged() {
    if (kind == Kind::injection && get<Movable>()->isCarried()) get<Movable>()->setOwnTurn(-25);
    patient = nullptr;
    Reaches::dragged();
}

void VetTool::touches(Object& thing) {
    auto who = thing.get<Animal>();
    if (!who || !dynamic_cast<ExaminationTable*>(who->spot().get())) return;
    patient = who;
    if (gameSeconds() < next) return;
    next = gameSeconds() + 1.2;
    act();
}

void VetTool::act() {
    switch (kind) {
        case Kind::injection:
            patient->does("scared");
            World::soundFrom("squeak", position());
            break;
        case Kind::feather:
            patient->laugh();
            World::soundFrom("tickle", position());
            break;
        case Kind::stethoscope:
            patient->does("idle");
            auto beating = copyAt(heart, patient->middle() + Vec2{1.1f, 0.7f});
            beating->setDepth(World::depthAt(-5));
            beating->get<Animator>()->play("beat");
            World::soundFrom("heartbeat", position());
            motion::fade(beating->get<Sprite>(), 0, 0.3f).after(1).then([beating] { beating->destroy(); });
    }
}

void VetTool::released() {
    get<Movable>()->setOwnTurn(0);
    auto who = std::exchange(patient, nullptr);
    if (!who) return;
    if (kind != Kind::injection) return who->does("happy");
    if (!who->get<farm::Healing>()) who->object().add<farm::Healing>()->after = 0.6f;
}

// ---- The screen

std::vector<Ref<Creature>> BoneGlass::behindIt() const {
    std::vector<Ref<Creature>> all;
    bool isHeld = object().getAbove<Movable>()->isCarried();
    Vec2 from = position() - Vec2{0, isHeld ? 0 : 0.5f};  // who stands in front of it, too
    for (auto& collider : collidersInBox(from, window * object().scale()))
        if (auto who = collider->get<Creature>(); who && who->object().isActive()) all.push_back(who);
    return all;
}

void BoneGlass::frame() {
    auto behind = behindIt();
    std::erase_if(looks, [&](auto& look) {
        bool isGone = !look.of || std::ranges::find(behind, look.of) == behind.end();
        if (isGone && look.seen) look.seen->destroy();
        return isGone;
    });
    for (auto& who : behind)
        if (std::ranges::none_of(looks, [&](auto& look) { return look.of == who; }))
            looks.push_back({who, lookThrough(*who), gameSeconds() + 1.4});
    bool isHeld = object().getAbove<Movable>()->isCarried();
    for (auto& look : looks) {
        // On its stand it is behind them: their skulls are seen above their heads.
        float up = isHeld ? 0 : position().y + 0.1f - look.of->get<Figure>()->point("mouth").y;
        look.seen->setPosition(look.of->position() + Vec2{0, up});
        if (isHeld && gameSeconds() > look.next) giggle(look);
    }
    lookTowards(looks.empty() ? Vec2{0, 1} : looks[0].of->middle() - pupils[0]->position());
}

void BoneGlass::giggle(Look& look) {
    look.next = gameSeconds() + 2;
    look.of->laugh();
    if (auto bones = look.seen->getBelow<Animator>(); bones && bones->knows("giggle")) bones->play("giggle");
}

}  // namespace vet
