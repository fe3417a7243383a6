#pragma once
#include "core/hint_hand/helping_hand.h"
#include "engine/audio.h"
#include "engine/interface/button.h"
#include "engine/sprite.h"
#include "games/search/find_the_difference/differences.h"

namespace find_the_difference {

/// Two pictures side by side, with what was found in them, the lives and the stars.
class Album : public Component {
public:
    COMPONENT(Album, Component, first, second, foundMark, missedMark, marks, clue, hearts, emptyHeart, fullHeart, stars)
    Ref<Sprite> first, second;
    Ref<Object> foundMark, missedMark;
    Ref<Object> marks;  ///< holds them
    Ref<Object> clue;   ///< lies in the second picture, where a difference is left
    std::vector<Ref<Sprite>> hearts;
    Picture emptyHeart, fullHeart;
    std::vector<Ref<Sprite>> stars;  ///< one for each difference
    Differences differences;
    int lives = 3, foundCount = 0;

    /// A pair, anew. Lives are carried on as long as any are left.
    void open(const Picture& picture, const Picture& changed);
    void clear();
    bool isSearched() const { return object().isActive() && lives > 0 && foundCount < static_cast<int>(stars.size()); }
    /// The first of these places where a difference is left counts; if there is none, the first one was wrong.
    void search(const Ref<Sprite>& picture, const std::vector<Vec2>& places);
    void giveHint();

private:
    Differences all;  ///< also those that were found
    float pixelsPerUnit = 1;
    double lastFound = -1;  ///< when the last difference was found

    Vec2 placeOf(const Ref<Sprite>& picture, Vec2 pixel) const;
    void mark(Vec2 pixel, bool isRight);
    void found(Vec2 pixel);
    void moveClue();
    void setLives(int now);
};

/// Lets one of the two pictures be searched, by taps and by circles around a difference, which may go over its edge.
class SearchedPicture : public Tappable {
public:
    COMPONENT(SearchedPicture, Tappable)
    void pressed() override;
    void dragged() override;

protected:
    void tapped() override;

private:
    Rect drawn;  ///< around the finger's way
};

/// A pair in the list.
class ListedPair : public Tappable {
public:
    COMPONENT(ListedPair, Tappable)
    int id = 0;

protected:
    void tapped() override;
};

/// The list of all pairs, and the pair that is searched. After the last one the first comes again.
class FindTheDifferenceGame : public Manager {
public:
    MANAGER(FindTheDifferenceGame, Manager, withList, withAlbum, album, list, listedPicture, pictures, changedPictures, toList,
            nextPanel, nextPicture, retryPanel, retryPicture, help, music, missedSound, foundSound, lostSound, completeSound,
            chosenSound)
    OPERATIONS(FindTheDifferenceGame, openNext, beginAgain, showList, giveHint)
    std::vector<Ref<Object>> withList, withAlbum;  ///< what is there together with one of the two
    Ref<Album> album;
    Ref<Object> list, listedPicture;
    std::vector<Picture> pictures, changedPictures;
    Ref<Object> toList;
    Ref<Object> nextPanel, retryPanel;
    Ref<Sprite> nextPicture, retryPicture;
    Ref<HelpingHand> help;
    AudioClip music, missedSound, foundSound, lostSound, completeSound, chosenSound;
    int pair = 0;

    void started() override;
    void open(int id);
    void openNext() { open(next()); }
    void beginAgain() { open(pair); }
    void showList() { showAlbum(false); }
    void giveHint();
    void lose();
    Routine finish();

private:
    void showAlbum(bool isOpen);
    void endJoy();
    HelpingHand::Move nextMove() const;
    void fillList();
    void fitView();
    int next() const { return (pair + 1) % static_cast<int>(pictures.size()); }
};

}  // namespace find_the_difference
