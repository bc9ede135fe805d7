#pragma once

#include <string>

namespace core {

/// Tells the makers of texts or fonts that came in a package and can't be read. The game goes on without
/// them.
void ReportUnreadable(const std::string& source, const std::string& subject, const std::string& message = {});

}  // namespace core
