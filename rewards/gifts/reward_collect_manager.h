#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/text.h"
#include "rewards/gifts/visit.h"

/// The reward games that a present can be for.
enum class RewardGame { NONE, PIZZA_MAKING, TOY_STORE_GAME, DRESS_UP, ROOM_DECORATION };

/// After a game the child finds a present: one new thing for one of the reward games, whose friend comes and takes it along.
class RewardCollectManager : public Component {
public:
    COMPONENT(RewardCollectManager, Component, audioClip, rewardPanel, characters, collectPlaces, giftBoxes, giftBoxParticles,
              giftBoxImage, collectObjectImage, coinPage, smileys, savings)
    OPERATIONS(RewardCollectManager, onGiftBoxTap)
    int totalNoOfRewardGame = 4;
    std::vector<AudioClip> audioClip;  ///< the present comes, is opened, its content flies, and two cheers
    RewardGame availableRewardGame = RewardGame::NONE;
    int availableDressItemNo = 0;  ///< the kind of dress
    Ref<Object> rewardPanel;
    std::vector<Ref<Object>> characters;     ///< of dress-up, toy store, pizza making and rooms
    std::vector<Ref<Object>> collectPlaces;  ///< where each takes the present
    std::vector<Picture> giftBoxes;
    std::vector<Ref<Object>> giftBoxParticles;  ///< what flies out of each box
    Ref<Sprite> giftBoxImage, collectObjectImage;
    Ref<Object> selectedCharacter;
    int selectedGiftBoxId = 0;
    std::string animName;  ///< what the friend does with it
    int totalToppingsCount = 0, totalTicketCount = 0;
    std::vector<int> totalDressCount;
    int totalObjectsCount = 0;
    Ref<RewardGameCommonData> rewardGameCommonData;
    Vec2 movePlace;  ///< where the friend leaves to
    int characterIndex = 0;
    Ref<Object> coinPage;
    std::vector<Ref<Object>> smileys;  ///< on it; they fall into a purse
    Ref<Text> savings;                 ///< how many are in there

    void started() override;
    void startRewardCollect();
    void checkAvailableRewardGame();
    RewardGame checkAvailableReward(int tempSelected);
    void showRewardAndCollect();
    void onGiftBoxTap();
    void onRewardCollectComplete();

private:
    bool findDress();
    void dropGiftBox();
    void give();
    void choose(int character, const char* movement, Vec2 way, Badge badge);
    void showPicture(const Picture& picture);
    void showDress(Ref<Object> dress);
    Routine giveSmileys();
    void putAway(Ref<Object> smiley, int now);
    Routine collect();
    Routine swingBy();
    Routine flyToFriend();
};
