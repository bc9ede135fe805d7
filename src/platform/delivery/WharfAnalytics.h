#pragma once

#include "engine/base/EnumNames.h"

#include <array>
#include <optional>
#include <string>

namespace platform {

enum class WharfFault {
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
constexpr auto Names(WharfFault) {
    using enum WharfFault;
    return std::array{
        engine::Named{no_data, "no_data"},
        engine::Named{invalid_value, "invalid_value"},
        engine::Named{parse_error, "parse_error"},
        engine::Named{no_file, "no_file"},
        engine::Named{read_exception, "read_exception"},
        engine::Named{write_exception, "write_exception"},
        engine::Named{download_error, "download_error"},
        engine::Named{delete_exception, "delete_exception"},
        engine::Named{migration_exeption, "migration_exeption"},  // the event log knows it like this
    };
}

enum class ResourceState { downloaded, updated, invalidated, deleted_expired, deleted_cache_failed };
constexpr auto Names(ResourceState) {
    using enum ResourceState;
    return std::array{
        engine::Named{downloaded, "downloaded"},
        engine::Named{updated, "updated"},
        engine::Named{invalidated, "invalidated"},
        engine::Named{deleted_expired, "deleted_expired"},
        engine::Named{deleted_cache_failed, "deleted_cache_failed"},
    };
}

/// Tells the makers, and the log, what went wrong with a resource. For any thread.
void ReportWharfFault(WharfFault reason, const std::string& object, const std::string& message);

/// What happened to a cached file, if the makers want to know: "wharf_dev_analytics_enabled". For any thread.
void SendResourceState(std::string resourceId, ResourceState state);

}  // namespace platform
