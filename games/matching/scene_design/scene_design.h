#pragma once
#include "core/game_frame/closing_circle.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"

namespace scene_design {

/// Where a thing belongs. Its shadow shows while the child holds the thing; placed, it lives and answers taps. It consists of
/// pictures that lie on each other, or of a figure below it that looks like them.
class PlaceInPicture : public Component {
public:
    COMPONENT(PlaceInPicture, Component, things, shadows, tapSound)
    std::vector<Picture> things, shadows;
    int id = 0;
    bool isPlaced = false;
    AudioClip tapSound;

    /// How all its pictures lie around its place.
    Rect box() const;
    void rejoice();
    void created() override;
    void started() override;
    void pressed() override;
    void comeAlive();

private:
    void objectAnimation(int ii);
    void objectAnimationOff(int ii);
    void animatedObject();
    Ref<Animator> anim() const { return look->get<Animator>(); }
    Ref<Object> look, shadow;
};

/// One picture that the child furnishes: the bar below it holds what belongs in it.
class Level : public Component {
public:
    COMPONENT(Level, Component, openPlaces, allPosition, replayButton, nextButton, menuBar)
    Event<int> objectAnimationEvent, objectAnimationEventOff;  ///< a thing was taken from the bar, or let go
    std::vector<Ref<PlaceInPicture>> openPlaces;               ///< the places of what is still to come
    std::vector<Ref<Object>> allPosition;
    int totalNumberObject = 0, count = 0;
    Vec2 defaultScaleObject{1, 1};
    Ref<Object> replayButton, nextButton, menuBar;

    void started() override;
    void afterMatch(Ref<Object> freed);

private:
    void fill(Ref<Object> place);
    Routine rejoice();
    Routine buttonActive();
};

/// A thing in the bar, as large as that has room for it.
class ThingInBar : public Component {
public:
    COMPONENT(ThingInBar, Component)
    int id = 0;
    Vec2 offset, startPlace, defaultScale;

    /// Shows what belongs there.
    void become(const PlaceInPicture& thing);
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void backToDefaultPos();
    bool isHeld = false;
    float sizeWhenTaken = 1;
};

/// The two buttons of a finished picture: once more, or the next one.
class LevelButton : public Component {
public:
    COMPONENT(LevelButton, Component, replay)
    bool replay = true;
    static inline Event<> onChosen;

    void started() override;
    void pressed() override;
    void destroyed() override { onChosen.forget(this); }

private:
    void scaleUpDown();
    Vec2 defaultScale;
};

class SceneDesignGame : public MiniGameManager {
public:
    MANAGER(SceneDesignGame, MiniGameManager, levels, matchSound, completeSound, appearSound, loaderSound, loadingScreen,
            particleEffect1, particleEffect2, totalNumberPlay)
    std::vector<Ref<Object>> levels;
    int levelCount = 0;
    Ref<Object> levelObject;
    AudioClip matchSound, completeSound, appearSound, loaderSound;
    Ref<ClosingCircle> loadingScreen;
    Ref<Object> particleEffect1, particleEffect2;
    int playCount = 0, totalNumberPlay = 3;

    void started() override;
    Level& level() const { return *levelObject->get<Level>(); }
    void nextButtonPress();
    void resetButtonPress();
    void tutorialHandPosSet(Ref<Object> thing, Ref<Object> place) { showHint(thing, place); }
    void hideHand() { hideHint(); }

protected:
    HelpingHand::Move nextMove() override;

private:
    void show(int level);
    void loadingScreenAppear(std::function<void()> change);
};

}  // namespace scene_design
