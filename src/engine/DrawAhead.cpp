#include "engine/DrawAhead.h"

#include "engine/base/Format.h"
#include "engine/data/Paths.h"
#include "engine/draw/KeptDrawings.h"
#include "engine/draw/Sharpness.h"
#include "engine/run/Derived.h"
#include "engine/run/Tasks.h"
#include "engine/text/FontFile.h"

#include <cstdint>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <utility>

namespace engine {

namespace {

void KeepLatinLetters(const std::string& bytes) {
    try {
        const FontFile font(bytes);
        for (char32_t letter = '!'; letter <= '~'; ++letter) {
            if (const std::uint32_t glyph = font.GlyphOf(letter)) (void)font.Draw(glyph);
        }
    } catch (const std::runtime_error&) {  // the file is damaged, and others stand in for it
    }
}

}  // namespace

void DrawAhead(std::weak_ptr<const void> playing) {
    // Most pictures are shown in the size in which their authors have drawn them.
    Tasks().Run([playing = std::move(playing), scale = Sharpness().PixelsPerUnit()] {
        const std::string all = Format("all ahead {0}", scale);
        if (!Derived().HasRoomAhead(all, 0)) return;  // all are there, or a later start draws them
        for (const auto& file : std::filesystem::recursive_directory_iterator(Paths().Shipped)) {
            const Path ending = file.path().extension();
            if (ending != ".svg" && ending != ".ttf") continue;
            const std::string bytes = Files().Read(file.path()).ValueOr("");
            if (ending == ".svg") {
                KeepSvg(bytes, scale);
            } else {
                KeepLatinLetters(bytes);
            }
            if (playing.expired()) return;
        }
        Derived().Keep(all, "done");
    });
}

}  // namespace engine
