#pragma once
#include "core/game_frame/level_game_manager.h"
#include "engine/animator.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"
#include "engine/until_closed.h"

namespace colour_by_code {

/// The page. Each of its regions has one exact colour, which tells the paint that belongs there.
class CodedPage : public Tappable {
public:
    COMPONENT(CodedPage, Tappable, palette, colourOffset)
    /// All pixels of one colour.
    struct Region {
        Pixel code;
        int colour;  ///< its place in the palette
        Vec2 spot;   ///< the middle of its widest line, in pixels
        int width = 0;
        bool isFilled = false;
    };
    std::vector<Colour> palette;  ///< in the order of the pots
    int colourOffset = 10;        ///< so many regions can share a colour, each a step less red
    uint8_t alphaCode = 5;        ///< of what is not yet filled
    std::vector<Region> regions;
    int filledCount = 0;
    Texture seenTexture;

    void readRegions();
    /// None at an outline, a detail or the paper.
    Region* regionAt(Vec2 place);
    void fill(Region& region);
    Vec2 placeOf(const Region& region) const;
    /// The figure in the middle, without paper and without what stands around it.
    Picture cutOut() const;

    void released() override;

protected:
    void tapped() override;

private:
    int colourOf(Pixel pixel) const;
};

/// One of the leaves that hide the page. A tap sends it away.
class HidingLeaf : public Component {
public:
    COMPONENT(HidingLeaf, Component, cover, sound)
    Vec2 cover;  ///< where it lies on the page, as seen from its middle
    AudioClip sound;
    bool isAway = false;

    void created() override { startPlace = position(); }
    void close(float seconds);
    void pressed() override;

private:
    Vec2 startPlace;
};

/// The child finds the paint for each region.
class ColourByCodeGame : public LevelGameManager {
public:
    MANAGER(ColourByCodeGame, LevelGameManager, pots, pictures, square, faint, page, dara, leaves, monkey, cheers, soaking, tap,
            flight, rustle, no, steps, appearing, complete, slidingIn, tick, codedPage, spot, painted, homes, confetti)
    OPERATIONS(ColourByCodeGame, selectColour)
    static inline UntilClosed<int> played;  ///< levels since the last reward
    std::vector<Ref<Sprite>> pots;          ///< each in a holder that flies to the page
    std::vector<Picture> pictures;
    Ref<Sprite> square;  ///< lines and what is filled
    Ref<Sprite> faint;   ///< a breath of all colours below it
    Ref<Animator> page;
    Ref<Object> dara;
    std::vector<Ref<HidingLeaf>> leaves;
    Ref<Animator> monkey;
    std::vector<std::string> cheers;
    AudioClip soaking, tap, flight, rustle, no, steps, appearing, complete, slidingIn;
    Ref<Object> tick;
    Ref<CodedPage> codedPage;
    Ref<Object> spot;                ///< where the hand points on the page
    Ref<Object> painted;             ///< a template: what leaves its page when it is finished
    std::vector<Ref<Object>> homes;  ///< where that stays, beside the pages that follow
    Ref<Object> confetti;
    bool canMoveLeaves = false, canPaint = false;
    int selected = -1;  ///< the chosen paint

    void started() override;
    void selectColour(int i);
    void leafLeft();
    void tapped(Vec2 place);

protected:
    int& savedLevel() override;
    int& levelsPlayed() override { return played; }
    void beginLevel() override;

private:
    Routine openPage(float delay);
    Routine paint(Vec2 place, int region);
    Routine refuse();
    Routine finishPage();
    void settle(Ref<Object> one);
    float sizeBesidePage() const;
    void layOutAnew();
    void cheer();
    HelpingHand::Move nextMove() override;
    Pixel lastTapped;
    int wanted = -1;                 ///< the paint that the hand shows after wrong taps
    std::vector<Ref<Object>> alive;  ///< have left their pages
};

}  // namespace colour_by_code
