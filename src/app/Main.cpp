#include "app/Options.h"
#include "engine/Engine.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/Singletons.h"
#include "engine/data/FolderLock.h"
#include "engine/data/Paths.h"
#include "engine/data/ValueText.h"
#include "engine/debug/Screenshot.h"
#include "engine/debug/Script.h"
#include "engine/debug/TextFaults.h"
#include "engine/device/Device.h"
#include "engine/device/Window.h"
#include "engine/draw/Walk.h"
#include "engine/net/LocalServers.h"
#include "engine/net/Reachability.h"
#include "engine/run/App.h"
#include "engine/sound/Mixer.h"
#include "shell/startup/OpenWindow.h"
#include "shell/startup/Start.h"

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <memory>

namespace app {

namespace {

// Turns "de_DE.UTF-8" into de-DE.
std::string TagOf(std::string_view locale) {
    std::string tag(locale.substr(0, locale.find_first_of(".@")));
    std::ranges::replace(tag, '_', '-');
    return tag;
}

// The player's languages, the preferred one first.
std::vector<std::string> SystemLanguages() {
    std::string locale;
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        if (const char* value = std::getenv(name); value && locale.empty()) locale = TagOf(value);
    }
    if (locale.empty() || locale == "C" || locale == "POSIX") return {"en-US"};  // "C" is no language
    std::vector<std::string> languages;
    const char* preferred = std::getenv("LANGUAGE");  // such as "pl:de"
    for (std::string_view rest = preferred ? preferred : ""; !rest.empty();) {
        const std::string tag = TagOf(engine::TakeUntil(':', rest));
        languages.push_back(locale.starts_with(tag + '-') ? locale : tag);  // the locale also has the country
    }
    languages.push_back(locale);
    return languages;
}

// Plays a script or takes a picture. The game's clock then only moves when it is told to, and the language is
// English unless another one is given, so that each run is the same on every machine.
int PlayByItself(const Options& options) {
    if (!options.Script.empty()) {
        if (options.IsDrawn) engine::Player::DrawFrames();
        if (!options.Film.empty()) engine::Player::Film(options.Film);
        const auto played = engine::Scripts().PlayFile(options.Script);
        if (!played) {
            std::fprintf(stderr, "%s\n", played.Fault().c_str());
            return 1;
        }
    }
    if (!options.Shot.empty()) {
        if (options.Script.empty() && !shell::LetFirstScreenAppear()) {
            std::fprintf(stderr, "The window '%s' never came.\n", options.Open.c_str());
            return 1;
        }
        if (engine::WalkInterface().empty()) {
            std::fprintf(stderr, "There is nothing to take a picture of.\n");
            return 1;
        }
        if (const auto saved = engine::SaveScreenshot(options.Shot); !saved) {
            std::fprintf(stderr, "%s\n", saved.Fault().c_str());
            return 1;
        }
        for (const std::string& fault : engine::FindTextFaults()) {
            std::fprintf(stderr, "text: %s\n", fault.c_str());
        }
    }
    return 0;
}

int Run(const Options& options) {
    const bool playsByItself = !options.Script.empty() || !options.Shot.empty();
    if (options.IsHeadless && !playsByItself) {
        std::fprintf(
            stderr, "Without a window somebody must say what to do: add --shot FILE or --script FILE.\n");
        return 2;
    }
    engine::FolderLock lock;  // no other game may save to the same folder until this one has saved everything
    std::string thrown;  // by the last callback that threw; the game goes on, but a test has found a fault
    engine::App app;
    app.Failed.Add(
        app, [&thrown](const std::string& where, const std::string& text) { thrown = where + ": " + text; });
    if (playsByItself) engine::Clock().SetSource(std::make_shared<engine::ManualTime>());
    if (options.Seed || playsByItself) engine::Random().Seed(options.Seed.value_or(1));
    if (!options.Data.empty()) engine::Paths().UseData(options.Data);
    engine::Paths().MakeDataFolder();  // before the lock, which would make a folder that others can read
    if (const engine::Path data = engine::Paths().Persistent.parent_path(); !lock.Take(data)) {
        std::fprintf(stderr,
            "Another game is saving to %s: give this one a folder of its own with --data FOLDER.\n",
            data.c_str());
        return 1;
    }
    if (!options.Assets.empty()) engine::Paths().ShippedFirst = options.Assets;
    if (!options.Servers.empty()) engine::UseLocalServers(options.Servers);
    std::vector<std::string> languages{"en-US"};
    if (!playsByItself) languages = SystemLanguages();
    if (!options.Language.empty()) languages = {options.Language};
    auto& device = engine::Singletons::Current().Add(std::make_unique<engine::DesktopDevice>(
        engine::DesktopDevice::Options{options.Device, options.IsLandscape, languages}));
    if (!options.IsHeadless) {
        try {
            engine::OpenWindow(device, "Fletchwork").SetIcon(engine::Paths().Shipped / "icons/mark.svg");
        } catch (const std::exception& error) {
            std::fprintf(stderr,
                "%s\nThe game needs a display and OpenGL ES 3. Pictures and played scripts need no display:\n"
                "  ./play --headless --shot FILE      ./play --headless --script FILE\n",
                error.what());
            return 1;
        }
    }
    engine::StartEngine();
    if (options.IsOffline) engine::SetReachability(engine::Reach::None);
    shell::StartGame({.Open = options.Open, .Theme = options.Theme});
    if (playsByItself) {
        const int result = PlayByItself(options);
        if (result != 0 || thrown.empty()) return result;
        std::fprintf(stderr, "A callback threw: %s\n", thrown.c_str());
        return 1;
    }
    engine::Mixer().OpenSpeakers();  // a game without a window has no sound
    engine::RunUntilQuit(device);
    return 0;
}

}  // namespace

}  // namespace app

int main(int count, char** values) {
    const auto options = app::ReadOptions({values + 1, values + count});
    if (!options || options->WantsHelp) {
        std::printf("%s%s", options ? "" : (options.Fault() + "\n").c_str(), app::OptionsHelp().c_str());
        return options ? 0 : 2;
    }
    try {
        return app::Run(*options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
