#pragma once
#include <optional>

#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/text.h"
#include "rewards/gifts/visit.h"

/// After a game the child finds a present: one new thing for one of the reward games, whose friend comes and takes it along.
class RewardCollectManager : public Component {
public:
    COMPONENT(RewardCollectManager, Component, arrival, opening, flight, cheers, panel, friends, hands, boxes, box, burst,
              content, smileyPage, smileys, savings)
    OPERATIONS(RewardCollectManager, open)
    AudioClip arrival, opening, flight;
    std::vector<AudioClip> cheers;  ///< one of them is heard
    Ref<Object> panel;
    std::vector<Ref<Object>> friends, hands;  ///< who comes for it, and where each takes it, in the order of the badges
    std::vector<Picture> boxes;
    Ref<Sprite> box, content;
    Ref<Object> burst;
    Ref<Object> smileyPage;            ///< for a child that has everything
    std::vector<Ref<Object>> smileys;  ///< on it; they fall into a purse
    Ref<Text> savings;                 ///< how many are in there

    std::optional<Badge> game;  ///< whose thing it is
    int dressKind = 0;

    void started() override;
    void open();

private:
    bool isAnyLeft(Badge of) const;
    std::vector<int> dressKindsLeft() const;
    void chooseGame();
    void bringBox();
    void give();
    void showPicture(const Picture& picture);
    void showDress(Ref<Object> dress);
    Routine giveSmileys();
    void putAway(Ref<Object> smiley, int now);
    Routine collect();
    Routine swingBy();
    Routine flyToFriend();
    void finish();

    Ref<RewardGameCommonData> gifts;
    Ref<Object> taker, hand;  ///< the friend of this game
};
