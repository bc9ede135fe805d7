#pragma once

namespace core {

/// Adds verbs for scripts that test how faults are reported: `fail`, after which the game goes on, `hang` for
/// seven seconds, and `crash`.
void AddFaultTools();

}  // namespace core
