/*
 * Leads the band through its whole show: waking, playing, collecting stars, the encore and sleep
 * again. gamePlayStart() is the clock: it plays round after round and awaits encore() in the same
 * loop, so the usual tune rests meanwhile. Taps on instruments come in from the side and change
 * what the next notes sound like. `isEncore` is shared by both sides: it turns frame() to
 * conducting, lets cheer() send rockets and makes taps on instruments count for nothing.
 */
#include "games/music/music_band/scene_manager_music_band.h"

#include <cmath>

#include "core/button/pull_out.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/group.h"
#include "engine/touch.h"

namespace music_band {

constexpr float away = 10;  // so far above their place the instruments are out of sight

void SceneManagerMusicBand::started() {
    lightButton->onTap.add(this, [this] { bgOnOff(); });
    for (size_t i = 0; i < instrumentsButtons.size(); i++)
        instrumentsButtons[i]->onTap.add(this, [this, i] { instrumentChangeValuePass(static_cast<Instrument>(i)); });
    // The members need their seats before the first round starts below.
    standAt(0);
    for (size_t i = 0; i < character.size(); i++) character[i]->changeMusic(static_cast<int>(i));
    help->next = [this] { return nextMove(); };
    run(gamePlayStart());
    SoundManager::instance->stopBgMusic();
}

// ---- The band wakes up

Ref<BandMember> SceneManagerMusicBand::nextSleeper() const {
    auto found = std::ranges::find_if(character, [](auto& member) { return member->isAsleep; });
    return found == character.end() ? nullptr : *found;
}

HelpingHand::Move SceneManagerMusicBand::nextMove() const {
    // First whoever still sleeps, in playing order, then the drum until an instrument has been
    // chosen, and after that an empty move.
    if (auto sleeper = nextSleeper()) return {sleeper};
    if (!hasChosen) return {instrumentsButtons.at(static_cast<int>(Instrument::drum))};
    return {};
}

/// A child that only looks on hears the band as well.
void SceneManagerMusicBand::frame() {
    constexpr float patience = 7;
    // isEncore stays set until endShow() is over, so nobody is woken behind the curtain.
    if (isEncore) return conduct();
    auto sleeper = nextSleeper();
    if (!sleeper || standstill.count() < patience) return;
    // The count has to begin anew, or the next frame would wake the next sleeper at once.
    standstill.end();
    sleeper->wake();
    sleeper->playSound();
}

/// Whoever the finger comes to plays its note and leaps.
void SceneManagerMusicBand::conduct() {
    auto pointedAt = isFingerAtWork() ? memberAt(pointer().position()) : nullptr;
    // Remembers the new member even if it is null. A finger that rests plays one note, and one
    // that leaves and comes back plays another.
    if (std::exchange(conducted, pointedAt) == pointedAt || !pointedAt) return;
    pointedAt->playSound();
    pointedAt->get<Animator>()->play("hooray");
    cheer(pointedAt->position());
}

Ref<BandMember> SceneManagerMusicBand::memberAt(Vec2 place) const {
    constexpr float near = 1.6f;
    // Height does not matter. With a member at x = 3, a finger at 4.5 is near enough and one at
    // 4.7 is not; if two are near, the earlier in the order wins.
    for (auto& member : character)
        if (std::abs(member->position().x - place.x) < near) return member;
    return nullptr;
}

void SceneManagerMusicBand::wokenUp() {
    auto sleepers = std::ranges::count_if(character, [](auto& member) { return member->isAsleep; });
    // The dusk keeps the share of those asleep: 2 of 7 leave about 0.29.
    fade(dusk, static_cast<float>(sleepers) / static_cast<float>(character.size()), 0.8f);
    if (sleepers) return;
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    play(arrives);
    // A relative move, which encore() takes back with the same distance upwards. One without the
    // other would leave the instruments in the wrong place for the next show.
    moveBy(hanging, {0, -away}, 0.9f).ease(Ease::backOut);
}

// ---- It plays

Routine SceneManagerMusicBand::gamePlayStart() {
    for (;;) {
        for (auto& member : character) {
            // Skipped without a wait, so the tune is shorter while some sleep.
            if (member->isAsleep) continue;
            member->playSound();
            for (auto& other : character)
                if (other != member) other->get<Figure>()->lookAt(member->objectPointer());
            co_await seconds(0.5f);
        }
        if (!nextSleeper()) {
            for (auto& one : audience) one->play("happy");
            for (auto& member : character) {
                member->get<Figure>()->lookAround();
                member->get<Animator>()->play("hooray");
            }
            // Counts the instrument chosen for all. One pulled onto a single member leaves
            // `played` as it is and earns no star.
            hear(played);
            answerRound();
        }
        // Also needed while all sleep: the loop above then never waits, and without this pause the
        // routine would not give control back.
        co_await seconds(0.5f);
        if (heard.size() < instrumentsButtons.size()) continue;
        co_await seconds(1.5f);
        co_await run(encore());
    }
}

/// It gets a star, and with six of them the encore begins.
void SceneManagerMusicBand::hear(Instrument instrument) {
    // The set turns down an instrument it already holds, so its star appears once per show.
    if (!heard.insert(instrument).second) return;
    // child() takes names too, and a bare 0 could also pass for a null pointer.
    auto star = instrumentsButtons.at(static_cast<size_t>(instrument))->object().child(size_t(0));
    star->show();
    star->get<Animator>()->play("appear");
    play(AudioClip("star"));
}

/// All play the same: the whole place comes alive.
void SceneManagerMusicBand::answerRound() {
    int first = character.front()->musicType;
    // One member with an instrument of its own is enough to hold the wonder back.
    if (std::ranges::any_of(character, [first](auto& member) { return member->musicType != first; })) return;
    auto wonder = wonders.at(first);
    copyAt(wonder, wonder->position(), air);
    shake(places, {0, 0.18f}, 0.6f);
}

/// The band as the child has put it together marches through all the places it has found. Under the open sky all leap at once.
Routine SceneManagerMusicBand::encore() {
    // Emptied here so that the next encore has to be earned with all instruments again.
    heard.clear();
    for (auto& button : instrumentsButtons) button->object().child(size_t(0))->hide();
    isEncore = true;
    conducted = nullptr;
    takeOwnInstruments();
    moveBy(hanging, {0, away}, 0.6f);
    co_await run(march());
    // One past the last instrument: with six of them this is index 6, so `places` and `formations`
    // each need a seventh entry.
    leapTo(static_cast<int>(instrumentsButtons.size()));
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    for (int i = 0; i < 3; i++) {
        co_await seconds(0.9f);
        for (auto& member : character) {
            member->playSound();
            member->star();
        }
    }
    co_await seconds(1.3f);
    co_await run(endShow());
    isEncore = false;
}

/// Whoever has none gets one that nobody plays yet.
void SceneManagerMusicBand::takeOwnInstruments() {
    std::set<int> taken;
    for (auto& member : character) taken.insert(member->own);
    for (auto& member : character) {
        // With own values 2, -1, -1 the second member gets 0 and the third 1. A borrowed
        // instrument goes into `taken` but not into `own`, so it lasts only until the next change.
        int free = 0;
        while (taken.contains(free)) free++;
        if (member->own < 0) taken.insert(free);
        member->changeMusic(member->own < 0 ? free : member->own);
    }
}

Routine SceneManagerMusicBand::march() {
    constexpr float beat = 0.27f;
    standAt(0);
    for (size_t place = 0; place < instrumentsButtons.size(); place++) {
        for (auto& member : character) member->get<Animator>()->play("march");
        co_await run(marchTo(static_cast<int>(place)));
        for (auto& member : character) {
            // While a finger is down, conduct() chooses the notes; the beat goes on without them.
            if (!isFingerAtWork()) member->playSound();
            co_await seconds(beat);
        }
        for (auto& one : audience) one->play("happy");
    }
}

/// What they leave glides out of view, and the next place comes with its post.
Routine SceneManagerMusicBand::marchTo(int place) {
    constexpr float width = 25, time = 1;
    auto next = places->object().child(place);
    // The band may already be at this place, and then there is nothing to slide.
    if (next->isShown()) co_return;
    next->get<Group>()->colour.a = 1;
    next->setLocalPosition({width, 0});
    next->show();
    // The post starts half a width off, on the seam between both places. All move one width in the
    // same time and at an even pace, so it stays there: halfway, the places are at 12.5 and -12.5
    // and the post at 0.
    post->setPosition({width / 2, 0});
    post->show();
    for (auto& left : places->object().children()) {
        if (left == next || !left->isShown()) continue;
        motion::stopAll(left->get<Group>());
        // Hidden and put back to the origin, because leapTo() sets no position for a place it goes
        // to.
        moveLocal(left, {-width, 0}, time).ease(Ease::linear).then([left] {
            left->hide();
            left->setLocalPosition({});
        });
    }
    moveLocal(post, {-width / 2, 0}, time).ease(Ease::linear);
    co_await moveLocal(next, {}, time).ease(Ease::linear);
    post->hide();
}

/// All bow. Behind the curtain they go to sleep.
Routine SceneManagerMusicBand::endShow() {
    constexpr float high = 11.5f, falls = 0.7f;
    for (auto& member : character) member->get<Animator>()->play("bow");
    for (auto& one : audience) one->play("happy");
    play(AudioClip("yay"));
    co_await seconds(1.7f);
    curtain->setLocalPosition({0, high});
    curtain->show();
    play(AudioClip("curtain"));
    // Awaited, so that the change of place and the falling asleep happen only once the curtain is
    // down.
    co_await moveLocal(curtain, {}, falls).ease(Ease::quadIn);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    places->goTo(0);
    standAt(0);
    played = Instrument::harp;
    // Full dusk matches what wokenUp() works out when everybody sleeps.
    fade(dusk, 1, 0.5f);
    for (auto& member : character) member->fallAsleep();
    co_await seconds(1.4f);
    play(AudioClip("curtain"));
    co_await moveLocal(curtain, {0, high}, falls).ease(Ease::quadIn);
    curtain->hide();
}

void SceneManagerMusicBand::cheer(Vec2 place) {
    constexpr float sky = 3;
    if (isEncore) copyAt(rocket, {place.x, sky});
}

void SceneManagerMusicBand::changed() {
    constexpr size_t perChick = 3;
    // Changes 3, 6 and 9 bring chicks 0, 1 and 2; change 4 leaves a remainder and brings none.
    // Once all have come, further changes do nothing here.
    if (++changes % perChick || changes / perChick > chicks.size()) return;
    auto chick = chicks.at(changes / perChick - 1);
    chick->object().show();
    chick->play("happy");
    audience.push_back(chick);
    play(arrives);
    if (chick == chicks.back()) copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
}

void SceneManagerMusicBand::instrumentChangeValuePass(Instrument assigned) {
    if (isEncore) return;  // it is on its way out of sight
    changed();
    hasChosen = true;
    play(tap2);
    // Let go away from every member, the instrument goes to the whole band, just as after a tap.
    if (auto member = PullOut::place ? memberAt(*PullOut::place) : nullptr) {
        // Kept in `own` as well, since a later choice for all replaces what the member plays, and
        // the encore gives it back.
        member->own = static_cast<int>(assigned);
        member->changeMusic(member->own);
        return member->star();
    }
    played = assigned;
    characterInstrumentChange(static_cast<int>(assigned));
}

void SceneManagerMusicBand::characterInstrumentChange(int index) {
    for (auto& member : character) member->changeMusic(index);
    leapTo(index);
}

void SceneManagerMusicBand::leapTo(int place) {
    places->goTo(place);
    standAt(place);
    for (auto& member : character) {
        // A motion still running would pull the member off the seat it is given next.
        motion::stopAll(member);
        member->object().setLocalPosition({});
        member->object().setLocalScale(0.85f);  // pops up there, rather than through the others
        scaleTo(member, 1, 0.35f).ease(Ease::backOut);
        member->get<Animator>()->play("jump");
    }
}

void SceneManagerMusicBand::standAt(int place) {
    auto& formation = formations.at(place);
    formation->show();
    // Moved before the other formations are hidden, as members left below one would vanish with
    // it. The formation needs a seat for each member.
    for (size_t i = 0; i < character.size(); i++) character[i]->object().setParent(formation->child(i), false);
    for (auto& other : formations)
        if (other != formation) other->hide();
}

void SceneManagerMusicBand::bgOnOff() {
    lightOn = !lightOn;
    // Only the second entry is switched; the first stays as it is.
    lightSprite.at(1)->setShown(lightOn);
    bgObject.at(1)->setShown(lightOn);
    nightShow->setShown(!lightOn);
}

void ClothesChanger::started() {
    col = get<Collider>();
    run(tap());
}

Routine ClothesChanger::tap() {
    // Runs at the start too, so with several costumes the first one worn is number 1, not 0.
    count = (count + 1) % static_cast<int>(clothes.size());
    dress(sprite, clothes[count].ChangeSprit);
    play(SceneManagerMusicBand::instance->tap);
    // Without its collider it takes no tap for 0.3 seconds, so two changes cannot overlap.
    col->setOn(false);
    co_await seconds(0.3f);
    col->setOn(true);
}

}  // namespace music_band
