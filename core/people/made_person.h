#pragma once
#include "core/character/wardrobe.h"
#include "core/people/made_people.h"
#include "core/scene_state/saveable.h"
#include "engine/event.h"

/// The kinds of things that make a person. Buttons and records know them by these numbers.
enum class PersonPart {
    hair,
    shirt,
    whiteShirt,
    pant,
    body,
    glasses,
    hat,
    beard,
    whitePant,
    eyeBrow,
    tattoo,
    bracelet,
    shoe,
    neckItem,
    facial,
    eye,
    earring
};

/// All things of one kind. Records hold positions in this list, so what is new goes last.
struct Catalogue {
    /// A garment, or for the kind `body` the figure with that skin.
    struct Wearable {
        FigureName figure;
        Picture picture;
        std::string layer;
        Colour colour;
        RECORD(Wearable, figure, picture, layer, colour)
    };
    PersonPart type{};
    Ref<DressedPart> part;  ///< that wears them
    std::vector<Wearable> item;
    RECORD(Catalogue, type, part, item)
};

/// A person that the child has made, on the figure of its object: copy `core/people/person`, then `loadIdData`. It keeps the
/// record of what it shows.
class MadePerson : public Component, public Saveable {
public:
    COMPONENT(MadePerson, Component, characterId, catalogues, allColour, eyeColours, iris, photoTransform, photo)
    int characterId = -1;
    std::vector<Catalogue> catalogues;
    std::vector<Colour> allColour;  ///< of white shirts and trousers
    std::vector<Colour> eyeColours;
    Picture iris;                ///< white, for both eyes
    Ref<Object> photoTransform;  ///< lies over the drawn face
    Ref<Sprite> photo;           ///< in it, turned and enlarged as the record says
    PersonRecord saveCharacter;
    static inline Event<bool> onCharacterLoaded;  ///< whether it is drawn, without a photo

    /// How many things there are of a kind.
    int count(PersonPart type) const;
    /// Puts on thing `index` of a kind. One that is not there changes nothing.
    void changeSprite(PersonPart type, int index);
    int getItemIndex(PersonPart type) const;
    void changeWhiteShirtColour(int index);
    void changeWhitePantColour(int index);
    void changeEyeColour(int index);

    /// False if it could not be written.
    bool saveCharacterData();
    void loadIdData(int id);
    /// A damaged record changes nothing.
    void loadCharacterData(const std::optional<std::string>& text);
    /// Wears what the record says. Its photo is another matter.
    void dressAs(const PersonRecord& record);
    /// The same person once more, its photo included.
    void lookLike(const MadePerson& other);
    /// Shows the photo beside the record. Without one the drawn face stays.
    void loadImage(const PersonRecord& record);
    /// A photo that was just taken, in place of the face.
    void showPhoto(const Texture& picture, float scale = 1, float angle = 0);
    /// Keeps the photo that is shown, as it lies now. False if it could not be written.
    bool saveCharacterImage();
    /// In play, where they go on as a thing of their own: it comes back without them, until the child gives it another pair.
    /// Returns their number, 0 for none.
    int takeOffGlasses();
    void playRandomAnimation(int rand);
    /// Anybody.
    void changeRandom();
    /// Anybody as one meets them in town: few wear what one can do without.
    void becomePasserBy();

    std::string stateName() const override { return "MadePerson"; }
    Json captureState() const override;
    /// Whoever was deleted meanwhile leaves.
    void restoreState(const Json& state) override;

    void created() override;
    void enabled() override;

private:
    const Catalogue* catalogue(PersonPart type) const;
    void show(PersonPart type, int index, const Colour* tint = nullptr);
    /// As the template shows it.
    void undress();
    void wearPhoto(bool isWorn);
    Colour shirtTint, pantTint;
    Texture shownPhoto;
    int lostGlasses = 0;  ///< those of its record that were taken off
};
