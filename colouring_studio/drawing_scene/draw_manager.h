#pragma once
#include <array>
#include <map>

#include "core/paint/paint_box.h"
#include "engine/interface/tappable.h"

namespace colouring_studio {

enum class BrushType { eraser, crayon, pencil, waterColour, pattern, glitter };

/// Paper under the studio's brushes: a part of somebody, or the board behind them. Paint stays where the paper has something.
class Paper : public PaintSurface {
public:
    COMPONENT(Paper, PaintSurface, pixelsPerBrush)
    float pixelsPerBrush = 1;  ///< larger on paper that is shown smaller
    BrushType brush = BrushType::crayon;
    bool isRainbow = false;

    /// The next line goes on from there, from 0 to 1.
    void beginRainbow(float hue);
    /// Whether there is something to paint on.
    bool isOnPaper(Vec2 place) const;
    void created() override;

protected:
    bool paints(const Finger& finger) override;
    bool canBegin(Vec2 place) const override;
    Pixel paintedOver(Pixel there, int x, int y) const override;

private:
    bool isInside(int x, int y) const { return x >= 0 && y >= 0 && x < seenTexture.width() && y < seenTexture.height(); }
    bool isPaper(int x, int y) const;
    static constexpr float rainbowLength = 700;  ///< pixels of a line that goes through all colours
    void followRainbow(Vec2 to);
    float firstHue = 0;
    struct Rainbow {
        float hue = 0;
        std::optional<Vec2> before;  ///< where the finger was last, in pixels
        Vec2 way;                    ///< and where it was going
    };
    std::map<int, Rainbow> rainbows;  ///< of each finger
    Rainbow* rainbow = nullptr;       ///< of the one that paints now
};

/// A brush that can be taken, also by a finger that goes on to the paper with it in one go. The chosen one comes out of its row.
class BrushToggle : public Tappable {
public:
    COMPONENT(BrushToggle, Tappable, brush)
    BrushType brush = BrushType::crayon;
    void dragged() override;

protected:
    void tapped() override;
};

/// The brush in the child's hand, and its paint. It works on one paper at a time.
class DrawManager : public Manager {
public:
    MANAGER(DrawManager, Manager, box, rainbow, brushes, brushSound, eraserSound)
    Ref<PaintBox> box;
    Ref<Object> rainbow;  ///< a pan that lies before the colours
    std::vector<Ref<BrushToggle>> brushes;
    AudioClip brushSound, eraserSound;
    BrushType brush = BrushType::crayon;

    Event<Vec2> onDrawing, onErasing;  ///< a finger paints, and has moved to this place
    Event<> onDrawingEnded;            ///< or has erased

    void workOn(Ref<Paper> paper);
    void selectBrush(BrushType type);
    Ref<Object> buttonOf(BrushType type) const;
    void selectRainbow();
    /// How every drawing begins.
    void takeCrayon();

    void started() override;

private:
    void takePaint(int id);
    void apply() const;
    void comeOut() const;
    Ref<Paper> paper;
    std::array<int, 3> paints{};  ///< that were taken last, by `PaintBox::Section`
    bool isRainbow = true;
};

}  // namespace colouring_studio
