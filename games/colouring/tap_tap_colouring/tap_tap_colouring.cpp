#include "games/colouring/tap_tap_colouring/tap_tap_colouring.h"

#include "core/analytics/analytics_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "games/colouring/alive.h"
#include "games/colouring/soaking.h"

namespace tap_tap_colouring {

namespace {
TapTapColouringGame& game() { return *TapTapColouringGame::instance; }
}  // namespace

// ---- A region

void Region::started() { makeTouchable(object()); }

void Region::pressed() {
    for (auto& next : nextImage) next->show();
    if (std::exchange(isTouched, true)) return;
    play(game().audioSource, {.overlaps = true});
    colourImage ? soakIn(this, colourImage, touchingFinger().position()) : hide();
    game().newColouringPage->get<TapTapColouringPage>()->onColourItemTouched();
}

Vec2 Region::place() const { return imagePlace ? imagePlace->position() : get<Collider>()->bounds().middle(); }

// ---- A page

void TapTapColouringPage::created() {
    colouringItems = object().allBelow<Region>(true);
    std::ranges::reverse(colouringItems);  // the bird begins with what is near
}

void TapTapColouringPage::started() {
    game = TapTapColouringGame::instance;
    run(startCounter());
}

void TapTapColouringPage::onColourItemTouched() {
    game->hideBird();
    stopRoutines();
    waitTime = 0;
    if (++itemsTouchedCounter < static_cast<int>(colouringItems.size())) {
        waitTime = 1;
        run(startCounter());
    } else
        game->finishPage();
}

Routine TapTapColouringPage::startCounter() {
    for (; waitTime <= 4; waitTime++) co_await seconds(1);
    appearHint();
}

void TapTapColouringPage::appearHint() {
    waitTime = 0;
    auto next = std::ranges::find_if(colouringItems, [](auto& item) { return !item->isTouched && item->object().isActive(); });
    if (next == colouringItems.end() || !game->bird) return;
    game->bird->show();
    SoundManager::instance->playOn(game->birdSound);
    game->bird->setLocalPosition((*next)->place());
}

// ---- The game

void TapTapColouringGame::created() {
    if (bird) birdSound = bird->get<AudioSource>();
}

void TapTapColouringGame::started() {
    SoundManager::instance->playMusic(music, true);
    AnalyticsManager::instance->logEventSceneName();
    defaultButtonScale = buttons->child(0)->localScale();
    buttonsHome = buttons->position();
    coloringPageNumber = GameManager::instance->gameData.coloringPageNumber;
    if (coloringPageNumber < 0 || coloringPageNumber >= static_cast<int>(pageTemplates.size())) coloringPageNumber = 0;
    loadNextColouringPage();
    getSceneNumber();
}

/// The new page slides over the old one.
void TapTapColouringGame::loadNextColouringPage() {
    constexpr Vec2 beside{26, 0};
    auto old = newColouringPage;
    newColouringPage = copyAt(pageTemplates.at(coloringPageNumber), old ? beside : Vec2{}, this);
    if (old) move(newColouringPage, {}, 0.5f).then([old] { old->destroy(); });
}

void TapTapColouringGame::hideBird() {
    if (!bird) return;
    SoundManager::instance->stopSound(birdSound);
    bird->hide();
}

void TapTapColouringGame::finishPage() {
    move(buttons, buttonsPlace->position(), 0.5f).ease(Ease::linear).onStart([this] { play(sounds.at(1)); }).then([this] {
        play(sounds.at(0));
        endParticle->show();
        endParticle->play();
        for (auto& thing : newColouringPage->allBelow<Alive>()) thing->celebrate();
        areButtonsLocked = false;
        buttonAnimation = run(animateButtons());
    });
}

void TapTapColouringGame::playNext() {
    if (areButtonsLocked) return;
    leavePage();
    coloringPageNumber = (coloringPageNumber + 1) % static_cast<int>(pageTemplates.size());
    GameManager::instance->gameData.coloringPageNumber = coloringPageNumber;
    GameManager::instance->saveGameData();
    loadNextColouringPage();
}

void TapTapColouringGame::playAgain() {
    if (areButtonsLocked) return;
    leavePage();
    loadNextColouringPage();
}

void TapTapColouringGame::leavePage() {
    endParticle->stop();
    endParticle->hide();  // nothing coloured falls on the new page
    SoundManager::instance->playButtonSound();
    stopButtonsAnimation();
    areButtonsLocked = true;
    move(buttons, buttonsHome, 0.5f).ease(Ease::linear);
}

// ---- The pulse of the two buttons

Routine TapTapColouringGame::animateButtons() {
    while (true) {
        pulse(0);
        co_await seconds(0.5f);
        pulse(1);
        co_await seconds(2);
    }
}

void TapTapColouringGame::pulse(int button) {
    auto one = buttons->child(button);
    scaleTo(one, one->localScale() * 1.2f, 1).ease(Ease::linear).loops(2, Loop::backAndForth);
}

void TapTapColouringGame::stopButtonsAnimation() {
    buttonAnimation.stop();
    for (int button : {0, 1}) {
        motion::stopAll(buttons->child(button));
        buttons->child(button)->setLocalScale(defaultButtonScale);
    }
}

// ---- What movements and buttons can call

void TapTapColouringGame::playUnlessBusy(const AudioClip& clip) {
    if (sound->isPlaying()) return;
    SoundManager::instance->playOn(sound, clip);
}

void TapTapColouringGame::playGameOverSound() { playUnlessBusy(sounds.at(0)); }
void TapTapColouringGame::playShowSound() { playUnlessBusy(sounds.at(1)); }
void TapTapColouringGame::playCheerSound() { SoundManager::instance->playOn(sound, sounds.at(2)); }

void TapTapColouringGame::gameOver() { onTapTapColouringOver(); }

}  // namespace tap_tap_colouring
