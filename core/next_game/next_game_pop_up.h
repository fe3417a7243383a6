#pragma once
#include "engine/event.h"
#include "engine/object.h"

/// After a game: its picture and that of the next one, which a tap opens.
class NextGamePopUp : public Component {
public:
    COMPONENT(NextGamePopUp, Component, currentGamePlace, nextGamePlace, menu)
    OPERATIONS(NextGamePopUp, openNextGame, close)
    Ref<Object> currentGamePlace, nextGamePlace;
    std::string menu = "0_SubmenuPetCare/";  ///< where the templates of the pictures are
    std::string nextGame;
    Event<> onStay;  ///< the child would rather play here again

    void offer(std::string name);
    void openNextGame();
    void close();
    void started() override;

private:
    void showAt(Ref<Object> place, const std::string& game);
};
