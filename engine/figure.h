#pragma once
#include "engine/liveliness.h"
#include "engine/pose_motion.h"
#include "engine/puppet.h"
#include "engine/visual.h"

/// The figure that a scene names: `figure="dara"`, `figure="fish fur=coral"`.
struct FigureName {
    const Puppet* puppet = nullptr;
};
template <>
struct FieldType<FigureName> {
    static void read(const FieldReader& from, FigureName& to);
};

/// Clothes and things that were put on, taken off or tinted: `clothes="crown, -bobble"`.
struct Clothes {
    struct One {
        std::string name;
        bool isWorn;
        Colour colour;
    };
    std::vector<One> all;
    One& find(std::string_view name, bool isWorn);
};
template <>
struct FieldType<Clothes> {
    static void read(const FieldReader& from, Clothes& to);
};

/// A figure of the cast, all of it in one place of the draw list. The animator on its object moves it:
/// `<object name="Dara" figure="dara" at="-4 -2" state="idle"/>`.
class Figure : public Visual {
public:
    COMPONENT(Figure, Visual, figure, clothes)
    FigureName figure;
    Clothes clothes;  ///< see `wear`

    const std::string& figureName() const { return puppet().name(); }
    /// Becomes another one, in the same place. An unknown name is logged, and it stays as it is.
    void become(std::string_view name);

    // ---- What it looks at. Without anything it looks around while it rests.
    void lookAt(Ref<Object> thing);
    void lookAt(Vec2 place);
    void lookAtFinger();
    void lookAround();
    /// Its mouth moves as long as this says so: `talkWhile([voice] { return voice.isPlaying(); })`.
    void talkWhile(std::function<bool()> isTalking);

    // ---- Clothes and things that its text calls `loose` or `off`, and every joint: without `eye_r` it has one eye less, with
    // all that hangs there
    void wear(std::string_view layer, bool isWorn = true);
    void takeOff(std::string_view layer) { wear(layer, false); }
    void tintLayer(std::string_view layer, const Colour& colour);
    /// Lies over what hangs on a joint, as long as anything is seen there: a coloured pupil goes when the eye closes.
    void cover(std::string_view joint, const Picture& picture, const Colour& colour = {});
    /// Clothes that are drawn once for everybody: stretched as this build's own pictures are, and seen on bare joints, too.
    /// Without a picture they are gone.
    void clothe(std::string_view joint, const Picture& picture, Vec2 size = {1, 1});
    /// Shows other pictures in place of its own: what the child has painted. Asked once for each picture of each joint, when
    /// it is first seen; none keeps the own one.
    using Repaint = std::function<Picture(const std::string& joint, const Picture& own)>;
    void repaint(Repaint with);

    /// A place on it in the world: `mouth`, `hand_r`, `hand_l`, `hat`, `seat`, or any joint.
    Vec2 point(std::string_view name) const;
    /// From the space of that point to its object's.
    const Affine& pointSpace(std::string_view name) const;

    /// A finger has come down on somebody's face that nobody else wants. He laughs, whatever he does.
    static inline Event<Ref<Object>> onTickled;

    /// From eye to eye and down to the mouth, as it lies in the world.
    Rect faceArea() const;

    bool isPaintedAt(Vec2 place) const override;
    Rect bounds() const override;
    void draw(Canvas& canvas) const override;
    void created() override;

    /// For its animator: one frame of a movement, so far ahead of its place. A new one takes over softly within `blend`
    /// seconds.
    void move(const PoseMotion& motion, float time, float ahead, bool isNew, float blend);
    const Puppet& puppet() const;

private:
    struct Clothing {
        std::string joint;
        Picture picture;
        Vec2 size;
    };
    void showParts();
    void putOn(const Clothing& one);
    void dress();
    bool isShown(const Puppet::Part& part) const { return layers[part.layer].isWorn && looks[part.joint].isWorn; }
    void takeOver(bool isNew, float blend);
    bool isTouched() const;
    std::optional<Vec2> target() const;

    const Puppet* shown = nullptr;  ///< what all below belongs to
    std::vector<Clothes::One> layers;
    std::vector<Clothes::One> looks;  ///< of each joint
    struct Cover {
        std::string joint;
        Picture picture;
        Colour colour;
    };
    std::vector<Cover> covers;
    std::vector<Clothing> clothing;
    Repaint repainted;
    std::map<std::pair<int, const PictureEntry*>, Picture> paintings;
    std::vector<Bend> bends, before, speeds, offsets, offsetSpeeds;
    std::vector<Affine> joints;
    std::vector<Puppet::Part> parts;
    Face face;
    Arrangement arrangement;
    float sinceNew = 0, blendPace = 20;
    Liveliness life;

    enum class Looking { around, thing, place, finger } looking = Looking::around;
    Ref<Object> lookedAt;
    Vec2 lookedTo;
    std::function<bool()> isTalking;
};

/// Puts its object on a point of the figure above it, and keeps it there: `<OnPoint point="hand_r"/>`. Where the scene has
/// put the object is counted from the point.
class OnPoint : public Component {
public:
    COMPONENT(OnPoint, Component, point, offset, turn, isPlaced)
    std::string point;
    Vec2 offset;
    float turn = 0;
    bool isPlaced = false;  ///< copies keep its place on the point

    void created() override;
    void lateFrame() override;
};
