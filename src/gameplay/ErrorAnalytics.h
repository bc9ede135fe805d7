#pragma once

#include "platform/analytics/QuellMoorAnalytics.h"

#include <string>
#include <string_view>

namespace gameplay {

/// Tells the makers of a failure that the game has dealt with. For any thread.
class ErrorAnalytics {
public:
    /// `object` is what it happened to: a file, a level.
    static void SendHandledException(std::string_view source,
        platform::HandledExceptionReason reason,
        std::string_view object,
        std::string_view message);
};

}  // namespace gameplay
