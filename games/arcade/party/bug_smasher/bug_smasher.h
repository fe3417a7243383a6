#pragma once
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "games/arcade/party/party_manager.h"

namespace bug_smasher {

/// A bug that crawls across one half.
class Bug : public Component {
public:
    COMPONENT(Bug, Component, deadBug)
    int side = 0;
    Ref<Object> deadBug;

    /// Heads for that place and is gone when it gets there.
    void crawlTo(Vec2 target);
    void squash();
};

/// A side's sandal. It comes down wherever it is called, on bugs of its side alone, and goes back to its place, which is that of
/// the object above it.
class Sandal : public Component {
public:
    COMPONENT(Sandal, Component, side, slapSound)
    int side = 0;
    AudioClip slapSound;

    void created() override;
    void hit(Vec2 place);
    void contactBegan(Collider& other) override;

private:
    void goBack();
};

/// One half of the meadow. A touch calls its sandal.
class MeadowHalf : public Component {
public:
    COMPONENT(MeadowHalf, Component, sandal)
    Ref<Sandal> sandal;

    void pressed() override;
};

/// A spot that the computer keeps an eye on: its sandal comes down on bugs that crawl there.
class WatchedSpot : public Component {
public:
    COMPONENT(WatchedSpot, Component, sandal)
    Ref<Sandal> sandal;

    void contactBegan(Collider& other) override;
};

/// Bugs crawl over two picnic blankets. The first side to chase away enough of its own wins.
class BugSmasherParty : public PartyManager {
public:
    MANAGER(BugSmasherParty, PartyManager, slipperPictures, chosenSlippers, sandals, formerButtons, laterButtons, bugs, areas,
            picnic, watchedSpots, smashSounds)
    std::vector<Picture> slipperPictures;  ///< the left side's slippers, then the same ones for the right side

    // ---- One a side
    std::vector<Ref<Sprite>> chosenSlippers;  ///< on the panel
    std::vector<Ref<Sprite>> sandals;
    std::vector<Ref<Button>> formerButtons, laterButtons;
    std::vector<Ref<Collider>> areas;
    std::vector<Ref<Object>> picnic;  ///< dishes that come as the bugs go
    int slippers[2] = {0, 0};

    std::vector<Ref<Object>> bugs;
    std::vector<Ref<Object>> watchedSpots;
    bool isComputerResting = false;  ///< the computer rests for a moment after each hit
    Ref<Object> allBugs;
    std::vector<AudioClip> smashSounds;

    void started() override;
    void lay(int side);

protected:
    int goal() const override { return 25; }
    void playersChosen() override;
    void getReady() override;
    void beginPlay() override;
    void endPlay() override;
    std::vector<Ref<Object>> toTouch(int side) const override;

private:
    int slipperKinds() const { return static_cast<int>(slipperPictures.size()) / 2; }
    void chooseSlipper(int side, int number);
    void sendBugs();
    void sendBug(int side);
    int orderCounter = 1;
};

}  // namespace bug_smasher
