#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
#include "core/motion/places.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "games/dressup/nail_salon/living_hand.h"
#include "games/dressup/nail_salon/nail_tools.h"
#include "games/dressup/nail_salon/screenshot_panel.h"

namespace nail_salon {

/// As on a long phone: there is room beside the hand.
bool isWide();

/// Whose hand it is, and what that looks like.
struct GuestHand {
    FigureName owner;
    bool isPaw = false;  ///< has four fingers
    int colour = 0;      ///< as it comes in
    Picture marks, fingerMarks;
    AudioClip laugh;
    std::vector<FigureName> looks;  ///< for each colour of the hand
    RECORD(GuestHand, owner, isPaw, colour, marks, fingerMarks, laugh, looks)
};

/// The free design: a hand whose nails are painted one by one, and photographed in the end.
class FreeDesign : public MiniGameManager {
public:
    MANAGER(FreeDesign, MiniGameManager, bgList, bgImage, hand, animalHandList, skin, fingers, pawFingers, fingerSkin, marks,
            fingerMarks, places, pawPlaces, nailPrefab, allNailImage, allNailRim, allHandColourCode, fingerSkins, pawSkins,
            pawFingerSkins, skinIcons, handIcons, pawIcons, allItemHolder, tabs, handPanel, choices, backButtons, finger,
            fingerPlace, paintPanel, outlooks, owner, dancer, cameraFlash, screenshotPanel, photoButton, touchEach,
            handComingSound, cameraClickSound, drumming, applause, notes, hats, party, festoons)
    OPERATIONS(FreeDesign, activateSpecificItem, activateSpecificBG, activateSpecificNail, activateSpecificHand, handButtonClick,
               openScreenshotPanel, closeScreenshotPanel, tickle)
    std::vector<Picture> bgList;
    Ref<Sprite> bgImage;
    Ref<Object> hand;
    std::vector<GuestHand> animalHandList;
    Ref<Sprite> skin, fingerSkin, marks, fingerMarks;
    Ref<LivingHand> fingers, pawFingers;
    std::vector<Ref<Object>> places, pawPlaces;  ///< of the nails, on a hand and on a paw
    Ref<Nail> nailPrefab;
    std::vector<Picture> allNailImage, allNailRim;                                  ///< for each shape
    std::vector<Picture> allHandColourCode, fingerSkins, pawSkins, pawFingerSkins;  ///< a hand and one finger in each colour
    std::vector<Ref<Object>> skinIcons;                                             ///< buttons that show them
    std::vector<Picture> handIcons, pawIcons;                                       ///< as small as they are on these buttons
    std::vector<Ref<Object>> allItemHolder;  ///< what can be chosen for the hand: backgrounds, shapes, colours, rings
    std::vector<Ref<Object>> tabs;           ///< marks on the buttons that open them
    Ref<Object> handPanel, choices;          ///< and the bar in it, once a tab is open
    std::vector<Ref<Object>> backButtons;    ///< out of the scene, while the whole hand is seen
    Ref<Object> finger, fingerPlace;         ///< one finger, close by, and where its nail belongs
    Ref<Object> paintPanel;
    Ref<Places> outlooks;  ///< where nails are painted; tools of other kinds lead elsewhere. The last one is a stage
    Ref<Animator> owner;   ///< of the hand
    Ref<Object> dancer;    ///< a thing from a nail, come to life
    Ref<Sprite> cameraFlash;
    Ref<ScreenshotPanel> screenshotPanel;
    Ref<Object> photoButton;
    Ref<TouchEach> touchEach;
    AudioClip handComingSound, cameraClickSound, drumming, applause;
    std::vector<AudioClip> notes;    ///< of the fingers, from the thumb on
    std::vector<Ref<Object>> hats;   ///< of the fingers, when they are puppets
    std::vector<Ref<Object>> party;  ///< for which the hand gets ready: each finished nail brings one thing more
    Ref<Object> festoons;            ///< large ones among them, not seen behind photographs

    Event<> onOpened, onClosed;  ///< a nail, and before it is back on the hand

    std::vector<Ref<Nail>> nails;
    Ref<Nail> nail;  ///< the one that is open

    Vec2 handPlace;
    float handSize = 1;
    Vec2 besideFinger;  ///< where the owner's mouth is while a nail is open, and how large she is there
    float sizeBesideFinger = 1;
    bool hasRoomBesideFinger = true;
    float ownerSizeAtHome = 1;
    bool wakesThings = true;  ///< as soon as a nail is back on the hand
    bool isBusy() const { return isMoving; }
    int numberOf(const Ref<Nail>& which) const { return static_cast<int>(std::ranges::find(nails, which) - nails.begin()); }

    void activateSpecificItem(int index);
    void activateSpecificBG(int index);
    void activateSpecificNail(int index);
    void activateSpecificHand(int index);
    void openNail(const Ref<Nail>& which);
    /// Back to the whole hand.
    void handButtonClick();
    void openScreenshotPanel();
    void closeScreenshotPanel();
    void tickle();
    void showHandPanel(bool shown);
    /// The owner's face looks out from behind the table, there and so large.
    Tween peepAt(Vec2 place, float size);
    /// She sits beside her hand, with her mouth there, and no larger than that.
    void seatOwner(Vec2 mouthPlace, float largest, Vec2 handAt, float sizeOfHand);
    /// With her mouth so high even the longest ears end below the upper edge of the screen.
    float largestGuest(float mouthHeight) const;
    /// She goes where her mouth is there.
    Tween moveOwner(Vec2 mouthPlace, float size, float seconds);
    /// What was laid last on a nail, patterns aside. There may be none.
    Ref<Decoration> lastThingOn(const Ref<Nail>& nail) const;
    /// It comes to life beside the nail, so large.
    Ref<Object> wake(const Ref<Nail>& nail, float size);
    /// It and many more of its kind pour out of a nail, over the whole picture.
    void pourOut(const Ref<Nail>& from, int many);
    void goOnStage();
    /// Those who live in the places dance there, on the stage. A tablet has no room for them.
    void inviteGuests(const std::vector<Vec2>& where);
    /// The hand, from below.
    void comeIn();

    void started() override;

private:
    void mark(int tab, int index);
    const GuestHand& guest() const { return animalHandList.at(SELECTEDCHARACTER); }
    void takeInGuest();
    void prepareParty();
    void leadBackToMenu();
    void makeRoomBesideHand();
    void makeRoomBesideFinger();
    Routine growImpatient();
    Routine zoomIn();
    Routine zoomOut();
    Routine takeScreenshot();
    void showBehindPhotos(bool shown);
    Routine sing();
    void letSing(const Ref<Nail>& singer);
    Routine joinChoir(Ref<Nail> newest);
    HelpingHand::Move nextMove() override;
    Vec2 hidingPlace() const;
    std::vector<Ref<Object>> guests;  ///< on the stage
    Vec2 fingerHome, ownerHome;
    Vec2 mouth;                              ///< of the owner, from where she stands: a turtle has a long neck
    int SELECTEDNAIL = 0, SELECTEDHAND = 0;  ///< shape and colour
    bool isMoving = false;
};

}  // namespace nail_salon
