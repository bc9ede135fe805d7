#include "app/Options.h"

#include "engine/base/Format.h"
#include "engine/data/ValueText.h"
#include "engine/device/Profiles.h"
#include "engine/net/LocalServers.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <functional>
#include <string_view>
#include <system_error>

namespace app {

namespace {

struct Row {
    std::string_view Name;
    // How the help text calls the option's value, such as CODE. Empty for an option without a value.
    std::string_view Value;
    std::string_view Help;
    std::function<bool(Options&, std::string_view)> Set;  // returns false if the value can't be read
};

// The first function makes an option that takes any text, the second one makes a switch.
auto Text(std::string Options::*field) {
    return [field](Options& options, std::string_view value) {
        options.*field = value;
        return true;
    };
}
auto Switch(bool Options::*field) {
    return [field](Options& options, std::string_view) {
        options.*field = true;
        return true;
    };
}

const auto& Rows() {
    static const std::array rows{
        Row{"--device", engine::ProfileNames(), "what it pretends to be", Text(&Options::Device)},
        Row{"--landscape", "", "turned sideways", Switch(&Options::IsLandscape)},
        Row{"--lang", "CODE", "the player's language, such as ar or pt-BR", Text(&Options::Language)},
        Row{"--theme", "day|evening", "instead of the one chosen last", Text(&Options::Theme)},
        Row{"--open",
            "WINDOW",
            "starts there; engine_gallery and ui_gallery show what windows are made of",
            Text(&Options::Open)},
        Row{"--data", "FOLDER", "where it saves", Text(&Options::Data)},
        Row{"--seed",
            "N",
            "repeats a run's random choices",
            [](Options& options, std::string_view value) {
                std::int64_t seed = 0;
                if (!engine::ParseWhole(value, seed)) return false;
                options.Seed = static_cast<std::uint64_t>(seed);
                return true;
            }},
        Row{"--servers",
            "URL",
            "the local servers; ./play starts them",
            [](Options& options, std::string_view value) {
                options.Servers = value;
                return engine::IsOnThisMachine(options.Servers);
            }},
        Row{"--assets",
            "FOLDER",
            "files that stand before the game's own, such as the settings of a feature that isn't shipped",
            [](Options& options, std::string_view value) {
                options.Assets = value;
                std::error_code ignored;
                return std::filesystem::is_directory(options.Assets, ignored);
            }},
        Row{"--offline", "", "without a network", Switch(&Options::IsOffline)},
        Row{"--headless", "", "without a window or a sound device", Switch(&Options::IsHeadless)},
        Row{"--script", "FILE", "plays by itself, on a clock of its own", Text(&Options::Script)},
        Row{"--drawn", "", "a script's frames are drawn, too; that is slow", Switch(&Options::IsDrawn)},
        Row{"--film",
            "FOLDER",
            "saves a script's play as small pictures, two a second",
            Text(&Options::Film)},
        Row{"--shot", "FILE", "takes a picture of the first screen and ends", Text(&Options::Shot)},
        Row{"--help", "", "this list", Switch(&Options::WantsHelp)},
    };
    return rows;
}

}  // namespace

engine::Result<Options> ReadOptions(std::span<const char* const> arguments) {
    Options options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view name = arguments[i];
        const auto row = std::ranges::find_if(Rows(), [&](const Row& r) { return r.Name == name; });
        if (row == Rows().end()) return engine::Fail(engine::Format("no option '{0}'", name));
        std::string_view value;
        if (!row->Value.empty()) {
            // The next option is no value: whoever starts the game may add options of its own.
            if (++i == arguments.size() || std::string_view(arguments[i]).starts_with("--"))
                return engine::Fail(engine::Format("{0} needs {1}", name, row->Value));
            value = arguments[i];
        }
        if (!row->Set(options, value)) return engine::Fail(engine::Format("{0} can't be '{1}'", name, value));
    }
    return options;
}

std::string OptionsHelp() {
    std::string help;
    for (const Row& row : Rows()) {
        const std::string usage =
            std::string(row.Name) + (row.Value.empty() ? "" : " ") + std::string(row.Value);
        const std::string gap =
            usage.size() < 30 ? std::string(30 - usage.size(), ' ') : "\n" + std::string(32, ' ');
        help += "  " + usage + gap + std::string(row.Help) + "\n";
    }
    return help;
}

}  // namespace app
