#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"
#include "games/colouring/pads/colouring_page.h"

/// A page in the menu, as the child left it. A tap opens it in the pad.
class PageCard : public Tappable {
public:
    COMPONENT(PageCard, Tappable, page, image)
    ColouringPage page;
    Ref<Sprite> image;

    void enabled() override { showCard(); }
    void showCard();

protected:
    void tapped() override;
};

/// The menu of a pad: the pages that come with the app and, where the scene has a downloader, those that were fetched earlier and
/// each one that arrives meanwhile.
class PageMenu : public MiniGameManager {
public:
    MANAGER(PageMenu, MiniGameManager, pages, blank, level, levelParent, hasBanner)
    std::vector<ColouringPage> pages;
    Picture blank;  ///< the card of an empty sheet, if the pad has one
    Ref<PageCard> level;
    Ref<Object> levelParent;
    bool hasBanner = false;  ///< from the beginning
    int count = 0;

    void created() override;
    void started() override;
    void loadLevel();
    void loadDownloadedLevel();
    void loadImage(std::string path);

private:
    HelpingHand::Move nextMove() override;
    Routine addStored(std::string path);
    void add(const ColouringPage& page);
};
