/*
 * Fills the panels with things to wear, each shown on a small copy of the person on the stage.
 * Choosing a thing or a colour goes to the game, which changes the real person; the panels only
 * read that person and show the result. Buttons are made when a panel first opens and stay, but
 * their persons exist only while it is open. The wheel shares its panel's kind and stays out of
 * the way until there is something to colour.
 */
#include "games/dressup/character_maker/panels.h"

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/touch.h"
#include "games/dressup/character_maker/character_maker.h"

namespace character_maker {

// ---- The wheel

void ColourWheel::created() { startPlace = object().localPosition(); }

void ColourWheel::show(const MadePerson& person, PersonPart what) {
    kind = what;
    bool isForEyes = kind == PersonPart::eye;
    auto& colours = isForEyes ? person.eyeColours : person.allColour;
    // Only the first sector is there before the wheel has ever been shown. Later calls find all of
    // them and go straight on to the turn.
    if (object().children().size() == 1)
        for (int i = 0; i < totalCount; i++) {
            auto one = i == 0 ? sector : copy(sector, this);
            one->object().setLocalTurn(angleOf(i));
            one->colour = colours.at(i);
        }
    auto& record = person.saveCharacter;
    int colour = isForEyes                       ? record.eyeColorId
                 : kind == PersonPart::whitePant ? record.whitepantColorId
                                                 : record.whiteshirtColorId;
    // Turning back by the angle of the worn colour brings that colour to the top. A number below 0
    // means that there is none yet, so the wheel waits below.
    object().setLocalTurn(-angleOf(colour));
    object().setLocalPosition(colour < 0 ? parked() : startPlace);
    pointer->setShown(colour >= 0);
}

/// Its first colour is on top, as the person now has it.
void ColourWheel::rise() {
    object().setLocalTurn(0);
    moveLocal(this, startPlace, 0.5f).ease(Ease::backOut);
    pointer->show();
}
void ColourWheel::sink() {
    moveLocal(this, parked(), 0.5f);
    pointer->hide();
}

void ColourWheel::dragged() {
    ChoiceWheel::dragged();
    // A finger that rests on the wheel turns nothing and should make no sound.
    if (!touchingFinger().hasStayed) play(wheelSound);
}

void ColourWheel::chosen(int index) {
    playUnlessAnswered("drop");
    CharacterMakerGame::instance->setColour(index, kind);
}

// ---- Things

void Choice::dress(const MadePerson& like) {
    if (!person) person = copy(objectTemplate("core/people/person"), view)->get<MadePerson>();
    // First everything is taken over, then this one thing is exchanged. The other way round, the
    // copy would lose what it is meant to show.
    person->lookLike(like);
    putOn(*person, kind, index);
}

void Choice::sendAway() {
    if (person) person->destroy();
    // An empty reference makes the next dress create a new person.
    person = nullptr;
}

void Choice::choose() { CharacterMakerGame::instance->wear(kind, index); }

bool putOn(MadePerson& person, PersonPart type, int index) {
    person.changeSprite(type, index);
    auto& record = person.saveCharacter;
    using Type = PersonPart;
    // A first white shirt with colour -1 gets colour 0 and the answer is true; with colour 3 it
    // keeps that and the answer is false. Number 0 of the white clothes gets no colour, whereas
    // eyes do with any number.
    if (type == Type::whiteShirt && index > 0 && record.whiteshirtColorId < 0)
        person.changeWhiteShirtColour(0);
    else if (type == Type::whitePant && index > 0 && record.whitepantColorId < 0)
        person.changeWhitePantColour(0);
    else if (type == Type::eye && record.eyeColorId < 0)
        person.changeEyeColour(0);
    else
        return false;
    return true;
}

void ChoicePanel::enabled() {
    auto& person = *CharacterMakerGame::instance->person;
    // Starts after the buttons that exist, so opening the panel again adds none twice.
    for (int i = static_cast<int>(choices.size()); i < person.count(kind); i++) {
        auto one = copy(item, content);
        one->kind = kind;
        one->index = i;
        one->view->setLocalScale(zoom);
        // Moves the person so that the point to look at lies in the middle of the button: with (0,
        // 2.3) and a zoom of 2 it goes down by 4.6.
        one->view->setLocalPosition(lookAt * -zoom);
        choices.push_back(one);
    }
    if (wheel) wheel->show(person, kind);
    dressAll();
    markChosen();
}

void ChoicePanel::disabled() {
    for (auto& one : choices) one->sendAway();
}

void ChoicePanel::dressAll() {
    for (auto& one : choices) one->dress(*CharacterMakerGame::instance->person);
}

/// A white shirt is not the coloured one whose number the record still has, and the other way round.
void ChoicePanel::markChosen() {
    auto& person = *CharacterMakerGame::instance->person;
    auto& record = person.saveCharacter;
    using Type = PersonPart;
    bool isWorn = kind == Type::shirt        ? record.colortopexit == 1
                  : kind == Type::whiteShirt ? record.colortopexit == 0
                  : kind == Type::pant       ? record.colorpantexit == 1
                  : kind == Type::whitePant  ? record.colorpantexit == 0
                                             : true;
    // With shirt 2 in the record but a white one worn, the panel of coloured shirts marks nothing.
    for (auto& one : choices) one->mark->setShown(isWorn && one->index == person.getItemIndex(kind));
}

void Portrait::enabled() {
    auto asked = CharacterMakerGame::instance->personInQuestion();
    // The question may open with nobody to show, and then the portrait stays as it is.
    if (!asked) return;
    if (!person) person = copy(objectTemplate("core/people/person"), this)->get<MadePerson>();
    person->lookLike(*asked);
}

void ListArrow::goOn() {
    playClick();
    float end = list->position().x + list->window.x / 2;
    auto& things = list->content->children();
    // A thing counts as further on if its middle lies beyond the right edge of the window. If none
    // does, the list is at its end and returns to its first thing.
    bool hasMore = std::ranges::any_of(things, [end](auto& one) { return one->isShown() && one->position().x > end; });
    hasMore ? list->scrollTo(list->place() - list->window.x, 0.5f) : list->scrollTo(things.front(), 0.5f);
}

void PanelButton::open() { CharacterMakerGame::instance->open(panel->get<ChoicePanel>()); }

}  // namespace character_maker
