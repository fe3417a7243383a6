#include "tools/workshop/figures/texts.h"

#include "engine/files.h"
#include "tools/workshop/project.h"

namespace fs = std::filesystem;

namespace figures {

void copyTexts(const fs::path& content) {
    auto copy = [&](const fs::path& file, const char* folder) {
        std::string text = readText(file);
        fs::path target = content / folder / file.filename();
        if (readFile(target) != text) writeFile(target, text);
    };
    for (auto& entry : fs::directory_iterator(projectFolder() / "content/parts"))
        if (entry.path().extension() == ".txt") copy(entry.path(), "parts");
    // Figures of one game stand in a folder `cast` of that game.
    for (auto folder : sourceFolders)
        if (fs::exists(projectFolder() / folder))
            for (auto& entry : fs::recursive_directory_iterator(projectFolder() / folder))
                if (entry.path().parent_path().filename() == "cast" && entry.path().string().ends_with(".movements.txt"))
                    copy(entry.path(), "cast");
}

}  // namespace figures
