#include "petcare/pet_room.h"

#include "core/sound_manager/sound_manager.h"
#include "petcare/coin_page.h"
#include "petcare/next_scene_thought_bubble.h"
#include "petcare/pet_house.h"
#include "petcare/shop/shop.h"

std::string PetRoom::mistakeInScene() const {
    bool isWhole = progressBar && touchBlocker && coinPage && thoughtHolder && nextGamePopUp;
    return isWhole ? "" : "a room names its progressBar, touchBlocker, coinPage, thoughtHolder and nextGamePopUp";
}

void PetRoom::started() {
    enter();
    baby = copy(petTemplate ? petTemplate : objectTemplate("core/pet/pet"), babyContainer)->get<Pet>();
    baby->beChosen();
    baby->get<Figure>()->lookAtFinger();
    if (auto shop = PetShop::instance) shop->onShopVisibilityChange.listen(this, &PetRoom::giveWayToShop);
}

void PetRoom::giveWayToShop(bool isOpen) {
    baby->enableCharacter(!isOpen);
    thoughtHolder->setShown(!isOpen);
}

bool PetRoom::isCovered() const {
    auto shop = PetShop::instance;
    return (shop && (shop->isShopOpen || shop->buyPop->object().isShown())) || isPageOpen();
}

void PetRoom::enter() {
    PetHouse::begin(music);
    NextSceneThoughtBubble::onDreamBubbleClick.listen(this, &PetRoom::showNextPopUp);
    nextGamePopUp->onStay.listen(this, [this] { beginAnew(); });
}

void PetRoom::showNextPopUp(std::string name) {
    playClick();
    nextGamePopUp->show();
    nextGamePopUp->offer(name);
}

void PetRoom::fillBar(float to, float seconds) {
    filling.finish();
    filling = number(progressBar->fill, to, seconds, [this](float fill) { progressBar->fill = fill; });
}

void PetRoom::did(int mark, float seconds) {
    if (!marks.insert(mark).second) return;
    fillBar(static_cast<float>(marks.size()) / static_cast<float>(progressCount), seconds);
}

void PetRoom::earn(int mark) {
    if (beginAnew()) return;
    did(mark, 1);
    if (static_cast<int>(marks.size()) == progressCount) run(reward(1.6f));
}

bool PetRoom::beginAnew() {
    if (!isThoughtVisible) return false;
    emptyBar();
    forgetThought();
    return true;
}

void PetRoom::emptyBar() {
    filling.finish();
    marks.clear();
    progressBar->fill = 0;
}

Routine PetRoom::reward(float firstWait) {
    CoinPage::collectCoin();
    play(randomOf(completeSound));
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    isThoughtVisible = true;
    touchBlocker->show();
    co_await seconds(firstWait);
    touchBlocker->hide();
    coinPage->show();
    coinPage->get<CoinPage>()->dropCoin();
    rewarded();
    if (emptiesBarAtOnce()) emptyBar();
    co_await seconds(1);
    if (!isThoughtVisible) co_return;  // the child has gone on
    thinkOfNextRoom();
    baby->play("clap");
}

void PetRoom::thinkOfNextRoom() {
    std::vector<Ref<Object>> rooms;
    for (Object* room : objectTemplate("petcare/thoughts")->children()) {
        auto& name = room->get<NextSceneThoughtBubble>()->sceneName;
        if (sceneExists(name) && name != activeScene()) rooms.push_back(room);
    }
    if (rooms.empty()) return;
    thought = copy(randomOf(rooms), thoughtHolder);
    moveToLayer(thought, Layer("UIDown"));
    scaleTo(thought, 0.85f, 1).ease(Ease::linear).loops(0, Loop::backAndForth);
}

bool PetRoom::isPageOpen() const { return coinPage->isShown() || touchBlocker->isShown() || nextGamePopUp->object().isShown(); }

void PetRoom::forgetThought() {
    if (thought) thought->destroy();
    thought = nullptr;
    isThoughtVisible = false;
}
