#include "games/dressup/nail_salon/main_menu/main_menu.h"

#include "core/analytics/analytics_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/pictures/gallery.h"
#include "core/player/constant.h"
#include "core/scene_components/taps.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/while.h"
#include "games/dressup/nail_salon/nail.h"

namespace nail_salon {

namespace {
constexpr const char* guestNames[] = {"zurera", "frozen", "hawaii", "jungle", "punk", "rainbow", "underwater"};
constexpr float outside = 15;
constexpr Vec2 belowTable{0, -3.4f};
}  // namespace

void MainMenu::started() {
    beginGame();
    ::Constant::isCameraSelected = false;
    seat = guests.at(0)->position();
    pawPlace = paw->position();
    paw->hide();
    for (int i = 0; i < static_cast<int>(guests.size()); i++) {
        guests[i]->setPosition({-outside, seat.y});
        guests[i]->get<ItemClick>()->onObjectClick.listen(this, [this, i](Ref<Object>) { paintNailsOf(i); });
    }
    hangUpNewest();
    run(walkIn(0));
}

void MainMenu::hangUpNewest() {
    auto saved = savedPictures(nailGallery);
    newestPicture->picture = fittedInto({1.55f, 1.8f}, saved.empty() ? Texture() : Texture::read(saved[0]));
}

/// In the gallery the child may have thrown it away.
void MainMenu::frame() {
    bool wasInGallery = std::exchange(isInGallery, PictureGallery::instance->wall->isShown());
    if (wasInGallery && !isInGallery) hangUpNewest();
}

void MainMenu::callIn(int index) {
    if (isWalking || hasChosen || guests.at(index) == seated) return;
    playClick();
    run(walkIn(index));
}

/// Who was there leaves on the other side.
Routine MainMenu::walkIn(int index) {
    While walking(isWalking);
    if (seated) {
        motion::stopAll(paw);  // it may still be coming up
        move(paw, pawPlace + belowTable, 0.25f).then([this] { paw->hide(); });
        seated->play("walk");
        auto leaving = seated;
        move(leaving, {outside, seat.y}, 1.2f).ease(Ease::quadIn).then([leaving, y = seat.y] {
            leaving->setPosition({-outside, y});
            leaving->play("idle");
        });
    }
    seated = guests.at(index);
    for (int i = 0; i < static_cast<int>(guestButtons.size()); i++) guestButtons[i]->child("Here")->setShown(i == index);
    play(entering);
    seated->play("walk");
    co_await move(seated, seat, 1.3f).ease(Ease::quadOut);
    seated->play("wave");
    play(hello.at(index));
    chosenGuest = index;  // until now the hand was that of the last one
    smallHand->belongTo(index);
    paw->setPosition(pawPlace + belowTable);
    paw->show();
    move(paw, pawPlace, 0.4f).ease(Ease::backOut);
}

/// Also of who still walks in, or out.
void MainMenu::paintNailsOf(int guest) {
    if (std::exchange(hasChosen, true)) return;
    playClick();
    chosenGuest = guest;
    AnalyticsManager::instance->logEventUserProperty("User_charactertype", guestNames[guest]);
    guests.at(guest)->play("happy");
    GameManager::instance->goToScene("ZadEvezUraveGamePlay");
}

void MainMenu::showGallery() {
    playClick();
    PictureGallery::instance->show();
}

void MainMenu::openMatches(std::string scene) {
    playClick();
    GameManager::instance->goToScene(scene);
}

HelpingHand::Move MainMenu::nextMove() {
    if (isWalking || hasChosen || shop->isShown() || PictureGallery::instance->wall->isShown()) return {};
    return {paw, {}};
}

}  // namespace nail_salon
