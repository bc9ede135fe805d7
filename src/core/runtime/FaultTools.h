#pragma once

namespace core {

/// Verbs for scripts that try out how faults are reported: `fail`, which the game survives, `hang` for seven
/// seconds, and `crash`.
void AddFaultTools();

}  // namespace core
