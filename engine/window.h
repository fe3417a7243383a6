#pragma once
#include <string>

#include "engine/picture.h"
#include "engine/texture.h"

/// The window, or a place to draw without a screen.
namespace window {

/// Throws where nothing at all can draw.
void open(const std::string& title);
/// What the system shows for it in lists of windows.
void setIcon(const Texture& picture);
bool isOpen();
/// For tests and tools, which draw without a screen.
void openUnseen();
/// Passes what the system tells on to the game. False once the window was closed.
bool takeEvents();
/// Draws everything and brings it to the screen.
void show();

}  // namespace window

/// Runs the app until it is quit: the first scene, then 60 frames for each second that passes.
void runApp(const std::string& title, const Picture& icon, const std::string& firstScene);

/// What the open scenes look like now on a screen of that shape. Without a window it is drawn unseen.
Texture screenshot(int width, int height);
