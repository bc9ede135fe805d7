#pragma once

#include <string>
#include <typeinfo>

namespace core {

/// "gameplay::GameBoard": for logs and error texts.
std::string ClassName(const std::type_info& type);

/// The object's own class, whatever it is known as here.
template <class T>
std::string ClassName(const T& object) {
    return ClassName(typeid(object));
}

}  // namespace core
