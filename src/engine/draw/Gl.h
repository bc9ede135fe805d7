#pragma once

#include <memory>

namespace engine {

/// An OpenGL ES 3 context: that of the window, or without a window one that needs no display.
class GlContext {
public:
    virtual ~GlContext() = default;
    virtual void MakeCurrent() = 0;
};

/// The current app's context, ready for calls. It is made at the first use.
const std::shared_ptr<GlContext>& Gl();

enum class GlKind { Texture, Buffer, VertexArray, Framebuffer, Program };

/// Owns one object of OpenGL. If the context is destroyed first, the object is gone with it.
class GlObject {
public:
    GlObject() = default;
    explicit GlObject(GlKind kind);
    ~GlObject();
    GlObject(GlObject&& other) noexcept;
    GlObject& operator=(GlObject&& other) noexcept;

    explicit operator bool() const { return _id != 0; }
    unsigned Id() const { return _id; }

private:
    GlKind _kind = GlKind::Texture;
    unsigned _id = 0;
    std::weak_ptr<GlContext> _context;
};

}  // namespace engine
