#pragma once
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
    bool isPlaced = false;
    AudioClip tapSound;

    /// How all its pictures lie around its place.
    Rect box() const;
    void created() override;
    void started() override;
    void pressed() override;
    void showShadow();
    void hideShadow();
    void comeAlive();
    void rejoice();

private:
    Ref<Animator> animator() const { return look->get<Animator>(); }
    Ref<Object> look, shadow;
    Vec2 size;
};

/// One picture that the child furnishes: the bar below it holds what belongs in it.
class Level : public Component {
public:
    COMPONENT(Level, Component, open, slots, replayButton, nextButton, bar, heart)
    std::vector<Ref<PlaceInPicture>> open;  ///< the places of what is still to come
    std::vector<Ref<Object>> slots;         ///< in the bar
    int toPlace = 0, placed = 0;
    Ref<Object> replayButton, nextButton, bar;
    Vec2 heart{0, -1};  ///< where a happy face is at the end, on which the circle closes

    void started() override;
    /// A thing has left its slot for its place.
    void thingPlaced(Ref<Object> slot);

private:
    void fill(Ref<Object> slot);
    Routine rejoice();
    Routine showButtons();
};

/// A thing in the bar, as large as that has room for it.
class ThingInBar : public Component {
public:
    COMPONENT(ThingInBar, Component)
    Ref<PlaceInPicture> place;
    Vec2 startPlace;

    /// Shows what belongs there.
    void become(Ref<PlaceInPicture> itsPlace);
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void goBack();
    Vec2 sizeInBar;
    Vec2 fromFinger;  ///< to its place, and grows with it
    bool isHeld = false;
};

/// The two buttons of a finished picture: once more, or the next one.
class LevelButton : public Component {
public:
    COMPONENT(LevelButton, Component, replay)
    bool replay = true;

    void started() override;
    void pressed() override;
};

class SceneDesignGame : public MiniGameManager {
public:
    MANAGER(SceneDesignGame, MiniGameManager, levels, matchSound, completeSound, buttonsSound, travelSound)
    std::vector<Ref<Object>> levels;
    int levelIndex = 0;
    Ref<Object> picture;
    AudioClip matchSound, completeSound, buttonsSound, travelSound;

    void started() override;
    Level& level() const { return *picture->get<Level>(); }
    void next();
    void replay();
    using MiniGameManager::showHint;

protected:
    HelpingHand::Move nextMove() override;

private:
    void show(int index);
    Routine goTo(int index);
};

}  // namespace scene_design
