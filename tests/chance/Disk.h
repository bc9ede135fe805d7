#pragma once

#include "tests/chance/Dice.h"

#include <cstdint>
#include <filesystem>
#include <string>

/// Replaces the system's functions for files in this program. They can kill the program in the middle of its
/// work, as an empty battery does: between two changes of files, or halfway through a file.
namespace chance::disk {

/// Kills the program at the last of this many changes of files, counted from now. The frame can still end, so
/// that everything it did is known.
void DieAfter(std::int64_t changes);
/// Makes the disk slow: each file takes this long until it is safe.
void BeSlow(unsigned microseconds);
/// Makes the disk nearly full: it has room for any number of files up to this size, but for no larger one. 0:
/// there is enough room.
void HaveRoomFor(std::uint64_t bytes);

/// Lets nobody write files in a folder with this name, as on a broken part of a disk. None: everybody may.
/// This ends when the program begins to die or the disk gets slow: where a file can't be written, a win that
/// is interrupted may be saved in part.
void Refuse(const char* folder);

/// Removes or empties one of these files, while no game runs, but never one that alone knows what the player
/// has. Returns the deed for the diary.
std::string SpoilFile(const std::filesystem::path& data, Dice& dice);

/// While such an object lives, its thread changes files that aren't the player's. None of this concerns them.
struct Elsewhere {
    Elsewhere();
    ~Elsewhere();
};

void FrameBegins();
void FrameEnds();

[[noreturn]] void Die();

}  // namespace chance::disk
