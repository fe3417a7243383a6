#pragma once
#include "core/character/wardrobe.h"
#include "core/people/character_save_system.h"
#include "engine/event.h"

/// The kinds of things that make a person. Buttons and records know them by these numbers.
enum class ChaterSpriteType {
    hair,
    shirt,
    whiteShirt,
    pant,
    body,
    glasses,
    hat,
    beard,
    whitepant,
    eyeBrow,
    tatoo,
    braclet,
    shoe,
    neckItem,
    facial,
    eye,
    earing
};

/// All things of one kind. Records hold positions in this list, so what is new goes last.
struct OtherBodyImgScriptable {
    /// A garment, or for the kind `body` the figure with that skin.
    struct Abc {
        FigureName figure;
        Picture picture;
        std::string layer;
        Colour colour;
        RECORD(Abc, figure, picture, layer, colour)
    };
    ChaterSpriteType type{};
    Ref<DressedPart> part;  ///< that wears them
    std::vector<Abc> item;
    RECORD(OtherBodyImgScriptable, type, part, item)
};

/// A person that the child has made, on the figure of its object. It keeps the record of what it shows.
class CharacterMakerCharacter : public Component {
public:
    COMPONENT(CharacterMakerCharacter, Component, characterId, catalogues, allColor, allEyeColor, iris, phototrans, photo)
    int characterId = -1;
    std::vector<OtherBodyImgScriptable> catalogues;
    std::vector<Colour> allColor;  ///< of white shirts and trousers
    std::vector<Colour> allEyeColor;
    Picture iris;            ///< white, for both eyes
    Ref<Object> phototrans;  ///< lies over the drawn face
    Ref<Sprite> photo;       ///< in it, turned and enlarged as the record says
    SaveCharacter saveCharacter;
    static inline Event<bool> OnCharacterLoaded;  ///< whether it is drawn, without a photo

    /// How many things there are of a kind.
    int count(ChaterSpriteType type) const;
    /// Puts on thing `index` of a kind. One that is not there changes nothing.
    void ChanegeSprite(ChaterSpriteType type, int index);
    int GetItemIndex(ChaterSpriteType type) const;
    void ChangeWhiteShirtColor(int index);
    void ChangeWhitePantColor(int index);
    void ChangeEyeColor(int index);

    /// False if it could not be written.
    bool SaveCharacterData();
    void LoadIdData(int id);
    /// A damaged record changes nothing.
    void LoadCharacterData(const std::optional<std::string>& text);
    /// Wears what the record says. Its photo is another matter.
    void dressAs(const SaveCharacter& record);
    /// The same person once more, its photo included.
    void lookLike(const CharacterMakerCharacter& other);
    /// Shows the photo beside the record. Without one the drawn face stays.
    void LoadImage(const SaveCharacter& record);
    /// A photo that was just taken, in place of the face.
    void showPhoto(const Texture& picture, float scale = 1, float angle = 0);
    /// Keeps the photo that is shown, as it lies now. False if it could not be written.
    bool SaveCharacterImage();
    void PlayRandomAnimation(int rand);
    /// Anybody. Not all wear everything: beards are rare, and trousers are of another colour than the shirt.
    void ChangeRandom();

    void created() override;
    void enabled() override;

private:
    const OtherBodyImgScriptable* catalogue(ChaterSpriteType type) const;
    void show(ChaterSpriteType type, int index, const Colour* tint = nullptr);
    /// As the template shows it.
    void undress();
    Colour shirtTint, pantTint;
    Texture shownPhoto;
};
