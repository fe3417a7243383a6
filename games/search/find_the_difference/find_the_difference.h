#pragma once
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
    int currentProgres = 0;  ///< a level begins with 1 and is finished with 6
    std::vector<Ref<Object>> storeAns;
    bool check = true;  ///< else touches change nothing that is seen

    void enabled() override;
    void started() override { FillBarActivity(false); }
    void InitializeSpotIt();
    /// Where a pixel is seen in the world.
    Vec2 placeIn(const Ref<Sprite>& image, float x, float y) const;
    void SpawnCircles(int touchPositionX, int touchPositionY, bool isCorrect);
    void UpdateLivesHeart(int increaseAmount);
    void UpdateProgressBar(int increaseAmount);
    void PanelDeActive();
    void ResetAll();
    void OnlyReset();
    void DestroyOBJ();
    void FillBarActivity(bool check);

private:
    void lightStars();
};

/// A pair in the list.
class FindDifferenceId : public Tappable {
public:
    COMPONENT(FindDifferenceId, Tappable)
    int id = 0;

protected:
    void tapped() override { GetID(); }

private:
    void GetID();
};

/// Lets one of the two pictures be searched.
class Touch : public Tappable {
public:
    COMPONENT(Touch, Tappable, _differenceImages)
    Ref<DifferenceImages> _differenceImages;

protected:
    void tapped() override;
};

/// Gives a difference away.
class SpotSceneReferences : public Component {
public:
    COMPONENT(SpotSceneReferences, Component, _differenciator)
    OPERATIONS(SpotSceneReferences, ShowHint)
    Ref<Differentiator> _differenciator;

    void ShowHint(float delay) { after(delay, &SpotSceneReferences::DelayShowHint); }

private:
    void DelayShowHint() { _differenciator->SearchMismatchForHint(); }
};

/// The list of all pairs, and the pair that is searched. After the last one the first comes again.
class FindDifferenceManager : public Manager {
public:
    MANAGER(FindDifferenceManager, Manager, reference, heart, spot, progress, uIButton, scroll, bg, backButton, bckBTN, reTry,
            retryImage, nextPanel, nextImage, scroll_OBJ, contentPanel, img1tex, imag2tex, diffImg, clips, bgsound, hand)
    OPERATIONS(FindDifferenceManager, NextLevel, SpecificPurpose, PlaySound, showList)
    Ref<Object> reference, heart, spot, progress, uIButton;  ///< what is there while the child plays
    Ref<Object> scroll, bg, backButton;                      ///< what is there with the list
    Ref<Object> bckBTN, reTry, nextPanel, scroll_OBJ, contentPanel;
    Ref<Sprite> retryImage, nextImage;
    std::vector<Picture> img1tex, imag2tex;
    Ref<DifferenceImages> diffImg;
    Ref<Object> hand;  ///< points once at a difference
    bool hasPointed = false;
    int levelNo = 0;
    std::vector<AudioClip> clips;  ///< see `Sound`
    AudioClip bgsound;

    enum Sound { missed = 2, found, lost, next, chosen };

    void started() override;
    void ObjectOnOff(bool permission);
    void RetryButton(bool check);
    void TouchResponse(int id);
    void NextLevelOn();
    void NextLevel();
    void SpecificPurpose();
    void PlaySound(int index);
    void showList();

private:
    void FetchFromServer();
    void fitView();
    void pointOnce();
    int nextLevelNo() const { return (levelNo + 1) % static_cast<int>(img1tex.size()); }
};

}  // namespace find_the_difference
