#pragma once
#include "core/drag/drag.h"
#include "core/drag/rolling_pin.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/bare_spot.h"
#include "core/toppings/topping.h"
#include "engine/sprite.h"

namespace doggy_cookies {

/// The dough grows under it.
class DoughPin : public RollingPin {
public:
    COMPONENT(DoughPin, RollingPin)
    void pressed() override;

protected:
    void rolled(int strokes) override;
    void rest() override;

private:
    void finish();
};

/// Shows where the next cookie is cut, and with which cutter.
class CookieMark : public Drop {
public:
    COMPONENT(CookieMark, Drop, id, hole)
    int id = 0;
    Picture hole;  ///< what the cutter leaves in the dough
    void becomeHole();
};

class CookieCutter : public Drag {
public:
    COMPONENT(CookieCutter, Drag, id)
    int id = 0;
    void pressed() override;
    void released() override;
};

/// A free place on the baking tray.
class TrayPlace : public Drop {
public:
    COMPONENT(TrayPlace, Drop)
};

/// A cookie on its way to the tray.
class RawCookie : public Drag {
public:
    COMPONENT(RawCookie, Drag, baked)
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

protected:
    void arrivedHome() override;
};

/// Once one stays on a cookie, the puppy can be called.
class CookieTopping : public Topping {
public:
    COMPONENT(CookieTopping, Topping)
    void letGo() override;
};

class DoggyCookiesGame : public MiniGameManager {
public:
    MANAGER(DoggyCookiesGame, MiniGameManager, dough, roller, dog, oven, tray, cutterPanel, cookiePanel, toppingPanel, dogButton,
            toppingButton, cutters, marks, rawCookies, toppings, plate, crumbs, barFill, rightSound, appearSound, ovenSound,
            plateSound, eatSound, rubSound, tapSound, slideSound, whooshSound, giggleSound, dogSound)
    OPERATIONS(DoggyCookiesGame, tapOven, tapTray, callPuppy, sendPuppyAway)
    Ref<Object> dough, roller, dog, oven, tray;
    Ref<Object> cutterPanel, cookiePanel, toppingPanel;   ///< the panels: cutters, raw cookies, toppings
    Ref<Object> dogButton, toppingButton;                 ///< call the puppy, send it away
    std::vector<Ref<Object>> cutters, marks, rawCookies;  ///< by shape
    std::vector<Ref<Object>> toppings;
    Ref<Object> plate, crumbs;
    Ref<Sprite> barFill;
    AudioClip rightSound, appearSound, ovenSound, plateSound, eatSound, rubSound, tapSound, slideSound, whooshSound, giggleSound,
        dogSound;
    std::vector<Ref<Object>> cookies;  ///< the six cookies, in the order in which they were cut
    bool canRoll = false;
    bool isFilled = false;  ///< the tray is in the oven, whose door may be closed
    bool isBaked = false;   ///< the cookies are baked, and it may be opened
    int cutCount = 0;       ///< cookies cut
    int trayCount = 0;      ///< cookies on the tray
    int eatenCount = 0;     ///< cookies eaten

    void started() override;
    void fillProgressBar();
    /// The dough is flat: now it is cut.
    void beginCutting();
    void cut(Ref<CookieMark> mark);
    void putOnTray(Ref<Object> cookie, Ref<TrayPlace> place);
    void tapOven();
    void tapTray();
    void callPuppy();
    void sendPuppyAway();
    /// The puppy stays for the last cookie.
    void cookieTaken();
    void cookieEaten();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine opening();
    void showMark();
    Routine bringTray();
    Routine bringOven();
    Routine bake();
    Routine takeOut();
    Routine serve();
    void startDecorating();
    /// Else the puppy is there, and cookies can be taken to it.
    void letDecorate(bool isDecorating);
    Routine feast();
    /// The hand shows at once what comes next.
    void showHow();
    /// From above the view into its place, and back.
    Tween slideIn(Ref<Object> panel);
    Tween slideOut(Ref<Object> panel);
    void pointAt(Ref<Object> thing);
    BareSpot acrossDough;  ///< where the hand leads that shows how to roll
    Vec2 dogHome;
    int steps = 0;
};

}  // namespace doggy_cookies
