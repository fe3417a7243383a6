#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "games/dressup/nail_salon/small_hand.h"

namespace nail_salon {

/// Guests come into the salon one at a time. Who has sat down holds out a hand: a tap on one or the other, and its nails are
/// painted.
class MainMenu : public MiniGameManager {
public:
    MANAGER(MainMenu, MiniGameManager, guests, guestButtons, paw, pawImage, shop, characterComeInSound, hello, lastImageSeen)
    OPERATIONS(MainMenu, charWalkAndStop, paintNails, showGallery, openMatches)
    std::vector<Ref<Animator>> guests;      ///< by the guest's number
    std::vector<Ref<Object>> guestButtons;  ///< calls each of them
    Ref<Object> paw;                        ///< on the table
    Ref<SmallHand> pawImage;
    Ref<Object> shop;
    AudioClip characterComeInSound;
    std::vector<AudioClip> hello;
    Ref<Sprite> lastImageSeen;  ///< the newest picture of the gallery, in a frame on the wall

    void charWalkAndStop(int index);
    void paintNails();
    void showGallery();
    void openMatches(std::string scene);
    void started() override;

private:
    Routine walkIn(int index);
    HelpingHand::Move nextMove() override;
    Ref<Animator> lastChar;
    Vec2 seat, pawPlace;
    bool isWalking = false, clickBlocker = false;
};

}  // namespace nail_salon
