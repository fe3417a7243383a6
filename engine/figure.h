#pragma once
#include "engine/liveliness.h"
#include "engine/visual.h"

/// The figure that a scene names: `figure="dara"`, `figure="fish fur=coral"`.
struct FigureName {
    const Puppet* puppet = nullptr;
};
template <>
struct FieldType<FigureName> {
    static void read(const FieldReader& from, FigureName& to);
    static void copy(const FigureName& from, FigureName& to, const Copies&) { to = from; }
};

/// A figure of the cast, all of it in one place of the draw list. The animator beside it moves it:
/// `<object name="Dara" figure="dara" at="-4 -2" state="idle"/>`.
class Figure : public Visual {
public:
    COMPONENT(Figure, Visual, figure)
    FigureName figure;

    /// Becomes another one, in the same place and the same state.
    void become(std::string_view name);
    const std::string& figureName() const;

    // ---- Looking
    void lookAt(Ref<Object> thing);
    void lookAt(Vec2 place);
    void lookAtFinger();
    /// Wherever it likes.
    void lookAround();

    /// Its mouth moves as long as this says so: `talkWhile([voice] { return voice.isPlaying(); })`.
    void talkWhile(std::function<bool()> isTalking);

    // ---- What it wears. Only layers that the figure's name lists can be changed: `dara wardrobe=crown,dress`.
    void wear(const std::string& layer) { setWorn(layer, true); }
    void takeOff(const std::string& layer) { setWorn(layer, false); }
    bool isWorn(const std::string& layer) const;
    void tintLayer(const std::string& layer, Colour colour);

    // ---- Places on it: `mouth`, `hand_r`, `hand_l`, `hat`, `seat`, `head`, and any joint
    Vec2 point(std::string_view name) const;
    /// From that point's space to the figure's object.
    Affine pointSpace(std::string_view name) const;
    /// Puts an object there, which then goes where the point goes.
    void put(Ref<Object> thing, const std::string& point);

    Rect bounds() const override;
    void draw(Canvas& canvas) const override;
    void created() override;

private:
    friend class Animator;
    const Puppet& puppet() const;
    const Skeleton& skeleton() const { return puppet().skeleton(); }
    std::vector<std::string> movementTexts() const { return puppet().movementTexts(); }
    void move(const PoseMotion& motion, float time, bool isNew);
};
