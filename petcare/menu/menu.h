#pragma once
#include "core/grown_ups/rate_us.h"
#include "core/links/page_link.h"
#include "core/pet/pet.h"
#include "engine/animator.h"
#include "engine/interface/scroll_view.h"
#include "engine/sprite.h"

namespace menu {

/// A room of the house. One that does not exist yet has its shutters closed.
class RoomDoor : public Tappable {
public:
    COMPONENT(RoomDoor, Tappable, sceneName, shutter)
    std::string sceneName;  ///< none for the room that opens the panel of games
    Ref<Object> shutter;

    bool isOpen() const { return sceneName.empty() || sceneExists(sceneName); }
    void started() override { shutter->setShown(!isOpen()); }

protected:
    void tapped() override;
};

/// Shows one of the small games and opens their panel there.
class GameSign : public Tappable {
public:
    COMPONENT(GameSign, Tappable, game)
    std::string game;  ///< its scene

protected:
    void tapped() override;
};

/// One of the pets before the house; a tap chooses it.
class WaitingPet : public Tappable {
public:
    COMPONENT(WaitingPet, Tappable)

protected:
    void tapped() override;
};

/// What grown-ups can switch here.
class GrownUpPage : public Component {
public:
    COMPONENT(GrownUpPage, Component, soundSwitch, musicSwitch, switchPictures)
    OPERATIONS(GrownUpPage, toggleSound, toggleMusic)
    Ref<Sprite> soundSwitch, musicSwitch;
    std::vector<Picture> switchPictures;  ///< on, off
    void toggleSound();
    void toggleMusic();
    void enabled() override;
};

/// Leads to where the app gets its stars. Who was there is not asked for them again.
class StarsLink : public PageLink {
public:
    COMPONENT(StarsLink, PageLink)

protected:
    void openPage() const override;
};

/// Leads to a film of the maker, or to all of them.
class FilmsLink : public PageLink {
public:
    COMPONENT(FilmsLink, PageLink)

protected:
    void openPage() const override;
};

class PetMenu : public RateUsManager {
public:
    MANAGER(PetMenu, RateUsManager, row, babies, pacifier, pacifierInMouth, gamesPanel, signs, signPlaces, levelDesign,
            settingsPanel, quit, music)
    OPERATIONS(PetMenu, suckPacifier, askGrownUp)
    Ref<ScrollView> row;           ///< of the pets; the chosen one stands in the middle
    std::vector<Ref<Pet>> babies;  ///< by their numbers
    Ref<Animator> pacifier;        ///< for the chosen one, whether it cries or not
    Ref<Object> pacifierInMouth;
    Ref<Object> gamesPanel;
    std::vector<Ref<GameSign>> signs;  ///< at each visit others stand beside the house
    std::vector<Ref<Object>> signPlaces;
    Ref<Object> levelDesign;  ///< leads those who build the app to where dresses to copy are made
    Ref<Object> settingsPanel;
    Ref<Object> quit;  ///< the device's back key asks whether to leave the app
    AudioClip music;
    bool isCrying = false;

    void enter(const std::string& sceneName);
    /// At one of its games, or at the first.
    void openGameMenu(const std::string& game = "");
    void choose(Ref<Pet> pet);
    void suckPacifier();
    /// Opens their page after the right answer.
    void askGrownUp();
    void started() override;
    void frame() override;

private:
    void greetGrownUps();
    void putUpSigns();
    Ref<Pet> chosen() const;
    Ref<Pet> inTheMiddle() const;
    void sizeByPlace();
    void stopCrying();
    Routine callNowAndThen();
    Routine pulseDoors();
};

}  // namespace menu
