#pragma once

#include <cstdint>

/// The disk below the game in this program. It can end the program by force in the middle of its work, as a
/// dying battery does: between any two changes of files, or halfway through a file.
namespace chance::disk {

/// So many changes from now. It dies in the frame's last moment, so that all it did is known.
void DieAfter(std::int64_t changes);
/// Each file takes so long to be safe.
void BeSlow(unsigned microseconds);
/// It is nearly full: it has room for any number of files up to that size, but for no larger one. 0: there is
/// enough of it.
void HaveRoomFor(std::uint64_t bytes);

void FrameBegins();
void FrameEnds();

[[noreturn]] void Die();

}  // namespace chance::disk
