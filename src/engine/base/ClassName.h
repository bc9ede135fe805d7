#pragma once

#include <string>
#include <typeindex>

namespace engine {

/// The full name of a class, such as `gameplay::GameBoard`, for logs and error texts.
std::string ClassName(std::type_index type);
/// The name of a class without namespaces, such as `GameBoard`, as files write it.
std::string ShortName(std::type_index type);
/// The name of a function or a type as the source writes it, from the linker's form
/// "_ZN8gameplay9GameBoard…".
std::string Readable(const char* linkerName);

}  // namespace engine
