#pragma once

#include "engine/draw/Gl.h"

#include <map>
#include <string>
#include <string_view>

namespace engine {

/// A program for the graphics card, written for this game and known by name:
///   sprite    a picture times the vertex colour
///   text      a distance field in the red channel, filled with the vertex colour
///   smooth    the vertex colour, up to the edges of the shapes in a smooth mesh
///   additive  like sprite, but adds its light to what lies below
///   corners   a picture times a blend of `color1` to `color4`: top left, top right, bottom left, bottom
///   right overlay   a picture times `color1`, then overlaid with `color2` and with `color3`; alpha is the
///   strength pvr       the pixels of a packed picture: see PvrShader.h
class Shader {
public:
    Shader(std::string_view name, std::string_view fragment) : Name(name), _fragment(fragment) {}

    /// None when there is no such shader. It lives as long as the app.
    static const Shader* Find(std::string_view name);

    const std::string Name;

    unsigned Program() const;  // built at first use
    int Uniform(const std::string& name) const;

private:
    const std::string_view _fragment;
    mutable GlObject _program;
    mutable std::map<std::string, int, std::less<>> _uniforms;
};

}  // namespace engine
