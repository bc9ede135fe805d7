#include "core/storage/SavedRecord.h"
#include "engine/data/Paths.h"
#include "engine/run/Tasks.h"
#include "gameplay/records/GameSaveDataManager.h"
#include "tools/bench/Benches.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

namespace tools {

namespace {

/// The simplest way to save safely: write, sync, rename, sync the folder, remove the oldest copy.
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

double Median(std::vector<double>& values) {
    const auto middle = values.begin() + static_cast<std::ptrdiff_t>(values.size() / 2);
    std::nth_element(values.begin(), middle, values.end());
    return *middle;
}

}  // namespace

void BenchSaves() {
    char name[] = "saves_bench_XXXXXX";  // in this folder, because /tmp is often no real disk
    const std::string folder = std::filesystem::absolute(::mkdtemp(name));

    core::LocalStorage storage;
    core::SavedRecord<gameplay::ArrowData> save(storage, folder, "ring/save");
    save->Positions.resize(1013);
    const std::string bytes = *core::WriteRecord(*save);

    // The plain way to save and the game's way take turns, and the median counts, because a disk isn't always
    // equally fast.
    int number = 0;
    std::vector<double> plainTimes;
    std::vector<double> ringTimes;
    for (int round = 0; round < 300; ++round) {
        plainTimes.push_back(SecondsOf([&] { SavePlainly(folder, bytes, number++); }, 1, 1));
        ringTimes.push_back(SecondsOf([&] { save.Save(); }, 1, 1));
    }
    const double plain = Median(plainTimes);
    const double ring = Median(ringTimes);
    // The time that the game's main thread needs to save a player's move, on the largest level that players
    // have: 250 arrows.
    engine::Paths().UseData(folder);
    gameplay::GameSaveDataManager game("gamesave/default", storage);
    gameplay::LevelData level;
    level.Arrows.assign(250, {.Positions = {1, 1, 4, 1, 4, 3, 2, 3}});
    game.Init("1", std::move(level), 3);
    std::vector<double> moveTimes;
    for (int move = 0; move < 300; ++move) {
        moveTimes.push_back(SecondsOf([&] { game.MoveComplete(); }, 1, 1));
        engine::Tasks().Wait();  // players move slowly enough for the disk to finish
    }
    Figure("saves_move", Median(moveTimes) * 1e6, "us");
    Figure("saves_move_slowest", *std::ranges::max_element(moveTimes) * 1e6, "us");

    std::filesystem::remove_all(folder);
    Figure("saves_size", static_cast<double>(bytes.size()), "bytes");
    Figure("saves_plain", plain * 1e6, "us");
    Figure("saves_write", ring * 1e6, "us");
    Figure("saves_write_to_plain", ring / plain, "times");
}

}  // namespace tools
