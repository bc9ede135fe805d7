#include "engine/draw/Material.h"

#include "engine/draw/Shader.h"

#include <stdexcept>

namespace engine {

Material::Material(std::string_view shader) {
    SetShader(shader);
}

void Material::Fields(Visitor& visit) {
    visit("shader", _shaderName);
    VISIT(_values, _textures);
}

const Shader& Material::Shader() const {
    if (!_shader) _shader = Shader::Find(_shaderName);
    if (!_shader) throw std::invalid_argument("no shader '" + _shaderName + "'");
    return *_shader;
}

void Material::SetShader(std::string_view name) {
    _shaderName = name;
    _shader = nullptr;
    ++_version;
    Shader();
}

void Material::Set(std::string_view name, Vec4 value) {
    _values.insert_or_assign(std::string(name), value);
    ++_version;
}

void Material::Set(std::string_view name, std::shared_ptr<const Texture> texture) {
    _textures.insert_or_assign(std::string(name), std::move(texture));
    ++_version;
}

Vec4 Material::Get(std::string_view name) const {
    const auto found = _values.find(name);
    return found == _values.end() ? Vec4{} : found->second;
}

Color Material::GetColor(std::string_view name) const {
    const Vec4 value = Get(name);
    return {value.X, value.Y, value.Z, value.W};
}

std::uint64_t Material::Version() const {
    std::uint64_t version = _version;
    for (const auto& [name, texture] : _textures) version += texture ? texture->Version() : 0;
    return version;
}

}  // namespace engine
