#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "games/dressup/nail_salon/design/menu_item_selector.h"
#include "games/dressup/nail_salon/design/screen_short_panel.h"

namespace nail_salon {

/// The free design: a hand whose nails are painted one by one, and photographed in the end.
class HandItemSelector : public MiniGameManager {
public:
    MANAGER(HandItemSelector, MiniGameManager, bgList, bgImage, hand, skin, fingerSkin, places, nailPrefab, allNailImage, allNailRim,
            allHandColorCode, fingerSkins, allItemHolder, tabs, handPanel, backbtn, finger, fingerPlace, paintPanel, owner, cameraFlash, screenshortPannel,
            handComingSound, cameraClickSound, tickle)
    OPERATIONS(HandItemSelector, ActiveSpecificItem, ActiveSpecificBG, ActiveSpecificNail, ActiveSpecificHand, HandButtonClick,
               OpenScreenShortPannel, CloseScreenShortPannel, Tickle)
    std::vector<Picture> bgList;
    Ref<Sprite> bgImage;
    Ref<Object> hand;
    Ref<Sprite> skin, fingerSkin;
    std::vector<Ref<Object>> places;  ///< of the nails, on the hand
    Ref<ClickOnNail> nailPrefab;
    std::vector<Picture> allNailImage, allNailRim;  ///< for each shape
    std::vector<Picture> allHandColorCode, fingerSkins;  ///< the hand and one finger in each colour
    std::vector<Ref<Object>> allItemHolder;  ///< what can be chosen for the hand: backgrounds, shapes, colours
    std::vector<Ref<Object>> tabs;           ///< marks on the buttons that open them
    Ref<Object> handPanel;
    std::vector<Ref<Object>> backbtn;  ///< out of the scene, while the whole hand is seen
    Ref<Object> finger, fingerPlace;  ///< one finger, close by, and where its nail belongs
    Ref<Object> paintPanel;
    Ref<Animator> owner;  ///< of the hand
    Ref<Sprite> cameraFlash;
    Ref<ScreenShortPanel> screenshortPannel;
    AudioClip handComingSound, cameraClickSound, tickle;

    std::vector<Ref<ClickOnNail>> nails;
    Ref<ClickOnNail> nail;  ///< the one that is open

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

    void started() override;

private:
    void mark(int tab, int index);
    void showHandPanel(bool shown);
    Routine zoomIn();
    Routine zoomOut();
    Routine TakeScreenShort();
    HelpingHand::Move nextMove() override;
    Vec2 handPlace, fingerHome;
    bool isMoving = false;
};

}  // namespace nail_salon
