/*
 * Dresses a figure by positions in catalogues and keeps a record of what was chosen.
 * ChanegeSprite() and the colour methods note a choice in the record and pass it to show(), which
 * changes the figure. dressAs() and ChangeRandom() start from undress() and then go through those
 * same methods, so that exclusions between garments hold for them too. Loading parses the text,
 * dresses the figure, looks for the photo and then tells the listeners. To keep a photo,
 * SaveCharacterImage() has to run before SaveCharacterData(), which writes the record as it is at
 * that moment.
 */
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

/// How many people in a hundred wear such a thing when chance dresses them. Of all else everybody has something.
int share(Type type) {
    // A share of 100 also tells ChangeRandom() that position 0 is as good as the others. Below
    // 100, position 0 is what those get who go without.
    switch (type) {
        case Type::beard:
            return 12;
        case Type::facial:
            return 18;
        case Type::tatoo:
            return 20;
        case Type::glasses:
            return 25;
        case Type::braclet:
        case Type::earing:
        case Type::neckItem:
            return 35;
        case Type::hat:
            return 45;
        default:
            return 100;
    }
}

}  // namespace

void CharacterMakerCharacter::created() {
    CharacterSaveSystem::init();
    dressAs(saveCharacter);
}
void CharacterMakerCharacter::enabled() {
    // A number below 0 stands for a person without a file, who keeps the look from created().
    if (characterId >= 0) LoadIdData(characterId);
}

const OtherBodyImgScriptable* CharacterMakerCharacter::catalogue(Type type) const {
    // If two catalogues had the same kind, the first would count. The pointer leads into
    // `catalogues` and is good only until that list changes.
    auto found = std::ranges::find(catalogues, type, &OtherBodyImgScriptable::type);
    return found == catalogues.end() ? nullptr : &*found;
}
int CharacterMakerCharacter::count(Type type) const {
    auto things = catalogue(type);
    // A kind without a catalogue has 0 things, so ChanegeSprite() turns down every position for it
    // and show() is not reached.
    return things ? static_cast<int>(things->item.size()) : 0;
}

void CharacterMakerCharacter::show(Type type, int index, const Colour* tint) {
    // Needs a kind that has a catalogue and a position within it; ChanegeSprite() tests both
    // through count().
    auto& things = *catalogue(type);
    auto& thing = things.item[index];
    // A body is no garment: the figure itself becomes another one, and part and colour play no
    // role.
    if (type == Type::body) return get<Figure>()->become(thing.figure.puppet->name());
    Garment garment;
    garment.picture = thing.picture;
    garment.layer = thing.layer;
    garment.colour = tint ? *tint : thing.colour;
    things.part->wear(garment);
}

void CharacterMakerCharacter::undress() {
    // Changes only what is seen and the tints. The record is left alone, so callers set it
    // themselves.
    shirtTint = pantTint = {};
    for (auto& things : catalogues)
        if (things.part) things.part->wear({});
    // Goes straight to show(), because ChanegeSprite() would write 0 over a `bodyId` of -1.
    if (count(Type::body) > 0) show(Type::body, 0);
    for (auto pupil : {"pupil_l", "pupil_r"}) get<Figure>()->cover(pupil, {});
}

void CharacterMakerCharacter::ChanegeSprite(Type type, int index) {
    // Also stops kinds that no catalogue has, before their number is used as a place in `members`.
    if (index < 0 || index >= count(type)) return;
    auto& record = saveCharacter;
    record.*members[static_cast<int>(type)] = index;
    switch (type) {
        case Type::shirt:
            // Shirt and white shirt exclude each other: choosing one resets the other's numbers,
            // and `colortopexit` tells dressAs() which of the two to put on.
            record.whiteshirtId = 0;
            record.whiteshirtColorId = -1;
            record.colortopexit = 1;
            shirtTint = {};
            return show(type, index);
        case Type::whiteShirt:
            record.shirtId = record.colortopexit = 0;
            // Position 0 drops the colour. Any other white shirt takes over the current tint: with
            // colour 4 chosen, changing from shirt 1 to shirt 2 keeps colour 4.
            if (index == 0) record.whiteshirtColorId = -1, shirtTint = {};
            return show(type, index, &shirtTint);
        case Type::pant:
            record.whitepantid = 0;
            record.whitepantColorId = -1;
            record.colorpantexit = 1;
            pantTint = {};
            return show(type, index);
        case Type::whitepant:
            record.pantId = record.colorpantexit = 0;
            if (index == 0) record.whitepantColorId = -1, pantTint = {};
            return show(type, index, &pantTint);
        default:
            return show(type, index);
    }
}

int CharacterMakerCharacter::GetItemIndex(Type type) const {
    // As an unsigned number a negative kind becomes very large, so one comparison covers both
    // ends.
    auto number = static_cast<size_t>(type);
    return number < std::size(members) ? saveCharacter.*members[number] : -1;
}

void CharacterMakerCharacter::ChangeWhiteShirtColor(int index) {
    if (index < 0 || index >= static_cast<int>(allColor.size())) return;
    saveCharacter.whiteshirtColorId = index;
    saveCharacter.shirtId = 0;
    // The tint is kept beyond this call, since ChanegeSprite() uses it for the next white shirt.
    // The present one is then put on again in the new colour.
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
    // Both pupils share one picture and differ from person to person only by its tint.
    for (auto pupil : {"pupil_l", "pupil_r"}) get<Figure>()->cover(pupil, iris, allEyeColor[index]);
}

bool CharacterMakerCharacter::SaveCharacterData() {
    // `characterId` can be set from outside, and ChangeRandom() resets the number in the record,
    // so the two are brought together just before writing.
    saveCharacter.characterId = characterId;
    return CharacterSaveSystem::Save(saveCharacter.toJson(), characterId);
}

void CharacterMakerCharacter::LoadIdData(int id) {
    LoadCharacterData(CharacterSaveSystem::Load(id));
    // Comes last because LoadCharacterData() takes over the number in the text, which may be
    // another one. The number asked for wins.
    characterId = saveCharacter.characterId = id;
}

void CharacterMakerCharacter::LoadCharacterData(const std::optional<std::string>& text) {
    if (!text) return log("data does not exist");
    // Read into a separate record first: if fromJson() throws halfway, neither the figure nor the
    // present record has been touched.
    SaveCharacter loaded;
    try {
        loaded = SaveCharacter::fromJson(*text);
    } catch (const std::exception& failure) {
        return log(std::string("a person's record is damaged: ") + failure.what());
    }
    characterId = loaded.characterId;
    dressAs(loaded);
    LoadImage(loaded);
    // Sent at the end, so that listeners find the clothes and the photo already settled.
    OnCharacterLoaded(loaded.isNormalCharacter);
}

void CharacterMakerCharacter::dressAs(const SaveCharacter& record) {
    SaveCharacter wanted = record;  // it may be the own one, which changes on the way
    saveCharacter = wanted;         // what this version has no thing for stays in the record
    undress();
    // A position of -1 is turned down by ChanegeSprite(), so what undress() has put there stays:
    // with `bodyId` -1 that is body 0.
    for (Type type : others) ChanegeSprite(type, wanted.*members[static_cast<int>(type)]);
    ChangeEyeColor(wanted.eyeColorId);
    if (wanted.colortopexit == 1) {
        ChanegeSprite(Type::shirt, wanted.shirtId);
    } else {
        ChanegeSprite(Type::whiteShirt, wanted.whiteshirtId);
        // The colour has to follow the shirt. Putting on white shirt 0 sets the colour in the
        // record to -1, and this call brings back the wanted one; -1 itself changes nothing.
        ChangeWhiteShirtColor(wanted.whiteshirtColorId);
    }
    if (wanted.colorpantexit == 1) {
        ChanegeSprite(Type::pant, wanted.pantId);
    } else {
        ChanegeSprite(Type::whitepant, wanted.whitepantid);
        ChangeWhitePantColor(wanted.whitepantColorId);
    }
}

void CharacterMakerCharacter::lookLike(const CharacterMakerCharacter& other) {
    dressAs(other.saveCharacter);
    phototrans->hide();
    // Size and turn come from the other's photo as it lies now, not from its record, which learns
    // of them only in SaveCharacterImage().
    if (other.phototrans->isShown())
        showPhoto(other.shownPhoto, other.photo->object().localScale().x, other.photo->object().localTurn());
}

void CharacterMakerCharacter::LoadImage(const SaveCharacter& record) {
    // Hidden first, so that both early returns leave the drawn face and no photo of an earlier
    // person.
    phototrans->hide();
    if (record.imagePath.empty()) return;
    // `imagePath` only says that there is a photo. The file is found by the number, so a path from
    // elsewhere does no harm.
    Texture picture = Texture::read(CharacterSaveSystem::photoOf(record.characterId));
    if (!picture) return;
    showPhoto(picture, record.imageScale, record.imageangle);
    saveCharacter.imagePath = record.imagePath;
    saveCharacter.imageScale = record.imageScale;
    saveCharacter.imageangle = record.imageangle;
}

void CharacterMakerCharacter::showPhoto(const Texture& picture, float scale, float angle) {
    shownPhoto = picture;
    photo->picture = Picture::from(picture);
    photo->object().setLocalScale(scale);
    photo->object().setLocalTurn(angle);
    phototrans->show();
}

bool CharacterMakerCharacter::SaveCharacterImage() {
    auto file = CharacterSaveSystem::photoOf(characterId);
    if (!shownPhoto || !shownPhoto.writePng(file)) return false;
    // Changes the record in memory only; SaveCharacterData() has to follow for the file to learn
    // of it.
    saveCharacter.imagePath = file.string();
    saveCharacter.imageScale = photo->object().localScale().x;
    saveCharacter.imageangle = photo->object().localTurn();
    return true;
}

void CharacterMakerCharacter::PlayRandomAnimation(int rand) { get<Animator>()->play(std::to_string(rand)); }

void CharacterMakerCharacter::ChangeRandom() {
    // Starts from the defaults and keeps only what belongs to the photo. The number in the record
    // falls back to -1 until the person is saved.
    SaveCharacter fresh;
    fresh.imagePath = saveCharacter.imagePath;
    fresh.imageangle = saveCharacter.imageangle;
    fresh.imageScale = saveCharacter.imageScale;
    fresh.isNormalCharacter = saveCharacter.isNormalCharacter;
    saveCharacter = fresh;
    undress();
    auto draw = [this](Type type) {
        // Six pairs of glasses with a share of 25: a draw of 0 to 24 picks one of positions 1 to
        // 5, a draw of 25 to 99 gives position 0. If there is just one thing, it is position 0
        // anyway.
        int things = count(type), wearers = share(type), index = 0;
        if (wearers == 100 && things > 0)
            index = randomInt(0, things);
        else if (things > 1 && randomInt(0, 100) < wearers)
            index = randomInt(1, things);
        ChanegeSprite(type, index);
        return index;
    };
    for (Type type : others) draw(type);
    if (randomInt(0, 2) == 0) ChangeEyeColor(randomInt(0, static_cast<int>(allEyeColor.size())));

    // Top and trousers of one colour are a stain.
    auto dress = [&](Type coloured, Type white, auto changeColour) {
        // Half of the draws take a coloured garment and return its own colour from the catalogue.
        // The others take a white one and tint it, except that position 0 stays untinted and
        // counts as the default colour.
        if (randomInt(0, 2) == 0) return count(coloured) > 0 ? catalogue(coloured)->item[draw(coloured)].colour : Colour();
        if (draw(white) == 0) return Colour();
        int index = randomInt(0, static_cast<int>(allColor.size()));
        (this->*changeColour)(index);
        return allColor.at(index);
    };
    Colour top = dress(Type::shirt, Type::whiteShirt, &CharacterMakerCharacter::ChangeWhiteShirtColor);
    // Each try dresses the legs anew and the first other colour ends it. The limit keeps the loop
    // finite where the catalogues offer no other colour; then the last try stays on.
    for (int tries = 0; tries < 9; tries++)
        if (dress(Type::pant, Type::whitepant, &CharacterMakerCharacter::ChangeWhitePantColor) != top) break;
}
