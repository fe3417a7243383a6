#pragma once
#include <map>
#include <set>

#include "core/hint_hand/helping_hand.h"
#include "engine/animator.h"
#include "engine/film/film.h"
#include "engine/interface/scroll_view.h"
#include "games/music/tales/film_card.h"
#include "games/music/tales/season.h"

namespace tales {

/// The cinema: the season's films, those watched last and those the child likes, each in a row of their own, and the screen on
/// which one of them runs.
class FilmMenu : public Manager {
public:
    MANAGER(FilmMenu, Manager, filmTemplate, videoPrefabHolder, likePrefabHolder, recentPrefabHolder, loader, playerScreen,
            videoPlayer, mainScrollContent, menuPlayer, curtain, music, tabs, help)
    OPERATIONS(FilmMenu, backButtonClickOnVideoPlayer, youTubeButtonClick, season1ButtonClick, recentButtonClick,
               likedButtonClick)
    Ref<Object> filmTemplate;
    Ref<Object> videoPrefabHolder, likePrefabHolder, recentPrefabHolder;
    Ref<Object> loader;                    ///< somebody who is busy, while the films are fetched
    Ref<Object> noInternetPop;             ///< the app's own
    Ref<Object> playerScreen, menuPlayer;  ///< of both one is shown
    Ref<Film> videoPlayer;
    Ref<ScrollView> mainScrollContent;  ///< the three rows, one below the other
    Ref<Animator> curtain;              ///< closes around every change
    AudioClip music;
    std::vector<Ref<Object>> tabs;  ///< each has a light that shines while its row is seen
    Ref<HelpingHand> help;

    std::vector<LikeOrRecentVideo> likeVideo, recentVideo;
    Event<std::string, std::string> updateLinkOnDownloadComplete;  ///< a title, and the file in which it is kept now
    int totalVideoMenuCreated = 0;
    int currentVideoNumber = 0;  ///< the film that runs, as its place in the next list
    std::vector<Ref<FilmCard>> filmCards;

    // ---- The menu
    void createUIForVideoMenu(const Texture& image, const VideoInfo& videoInfo);
    void createMenuForLikeVideo(Ref<FilmCard> go) { addCopy(go, likePrefabHolder); }
    void createMenuForRecentVideo(Ref<FilmCard> go) { addCopy(go, recentPrefabHolder); }
    void enableDisableLoader(bool result) { loader->setShown(result); }
    void season1ButtonClick() { goToRow(0); }
    void recentButtonClick() { goToRow(1); }
    void likedButtonClick() { goToRow(2); }
    /// The maker's channel, behind the question for grown-ups.
    void youTubeButtonClick();

    // ---- What the child likes and has watched
    void insertDataFromJsonForLikeVideo();
    void insertDataFromJsonForRecentVideo();
    bool findLikeVideoInList(const std::string& videoName) const;
    bool findRecentVideoInList(const std::string& videoName) const;
    void addLikeVideo(const std::string& videoName, bool isLiked, Ref<FilmCard> filmCards);
    void addRecentVideo(const std::string& videoName, Ref<FilmCard> filmCards);

    // ---- Films
    void startDownloadVideo(const std::string& videoName, const std::string& videoUrl, Ref<FilmCard> filmCards);
    void playVideo(const std::string& url, int id);
    /// The curtain is closing for another film or for the menu.
    bool isChanging() const { return changing.isRunning(); }
    /// The next one that can be played, or the menu if there is none.
    void playNext();
    /// The film that runs cannot be seen.
    void passOver();
    void backButtonClickOnVideoPlayer();

    void created() override;
    void started() override;
    void frame() override;
    void destroyed() override;

private:
    void backButtonClick();
    Routine downloadVideo(std::string videoName, std::string videoUrl, Ref<FilmCard> filmCards);
    void goToRow(int row);
    /// The copy in that row, which a title has only once.
    Ref<Object> addCopy(Ref<FilmCard> original, Ref<Object> row);
    size_t seenRow() const;
    HelpingHand::Move nextMove() const;
    Routine showFilm(std::string url);
    Routine showMenu();

    std::map<std::string, VideoInfo> videos;  ///< by their titles
    RoutineHandle changing;
    std::set<int> unseen;  ///< films that could not be had since the child chose one
};

}  // namespace tales
