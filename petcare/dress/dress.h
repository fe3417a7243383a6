#pragma once
#include "core/character/wardrobe.h"
#include "core/toppings/topping.h"
#include "engine/group.h"

enum class OrnamentType { glitters, sticker, props };

/// How a dress looks, all of it by numbers in the `DressBook`.
struct DressData {
    struct Item {
        OrnamentType itemType{};
        int itemId = 0;
        Vec2 position;  ///< as seen from the dress
    };
    int dressId = 0, dressColorId = 0;
    int dressPatternId = -1;  ///< none
    std::vector<Item> data;

    std::string json() const;
    /// All dresses of a list. Decorations of an unknown kind are left out.
    static std::vector<DressData> list(const std::string& json);
};

/// All that dresses are made of. Levels keep the places in these lists: new things go last.
class DressBook : public Component {
public:
    COMPONENT(DressBook, Component, dresses, outlines, clothColours, patternPictures, propPictures, glitterPictures,
              stickerPictures, shoes)
    std::vector<Picture> dresses;   ///< white cloth
    std::vector<Picture> outlines;  ///< what keeps its colour on it
    std::vector<Colour> clothColours;
    std::vector<Picture> patternPictures;  ///< one piece of each pattern
    std::vector<Picture> propPictures, glitterPictures, stickerPictures;
    std::vector<Garment> shoes;

    static const DressBook& get();
    const std::vector<Picture>& decorations(OrnamentType type) const;
};

/// A decoration that the child puts on a dress.
class DressOrnament : public Topping {
public:
    COMPONENT(DressOrnament, Topping, index, itemType)
    int index = 0;
    OrnamentType itemType{};
};

/// A dress in the making, or one to look at: cloth, a pattern and decorations, cut off at its outline.
class Dress : public Component {
public:
    COMPONENT(Dress, Component, dress, outline, pattern, mask, decorations)
    Ref<Sprite> dress, outline, pattern;
    Ref<Mask> mask;
    Ref<Object> decorations;

    void cut(int id);
    void dye(int id);
    /// -1 is plain.
    void print(int id);
    Ref<Sprite> add(const DressData::Item& item);
    void show(const DressData& data);
    /// Decorations can be laid on it.
    void takeDecorations();
    /// As it looks now, with what the child has laid on it.
    DressData data() const;
    /// To be worn by a pet.
    Garment photograph() const;

private:
    DressData base;
};
