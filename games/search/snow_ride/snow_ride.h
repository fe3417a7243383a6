#pragma once
#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/bare_spot.h"
#include "core/repair/repair.h"
#include "core/scene_components/taps.h"
#include "engine/interface/button.h"
#include "games/search/snow_ride/ride.h"

namespace snow_ride {

/// A hollow in a snowball, in which one toy fits.
class Hollow : public Drop {
public:
    COMPONENT(Hollow, Drop, toyPicture)
    Picture toyPicture;
    bool isFilled = false;

    void await(const Picture& toy, const Picture& shadow);
    void afterMatched();
};

/// A toy that the child carries into its hollow.
class Toy : public Belonging<Hollow> {
public:
    COMPONENT(Toy, Belonging<Hollow>)

protected:
    bool fits(const Hollow& hollow) const override;
    void placed(Ref<Hollow> hollow) override;
    Vec2 reach() const override { return {1, 1}; }
};

/// It blocks the way and would like to play. With three toys it wakes up and rolls away.
class SnowBall : public SceneTap {
public:
    COMPONENT(SnowBall, SceneTap, hollows, face, awake, laugh, rollSound)
    std::vector<Ref<Hollow>> hollows;
    Ref<Sprite> face;
    Picture awake;
    AudioClip laugh, rollSound;

    Routine rollAway(Ref<Course> course);
    void joinSnowman(Ref<Object> place);

protected:
    void answer() override;
};

/// A warm piece that waits below a snowball and then jumps onto the rider.
class WarmGarment : public Component {
public:
    COMPONENT(WarmGarment, Component, wornThere, pictures)
    Ref<Sprite> wornThere;  ///< where the rider wears it
    std::vector<Picture> pictures;

    void started() override;
    void putOn();
};

/// Pushes the sledge while it is held, also by a finger that was there before the button came back.
class SpeedButton : public Button {
public:
    COMPONENT(SpeedButton, Button, sledge)
    Ref<Sledge> sledge;

    void pressed() override;
    void released() override {
        isHeld = false;
        Button::released();
    }
    void frame() override;
    bool isToBeHeld() const override { return true; }

private:
    bool isHeld = false;
};

/// A slide is patched, nailed and painted. Then a sledge goes down on it, far through the snow, and is stopped by three
/// snowballs. At each the rider gets something warm to wear.
class SnowRideGame : public MiniGameManager {
public:
    MANAGER(SnowRideGame, MiniGameManager, sledge, camera, story, holes, patches, patchPictures, slide, hammer, brush, surface,
            enoughPaint, arrow, toyPictures, hollowPictures, toyTemplate, garments, stops, toyPlaces, snowBalls, snowman,
            patchBox, colourTabs, toyBar, speedButton, progress, night, dusk, startPlace, downhillSound, panelSound, takeSound,
            happySound, wowSound, arrowSound, boostSound, rollSound, jumpSound, endSound, cheerSound, leapSound, landSound,
            bumpSound)
    OPERATIONS(SnowRideGame, paintTrack)
    enum Step { intro, patching, nailing, painting, riding, playing, done } step = intro;

    Ref<Sledge> sledge;
    Ref<RideCamera> camera;
    Ref<Object> story;  ///< what the rider thinks of in the opening

    // ---- The repair
    std::vector<Ref<Object>> holes, patches;
    std::vector<Picture> patchPictures;  ///< one for each hole
    Ref<Object> slide;                   ///< keeps them
    Ref<NailHammer> hammer;
    Ref<RepairBrush> brush;
    Ref<BrushedSurface> surface;
    int enoughPaint = 0;  ///< pixels: seven dabs of the brush
    Ref<Object> arrow;

    // ---- The ride
    std::vector<Picture> toyPictures, hollowPictures;  ///< three for each snowball, and the hollows that they have left
    Ref<Object> toyTemplate;
    std::vector<Ref<Object>> garments;  ///< below the snowballs
    std::vector<Ref<Object>> stops;     ///< where the sledge stops; the last one is the end
    std::vector<Ref<Object>> toyPlaces;
    std::vector<Ref<SnowBall>> snowBalls;
    std::vector<Ref<Object>> snowman;  ///< where each snowball ends up

    // ---- What slides in and out, and the rest
    Ref<Object> patchBox, colourTabs, toyBar, speedButton;
    Ref<Sprite> progress;
    Ref<Visual> night;              ///< falls while the sledge is under way,
    std::vector<Ref<Visual>> dusk;  ///< and darkens these
    Ref<Object> startPlace;
    AudioClip downhillSound, panelSound, takeSound, happySound, wowSound, arrowSound, boostSound, rollSound, jumpSound, endSound,
        cheerSound, leapSound, landSound, bumpSound;

    float progressShare = 0;
    int patchedHoles = 0;
    int toysPlaced = 0;
    int ballsPassed = 0;   ///< snowballs that have let the sledge pass
    bool canRide = false;  ///< the sledge may go

    void started() override;
    void frame() override;
    void paintTrack();
    void addProgress();
    void stopAt(const Object& place);
    void toyPlaced();
    void rideOn();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine comeDownhill();
    void deal();
    void offerPatches();
    void patched(Ref<Object> patch);
    void offerHammer();
    void nailed();
    Routine setOff();
    Routine rollOn();
    void playWithBall();
    Routine end();
    Tween slideIn(Ref<Object> panel, bool isIn = true);
    std::vector<Colour> used;  ///< colours on the slide
    std::vector<Ref<Toy>> toys;
    BareSpot bare;
};

inline SnowRideGame& game() { return *SnowRideGame::instance; }

}  // namespace snow_ride
