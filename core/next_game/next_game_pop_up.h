#pragma once
#include "engine/event.h"
#include "engine/object.h"

/// After a game: its picture and that of the next one, which a tap opens.
class NextGamePopUp : public Component {
public:
    COMPONENT(NextGamePopUp, Component, currentGameHolder, nextGameHolder, subMenuName)
    OPERATIONS(NextGamePopUp, nextGameClick, close)
    Ref<Object> currentGameHolder, nextGameHolder;
    std::string subMenuName = "0_SubmenuPetCare/";  ///< where the templates of the pictures are
    std::string nextGame;
    Event<> onStay;  ///< the child would rather play here again

    void loadNextGame(std::string name);
    void nextGameClick();
    void close();
    void started() override;

private:
    void showIn(Ref<Object> holder, const std::string& game);
};
