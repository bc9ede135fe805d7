#include "engine/base/Format.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/data/ValueText.h"
#include "engine/device/Profiles.h"
#include "engine/run/Tasks.h"
#include "tools/Verbs.h"
#include "tools/pictures/Grid.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <thread>

namespace tools {

namespace {

using engine::Path;
using engine::Pixels;

struct Device {
    std::string Name;
    std::vector<std::string> Options;
};
const std::vector<Device>& Devices() {
    static const std::vector<Device> devices = [] {
        std::vector<Device> all;
        for (const engine::DeviceProfile& profile : engine::DeviceProfiles()) {
            const std::string name(profile.Name);
            all.push_back({name, {"--device", name}});
            const bool isTablet = name.find("tablet") != name.npos;  // phones aren't shown in landscape
            if (isTablet) all.push_back({name + "_turned", {"--device", name, "--landscape"}});
        }
        return all;
    }();
    return devices;
}

/// A look of the window. Each has a sheet with all devices; turned tablets have one for all looks.
struct Look {
    std::string Language, Theme;
    std::string Name() const { return Language + "-" + Theme; }
};

/// Takes pictures of the window for each look and device, several at the same time.
class Photographer {
public:
    Photographer(std::string what, std::vector<std::string> options, Path folder)
        : _options(std::move(options)), _folder(std::move(folder)) {
        _options.insert(_options.begin(), {engine::Files().Exists(what) ? "--script" : "--open", what});
    }

    bool TakeAll(const std::vector<Look>& looks) {
        std::atomic<std::size_t> next = 0;
        const auto work = [&] {
            for (std::size_t i = next++; i < looks.size() * Devices().size(); i = next++) {
                Take(looks[i / Devices().size()], Devices()[i % Devices().size()]);
            }
        };
        std::vector<std::jthread> helpers;
        for (unsigned i = 1; i < std::max(2u, std::thread::hardware_concurrency() / 2); ++i) {
            helpers.emplace_back(work);
        }
        work();
        helpers.clear();
        return !_hasFailed;
    }
    Path FileOf(const Look& look, const Device& device) const {
        return _folder / (look.Name() + "-" + device.Name + ".png");
    }

private:
    void Take(const Look& look, const Device& device) {
        const std::string data = (_folder / ("data-" + look.Name() + "-" + device.Name)).string();
        std::vector<std::string> words{GameProgram(),
            "--headless",
            "--lang",
            look.Language,
            "--theme",
            look.Theme,
            "--data",
            data,
            "--shot",
            FileOf(look, device).string()};
        words.insert(words.end(), device.Options.begin(), device.Options.end());
        words.insert(words.end(), _options.begin(), _options.end());
        const engine::ProcessResult end = engine::RunProcess(words);
        (void)engine::Files().Remove(data);
        const std::scoped_lock lock(_lock);
        for (std::string_view left = end.Output; !left.empty();) {
            const std::string_view line = engine::TakeUntil('\n', left);
            const bool isOfInterest = end.ExitCode != 0 || line.find("text: ") != line.npos;
            if (!isOfInterest) continue;
            std::printf("%s %s: %s\n", look.Name().c_str(), device.Name.c_str(), std::string(line).c_str());
        }
        if (end.ExitCode != 0) _hasFailed = true;
    }

    std::vector<std::string> _options;
    Path _folder;
    std::mutex _lock;
    bool _hasFailed = false;
};

/// Puts the pictures on sheets that fit on a screen and can still be read.
std::vector<std::pair<Path, Pixels>> Sheets(
    const Photographer& photographer, const std::vector<Look>& looks) {
    constexpr int uprightHeight = 900, turnedHeight = 470;
    std::vector<std::pair<Path, Pixels>> sheets;
    std::vector<Pixels> turned;
    for (const Look& look : looks) {
        std::vector<Pixels> upright;
        for (const Device& device : Devices()) {
            auto png = engine::Files().Read(photographer.FileOf(look, device));
            const auto picture = engine::ReadPng(std::move(png).ValueOr(""));
            if (!picture) continue;
            const bool isTurned = picture->Width > picture->Height;
            (isTurned ? turned : upright).push_back(picture->Shrunk(isTurned ? turnedHeight : uprightHeight));
        }
        if (!upright.empty()) sheets.emplace_back(look.Name() + ".png", Grid(upright, upright.size()));
    }
    if (!turned.empty()) sheets.emplace_back("turned.png", Grid(turned, 2));
    return sheets;
}

std::vector<std::string> PartsOf(std::string_view list) {
    std::vector<std::string> parts;
    while (!list.empty()) parts.emplace_back(engine::TakeUntil(',', list));
    return parts;
}

}  // namespace

int Sheet(Arguments arguments) {
    if (arguments.empty() || arguments[0].starts_with('-')) {
        std::printf(
            "fletch sheet WINDOW|SCRIPT [--lang en,de,ar] [--themes day,evening] [the game's own options]\n"
            "takes pictures of a window on all devices, and names words that are broken in the middle.\n"
            "All themes are seen in the first language. Sheets and single pictures lie in build/sheets/.\n");
        return 2;
    }
    std::string languageList = "en,de,ar", themeList = "day,evening";
    std::vector<std::string> options(arguments.begin() + 1, arguments.end());
    TakeOption(options, "--lang", languageList);
    TakeOption(options, "--themes", themeList);
    const auto languages = PartsOf(languageList), themes = PartsOf(themeList);
    std::vector<Look> looks;
    for (const std::string& theme : themes) looks.push_back({languages.at(0), theme});
    for (std::size_t i = 1; i < languages.size(); ++i) looks.push_back({languages[i], themes.at(0)});

    const Path folder =
        engine::Paths().Shipped.parent_path() / "build" / "sheets" / Path(arguments[0]).stem();
    OrStop(engine::Files().Remove(folder));
    Photographer photographer(arguments[0], options, folder);
    const bool isComplete = photographer.TakeAll(looks);
    for (const auto& [name, sheet] : Sheets(photographer, looks)) {
        const Path file = folder / name;
        OrStop(engine::Files().Write(file, engine::ToPng(sheet)));
        std::printf("%s\n", file.lexically_normal().string().c_str());
    }
    return isComplete ? 0 : 1;
}

}  // namespace tools
