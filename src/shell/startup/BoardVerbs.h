#pragma once

namespace shell {

/// Adds the verbs with which scripts try how the board lies and moves.
void AddBoardVerbs();

}  // namespace shell
