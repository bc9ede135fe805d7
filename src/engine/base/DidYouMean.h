#pragma once

#include <span>
#include <string>
#include <string_view>

namespace engine {

/// The end of a message about an unknown name: "; did you mean 'sea_mail'?". Empty when no known name is like
/// it.
std::string DidYouMean(std::string_view name, std::span<const std::string> known);

}  // namespace engine
