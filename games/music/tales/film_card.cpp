/*
 * Handles the taps on one film's card and shows whether the film is liked, being fetched or kept.
 * The work itself is done by FilmMenu, which calls back with showKeeping, endKeeping and moved as
 * a download goes on.
 */
#include "games/music/tales/film_card.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/web.h"
#include "games/music/tales/film_menu.h"

namespace tales {

bool FilmCard::canBePlayed() const { return isKept || isNetworkReachable(); }

void FilmCard::watch() {
    auto& cinema = *FilmMenu::instance;
    playClick();
    // While the curtain closes, a tap only clicks and starts no second change.
    if (cinema.isChanging()) return;
    if (!canBePlayed()) return cinema.offlinePopup->show();
    cinema.play(address, number);
    cinema.addRecent(this);
}

void FilmCard::keep() {
    auto& cinema = *FilmMenu::instance;
    playClick();
    if (!isNetworkReachable()) return cinema.offlinePopup->show();
    keepButton->hide();
    keeping->show();
    cinema.run(cinema.fetch(this));
}

void FilmCard::endKeeping(bool isGood) {
    // After a failure the button returns, so that the child can try again.
    keepButton->setShown(!isGood);
    showKeeping(0);
    keeping->hide();
}

void FilmCard::setLiked(bool isLiked) {
    isLiked ? playRight() : playClick();
    showLiked(isLiked);
    FilmMenu::instance->setLiked(this, isLiked);
}

void FilmCard::showLiked(bool isLiked) {
    liked->setShown(isLiked);
    notLiked->setShown(!isLiked);
}

void FilmCard::moved(const std::string& place) {
    // An address with a scheme lies on the server; a plain path is a file on the device.
    isKept = place.find("://") == place.npos;
    address = place;
}

void FilmCard::hideButtons() {
    for (auto& button : {keepButton, liked, notLiked}) button->hide();
    keeping->hide();
}

}  // namespace tales
