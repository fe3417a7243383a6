#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "games/colouring/pads/page_card.h"

/// The menu of a pad: the pages that come with the app and, where the scene has a downloader, those that were fetched earlier and
/// each one that arrives meanwhile.
class PageMenu : public MiniGameManager {
public:
    MANAGER(PageMenu, MiniGameManager, pages, blank, card, cards)
    std::vector<ColouringPage> pages;
    Picture blank;       ///< the card of an empty sheet, if the pad has one
    Ref<PageCard> card;  ///< a template
    Ref<Object> cards;   ///< holds the copies

    void created() override;
    void started() override;

private:
    HelpingHand::Move nextMove() override;
    Routine addStored(std::filesystem::path file);
    void add(const ColouringPage& page);

    bool isReading = false;  ///< a stored page
};
