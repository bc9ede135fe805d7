#pragma once

#include "engine/assets/Assets.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Shader;

/// A shader with its values. Many visuals share one, so copy it before you change a value. As an asset:
/// <Material shader="additive"/>.
class Material {
public:
    Material() = default;
    explicit Material(std::string_view shader);  // throws if there is no such shader
    void Fields(Visitor& visit);
    std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

    const engine::Shader& Shader() const;

    /// Sets a value of the shader. `name` is the value's name in the shader's source. Colors have straight
    /// alpha.
    void Set(std::string_view name, Color value);
    Color GetColor(std::string_view name) const;  // transparent black if it was never set

    const std::map<std::string, Color, std::less<>>& Values() const { return _values; }
    std::uint64_t Version() const { return _version; }  // rises when a value changes

private:
    std::string _shaderName = "sprite";
    mutable const engine::Shader* _shader = nullptr;
    std::map<std::string, Color, std::less<>> _values;
    std::uint64_t _version = 1;
};

}  // namespace engine
