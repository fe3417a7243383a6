#include "petcare/mud_room/mud_pet.h"

#include "core/helpers/draw.h"
#include "core/pet/pet.h"
#include "engine/animator.h"
#include "petcare/closet/closet.h"
#include "world/costume.h"
#include "world/world.h"

namespace mud_room {

constexpr float forever = 1e9f;

constexpr float neighbourhood = 8;

void MudHole::started() { after(2.5f, &MudHole::tempt); }

void MudHole::caught(Movable& thing) {
    splash(thing.position());
    if (thing.get<MudPet>())
        after(0.35f, [this, who = Ref<Movable>(&thing)] {
            if (who) cheerFor(*who);
        });
}

void MudHole::cheerFor(const Movable& thing) const {
    for (auto& pet : findAll<MudPet>())
        if (pet != &thing && pet->isFree() && distance(pet->position(), position()) < neighbourhood) {
            pet->react("clap");
            pet->get<Figure>()->lookAt(&thing.object());
        }
}

void MudHole::tempt() {
    after(randomFloat(3, 5), &MudHole::tempt);
    std::vector<Ref<MudPet>> clean;
    for (auto& pet : findAll<MudPet>())
        if (pet->isFree() && !pet->isDirty() && distance(pet->position(), position()) < neighbourhood) clean.push_back(pet);
    if (!clean.empty()) randomOf(clean)->longFor(&object());
}

// ---- Reactions

void MudPet::created() {
    Person::created();
    auto head = object().child("Top");
    head->get<Top>()->refuses = "Tool, toy";
    head->get<OnPoint>()->offset = {0, 0.35f};                         // pets have high foreheads, with the eyes below
    head->setIndex(static_cast<int>(object().children().size()) - 1);  // over the mud
}

Ref<Movable> MudPet::hat() const {
    auto all = load();
    auto one = std::ranges::find_if(all, [](auto& thing) { return Kinds("Costume").has(thing->object()); });
    return one == all.end() ? nullptr : *one;
}

/// Not every hat is to its taste. It lies over the mud on the pet's forehead, where no clothes of a figure do.
void MudPet::loadChanged() {
    static const std::vector<const char*> answers{"giggle", "giggle", "hit", "no", "sad", "scared"};
    Person::loadChanged();
    auto now = hat();
    object().child("Clothes/Hat")->setShown(!now);
    object().child("HatOverMud")->get<Sprite>()->picture = now ? now->get<Costume>()->hat : Picture();
    if (now) get<Figure>()->clothe("hat", {});
    if (std::exchange(lastHat, now) != now && now) react(randomOf(answers));
}

void MudPet::react(const std::string& state, const AudioClip& sound, float seconds) {
    calm();
    reacting = state;
    heard = sound;
    if (sound) World::soundFrom(sound, position());
    reactionRoutine = run(play(state, seconds));
}

void MudPet::beginReaction(const std::string& state, const AudioClip& sound) {
    if (reacting == state) return;
    calm();
    reacting = state;
    heard = sound;
    if (sound) World::loop(sound, object());
    reactionRoutine = run(play(state, forever));
}

void MudPet::endReaction(const std::string& state) {
    if (reacting == state) calm();
}

Routine MudPet::play(std::string state, float length) {
    auto animator = get<Animator>();
    float time = 0;
    do {
        does(state);
        float once = std::max(animator->length(), 0.5f);
        co_await seconds(length > 0 ? std::min(once, length - time) : once);
        time += once;
    } while (time < length);
    reactionRoutine = {};
    calm();
}

void MudPet::longFor(Ref<Object> thing) {
    react("longing");
    get<Figure>()->lookAt(thing);
}

void MudPet::calm() {
    reactionRoutine.stop();
    if (dream) dream->hide();
    if (heard) World::endLoop(std::exchange(heard, {}), object());
    if (std::exchange(reacting, "").empty()) return;
    does("idle");
    get<Figure>()->lookAround();
}

void MudPet::tapped() {
    static const std::vector<std::pair<const char*, const char*>> answers{
        {"bye", "bye"}, {"i_love_you", "happy"}, {"waiting", "surprised"}, {"hungry", "hungry"}};
    if (auto in = spot(); in && in->tapped(*this)) return;
    auto& [state, mood] = randomOf(answers);
    react(state);
    say(mood);
}

// ---- Mud, foam, water

std::string MudPet::posture() const { return isInMud && !isCarried() && !isFalling() ? "sit" : Person::posture(); }

void MudPet::moved() {
    if (isCarried() || isFalling() || spot()) isInMud = false;
    if (isCarried() || isFalling()) calm();
    Person::moved();
}

void MudPet::landed(Ground& ground) {
    if (!dynamic_cast<MudHole*>(&ground)) return Person::landed(ground);
    isInMud = true;
    moved();
    getDirty();
    static const std::vector<const char*> poses{"happy", "giggle", "clap", "think"};
    react(randomOf(poses));
    say("laugh");
}

void MudPet::getDirty() {
    for (auto& one : object().allBelow<Mud>()) one->comeOn();
}

void MudPet::wash(float seconds) {
    for (auto& one : object().allBelow<Stain>()) one->fadeAway(seconds);
}

void MudPet::lather(Vec2 place, float radius, const Colour& colour) {
    constexpr float lasts = 3;
    for (auto& one : object().allBelow<Foam>())
        if (distance(one->position(), place) < radius) one->comeFor(lasts, colour);
}

void MudPet::wipe(Vec2 place, float radius) {
    for (auto& one : object().allBelow<Stain>())
        if (distance(one->position(), place) < radius) one->fadeAway();
}

void MudPet::dressUp(int costume) {
    worn = costume;
    if (auto old = hat()) old->spot()->pushOut(*old);
    auto& all = Closet::get().costumes;
    get<Pet>()->show(costume < 0 ? Outfit() : Outfit{all.at(costume).garments, costume});
    if (costume >= 0) react(all[costume].state);
}

void MudPet::strikePose() {
    static const std::vector<std::pair<const char*, const char*>> poses{
        {"happy", "happy"}, {"clap", "wow"},   {"nod", "ah"},   {"giggle", "laugh"},   {"dance", "sing"},
        {"bow", "hello"},   {"wave", "laugh"}, {"show", "wow"}, {"think", "surprised"}};
    auto& [pose, mood] = randomOf(poses);
    react(pose);
    say(mood);
}

// ---- Meals and sleep

/// It likes everything.
void MudPet::eat(Movable&) {
    react("eating", "munch");
    say("yum");
}

void MudPet::sleep() {
    calm();
    reacting = "sleep";
    reactionRoutine = run(fallAsleep());
}

Routine MudPet::fallAsleep() {
    does("sleep");
    co_await seconds(1.5f);
    heard = AudioClip("snore");
    World::loop(heard, object());
    lastDream = drawOther(static_cast<int>(dreams.size()), {lastDream});
    dreamPicture->picture = dreams.at(lastDream);
    constexpr Vec2 besideHead{0.9f, 2.5f};
    constexpr float overTheNight = -1.95f;
    dream->setParent(nullptr);
    dream->setPosition(position() + besideHead);
    dream->setDepth(overTheNight);
    dream->show();
    dream->setLocalScale(0.1f);
    scaleTo(dream, 1.15f, 0.5f).ease(Ease::backOut);
    co_await seconds(3.5f);
    World::endLoop(std::exchange(heard, {}), object());
    scaleTo(dream, 0.1f, 0.3f);
    co_await seconds(0.3f);
    dream->hide();
    co_await seconds(1.2f);
    does("yawn");
    say("yawn");
    co_await seconds(2.3f);
    reactionRoutine = {};
    calm();
}

}  // namespace mud_room
