#pragma once

namespace core {

/// Verbs for scripts that try out how faults are reported: `fail`, `hang` and `crash`. Only debug builds have
/// them.
void AddFaultTools();

}  // namespace core
