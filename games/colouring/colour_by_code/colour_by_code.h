#pragma once
#include <optional>

#include "core/game_frame/level_game_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"

namespace colour_by_code {

/// The page. Each of its regions has one exact colour, which tells the paint that belongs there.
class CodedPage : public Tappable {
public:
    COMPONENT(CodedPage, Tappable, allColour, colourOffset)
    /// All pixels of one colour.
    struct Region {
        Pixel code;
        int colour;  ///< its place in the palette
        Vec2 spot;   ///< the middle of its widest line, in pixels
        int width = 0;
        int low = 0, high = 0;  ///< its lowest and its highest row
        bool isFilled = false;
    };
    std::vector<Colour> allColour;  ///< the palette
    int colourOffset = 10;          ///< so many regions can share a colour, each a step less red
    uint8_t alphaCode = 5;          ///< of what is not yet filled
    Pixel paper{255, 255, 255, 255};
    std::vector<Region> regions;
    int colourFillCounter = 0;
    Texture seenTexture;

    void startColourReadWork();
    /// None at an outline, a detail or the paper.
    Region* regionAt(Vec2 place);
    /// Of the page as it was drawn.
    Pixel codeAt(Vec2 place) const { return at(codes, place); }
    /// At once, or from the finger on until all of it is covered.
    void fillColour(Region& region, std::optional<Vec2> from = {});
    Vec2 placeOf(const Region& region) const;
    /// What has got its colour comes alive on the page: it swings where it hangs on the rest.
    void wake(const Region& region);
    /// All lies still again, as it was drawn.
    void settle();
    size_t awake() const { return pieces.size(); }
    /// In the end the white paper gets its colour, too.
    void fillPaper(const Colour& colour);
    /// The figure in the middle, without paper and without what stands around it.
    Picture cutOut() const;

    void frame() override;

protected:
    void tapped() override;

private:
    /// Colour on its way over a region.
    struct Flood {
        Region region;
        Pixel before;  ///< what it covers
        Vec2 from;
        float reach = 0;
    };
    /// A region that moves.
    struct Piece {
        enum class Way { swings, floats, beats, stays };
        Ref<Object> object;
        Pixel code;
        Way way;
        Vec2 joint;                   ///< about which it swings
        std::optional<Pixel> within;  ///< it lies in that region, and goes along
        float far = 0;                ///< degrees that it swings
        float since = 0;              ///< seconds
        float turn() const;
    };
    Piece cutPiece(const Region& region);
    Pixel at(const Texture& texture, Vec2 place) const;
    int colourOf(Pixel pixel) const;
    Pixel lit(const Region& region, int x, int y) const;
    void cover(const Flood& flood);
    std::optional<Flood> flood;
    std::vector<Piece> pieces;
    std::vector<bool> isTaken;  ///< pixels that move with a piece
    Texture codes;              ///< the page as it was drawn
};

/// One of the leaves that hide the page. A tap sends it away.
class HidingLeaf : public Component {
public:
    COMPONENT(HidingLeaf, Component, cover, sound)
    Vec2 cover;  ///< where it lies on the page
    AudioClip sound;
    bool isAway = false;

    void created() override { defaultPos = position(); }
    void close(float seconds);
    void pressed() override;

private:
    Vec2 defaultPos;
};

/// A friend beside the page who gets a share of the paint.
class Splashed : public Component {
public:
    COMPONENT(Splashed, Component, looks, laugh)
    std::vector<FigureName> looks;  ///< for each paint
    AudioClip laugh;
    void hit(int paint);
};

/// The child finds the paint for each region.
class SceneManagerColourFill : public LevelGameManager {
public:
    MANAGER(SceneManagerColourFill, LevelGameManager, allColourButton, allColouringSprites, imagePart1, imagePart2, sheet, page,
            noNoMonkey, leaves, hangingMonkeyAnimator, monkeyStates, audioClips, colourTick, codedPage, spot, pots, painted,
            homes, standing, swimming, pond, bubble, surprises, friends, seats, pastimes, papers, shadow, endParticle, blob)
    OPERATIONS(SceneManagerColourFill, selectColour)
    enum Sound { filled, tappedPage, flies, leavesCover, shakesHead, walks, shown, allFilled, buttonsSlide };
    std::vector<Ref<Sprite>> allColourButton;  ///< each in a holder that flies to the page
    std::vector<Picture> allColouringSprites;
    Ref<Sprite> imagePart1;  ///< lines and what is filled
    Ref<Sprite> imagePart2;  ///< a breath of all colours below it
    Ref<Sprite> sheet;       ///< the paper behind them
    Ref<Animator> page;
    Ref<Object> noNoMonkey;
    std::vector<Ref<HidingLeaf>> leaves;
    Ref<Animator> hangingMonkeyAnimator;
    std::vector<std::string> monkeyStates;
    std::vector<AudioClip> audioClips;
    Ref<Object> colourTick;
    Ref<CodedPage> codedPage;
    Ref<Object> spot;                ///< where the hand points on the page
    Ref<Object> pots;                ///< all paints
    Ref<Object> painted;             ///< a template: what leaves its page when it is finished
    std::vector<Ref<Object>> homes;  ///< where that stays, beside the pages that follow
    std::vector<int> standing;       ///< pictures of things that stand on the ground; the others fly
    int swimming = -1;               ///< the picture of what leaps out of a pond
    Ref<Object> pond, shadow, endParticle;
    Ref<Object> bubble;                  ///< in which it waits for the pond
    std::vector<Ref<Object>> surprises;  ///< for each picture: what comes when the region below it has its colour
    std::vector<Ref<Object>> friends;    ///< each uses one of the pictures in the end
    Ref<Object> blob;                    ///< a template: paint that splashes off the page
    std::vector<Vec2> seats;             ///< on each picture, from its middle
    std::vector<std::string> pastimes;   ///< how each is used
    std::vector<Colour> papers;          ///< behind each picture, when it is finished
    bool canTapOnLeaf = false, canTapOnImage = false;
    int selected = -1;  ///< the chosen paint

    void started() override;
    void selectColour(int i);
    void leafLeft();
    void tapped(Vec2 place);

protected:
    int& savedLevel() override;
    int& levelsPlayed() override;
    void beginLevel() override;

private:
    Routine startGame(bool playLeafAppearSound, float delayTime);
    Routine paint(Vec2 place, int region);
    void splash(Vec2 from, int paint);
    Routine refuse();
    Routine onAllFillComplete();
    void settle(Ref<Object> one);
    bool stands(int level) const { return std::ranges::find(standing, level) != standing.end(); }
    void surprise(Pixel code);
    void hideSurprises();
    /// In the end all that was painted comes to the jungle. Whatever the child touches, a friend uses.
    Routine showAll();
    Routine meet(size_t i);
    void cheer();
    HelpingHand::Move nextMove() override;
    Pixel recentlyTappedColour;
    int wanted = -1;  ///< the paint that the hand shows after wrong taps
    /// Has left its page.
    struct Alive {
        Ref<Object> object;
        int level;
        float foot;  ///< so far below its middle
    };
    std::vector<Alive> alive;
};

}  // namespace colour_by_code
