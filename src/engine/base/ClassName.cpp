#include "engine/base/ClassName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace engine {

std::string Readable(const char* linkerName) {
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(linkerName, nullptr, nullptr, &status), std::free);
    return status == 0 ? name.get() : linkerName;
}

std::string ClassName(std::type_index type) {
    return Readable(type.name());
}

std::string ShortName(std::type_index type) {
    std::string name = ClassName(type);
    name = name.substr(0, name.find('<'));  // without template arguments
    const std::size_t scope = name.rfind("::");
    return scope == std::string::npos ? name : name.substr(scope + 2);
}

}  // namespace engine
