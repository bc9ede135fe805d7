#include "engine/draw/Material.h"

#include "engine/draw/Shader.h"

#include <stdexcept>

namespace engine {

Material::Material(std::string_view shader) : _shaderName(shader) {
    Shader();
}

void Material::Fields(Visitor& visit) {
    visit("shader", _shaderName);
    VISIT(_values);
}

const Shader& Material::Shader() const {
    if (!_shader) _shader = Shader::Find(_shaderName);
    if (!_shader) throw std::invalid_argument("no shader '" + _shaderName + "'");
    return *_shader;
}

void Material::Set(std::string_view name, Color value) {
    _values.insert_or_assign(std::string(name), value);
    ++_version;
}

Color Material::GetColor(std::string_view name) const {
    const auto found = _values.find(name);
    return found == _values.end() ? Color::Clear() : found->second;
}

}  // namespace engine
