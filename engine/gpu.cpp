/*
 * Talks to OpenGL ES 3: it wraps textures and framebuffers as images and surfaces and plays back a
 * frame's list of commands. gpu::start makes the two programs and the shared buffers that draw
 * needs, and sets isReady, which need and the destructors ask. Images note which of their parts
 * were painted until takePainted hands the notes over. draw uploads all vertices at once and then
 * follows the commands in order: an aim chooses the target and the view, a mask writes stencil
 * bits, and quads appear where these bits fit their clip.
 */
#include "engine/gpu.h"

#include <GLES3/gl3.h>
// needs gl3.h
#include <GLES2/gl2ext.h>
#include <SDL.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "engine/window.h"

namespace {

bool isReady = false;
bool isSoftware = false;  ///< the processor draws
GLuint pictureProgram = 0, maskProgram = 0;
GLuint vertexBuffer = 0, indexBuffer = 0, attributes = 0;
// How many quads the index buffer covers at present.
uint32_t indexedQuads = 0;
// By texture name, one rectangle in shares of the image around all that was painted since the last
// takePainted.
std::unordered_map<uint32_t, Rect> painted;

// The view is used as in Affine: turn holds a, b, c and d, shift holds tx and ty. The result is in
// clip space, where the target reaches from -1 to 1.
constexpr const char* vertexText = R"(#version 300 es
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 spot;
layout(location = 2) in vec4 colour;
uniform vec4 turn;
uniform vec2 shift;
out highp vec2 at;
out highp vec4 tint;
void main() {
    gl_Position = vec4(turn.xy * place.x + turn.zw * place.y + shift, 0, 1);
    at = spot;
    tint = colour;
})";
constexpr const char* pictureText = R"(#version 300 es
uniform highp sampler2D image;
in highp vec2 at;
in highp vec4 tint;
out highp vec4 pixel;
void main() { pixel = texture(image, at) * tint; })";
/// A mask is where its picture is more solid than the vertex says.
constexpr const char* maskText = R"(#version 300 es
uniform highp sampler2D image;
in highp vec2 at;
in highp vec4 tint;
out highp vec4 pixel;
void main() {
    if (texture(image, at).a <= tint.a) discard;
    pixel = vec4(0);
})";

GLuint shader(GLenum kind, const char* text) {
    GLuint made = glCreateShader(kind);
    glShaderSource(made, 1, &text, nullptr);
    glCompileShader(made);
    GLint isFine = 0;
    glGetShaderiv(made, GL_COMPILE_STATUS, &isFine);
    if (!isFine) {
        std::string why(1000, 0);
        glGetShaderInfoLog(made, static_cast<GLsizei>(why.size()), nullptr, why.data());
        // The text is 1000 characters long whatever was written into it; going through c_str()
        // drops the zeros at its end.
        throw std::runtime_error("a shader cannot be compiled: " + std::string(why.c_str()));
    }
    return made;
}

GLuint program(const char* fragmentText) {
    GLuint made = glCreateProgram(), vertex = shader(GL_VERTEX_SHADER, vertexText),
           fragment = shader(GL_FRAGMENT_SHADER, fragmentText);
    glAttachShader(made, vertex);
    glAttachShader(made, fragment);
    glLinkProgram(made);
    // This only marks the shaders: attached ones live on until their program goes.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    return made;
}

/// Every quad is two triangles; the list of their corners is the same for all frames.
void indexQuads(uint32_t count) {
    if (count <= indexedQuads) return;
    // At least doubling keeps rebuilding rare. If 4096 quads are covered and 5000 are needed, the
    // buffer is made for 8192, which is 49152 indices.
    indexedQuads = std::max(count, std::max(4096u, indexedQuads * 2));
    std::vector<uint32_t> corners;
    corners.reserve(indexedQuads * 6);
    // Quad 1 gets the corners 4, 5, 6 and 4, 6, 7, so the four vertices of a quad must come in
    // order around its edge.
    for (uint32_t quad = 0; quad < indexedQuads; quad++)
        for (uint32_t corner : {0, 1, 2, 0, 2, 3}) corners.push_back(quad * 4 + corner);
    // This binding is part of the bound vertex array, so attributes must be bound before the call,
    // as draw does.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof corners[0]), corners.data(),
                 GL_STATIC_DRAW);
}

}  // namespace

void gpu::start() {
    pictureProgram = program(pictureText);
    maskProgram = program(maskText);
    glReleaseShaderCompiler();  // there are no others, and it holds 6 MB
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
    glGenVertexArrays(1, &attributes);
    // From here on the vertex array remembers the layout and the index buffer. It does not
    // remember the GL_ARRAY_BUFFER binding, which draw therefore sets again before it uploads.
    glBindVertexArray(attributes);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    auto attribute = [](GLuint at, GLint count, GLenum type, GLboolean isShare, size_t offset) {
        glEnableVertexAttribArray(at);
        glVertexAttribPointer(at, count, type, isShare, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, place));
    attribute(1, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, spot));
    // GL_TRUE turns the bytes 0 to 255 into shares from 0 to 1.
    attribute(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, colour));
    // Rows of one-byte pixels follow each other without gaps. With the usual alignment of 4, a row
    // of 5 pixels would be taken for 8 bytes and the picture would come out slanted.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // The index buffer made above is empty, so the first draw has to fill it.
    indexedQuads = 0;
    isReady = true;
    auto renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    isSoftware = renderer && std::string_view(renderer).find("llvmpipe") != std::string_view::npos;
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 256 * 1024);  // the memory of large pictures goes back to the system as soon as they are gone
    // What the software renderer takes and gives back in each frame does not: that would cost more than all the rest of it.
    mallopt(M_TRIM_THRESHOLD, 4 * 1024 * 1024);
    mallopt(M_TOP_PAD, 1024 * 1024);
#endif
}

bool gpu::isOpen() { return isReady; }
bool gpu::isProcessor() { return isSoftware; }

void gpu::need() {
    if (!isReady) window::openUnseen();
}

// ---- Images and surfaces

gpu::Image::Image(int width, int height, int bytesPerPixel) : width(width), height(height), bytesPerPixel(bytesPerPixel) {
    // Textures need a context, so an image made before there is a window has to bring one about
    // first.
    need();
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    glTexStorage2D(GL_TEXTURE_2D, 1, bytesPerPixel == 4 ? GL_RGBA8 : GL_R8, width, height);
    auto set = [](GLenum what, GLint value) { glTexParameteri(GL_TEXTURE_2D, what, value); };
    set(GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    set(GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    set(GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    set(GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // New storage counts as painted all over.
    tellPainted({}, {float(width), float(height)});
    // The one channel is read as all four: a coverage of 0.5 arrives as 0.5 in red, green, blue
    // and alpha. That is white already multiplied with its alpha, and the mask shader finds the
    // value in alpha too.
    if (bytesPerPixel == 1)
        for (GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A}) set(channel, GL_RED);
}

// The old texture ends up in `other` and is deleted along with it, so no texture has two owners.
gpu::Image& gpu::Image::operator=(Image&& other) noexcept {
    std::swap(id, other.id);
    std::swap(width, other.width);
    std::swap(height, other.height);
    std::swap(bytesPerPixel, other.bytesPerPixel);
    return *this;
}

gpu::Image::~Image() {
    if (id && isReady) glDeleteTextures(1, &id);
}

void gpu::Image::write(int x, int y, int width, int height, const uint8_t* pixels, int rowLength) {
    glBindTexture(GL_TEXTURE_2D, id);
    // Counted in pixels, this lets a part be cut out of a wider picture. It is global state and
    // goes back to 0 below, which means rows as wide as the part itself.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, rowLength);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, bytesPerPixel == 4 ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE, pixels);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    tellPainted({float(x), float(y)}, {float(x + width), float(y + height)});
}

// The pixels stay on the graphics processor: a short-lived framebuffer makes `from` readable, and
// the bound texture takes them from there.
void gpu::Image::copy(const Image& from, const Area& part, int x, int y) {
    GLuint framebuffer = 0;
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, from.id, 0);
    glBindTexture(GL_TEXTURE_2D, id);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.x, part.y, part.width, part.height);
    glDeleteFramebuffers(1, &framebuffer);
    tellPainted({float(x), float(y)}, {float(x + part.width), float(y + part.height)});
}

/// With the pixel on each side that is mixed into the outermost ones.
void gpu::Image::tellPainted(Vec2 from, Vec2 to) const {
    Vec2 pixel{1 / float(width), 1 / float(height)};
    // In an image 100 pixels wide, writing x from 10 to 20 notes 0.09 to 0.21. At the edges the
    // shares may lie a little below 0 or above 1.
    Rect area{(from - Vec2{1, 1}) * pixel, (to + Vec2{1, 1}) * pixel};
    auto [known, isNew] = painted.try_emplace(id, area);
    // There is one rectangle for each image, so painting two far corners also marks what lies
    // between them.
    if (!isNew) known->second = known->second.with(area);
}
std::unordered_map<uint32_t, Rect> gpu::takePainted() { return std::exchange(painted, {}); }

gpu::Surface::Surface(int width, int height, bool hasStencil) {
    drawInto({width, height});
    if (hasStencil) needStencil();
}

// With the software renderer and both extensions, the surface stores BGRA and has its y axis
// flipped; otherwise it is an ordinary one.
gpu::Surface gpu::Surface::likeWindow(int width, int height) {
    auto set = reinterpret_cast<PFNGLFRAMEBUFFERPARAMETERIMESAPROC>(SDL_GL_GetProcAddress("glFramebufferParameteriMESA"));
    bool canBe = set && SDL_GL_ExtensionSupported("GL_MESA_framebuffer_flip_y") &&
                 SDL_GL_ExtensionSupported("GL_EXT_texture_format_BGRA8888");
    if (!isSoftware || !canBe) return {width, height, false};
    // Filled by hand, because the constructor with a size would give it RGBA storage.
    Image image;
    image.width = width;
    image.height = height;
    glGenTextures(1, &image.id);
    glBindTexture(GL_TEXTURE_2D, image.id);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, width, height, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
    Surface surface;
    // drawInto leaves its framebuffer bound, and the flip that follows applies to the bound one.
    surface.drawInto(std::move(image));
    set(GL_FRAMEBUFFER, GL_FRAMEBUFFER_FLIP_Y_MESA, GL_TRUE);
    return surface;
}

// Takes over the image. The surface must not have a framebuffer yet, since its name is overwritten
// here.
void gpu::Surface::drawInto(Image&& to) {
    image = std::move(to);
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, image.id, 0);
}

// The first call makes the stencil, later ones return at once. It has to be as large as the image
// that it shares the framebuffer with.
void gpu::Surface::needStencil() {
    if (stencil) return;
    glGenRenderbuffers(1, &stencil);
    glBindRenderbuffer(GL_RENDERBUFFER, stencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, image.width, image.height);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil);
}

gpu::Surface& gpu::Surface::operator=(Surface&& other) noexcept {
    std::swap(image, other.image);
    std::swap(framebuffer, other.framebuffer);
    std::swap(stencil, other.stencil);
    return *this;
}

gpu::Surface::~Surface() {
    if (!framebuffer || !isReady) return;
    glDeleteFramebuffers(1, &framebuffer);
    // Where no stencil was made the name is 0, which OpenGL ignores. The image deletes its own
    // texture afterwards.
    glDeleteRenderbuffers(1, &stencil);
}

std::vector<uint8_t> gpu::Surface::read(int x, int y, int width, int height) const {
    std::vector<uint8_t> pixels(size_t(4) * width * height);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    // Waits until everything drawn into the surface is done. Rows of four-byte pixels fit the
    // usual packing alignment, so no gaps arise between them.
    glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}

// ---- Drawing

namespace {

void take(const gpu::Aim& aim, const GLint* turns, const GLint* shifts) {
    glBindFramebuffer(GL_FRAMEBUFFER, aim.framebuffer);
    glViewport(aim.area.x, aim.area.y, aim.area.width, aim.area.height);
    // Uniforms belong to a program, so both get the view, whichever is used first.
    for (int i = 0; i < 2; i++) {
        glUseProgram(i ? maskProgram : pictureProgram);
        glUniform4f(turns[i], aim.view.a, aim.view.b, aim.view.c, aim.view.d);
        glUniform2f(shifts[i], aim.view.tx, aim.view.ty);
    }
    GLbitfield cleared = 0;
    if (aim.clearsColour) cleared |= GL_COLOR_BUFFER_BIT;
    if (aim.clearsStencil) cleared |= GL_STENCIL_BUFFER_BIT;
    if (cleared) {
        const Colour& c = aim.background;
        // Blending works with colours multiplied with their alpha, so the background has to be one
        // too: red at half alpha is cleared as 0.5, 0, 0, 0.5.
        glClearColor(c.r * c.a, c.g * c.a, c.b * c.a, c.a);
        // Clearing heeds the stencil mask, which an earlier mask may have left at a single bit.
        glStencilMask(0xff);
        glScissor(aim.cleared.x, aim.cleared.y, aim.cleared.width, aim.cleared.height);
        glClear(cleared);
    }
    // Only now, because clearing heeds the scissor as well and has a rectangle of its own.
    glScissor(aim.part.x, aim.part.y, aim.part.width, aim.part.height);
    if (aim.copied) {
        // Only the reading side changes, so the blit and all later quads still go to the aim's
        // framebuffer.
        glBindFramebuffer(GL_READ_FRAMEBUFFER, aim.copied);
        int left = aim.part.x, low = aim.part.y, right = left + aim.part.width, high = low + aim.part.height;
        glBlitFramebuffer(left, low, right, high, left, low, right, high, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    }
}

}  // namespace

void gpu::draw(const Frame& frame) {
    if (frame.commands.empty()) return;
    glBindVertexArray(attributes);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    // Fresh storage each time spares waiting for quads of an earlier call that may still be drawn
    // from the old one.
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(frame.vertices.size() * sizeof(Vertex)), frame.vertices.data(),
                 GL_STREAM_DRAW);
    indexQuads(static_cast<uint32_t>(frame.vertices.size() / 4));
    // Index 0 is the picture program and 1 the mask program, in the same order as the loop in
    // take.
    const GLint turns[] = {glGetUniformLocation(pictureProgram, "turn"), glGetUniformLocation(maskProgram, "turn")};
    const GLint shifts[] = {glGetUniformLocation(pictureProgram, "shift"), glGetUniformLocation(maskProgram, "shift")};
    glEnable(GL_SCISSOR_TEST);
    // The source is added as it is, so tints must come multiplied with their alpha.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);

    // What the graphics processor has been told last.
    uint32_t image = 0;
    GLuint used = 0;
    // Mirrors the stencil test: a fresh Clip goes with the test switched off, here and after each
    // mask.
    Clip clip;
    glEnable(GL_BLEND);
    glDisable(GL_STENCIL_TEST);
    auto use = [&](GLuint wanted) {
        if (used != wanted) glUseProgram(used = wanted);
    };
    auto drawQuads = [&](const Command& command) {
        if (image != command.image) glBindTexture(GL_TEXTURE_2D, image = command.image);
        // Commands count in quads: first 3 and count 2 draw 12 indices, starting at byte 72.
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(command.count * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(size_t(command.first) * 6 * sizeof(uint32_t)));
    };
    // The software renderer keeps about 50 kB for each command that it has not drawn yet, once more for each framebuffer. Where
    // a second drawing begins before the first has ended, as after a photograph, it also holds on to all images of one of them.
    if (isSoftware) glFinish();
    constexpr int mostWaiting = 64;
    int waiting = 0;
    // Starting with the first aim's framebuffer keeps the first command from counting as a change
    // of target.
    uint32_t framebuffer = frame.aims.empty() ? 0 : frame.aims[0].framebuffer;
    // Runs before each command and waits for the renderer when the target changes or the 64th
    // command since the last wait is due. An aim at the same framebuffer counts like any other
    // command.
    auto spareMemory = [&](const Command& next) {
        bool isElsewhere = next.kind == Command::aim && frame.aims[next.first].framebuffer != framebuffer;
        if (isElsewhere) framebuffer = frame.aims[next.first].framebuffer;
        if (!isElsewhere && ++waiting < mostWaiting) return;
        glFinish();
        waiting = 0;
    };
    for (const Command& command : frame.commands) {
        if (isSoftware) spareMemory(command);
        switch (command.kind) {
            case Command::aim:
                take(frame.aims[command.first], turns, shifts);
                // take has switched programs without telling `use`; 0 makes the next quads or mask
                // set theirs again.
                used = 0;
                break;
            case Command::forgetMask:
                // glClear then touches only these stencil bits, inside the scissor, and leaves
                // other masks alone.
                glStencilMask(command.bit);
                glClear(GL_STENCIL_BUFFER_BIT);
                break;
            case Command::mask:
                use(maskProgram);
                glEnable(GL_STENCIL_TEST);
                glStencilMask(command.bit);
                // Pixels that the shader does not discard write 0xff, of which glStencilMask lets
                // only the command's bits through: where the stencil holds 1, a mask with bit 4
                // makes it 5.
                glStencilFunc(GL_ALWAYS, 0xff, 0xff);
                glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
                // A mask must leave no trace in the picture itself.
                glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
                drawQuads(command);
                glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
                // Quads test the stencil but must not change it.
                glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
                glDisable(GL_STENCIL_TEST);
                // The test is off now, so quads with a clip have to set it up again even if it is
                // the same as before.
                clip = {};
                break;
            case Command::quads:
                use(pictureProgram);
                if (command.clip != clip) {
                    clip = command.clip;
                    if (clip.tested) {
                        glEnable(GL_STENCIL_TEST);
                        // Only the tested bits are compared. With tested 3 and wanted 1, a pixel
                        // holding 5 is drawn, since 5 & 3 is 1, while one holding 7 is not.
                        glStencilFunc(GL_EQUAL, clip.wanted, clip.tested);
                    } else
                        glDisable(GL_STENCIL_TEST);
                }
                drawQuads(command);
                break;
        }
    }
    // Left on, it would confine later clearing, such as that in clearWindow, to the last part.
    glDisable(GL_SCISSOR_TEST);
}

void gpu::clearWindow() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}
