#pragma once
#include <functional>
#include <string>

#include "tools/workshop/run.h"

/// A scene that plays without a screen of that shape, as in an app that is new on its device. What it stores is gone
/// afterwards.
class UnseenScene {
public:
    /// `prepare` is called before the scene comes.
    UnseenScene(const std::string& name, int width, int height, const std::function<void()>& prepare = {});
    ~UnseenScene();

private:
    WorkFolder folder;
};
