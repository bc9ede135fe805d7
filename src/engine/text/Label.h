#pragma once

#include "engine/draw/Graphic.h"
#include "engine/layout/LayoutSource.h"
#include "engine/text/TextLayout.h"

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Shows a text. Its fields and those of `TextStyle` may be written at any time, without a call: all
/// functions below use the new values at once.
class Label : public Graphic, public LayoutSource, public TextStyle {
public:
    void Fields(Visitor& visit);

    using TextStyle::Size;  // the font size; for the size of the rectangle, see `RectNow().Size()`
    std::string Text;
    std::shared_ptr<const engine::Font> Font;  // none for the font `fonts/default`

    float PreferredWidth();   // without line breaks inside paragraphs
    float PreferredHeight();  // at the rectangle's current width
    Vec2 PreferredSize(float maxWidth);
    /// The size of another text in this label's style. Doesn't show that text.
    TextMeasure Measure(std::string_view otherText, float maxWidth);

    /// The lines and glyphs in the rectangle. Places are in this node's space.
    const PlacedText& Placed();
    const std::vector<PlacedLine>& Lines() { return Placed().Lines; }
    Box DrawnBounds() { return Placed().Ink; }
    float ShownSize() { return Placed().Size; }  // the font size that `AutoSize` chose

    LayoutWishes Wishes(Axis axis) override;
    void BuildMesh(MeshBuilder& mesh) override;
    std::shared_ptr<const Texture> Picture() const override;
    std::shared_ptr<const engine::Material> DefaultMaterial() const override;
    void DrawInto(Batch& batch) override;

private:
    const engine::Font& FontNow();
    const TextLayout& Layout();

    // The text, style and fonts of the last layout. If one of them has changed, the text is laid out again.
    std::string _knownText;
    TextStyle _knownStyle;
    std::shared_ptr<const engine::Font> _knownFont;
    std::shared_ptr<const engine::Font> _defaultFont;
    TextLayout _layout;
    bool _hasLayout = false;

    struct KnownSize {
        float MaxWidth = -1;
        Vec2 Size;
    };
    /// The sizes of the text that were measured last: one without a limit of the width, and one for another
    /// width.
    std::array<KnownSize, 2> _sizes;
    Box _placedIn;
    PlacedText _placed;
    bool _isPlaced = false;

    std::uint32_t _drawnGlyphs = 0;  // the atlas version of the last drawing
};

/// Adds fonts, labels and text inputs.
void StartText();

}  // namespace engine
