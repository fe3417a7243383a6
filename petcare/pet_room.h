#pragma once
#include <set>

#include "core/next_game/next_game_pop_up.h"
#include "core/pet/pet.h"
#include "engine/sprite.h"

/// A room in which the child cares for its pet. What they do together fills a bar; a full one pays a smiley, and then the pet
/// thinks of another room, into which a tap leads.
class PetRoom : public Manager {
public:
    COMPONENT(PetRoom, Manager, petTemplate, babyContainer, progressBar, touchBlocker, coinPage, thoughtHolder, nextGamePopUp,
              music, completeSound, progressCount)
    Ref<Object> petTemplate;    ///< the pet, where it is another one than in most rooms
    Ref<Object> babyContainer;  ///< where the pet is
    Ref<Sprite> progressBar;
    Ref<Object> touchBlocker, coinPage;
    Ref<Object> thoughtHolder;  ///< where the pet's thoughts end, at its head
    Ref<NextGamePopUp> nextGamePopUp;
    AudioClip music;
    std::vector<AudioClip> completeSound;
    int progressCount = 0;  ///< marks that fill the bar, in rooms that count so

    Ref<Pet> baby;
    Ref<Object> thought;  ///< of the next room

    bool isThoughtVisible = false;  ///< the smiley is paid, and nothing was done since

    /// The child has done one of the things that fill the bar; each counts once.
    void did(int mark, float seconds = 2);
    bool hasDone(int mark) const { return marks.contains(mark); }
    /// The same for rooms where the last mark pays the smiley. The first deed after that only empties the bar.
    void earn(int mark);
    /// A deed that is no mark. False unless it was the first one after a smiley.
    bool beginAnew();
    /// The shop or a page lies over the room.
    bool isCovered() const;
    void showNextPopUp(std::string name);
    std::string mistakeInScene() const override;
    void started() override;

protected:
    /// For rooms that have their pets already.
    void enter();
    void fillBar(float to, float seconds);
    /// Praise, a smiley, and the thought of another room.
    Routine reward(float firstWait);
    virtual void rewarded() {}
    /// With the smiley; else the first deed after it empties the bar.
    virtual bool emptiesBarAtOnce() const { return false; }
    /// Whatever lies where the shop's tray comes rests while it is open.
    virtual void giveWayToShop(bool isOpen);
    void forgetThought();
    /// The smiley, or the way to the next room, lies over everything.
    bool isPageOpen() const;

private:
    void emptyBar();
    void thinkOfNextRoom();
    std::set<int> marks;
    Tween filling;
};
