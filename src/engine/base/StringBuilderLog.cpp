#include "engine/base/StringBuilderLog.h"

#include "engine/base/ClassName.h"

namespace engine {

void StringBuilderLog::Log(std::string_view text, Kind kind) {
    _texts.at(static_cast<std::size_t>(kind)).append(text) += '\n';
}

void StringBuilderLog::LogException(const std::exception& exception) {
    Log(ClassName(typeid(exception)) + ": " + exception.what(), Kind::Exception);
}

std::string StringBuilderLog::GetLog() const {
    std::string all;
    for (const std::string& text : _texts) all += text;
    return all;
}

}  // namespace engine
