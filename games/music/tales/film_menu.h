#pragma once
#include <set>

#include "core/hint_hand/helping_hand.h"
#include "engine/animator.h"
#include "engine/film/film.h"
#include "engine/interface/scroll_view.h"
#include "games/music/tales/film_card.h"

namespace tales {

/// The cinema: the season's films, those watched last and those the child likes, each in a row of their own, and the screen on
/// which one of them runs.
class FilmMenu : public Manager {
public:
    MANAGER(FilmMenu, Manager, filmTemplate, allRow, recentRow, likedRow, rows, loader, menu, player, film, curtain, music, tabs,
            help)
    OPERATIONS(FilmMenu, goToRow, openChannel, leaveFilm)
    Ref<Object> filmTemplate;
    Ref<Object> allRow, recentRow, likedRow;
    Ref<ScrollView> rows;      ///< one below the other
    Ref<Object> loader;        ///< somebody who is busy, while the films are fetched
    Ref<Object> offlinePopup;  ///< the app's own
    Ref<Object> menu, player;  ///< of both one is shown
    Ref<Film> film;
    Ref<Animator> curtain;  ///< closes around every change
    AudioClip music;
    std::vector<Ref<Object>> tabs;  ///< each has a light that shines while its row is seen
    Ref<HelpingHand> help;

    std::vector<std::string> liked, recent;  ///< titles
    std::vector<Ref<FilmCard>> cards;        ///< of the season
    int current = 0;                         ///< the film that runs

    void created() override;
    void started() override;
    void frame() override;
    void destroyed() override;

    // ---- The menu
    void addFilm(const Texture& image, const Video& video);
    void goToRow(int row);
    /// The maker's channel, behind the question for grown-ups.
    void openChannel();
    void setLiked(Ref<FilmCard> card, bool isLiked);
    void addRecent(Ref<FilmCard> card);

    // ---- Films
    /// To keep it on the device.
    Routine fetch(Ref<FilmCard> card);
    void play(const std::string& address, int number);
    /// The curtain is closing for another film or for the menu.
    bool isChanging() const { return changing.isRunning(); }
    /// The next one that can be played, or the menu if there is none.
    void playNext();
    /// The film that runs cannot be seen.
    void passOver();
    void leaveFilm();

private:
    void leave();
    /// The copy in that row, which a title has only once.
    Ref<Object> addCopy(Ref<FilmCard> original, Ref<Object> row);
    /// All its cards learn where the film lies now.
    void moveFilm(const std::string& title, const std::string& place);
    size_t seenRow() const;
    HelpingHand::Move nextMove() const;
    Routine showFilm(std::string address);
    Routine showMenu();

    RoutineHandle changing;
    bool isLeavingFilm = false;
    std::set<int> unseen;  ///< films that could not be had since the child chose one
};

}  // namespace tales
