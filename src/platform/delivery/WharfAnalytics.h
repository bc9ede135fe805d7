#pragma once

#include "core/data/FailureReports.h"

#include <array>
#include <optional>
#include <string>

namespace platform {

using core::HandledExceptionReason;

enum class ResourceState { downloaded, updated, invalidated, deleted_expired, deleted_cache_failed };
engine::AsWritten Names(ResourceState);  // the log's words

/// Tells the makers, and the log, what went wrong with a resource. For any thread.
void ReportWharfFault(HandledExceptionReason reason, const std::string& object, const std::string& message);

/// What happened to a cached file, if the makers want to know: "wharf_dev_analytics_enabled". For any thread.
void SendResourceState(std::string resourceId, ResourceState state);

}  // namespace platform
