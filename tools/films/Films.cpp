#include "engine/data/Files.h"
#include "engine/draw/Pixels.h"
#include "engine/run/Tasks.h"
#include "servers/AllServers.h"
#include "tools/Verbs.h"
#include "tools/pictures/Grid.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

namespace tools {

namespace {

using engine::Path;
using engine::Pixels;

const Path Kept = "tests/films", New = "build/films";

Pixels Read(const Path& file) {
    return OrStop(engine::ReadPng(OrStop(engine::Files().Read(file))), file.string() + ": ");
}

/// Plays a script of the tests. The film is a sheet with a picture for each half second.
Pixels Film(const std::string& name) {
    constexpr std::size_t columns = 24;
    const Path folder = New / name;
    OrStop(engine::Files().Remove(folder));
    servers::LocalServer servers;  // no other film's, since scripts tell them what to do
    servers::ServeAll(servers, ".");
    servers.Start();
    const auto end = engine::RunProcess({GameProgram(),
        "--headless",
        "--servers",
        servers.Url(),
        "--data",
        folder / "data",
        "--script",
        "tests/play/" + name + ".txt",
        "--film",
        folder});
    if (end.ExitCode != 0) throw std::runtime_error(end.Output);
    std::vector<Pixels> pictures;
    for (const std::string& file : engine::Files().List(folder, "*.png")) {
        pictures.push_back(Read(folder / file));
        // Half as many bytes, and nobody sees it.
        for (std::uint32_t& color : pictures.back().Colors) color &= 0xFFF8F8F8;
    }
    OrStop(engine::Files().Remove(folder));
    return Grid(pictures, columns);
}

/// Whether a person would see a difference. Other graphics drivers draw a few edges a little lighter or
/// darker.
bool LooksLike(const Pixels& a, const Pixels& b) {
    const auto isAlike = [](std::uint32_t one, std::uint32_t other) {
        constexpr int easilySeen = 24;
        for (int shift = 0; shift < 24; shift += 8) {
            const auto part = [shift](std::uint32_t color) { return static_cast<int>(color >> shift & 255); };
            if (std::abs(part(one) - part(other)) > easilySeen) return false;
        }
        return true;
    };
    return a.Width == b.Width && std::ranges::equal(a.Colors, b.Colors, isAlike);
}

/// All that are kept, if none is named.
std::vector<std::string> NamesIn(Arguments arguments) {
    std::vector<std::string> names(arguments.begin(), arguments.end());
    if (!names.empty()) return names;
    for (const std::string& file : engine::Files().List(Kept, "*.png")) names.push_back(Path(file).stem());
    return names;
}

int Check(Arguments arguments) {
    bool areAllAlike = true;
    for (const std::string& name : NamesIn(arguments)) {
        const Path kept = Kept / (name + ".png"), now = New / (name + ".png");
        const Pixels film = Film(name);
        if (LooksLike(Read(kept), film)) continue;
        areAllAlike = false;
        OrStop(engine::Files().Write(now, engine::ToPng(film)));
        std::printf("%s looked like %s, and now like %s. If that is meant: ./fletch films keep %s\n",
            name.c_str(),
            kept.c_str(),
            now.c_str(),
            name.c_str());
    }
    return areAllAlike ? 0 : 1;
}

int Keep(Arguments arguments) {
    for (const std::string& name : NamesIn(arguments))
        OrStop(engine::Files().Write(Kept / (name + ".png"), engine::ToPng(Film(name))));
    return 0;
}

}  // namespace

int Films(Arguments arguments) {
    static constexpr std::array verbs{
        Verb{"check", "[NAME...]: plays them, and names those that look different from before", &Check},
        Verb{"keep", "[NAME...]: plays them; what they look like now is right", &Keep},
    };
    return RunOneOf(verbs, arguments, "fletch films");
}

}  // namespace tools
