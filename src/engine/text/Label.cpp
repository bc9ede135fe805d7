#include "engine/text/Label.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/draw/Texture.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextMesh.h"

namespace engine {

void Label::Fields(Visitor& visit) {
    Graphic::Fields(visit);
    VISIT(Text,
        Font,
        Size,
        LineHeight,
        AutoSize,
        Align,
        Overflow,
        Wrap,
        Margins,
        CharSpacing,
        LineSpacing,
        Markup,
        EvenDigits,
        EvenLines,
        RightToLeft);
}

// ---- Measures ----------------------------------------------------------------------------------------

const Font& Label::FontNow() {
    if (Font) return *Font;
    if (!_defaultFont) _defaultFont = Assets().Get<engine::Font>("fonts/default");
    return *_defaultFont;
}

const TextLayout& Label::Layout() {
    const TextStyle& style = *this;
    if (_hasLayout && Text == _knownText && style == _knownStyle && Font == _knownFont) return _layout;
    _layout = TextLayout(Text, FontNow(), style);
    _knownText = Text;
    _knownStyle = style;
    _knownFont = Font;
    _hasLayout = true;
    _sizes = {};
    _isPlaced = false;
    MarkDirty();
    if (!_layout.Missing().empty()) {
        Log().Once(LogKind::Warning,
            Format("{0}: the font has no '{1}'", GetNode().Path(), ToUtf8(_layout.Missing())));
    }
    return _layout;
}

Vec2 Label::PreferredSize(float maxWidth) {
    const TextLayout& layout = Layout();
    KnownSize& known = _sizes[maxWidth == Unlimited ? 0 : 1];
    if (known.MaxWidth != maxWidth) known = {maxWidth, layout.Measure(maxWidth).Size};
    return known.Size;
}

float Label::PreferredWidth() {
    return PreferredSize(Unlimited).X;
}

float Label::PreferredHeight() {
    return PreferredSize(RectNow().Width()).Y;
}

TextMeasure Label::Measure(std::string_view otherText, float maxWidth) {
    return TextLayout(otherText, FontNow(), *this).Measure(maxWidth);
}

LayoutWishes Label::Wishes(Axis axis) {
    return {.Preferred = axis == Axis::Horizontal ? PreferredWidth() : PreferredHeight()};
}

const PlacedText& Label::Placed() {
    const TextLayout& layout = Layout();
    const Box box = RectNow().Box();
    if (!_isPlaced || box != _placedIn) {
        _placed = layout.Place(box);
        _placedIn = box;
        _isPlaced = true;
    }
    return _placed;
}

// ---- Drawing -----------------------------------------------------------------------------------------

void Label::BuildMesh(MeshBuilder& mesh) {
    const PlacedText& placed = Placed();
    AddText(mesh, _layout, placed, Color);
    _drawnGlyphs = Glyphs().Version();
}

std::shared_ptr<const Texture> Label::Picture() const {
    return Glyphs().Picture();
}

std::shared_ptr<const Material> Label::DefaultMaterial() const {
    return TextMaterial();
}

void Label::DrawInto(Batch& batch) {
    Layout();
    if (_drawnGlyphs != Glyphs().Version()) MarkDirty();
    Graphic::DrawInto(batch);
}

}  // namespace engine
