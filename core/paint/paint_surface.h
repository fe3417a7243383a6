#pragma once
#include <functional>
#include <optional>

#include "engine/audio.h"
#include "engine/event.h"
#include "engine/sprite.h"
#include "engine/texture.h"
#include "engine/touch.h"
#include "engine/until_closed.h"

/// A picture that fingers paint on or rub away, each finger a line of its own. It belongs beside a `Sprite` and a collider; while
/// the collider is off, nothing is painted. A game with a brush of its own derives from it and says what that leaves.
class PaintSurface : public Component {
public:
    enum class BrushKind {
        colourImage,   ///< the pen's colour
        stickerImage,  ///< `pattern`
        eraser,
        stencil,   ///< nothing, unless a game says what
        glowDraw,  ///< a neon line in the pen's colour
    };
    COMPONENT(PaintSurface, Component, brushKind, eraserSize, sheet, startsEmpty, keepsShape, keepsStrokes, brushSound,
              eraserSound)
    BrushKind brushKind = BrushKind::colourImage;
    int eraserSize = 8;        ///< the brush's radius in pixels, of which a unit has 100 unless the picture says otherwise
    Vec2 sheet;                ///< the size of an empty sheet, where there is no picture to paint on
    bool startsEmpty = false;  ///< only the picture's size counts
    /// Paint takes only where its picture has something, and the eraser brings that back: a car keeps its outline.
    bool keepsShape = false;
    bool keepsStrokes = false;          ///< of several such surfaces, a finger paints only the one that it has touched first
    bool ignoresTaps = false;           ///< a finger has to move, or it leaves nothing
    float thickness = 1;                ///< of what lies there, how much a stroke covers; thin paint grows deeper with each
    AudioClip brushSound, eraserSound;  ///< while a finger moves
    static inline UntilClosed<Colour> takenColour{Colour(0, 0, 0, 0)};  ///< the pen's, as the child has chosen it last
    Texture pattern;                                                    ///< repeated from the lower left corner

    Texture seenTexture;      ///< what is seen
    Texture original;         ///< as it was in the beginning; none of a sheet
    bool hasPainted = false;  ///< since the owner last cleared it
    int covered = 0;          ///< pixels that were empty before paint came
    int cleared = 0;          ///< pixels that were rubbed away
    Event<> onPress;          ///< a finger came down, here or anywhere beside the interface, or has come over from there
    Event<Vec2> onMove;       ///< a finger paints, and has moved to this place in the world
    Event<> onStrokeEnd;      ///< a finger that has painted here is gone

    /// Empty again, wherever something was.
    void resetBoard();
    /// As it was in the beginning.
    void restore();
    /// Whoever is down now has begun elsewhere, and does not paint here until it comes anew.
    void ignoreFingers();
    /// Where most is left to paint or to rub away, in the world: there a hand can lead. The middle, where it finds nothing left.
    Vec2 barestPlace() const;
    Vec2 barestPlace(const std::function<bool(int x, int y)>& isLeft) const;
    /// Goes on with pixels that were kept earlier.
    void setPixels(const Texture& kept);

    void created() override;
    void frame() override;
    void disabled() override;

protected:
    virtual Colour penColour() const;
    /// A finger that has nothing to paint with leaves nothing.
    virtual bool paints(const Finger&) { return true; }
    /// Where this finger paints, in the world.
    virtual Vec2 brushAt(const Finger& finger) const { return finger.position(); }
    /// Whether a finger that holds this can paint, too, when it comes over from the interface.
    virtual bool isBrush(Object& held) const;
    /// Whether a finger that has come down there paints, until it lifts.
    virtual bool canBegin(Vec2 place) const;
    /// What the brush makes of a pixel.
    virtual Pixel paintedOver(Pixel there, int x, int y) const;
    /// Of the texture.
    Vec2 inPixels(Vec2 place) const;

    Pixel pen;  ///< while it paints

private:
    /// A straight piece of a line, in pixels.
    struct Step {
        Vec2 from, to;
        float distance(Vec2 place) const;
    };
    struct Stroke {
        int finger = 0;
        uint64_t since = frameCount();
        bool isOurs = true;
        bool isAtTools = false;  ///< came down on the interface, and has not been here yet
        Vec2 heard;              ///< on the screen, when it was last told to have moved
        std::optional<Vec2> at;
        bool isHere = false, wasHere = false;  ///< at its last place, and at the one before
        Vec2 end;                              ///< of its line
        std::optional<Step> painted;           ///< the last piece of the line
        bool hasPainted = false;
    };

    Stroke& strokeOf(const Finger& finger);
    bool comesOver(const Finger& finger) const;
    void follow(Stroke& stroke, const Finger& finger);
    void passInterface(Stroke& stroke, const Finger& finger);
    void drawOn(Stroke& stroke, Vec2 bend, Vec2 to);
    void tellOfMove(Stroke& stroke, const Finger& finger);
    void paint(const Step& step, const std::optional<Step>& before);
    void glow(Pixel& pixel, float share) const;

    Rect box;
    std::vector<Stroke> strokes;
    AudioClip playing;
};

/// A tile for `pattern`: so many pixels wide, and without the clear rim that every picture has.
Texture tileOf(const Picture& picture, int side);
