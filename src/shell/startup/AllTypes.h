#pragma once

namespace shell {

/// Registers the types of every module. The build writes the list.
void RegisterAllTypes();

}  // namespace shell
