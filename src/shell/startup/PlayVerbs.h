#pragma once

namespace shell {

/// Adds the verbs with which scripts play levels: `release`, `mistake`, `solve`. They tap arrows as a finger
/// would.
void AddPlayVerbs();

}  // namespace shell
