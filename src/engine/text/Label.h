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

/// A text. Its fields and those of TextStyle may be written at any time: the picture follows by itself, and
/// every answer below counts in the next line already.
class Label : public Graphic, public LayoutSource, public TextStyle {
public:
    void Fields(Visitor& visit);

    using TextStyle::Size;  // of the font; the rectangle's is RectNow().Size()
    std::string Text;
    std::shared_ptr<const engine::Font> Font;  // none: fonts/default

    float PreferredWidth();   // in one line for each paragraph
    float PreferredHeight();  // at the rectangle's present width
    Vec2 PreferredSize(float maxWidth);
    /// Another text in this label's style, without showing it.
    TextMeasure Measure(std::string_view otherText, float maxWidth);

    /// How the text stands in the rectangle now. Places are in this node's space.
    const PlacedText& Placed();
    const std::vector<PlacedLine>& Lines() { return Placed().Lines; }
    Box DrawnBounds() { return Placed().Ink; }
    float ShownSize() { return Placed().Size; }  // what AutoSize chose

    LayoutWishes Wishes(Axis axis) override;
    void BuildMesh(MeshBuilder& mesh) override;
    std::shared_ptr<const Texture> Picture() const override;
    std::shared_ptr<const engine::Material> DefaultMaterial() const override;
    void DrawInto(Batch& batch) override;

private:
    const engine::Font& FontNow();
    const TextLayout& Layout();
    Vec2 MeasuredSize(float maxWidth);

    // What was laid out last, to see whether that still holds.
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
    std::array<KnownSize, 2> _sizes;  // unlimited, and for the last other width
    Box _placedIn;
    PlacedText _placed;
    bool _isPlaced = false;

    engine::Color _drawnColor;
    std::uint32_t _drawnGlyphs = 0;  // the atlas's version
};

/// Adds fonts, labels and text inputs.
void StartText();

}  // namespace engine
