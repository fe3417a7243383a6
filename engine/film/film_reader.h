#pragma once
// For the engine's own files: what stands between a film and the module that unpacks it.
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <memory>
#include <vector>

#include "engine/recording.h"

/// The bytes of a film from front to end, which may still be arriving. They are asked for on another thread.
class FilmBytes {
public:
    virtual ~FilmBytes() = default;
    /// At most `count`, as soon as there are any: 0 at the end, less if the rest will never come.
    virtual int read(uint8_t* to, int count) = 0;
    /// Nobody waits for them any longer.
    virtual void giveUp() {}
};

class FilmFile : public FilmBytes {
public:
    explicit FilmFile(const std::filesystem::path& file);
    int read(uint8_t* to, int count) override;

private:
    std::ifstream in;
};

/// Four bytes a pixel, the highest row first, and some more at the end.
struct FilmPicture {
    double time = 0;
    std::vector<uint8_t> pixels;
};

/// Reads a film to its end as fast as its bytes come, keeps its pictures packed, and unpacks those that are needed next.
class FilmReader {
public:
    virtual ~FilmReader() = default;

    int width = 0, height = 0;
    double length = 0;  ///< in seconds
    int soundRate = 44100;
    std::shared_ptr<Samples> sound;  ///< of the whole film; ready as far as the pictures have come

    /// The picture that is seen at a moment, or the last one before it that is there; good until the next call. `waits` lets no
    /// picture be late, as long as its bytes have come.
    virtual const FilmPicture* pictureAt(double seconds, bool waits) = 0;
    /// How far the film can be played by now.
    virtual double come() const = 0;
    /// All of it has come.
    virtual bool isWhole() const = 0;
    /// The rest will never come.
    virtual bool isCutOff() const = 0;
    /// Until one of both is true.
    virtual void waitForEnd() = 0;
};

/// Waits for the first bytes and throws if they are no film. Loads the module, which stays.
std::unique_ptr<FilmReader> readFilm(std::shared_ptr<FilmBytes> bytes);
/// Throws unless a file is a film from its first picture to its last one.
void checkFilm(const std::filesystem::path& file);

/// What the module hands out.
using OpenFilmReader = FilmReader*(std::shared_ptr<FilmBytes> bytes);
constexpr const char* openFilmReaderName = "openFilmReader";
