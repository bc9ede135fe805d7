#include "engine/draw/Shader.h"

#include "engine/base/Singletons.h"
#include "engine/draw/PvrShader.h"

#include <GLES3/gl3.h>

#include <array>
#include <stdexcept>

namespace engine {

namespace {

// Positions are pixels of the target. `view` converts them to -1..1.
constexpr std::string_view VertexSource = R"(#version 300 es
layout(location = 0) in vec2 position;
layout(location = 1) in vec4 color;
layout(location = 2) in vec4 uv;
uniform vec4 view;
out vec4 vColor;
out vec4 vUv;
void main() {
    gl_Position = vec4(position * view.xy + view.zw, 0.0, 1.0);
    vColor = color;
    vUv = uv;
}
)";

constexpr std::string_view FragmentHead = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
in vec4 vColor;
in vec4 vUv;
out vec4 result;
)";

// What lies below a mask is multiplied with the mask's picture, whose lower left pixel is at `corner`. The
// other programs don't ask for a mask, since that would cost time at every pixel.
constexpr std::string_view PlainEnd = R"(
void main() { paint(); }
)";
constexpr std::string_view MaskedEnd = R"(
uniform sampler2D mask;
uniform vec4 corner;
void main() {
    paint();
    result *= texelFetch(mask, ivec2(gl_FragCoord.xy - corner.xy), 0).r;
}
)";

// Pictures, vertex colors and results are all premultiplied.
constexpr std::string_view SpriteSource = R"(
void paint() { result = texture(picture, vUv.xy) * vColor; }
)";

constexpr std::string_view TextSource = R"(
void paint() {
    float distance = texture(picture, vUv.xy).r;
    float w = 0.7 * fwidth(distance);
    result = vColor * smoothstep(0.5 - w, 0.5 + w, distance);
}
)";

// In the shader for smooth meshes, `vUv` holds pixels: the vector from the shape's middle, the radius plus
// half a pixel, and the largest coverage, which is below 1 for lines thinner than a pixel.
constexpr std::string_view SmoothSource = R"(
void paint() { result = vColor * clamp(vUv.z - length(vUv.xy), 0.0, vUv.w); }
)";

// The shader `additive` returns alpha 0, so blending adds its color to what lies below.
constexpr std::string_view AdditiveSource = R"(
void paint() { result = vec4((texture(picture, vUv.xy) * vColor).rgb, 0.0); }
)";

// In the shader `corners`, `vUv.zw` is the place in the graphic: 0..1 from the lower left corner.
constexpr std::string_view CornersSource = R"(
uniform vec4 color1;
uniform vec4 color2;
uniform vec4 color3;
uniform vec4 color4;
void paint() {
    vec3 top = mix(color1.rgb, color2.rgb, vUv.z);
    vec3 bottom = mix(color3.rgb, color4.rgb, vUv.z);
    result = texture(picture, vUv.xy) * vec4(mix(bottom, top, vUv.w), 1.0) * vColor;
}
)";

// In the shader `overlay`, the alpha of each color says how strongly it changes the picture.
constexpr std::string_view OverlaySource = R"(
uniform vec4 color1;
uniform vec4 color2;
uniform vec4 color3;
vec3 overlay(vec3 below, vec4 above) {
    vec3 dark = 2.0 * below * above.rgb;
    vec3 light = 1.0 - 2.0 * (1.0 - below) * (1.0 - above.rgb);
    return mix(below, mix(dark, light, step(0.5, below)), above.a);
}
void paint() {
    vec4 pixel = texture(picture, vUv.xy);
    vec3 color = pixel.a > 0.0 ? pixel.rgb / pixel.a : vec3(0.0);
    color = overlay(overlay(color * mix(vec3(1.0), color1.rgb, color1.a), color2), color3);
    result = vec4(color * pixel.a, pixel.a) * vColor;
}
)";

// The pictures of masks are white where things show. An inverted mask is a black hole in a white box.
constexpr std::string_view ShapeSource = R"(
void paint() { result = vec4((texture(picture, vUv.xy) * vColor).a); }
)";
constexpr std::string_view HoleSource = R"(
void paint() { result = vec4(0.0, 0.0, 0.0, (texture(picture, vUv.xy) * vColor).a); }
)";

struct ShaderTable {
    std::array<Shader, 9> All{
        Shader("sprite", SpriteSource),
        Shader("text", TextSource),
        Shader("smooth", SmoothSource),
        Shader("additive", AdditiveSource),
        Shader("corners", CornersSource),
        Shader("overlay", OverlaySource),
        Shader("shape", ShapeSource),
        Shader("hole", HoleSource),
        Shader("pvr", PvrSource),
    };
};

void Compile(unsigned program, unsigned kind, const std::string& source, const std::string& name) {
    const unsigned shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    int isDone = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isDone);
    if (!isDone) {
        std::array<char, 1024> fault{};
        glGetShaderInfoLog(shader, fault.size(), nullptr, fault.data());
        throw std::runtime_error("shader " + name + ": " + fault.data());
    }
    glAttachShader(program, shader);
    glDeleteShader(shader);
}

}  // namespace

const Shader& Shader::Masked() const {
    if (!_masked) {
        _masked = std::make_unique<Shader>(Name, _fragment);
        _masked->_isMasked = true;
    }
    return *_masked;
}

const Shader* Shader::Find(std::string_view name) {
    for (const Shader& shader : Singleton<ShaderTable>().All) {
        if (shader.Name == name) return &shader;
    }
    return nullptr;
}

unsigned Shader::Program() const {
    if (_program) return _program.Id();
    const std::string vertices(VertexSource);
    const std::string fragments =
        std::string(FragmentHead).append(_fragment).append(_isMasked ? MaskedEnd : PlainEnd);
    GlObject program(GlKind::Program);
    Compile(program.Id(), GL_VERTEX_SHADER, vertices, Name);
    Compile(program.Id(), GL_FRAGMENT_SHADER, fragments, Name);
    glLinkProgram(program.Id());
    int isLinked = 0;
    glGetProgramiv(program.Id(), GL_LINK_STATUS, &isLinked);
    if (!isLinked) throw std::runtime_error("shader " + Name + " can't be linked");
    glUseProgram(program.Id());
    glUniform1i(glGetUniformLocation(program.Id(), "mask"), 1);  // `picture` is 0
    _program = std::move(program);
    return _program.Id();
}

int Shader::Uniform(const std::string& name) const {
    const auto [at, isNew] = _uniforms.try_emplace(name, -1);
    if (isNew) at->second = glGetUniformLocation(Program(), name.c_str());
    return at->second;
}

}  // namespace engine
