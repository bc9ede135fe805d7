#pragma once

namespace shell {

/// Teaches templates and the asset cache the types of every module. The build writes the list.
void RegisterAllTypes();

}  // namespace shell
