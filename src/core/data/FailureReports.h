#pragma once

#include "core/data/Outside.h"
#include "engine/base/EnumNames.h"

#include <cstddef>
#include <string>
#include <string_view>

namespace core {

/// The usual reasons. Modules may have names of their own.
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
engine::AsWritten Names(HandledExceptionReason);  // the log's words

/// Without the folders that tell a player's login. For the main thread.
std::string WithoutLogin(std::string text);

/// Tells the makers of failures that a module has dealt with, as "game_handled_exception". A module names
/// itself once:
///
///     constexpr core::FailureReports failures{"map", "1.4.1"};
///     failures.Report("packages", HandledExceptionReason::no_data, "ev_12", "no balance");
///
/// For any thread: the event leaves on the main one, in the order of the calls.
class FailureReports {
public:
    /// With `longest`, sources keep their last characters and messages their first.
    constexpr explicit FailureReports(
        std::string_view module, std::string_view version = {}, std::size_t longest = 0)
        : _module(module), _version(version), _longest(longest) {}

    /// `source` is where it happened, `object` what it happened to: a file, a level. Empty texts aren't sent.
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
