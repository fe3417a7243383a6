#include "tools/workshop/unseen_scene.h"

#include <stdexcept>

#include "engine/camera.h"
#include "engine/files.h"
#include "engine/game.h"

UnseenScene::UnseenScene(const std::string& name, int width, int height, const std::function<void()>& prepare) {
    game::reset();
    setDataFolder(folder.path);
    setScreenWidth(screenHeight * float(width) / float(height));
    seedRandom(1);
    if (prepare) prepare();
    auto load = openScene(name);
    if (load.hasFailed()) throw std::runtime_error("there is no scene called " + name);
    while (!load.isDone()) game::step();
}

UnseenScene::~UnseenScene() { finishWriting(); }
