#include "games/search/hat_shuffle/hat_shuffle.h"

#include <cmath>

#include "core/analytics/firebase_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"

namespace hat_shuffle {

using Show = SceneManagerCoconutCurumba;

// ---- The fruit

void CurumbaFruit::All_part_On() {
    for (auto& part : {f_part2, f_part3, f_part4}) part->show();
}

void CurumbaFruit::bite() { play(Show::instance->bite_sound, {.overlaps = true}); }

Routine CurumbaFruit::eat() {
    std::vector<Ref<Object>> eaten{f_part1, f_part2, f_part3};
    All_part_On();
    co_await seconds(1);
    for (auto& part : eaten) {
        bite();
        part->hide();
        co_await seconds(0.5f);
    }
    bite();
    destroy();
}

// ---- The hats

void Hat::created() {
    colliDer = get<Collider>();
    colliDer->setOn(false);
}

void Hat::Hat_sound() { play(Show::instance->effect_sound, {.overlaps = true}); }

Tween Hat::pass(Vec2 to, bool isInFront, float seconds) {
    Ref<Object> whole = object().parent();
    Vec2 from = whole->localPosition();
    int steps = isInFront ? 3 : -3;
    float bow = isInFront ? -0.32f : 0.55f, growth = isInFront ? 0.08f : -0.14f;
    shiftOrder(whole, steps);
    auto go = [=](float share) {
        float arc = std::sin(share * 3.14159f);
        whole->setLocalPosition(mix(from, to, share) + Vec2{0, bow * arc});
        whole->setLocalScale(1 + growth * arc);
    };
    return number(0, 1, seconds, go).ease(Ease::sineInOut).then([whole, steps] { shiftOrder(whole, -steps); });
}

bool Hat::hidesFruit() const {
    auto& fruit = Show::instance->temp_obj;
    return fruit && fruit->parent() == &object();
}

void Hat::pressed() {
    auto& show = *Show::instance;
    if (std::exchange(show.can_tap_hat, true)) return;
    show.hint->hide();
    SoundManager::instance->PlayButtonSound();
    colliDer->setOn(false);
    if (hidesFruit())
        run(showFruit());
    else
        run(showNothing());
}

Routine Hat::showFruit() {
    Ref<Show> show = Show::instance;
    show->Hat_Collider_Off();
    show->temp_obj->setParent(nullptr);
    co_await lift();
    shiftOrder(show->temp_obj, 13);
    show->char_anim->play("excitement");
    play(show->expression_sound);
    co_await tilt();
    play(show->right_sound);
    show->After_find_task();
    co_await seconds(5);
    co_await straighten();
    co_await sink();
}

Routine Hat::showNothing() {
    Ref<Show> show = Show::instance;
    co_await lift();
    copyAt(show->nothing, position());
    co_await tilt();
    show->char_anim->play("sad");
    play(show->no_sound);
    co_await seconds(1);
    co_await straighten();
    co_await sink();
    colliDer->setOn(true);
    show->can_tap_hat = false;
}

// ---- The show

void Show::started() {
    dealFruits();
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    GameStart();
    FirebaseManager::instance->LogEventSceneName();
    GetSceneNumber();
}

/// In any order; the board shows them in that of the turns.
void Show::dealFruits() {
    int count = static_cast<int>(progress_item.size());
    for (int i = 0; i < count; i++) {
        int j = randomInt(0, count);
        Vec2 place = progress_item[i]->position();
        progress_item[i]->setPosition(progress_item[j]->position());
        progress_item[j]->setPosition(place);
        std::swap(progress_item[i], progress_item[j]);
        std::swap(item_prefabs.at(i), item_prefabs.at(j));
    }
    for (auto& item : progress_item) {
        item->get<Visual>()->colour.a = 0.5f;
        item->child(0)->hide();
    }
}

Routine Show::welcome() {
    can_tap_hat = false;
    play(hi_sound);
    hat_position_set();
    auto guest = randomOf(character_List);
    character = guest;
    char_anim = guest->anim;
    temp_obj = copyAt(item_prefabs.at(item_count), guest->left_hand_trans->position(), guest->left_hand_trans);
    char_anim->play("walk");
    hostsPlay("devire_welcome2");
    play(appear_sound);
    co_await move(character, {3, character->position().y}, 3);
    char_anim->play("idle");
    zaz_hat->hide();
    allHat->setParent(nullptr, false);
    letHatsFall("hats_falling");
    co_await seconds(2.2f);
    co_await Cocomut_move();
    co_await shuffleHats();
    Thinking_Anim_play();
}

void Show::hat_position_set() {
    zaz_hat->show();
    allHat->setParent(zaz_hat, false);
    hat_Anim->play("hats_default");
}

void Show::letHatsFall(const std::string& state) {
    hat_Anim->setOn(true);
    hat_Anim->play(state);
    for (float delay : {0.3f, 0.8f, 1.3f}) play(fall_sound, {.overlaps = true, .delay = delay});
}

Routine Show::Cocomut_move() {
    temp_hat_id = randomInt(0, static_cast<int>(hats.size()));
    auto hat = hats[temp_hat_id];
    play(wand_sound);
    hostsPlay("lahir_wand");
    co_await seconds(isFirstTurn() ? 2 : 0.8f);
    copyAt(magic, hat->position() + Vec2{0, 1});
    co_await hat->lift();
    co_await hat->tilt();
    play(move_sound);
    temp_obj->setParent(nullptr);
    shiftOrder(temp_obj, 13);
    turnTo(temp_obj, 0, 0.5f);
    co_await jump(temp_obj, hat->position() + Vec2{0, 0.1f}, 1.6f, 1, 0.5f);
    shiftOrder(temp_obj, -13);
    co_await hat->straighten();
    co_await hat->sink();
    temp_obj->setParent(hat);
}

Routine Show::shuffleHats() {
    if (isFirstTurn()) {
        co_await seconds(1);
        play(wand_sound);
        hostsPlay("lahir_wand");
        hat_Anim->play("hats_enchanted");
        co_await seconds(3.5f);
    }
    run(swapHats(randomOf(hat_Shuffels_name)));
    char_anim->play("swap");
    hostsPlay("zaz hats shuffle");
    co_await seconds(4.9f);
    Hat_Collider_On();
}

/// At the end each is at its own place again and the fruit below the one that stands where it went: they look the same.
Routine Show::swapHats(std::string swaps) {
    hat_Anim->setOn(false);
    std::vector<Vec2> places;
    for (auto& hat : hats) places.push_back(hat->object().parent()->localPosition());
    float each = 4.7f / static_cast<float>((swaps.size() + 1) / 3);
    for (size_t i = 0; i < swaps.size(); i += 3) {
        auto one = hats.at(swaps[i] - '1'), other = hats.at(swaps[i + 1] - '1');
        Vec2 from = one->object().parent()->localPosition(), to = other->object().parent()->localPosition();
        one->Hat_sound();
        one->pass(to, true, each - 0.15f);
        other->pass(from, false, each - 0.15f);
        co_await seconds(each);
    }
    Vec2 found = temp_obj->parent()->parent()->localPosition();
    for (size_t i = 0; i < hats.size(); i++) {
        hats[i]->object().parent()->setLocalPosition(places[i]);
        if (distance(places[i], found) < 0.1f) temp_obj->setParent(hats[i], false);
    }
}

void Show::Thinking_Anim_play() {
    play(thinking_Sound);
    char_anim->play("thinking");
    hostsPlay("devire_thinking");
    if (std::exchange(hand_show, true)) return;
    hint->setPosition(randomOf(hats)->position() + Vec2{0, 0.9f});
    hint->show();
}

void Show::After_find_task() {
    if (randomInt(0, 4) == 0)
        run(sendToZaz());
    else
        Exit_Character();
}

/// A joke of the hosts: the fruit is gone again, and sits under Zaz's own hat.
Routine Show::sendToZaz() {
    co_await seconds(0.5f);
    hostsPlay("lahir_wand");
    play(wand_sound);
    co_await seconds(2);
    char_anim->play("sad");
    play(sad_sound);
    copyAt(nothing, temp_obj->position());
    temp_obj->setParent(zaz_yellow_hat->parent());
    temp_obj->setPosition(zaz_yellow_hat->position() + Vec2{0, 0.5f});
    temp_obj->get<Visual>()->order = zaz_yellow_hat->get<Visual>()->order - 1;
    co_await seconds(1.5f);
    play(hat_open_sound);
    hostsPlay("zaz hat opening");
    co_await seconds(1.6f);
    Exit_Character();
}

Routine Show::celebrate() {
    copyAt(confeti_partical, {0, 6});
    play(happy_Sound);
    char_anim->play("dance");
    hostsPlay("devire_dance");
    temp_obj->setParent(nullptr);
    moveToLayer(temp_obj, Layer("UIDown"));
    shiftOrder(temp_obj, 80);
    scaleTo(temp_obj, 2, 2);
    co_await move(temp_obj, {0, 0}, 2);
    play(tada_sound);
    overlay->show();
    temp_obj->get<CurumbaFruit>()->Fruit_Eat_Animation();
    co_await seconds(3);
    overlay->hide();
    char_anim->play("walk");
    play(appear_sound);
    after(1, &Show::EndTask);
    letHatsFall("hats_reset");
    co_await move(character, {-15, character->position().y}, 2.5f);
    character->setPosition({15, character->position().y});
    hat_position_set();
    if (item_count < 3) GameStart();
}

void Show::EndTask() {
    play(tik_sound);
    auto& item = progress_item.at(item_count);
    fade(item->get<Visual>(), 1, 0.1f);
    item->child(0)->show();
    if (++item_count == 3) GameOver();
}

void Show::hostsPlay(const std::string& state) {
    for (auto& host : zazAnim) host->play(state);
}

void Show::setTouchable(bool on) {
    for (auto& hat : hats) hat->colliDer->setOn(on);
}

}  // namespace hat_shuffle
