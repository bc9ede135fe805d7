#pragma once

#include "engine/data/Files.h"

#include <unistd.h>

#include <filesystem>
#include <string>
#include <vector>

/// While this object lives, writing one file fails, as on a full disk. Another `disk` gives another fault.
/// With `times`, only the first few attempts fail.
class FullDisk {
public:
    explicit FullDisk(const engine::Path& file, const char* disk = "/dev/full", int times = 99) {
        std::filesystem::create_directories(file.parent_path());
        const std::string name = engine::Files().Unfinished(file).string();  // ends with a number: "_7.tmp"
        const std::size_t count = name.rfind('_') + 1;
        for (int i = 1, last = std::stoi(name.substr(count)); i <= times; ++i) {
            _names.push_back(name.substr(0, count) + std::to_string(last + i) + ".tmp");
            std::filesystem::create_symlink(disk, _names.back());
        }
    }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;
    ~FullDisk() {
        for (const std::string& name : _names) ::unlink(name.c_str());
    }

private:
    std::vector<std::string> _names;
};
