#pragma once

#include "platform/analytics/QuellMoorAnalytics.h"

#include <string_view>

namespace gameplay {

/// Tells the makers of the game about a failure that the game has handled. Can be used on any thread.
class ErrorAnalytics {
public:
    /// `object` is the thing that failed: a file, a level.
    static void SendHandledException(std::string_view source,
        platform::HandledExceptionReason reason,
        std::string_view object,
        std::string_view message);
};

}  // namespace gameplay
