#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "games/dressup/nail_salon/living_hand.h"
#include "games/dressup/nail_salon/menu_item_selector.h"
#include "games/dressup/nail_salon/screen_short_panel.h"

namespace nail_salon {

/// Whose hand it is, and what that looks like.
struct GuestHand {
    FigureName owner;
    bool isPaw = false;  ///< has four fingers
    int colour = 0;      ///< as it comes in
    Picture marks, fingerMarks;
    AudioClip laugh;
    RECORD(GuestHand, owner, isPaw, colour, marks, fingerMarks, laugh)
};

/// The free design: a hand whose nails are painted one by one, and photographed in the end.
class HandItemSelector : public MiniGameManager {
public:
    MANAGER(HandItemSelector, MiniGameManager, bgList, bgImage, hand, AnimalHandList, skin, fingers, pawFingers, fingerSkin,
            marks, fingerMarks, places, pawPlaces, nailPrefab, allNailImage, allNailRim, allHandColorCode, fingerSkins, pawSkins,
            pawFingerSkins, skinIcons, handIcons, pawIcons, allItemHolder, tabs, handPanel, backbtn, finger, fingerPlace,
            paintPanel, owner, cameraFlash, screenshortPannel, photoButton, handComingSound, cameraClickSound, drumming)
    OPERATIONS(HandItemSelector, ActiveSpecificItem, ActiveSpecificBG, ActiveSpecificNail, ActiveSpecificHand, HandButtonClick,
               OpenScreenShortPannel, CloseScreenShortPannel, Tickle)
    std::vector<Picture> bgList;
    Ref<Sprite> bgImage;
    Ref<Object> hand;
    std::vector<GuestHand> AnimalHandList;
    Ref<Sprite> skin, fingerSkin, marks, fingerMarks;
    Ref<LivingHand> fingers, pawFingers;
    std::vector<Ref<Object>> places, pawPlaces;  ///< of the nails, on a hand and on a paw
    Ref<ClickOnNail> nailPrefab;
    std::vector<Picture> allNailImage, allNailRim;                                 ///< for each shape
    std::vector<Picture> allHandColorCode, fingerSkins, pawSkins, pawFingerSkins;  ///< a hand and one finger in each colour
    std::vector<Ref<Object>> skinIcons;                                            ///< buttons that show them
    std::vector<Picture> handIcons, pawIcons;                                      ///< as small as they are on these buttons
    std::vector<Ref<Object>> allItemHolder;  ///< what can be chosen for the hand: backgrounds, shapes, colours, rings
    std::vector<Ref<Object>> tabs;           ///< marks on the buttons that open them
    Ref<Object> handPanel;
    std::vector<Ref<Object>> backbtn;  ///< out of the scene, while the whole hand is seen
    Ref<Object> finger, fingerPlace;   ///< one finger, close by, and where its nail belongs
    Ref<Object> paintPanel;
    Ref<Animator> owner;  ///< of the hand
    Ref<Sprite> cameraFlash;
    Ref<ScreenShortPanel> screenshortPannel;
    Ref<Object> photoButton;
    AudioClip handComingSound, cameraClickSound, drumming;

    Event<> onOpened, onClosed;  ///< a nail, and before it is back on the hand

    std::vector<Ref<ClickOnNail>> nails;
    Ref<ClickOnNail> nail;  ///< the one that is open

    Vec2 handPlace;
    bool isBusy() const { return isMoving; }
    int numberOf(const Ref<ClickOnNail>& which) const {
        return static_cast<int>(std::ranges::find(nails, which) - nails.begin());
    }

    void ActiveSpecificItem(int index);
    void ActiveSpecificBG(int index);
    void ActiveSpecificNail(int index);
    void ActiveSpecificHand(int index);
    void openNail(const Ref<ClickOnNail>& which);
    /// Back to the whole hand.
    void HandButtonClick();
    void OpenScreenShortPannel();
    void CloseScreenShortPannel();
    void Tickle();
    void showHandPanel(bool shown);
    /// The hand, from below.
    void comeIn();

    void started() override;

private:
    void mark(int tab, int index);
    const GuestHand& guest() const { return AnimalHandList.at(SELECTEDCHARACTER); }
    void takeInGuest();
    void leadBackToMenu();
    /// The owner looks out from behind the table, there.
    Tween peepAt(Vec2 place);
    Routine growImpatient();
    Routine zoomIn();
    Routine zoomOut();
    Routine TakeScreenShort();
    HelpingHand::Move nextMove() override;
    Vec2 fingerHome, ownerHome;
    int SELECTEDNAIL = 0, SELECTEDHAND = 0;  ///< shape and colour
    bool isMoving = false;
};

}  // namespace nail_salon
