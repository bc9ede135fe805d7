#pragma once

namespace shell {

/// Adds the verbs with which scripts play live events.
void AddEventVerbs();

}  // namespace shell
