#include "games/colouring/tap_tap_colouring/tap_tap_colouring.h"

#include "core/analytics/firebase_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "games/colouring/alive.h"
#include "games/colouring/soaking.h"

namespace tap_tap_colouring {

namespace {
SceneManagerTapTapColoring& game() { return *SceneManagerTapTapColoring::instance; }
}  // namespace

// ---- A region

void ColoringObject::started() { makeTouchable(object()); }

void ColoringObject::pressed() {
    for (auto& next : nextImage) next->show();
    if (std::exchange(isTouched, true)) return;
    play(game().audioSource, {.overlaps = true});
    colorImage ? soakIn(this, colorImage, touchingFinger().position()) : hide();
    game().newColoringPage->get<ColoringPage>()->OnColorItemTouched();
}

Vec2 ColoringObject::place() const { return imagePosition ? imagePosition->position() : get<Collider>()->bounds().middle(); }

// ---- A page

void ColoringPage::created() {
    coloringItems = object().allBelow<ColoringObject>(true);
    std::ranges::reverse(coloringItems);  // the bird begins with what is near
}

void ColoringPage::started() {
    obj = SceneManagerTapTapColoring::instance;
    run(StartCounter());
}

void ColoringPage::OnColorItemTouched() {
    obj->hideBird();
    stopRoutines();
    waitTime = 0;
    if (++itemsTouchedCounter < static_cast<int>(coloringItems.size())) {
        waitTime = 1;
        run(StartCounter());
    } else
        obj->finishPage();
}

Routine ColoringPage::StartCounter() {
    for (; waitTime <= 4; waitTime++) co_await seconds(1);
    AppearHint();
}

void ColoringPage::AppearHint() {
    waitTime = 0;
    auto next = std::ranges::find_if(coloringItems, [](auto& item) { return !item->isTouched && item->object().isActive(); });
    if (next == coloringItems.end() || !obj->bird) return;
    obj->bird->show();
    SoundManager::instance->PlaySFX(obj->birdSound);
    obj->bird->setLocalPosition((*next)->place());
}

// ---- The game

void SceneManagerTapTapColoring::created() {
    if (bird) birdSound = bird->get<AudioSource>();
}

void SceneManagerTapTapColoring::started() {
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    FirebaseManager::instance->LogEventSceneName();
    defaultButtonScale = buttons->child(0)->localScale();
    buttonsDefaultPos = buttons->position();
    coloringPageNumber = GameManager::instance->gameData.coloringPageNumber;
    if (coloringPageNumber < 0 || coloringPageNumber >= static_cast<int>(coloringPagesPrefabs.size())) coloringPageNumber = 0;
    LoadNextColoringPage();
    GetSceneNumber();
}

/// The new page slides over the old one.
void SceneManagerTapTapColoring::LoadNextColoringPage() {
    constexpr Vec2 beside{26, 0};
    auto old = newColoringPage;
    newColoringPage = copyAt(coloringPagesPrefabs.at(coloringPageNumber), old ? beside : Vec2{}, this);
    if (old) move(newColoringPage, {}, 0.5f).then([old] { old->destroy(); });
}

void SceneManagerTapTapColoring::hideBird() {
    if (!bird) return;
    SoundManager::instance->StopSfx(birdSound);
    bird->hide();
}

void SceneManagerTapTapColoring::finishPage() {
    move(buttons, buttonsMovePos->position(), 0.5f).ease(Ease::linear).onStart([this] { play(sounds.at(1)); }).then([this] {
        play(sounds.at(0));
        endParticle->show();
        endParticle->play();
        for (auto& thing : newColoringPage->allBelow<Alive>()) thing->celebrate();
        disableButtonClick = false;
        buttonAnimation = run(AnimateButtons());
    });
}

void SceneManagerTapTapColoring::NextButtonClick() {
    if (disableButtonClick) return;
    leavePage();
    coloringPageNumber = (coloringPageNumber + 1) % static_cast<int>(coloringPagesPrefabs.size());
    GameManager::instance->gameData.coloringPageNumber = coloringPageNumber;
    GameManager::instance->SaveGameData();
    LoadNextColoringPage();
}

void SceneManagerTapTapColoring::RestartButtonClick() {
    if (disableButtonClick) return;
    leavePage();
    LoadNextColoringPage();
}

void SceneManagerTapTapColoring::leavePage() {
    endParticle->stop();
    endParticle->hide();  // nothing coloured falls on the new page
    SoundManager::instance->PlayButtonSound();
    StopButtonsAnimation();
    disableButtonClick = true;
    move(buttons, buttonsDefaultPos, 0.5f).ease(Ease::linear);
}

// ---- The pulse of the two buttons

Routine SceneManagerTapTapColoring::AnimateButtons() {
    while (true) {
        pulse(0);
        co_await seconds(0.5f);
        pulse(1);
        co_await seconds(2);
    }
}

void SceneManagerTapTapColoring::pulse(int button) {
    auto one = buttons->child(button);
    scaleTo(one, one->localScale() * 1.2f, 1).ease(Ease::linear).loops(2, Loop::backAndForth);
}

void SceneManagerTapTapColoring::StopButtonsAnimation() {
    buttonAnimation.stop();
    for (int button : {0, 1}) {
        motion::stopAll(buttons->child(button));
        buttons->child(button)->setLocalScale(defaultButtonScale);
    }
}

// ---- What movements and buttons can call

void SceneManagerTapTapColoring::playUnlessBusy(const AudioClip& clip) {
    if (sound->isPlaying()) return;
    SoundManager::instance->PlaySFX(sound, clip);
}

void SceneManagerTapTapColoring::PlayGameOverSound() { playUnlessBusy(sounds.at(0)); }
void SceneManagerTapTapColoring::PlayShowSound() { playUnlessBusy(sounds.at(1)); }
void SceneManagerTapTapColoring::PlayCheerSound() { SoundManager::instance->PlaySFX(sound, sounds.at(2)); }

void SceneManagerTapTapColoring::GameOver() { OnTapTapColoringOver(); }

}  // namespace tap_tap_colouring
