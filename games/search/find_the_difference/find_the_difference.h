#pragma once
#include "core/hint_hand/standstill.h"
#include "engine/audio.h"
#include "engine/interface/button.h"
#include "engine/sprite.h"
#include "games/search/find_the_difference/differentiator.h"

namespace find_the_difference {

/// The two pictures with what was found in them, the lives and the stars.
class DifferenceImages : public Component {
public:
    COMPONENT(DifferenceImages, Component, differentiator, image1, image2, circleCorrect, circleWrong, circleParent, heartImages,
              blackHeart, redHeart, fillBar)
    Ref<Differentiator> differentiator;
    Ref<Sprite> image1, image2;
    Ref<Object> circleCorrect, circleWrong, circleParent;
    std::vector<Ref<Sprite>> heartImages;
    Picture blackHeart, redHeart;
    Ref<Object> fillBar;  ///< its background and a star for each difference
    int currentLives = 3;
    int currentProgress = 0;  ///< a level begins with 1 and is finished with 6
    std::vector<Ref<Object>> storeAnswer;
    bool check = true;  ///< else touches change nothing that is seen

    void enabled() override;
    void started() override { fillBarActivity(false); }
    void initializeSpotIt();
    /// Where a pixel is seen in the world.
    Vec2 placeIn(const Ref<Sprite>& image, float x, float y) const;
    void spawnCircles(int touchPositionX, int touchPositionY, bool isCorrect);
    void updateLivesHeart(int increaseAmount);
    void updateProgressBar(int increaseAmount);
    void panelDeactivate();
    void resetAll();
    void onlyReset();
    void destroyObject();
    void fillBarActivity(bool check);

private:
    void lightStars();
};

/// A pair in the list.
class ListedPair : public Tappable {
public:
    COMPONENT(ListedPair, Tappable)
    int id = 0;

protected:
    void tapped() override { choose(); }

private:
    void choose();
};

/// Lets one of the two pictures be searched.
class SearchedPicture : public Tappable {
public:
    COMPONENT(SearchedPicture, Tappable, differenceImages)
    Ref<DifferenceImages> differenceImages;

protected:
    void tapped() override;
};

/// Gives a difference away.
class HintGiver : public Component {
public:
    COMPONENT(HintGiver, Component, differentiator)
    OPERATIONS(HintGiver, showHint)
    Ref<Differentiator> differentiator;

    void showHint(float delay) { after(delay, &HintGiver::delayShowHint); }

private:
    void delayShowHint() { differentiator->searchMismatchForHint(); }
};

/// The list of all pairs, and the pair that is searched. After the last one the first comes again.
class FindTheDifferenceGame : public Manager {
public:
    MANAGER(FindTheDifferenceGame, Manager, reference, heart, spot, progress, uiButton, scroll, bg, backButton, backButtonInGame,
            reTry, retryImage, nextPanel, nextImage, scrollObject, contentPanel, image1Textures, image2Textures, diffImage, clips,
            music, hand)
    OPERATIONS(FindTheDifferenceGame, nextLevel, beginAgain, playSound, showList)
    Ref<Object> reference, heart, spot, progress, uiButton;  ///< what is there while the child plays
    Ref<Object> scroll, bg, backButton;                      ///< what is there with the list
    Ref<Object> backButtonInGame, reTry, nextPanel, scrollObject, contentPanel;
    Ref<Sprite> retryImage, nextImage;
    std::vector<Picture> image1Textures, image2Textures;
    Ref<DifferenceImages> diffImage;
    Ref<Object> hand;  ///< points at a difference
    int levelNo = 0;
    std::vector<AudioClip> clips;  ///< see `Sound`
    AudioClip music;

    enum Sound { missed = 2, found, lost, next, chosen };

    void started() override;
    void frame() override;
    void objectOnOff(bool permission);
    void retryButton(bool check);
    void touchResponse(int id);
    void nextLevelOn();
    void nextLevel();
    void beginAgain();
    void playSound(int index);
    void showList();

private:
    void fillList();
    void fitView();
    void point();
    void pointAt(Vec2 place);
    Standstill standstill;
    int nextLevelNo() const { return (levelNo + 1) % static_cast<int>(image1Textures.size()); }
};

}  // namespace find_the_difference
