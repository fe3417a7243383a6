#pragma once
#include <future>

#include "colouring_studio/host/characters.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace colouring_studio {

/// What the child has painted on the parts of a character, as they lie on it when it stands still. It dresses the character's own
/// white pictures, which give light and shade; another thread can do that, too.
class Painting {
public:
    explicit Painting(const StudioCharacter& character);

    bool isEmpty() const { return sheets.empty(); }
    /// Unpacks the paint, which takes as long as several frames.
    void unpack();
    /// A white picture in the child's colours; none where nothing was painted. `where` is a joint of a figure or the name of a
    /// sprite.
    Texture on(const std::string& where, const std::string& picture, const Rect& box) const;

private:
    struct Sheet {
        std::string png;
        Texture paint;
        Rect box;
        Affine pixels;  ///< from places on the character to the sheet's pixels
    };
    struct Place {
        std::string part;
        Affine way;  ///< to places on the character
    };
    Pixel emptyPaper;
    std::map<std::string, Sheet> sheets;  ///< by the names of the parts
    std::map<std::string, Place> places;
};

/// Whether this joint shows eyes or mouth.
bool isOfFace(const std::string& joint);
/// Eyes and mouth with a pale rim, so that a closed eye is seen on any paint.
Picture withRim(const Picture& own);

/// The white figure of a character.
Ref<Object> copyFigure(Ref<StudioCharacter> of, Ref<Object> parent);

/// Shows somebody in the child's colours, or in white: makes them below its own object, where they dance, eat or roll. Without a
/// name it is whom the child has chosen in the menu.
class CharacterModel : public Component {
public:
    COMPONENT(CharacterModel, Component, character, state, isPatient, layer)
    OPERATIONS(CharacterModel, play)
    std::string character;
    std::string state = "idle";  ///< what a figure does first
    /// The colours come when they are ready, so that nothing halts; what a scene begins with has them at once.
    bool isPatient = false;
    bool isWhite = false;           ///< as if nothing had been painted
    Layer layer;                    ///< in the draw list; what its object's line in the scene says
    Ref<StudioCharacter> somebody;  ///< for code, before it is shown

    Ref<StudioCharacter> who() const;
    /// The figure, or the thing with its sprites.
    Ref<Object> body() const { return made; }
    /// Stands in the middle of its parent's place, as large as this room allows.
    void fill(Vec2 room);
    /// Whoever does not know this goes on with what it does. Who sits in a car joins in.
    void play(std::string state);
    /// Puts on what has been painted by now.
    void wearPaint();
    bool isDressed() const { return !dressing.valid(); }

    void created() override;
    void frame() override;

private:
    struct Look;
    std::vector<std::pair<std::string, Picture>> seen() const;
    void dress(std::shared_ptr<const Look> look);

    Ref<Object> made;
    std::shared_ptr<const Look> wearing;
    std::future<std::shared_ptr<const Look>> dressing;
    int waited = 0;
    static std::map<std::string, std::weak_ptr<const Look>> worn;  ///< by somebody who is still there; twins share it
};

/// Colours somebody as a child of two would do it, for scenes that are opened before anything was painted.
void scribbleOn(Ref<StudioCharacter> character);

}  // namespace colouring_studio
