#include "engine/Engine.h"
#include "engine/device/Desktop.h"
#include "engine/device/Window.h"
#include "engine/run/App.h"
#include "engine/run/Frame.h"
#include "engine/scene/Scenes.h"
#include "tools/bench/Benches.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cstdlib>

namespace tools {

namespace {

/// The least that any game does: a window with one triangle.
void ShowTriangle() {
    SDL_Init(SDL_INIT_VIDEO);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_Window* window = SDL_CreateWindow("triangle", 0, 0, 400, 800, SDL_WINDOW_OPENGL);
    SDL_GL_CreateContext(window);
    const unsigned program = glCreateProgram();
    const std::pair<unsigned, const char*> shaders[] = {
        {GL_VERTEX_SHADER,
            "#version 300 es\nvoid main() { gl_Position = vec4(gl_VertexID - 1, gl_VertexID & 1, 0, 1); }"},
        {GL_FRAGMENT_SHADER, "#version 300 es\nout lowp vec4 color; void main() { color = vec4(1); }"}};
    for (const auto& [kind, text] : shaders) {
        const unsigned shader = glCreateShader(kind);
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
    }
    glLinkProgram(program);
    glUseProgram(program);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    SDL_GL_SwapWindow(window);
    glFinish();
}

/// The engine with a whole page of pictures and texts.
void ShowGallery() {
    static engine::App app;  // the process ends without ending it
    auto made = std::make_unique<engine::DesktopDevice>(engine::DesktopDevice::Options{});
    engine::DesktopDevice& device = *made;
    engine::SetDevice(std::move(made));
    engine::OpenWindow(device, "gallery");
    engine::StartEngine();
    engine::Scenes().Load("gallery/engine_gallery");
    engine::Frames().Run(1.0 / 60, true);
    glFinish();
}

/// Each time in a process of its own, because what a driver has loaded once is there at once afterwards.
double SecondsInNewProcess(void (*show)()) {
    double best = 1e9;
    for (int round = 0; round < 7; ++round) {
        std::array<int, 2> pipe;
        if (::pipe(pipe.data()) != 0) std::abort();
        const pid_t child = ::fork();
        if (child == 0) {
            const double seconds = SecondsOf(show, 1, 1);
            _exit(::write(pipe[1], &seconds, sizeof seconds) == sizeof seconds ? 0 : 1);
        }
        double seconds = 0;
        ::close(pipe[1]);
        if (::read(pipe[0], &seconds, sizeof seconds) == sizeof seconds) best = std::min(best, seconds);
        ::close(pipe[0]);
        ::waitpid(child, nullptr, 0);
    }
    return best;
}

}  // namespace

void BenchWindow() {
    ::setenv("SDL_VIDEODRIVER", "offscreen", 0);  // so that it runs without a display
    const double triangle = SecondsInNewProcess(&ShowTriangle);
    const double gallery = SecondsInNewProcess(&ShowGallery);
    Figure("window_triangle", triangle * 1e3, "ms");
    Figure("window_gallery", gallery * 1e3, "ms");
    Figure("window_gallery_more_than_triangle", (gallery - triangle) * 1e3, "ms");
}

}  // namespace tools
