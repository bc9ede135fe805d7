#include "engine/draw/Gl.h"

#include "engine/base/Singletons.h"
#include "engine/device/Window.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>
#include <dlfcn.h>
#include <link.h>

#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace engine {

namespace {

// Leak checkers must know that a leak belongs to the driver, and ignore it. For that, the driver's code must
// still be loaded when the process ends. So all libraries that are loaded now stay until then.
void KeepDriverLoaded() {
#ifdef __SANITIZE_ADDRESS__
    std::vector<std::string> libraries;
    dl_iterate_phdr(
        [](dl_phdr_info* library, std::size_t, void* names) {
            static_cast<std::vector<std::string>*>(names)->emplace_back(library->dlpi_name);
            return 0;
        },
        &libraries);
    for (const std::string& library : libraries) {
        if (!library.empty()) dlopen(library.c_str(), RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
    }
#endif
}

/// A context for drawing without a display.
class HeadlessContext final : public GlContext {
public:
    HeadlessContext() {
        const auto getDisplay =
            reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
        if (getDisplay) _display = getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        if (!_display || !eglInitialize(_display, nullptr, nullptr)) {
            throw std::runtime_error("no graphics: EGL has no display without a screen");
        }
        eglBindAPI(EGL_OPENGL_ES_API);
        const EGLint attributes[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
        _context = eglCreateContext(_display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, attributes);
        if (!_context) throw std::runtime_error("no graphics: OpenGL ES 3 is missing");
        KeepDriverLoaded();
    }
    ~HeadlessContext() override {
        eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(_display, _context);
    }
    void MakeCurrent() override {
        if (eglGetCurrentContext() != _context) {
            eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, _context);
        }
    }

private:
    EGLDisplay _display = EGL_NO_DISPLAY;
    EGLContext _context = EGL_NO_CONTEXT;
};

/// The context that belongs to the window.
class WindowContext final : public GlContext {
public:
    explicit WindowContext(Window& window) : _window(window) { KeepDriverLoaded(); }
    void MakeCurrent() override { _window.MakeCurrent(); }

private:
    Window& _window;
};

struct CurrentContext {
    std::shared_ptr<GlContext> Context;
};

}  // namespace

const std::shared_ptr<GlContext>& Gl() {
    Window* window = CurrentWindow();  // asked for first, so that the window is destroyed after the context
    auto& context = Singleton<CurrentContext>().Context;
    if (!context && window) context = std::make_shared<WindowContext>(*window);
    if (!context) context = std::make_shared<HeadlessContext>();
    context->MakeCurrent();
    return context;
}

GlObject::GlObject(GlKind kind) : _kind(kind), _context(Gl()) {
    switch (kind) {
    case GlKind::Texture:
        glGenTextures(1, &_id);
        break;
    case GlKind::Buffer:
        glGenBuffers(1, &_id);
        break;
    case GlKind::VertexArray:
        glGenVertexArrays(1, &_id);
        break;
    case GlKind::Framebuffer:
        glGenFramebuffers(1, &_id);
        break;
    case GlKind::Program:
        _id = glCreateProgram();
        break;
    }
}

GlObject::~GlObject() {
    const auto context = _id ? _context.lock() : nullptr;
    if (!context) return;
    context->MakeCurrent();
    switch (_kind) {
    case GlKind::Texture:
        glDeleteTextures(1, &_id);
        break;
    case GlKind::Buffer:
        glDeleteBuffers(1, &_id);
        break;
    case GlKind::VertexArray:
        glDeleteVertexArrays(1, &_id);
        break;
    case GlKind::Framebuffer:
        glDeleteFramebuffers(1, &_id);
        break;
    case GlKind::Program:
        glDeleteProgram(_id);
        break;
    }
}

GlObject::GlObject(GlObject&& other) noexcept
    : _kind(other._kind), _id(std::exchange(other._id, 0)), _context(std::move(other._context)) {}

GlObject& GlObject::operator=(GlObject&& other) noexcept {
    std::swap(_kind, other._kind);
    std::swap(_id, other._id);
    std::swap(_context, other._context);
    return *this;
}

}  // namespace engine
