#include "engine/data/Files.h"
#include "engine/draw/Pixels.h"
#include "tools/Verbs.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

namespace tools {

namespace {

engine::Pixels Read(const engine::Path& file) {
    return OrStop(engine::ReadPng(OrStop(engine::Files().Read(file))), file.string() + ": ");
}

struct Difference {
    std::size_t Pixels = 0;  // pixels that differ
    std::size_t Plain = 0;   // pixels that differ so much that a person would notice
    int Largest = 0;         // the largest difference of one color value, of 255
    engine::Pixels Picture;  // white where both are equal, and darker where they differ more
};

Difference Between(const engine::Pixels& a, const engine::Pixels& b) {
    constexpr int easilySeen = 24;
    Difference found;
    found.Picture = a;
    for (std::size_t i = 0; i < a.Colors.size(); ++i) {
        int largest = 0;
        for (int shift = 0; shift < 24; shift += 8) {
            const auto part = [shift](std::uint32_t color) { return static_cast<int>(color >> shift & 255); };
            largest = std::max(largest, std::abs(part(a.Colors[i]) - part(b.Colors[i])));
        }
        found.Pixels += largest > 0;
        found.Plain += largest > easilySeen;
        found.Largest = std::max(found.Largest, largest);
        found.Picture.Colors[i] = 0xFF000000 | static_cast<std::uint32_t>(255 - largest) * 0x010101;
    }
    return found;
}

/// Compares the pictures in the first folder with those of the same names in the second one. If two differ, a
/// third picture beside the second one shows where.
int ComparePictures(Arguments arguments) {
    if (arguments.size() != 2) return 2;
    const engine::Path before = arguments[0], after = arguments[1];
    const auto files = engine::Files().List(before, "*.png");
    if (files.empty()) throw std::runtime_error(before.string() + ": no pictures");
    bool areSame = true;
    for (const std::string& file : files) {
        const engine::Pixels a = Read(before / file), b = Read(after / file);
        if (a.Width != b.Width || a.Height != b.Height) throw std::runtime_error(file + " has another size");
        const Difference found = Between(a, b);
        std::printf("%s: %zu of %zu pixels differ, %zu plainly, by %d of 255 at most\n",
            file.c_str(),
            found.Pixels,
            a.Colors.size(),
            found.Plain,
            found.Largest);
        if (found.Pixels == 0) continue;
        areSame = false;
        OrStop(engine::Files().Write(after / ("difference_" + file), engine::ToPng(found.Picture)));
    }
    return areSame ? 0 : 1;
}

}  // namespace

int Pictures(Arguments arguments) {
    static constexpr std::array verbs{
        Verb{"compare", "BEFORE AFTER: where the pictures of two folders differ", &ComparePictures},
    };
    return RunOneOf(verbs, arguments, "fletch pictures");
}

}  // namespace tools
