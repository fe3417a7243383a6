#include "rewards/play_world/drawer/drawer.h"

#include "core/back/back_key.h"
#include "core/helpers/centred.h"
#include "engine/camera.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "world/world.h"
#include "world/world_camera.h"

namespace play_world {

std::array<const std::vector<Catalogue::Entry>*, 3> Catalogue::lists() {
    auto all = objectTemplate("rewards/play_world/drawer/catalogue")->get<Catalogue>();
    return {&all->furniture, &all->festive, &all->friends};
}

void Drawer::started() {
    shutAt = tray->localPosition();
    isFilled.resize(lists.size());
    run(waitOutside());
}

/// What it gave while the view still flies through the house would lie out of sight.
Routine Drawer::waitOutside() {
    tray->setLocalPosition(shutAt - opensBy / 2);
    while (!mainCamera()->get<WorldCamera>()->canScroll) co_await nextFrame();
    moveLocal(tray, shutAt, 0.45f).ease(Ease::backOut);
}

void Drawer::toggle() {
    opened = !opened;
    get<PopUp>()->setOn(opened);
    if (opened && std::ranges::count(isFilled, true) == 0) showList(0);
    for (auto& tab : tabs) tab->setShown(opened);
    motion::stopAll(tray);
    moveLocal(tray, opened ? shutAt + opensBy : shutAt, 0.45f).ease(opened ? Ease::backOut : Ease::quadIn);
    arrow->setLocalScale({opened ? -1.f : 1.f, 1});
    World::soundFrom(opened ? "drawer" : "slide-out", mainCamera()->position());
}

void Drawer::shut() {
    if (opened) toggle();
}

void Drawer::frame() {
    auto held = isPointerPressed() && !isPointerOverInterface() ? draggedObject() : nullptr;
    if (held && held->get<Movable>()) shut();
}

void Drawer::showList(int index) {
    if (!isFilled[index]) fill(index);
    for (size_t i = 0; i < lists.size(); i++) {
        bool isChosen = static_cast<int>(i) == index;
        lists[i]->parent()->setShown(isChosen);
        tabs[i]->child("Chosen")->setShown(isChosen);
    }
    punchScale(tabs[index], {0.12f, -0.08f}, 0.35f);
}

void Drawer::fill(int index) {
    isFilled[index] = true;
    for (auto& entry : *Catalogue::lists().at(index)) {
        auto one = copy(card, lists[index]);
        one->get<Giver>()->gives = {entry.thing};
        showWhole(one->child("Icon")->get<Sprite>(), entry.icon, 1.3f);
    }
}

/// A hasty finger finds another card below it while the drawer slides away.
void DrawerCard::released() {
    if (drawer().isOpen()) Giver::released();
}

}  // namespace play_world
