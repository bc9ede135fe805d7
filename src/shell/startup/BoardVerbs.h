#pragma once

namespace shell {

/// Adds the verbs with which scripts try how the board lies and moves: `level` goes to any level, `fumble`
/// drags and pinches it wildly, `in_place` looks whether it is where it belongs, `at_once` taps every arrow
/// as soon as it stands and may leave, and wants each tap to count.
void AddBoardVerbs();

}  // namespace shell
