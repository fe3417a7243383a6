#pragma once
#include "core/drag/drag.h"
#include "core/drag/rolling_pin.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/shared_cake.h"
#include "core/game_frame/touch_each.h"
#include "core/hint_hand/bare_spot.h"
#include "core/toppings/topping.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace doggy_cookies {

/// The dough grows under it.
class RollerDrag : public RollingPin {
public:
    COMPONENT(RollerDrag, RollingPin)
    void pressed() override;

protected:
    void rolled(int strokes) override;
    void rest() override;

private:
    void finish();
};

/// Rolled out for the child to cut wherever it likes.
class Dough : public Component {
public:
    COMPONENT(Dough, Component)
};

/// There is dough for two cookies of its shape.
class CookieCutterDrag : public Drag {
public:
    COMPONENT(CookieCutterDrag, Drag, cookie)
    Ref<Object> cookie;  ///< template of what it cuts
    int left = 2;
    void released() override;
};

/// A free place on the baking tray.
class TrayPlace : public Drop {
public:
    COMPONENT(TrayPlace, Drop)
};

/// A cookie on its way to the tray.
class RawCookieDrag : public Drag {
public:
    COMPONENT(RawCookieDrag, Drag, baked)
    Picture baked;  ///< how it comes out of the oven
    void released() override;
};

/// The guest, who takes cookies.
class Puppy : public Component {
public:
    COMPONENT(Puppy, Component)
    void created() override;
    void pressed() override;
    void frame() override;

private:
    /// Nothing that the child carries escapes it.
    void sniff(Ref<Object> food);
    Ref<Object> smelt;
};

/// So light from the oven that it flies about. Touched, it lands on its plate.
class FlyingCookie : public Component {
public:
    COMPONENT(FlyingCookie, Component)
    void pressed() override;
};

/// A decorated cookie on its way to the puppy.
class DecoratedCookie : public Drag {
public:
    COMPONENT(DecoratedCookie, Drag)
    void released() override;
};

/// Once one stays on a cookie, the puppy can be called.
class ToppingsDrag : public Topping {
public:
    COMPONENT(ToppingsDrag, Topping, eater)
    FigureName eater;  ///< how the puppy looks after it
    void letGo() override;
};

class TapOnOven : public Component {
public:
    COMPONENT(TapOnOven, Component)
    void pressed() override;
};

class TapOnBakedCookie : public Component {
public:
    COMPONENT(TapOnBakedCookie, Component)
    void pressed() override;
};

class SceneManagerDoggyCookie : public MiniGameManager {
public:
    MANAGER(SceneManagerDoggyCookie, MiniGameManager, dough, roller, dog, oven, tray, shapeBox, toppingsMenuBar, dogIcon,
            toppingsButton, tapHand, cookieCutter, toppings, plate, face, asleep, giant, dancers, ingredients, finery, fillImage,
            tableColours, rightAudio, appear, microwaveAudio, plateCome, eat, rub, tap, moveSound, slowMove, happyEating,
            dogEntry, belch, table)
    OPERATIONS(SceneManagerDoggyCookie, clickOnDogButton, clickOnToppingsButton)
    Ref<Object> dough, roller, dog, oven, tray;
    Ref<SharedCake> giant;                  ///< the last cookie
    Ref<Object> dancers;                    ///< the second batch of all decorated cookies
    std::vector<Ref<Object>> ingredients;   ///< and the mat, which make room at the end
    std::vector<Ref<Object>> finery;        ///< for the puppy, with every second cookie
    Ref<Object> shapeBox, toppingsMenuBar;  ///< the panels: cutters, toppings
    Ref<Object> dogIcon, toppingsButton;    ///< call the puppy, send it away
    Ref<Object> tapHand;
    std::vector<Ref<Object>> cookieCutter;  ///< templates, one for each shape
    std::vector<Ref<Object>> toppings;
    Ref<Object> plate;
    Ref<Sprite> table;
    std::vector<Colour> tableColours;  ///< in the evening and at the party
    Ref<Object> face, asleep;          ///< of a cookie, baked and raw
    Ref<Sprite> fillImage;
    AudioClip rightAudio, appear, microwaveAudio, plateCome, eat, rub, tap, moveSound, slowMove, happyEating, dogEntry, belch;
    std::vector<Ref<Object>> storeRawCookie;  ///< the six cookies, in the order in which they were cut
    std::vector<Ref<Object>> flying;          ///< those that are still in the air
    bool isRollerActive = false;
    bool isReady = false;     ///< the tray is in the oven, whose door may be closed
    bool isBaking = false;    ///< and it puffs when it is touched
    bool isComplete = false;  ///< the cookies are baked, and it may be opened
    int positionIndex = 0;    ///< cookies cut
    int count = 0;            ///< cookies on the tray
    int eatenCount = 0;       ///< cookies eaten

    void started() override;
    void fillProgressBar();
    void doughWakes();
    /// The dough is flat: now it is cut.
    void showShapeBox();
    /// There, or beside the other cookies if there is none left.
    void cut(Ref<Object> shape, Vec2 place);
    void matchComplete(Ref<Object> cookie, Ref<TrayPlace> place);
    void tapOven();
    void tapBakedCookie();
    void cookieCaught(Ref<Object> cookie);
    void clickOnDogButton();
    void clickOnToppingsButton();
    /// The puppy stays for the last cookie.
    void buttonDeactivate();
    void cookieEaten();
    /// Another one like it comes to the party.
    void bakeAgain(Ref<Object> cookie);

protected:
    HelpingHand::Move nextMove() override;

private:
    void dressUp(Ref<Object> piece);
    Routine dogComingScene();
    Vec2 roomNear(Vec2 place) const;
    Routine secondPhase();
    Routine secondScene();
    Routine ovenClose();
    void puff();
    Routine ovenOpen();
    Routine createPlate();
    void callDog();
    void startDecorating();
    Routine feast();
    Routine burp();
    Routine cookiesDance();
    std::vector<Ref<Object>> plates;
    void pointAt(Ref<Object> thing);
    BareSpot rolled;
    Ref<Object> room;  ///< where the hand cuts the next cookie
    int steps = 0;
};

}  // namespace doggy_cookies
