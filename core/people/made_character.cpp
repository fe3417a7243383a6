#include "core/people/made_character.h"

#include "engine/animator.h"
#include "engine/game.h"
#include "engine/log.h"

namespace {

using Type = ChaterSpriteType;

/// Where the record has each kind, in the order of their numbers.
constexpr int SaveCharacter::*members[] = {&SaveCharacter::hairId,    &SaveCharacter::shirtId,    &SaveCharacter::whiteshirtId,
                                           &SaveCharacter::pantId,    &SaveCharacter::bodyId,     &SaveCharacter::glassesid,
                                           &SaveCharacter::hatid,     &SaveCharacter::beardid,    &SaveCharacter::whitepantid,
                                           &SaveCharacter::eyeBrowId, &SaveCharacter::tatooId,    &SaveCharacter::bracletId,
                                           &SaveCharacter::shoeId,    &SaveCharacter::neckItemId, &SaveCharacter::facialId,
                                           &SaveCharacter::eyeId,     &SaveCharacter::earingId};

/// Of all but shirts and trousers, in the order in which a person is put together.
constexpr Type others[] = {Type::hair,    Type::body, Type::glasses,  Type::hat,    Type::beard, Type::eyeBrow, Type::tatoo,
                           Type::braclet, Type::shoe, Type::neckItem, Type::facial, Type::eye,   Type::earing};

}  // namespace

const OtherBodyImgScriptable* CharacterMakerCharacter::catalogue(Type type) const {
    auto found = std::ranges::find(catalogues, type, &OtherBodyImgScriptable::type);
    return found == catalogues.end() ? nullptr : &*found;
}
int CharacterMakerCharacter::count(Type type) const {
    auto things = catalogue(type);
    return things ? static_cast<int>(things->item.size()) : 0;
}

void CharacterMakerCharacter::show(Type type, int index, const Colour* tint) {
    auto& things = *catalogue(type);
    auto& thing = things.item[index];
    if (type == Type::body) return get<Figure>()->become(thing.figure.puppet->name());
    Garment garment;
    garment.picture = thing.picture;
    garment.layer = thing.layer;
    garment.colour = tint ? *tint : thing.colour;
    things.part->wear(garment);
}

void CharacterMakerCharacter::undress() {
    shirtTint = pantTint = {};
    for (auto& things : catalogues)
        if (things.part) things.part->wear({});
    if (count(Type::body) > 0) show(Type::body, 0);
    for (auto pupil : {"pupil_l", "pupil_r"}) get<Figure>()->cover(pupil, {});
}

void CharacterMakerCharacter::ChanegeSprite(Type type, int index) {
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
            if (index == 0) record.whiteshirtColorId = -1;
            return show(type, index, &shirtTint);
        case Type::pant:
            record.whitepantid = 0;
            record.whitepantColorId = -1;
            record.colorpantexit = 1;
            pantTint = {};
            return show(type, index);
        case Type::whitepant:
            record.pantId = record.colorpantexit = 0;
            if (index == 0) record.whitepantColorId = -1;
            return show(type, index, &pantTint);
        default:
            return show(type, index);
    }
}

int CharacterMakerCharacter::GetItemIndex(Type type) const {
    auto number = static_cast<size_t>(type);
    return number < std::size(members) ? saveCharacter.*members[number] : -1;
}

void CharacterMakerCharacter::ChangeWhiteShirtColor(int index) {
    if (index < 0 || index >= static_cast<int>(allColor.size())) return;
    saveCharacter.whiteshirtColorId = index;
    saveCharacter.shirtId = 0;
    shirtTint = allColor[index];
    show(Type::whiteShirt, saveCharacter.whiteshirtId, &shirtTint);
}
void CharacterMakerCharacter::ChangeWhitePantColor(int index) {
    if (index < 0 || index >= static_cast<int>(allColor.size())) return;
    saveCharacter.whitepantColorId = index;
    pantTint = allColor[index];
    show(Type::whitepant, saveCharacter.whitepantid, &pantTint);
}

void CharacterMakerCharacter::ChangeEyeColor(int index) {
    if (index < 0 || index >= static_cast<int>(allEyeColor.size())) return;
    saveCharacter.eyeColorId = index;
    for (auto pupil : {"pupil_l", "pupil_r"}) get<Figure>()->cover(pupil, iris, allEyeColor[index]);
}

bool CharacterMakerCharacter::SaveCharacterData() {
    saveCharacter.characterId = characterId;
    return CharacterSaveSystem::Save(saveCharacter.toJson(), characterId);
}

void CharacterMakerCharacter::LoadIdData(int id) {
    LoadCharacterData(CharacterSaveSystem::Load(id));
    characterId = saveCharacter.characterId = id;
}

void CharacterMakerCharacter::LoadCharacterData(const std::optional<std::string>& text) {
    if (!text) return log("data does not exist");
    SaveCharacter loaded;
    try {
        loaded = SaveCharacter::fromJson(*text);
    } catch (const std::exception& failure) {
        return log(std::string("a person's record is damaged: ") + failure.what());
    }
    // What this version has no thing for stays in the record.
    saveCharacter = loaded;
    characterId = loaded.characterId;
    undress();
    for (Type type : others) ChanegeSprite(type, loaded.*members[static_cast<int>(type)]);
    ChangeEyeColor(loaded.eyeColorId);
    if (loaded.colortopexit == 1) {
        ChanegeSprite(Type::shirt, loaded.shirtId);
    } else {
        ChanegeSprite(Type::whiteShirt, loaded.whiteshirtId);
        ChangeWhiteShirtColor(loaded.whiteshirtColorId);
    }
    if (loaded.colorpantexit == 1) {
        ChanegeSprite(Type::pant, loaded.pantId);
    } else {
        ChanegeSprite(Type::whitepant, loaded.whitepantid);
        ChangeWhitePantColor(loaded.whitepantColorId);
    }
    LoadImage(loaded);
    OnCharacterLoaded(loaded.isNormalCharacter);
}

void CharacterMakerCharacter::LoadImage(const SaveCharacter& record) {
    phototrans->hide();
    if (record.imagePath.empty()) return;
    Texture picture = Texture::read(CharacterSaveSystem::photoOf(record.characterId));
    if (!picture) return;
    photo->picture = Picture::from(picture);
    photo->object().setLocalScale({record.imageScale, record.imageScale});
    photo->object().setLocalTurn(record.imageangle);
    phototrans->show();
}

void CharacterMakerCharacter::PlayRandomAnimation(int rand) { get<Animator>()->play(std::to_string(rand)); }

void CharacterMakerCharacter::ChangeRandom() {
    SaveCharacter fresh;
    fresh.imagePath = saveCharacter.imagePath;
    fresh.imageangle = saveCharacter.imageangle;
    fresh.imageScale = saveCharacter.imageScale;
    fresh.isNormalCharacter = saveCharacter.isNormalCharacter;
    saveCharacter = fresh;
    undress();
    auto draw = [this](Type type, int from = 0) {
        int index = count(type) > 0 ? randomInt(from, count(type)) : -1;
        ChanegeSprite(type, index);
        return index;
    };
    auto drawColour = [this] { return randomInt(-1, static_cast<int>(allColor.size())); };
    for (Type type : others) {
        int index = draw(type, type == Type::glasses || type == Type::eye ? -1 : 0);
        if (type == Type::eye && index >= 0) ChangeEyeColor(randomInt(-1, static_cast<int>(allEyeColor.size())));
    }
    int clothes = randomInt(0, 4);
    if (clothes < 2)
        draw(Type::shirt);
    else if (draw(Type::whiteShirt) >= 1)
        ChangeWhiteShirtColor(drawColour());
    if (clothes % 2 == 0)
        draw(Type::pant);
    else if (draw(Type::whitepant) >= 1)
        ChangeWhitePantColor(drawColour());
}
