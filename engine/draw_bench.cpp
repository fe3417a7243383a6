/*
 * Measures how long a frame of many pictures takes: the app's own work, the same while things come
 * and go, the whole drawing, and a drawing written by hand for comparison. `fill` builds the scene
 * before the clock runs, and each benchmark then repeats one frame on a surface that all share.
 * `placeOf` and `ball` serve both the scene and the drawing by hand, so both have the same
 * pictures and places.
 */
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "engine/collider.h"
#include "engine/draw_list.h"
#include "engine/game.h"
#include "engine/picture_store.h"
#include "engine/sprite.h"
#include "engine/texture_data.h"

namespace {

constexpr int width = 1440, height = 1080;

/// Something for a routine to do all the time.
class Busy : public Component {
public:
    COMPONENT(Busy, Component)
    void started() override { run(wander()); }
    Routine wander() {
        while (true) co_await nextFrame();
    }
};

Picture ball() {
    static const Picture one = [] {
        Texture texture(64, 64);
        // A disc of radius 30, whose square is 900, around the middle; the other pixels are not
        // set.
        for (int y = 0; y < 64; y++)
            for (int x = 0; x < 64; x++)
                if ((x - 32) * (x - 32) + (y - 32) * (y - 32) < 900) texture.set(x, y, {230, 120, 90, 255});
        return Picture::from(texture, 200);
    }();
    return one;
}

// Scatters the pictures without chance, so that each run has the same scene: x from -6.5 to 6.49,
// y from -4.8 to 4.89. Number 100 gives 3700 % 1300 = 1100, so x is 4.5, and 9100 % 970 = 370, so
// y is -1.1.
Vec2 placeOf(int i) { return {float(i * 37 % 1300) / 100 - 6.5f, float(i * 91 % 970) / 100 - 4.8f}; }

/// A fifth of the pictures moves.
void fill(int pictures) {
    game::reset();
    createObject("Camera")->add<Camera>();
    for (int i = 0; i < pictures; i++) {
        auto one = createObject("Ball");
        one->add<Sprite>()->picture = ball();
        one->setPosition(placeOf(i));
        // The remainders never meet, so no picture has two of these: number 10 gets a circle, 11 a
        // tween, 12 a routine and 13 nothing more.
        if (i % 5 == 0) one->add<Circle>()->radius = 0.15f;
        if (i % 5 == 1) motion::moveBy(one, {0.5f, 0.5f}, 3).loops(0, Loop::backAndForth);
        if (i % 10 == 2) one->add<Busy>();
    }
    // The first step with so many new things is done here, outside the time that is measured.
    game::step();
}

gpu::Surface& screen() {
    gpu::need();
    static auto* one = new gpu::Surface(width, height);
    return *one;
}

/// The app's own work in one frame, all but the pixels: 500 pictures, 100 colliders, 100 tweens and 50 routines.
void busyFrame(benchmark::State& state) {
    fill(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        game::step();
        benchmark::DoNotOptimize(paintScenes(screen().framebuffer, {0, 0, width, height}));
    }
}
BENCHMARK(busyFrame)->Arg(500)->Arg(5000)->Unit(benchmark::kMillisecond);

/// The same while things come and go in every frame.
void changingFrame(benchmark::State& state) {
    fill(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        auto drop = createObject("Drop");
        drop->add<Sprite>()->picture = ball();
        game::step();
        benchmark::DoNotOptimize(paintScenes(screen().framebuffer, {0, 0, width, height}));
        drop->destroy();
    }
}
BENCHMARK(changingFrame)->Arg(500)->Arg(5000)->Unit(benchmark::kMillisecond);

/// With pixels.
void wholeFrame(benchmark::State& state) {
    fill(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        // Nothing steps the game in this loop, so only the drawing is timed.
        drawScenes(screen().framebuffer, {0, 0, width, height});
        // Waits until everything is drawn; without it little more than the handing over of the
        // work would be timed.
        glFinish();
    }
}

/// The same pictures with nothing between them and the graphics library, for comparison.
void plainFrame(benchmark::State& state) {
    struct Vertex {
        float x, y, u, v;
        uint32_t colour;
    };
    // Called for its side effect: the graphics library must be ready before the first call below.
    screen();
    GLuint program = glCreateProgram();
    for (auto [kind, text] : {std::pair{GL_VERTEX_SHADER,
                                        "#version 300 es\nlayout(location=0) in vec4 p; layout(location=1) in vec4 c;"
                                        "out highp vec2 at; out mediump vec4 tint;"
                                        "void main() { gl_Position = vec4(p.xy, 0, 1); at = p.zw; tint = c; }"},
                              std::pair{GL_FRAGMENT_SHADER,
                                        "#version 300 es\nuniform mediump sampler2D image; in highp vec2 at;"
                                        "in mediump vec4 tint; out mediump vec4 pixel;"
                                        "void main() { pixel = texture(image, at) * tint; }"}}) {
        GLuint shader = glCreateShader(kind);
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
    }
    glLinkProgram(program);
    GLuint array = 0, buffers[2];
    glGenVertexArrays(1, &array);
    // Bound before the buffers, because it remembers the buffer of corners and the layout of the
    // vertices.
    glBindVertexArray(array);
    glGenBuffers(2, buffers);
    const int count = static_cast<int>(state.range(0));
    std::vector<uint32_t> corners;
    // Four vertices and six corners for each picture: number 1 uses 4, 5, 6 and 4, 6, 7.
    for (int i = 0; i < count; i++)
        for (int corner : {0, 1, 2, 0, 2, 3}) corners.push_back(i * 4 + corner);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(corners.size() * 4), corners.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glEnableVertexAttribArray(0);
    glEnableVertexAttribArray(1);
    glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, sizeof(Vertex), nullptr);
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), reinterpret_cast<const void*>(16));
    const gpu::Image& image = ball().shared()->texture.shared().image();
    std::vector<Vertex> vertices;
    for (auto _ : state) {
        vertices.clear();
        for (int i = 0; i < count; i++) {
            Vec2 place = placeOf(i);
            // The factors 0.15 and 0.2 bring the places to about -1 to 1, the whole surface. They
            // also keep the balls round: 1440 / 2 * 0.15 and 1080 / 2 * 0.2 are both 108 pixels.
            for (Vec2 corner : {Vec2{-1, -1}, Vec2{1, -1}, Vec2{1, 1}, Vec2{-1, 1}})
                vertices.push_back({(place.x + corner.x * 0.16f) * 0.15f, (place.y + corner.y * 0.16f) * 0.2f,
                                    corner.x / 2 + 0.5f, corner.y / 2 + 0.5f, 0xffffffff});
        }
        glBindFramebuffer(GL_FRAMEBUFFER, screen().framebuffer);
        glViewport(0, 0, width, height);
        glClearColor(0.6f, 0.8f, 1, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        glUseProgram(program);
        glBindVertexArray(array);
        glBindTexture(GL_TEXTURE_2D, image.id);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(), GL_STREAM_DRAW);
        glDrawElements(GL_TRIANGLES, count * 6, GL_UNSIGNED_INT, nullptr);
        glFinish();
    }
    glDeleteBuffers(2, buffers);
    glDeleteVertexArrays(1, &array);
    glDeleteProgram(program);
}
// Real time counts here: while `glFinish` waits the processor may be idle, and processor time
// would leave that out.
BENCHMARK(plainFrame)->Arg(500)->Arg(5000)->Arg(50000)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(wholeFrame)->Arg(500)->Arg(5000)->Arg(50000)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
