#pragma once
#include "core/scene_components/animated.h"
#include "games/halloween/monster_musical/monster_musical.h"

namespace monster_musical {

/// Anything in the street that moves and says something.
class CommonObjectTapMonster : public CommonObjectTap {
public:
    COMPONENT(CommonObjectTapMonster, CommonObjectTap, playLongRandom)
    bool playLongRandom = false;  ///< without a sound of its own it makes long ones

protected:
    bool canAnswer() const override;
    AudioClip voice() const override;
};

/// Somebody looks out.
class WindowTap : public CommonObjectTapMonster {
public:
    COMPONENT(WindowTap, CommonObjectTapMonster)

protected:
    void stir() override;
    void settle() override { object().child(0)->hide(); }
};

/// Dances on a floor that lights up, each time in another way.
class CarpetDanceingMonsterMusical : public CommonObjectTapMonster {
public:
    COMPONENT(CarpetDanceingMonsterMusical, CommonObjectTapMonster, animatorFloor, danceAnimationName, tileAnimationName)
    Ref<Animator> animatorFloor;
    std::vector<std::string> danceAnimationName;
    std::string tileAnimationName;

protected:
    void stir() override;
};

/// Never shows the same face twice in a row.
class BalloonTapMonsterMusical : public CommonObjectTapMonster {
public:
    COMPONENT(BalloonTapMonsterMusical, CommonObjectTapMonster, body)
    Ref<Sprite> body;
    int selectedBalloonSpriteId = 0;
    void started() override;

protected:
    void stir() override;
};

/// Lets the crocodile out, and in again when it is back from wherever the child has taken it.
class DoorTap : public Component {
public:
    COMPONENT(DoorTap, Component, crocodile, cocoOutPos, cocoInPos, thisAnimator, audioClip, hello)
    Ref<CharacterDrag> crocodile;
    Ref<Object> cocoOutPos, cocoInPos;  ///< how it stands there, and how large
    Ref<Animator> thisAnimator;
    bool isOpen = false;  ///< the crocodile is outside
    AudioClip audioClip, hello;

    void started() override;
    void pressed() override;

private:
    Routine letOut();
    Routine letIn();
    Routine walk(Ref<Object> to);
    void setTouchable(bool isTouchable);
};

/// A ghost has hidden behind the pumpkin.
class FrontPumkinTap : public Component {
public:
    COMPONENT(FrontPumkinTap, Component, whiteGhost, ghostExitPos, pumkin, audioClip)
    Ref<Object> whiteGhost, ghostExitPos;
    Ref<CommonObjectTapMonster> pumkin;
    AudioClip audioClip;

    void pressed() override;

private:
    Routine flyAway();
};

/// Who lives down there comes out, and the next time only lets its hole glow. It answers even while the view still flies by.
class ManholeMonsterMusical : public Component {
public:
    COMPONENT(ManholeMonsterMusical, Component, manholeAnimator, firstTapAudioClip, nextTapAudioClip)
    bool isTap = false;  ///< it was out
    Ref<Animator> manholeAnimator;
    AudioClip firstTapAudioClip, nextTapAudioClip;

    void pressed() override;

private:
    Routine TapOneTime();
    Routine DelayForCollider();
};

}  // namespace monster_musical
