/*
 * Runs the cinema: it fills three rows with cards, remembers by title which films are liked and
 * were watched last, and swaps between menu and player behind a curtain. Cards are found by their
 * object's name, which is the film's title, and changes of a film's place go to its cards in all
 * rows. The routine in changing marks a swap under way, and taps and the helping hand hold back
 * until it ends. A film that ends or fails leads to the next playable one, or back to the menu.
 */
#include "games/music/tales/film_menu.h"

#include "core/back/back_button.h"
#include "core/back/back_key.h"
#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/packs/game_packs.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/device/screen.h"
#include "engine/files.h"
#include "engine/film/film_reader.h"
#include "engine/log.h"
#include "engine/while.h"

namespace tales {

namespace {

// The season's name is part of both settings, so each season remembers its own films.
const std::string likedSetting = "LikedVideoDataOf" + currentSeason.name;
const std::string recentSetting = "RecentVideoDataOf" + currentSeason.name;
constexpr size_t keptRecent = 3;
// How long showFilm and showMenu wait after the curtain starts to shut before they swap menu and
// player.
constexpr float closing = 0.45f;  // seconds

bool isIn(const std::vector<std::string>& titles, const std::string& title) {
    return std::ranges::find(titles, title) != titles.end();
}

/// At once, so that the view that scrolls the row measures each film where it stays.
void layOut(Ref<Object> row) { row->get<Row>()->frame(); }

/// By its name: `child` would read a title with a slash as a path.
Ref<Object> cardOf(const std::string& title, const Ref<Object>& row) {
    auto found = std::ranges::find(row->children(), title, &Object::name);
    return found == row->children().end() ? nullptr : *found;
}

/// Nobody waits for the film any longer when the scene ends.
struct Fetching {
    WebRequest request;
    ~Fetching() { request.cancel(); }
};

}  // namespace

void FilmMenu::created() {
    liked = readTitles(likedSetting);
    recent = readTitles(recentSetting);
    offlinePopup = GamePacks::instance->noInternetPopup;
    keepScreenAwake(true);
    DoubleTapToBack::onButtonClick.listen(this, &FilmMenu::leave);
}

/// Also after the back key, which raises no event.
void FilmMenu::destroyed() { keepScreenAwake(false); }

void FilmMenu::leave() {
    keepScreenAwake(false);
    DoubleTapToBack::onButtonClick.forget(this);
}

void FilmMenu::started() {
    SoundManager::instance->playMusic(music, true);
    help->next = [this] { return nextMove(); };
    if (!recent.empty()) help->takeTime();
}

// ---- The menu

void FilmMenu::addFilm(const Texture& image, const Video& video) {
    auto card = copy(filmTemplate, allRow)->get<FilmCard>();
    card->video = video;
    // The name has to be set before moveFilm and addCopy, since both look for cards by it.
    card->title->text = card->object().name = video.title;
    // Taken before the card is added, so it equals the card's index in cards: the first film gets
    // 0. playNext and passOver rely on that.
    card->number = static_cast<int>(cards.size());
    card->address = currentSeason.filmAddress(video);
    card->image->picture = Picture::from(image, card->image->box());
    cards.push_back(card);
    std::error_code error;
    if (auto file = currentSeason.filmFile(video); std::filesystem::exists(file, error)) {
        // Nothing was fetched just now; this hides the button and the ring, as after a good
        // download.
        card->endKeeping(true);
        // Before the copies below are made, so that they start with the address on the device.
        moveFilm(video.title, file);
    }
    layOut(allRow);
    if (isIn(liked, video.title)) {
        card->showLiked(true);
        addCopy(card, likedRow);
    }
    if (isIn(recent, video.title)) addCopy(card, recentRow);
}

Ref<Object> FilmMenu::addCopy(Ref<FilmCard> original, Ref<Object> row) {
    // A film that is already in the row keeps its one card, so liking or watching it again adds no
    // second.
    if (auto there = cardOf(original->name(), row)) return there;
    auto twin = copy(Ref<Object>(original), row);
    twin->name = original->name();
    auto card = twin->get<FilmCard>();
    card->hideButtons();
    card->image->object().setLocalPosition({});  // the original's picture lives, and may be large at the moment
    card->image->object().setLocalScale(1);
    layOut(row);
    return twin;
}

void FilmMenu::goToRow(int row) {
    playClick();
    rows->scrollTo(rows->step * static_cast<float>(row), 0.5f);
}

// The nearest row: scrolled by 1.6 steps, it is row 2. Pulled above the first row, the place is
// negative and is raised to 0, since a negative number does not fit size_t.
size_t FilmMenu::seenRow() const { return static_cast<size_t>(std::max(0.f, std::round(rows->place() / rows->step))); }

void FilmMenu::frame() {
    // The tabs must stand in the order of the rows: all films, those watched last, those liked.
    for (size_t i = 0; i < tabs.size(); i++) tabs[i]->child("Light")->setShown(i == seenRow());
    for (auto& row : {likedRow, recentRow})
        if (auto invitation = row->parent()->parent()->child("Empty")) invitation->setShown(row->children().empty());
}

void FilmMenu::openChannel() {
    playClick();
    GrownUpPopup::instance->askThen([] { GameManager::instance->openYoutube(); });
}

/// The first film that is wholly seen.
HelpingHand::Move FilmMenu::nextMove() const {
    // No hint while a film is on the screen, the curtain closes or the rows still scroll.
    if (!menu->isActive() || isChanging() || rows->isMoving()) return {};
    auto& row = seenRow() == 0 ? allRow : seenRow() == 1 ? recentRow : likedRow;
    // A tenth of a unit may stick out on either side: in a view from -8 to 8, a card that begins
    // at -8.05 still counts as wholly seen.
    Rect view = mainCamera()->view();
    for (Object* one : row->children())
        if (Rect place = one->get<Visual>()->bounds(); place.min.x >= view.min.x - 0.1f && place.max.x <= view.max.x + 0.1f)
            return {one};
    return {};
}

void FilmMenu::setLiked(Ref<FilmCard> card, bool isLiked) {
    const std::string title = card->name();
    if (!isLiked) {
        std::erase(liked, title);
        // Looked up in the row itself, as the title can be in the list without having a card
        // there.
        if (auto twin = cardOf(title, likedRow)) twin->destroy();
    } else if (!isIn(liked, title)) {
        liked.push_back(title);
        addCopy(card, likedRow);
    }
    keepTitles(likedSetting, liked);
}

void FilmMenu::addRecent(Ref<FilmCard> card) {
    if (!isIn(recent, card->name())) recent.insert(recent.begin(), card->name());
    addCopy(card, recentRow)->setIndex(0);
    // The newest stands first and the oldest falls off the end: with A, B and C remembered,
    // watching D leaves D, A and B.
    if (recent.size() > keptRecent) recent.resize(keptRecent);
    keepTitles(recentSetting, recent);
}

// ---- Films

Routine FilmMenu::fetch(Ref<FilmCard> card) {
    auto file = currentSeason.filmFile(card->video);
    Fetching fetching{web.download(card->address, file, {}, checkFilm)};
    while (!fetching.request.isDone()) {
        card->showKeeping(fetching.request.progress());
        co_await nextFrame();
    }
    auto& answer = fetching.request.answer();
    card->endKeeping(answer.isGood());
    if (answer.isGood())
        moveFilm(card->name(), file);
    else
        log("Download failed: " + (answer.error.empty() ? std::to_string(answer.status) : answer.error));
}

void FilmMenu::moveFilm(const std::string& title, const std::string& place) {
    // Up to three cards show the same film, and a copy left out would go on playing from the old
    // address.
    for (auto& row : {allRow, recentRow, likedRow})
        if (auto card = cardOf(title, row)) card->get<FilmCard>()->moved(place);
}

void FilmMenu::play(const std::string& address, int number) {
    current = number;
    // Only a choice by the child clears this. playNext and passOver keep it, so that films which
    // failed are not tried again in the same run.
    unseen.clear();
    SoundManager::instance->stopMusic();
    changing = run(showFilm(address));
}

/// The curtain opens again when the film is there.
Routine FilmMenu::showFilm(std::string address) {
    // The routine holds its own copy of the address, because it goes on after play or playNext has
    // returned.
    curtain->play("shut");
    co_await seconds(closing);
    // Only now that the curtain is shut, so that the swap is not seen.
    menu->hide();
    player->show();
    film->volume = GameManager::instance->gameData.isSoundOn ? 1 : 0;
    film->open(address);
}

// Goes once around the season from the film that ran. With 5 films and current at 3 it tries 4, 0,
// 1, 2 and at last 3 itself, so a single playable film repeats. With no cards the loop is skipped
// and the menu returns.
void FilmMenu::playNext() {
    int count = static_cast<int>(cards.size());
    for (int i = 1; i <= count; i++) {
        int number = (current + i) % count;
        auto& next = cards[number];
        // Without unseen, two films that cannot be shown would hand over to each other without
        // end.
        if (!next->canBePlayed() || unseen.contains(number)) continue;
        current = number;
        changing = run(showFilm(next->address));
        return;
    }
    leaveFilm();
}

void FilmMenu::passOver() {
    if (isChanging()) return;  // the child has left it already
    // Noted before playNext, which would otherwise come back to this film.
    unseen.insert(current);
    auto& card = cards.at(current);
    if (card->isKept && !Season::cameWithApp()) {  // damaged since it was kept, so it can be fetched again
        putFileAside(currentSeason.filmFile(card->video));
        // The address on the server also clears isKept in each of the film's cards, so they need
        // the network again.
        moveFilm(card->name(), currentSeason.filmAddress(card->video));
        card->keepButton->show();
    }
    playNext();
}

/// Once, however often a small hand taps the way back.
void FilmMenu::leaveFilm() {
    player->get<PopUp>()->stay();  // else a second press of the back key would leave the cinema before the curtain is shut
    // showMenu is already under way; going on would stop it and shut the curtain anew.
    if (isLeavingFilm) return;
    // A showFilm still waiting for the curtain would otherwise bring the player back and open its
    // film over the menu.
    changing.stop();
    changing = run(showMenu());
}

Routine FilmMenu::showMenu() {
    // Keeps isLeavingFilm set for as long as this routine lives, which is what leaveFilm checks.
    While leaving(isLeavingFilm);
    // Paused first, so that the film does not run on behind the curtain or into the menu's music.
    film->pause();
    curtain->play("shut");
    co_await seconds(closing);
    SoundManager::instance->playMusic(music, true);
    menu->show();
    player->hide();
    curtain->play("away");
}

}  // namespace tales
