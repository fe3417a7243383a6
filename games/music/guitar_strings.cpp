#include "games/music/guitar_strings.h"

#include "core/character/rising_note.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

constexpr float buttonSize = 1.15f, folded = 0.6f;
constexpr float calling = 1.45f, raised = 0.3f, waiting = 0.95f;  // the pearl that is lit, and the others
constexpr float hidden = 3;                                       // so far below their place the pearls are out of sight
constexpr int scaleBegins = 6;                                    // the buttons of single notes, after the rhymes

namespace {

struct MelodyNote {
    int degree;   ///< of the scale
    int eighths;  ///< how long it lasts
};

std::vector<MelodyNote> readMelody(const std::string& score) {
    std::vector<MelodyNote> notes;
    for (size_t i = 0; i < score.size(); i++) {
        if (!std::isalpha(score[i])) continue;
        MelodyNote note{.degree = static_cast<int>(std::string_view("cdefgab").find(static_cast<char>(std::tolower(score[i])))),
                        .eighths = 1};
        if (i + 1 < score.size() && score[i + 1] == '\'') {
            note.degree += 7;
            i++;
        }
        if (i + 1 < score.size() && std::isdigit(score[i + 1])) note.eighths = score[++i] - '0';
        notes.push_back(note);
    }
    return notes;
}

}  // namespace

void GuitarStrings::playKey(Key key) {
    SoundManager::instance->playSFX(key->get<AudioSource>());
    auto index = std::ranges::find(colliders, key) - colliders.begin();
    swingString(static_cast<int>(index));
    Vec2 place = touchedPlace(key);
    generateNotePrefab(place, 1, key->object().parent()->parent());
    copyAt(sparkPrefab, place);
    if (auto campfire = findFirst<Campfire>()) campfire->hear();
}

void GuitarStrings::swingString(int index) { swing(colliders.at(index), 0.07f - 0.012f * static_cast<float>(index)); }

void GuitarStrings::strum(int degree) { swingString(degree / 2 % 4); }

void GuitarButtons::started() {
    PressedColliders::started();
    SoundManager::instance->playBackgroundMusic(bgMusic, true);
    campfire = findFirst<Campfire>();
    pearls->setLocalPosition({0, -hidden});
    for (int i = 0; i < scaleBegins; i++) places.push_back(colliders.at(i)->object().localPosition());
}

void GuitarButtons::disabled() { SoundManager::instance->setMusicVolume(1); }

void GuitarButtons::onRhymesButtonClick(int i) {
    Ref<Object> button = colliders.at(i)->objectPointer();
    if (isScaleButton(*button)) {
        SoundManager::instance->playSFX(audioSource.at(1), audioClips.at(i));
        showNote(i);
        if (i == nextNote) {
            putOut();
            callGuest();
        }
        if (currentButtonId < 0) guitarAnimator->play("guitar_nod");
        campfire->hear();
        return;
    }
    if (campfire->festival->isShown()) return;  // it is on its way out of sight
    bool isSame = i == currentButtonId;
    playing.stop();
    endRhyme();
    if (campfire->isComplete()) {
        playing = run(playFestival());
    } else if (!isSame) {
        showPearls();
        playing = run(playRhyme(i));
    }
}

void GuitarButtons::showPearls() {
    if (std::exchange(arePearlsShown, true)) return;
    moveLocal(pearls, {}, 0.6f).ease(Ease::backOut);
}

/// All buttons make room: now only the strings count, and they are larger.
Routine GuitarButtons::playFestival() {
    constexpr float away = 12, wholeGuitar = 12.2f;
    float larger = std::min(1.25f, mainCamera()->view().size().x / wholeGuitar);
    auto guitar = object().parent();
    moveLocal(this, {0, -away}, 0.6f).ease(Ease::quadIn);
    scaleTo(guitar, larger, 0.6f).ease(Ease::backOut);
    help->next = [this] { return HelpingHand::Move{above, below}; };
    party->show();
    co_await campfire->celebrate();
    party->hide();
    help->next = {};
    scaleTo(guitar, 1, 0.6f);
    co_await moveLocal(this, {}, 0.6f);
}

/// It lasts as long as its music, also when that is not heard.
Routine GuitarButtons::playRhyme(int i) {
    currentButtonId = i;
    SoundManager::instance->setMusicVolume(0);
    SoundManager::instance->playSFX(audioSource.at(0), audioClips.at(i));
    guitarAnimator->play("guitar_head");
    campfire->dance(i);
    sizeRhymes(folded);
    sizePearls(waiting);
    melody = run(playMelody(i));
    for (float rest = audioClips.at(i).length(); rest > 0; rest -= 0.5f) {
        pulse(colliders.at(i)->objectPointer());
        co_await seconds(0.5f);
    }
    endRhyme();
    if (campfire->isComplete()) co_await run(playFestival());
}

/// Its notes fill the whole length of the music. The child is not hurried: a light stays until its note is played, and then goes
/// to the one that sounds next.
Routine GuitarButtons::playMelody(int rhyme) {
    auto notes = readMelody(melodies.at(rhyme));
    int eighths = 0;
    for (auto& one : notes) eighths += one.eighths;
    float eighth = audioClips.at(rhyme).length() / static_cast<float>(eighths);
    for (auto& one : notes) {
        strings->strum(one.degree);
        if (nextNote < 0) lightUp(scaleBegins + one.degree);
        co_await seconds(eighth * static_cast<float>(one.eighths));
    }
}

void GuitarButtons::endRhyme() {
    if (currentButtonId < 0) return;
    melody.stop();
    putOut();
    sendGuestsHome();
    sizePearls(buttonSize);
    campfire->listen();
    SoundManager::instance->stopSfx(audioSource.at(0));
    SoundManager::instance->setMusicVolume(1);
    guitarAnimator->play("Idle");
    currentButtonId = -1;
    sizeRhymes(buttonSize);
}

void GuitarButtons::sizeRhymes(float others) {
    for (int i = 0; i < scaleBegins; i++) {
        motion::stopAll(colliders.at(i));  // it may still pulse
        scaleTo(colliders.at(i), i == currentButtonId ? buttonSize : others, 0.3f);
        moveLocal(colliders.at(i), i == currentButtonId ? corner->localPosition() : places[i], 0.4f);
    }
}

void GuitarButtons::sizePearls(float size) {
    for (size_t i = scaleBegins; i < colliders.size(); i++) scaleTo(colliders[i], size, 0.3f);
}

void GuitarButtons::lightUp(int button) {
    nextNote = button;
    auto pearl = colliders.at(button)->objectPointer();
    moveLocal(pearl, {pearl->localPosition().x, raised}, 0.25f).ease(Ease::backOut);
    light->setLocalPosition({pearl->localPosition().x, raised});
    light->show();
    scaleTo(pearl, calling, 0.25f).ease(Ease::backOut);
    help->next = [pearl] { return HelpingHand::Move{pearl}; };
}

void GuitarButtons::putOut() {
    if (nextNote < 0) return;
    auto pearl = colliders.at(nextNote);
    scaleTo(pearl, waiting, 0.25f);
    moveLocal(pearl, {pearl->object().localPosition().x, 0}, 0.25f);
    light->hide();
    help->next = {};
    nextNote = -1;
}

/// One after the other. Once all are there they leap together.
void GuitarButtons::callGuest() {
    auto& all = guests.at(currentButtonId)->children();
    if (guestsHere == 0) showOtherRhymes(false);
    if (guestsHere == all.size()) {
        for (auto& one : all) one->get<Animator>()->play("hop");
        return;
    }
    auto guest = all[guestsHere++];
    guest->show();
    guest->get<Animator>()->play("appear");
    copyAt(objectTemplate("core/effects/success"), guest->position() + Vec2{0, 1});
}

void GuitarButtons::sendGuestsHome() {
    for (auto& one : guests.at(currentButtonId)->children()) one->hide();
    guestsHere = 0;
    showOtherRhymes(true);
}

void GuitarButtons::showOtherRhymes(bool isShown) {
    for (int i = 0; i < scaleBegins; i++)
        if (i != currentButtonId) colliders.at(i)->object().setShown(isShown);
}

void GuitarButtons::pulse(Ref<Object> button) {
    scaleTo(button, 1, 0.1f);
    scaleTo(button, buttonSize, 0.1f).after(0.1f);
}

/// The button of a note hops, its string swings, and the note flies up.
void GuitarButtons::showNote(int button) {
    auto key = colliders.at(button)->objectPointer();
    key->get<Animator>()->play("hop");
    strings->strum(button - scaleBegins);
    RisingNote::rise(note, key->position() + Vec2{0, 0.6f}, 0.9f, object().parent());
}
