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

/// The font of one text style. Lengths are units.
struct SdfFont {
    void Fields(engine::Visitor& visit);

    ProjectFontStyle Style = ProjectFontStyle::BodyDefault;
    std::shared_ptr<const engine::Font> Asset;
    float FontSize = 17;
    float LineHeight = 0;  // 0: the font's own
    float CharSpace = 0;   // hundredths of the size
};

struct SdfFontFile {
    void Fields(engine::Visitor& visit) { VISIT(Fonts); }
    const SdfFont* Find(ProjectFontStyle style) const;

    std::vector<SdfFont> Fonts;
};

/// The fonts of some languages.
struct SdfFontFileMeta {
    void Fields(engine::Visitor& visit);
    bool Serves(std::string_view language) const;

    std::vector<std::string> Languages;  // none: all
    engine::Lazy<SdfFontFile> File;      // ships with the game
    std::string Package;                 // better ones to be fetched; none: there aren't any
};

struct SdfFontsSettings {
    void Fields(engine::Visitor& visit) { VISIT(Fonts); }
    std::vector<SdfFontFileMeta> Fonts;
};

}  // namespace core
