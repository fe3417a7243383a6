#include <stdlib.h>

#include <algorithm>
#include <exception>
#include <iostream>

#include "engine/picture.h"
#include "engine/puppet.h"
#include "engine/touch.h"
#include "tools/workshop/command.h"
#include "tools/workshop/figures/prepare.h"
#include "tools/workshop/pictures/drawing.h"
#include "world/finger_takes.h"

namespace {

int explain(const std::vector<const Command*>& commands, const std::string& mistake) {
    std::cerr << "The workshop makes the app's content out of its texts, and shows it.\n";
    for (auto command : commands)
        std::cerr << "  workshop " << command->name << " " << command->words << "\n      " << command->explanation << "\n";
    std::cerr << mistake;
    return 2;
}

}  // namespace

int main(int count, char** words) {
    setenv("SDL_NO_SIGNAL_HANDLERS", "1", 1);  // whoever stops a long command means it
    onMissingPicture = [](const std::string& name) { return pictures::draw(name); };
    preparePuppet = figures::prepare;
    whoIsMeant = meantInWorld;
    auto commands = Command::all();
    std::sort(commands.begin(), commands.end(), [](auto a, auto b) { return a->name < b->name; });
    auto wanted =
        std::find_if(commands.begin(), commands.end(), [&](auto command) { return count > 1 && command->name == words[1]; });
    if (wanted == commands.end())
        return explain(commands, count > 1 ? "There is no command " + std::string(words[1]) + ".\n" : "");
    try {
        (*wanted)->run({words + 2, words + count});
    } catch (const WrongWords&) {
        std::string unknown;
        for (std::string word : std::vector(words + 2, words + count))
            if (word.starts_with("--") && (*wanted)->words.find(word) == word.npos) unknown += "It does not know " + word + ".\n";
        return explain({*wanted}, unknown);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
