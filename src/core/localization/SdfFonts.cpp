#include "core/localization/SdfFonts.h"

#include "engine/text/Font.h"

#include <algorithm>

namespace core {

void SdfFont::Fields(SdfFont& self, engine::Visitor& visit) {
    visit("style", self.Style);
    visit("asset", self.Asset);
    visit("fontSize", self.FontSize);
    visit("lineHeight", self.LineHeight);
    visit("charSpace", self.CharSpace);
}

const SdfFont* SdfFontFile::Find(ProjectFontStyle style) const {
    const auto at =
        std::find_if(Fonts.begin(), Fonts.end(), [&](const SdfFont& f) { return f.Style == style; });
    return at == Fonts.end() ? nullptr : &*at;
}

void SdfFontFileMeta::Fields(SdfFontFileMeta& self, engine::Visitor& visit) {
    visit("languages", self.Languages);
    visit("file", self.File);
    visit("package", self.Package);
}

bool SdfFontFileMeta::Serves(std::string_view language) const {
    return Languages.empty() || std::find(Languages.begin(), Languages.end(), language) != Languages.end();
}

}  // namespace core
