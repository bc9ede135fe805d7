#pragma once

#include "engine/assets/Assets.h"
#include "engine/draw/MeshBuilder.h"
#include "engine/draw/Texture.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Shader;

template <>
struct ValueTypeOf<Vec4> : FloatsType<Vec4> {};

/// How something is drawn: a shader with its values and further textures. Many share one; who wants to
/// change values takes a copy first. In assets: <Material shader="additive"/>.
class Material {
public:
    Material() = default;
    explicit Material(std::string_view shader);  // throws when there is no such shader
    void Fields(Visitor& visit);
    std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

    const engine::Shader& Shader() const;
    void SetShader(std::string_view name);

    /// Named as in the shader. Colours go in with straight alpha.
    void Set(std::string_view name, Vec4 value);
    void Set(std::string_view name, float value) { Set(name, Vec4{value, 0, 0, 0}); }
    void Set(std::string_view name, Color color) { Set(name, Vec4{color.R, color.G, color.B, color.A}); }
    void Set(std::string_view name, std::shared_ptr<const Texture> texture);
    Vec4 Get(std::string_view name) const;  // 0 when it was never set
    Color GetColor(std::string_view name) const;

    const std::map<std::string, Vec4, std::less<>>& Values() const { return _values; }
    const std::map<std::string, std::shared_ptr<const Texture>, std::less<>>& Textures() const {
        return _textures;
    }
    /// Changes with its values and with the content of its textures.
    std::uint64_t Version() const;

private:
    std::string _shaderName = "sprite";
    mutable const engine::Shader* _shader = nullptr;
    std::map<std::string, Vec4, std::less<>> _values;
    std::map<std::string, std::shared_ptr<const Texture>, std::less<>> _textures;
    std::uint64_t _version = 1;
};

}  // namespace engine
