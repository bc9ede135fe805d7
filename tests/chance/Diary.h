#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/debug/Dump.h"
#include "engine/debug/Screenshot.h"
#include "tests/chance/Disk.h"

#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <string>
#include <utility>

namespace chance {

/// The diary of one run of the game: what happened, and what was wrong. The first fault has a picture,
/// "fault.png", and a list of all nodes, "fault.txt".
class Diary {
public:
    explicit Diary(const std::string& folder)
        : _folder(folder),
          _file(::open((folder + "/diary.txt").c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600)) {}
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
    void AfterFrame() {
        if (!_hasFaults || std::exchange(_hasPicture, true)) return;
        const disk::Elsewhere besideTheGame;
        (void)engine::SaveScreenshot(_folder + "/fault.png");
        (void)engine::Files().Write(_folder + "/fault.txt", engine::Dump());
    }

private:
    const std::string _folder;
    const int _file;
    bool _hasFaults = false, _hasPicture = false;
};

}  // namespace chance
