#pragma once

#include <string>
#include <typeindex>

namespace engine {

/// "gameplay::GameBoard": for logs and error texts.
std::string ClassName(std::type_index type);
/// "GameBoard": as files know it.
std::string ShortName(std::type_index type);

}  // namespace engine
