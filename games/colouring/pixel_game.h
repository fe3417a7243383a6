#pragma once
#include <map>

#include "core/game_frame/level_game_manager.h"
#include "engine/collider.h"
#include "engine/event.h"
#include "engine/sprite.h"

/// A picture of square blocks: a letter for each, the uppermost row first, and a dot where there is none.
class PixelPicture : public Component {
public:
    COMPONENT(PixelPicture, Component, rows, alive, voice)
    std::vector<std::string> rows;
    std::string alive = "hop";  ///< how it moves when it is finished
    AudioClip voice;
};

/// What the games have in common in which blocks get their colours back: the grid, the paints, and the finger that slides over
/// the blocks.
class PixelGame : public LevelGameManager {
public:
    COMPONENT(PixelGame, LevelGameManager, pictures, letters, colourList, paintButtons, tick, hintPictures, hintBulb, blocks,
              hints, block, hint, blockSize)
    OPERATIONS(PixelGame, selectColour, toggleHints)
    std::vector<Ref<PixelPicture>> pictures;  ///< all of one size
    Ref<PixelPicture> image;                  ///< being played
    std::string letters;                      ///< of the colours, in their order
    std::vector<Colour> colourList;
    Ref<Object> paintButtons;  ///< each child holds a button as its first child
    Ref<Object> tick;
    Colour selectedColour;
    std::vector<Picture> hintPictures;  ///< off, on
    Ref<Sprite> hintBulb;
    bool areHintsShown = false;
    Ref<Object> blocks, hints;  ///< block i of each is pixel i
    Ref<Object> block, hint;    ///< templates
    float blockSize = 0.8f;
    std::vector<Colour> wanted;  ///< rows from the bottom, each from left to right; white where there is no block
    int blockCount = 0;
    int rightCount = 0;     ///< with those that are not there
    bool isResting = true;  ///< nothing can be painted

    /// A finger has come to a block.
    virtual void touchBlock(int pixelIndex);
    virtual void selectColour(int buttonId);
    virtual void toggleHints();

    void frame() override;
    std::string mistakeInScene() const override;

    bool isThere(int index) const { return !(wanted[static_cast<size_t>(index)] == Colour()); }
    Ref<Sprite> blockAt(int index) const { return blocks->child(static_cast<size_t>(index))->get<Sprite>(); }

protected:
    void preparePaints();
    /// Reads the picture's colours and lays out its blocks, all white.
    virtual void layOut();
    virtual void complete() = 0;
    virtual void painted(int index, bool isRight);
    /// A block that still lacks its colour, and the last one of the same colour beside it; or the paint for it.
    HelpingHand::Move nextMove() override;
    std::vector<Colour> coloursOf(const PixelPicture& picture) const;
    int columns() const { return static_cast<int>(image->rows[0].size()); }

private:
    int indexAt(Vec2 place) const;
    struct Stroke {
        Vec2 place;
        int block;
    };
    std::map<int, Stroke> strokes;  ///< by finger
};

/// A block that the child paints.
class PixelBlock : public Component {
public:
    COMPONENT(PixelBlock, Component)
    /// A finger presses on it or slides onto it.
    void touched();
    void pressed() override { touched(); }
};

/// A paint is taken as soon as it is touched, so that the finger can slide on to the blocks.
class PixelPaint : public Component {
public:
    COMPONENT(PixelPaint, Component)
    void pressed() override;
};
