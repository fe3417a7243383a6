#include "colouring_studio/main_menu/main_menu.h"

#include "colouring_studio/host/game_initializer.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace colouring_studio {

// ---- Somebody on a page

void CharacterSelectionHandler::created() { model()->Play(model()->who()->isColored() ? "dance" : "reach"); }

void CharacterSelectionHandler::tapped() {
    play(tap);
    play(model()->who()->characterSound);
    MainMenuUIController::instance->OnCharacterButtonClicked(model()->who());
}

// ---- The wheel

void WheelButton::pressed() { startPosition = pointer().position(); }

void WheelButton::released() {
    constexpr float tap = 0.4f;
    float way = pointer().position().x - startPosition.x;
    bool isTap = std::abs(way) < tap;
    turn((isTap ? startPosition.x > position().x : way < 0) ? 1 : -1);
}

void WheelButton::turn(int by) {
    if (isLocked || GameSceneManager::instance->isChanging()) return;
    int count = int(MainMenuUIController::instance->pages.size());
    isLocked = true;
    currentIndex = (currentIndex + by + count) % count;
    turnBy(this, ANGLE_DEGREES * float(by), ROTATE_ANIM_DURATION).ease(Ease::backOut);
    OnWheelMoveStarted(currentIndex);
}

// ---- The menu

void MainMenuUIController::created() {
    if (!GameInitializer::isHosting(GameMode::Menu)) return;
    for (int i = 0; i < int(pages.size()); i++) pages[i].page->setShown(i == shown);
    wheel->currentIndex = shown;
    wheel->object().setLocalTurn(WheelButton::ANGLE_DEGREES * float(shown));
    wheel->OnWheelMoveStarted.listen(this, [this](int to) { run(ChangePage(to)); });
}

void MainMenuUIController::started() {
    if (GameSceneManager::instance) GameSceneManager::instance->SetCurrentGameplaySceneAsPerCategory(pages.at(shown).category);
}

/// The old page sinks, and the next one comes up.
Routine MainMenuUIController::ChangePage(int to) {
    constexpr Vec2 below{0, -11};
    play(turning);
    auto before = pages[shown].page, next = pages[to].page;
    shown = to;
    GameSceneManager::instance->SetCurrentGameplaySceneAsPerCategory(pages[to].category);
    co_await moveLocal(before, below, 0.45f).ease(Ease::backIn);
    before->hide();
    next->setLocalPosition(below);
    next->show();
    play(pages[to].greeting);
    co_await moveLocal(next, {}, 0.6f).ease(Ease::backOut);
    wheel->isLocked = false;
}

/// While the pages change, nobody of the old one is taken into the game of the next.
void MainMenuUIController::OnCharacterButtonClicked(Ref<CharacterSO> character) {
    if (wheel->isLocked) return;
    selectedCharacter = character;
    if (!character->isColored()) return RequestDrawMode();
    modeSelectionPanel->show();
    for (auto& [place, state] : {std::pair{drawingModel, "idle"}, std::pair{playingModel, "dance"}}) {
        for (auto& old : place->children()) old->destroy();
        place->hide();
        auto shows = createObject("Model", place)->add<CharacterModel>();
        shows->somebody = character;
        shows->state = state;
        shows->isPatient = true;
        place->show();
        shows->fill({4.1f, 4.4f});
    }
}

void MainMenuUIController::RequestDrawMode() {
    Close();
    PlayerVariableSO::value = CharacterSelectionController::selectedCharacter = selectedCharacter;
    SoundManager::instance->PlaySfxSound(std::string("CharacterButton"));
    CommonCallbacks::OnGameModeChangeRequested(GameMode::Draw);
}

void MainMenuUIController::RequestGameMode() {
    Close();
    PlayerVariableSO::value = selectedCharacter;
    CommonCallbacks::OnGameModeChangeRequested(GameMode::Gameplay);
}

}  // namespace colouring_studio
