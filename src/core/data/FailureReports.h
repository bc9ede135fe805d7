#pragma once

#include "core/data/Outside.h"
#include "engine/base/EnumNames.h"

#include <cstddef>
#include <string>
#include <string_view>

namespace core {

/// Common reasons for failures. Modules may use their own ones, too.
enum class HandledExceptionReason {
    no_data,
    invalid_value,
    parse_error,
    no_file,
    read_exception,
    write_exception,
    download_error,
    delete_exception,
    migration_exeption
};
engine::AsWritten Names(HandledExceptionReason);  // analytics events contain these names

/// Replaces folders in a text that contain the player's login name. Main thread only.
std::string WithoutLogin(std::string text);

/// Reports failures that a module has handled, as the analytics event "game_handled_exception". A module
/// names itself once:
///
///     constexpr core::FailureReports failures{"map", "1.4.1"};
///     failures.Report("packages", HandledExceptionReason::no_data, "ev_12", "no balance");
///
/// For any thread. The events are sent on the main thread.
class FailureReports {
public:
    /// `longest` is the largest number of bytes that are sent of `source` and of `message`; 0: no limit. A
    /// longer source loses its beginning, a longer message its end.
    constexpr explicit FailureReports(
        std::string_view module, std::string_view version = {}, std::size_t longest = 0)
        : _module(module), _version(version), _longest(longest) {}

    /// `source` is the place in the code. `object` is what the failure is about, such as a file or a level.
    /// Empty texts aren't sent.
    void Report(std::string_view source,
        std::string_view reason,
        std::string_view object = {},
        std::string_view message = {},
        const EventTexts& more = {}) const;
    template <engine::HasNames E>
    void Report(std::string_view source,
        E reason,
        std::string_view object = {},
        std::string_view message = {},
        const EventTexts& more = {}) const {
        Report(source, engine::NameOf(reason), object, message, more);
    }

private:
    std::string_view _module, _version;
    std::size_t _longest;
};

}  // namespace core
