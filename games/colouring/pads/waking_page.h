#pragma once
#include <future>
#include <set>

#include "games/colouring/pads/colouring_page.h"
#include "games/colouring/pads/page_paint.h"
#include "games/colouring/pads/paper_cut.h"

/// The figures and things that are drawn on the open page. Paint stays on the one on which a finger has begun, and who has got
/// most of its colour takes the rest by itself and wakes up: it leaves the paper for a trick of its own, is heard, and stands out
/// from then on. Under a brush it lies down again.
class WakingPage : public Component {
public:
    COMPONENT(WakingPage, Component, canvas)
    Ref<PagePaint> canvas;
    float seen = ColouringPage::size.x;  ///< so much of its width lies between the tools

    /// A page that is no drawing of the app has nobody on it.
    void lay(const ColouringPage& page);
    int countAwake() const;
    /// Everybody is in its place at once, for a picture.
    void settle();
    bool isStill() const;

    void created() override;
    void frame() override;

private:
    struct Cutting {
        Texture coloured, rim;
        Rect around;       ///< where the rim lies
        float hidden = 0;  ///< so much of it lies behind others
    };
    struct Thing {
        Ref<Object> drawn;  ///< as the page has it, not shown
        std::vector<paper_cut::Piece> pieces;
        Rect area;                   ///< in pixels, as far as the paper is seen
        bool isSeen = false;         ///< more than a tip of it
        Ref<Object> puppet, shadow;  ///< while it is awake
        std::future<std::vector<Cutting>> coming;
        int waited = 0;
        bool isGlad = false;  ///< shows its trick as soon as it stands
        bool isFree = true;   ///< nobody stands before it
        Ref<Object> gap;      ///< where it was drawn, while it is away
        bool isAwake() const { return puppet || coming.valid(); }
    };
    bool areKnown();
    void measure();
    int partBelow(Vec2 place) const;
    struct Pixels {
        int all = 0, painted = 0;
    };
    Pixels pixelsOf(int part) const;
    float colouredShare(int part) const;
    Colour paintOn(int part) const;
    void meetFingers();
    void follow(Vec2 brush);
    void look();
    void wake(int part, const Texture& paint);
    void greet(int part);
    void standUp(Thing& thing);
    void layDown(int part);
    void shine(int part) const;
    void cheer();
    void play(Thing& thing, float reach = 1.2f);
    void comeBack(Thing& thing);
    Routine playInTurn();
    bool isInTheWay(const Thing& thing) const;

    RoutineHandle cheering;
    Ref<Object> page;
    std::vector<Thing> things;  ///< the first one is part 1
    std::set<int> inWork;       ///< parts that fingers are painting
    Rect paper;                 ///< what is seen of it, in pixels
    paper_cut::Parts parts;
    std::future<paper_cut::Parts> coming;
    int waited = 0, moves = 0;
    float idle = 0;
    bool isComplete = false;
};
