#pragma once

#include "engine/draw/Gl.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

/// A program for the graphics card. All of them are written for this game and found by name:
///   sprite    a picture multiplied by the vertex color
///   text      a distance field in the red channel, filled with the vertex color
///   smooth    the vertex color, up to the edges of the shapes in a smooth mesh
///   additive  like sprite, but its light is added to what lies below
///   corners   a picture multiplied by a blend of `color1` to `color4`, which stand for the corners
///             top left, top right, bottom left and bottom right
///   overlay   a picture multiplied by `color1`, then overlaid with `color2` and `color3`; their alpha is
///             the strength
///   shape     the shape of a mask, which is never shown itself, in white
///   hole      the same in black, for inverted masks
///   pvr       the pixels of a packed picture: see PvrShader.h
class Shader {
public:
    Shader(std::string_view name, std::string_view fragment) : Name(name), _fragment(fragment) {}

    /// Finds a shader by name, or returns none. Shaders live as long as the app.
    static const Shader* Find(std::string_view name);

    /// The same shader for what lies below a mask.
    const Shader& Masked() const;

    const std::string Name;

    unsigned Program() const;  // compiled at the first use
    int Uniform(const std::string& name) const;

private:
    const std::string_view _fragment;
    bool _isMasked = false;
    mutable std::unique_ptr<Shader> _masked;
    mutable GlObject _program;
    mutable std::map<std::string, int, std::less<>> _uniforms;
};

}  // namespace engine
