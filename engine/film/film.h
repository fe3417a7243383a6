#pragma once
#include <future>

#include "engine/audio_source.h"
#include "engine/event.h"
#include "engine/visual.h"
#include "engine/web.h"

class FilmReader;

/// Shows a film with its sound, as large as its area lets it be. Its time is that of the sound, which waits where the bytes of
/// the film have not come yet. Without a sound device it follows the game's frames. Once hidden, it is over.
class Film : public Visual {
public:
    COMPONENT(Film, Visual, area, volume, isLooping)
    OPERATIONS(Film, play, pause)
    Film();
    ~Film() override;

    Vec2 area{16, 9};
    float volume = 1;
    bool isLooping = false;  ///< at its end it begins again

    Event<> onOpened;  ///< its first picture is there
    Event<> onEnded;
    Event<> onFailed;  ///< it cannot be had, or the rest of it cannot

    /// A file, or an address from which it is seen while it arrives. It plays as soon as it can, unless it is paused until then.
    void open(const std::string& place);
    void close();
    void play();
    void pause();
    bool isPaused() const { return isHeld; }
    bool isOpen() const { return reader != nullptr; }
    /// On its way, or held up by the network.
    bool isWaiting() const;

    // ---- In seconds
    float length() const;
    float position() const { return at; }
    void jump(float seconds);
    /// How much of it can be seen by now.
    float come() const;

    Rect bounds() const override;
    void draw(Canvas& canvas) const override;
    void frame() override;
    void disabled() override { close(); }

private:
    class Arriving;
    struct Screen;
    Rect box() const;
    void begin();
    bool hasEnded() const;
    void fail(const std::string& why);

    std::shared_ptr<Arriving> arriving;
    WebRequest request;
    std::future<std::unique_ptr<FilmReader>> opening;
    std::unique_ptr<FilmReader> reader;
    Ref<AudioSource> sound;
    bool isHeld = false, isSeen = false, isOver = false;
    float at = 0;
    std::unique_ptr<Screen> screen;
};
