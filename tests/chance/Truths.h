#pragma once

#include "tests/chance/Diary.h"

#include <cstdint>
#include <map>
#include <string>

namespace chance {

/// Reads the screen as the player does, and compares it with what the game has stored. For a moment the
/// screen may be wrong: until an answer is drawn, or an animation ends. What stays wrong is a fault.
class Truths {
public:
    explicit Truths(Diary& diary) : _diary(diary) {}
    /// `hasStarted`: all services of the game have started.
    void AfterFrame(bool hasStarted);

private:
    Diary& _diary;
    std::map<std::string, std::int64_t> _lies;  // what is wrong now, and the frame since which it is
    std::int64_t _restsInMenu = 0;              // frames
    bool _hasOpened = false;                    // whether there has been any window
};

}  // namespace chance
