#pragma once
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "games/arcade/party/party_manager.h"

namespace bug_smasher {

/// A bug that crawls across one half.
class BugSmasherInsect : public Component {
public:
    COMPONENT(BugSmasherInsect, Component, bugId, deadBug)
    int bugId = 0;  ///< the side
    Ref<Object> deadBug;

    /// Heads for that place and is gone when it gets there.
    void crawlTo(Vec2 target);
    void squash();
};

/// A side's sandal. It comes down wherever it is called and goes back to its place.
class BugSmasherSandal : public Component {
public:
    COMPONENT(BugSmasherSandal, Component, slap)
    AudioClip slap;
    Vec2 firstSandalPlace;

    void created() override;
    void started() override { firstSandalPlace = position(); }
    void hit(Vec2 place);
    void contactBegan(Collider& other) override;

private:
    void resetPlayerPos();
};

/// One half of the meadow. A touch calls its sandal.
class MeadowHalf : public Component {
public:
    COMPONENT(MeadowHalf, Component, sandal)
    Ref<BugSmasherSandal> sandal;

    void pressed() override;
};

/// A spot that the computer keeps an eye on: its sandal comes down on bugs that crawl there.
class AiSensorBugSmasher : public Component {
public:
    COMPONENT(AiSensorBugSmasher, Component, aiSandal)
    Ref<BugSmasherSandal> aiSandal;

    void contactBegan(Collider& other) override;
};

/// Bugs crawl over two picnic blankets. The first side to chase away enough of its own wins.
class BugSmasherParty : public PartyManager {
public:
    MANAGER(BugSmasherParty, PartyManager, slipperPictures, slipperImage, sandals, leftArrow, rightArrow, bugs, playerArea,
            picnic, winningScore, aiHitPlaces, bugSmash)
    std::vector<Picture> slipperPictures;  ///< the left side's slippers, then the same ones for the right side

    // ---- One a side
    std::vector<Ref<Sprite>> slipperImage;  ///< on the panel
    std::vector<Ref<Sprite>> sandals;
    std::vector<Ref<Button>> leftArrow, rightArrow;
    std::vector<Ref<Collider>> playerArea;
    std::vector<Ref<Object>> picnic;  ///< dishes that come as the bugs go
    int slipperIndex[2] = {0, 0};

    std::vector<Ref<Object>> bugs;
    int winningScore = 25;
    std::vector<Ref<Object>> aiHitPlaces;
    bool isTapOn = false;
    bool isBugHitByAi = false;  ///< the computer rests for a moment after each hit
    Ref<Object> referenceHolder;
    std::vector<AudioClip> bugSmash;

    void started() override;
    void shoeSelectionLeftClick(int sideIndex);
    void shoeSelectionRightClick(int sideIndex);
    void lay(int side);

protected:
    int goal() const override { return winningScore; }
    void playersChosen() override;
    void getReady() override;
    void beginPlay() override;
    void endPlay() override;
    std::vector<Ref<Object>> toTouch() const override;

private:
    int slippers() const { return static_cast<int>(slipperPictures.size()) / 2; }
    void chooseSlipper(int side, int index);
    void spawnBugs();
    void spawnBug(int side);
    int orderCounter = 1;
};

}  // namespace bug_smasher
