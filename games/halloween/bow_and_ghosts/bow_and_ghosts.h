#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/line_drawing.h"
#include "engine/sprite.h"

namespace bow_and_ghosts {

/// A ghost that came out of the house. A soft arrow makes it giggle, and then it is gone.
class Ghost : public Component {
public:
    COMPONENT(Ghost, Component, ghost, giftBox, sheets, hitSound, fallSound, popSound, slapSound, moveDown)
    Ref<Animator> ghost;
    Ref<Object> giftBox;         ///< shown on the one ghost of a wave that carries it
    std::vector<Colour> sheets;  ///< it wears one of them
    AudioClip hitSound, fallSound, popSound, slapSound, moveDown;

    void created() override;
    void beHit();

private:
    Routine afterHit();
};

/// It shakes, because somebody wants out of its attic. Once the attic is open it answers taps.
class HauntedHouse : public Component {
public:
    COMPONENT(HauntedHouse, Component, animator, looseBoards, sound)
    bool isOpen = false;  ///< its attic
    Ref<Animator> animator;
    Ref<Object> looseBoards;  ///< fly off when it opens
    AudioClip sound;

    void open();
    void pressed() override;
};

/// Turns along its way through the air until it has fallen out of the picture.
class FlyingBoard : public Component {
public:
    COMPONENT(FlyingBoard, Component)
    void started() override;
    void frame() override;
};

class Bow : public Component {
public:
    COMPONENT(Bow, Component, look, arrow, arrowCollider, looseString, drawnString)
    Ref<Sprite> look, arrow;
    Ref<Collider> arrowCollider;           ///< the arrow can be pressed while it is on
    Ref<Object> looseString, drawnString;  ///< the string, loose and drawn

    void load();
    void draw(bool isDrawn);
};

/// The path that an arrow takes to where the finger is.
struct Launch {
    float speed = 0, angle = 0, time = 0;
    Vec2 placeAfter(float seconds) const;
};

/// The arrow on the bow. While the finger holds it, a line shows its way; let go, a copy of it flies there. Before the child has
/// found that out, the line leads to any finger.
class ArrowOnBow : public Component {
public:
    COMPONENT(ArrowOnBow, Component, bow, step)
    Ref<Bow> bow;
    float step = 0.05f;  ///< seconds between the points of the line

    void pressed() override;
    void dragged() override { aim(); }
    void released() override;
    void frame() override;

    /// To a place as seen from the arrow, over a top of that height.
    static Launch pathTo(Vec2 target, float height);

private:
    void aim();
    void lookForTarget();
    void drawPath();
    Routine shoot();
    void land();
    bool wasPressed = false;
    Launch launch;
    Vec2 aimedAt;
    Ref<Ghost> ghost;
    Ref<HauntedHouse> house;  ///< what it aims at, if anything
};

/// Lets the camera rise and sink with what the arrow flies to.
class FollowingCamera : public Component {
public:
    COMPONENT(FollowingCamera, Component)
    Ref<Object> followed;
    bool isFree = true;  ///< left alone

    void frame() override;
};

/// A house full of ghosts. Three waves of them come out, and one ghost of each has a new bow for the child.
class BowAndGhostsGame : public MiniGameManager {
public:
    MANAGER(BowAndGhostsGame, MiniGameManager, dara, daraAnimator, house, bowTemplate, line, target, ghostTemplate, exits,
            ghostPlaces, waves, moonlight, bows, arrows, burst, daraHappySound, houseSound, daraFrightSound, atticSound,
            daraRunSound, moveSound, boardsBreakSound, ghostSound, ghostAppearSound, giftFallSound, giftOpenSound, confettiSound,
            newBowSound, gameCompleteSound, daraAppearSound, daraLaughSound, arrowSound, arrowGoneSound)
    Ref<Object> dara;
    Ref<Animator> daraAnimator;
    Ref<HauntedHouse> house;
    Ref<Object> bowTemplate;
    Ref<LineDrawing> line;
    Ref<Sprite> target;  ///< lies under the finger that aims
    Ref<Object> ghostTemplate;
    std::vector<Ref<Object>> exits;  ///< the second one is the chimney
    std::vector<Ref<Object>> ghostPlaces;
    int waves = 3;
    Ref<Sprite> moonlight;
    std::vector<Picture> bows, arrows;  ///< the looks after each wave; the first is never taken
    Ref<Object> burst;
    AudioClip daraHappySound, houseSound, daraFrightSound, atticSound, daraRunSound, moveSound, boardsBreakSound, ghostSound,
        ghostAppearSound, giftFallSound, giftOpenSound, confettiSound, newBowSound, gameCompleteSound, daraAppearSound,
        daraLaughSound, arrowSound, arrowGoneSound;

    Ref<Bow> bow;
    std::vector<Ref<Ghost>> ghosts;    ///< of this wave
    int ghostCount = 0, hitCount = 0;  ///< in this wave
    int wavesDone = 0;
    int bowIndex = 0;  ///< how often the bow has changed

    void started() override;
    std::string mistakeInScene() const override;
    void openHouse();
    void loadLater();
    void countHit();
    void takeGift(Ref<Object> gift);

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine opening();
    void bringBow();
    Routine sendGhosts();
    void bringGhost(int index, bool hasGift);
    void changeBow(bool goesOn);
    void putBowAway();
    void endWave();
    Routine lastScene();
    bool knowsGhosts = false;  ///< the hand has shown how a ghost is hit
};

}  // namespace bow_and_ghosts
