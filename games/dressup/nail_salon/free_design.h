#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "games/dressup/nail_salon/choices.h"
#include "games/dressup/nail_salon/living_hand.h"
#include "games/dressup/nail_salon/nail_tools.h"
#include "games/dressup/nail_salon/photo_panel.h"

namespace nail_salon {

/// Whose hand it is, and what that looks like.
struct Guest {
    FigureName owner;
    bool isPaw = false;  ///< has four fingers
    int colour = 0;      ///< as it comes in
    Picture marks, fingerMarks;
    AudioClip laugh;
    RECORD(Guest, owner, isPaw, colour, marks, fingerMarks, laugh)
};

/// The free design: a hand whose nails are painted one by one, and photographed in the end.
class FreeDesign : public MiniGameManager {
public:
    MANAGER(FreeDesign, MiniGameManager, grounds, ground, guestHand, guests, skin, fingers, pawFingers, fingerSkin, marks,
            fingerMarks, places, pawPlaces, nailTemplate, nailPictures, nailRims, skins, fingerSkins, pawSkins, pawFingerSkins,
            choices, groundChoices, shapeChoices, skinChoices, palettes, tabs, handPanel, aroundHand, finger, fingerPlace,
            paintPanel, owner, cameraFlash, photoPanel, photoButton, handComingSound, cameraClickSound, drumming)
    OPERATIONS(FreeDesign, openPalette, backToHand, takePhotos, leavePhotos, tickle)
    std::vector<Picture> grounds;
    Ref<Sprite> ground;
    Ref<Object> guestHand;
    std::vector<Guest> guests;
    Ref<Sprite> skin, fingerSkin, marks, fingerMarks;
    Ref<LivingHand> fingers, pawFingers;
    std::vector<Ref<Object>> places, pawPlaces;  ///< of the nails, on a hand and on a paw
    Ref<Nail> nailTemplate;
    std::vector<Picture> nailPictures, nailRims;                        ///< for each shape
    std::vector<Picture> skins, fingerSkins, pawSkins, pawFingerSkins;  ///< a hand and one finger in each colour
    /// The board with all that can be chosen for the hand.
    Ref<Object> choices;
    Ref<Choices> groundChoices, shapeChoices, skinChoices;
    enum Tab { background, shape, colour, rings };
    std::vector<Ref<Object>> palettes;  ///< on it, by their tabs
    std::vector<Ref<Object>> tabs;      ///< marks on the buttons that open them
    Ref<Object> handPanel;
    std::vector<Ref<Object>> aroundHand;  ///< what else is there while the whole hand is seen
    Ref<Object> finger, fingerPlace;      ///< one finger, close by, and where its nail belongs
    Ref<Object> paintPanel;
    Ref<Animator> owner;  ///< of the hand
    Ref<Sprite> cameraFlash;
    Ref<PhotoPanel> photoPanel;
    Ref<Object> photoButton;
    AudioClip handComingSound, cameraClickSound, drumming;

    Event<> onOpened, onClosed;  ///< a nail, and before it is back on the hand

    std::vector<Ref<Nail>> nails;
    Ref<Nail> nail;  ///< the one that is open

    bool isMatch = false;                     ///< there is a finished hand to copy
    std::vector<Ref<Sprite>> otherHands;      ///< have the skin of this one
    std::function<bool()> asksBeforeLeaving;  ///< the open nail; true if the child has to answer first

    Vec2 handPlace, ownerHome;
    bool isBusy() const { return isMoving; }
    int numberOf(const Ref<Nail>& which) const { return static_cast<int>(std::ranges::find(nails, which) - nails.begin()); }

    void openPalette(int index);
    void chooseGround(int index);
    void chooseShape(int index);
    void chooseSkin(int index);
    void openNail(const Ref<Nail>& which);
    /// Back to the whole hand.
    void backToHand();
    void closeNail();
    void takePhotos();
    void leavePhotos();
    void tickle();
    void showHandPanel(bool shown);
    /// The owner's face looks out from behind the table, there.
    Tween peepAt(Vec2 place);
    /// The hand, from below.
    void comeIn();

    void started() override;

private:
    Vec2 restingPlace() const;
    void showPalette(int index);
    void closeTabs();
    const Guest& visitor() const { return guests.at(chosenGuest); }
    void takeInGuest();
    void leadBackToMenu();
    Routine growImpatient();
    Routine zoomIn();
    Routine zoomOut();
    Routine showAllSides();
    HelpingHand::Move nextMove() override;
    Vec2 fingerHome;
    float handSize = 1;   ///< it fills its photographs, however small it is beside a goal
    float faceAside = 0;  ///< of the owner's face from her middle: a turtle has a long neck
    int chosenShape = 0, chosenSkin = 0;
    bool isMoving = false;
};

}  // namespace nail_salon
