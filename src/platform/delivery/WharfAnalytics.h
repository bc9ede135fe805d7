#pragma once

#include "core/data/FailureReports.h"

#include <string>

namespace platform {

using core::HandledExceptionReason;

enum class ResourceState { downloaded, updated, invalidated, deleted_expired, deleted_cache_failed };
engine::AsWritten Names(ResourceState);  // analytics events contain these names

/// Reports a failed resource to the makers and writes it to the log. For any thread.
void ReportWharfFault(HandledExceptionReason reason, const std::string& object, const std::string& message);

/// Reports what happened to a cached file, if the remote value "wharf_dev_analytics_enabled" asks for that.
/// For any thread.
void SendResourceState(std::string resourceId, ResourceState state);

}  // namespace platform
