#include "games/colouring/pads/colouring_page.h"

#include "core/pictures/picture_folder.h"
#include "engine/lines.h"

void FieldType<ColouringPage>::read(const FieldReader& from, ColouringPage& to) {
    auto words = split(from.text(), ' ');
    std::string lines = words.size() > 1 ? " lines=" + words[1] : " lines";
    auto picture = [&](const char* how) {
        Picture named("page:" + words.at(0) + lines + how);
        if (onPictureNamed) onPictureNamed(from.file(), named.name());
        return named;
    };
    to = {.name = words[0],
          .card = picture(" middle 0.8 reduced=2"),
          .lines = picture(" readable"),
          .calmLines = picture(" width=16.2 readable")};
}

/// A page is large, and the app needs one at a time: as a texture it is gone when the next one comes.
Picture ColouringPage::outline(float seenWidth) const {
    auto& drawn = seenWidth > calmWidth ? lines : calmLines;
    if (drawn) return Picture::from(drawn.texture(), drawn.box());
    return file.empty() ? Picture() : fittedInto(middle, Texture::read(file));
}
