#pragma once
#include "core/drag/drag.h"
#include "engine/body.h"
#include "engine/interface/scroll_view.h"
#include "rewards/tickets/tickets.h"

namespace toy_store {

class Playmate;

/// A toy that can be carried and thrown about. What leaves the picture goes back to the list.
class Toy : public Component {
public:
    COMPONENT(Toy, Component, id, dragSound)
    int id = -1;  ///< its place among all toys; the ball of the house has none
    AudioClip dragSound;
    Ref<Playmate> playmate;  ///< who holds it
    bool isGiven = false;    ///< the child let it go, and nobody has caught it yet
    bool isInRing = false;   ///< it circles with all the others
    bool isGuest = false;    ///< a ball that comes for the great trick only, and bursts at a touch

    bool isHeld() const { return canDrag; }
    bool isFree() const { return !canDrag && !playmate && !isInRing; }
    /// It does not fall and stays as it is, for whoever carries it.
    void hover();
    /// It flies from where it is, and lands there after so many seconds.
    void flyTo(Vec2 place, float time);
    void burst();
    /// Out of the child's hand, and no finger takes it back.
    void withdraw();
    void frame() override;
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    Vec2 offsetToMouse;
    Vec2 poses[2];  ///< where the finger was, some hundredths of a second apart
    float delayTime = 0;
    bool canDrag = false;
};

/// The machine has the presents in its belly. It only gives them out when it has to laugh.
class ToyShop : public SceneManagerToyStoreGame {
public:
    MANAGER(ToyShop, SceneManagerToyStoreGame, places, spit)
    std::vector<Ref<Object>> places;  ///< where the presents land
    AudioClip spit;
    bool isTicklish = false;
    int tickles = 0;

    void started() override;
    void frame() override;

protected:
    Routine feedMachine() override;
    Routine unpack(Ref<Object> box) override;

private:
    Routine spitOut(Ref<Object> present, Vec2 place);
    bool wasOffered = false;
};

/// Its belly.
class Ticklish : public Component {
public:
    COMPONENT(Ticklish, Component)
    void pressed() override;
};

/// Catches the toys that come near, dances with them on its head, and throws them to the other playmate. What the child gives
/// it counts more than what it plays with.
class Playmate : public Component {
public:
    COMPONENT(Playmate, Component, other, bounce)
    Ref<Playmate> other;
    float bounce = 0;  ///< so high it heads them again and again

    void created() override;
    void frame() override;
    Vec2 crown() const;  ///< where it balances them

private:
    void take(Ref<Toy> toy);
    Routine dance();
    void passOn();
    Ref<Toy> held;
    RoutineHandle playing;
};

/// The machine has come along to play. It swallows any toy that the child gives it, and gives it back when its belly is tickled,
/// with balls that nobody has given it.
class Glutton : public Component {
public:
    COMPONENT(Glutton, Component, throat, belly)
    Ref<Object> throat;
    Ref<Sprite> belly;  ///< shows what is in there
    bool isEating = false;

    void frame() override;
    void pressed() override;
    Routine eat(Ref<Toy> toy);
    Routine swallow(Ref<Toy> toy);
    /// Until the child tickles it, or until it has to laugh all the same.
    Routine feelTickle();
    void showInBelly(const Picture& meal);

private:
    void laugh();
    void kickAway();
    int tickles = 0;
    bool wasOffered = false;
};

/// The newest toy drives through the sky wherever the child leads it. It lays its own rails, and all friends drive along: a first
/// round as soon as it is there, and a longer one when the show is over.
class SkyRailway : public Component {
public:
    COMPONENT(SkyRailway, Component, friends, stops, rail)
    std::vector<Ref<Object>> friends;  ///< in the order in which they follow
    std::vector<Ref<Object>> stops;    ///< stars to collect
    Ref<Object> rail;

    /// To so many of the stars.
    Routine drive(Ref<Toy> newest, size_t stars);
    void lateFrame() override;

private:
    void layRails();
    void collect(Ref<Object> star);
    void askForNext();
    Ref<Toy> engine;
    Ref<Object> line;  ///< all rails of this ride
    Vec2 railhead;
};

/// A toy in the list. Tapped, it falls into the tray.
class ListedToy : public Tappable {
public:
    COMPONENT(ListedToy, Tappable, image)
    Ref<Sprite> image;
    int id = 0;

protected:
    void tapped() override;
};

/// The tray with the child's toys. Each is either there or in the list above. What the child throws to the others lights the
/// stars of their show; after it the toys go home onto a shelf.
class ToyTray : public Component {
public:
    COMPONENT(ToyTray, Component, toyPrefab, toyButton, scrollContent, scrollView, showButton, sides, bouncy, limp, partyBalls,
              limelight, lamps, glutton, railway, stage, curtain, nursery, places)
    OPERATIONS(ToyTray, itemScrollViewUpDown)
    Ref<Object> toyPrefab, toyButton;
    Ref<Object> scrollContent, scrollView;
    Ref<Object> showButton;             ///< brings the list back
    Ref<Object> sides;                  ///< keep in what falls from the sky
    std::vector<Picture> bouncy, limp;  ///< balls, and toys that flop down
    std::vector<Picture> partyBalls;    ///< come to the great trick
    Ref<Object> limelight;              ///< behind it
    std::vector<Ref<Object>> lamps;     ///< one more is lit each time that somebody catches what the child throws, until it comes
    Ref<Glutton> glutton;
    Ref<SkyRailway> railway;  ///< on which the newest toy drives when the trick is over
    Ref<Object> stage, curtain;
    Ref<Object> nursery;              ///< where the toys live
    std::vector<Ref<Object>> places;  ///< on its shelf

    void started() override;
    void frame() override;
    void itemScrollViewUpDown();
    void putAway(int id);
    /// It falls from there, and stays in the tray on later visits.
    Ref<Toy> takeOut(int id, Vec2 from);
    /// From now on toys can be thrown out, if all have come down.
    void openSides();
    /// Somebody has caught what the child has thrown: a star more, and another place; with the last one the show begins.
    void cheer();
    /// A fountain of balls, which burst at a touch and are gone when they come down.
    void spray(Vec2 from);
    bool isJuggling = false;
    bool isAtHome = false;

private:
    Routine fillTray(std::vector<int> ids);
    Ref<Toy> makeToy(int id, Vec2 from);
    Ref<Toy> makeGuest(Vec2 from);
    void welcome(int id, Vec2 from);
    Routine firstRide(Ref<Toy> newest);
    Routine juggle();
    Routine goHome(Ref<Toy> star);
    void furnish();
    Routine putOnShelf(Ref<Toy> toy);
    Ref<Object> freePlace() const;
    void stand(Ref<ListedToy> toy, Ref<Object> place);
    void slideList(bool isUp);
    bool isListShown = true, haveLanded = false;
    size_t gifts = 0;
    size_t guestCount = 0;
    Vec2 listHome;
};

}  // namespace toy_store
