/*
 * Reports the scene it stands for when pressed, and vanishes half a second later.
 */
#include "petcare/next_scene_thought_bubble.h"

#include "engine/touch.h"

void NextSceneThoughtBubble::pressed() {
    onDreamBubbleClick(sceneName);
    after(0.5f, [this] { destroy(); });
}
