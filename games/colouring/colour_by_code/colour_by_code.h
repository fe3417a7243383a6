#pragma once
#include "core/game_frame/level_game_manager.h"
#include "engine/animator.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"

namespace colour_by_code {

/// The page. Each of its regions has one exact colour, which tells the paint that belongs there.
class ColorFill : public Tappable {
public:
    COMPONENT(ColorFill, Tappable, allColor, colorOffset)
    /// All pixels of one colour.
    struct Block {
        Pixel code;
        int colour;  ///< its place in the palette
        Vec2 spot;   ///< the middle of its widest line, in pixels
        int width = 0;
        bool isFilled = false;
    };
    std::vector<Colour> allColor;  ///< the palette
    int colorOffset = 10;          ///< so many regions can share a colour, each a step less red
    uint8_t alfaCode = 5;          ///< of what is not yet filled
    std::vector<Block> blocks;
    int colorFillCounter = 0;
    Texture m_Texture;

    void StartColorReadWork();
    /// None at an outline, a detail or the paper.
    Block* blockAt(Vec2 place);
    void FillColor(Block& block);
    Vec2 placeOf(const Block& block) const;
    /// The figure in the middle, without paper and without what stands around it.
    Picture cutOut() const;

protected:
    void tapped() override;

private:
    int colourOf(Pixel pixel) const;
};

/// One of the leaves that hide the page. A tap sends it away.
class LeafMove : public Component {
public:
    COMPONENT(LeafMove, Component, cover, sound)
    Vec2 cover;  ///< where it lies on the page
    AudioClip sound;
    bool isAway = false;

    void created() override { defaultPos = position(); }
    void close(float seconds);
    void pressed() override;

private:
    Vec2 defaultPos;
};

/// The child finds the paint for each region.
class SceneManagerColorFill : public LevelGameManager {
public:
    MANAGER(SceneManagerColorFill, LevelGameManager, allColorButton, allColoringSprites, imagePart1, imagePart2, page, nonoMonkey,
            leaves, hangingMonkeyAnimator, monkeyStates, audioClips, colorTick, colorFill, hintArrow, spot, pots, painted, homes,
            standing, endParticle)
    OPERATIONS(SceneManagerColorFill, SelectColor)
    enum Sound { filled, tappedPage, flies, leavesCover, shakesHead, walks, shown, allFilled, buttonsSlide };
    std::vector<Ref<Sprite>> allColorButton;  ///< each in a holder that flies to the page
    std::vector<Picture> allColoringSprites;
    Ref<Sprite> imagePart1;  ///< lines and what is filled
    Ref<Sprite> imagePart2;  ///< a breath of all colours below it
    Ref<Animator> page;
    Ref<Object> nonoMonkey;
    std::vector<Ref<LeafMove>> leaves;
    Ref<Animator> hangingMonkeyAnimator;
    std::vector<std::string> monkeyStates;
    std::vector<AudioClip> audioClips;
    Ref<Object> colorTick;
    Ref<ColorFill> colorFill;
    Ref<Object> hintArrow;
    Ref<Object> spot;                ///< where the hand points on the page
    Ref<Object> pots;                ///< all paints
    Ref<Object> painted;             ///< a template: what leaves its page when it is finished
    std::vector<Ref<Object>> homes;  ///< where that stays, beside the pages that follow
    std::vector<int> standing;       ///< pictures of things that stand on the ground; the others fly
    Ref<Object> endParticle;
    bool canTapOnLeaf = false, canTapOnImage = false;
    int selected = -1;  ///< the chosen paint

    void started() override;
    void SelectColor(int i);
    void leafLeft();
    void tapped(Vec2 place);

protected:
    int& savedLevel() override;
    int& levelsPlayed() override;
    void beginLevel() override;

private:
    Routine StartGame(bool playLeafAppearSound, float delayTime);
    Routine paint(Vec2 place, int block);
    Routine refuse();
    Routine OnAllFillComplete();
    void settle(Ref<Object> one);
    bool stands(int level) const { return std::ranges::find(standing, level) != standing.end(); }
    void showAll();
    void SetTutorial(int colour);
    void cheer();
    HelpingHand::Move nextMove() override;
    Pixel recentlyTappedColor;
    Call arrow;
    /// Has left its page.
    struct Alive {
        Ref<Object> object;
        int level;
    };
    std::vector<Alive> alive;
};

}  // namespace colour_by_code
