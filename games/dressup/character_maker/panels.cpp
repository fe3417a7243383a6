#include "games/dressup/character_maker/panels.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "games/dressup/character_maker/character_maker.h"

namespace character_maker {

// ---- The wheel

void RotateColorWheel::created() { defPos = object().localPosition(); }

void RotateColorWheel::show(const CharacterMakerCharacter& person) {
    bool isForEyes = wheeltype == ColorWheelType::EyeColorWheel;
    auto& colours = isForEyes ? person.allEyeColor : person.allColor;
    if (object().children().size() == 1)
        for (int i = 0; i < totalCount; i++) {
            auto one = i == 0 ? sector : copy(sector, this);
            one->object().setLocalTurn(CheckIndexWiseAngle(i));
            one->colour = colours.at(i);
        }
    auto& record = person.saveCharacter;
    int colour = isForEyes                                     ? record.eyeColorId
                 : wheeltype == ColorWheelType::PantColorWheel ? record.whitepantColorId
                                                               : record.whiteshirtColorId;
    object().setLocalTurn(-CheckIndexWiseAngle(colour));
    object().setLocalPosition(colour < 0 ? parked() : defPos);
    pointer->setShown(colour >= 0);
}

/// Its first colour is on top, as the person now has it.
void RotateColorWheel::wheelMOve() {
    object().setLocalTurn(0);
    moveLocal(this, defPos, 0.5f).ease(Ease::backOut);
    pointer->show();
}
void RotateColorWheel::wheelReset() {
    moveLocal(this, parked(), 0.5f);
    pointer->hide();
}

void RotateColorWheel::dragged() {
    RotateUICircle::dragged();
    if (!touchingFinger().hasStayed) play(whheel_sound);
}

/// A tap on a colour brings that one to the top.
void RotateColorWheel::released() {
    constexpr float top = 90;
    float turn = object().localTurn();
    restNear(touchingFinger().hasStayed ? turn + top - fingerAngle() : turn);
}

void RotateColorWheel::chosen(int index) { SceneManagerCharacterMaker::instance->SetColor(index, wheeltype); }

// ---- Things

void ChracterMakerItem::dress(const CharacterMakerCharacter& like) {
    if (!person) person = copy(objectTemplate("core/people/person"), view)->get<CharacterMakerCharacter>();
    person->lookLike(like);
    putOn(*person, kind, imgindex);
}

void ChracterMakerItem::OnBtnClick() { SceneManagerCharacterMaker::instance->ChanegeSprite(kind, imgindex); }

bool putOn(CharacterMakerCharacter& person, ChaterSpriteType type, int index) {
    person.ChanegeSprite(type, index);
    auto& record = person.saveCharacter;
    using Type = ChaterSpriteType;
    if (type == Type::whiteShirt && index > 0 && record.whiteshirtColorId < 0)
        person.ChangeWhiteShirtColor(0);
    else if (type == Type::whitepant && index > 0 && record.whitepantColorId < 0)
        person.ChangeWhitePantColor(0);
    else if (type == Type::eye && record.eyeColorId < 0)
        person.ChangeEyeColor(0);
    else
        return false;
    return true;
}

void CharacterMakerContentLoader::enabled() {
    auto& person = *SceneManagerCharacterMaker::instance->currentCharater;
    for (int i = static_cast<int>(allItem.size()); i < person.count(kind); i++) {
        auto one = copy(item, content);
        one->kind = kind;
        one->imgindex = i;
        one->view->setLocalScale(zoom);
        one->view->setLocalPosition(lookAt * -zoom);
        allItem.push_back(one);
    }
    if (wheel) wheel->show(person);
    dressAll();
    markChosen();
}

void CharacterMakerContentLoader::dressAll() {
    for (auto& one : allItem) one->dress(*SceneManagerCharacterMaker::instance->currentCharater);
}

/// A white shirt is not the coloured one whose number the record still has, and the other way round.
void CharacterMakerContentLoader::markChosen() {
    auto& person = *SceneManagerCharacterMaker::instance->currentCharater;
    auto& record = person.saveCharacter;
    using Type = ChaterSpriteType;
    bool isWorn = kind == Type::shirt        ? record.colortopexit == 1
                  : kind == Type::whiteShirt ? record.colortopexit == 0
                  : kind == Type::pant       ? record.colorpantexit == 1
                  : kind == Type::whitepant  ? record.colorpantexit == 0
                                             : true;
    for (auto& one : allItem) one->select_board->setShown(isWorn && one->imgindex == person.GetItemIndex(kind));
}

void MenuIitemClick::OnbtnCLick() {
    SceneManagerCharacterMaker::instance->MenuBtnClick(panel->get<CharacterMakerContentLoader>());
}

}  // namespace character_maker
