#include "core/localization/SdfFonts.h"

#include "engine/text/Font.h"

#include <algorithm>

namespace core {

void SdfFont::Fields(engine::Visitor& visit) {
    VISIT(Style, Asset, FontSize, LineHeight, CharSpace);
}

const SdfFont* SdfFontFile::Find(ProjectFontStyle style) const {
    const auto at = std::ranges::find_if(Fonts, [&](const SdfFont& f) { return f.Style == style; });
    return at == Fonts.end() ? nullptr : &*at;
}

void SdfFontFileMeta::Fields(engine::Visitor& visit) {
    VISIT(Languages, File, Package);
}

bool SdfFontFileMeta::Serves(std::string_view language) const {
    return Languages.empty() || std::ranges::find(Languages, language) != Languages.end();
}

const SdfFontFileMeta* SdfFontsSettings::Find(std::string_view language) const {
    const auto at = std::ranges::find_if(Fonts, [&](const auto& fonts) { return fonts.Serves(language); });
    return at == Fonts.end() ? nullptr : &*at;
}

}  // namespace core
