#include "engine/window.h"

#include <SDL.h>
#include <signal.h>

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/audio.h"
#include "engine/camera.h"
#include "engine/data_folder_claim.h"
#include "engine/draw_list.h"
#include "engine/files.h"
#include "engine/frame_rate.h"
#include "engine/gpu.h"
#include "engine/interface/scroll_view.h"
#include "engine/kept_screen.h"
#include "engine/keyboard.h"
#include "engine/panel.h"
#include "engine/picture_pixels.h"
#include "engine/settings.h"
#include "engine/texture_data.h"
#include "engine/touch.h"
#include "engine/touch_outlines.h"
#include "engine/tree.h"
#include "engine/web.h"

namespace {

constexpr float narrowest = 4 / 3.f, widest = 21 / 9.f;

SDL_Window* opened = nullptr;
volatile sig_atomic_t isClosed = false;
bool isUnseen = true;
int unsettled = 0;  ///< pictures after a new size that are to be drawn whole: the first may still be as large as the former ones
std::map<SDL_FingerID, int> fingerIds;

KeptScreen& keptScreen() {
    static auto* one = new KeptScreen;  // may hold images when the program ends
    return *one;
}

/// The part of the window that the game fills: all of it, unless that is narrower or wider than any screen the game is made for.
gpu::Area gameArea() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(opened, &width, &height);
    width = std::max(width, 1);
    height = std::max(height, 1);
    float shape = std::clamp(static_cast<float>(width) / static_cast<float>(height), narrowest, widest);
    int usedWidth = std::min(width, static_cast<int>(static_cast<float>(height) * shape + 0.5f));
    int usedHeight = std::min(height, static_cast<int>(static_cast<float>(width) / shape + 0.5f));
    return {(width - usedWidth) / 2, (height - usedHeight) / 2, usedWidth, usedHeight};
}

void fitScreen() {
    auto area = gameArea();
    setScreenWidth(screenHeight * static_cast<float>(area.width) / static_cast<float>(area.height));
    constexpr float inch = 25.4f;
    float pixelsInInch = 0;
    bool isKnown = !SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(opened), nullptr, nullptr, &pixelsInInch) && pixelsInInch > 0;
    input::glassHeight = isKnown ? static_cast<float>(area.height) / pixelsInInch * inch : 0;
}

/// From shares of the window, counted from above, to pixels of the game's screen.
Vec2 toScreen(float x, float y) {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(opened, &width, &height);
    auto area = gameArea();
    float scale = screenHeight / static_cast<float>(area.height);
    return Vec2{x * static_cast<float>(width) - static_cast<float>(area.x),
                (1 - y) * static_cast<float>(height) - static_cast<float>(area.y)} *
           scale;
}
Vec2 mouseToScreen(int x, int y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(opened, &width, &height);
    return toScreen(static_cast<float>(x) / static_cast<float>(width), static_cast<float>(y) / static_cast<float>(height));
}

void pressKey(SDL_Keycode code, bool isRepeated) {
    if (!isRepeated && (code == SDLK_AC_BACK || code == SDLK_ESCAPE)) onBackKey();
    if (!isRepeated && code >= SDLK_a && code <= SDLK_z && !SDL_IsTextInputActive()) keyboard::onLetter(static_cast<char>(code));
#ifdef DEBUG_BUILD
    if (!isRepeated && code == SDLK_F2) TouchOutlines::toggle();
    if (!isRepeated && code == SDLK_F3) FrameRate::toggle();
#endif
    using keyboard::Key;
    static const std::map<SDL_Keycode, Key> keys{
        {SDLK_BACKSPACE, Key::erase}, {SDLK_DELETE, Key::eraseNext}, {SDLK_LEFT, Key::left},    {SDLK_RIGHT, Key::right},
        {SDLK_HOME, Key::begin},      {SDLK_END, Key::end},          {SDLK_RETURN, Key::enter}, {SDLK_KP_ENTER, Key::enter}};
    if (auto found = keys.find(code); found != keys.end()) keyboard::onKey(found->second);
}

/// The system's fingers in small numbers, the lowest free one for each that comes.
int idOf(const SDL_TouchFingerEvent& event) {
    auto known = fingerIds.find(event.fingerId);
    if (known != fingerIds.end()) return known->second;
    int id = 0;
    while (std::any_of(fingerIds.begin(), fingerIds.end(), [&](auto& one) { return one.second == id; })) id++;
    return fingerIds[event.fingerId] = id;
}

bool openWith(const std::string& title, Uint32 flags, int width, int height) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    opened =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags | SDL_WINDOW_OPENGL);
    if (opened && SDL_GL_CreateContext(opened)) return true;
    if (opened) SDL_DestroyWindow(opened);
    opened = nullptr;
    return false;
}

/// Any driver will do; without a graphics processor it is the software renderer.
void openSomehow(const std::string& title, Uint32 flags, int width, int height) {
    if (!openWith(title, flags, width, height)) {
        SDL_setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) || !openWith(title, flags, width, height))
            throw std::runtime_error(std::string("nothing can be drawn on this machine: ") + SDL_GetError());
    }
    gpu::start();
}

/// Shows a part of what was drawn and leaves the rest of the window as it is. None where the display cannot do so, or where a
/// graphics processor draws, which gains nothing by it.
std::function<void(const gpu::Area&)> findShowPart() {
    using Display = void;
    using Drawable = unsigned long;
    if (!gpu::isProcessor() || SDL_GetCurrentVideoDriver() != std::string_view("x11")) return {};
    void* library = SDL_LoadObject("libGL.so.1");  // the window may have come by another, which knows no display below
    if (!library) return {};
    auto displayNow = reinterpret_cast<Display* (*)()>(SDL_LoadFunction(library, "glXGetCurrentDisplay"));
    auto drawableNow = reinterpret_cast<Drawable (*)()>(SDL_LoadFunction(library, "glXGetCurrentDrawable"));
    auto extensions = reinterpret_cast<const char* (*)(Display*, int)>(SDL_LoadFunction(library, "glXQueryExtensionsString"));
    Display* display = displayNow && drawableNow && extensions ? displayNow() : nullptr;
    const char* known = display ? extensions(display, 0) : nullptr;
    if (!known || std::string_view(known).find("GLX_MESA_copy_sub_buffer") == std::string_view::npos) return {};
    auto show = reinterpret_cast<void (*)(Display*, Drawable, int, int, int, int)>(SDL_GL_GetProcAddress("glXCopySubBufferMESA"));
    if (!show) return {};
    return [=, drawable = drawableNow()](const gpu::Area& part) {
        show(display, drawable, part.x, part.y, part.width, part.height);
    };
}

/// All that is to be kept, here and in the account.
void keepEverything() {
    game::pause(true);
    web.finishPosting(5);
}

/// A closed terminal ends the app as the system does, and a display or a log that nobody reads any more does not.
void heedSignals() {
    auto handle = [](int number, void (*handler)(int)) {
        if (signal(number, handler) == SIG_IGN) signal(number, SIG_IGN);  // whoever has started it wants that
    };
    handle(SIGHUP, [](int) { isClosed = true; });
    handle(SIGPIPE, [](int) {});
}

/// Where the display goes away first, its library ends the program in the middle of `takeEvents`.
void heedLossOfDisplay() {
    using Handler = int (*)(void* display);
    if (SDL_GetCurrentVideoDriver() != std::string_view("x11")) return;  // others tell it as an event
    void* library = SDL_LoadObject("libX11.so.6");
    auto listen = library ? reinterpret_cast<Handler (*)(Handler)>(SDL_LoadFunction(library, "XSetIOErrorHandler")) : nullptr;
    if (listen)
        listen([](void*) -> int {
            announceEndOfClaim();
            keepEverything();
            finishWriting();  // it may have happened while the app was about to end
            std::_Exit(1);
        });
}

}  // namespace

void window::open(const std::string& title) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) throw std::runtime_error(std::string("there is no screen: ") + SDL_GetError());
    if (std::string_view driver = SDL_GetCurrentVideoDriver();
        !SDL_getenv("SDL_VIDEODRIVER") && (driver == "offscreen" || driver == "dummy"))
        throw std::runtime_error("there is no screen to open a window on");
    SDL_Rect screen{0, 0, 1440, 1080};
    SDL_GetDisplayUsableBounds(0, &screen);
    int height = std::min(1080, screen.h * 9 / 10), width = std::min(height * 16 / 9, screen.w * 9 / 10);
    openSomehow(title, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI, width, height);
    SDL_GL_SetSwapInterval(1);
    SDL_StopTextInput();
    isUnseen = false;
    fitScreen();
    heedSignals();
    heedLossOfDisplay();
}

void window::setIcon(const Texture& picture) {
    int side = std::max(picture.width(), picture.height());
    if (!side) return;
    auto surface = SDL_CreateRGBSurfaceWithFormat(0, side, side, 32, SDL_PIXELFORMAT_RGBA32);
    if (!surface) return;
    int left = (side - picture.width()) / 2, top = (side - picture.height()) / 2;
    for (int y = 0; y < picture.height(); y++) {
        auto row = picture.pixels().subspan(size_t(picture.height() - 1 - y) * picture.width(), picture.width());
        std::ranges::copy(row, reinterpret_cast<Pixel*>(static_cast<char*>(surface->pixels) + (top + y) * surface->pitch) + left);
    }
    SDL_SetWindowIcon(opened, surface);
    SDL_FreeSurface(surface);
}

bool window::isOpen() { return opened && !isUnseen; }

void window::openUnseen() {
    if (opened) return;
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO))
        throw std::runtime_error(std::string("nothing can be drawn unseen: ") + SDL_GetError());
    openSomehow("", SDL_WINDOW_HIDDEN, 16, 16);
}

Event<std::string> keyboard::onTyped, keyboard::onComposed;
Event<keyboard::Key> keyboard::onKey;
Event<char> keyboard::onLetter;

void keyboard::open(const Rect& field) {
    if (!opened || !mainCamera()) return;
    int height = 0, fullHeight = 1;
    SDL_GetWindowSize(opened, nullptr, &height);
    SDL_GL_GetDrawableSize(opened, nullptr, &fullHeight);
    auto area = gameArea();
    // From pixels of the game's screen, counted from below, to those of the window.
    float scale = float(height) / float(fullHeight), pixel = float(area.height) / screenHeight * scale;
    Vec2 low = mainCamera()->toScreen(field.min) * pixel, high = mainCamera()->toScreen(field.max) * pixel;
    float left = float(area.x) * scale, bottom = float(fullHeight - area.y) * scale;
    SDL_Rect place{int(left + low.x), int(bottom - high.y), int(high.x - low.x), int(high.y - low.y)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
}
void keyboard::close() {
    if (opened) SDL_StopTextInput();
}
bool keyboard::isOpen() { return !opened || SDL_IsTextInputActive(); }
std::function<bool()> keyboard::isOnScreen = [] { return opened && SDL_HasScreenKeyboardSupport(); };

bool window::takeEvents() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) switch (event.type) {
            case SDL_QUIT:
                isClosed = true;
                break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT) input::fingerDown(0, mouseToScreen(event.button.x, event.button.y));
                break;
            case SDL_MOUSEMOTION:
                input::fingerMoved(0, mouseToScreen(event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT) input::fingerUp(0);
                break;
            case SDL_MOUSEWHEEL: {
                int x = 0, y = 0;
                SDL_GetMouseState(&x, &y);
                ScrollView::roll(mouseToScreen(x, y), {event.wheel.preciseX, event.wheel.preciseY});
                break;
            }
            case SDL_FINGERDOWN:
                input::fingerDown(idOf(event.tfinger), toScreen(event.tfinger.x, event.tfinger.y));
                break;
            case SDL_FINGERMOTION:
                input::fingerMoved(idOf(event.tfinger), toScreen(event.tfinger.x, event.tfinger.y));
                break;
            case SDL_FINGERUP:
                input::fingerUp(idOf(event.tfinger));
                fingerIds.erase(event.tfinger.fingerId);
                break;
            case SDL_KEYDOWN:
                pressKey(event.key.keysym.sym, event.key.repeat);
                break;
            case SDL_TEXTINPUT:
                keyboard::onTyped(event.text.text);
                break;
            case SDL_TEXTEDITING:
                keyboard::onComposed(event.edit.text);
                break;
            case SDL_APP_WILLENTERBACKGROUND:
                game::pause(true);
                break;
            case SDL_APP_DIDENTERFOREGROUND:
                keptScreen().forget();
                game::pause(false);
                break;
            case SDL_WINDOWEVENT:
                keptScreen().forget();
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
                    fitScreen();
                    unsettled = 2;
                }
                if (event.window.event == SDL_WINDOWEVENT_MINIMIZED || event.window.event == SDL_WINDOWEVENT_HIDDEN)
                    game::pause(true);
                if (event.window.event == SDL_WINDOWEVENT_RESTORED || event.window.event == SDL_WINDOWEVENT_SHOWN)
                    game::pause(false);
                break;
            default:
                break;
        }
    return !isClosed;
}

void window::show() {
    auto area = gameArea();
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(opened, &width, &height);
    if (area.width < width || area.height < height) gpu::clearWindow();
    // Nothing can be copied to a window that smooths its edges.
    int samples = 0;
    SDL_GL_GetAttribute(SDL_GL_MULTISAMPLESAMPLES, &samples);
    if (samples) {
        drawScenes(0, area);
        return SDL_GL_SwapWindow(opened);
    }
    static const auto showPart = findShowPart();
    KeptScreen& kept = keptScreen();
    kept.showsParts = bool(showPart);
    if (unsettled > 0) {
        unsettled--;
        kept.forget();
    }
    if (!drawScenes(0, area, kept)) return;
    auto& parts = kept.drawnParts();
    if (!showPart || parts.front() == area) return SDL_GL_SwapWindow(opened);
    for (auto& part : parts) showPart(part);
}

void runApp(const std::string& title, const Picture& icon, const std::string& firstScene) {
    window::open(title);
    window::setIcon(pixelsOf(icon.name()));
    if (openScene(firstScene).hasFailed()) throw std::runtime_error("there is no scene called " + firstScene);
    mixer.open();
    constexpr double frame = 1 / 60.0;
    constexpr double jitter = 0.002;
    constexpr int atMost = 6;  // also at ten pictures a second the game keeps its time
    // Where the processor draws, it gets half the work while nobody touches the screen: two frames share a picture.
    constexpr int restful = 60;
    int framesAlone = 0;
    bool isShown = false, hasWaited = false;
    double owed = frame;
    Uint64 last = SDL_GetPerformanceCounter();
    while (window::takeEvents() && !isQuitting()) {
        Uint64 now = SDL_GetPerformanceCounter();
        double passed = static_cast<double>(now - last) / static_cast<double>(SDL_GetPerformanceFrequency());
        last = now;
        // A display of 60 pictures a second gets one frame for each, though its clock and ours differ a little.
        owed += !hasWaited && std::abs(passed - frame) < jitter ? frame : passed;
        hasWaited = false;
        if (game::isPaused()) {
            SDL_Delay(50);
            owed = 0;
            continue;
        }
        if (owed < frame) {
            SDL_Delay(std::max(1u, static_cast<Uint32>((frame - owed) * 1000)));
            hasWaited = true;
            continue;
        }
        int frames = std::min(atMost, static_cast<int>(owed / frame));
        owed = frames < atMost ? owed - frames * frame : 0;
        steps::shareTouches(frames);  // else a line that is drawn on a slow device has corners
        for (; frames > 0 && !isQuitting(); frames--) {
            game::step();
            framesAlone = fingers().empty() ? framesAlone + 1 : 0;
        }
        isShown = !isShown || !gpu::isProcessor() || framesAlone < restful;
        if (isShown) window::show();
    }
    announceEndOfClaim();  // who sees the window go may start the app again at once
    SDL_HideWindow(opened);
    keepEverything();
    game::reset();
    settings.save();  // what the last answers have told
    finishWriting();  // and what the scenes have kept as they ended
}

Texture screenshot(int width, int height) {
    gpu::need();
    float before = screenWidth();
    setScreenWidth(screenHeight * static_cast<float>(width) / static_cast<float>(height));
    followView();
    Texture picture(width, height);
    drawScenes(picture.shared().target().framebuffer, {0, 0, width, height});
    setScreenWidth(before);
    followView();
    return picture;
}
