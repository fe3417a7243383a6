/*
 * Loads the module that unpacks films when the first one is wanted, and hands it the bytes.
 * `checkFilm` goes the same way as playing does, so a film that passes it can also be unpacked
 * here.
 */
#include "engine/film/film_reader.h"

#include <SDL.h>
#include <dlfcn.h>

#include <fstream>
#include <stdexcept>

namespace {

/// Linked into the app, its libraries would make every start longer, though few children begin with a film.
OpenFilmReader* module() {
    // Loaded once, also with several threads. If it throws, nothing is kept, and the next call
    // tries again.
    static OpenFilmReader* const open = [] {
        char* base = SDL_GetBasePath();
        std::string file = std::string(base ? base : "") + "libfilm.so";
        SDL_free(base);
        void* loaded = dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL);
        void* found = loaded ? dlsym(loaded, openFilmReaderName) : nullptr;
        if (!found) throw std::runtime_error("the module for films cannot be loaded");
        return reinterpret_cast<OpenFilmReader*>(found);
    }();
    return open;
}

}  // namespace

std::unique_ptr<FilmReader> readFilm(std::shared_ptr<FilmBytes> bytes) {
    return std::unique_ptr<FilmReader>(module()(std::move(bytes)));
}

FilmFile::FilmFile(const std::filesystem::path& file) : in(file, std::ios::binary) {}

int FilmFile::read(uint8_t* to, int count) {
    in.read(reinterpret_cast<char*>(to), count);
    // A short read at the end is no error: it returns what is left, and the next one 0. A file
    // that could not be opened gives -1.
    return in.bad() || (!in.is_open()) ? -1 : static_cast<int>(in.gcount());
}

void checkFilm(const std::filesystem::path& file) {
    auto reader = readFilm(std::make_shared<FilmFile>(file));
    reader->pictureAt(0, true);
    reader->waitForEnd();
    if (reader->isCutOff()) throw std::runtime_error("only a part of a film");
}
