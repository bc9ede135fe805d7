#pragma once

#include "engine/assets/Assets.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Shader;

/// How something is drawn: a shader with its values. Many share one; who wants to change values takes a copy
/// first. In assets: <Material shader="additive"/>.
class Material {
public:
    Material() = default;
    explicit Material(std::string_view shader);  // throws when there is no such shader
    void Fields(Visitor& visit);
    std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

    const engine::Shader& Shader() const;

    /// Named as in the shader. Colours go in with straight alpha.
    void Set(std::string_view name, Color value);
    Color GetColor(std::string_view name) const;  // clear black when it was never set

    const std::map<std::string, Color, std::less<>>& Values() const { return _values; }
    std::uint64_t Version() const { return _version; }  // changes with its values

private:
    std::string _shaderName = "sprite";
    mutable const engine::Shader* _shader = nullptr;
    std::map<std::string, Color, std::less<>> _values;
    std::uint64_t _version = 1;
};

}  // namespace engine
