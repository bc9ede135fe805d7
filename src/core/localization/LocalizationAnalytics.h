#pragma once

#include <string>

namespace core {

/// Tells the makers of texts or fonts that came in a package and can't be read. The game goes on without
/// them.
void ReportUnreadable(std::string source, std::string subject, std::string message = {});

}  // namespace core
