#include "engine/text/Font.h"

#include "engine/data/Types.h"

#include <hb.h>

#include <algorithm>
#include <iterator>
#include <stdexcept>

namespace engine {

namespace {

/// Whether characters of this script belong to one writing system. Spaces, digits and marks don't.
bool HasOwnScript(hb_script_t script) {
    return script != HB_SCRIPT_COMMON && script != HB_SCRIPT_INHERITED && script != HB_SCRIPT_UNKNOWN;
}

bool IsMark(char32_t character) {
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), character)) {
    case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
        return true;
    default:
        return false;
    }
}

/// Neighboring characters with the same file, script and direction. They are shaped together.
struct TextRun {
    std::size_t File;
    hb_script_t Script;
    std::uint8_t Level;
    std::size_t First;
    std::size_t End;
};

void ShapeRun(std::u32string_view text,
    const TextRun& run,
    const FontFile& file,
    bool hasEvenDigits,
    std::vector<ShapedGlyph>& glyphs) {
    const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(
        hb_buffer_create(), &hb_buffer_destroy);
    hb_buffer_add_utf32(buffer.get(),
        reinterpret_cast<const std::uint32_t*>(text.data()),
        static_cast<int>(text.size()),
        static_cast<unsigned>(run.First),
        static_cast<int>(run.End - run.First));
    const bool isFromRight = run.Level % 2 == 1;
    hb_buffer_set_direction(buffer.get(), isFromRight ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer.get(), run.Script);
    hb_buffer_set_language(buffer.get(), hb_language_from_string("en", -1));

    std::vector<hb_feature_t> features;
    const auto set = [&](const char* tag, bool isOn) {
        features.push_back(
            {hb_tag_from_string(tag, 4), isOn, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END});
    };
    for (const char* joining : {"liga", "clig", "calt"}) set(joining, false);
    set("tnum", hasEvenDigits);
    hb_shape(file.Shaper(), buffer.get(), features.data(), static_cast<unsigned>(features.size()));
    if (isFromRight) hb_buffer_reverse_clusters(buffer.get());

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer.get(), &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer.get(), &count);
    for (unsigned i = 0; i < count; ++i) {
        glyphs.push_back({&file,
            infos[i].codepoint,
            infos[i].cluster,
            FontFile::Share(places[i].x_advance),
            {FontFile::Share(places[i].x_offset), FontFile::Share(places[i].y_offset)},
            run.Level});
    }
}

Font::Files OtherFonts() {
    Font::Files files;
    for (const char* ending : {".ttf", ".otf"}) {
        for (const std::string& name : Assets().List("fonts", ending)) {
            if (auto file = Assets().Find<FontFile>(name)) files.push_back(std::move(file));
        }
    }
    return files;
}

/// Reads the files of a font chain one by one. If one is damaged, all fonts of the game replace it, so that
/// players can still read.
Font::Reader ReaderOf(const FontChain& chain, const AssetRequest& request) {
    const auto scope = request.Scope ? request.Scope->shared_from_this() : nullptr;
    return [names = chain.Files, scope, next = std::size_t{0}]() mutable {
        Font::Files files;
        while (files.empty() && next < names.size()) {
            if (auto file = Assets().Find<FontFile>(names[next++], scope.get())) {
                files.push_back(std::move(file));
            } else {
                files = OtherFonts();
            }
        }
        return files;
    };
}

std::shared_ptr<const Font> FontOf(
    const FontChain& chain, const AssetRequest& request, std::shared_ptr<const Font> bold = nullptr) {
    if (chain.Files.empty()) throw AssetError(request.Name + ".xml: no files");
    return std::make_shared<const Font>(ReaderOf(chain, request), std::move(bold));
}

}  // namespace

void FontChain::Fields(Visitor& visit) {
    VISIT(Files, Bold);
}

Font::Font(Reader read, std::shared_ptr<const Font> bold) : _read(std::move(read)), _bold(std::move(bold)) {}

Font::Font(std::shared_ptr<const FontFile> only) : _files{std::move(only)} {}

const FontFile& Font::Main() const {
    if (_files.empty()) ReadOn();
    if (_files.empty()) throw std::runtime_error("there is no font to write with");
    return *_files.front();
}

void Font::ReadOn() const {
    if (!_read) return;
    Files more = _read();
    if (more.empty()) _read = {};
    std::ranges::move(more, std::back_inserter(_files));
}

float Font::Advance(char32_t character, float size) const {
    float width = 0;
    for (const ShapedGlyph& glyph : Shape({&character, 1}, false)) width += glyph.Advance;
    return width * size;
}

bool Font::Has(char32_t character) const {
    const std::size_t file = FileFor(character);  // may read further files
    return file < _files.size();
}

std::size_t Font::FileFor(char32_t character) const {
    for (std::size_t i = 0;; ++i) {
        if (i == _files.size()) ReadOn();
        if (i == _files.size() || _files[i]->GlyphOf(character) != 0) return i;
    }
}

std::vector<ShapedGlyph> Font::Shape(
    std::u32string_view text, bool hasEvenDigits, std::span<const std::uint8_t> levels) const {
    std::vector<TextRun> runs;
    hb_codepoint_t letter = 0;  // the last one, with its marks if they are one character, such as é
    for (std::size_t i = 0; i < text.size(); ++i) {
        const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), text[i]);
        const std::uint8_t level = levels.empty() ? 0 : levels[i];
        const bool isMark = IsMark(text[i]);
        if (!isMark || !hb_unicode_compose(hb_unicode_funcs_get_default(), letter, text[i], &letter))
            letter = text[i];
        // A mark, such as an accent, must come from the same file as its letter, if that file has the mark or
        // the letter with it. Otherwise it can't be placed on the letter.
        const auto lastHas = [&](char32_t c) { return _files[runs.back().File]->GlyphOf(c) != 0; };
        const bool joinsLast = !runs.empty() && isMark && runs.back().File < _files.size() &&
                               (lastHas(text[i]) || lastHas(letter));
        const std::size_t file = joinsLast ? runs.back().File : FileFor(text[i]);
        if (!runs.empty() && runs.back().File == file && runs.back().Level == level) {
            TextRun& last = runs.back();
            if (!HasOwnScript(last.Script)) last.Script = script;
            if (last.Script == script || !HasOwnScript(script)) {
                last.End = i + 1;
                continue;
            }
        }
        runs.push_back({file, script, level, i, i + 1});
    }

    std::vector<ShapedGlyph> glyphs;
    glyphs.reserve(text.size());
    for (const TextRun& run : runs) {
        ShapeRun(text, run, run.File < _files.size() ? *_files[run.File] : Main(), hasEvenDigits, glyphs);
    }
    return glyphs;
}

void StartFonts() {
    Types().Add<FontChain>();
    Types().AllowInPackages<FontChain>();
    Assets().AddLoader<FontFile>([](const AssetRequest& request) {
        try {
            return std::make_shared<const FontFile>(request.Read());
        } catch (const AssetError&) {
            throw;
        } catch (const std::runtime_error& fault) {
            throw AssetError(request.Name + ": " + fault.what());
        }
    });
    Assets().AddLoader<Font>([](const AssetRequest& request) {
        if (!request.Exists(".xml")) {
            return std::make_shared<const Font>(Assets().Get<FontFile>(request.Name, request.Scope));
        }
        const auto chain = Assets().Get<FontChain>(request.Name, request.Scope);
        // The bold font gets no bold font of its own. So two fonts may name each other as their bold ones.
        const auto bold = chain->Bold.empty() ? nullptr : Assets().Get<FontChain>(chain->Bold, request.Scope);
        return FontOf(*chain, request, bold ? FontOf(*bold, request) : nullptr);
    });
}

}  // namespace engine
