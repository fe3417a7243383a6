#include "core/people/made_person.h"

#include <nlohmann/json.hpp>

#include "engine/animator.h"
#include "engine/game.h"
#include "engine/log.h"

namespace {

using Type = PersonPart;

/// Where the record has each kind, in the order of their numbers.
constexpr int PersonRecord::*members[] = {&PersonRecord::hairId,    &PersonRecord::shirtId,    &PersonRecord::whiteshirtId,
                                          &PersonRecord::pantId,    &PersonRecord::bodyId,     &PersonRecord::glassesid,
                                          &PersonRecord::hatid,     &PersonRecord::beardid,    &PersonRecord::whitepantid,
                                          &PersonRecord::eyeBrowId, &PersonRecord::tatooId,    &PersonRecord::bracletId,
                                          &PersonRecord::shoeId,    &PersonRecord::neckItemId, &PersonRecord::facialId,
                                          &PersonRecord::eyeId,     &PersonRecord::earingId};

/// Of all but shirts and trousers, in the order in which a person is put together.
constexpr Type others[] = {Type::hair,     Type::body, Type::glasses,  Type::hat,    Type::beard, Type::eyeBrow, Type::tattoo,
                           Type::bracelet, Type::shoe, Type::neckItem, Type::facial, Type::eye,   Type::earring};

}  // namespace

void MadePerson::created() {
    MadePeople::init();
    dressAs(saveCharacter);
}
void MadePerson::enabled() {
    if (characterId >= 0) loadIdData(characterId);
}

const Catalogue* MadePerson::catalogue(Type type) const {
    auto found = std::ranges::find(catalogues, type, &Catalogue::type);
    return found == catalogues.end() ? nullptr : &*found;
}
int MadePerson::count(Type type) const {
    auto things = catalogue(type);
    return things ? static_cast<int>(things->item.size()) : 0;
}

void MadePerson::show(Type type, int index, const Colour* tint) {
    if (index < 0 || index >= count(type)) return;  // a newer version may have left it in the record
    auto& things = *catalogue(type);
    auto& thing = things.item[index];
    if (type == Type::body) return get<Figure>()->become(thing.figure.puppet->name());
    Garment garment;
    garment.picture = thing.picture;
    garment.layer = thing.layer;
    garment.colour = tint ? *tint : thing.colour;
    things.part->wear(garment);
}

void MadePerson::undress() {
    shirtTint = pantTint = {};
    for (auto& things : catalogues)
        if (things.part) things.part->wear({});
    show(Type::body, 0);
    for (auto pupil : {"pupil_l", "pupil_r"}) get<Figure>()->cover(pupil, {});
}

void MadePerson::changeSprite(Type type, int index) {
    if (index < 0 || index >= count(type)) return;
    auto& record = saveCharacter;
    record.*members[static_cast<int>(type)] = index;
    switch (type) {
        case Type::shirt:
            record.whiteshirtId = 0;
            record.whiteshirtColorId = -1;
            record.colortopexit = 1;
            shirtTint = {};
            return show(type, index);
        case Type::whiteShirt:
            record.shirtId = record.colortopexit = 0;
            if (index == 0) record.whiteshirtColorId = -1, shirtTint = {};
            return show(type, index, &shirtTint);
        case Type::pant:
            record.whitepantid = 0;
            record.whitepantColorId = -1;
            record.colorpantexit = 1;
            pantTint = {};
            return show(type, index);
        case Type::whitePant:
            record.pantId = record.colorpantexit = 0;
            if (index == 0) record.whitepantColorId = -1, pantTint = {};
            return show(type, index, &pantTint);
        default:
            return show(type, index);
    }
}

int MadePerson::getItemIndex(Type type) const {
    auto number = static_cast<size_t>(type);
    return number < std::size(members) ? saveCharacter.*members[number] : -1;
}

void MadePerson::changeWhiteShirtColour(int index) {
    if (index < 0 || index >= static_cast<int>(allColour.size())) return;
    saveCharacter.whiteshirtColorId = index;
    saveCharacter.shirtId = 0;
    shirtTint = allColour[index];
    show(Type::whiteShirt, saveCharacter.whiteshirtId, &shirtTint);
}
void MadePerson::changeWhitePantColour(int index) {
    if (index < 0 || index >= static_cast<int>(allColour.size())) return;
    saveCharacter.whitepantColorId = index;
    pantTint = allColour[index];
    show(Type::whitePant, saveCharacter.whitepantid, &pantTint);
}

void MadePerson::changeEyeColour(int index) {
    if (index < 0 || index >= static_cast<int>(eyeColours.size())) return;
    saveCharacter.eyeColorId = index;
    for (auto pupil : {"pupil_l", "pupil_r"}) get<Figure>()->cover(pupil, iris, eyeColours[index]);
}

bool MadePerson::saveCharacterData() {
    saveCharacter.characterId = characterId;
    return MadePeople::save(saveCharacter.toJson(), characterId);
}

void MadePerson::loadIdData(int id) {
    loadCharacterData(MadePeople::load(id));
    characterId = saveCharacter.characterId = id;
    if (saveCharacter.glassesid != lostGlasses) lostGlasses = 0;
    if (lostGlasses > 0) changeSprite(Type::glasses, 0);
}

int MadePerson::takeOffGlasses() {
    int worn = saveCharacter.glassesid;
    if (worn < 1) return 0;
    lostGlasses = worn;
    changeSprite(Type::glasses, 0);
    return worn;
}

void MadePerson::loadCharacterData(const std::optional<std::string>& text) {
    if (!text) return log("data does not exist");
    PersonRecord loaded;
    try {
        loaded = PersonRecord::fromJson(*text);
    } catch (const std::exception& failure) {
        return log(std::string("a person's record is damaged: ") + failure.what());
    }
    characterId = loaded.characterId;
    dressAs(loaded);
    loadImage(loaded);
    onCharacterLoaded(loaded.isNormalCharacter);
}

Json MadePerson::captureState() const {
    Json state = Json::parse(saveCharacter.toJson());
    if (lostGlasses > 0) state["lostGlasses"] = lostGlasses;
    return state;
}

void MadePerson::restoreState(const Json& state) {
    auto record = PersonRecord::fromJson(state.dump());
    lostGlasses = state.value("lostGlasses", 0);
    if (record.characterId < 0) return dressAs(record);
    MadePeople::load(record.characterId) ? loadIdData(record.characterId) : object().destroy();
}

void MadePerson::dressAs(const PersonRecord& record) {
    PersonRecord wanted = record;  // it may be the own one, which changes on the way
    saveCharacter = wanted;        // what this version has no thing for stays in the record
    undress();
    for (Type type : others) changeSprite(type, wanted.*members[static_cast<int>(type)]);
    changeEyeColour(wanted.eyeColorId);
    if (wanted.colortopexit == 1) {
        changeSprite(Type::shirt, wanted.shirtId);
    } else {
        changeSprite(Type::whiteShirt, wanted.whiteshirtId);
        changeWhiteShirtColour(wanted.whiteshirtColorId);
    }
    if (wanted.colorpantexit == 1) {
        changeSprite(Type::pant, wanted.pantId);
    } else {
        changeSprite(Type::whitePant, wanted.whitepantid);
        changeWhitePantColour(wanted.whitepantColorId);
    }
}

void MadePerson::lookLike(const MadePerson& other) {
    dressAs(other.saveCharacter);
    wearPhoto(false);
    if (other.photoTransform->isShown())
        showPhoto(other.shownPhoto, other.photo->object().localScale().x, other.photo->object().localTurn());
}

void MadePerson::loadImage(const PersonRecord& record) {
    wearPhoto(false);
    if (record.imagePath.empty()) return;
    Texture picture = Texture::read(MadePeople::photoOf(record.characterId));
    if (!picture) return;
    showPhoto(picture, record.imageScale, record.imageangle);
    saveCharacter.imagePath = record.imagePath;
    saveCharacter.imageScale = record.imageScale;
    saveCharacter.imageangle = record.imageangle;
}

/// It is all of the face: made smaller, it shows no drawn one beside it.
void MadePerson::wearPhoto(bool isWorn) {
    if (photoTransform->isShown() == isWorn) return;
    photoTransform->setShown(isWorn);
    for (auto part : {"eye_l", "eye_r", "jaw", "nose", "cheek_l", "cheek_r"}) get<Figure>()->wear(part, !isWorn);
}

void MadePerson::showPhoto(const Texture& picture, float scale, float angle) {
    shownPhoto = picture;
    photo->picture = Picture::from(picture);
    photo->object().setLocalScale(scale);
    photo->object().setLocalTurn(angle);
    wearPhoto(true);
}

bool MadePerson::saveCharacterImage() {
    auto file = MadePeople::photoOf(characterId);
    if (!shownPhoto || !shownPhoto.writePng(file)) return false;
    saveCharacter.imagePath = file.string();
    saveCharacter.imageScale = photo->object().localScale().x;
    saveCharacter.imageangle = photo->object().localTurn();
    return true;
}

void MadePerson::playRandomAnimation(int rand) { get<Animator>()->play(std::to_string(rand)); }

void MadePerson::becomePasserBy() {
    changeRandom();
    for (Type extra :
         {Type::glasses, Type::hat, Type::beard, Type::tattoo, Type::bracelet, Type::neckItem, Type::facial, Type::earring})
        if (randomInt(0, 4) > 0) changeSprite(extra, 0);
}

void MadePerson::changeRandom() {
    PersonRecord fresh;
    fresh.imagePath = saveCharacter.imagePath;
    fresh.imageangle = saveCharacter.imageangle;
    fresh.imageScale = saveCharacter.imageScale;
    fresh.isNormalCharacter = saveCharacter.isNormalCharacter;
    saveCharacter = fresh;
    undress();
    auto draw = [this](Type type, int from = 0) {
        int index = randomInt(from, count(type));
        changeSprite(type, index);
        return index;
    };
    for (Type type : others) {
        bool canStay = type == Type::glasses || type == Type::eye;
        int index = draw(type, canStay ? -1 : 0);
        if (type == Type::eye && index >= 0) changeEyeColour(randomInt(-1, static_cast<int>(eyeColours.size())));
    }
    auto dress = [&](Type coloured, Type white, auto changeColour) {
        if (randomInt(0, 2) == 0)
            draw(coloured);
        else if (draw(white) > 0)
            (this->*changeColour)(randomInt(-1, static_cast<int>(allColour.size())));
    };
    dress(Type::shirt, Type::whiteShirt, &MadePerson::changeWhiteShirtColour);
    dress(Type::pant, Type::whitePant, &MadePerson::changeWhitePantColour);
}
