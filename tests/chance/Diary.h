#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Format.h"

#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <string>

namespace chance {

/// The diary of one run of the game: what happened, and what was wrong.
class Diary {
public:
    explicit Diary(const std::string& folder)
        : _file(::open((folder + "/diary.txt").c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600)) {}
    ~Diary() { ::close(_file); }
    void Note(const std::string& line) {
        const std::string text = engine::Format("{0} ", engine::Clock().Frame) + line + '\n';
        ::syscall(SYS_write, _file, text.data(), text.size());  // not `write`: Disk.cpp may end that
    }
    void Fault(const std::string& what) {
        _hasFaults = true;
        Note("FAULT: " + what);
    }
    bool HasFaults() const { return _hasFaults; }

private:
    const int _file;
    bool _hasFaults = false;
};

}  // namespace chance
