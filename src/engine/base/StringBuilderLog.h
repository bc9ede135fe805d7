#pragma once

#include <array>
#include <exception>
#include <string>
#include <string_view>

namespace engine {

/// A log that is only kept in memory, for example to send it to the support desk.
class StringBuilderLog {
public:
    enum class Kind { Exception, Error, Assert, Warning, Log };  // in the order of the whole text

    void Log(std::string_view text, Kind kind = Kind::Log);
    void LogWarning(std::string_view text) { Log(text, Kind::Warning); }
    void LogError(std::string_view text) { Log(text, Kind::Error); }
    void LogAssert(std::string_view text) { Log(text, Kind::Assert); }
    void LogException(const std::exception& exception);

    /// All that was logged of one kind, each text on a line of its own.
    const std::string& GetLog(Kind kind) const { return _texts.at(static_cast<std::size_t>(kind)); }
    /// All that was logged, the worst kind first.
    std::string GetLog() const;

private:
    std::array<std::string, 5> _texts;  // one for each kind
};

}  // namespace engine
