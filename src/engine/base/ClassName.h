#pragma once

#include <string>
#include <typeindex>

namespace engine {

/// The full name of a class, such as `gameplay::GameBoard`, for logs and error texts.
std::string ClassName(std::type_index type);
/// The name of a class without namespaces, such as `GameBoard`, as files write it.
std::string ShortName(std::type_index type);
/// As people write it. The linker knows a function or a type as "_ZN8gameplay9GameBoard…".
std::string Readable(const char* linkerName);

}  // namespace engine
