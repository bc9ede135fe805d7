#include "core/storage/LocalStorage.h"
#include "gameplay/records/LevelData.h"
#include "tools/bench/Benches.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <limits>
#include <string>

namespace tools {

namespace {

/// The least that makes a save safe: write, sync, rename, sync the folder, remove the oldest copy.
void SavePlainly(const std::string& folder, const std::string& bytes, int number) {
    const std::string temporary = folder + "/save.tmp";
    const int file = ::open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644);
    const bool isWritten = ::write(file, bytes.data(), bytes.size()) == static_cast<ssize_t>(bytes.size());
    if (!isWritten || ::fdatasync(file) != 0) throw std::runtime_error("can't write " + temporary);
    ::close(file);
    std::rename(temporary.c_str(), (folder + "/save" + std::to_string(number % 4)).c_str());
    const int handle = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY);
    ::fsync(handle);
    ::close(handle);
    ::unlink((folder + "/save" + std::to_string((number + 1) % 4)).c_str());
}

}  // namespace

void BenchSaves() {
    char name[] = "saves_bench_XXXXXX";  // here, not in /tmp, which is often no real disk
    const std::string folder = std::filesystem::absolute(::mkdtemp(name));

    core::LocalStorage storage;
    const auto save =
        storage.CreateDataWrapper<core::LazyDataWrapper<gameplay::ArrowData>>(folder, "ring/save");
    save->Data().Positions.resize(1013);
    const std::string bytes = *core::WriteRecord(save->Data());

    // By turns, because the disk is slower at some moments than at others.
    int number = 0;
    double plain = std::numeric_limits<double>::max();
    double ring = plain;
    for (int round = 0; round < 100; ++round) {
        plain = std::min(plain, SecondsOf([&] { SavePlainly(folder, bytes, number++); }, 2, 1));
        ring = std::min(ring, SecondsOf([&] { save->Write(); }, 2, 1));
    }
    std::filesystem::remove_all(folder);
    Figure("saves_size", static_cast<double>(bytes.size()), "bytes");
    Figure("saves_plain", plain * 1e6, "us");
    Figure("saves_write", ring * 1e6, "us");
    Figure("saves_write_to_plain", ring / plain, "times");
}

}  // namespace tools
