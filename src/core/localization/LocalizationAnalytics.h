#pragma once

#include <string>

namespace core {

/// Reports texts or fonts of a package that can't be read. The game goes on without them.
void ReportUnreadable(const std::string& source, const std::string& subject, const std::string& message = {});
/// Reports a language that is passed over because the list of fonts has none for it.
void ReportNoFont(const std::string& language);

}  // namespace core
