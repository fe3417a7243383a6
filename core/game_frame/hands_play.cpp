#include "core/game_frame/hands_play.h"

void ChildsHands::wait(float seconds) {
    for (int frames = std::max(1, static_cast<int>(std::lround(seconds * 60))); frames > 0; frames--) {
        constexpr int shifts = 120;  // once in so many frames
        if (isThumbDown && chance(shifts)) input::fingerMoved(thumb, inGlass(thumbPlace + within(3 * millimetre())));
        game.wait(1 / 60.f);
    }
}

void ChildsHands::tap(Vec2 place, bool isLong) {
    moveThumb();
    int frames = isLong ? 126 : areSmall ? 3 + roll(57) : 12;
    Vec2 from = onScreen(place) + besideIt(), slide = aside(3 * millimetre() * (0.5f + share() / 2));
    input::fingerDown(0, inGlass(from));
    for (int i = 1; i <= frames; i++) {
        wait(1 / 60.f);
        input::fingerMoved(0, inGlass(from + slide * (static_cast<float>(i) / static_cast<float>(frames))));
    }
    input::fingerUp(0);
    wait(0.2f);
}

void ChildsHands::carry(const Way& way, int frames, const std::function<Vec2(Vec2)>& whereIsIt) {
    constexpr float early = 120;  // pixels
    moveThumb();
    float losesAt = chance(3) ? 0.2f + share() * 0.6f : 2, reach = chance(4) ? early * share() : 0;
    std::string scene = activeScene();
    Vec2 beside = takeUp(way(0)), away;
    float lostAt = 0;
    for (int i = 1; i <= frames && isOpen(scene); i++) {
        float gone = static_cast<float>(i) / static_cast<float>(frames);
        if (gone > losesAt) {
            input::fingerUp(0);
            wait(0.1f + share() * 0.4f);
            if (!isOpen(scene)) return;
            lostAt = std::exchange(losesAt, 2);
            if (whereIsIt) away = whereIsIt(way(gone)) - way(gone);
            beside = takeUp(way(gone) + away);
        }
        Vec2 place = way(gone) + away * ((1 - gone) / (1 - lostAt));
        if (gone > 0.5f && distance(onScreen(place), onScreen(way(1))) < reach) break;
        input::fingerMoved(0, inGlass(onScreen(place) + beside + within(millimetre())));
        wait(1 / 60.f);
    }
    wait(0.1f);
    input::fingerUp(0);
    wait(0.2f);
}

Vec2 ChildsHands::takeUp(Vec2 place) {
    Vec2 beside = besideIt();
    input::fingerDown(0, inGlass(onScreen(place) + beside));
    wait(0.1f);
    return beside;
}

void ChildsHands::moveThumb() {
    if (!chance(4)) return;
    if (std::exchange(isThumbDown, false)) return input::fingerUp(thumb);
    float inwards = 8 * millimetre() * share();
    thumbPlace = {chance(2) ? inwards : screenWidth() - inwards, screenHeight * (0.2f + 0.6f * share())};
    isThumbDown = collidersAt(mainCamera()->toWorld(thumbPlace), {.group = "UI"}).empty();
    if (isThumbDown) input::fingerDown(thumb, thumbPlace);
}
