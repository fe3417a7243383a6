#pragma once
#include "core/drag/drag.h"
#include "core/drag/rolling_pin.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/bare_spot.h"
#include "core/toppings/topping.h"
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

/// Shows where the next cookie is cut, and with which cutter.
class CookieMarkDrop : public Drop {
public:
    COMPONENT(CookieMarkDrop, Drop, id)
    int id = 0;
};

class CookieCutterDrag : public Drag {
public:
    COMPONENT(CookieCutterDrag, Drag, id)
    int id = 0;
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
    COMPONENT(ToppingsDrag, Topping)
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

class DoggyCookiesGame : public MiniGameManager {
public:
    MANAGER(DoggyCookiesGame, MiniGameManager, dough, roller, dog, oven, tray, shapeBox, rawCookieMenuBar, toppingsMenuBar,
            dogIcon, toppingsButton, tapHand, cookieCutter, cookieMark, rawCookie, toppings, plate, crumbs, fillImage, rightAudio,
            appear, microwaveAudio, plateCome, eat, rub, tap, moveSound, slowMove, happyEating, dogEntry)
    OPERATIONS(DoggyCookiesGame, clickOnDogButton, clickOnToppingsButton)
    Ref<Object> dough, roller, dog, oven, tray;
    Ref<Object> shapeBox, rawCookieMenuBar, toppingsMenuBar;  ///< the panels: cutters, raw cookies, toppings
    Ref<Object> dogIcon, toppingsButton;                      ///< call the puppy, send it away
    Ref<Object> tapHand;
    std::vector<Ref<Object>> cookieCutter, cookieMark, rawCookie;  ///< by shape
    std::vector<Ref<Object>> toppings;
    Ref<Object> plate, crumbs;
    Ref<Sprite> fillImage;
    AudioClip rightAudio, appear, microwaveAudio, plateCome, eat, rub, tap, moveSound, slowMove, happyEating, dogEntry;
    std::vector<Ref<Object>> storeRawCookie;  ///< the six cookies, in the order in which they were cut
    bool isRollerActive = false;
    bool isReady = false;     ///< the tray is in the oven, whose door may be closed
    bool isComplete = false;  ///< the cookies are baked, and it may be opened
    int positionIndex = 0;    ///< cookies cut
    int count = 0;            ///< cookies on the tray
    int eatenCount = 0;       ///< cookies eaten

    void started() override;
    void fillProgressBar();
    /// The dough is flat: now it is cut.
    void showShapeBox();
    void shapeMatch(Ref<CookieMarkDrop> mark);
    void matchComplete(Ref<Object> cookie, Ref<TrayPlace> place);
    void tapOven();
    void tapBakedCookie();
    void clickOnDogButton();
    void clickOnToppingsButton();
    /// The puppy stays for the last cookie.
    void buttonDeactivate();
    void cookieEaten();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine dogComingScene();
    void createCookieMark();
    Routine secondPhase();
    Routine secondScene();
    Routine ovenClose();
    Routine ovenOpen();
    Routine createPlate();
    void startDecorating();
    Routine feast();
    void pointAt(Ref<Object> thing);
    BareSpot rolled;
    Vec2 dogHome;
    int steps = 0;
};

}  // namespace doggy_cookies
