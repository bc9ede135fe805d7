#pragma once

#include "core/localization/ProjectFontStyle.h"
#include "engine/assets/Assets.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Font;
}

namespace core {

/// The font of a text style. Lengths are in units.
struct SdfFont {
    void Fields(engine::Visitor& visit);

    ProjectFontStyle Style = ProjectFontStyle::BodyDefault;
    std::shared_ptr<const engine::Font> Asset;
    float FontSize = 17;
    float LineHeight = 0;  // 0: the line height of the font
    float CharSpace = 0;   // hundredths of the font size
};

struct SdfFontFile {
    void Fields(engine::Visitor& visit) { VISIT(Fonts); }
    const SdfFont* Find(ProjectFontStyle style) const;

    std::vector<SdfFont> Fonts;
};

/// The fonts for some languages.
struct SdfFontFileMeta {
    void Fields(engine::Visitor& visit);
    bool Serves(std::string_view language) const;

    std::vector<std::string> Languages;  // the languages that use these fonts; empty: all
    engine::Lazy<SdfFontFile> File;      // the fonts that ship with the game
    std::string Package;                 // a package with better fonts, if there is one
};

struct SdfFontsSettings {
    void Fields(engine::Visitor& visit) { VISIT(Fonts); }
    /// The fonts for a language: the first in the list that serve it. None if there are none.
    const SdfFontFileMeta* Find(std::string_view language) const;

    std::vector<SdfFontFileMeta> Fonts;
};

}  // namespace core
