#pragma once

#include <stdlib.h>

#include <filesystem>
#include <stdexcept>
#include <string>

/// An empty folder for one test, deleted after it. Tests that run at the same time have different folders.
class TempFolder {
public:
    TempFolder() : _path((std::filesystem::temp_directory_path() / "fletchwork_test_XXXXXX").string()) {
        if (!::mkdtemp(_path.data())) throw std::runtime_error("can't make " + _path);
    }
    ~TempFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(_path, ignored);
    }
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;

    const std::string& Path() const { return _path; }

private:
    std::string _path;
};
