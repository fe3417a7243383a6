#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "games/dressup/nail_salon/small_hand.h"

namespace nail_salon {

/// Guests come into the salon one at a time. Who has sat down holds out a hand: a tap on one or the other, and its nails are
/// painted.
class MainMenu : public MiniGameManager {
public:
    MANAGER(MainMenu, MiniGameManager, guests, guestButtons, paw, smallHand, shop, entering, hello, newestPicture)
    OPERATIONS(MainMenu, callIn, paintNails, showGallery, openMatches)
    std::vector<Ref<Animator>> guests;      ///< by the guest's number
    std::vector<Ref<Object>> guestButtons;  ///< calls each of them
    Ref<Object> paw;                        ///< on the table
    Ref<SmallHand> smallHand;
    Ref<Object> shop;
    AudioClip entering;
    std::vector<AudioClip> hello;
    Ref<Sprite> newestPicture;  ///< the newest picture of the gallery, in a frame on the wall

    void callIn(int index);
    void paintNails() { paintNailsOf(chosenGuest); }
    void showGallery();
    void openMatches(std::string scene);
    void started() override;
    void frame() override;

private:
    Routine walkIn(int index);
    void hangUpNewest();
    void paintNailsOf(int guest);
    HelpingHand::Move nextMove() override;
    Ref<Animator> seated;
    Vec2 seat, pawPlace;
    bool isWalking = false, hasChosen = false, isInGallery = false;
};

}  // namespace nail_salon
