#include "core/container/ClassName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace core {

std::string ClassName(const std::type_info& type) {
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    return status == 0 ? name.get() : type.name();
}

}  // namespace core
