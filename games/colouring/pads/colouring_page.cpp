#include "games/colouring/pads/colouring_page.h"

#include "core/pictures/picture_folder.h"

void FieldType<ColouringPage>::read(const FieldReader& from, ColouringPage& to) {
    auto picture = [&](const char* words) {
        Picture named("page:" + from.text() + words);
        if (onPictureNamed) onPictureNamed(from.file(), named.name());
        return named;
    };
    to = {.name = from.text(), .card = picture(" middle lines 0.8 reduced=2"), .lines = picture(" lines readable")};
}

/// A page is large, and the app needs one at a time: as a texture it is gone when the next one comes.
Picture ColouringPage::outline() const {
    if (lines) return Picture::from(lines.texture(), lines.box());
    return file.empty() ? Picture() : fittedInto(middle, Texture::read(file));
}
