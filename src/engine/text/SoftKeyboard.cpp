#include "engine/text/SoftKeyboard.h"

#include "engine/base/Utf8.h"
#include "engine/device/Device.h"
#include "engine/device/RawInput.h"
#include "engine/draw/Batch.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextMesh.h"

#include <SDL_keycode.h>

namespace engine {

namespace {

constexpr Color Ground{0.82f, 0.84f, 0.88f, 1};
constexpr Color Cap{1, 1, 1, 1};
constexpr Color Ink{0.02f, 0.07f, 0.26f, 1};

constexpr char32_t Erase = U'←', Enter = U'↵';
constexpr std::u32string_view Rows[] = {U"1234567890", U"qwertyuiop", U"asdfghjkl", U"zxcvbnm←", U", .↵"};
constexpr float RowHeight = 52;  // the units for each row of keys, gaps included
constexpr float KeyGap = 6;
constexpr float Columns = 10;

float ColumnsOf(char32_t letter) {
    return letter == ' ' ? 5 : letter == Enter ? 2 : 1;
}

}  // namespace

SoftKeyboard::SoftKeyboard() {
    RawEvents().Pointer.Add(*this, &SoftKeyboard::Take);
}

std::vector<SoftKeyboard::Key> SoftKeyboard::Keys() const {
    std::vector<Key> keys;
    const Box area = Device().KeyboardArea();
    const float unit = Device().Scale(), column = (area.Width - KeyGap * unit) / Columns;
    float top = area.Height - KeyGap * unit;
    for (const std::u32string_view row : Rows) {
        float width = 0;
        for (const char32_t letter : row) width += ColumnsOf(letter) * column;
        float x = (area.Width - width + KeyGap * unit) / 2;
        for (const char32_t letter : row) {
            const Vec2 size{ColumnsOf(letter) * column - KeyGap * unit, (RowHeight - KeyGap) * unit};
            keys.push_back({letter, {{x, top - size.Y}, size}});
            x += ColumnsOf(letter) * column;
        }
        top -= RowHeight * unit;
    }
    return keys;
}

void SoftKeyboard::Take(const RawPointer& pointer) {
    if (pointer.Phase != PointerPhase::Down || Device().KeyboardArea().Height == 0) return;
    for (const auto& [letter, place] : Keys()) {
        if (!place.Contains(pointer.Position)) continue;
        if (letter == Erase || letter == Enter) {
            const int code = letter == Erase ? SDLK_BACKSPACE : SDLK_RETURN;
            RawEvents().Key.Raise({.Code = code, .IsDown = true});
            RawEvents().Key.Raise({.Code = code, .IsDown = false});
        } else {
            RawEvents().Text.Raise(ToUtf8({&letter, 1}));
        }
        return;
    }
}

void SoftKeyboard::Draw(Batch& batch, Vec2 pixels) const {
    const Box area = Device().KeyboardArea();
    const auto font = area.Height > 0 ? Assets().Find<Font>("fonts/medium") : nullptr;
    if (!font) return;
    const float drawn = pixels.X / Device().Size().X;
    const auto onScreen = [drawn](Box box) { return Box(Vec2{box.X, box.Y} * drawn, box.Size() * drawn); };
    MeshBuilder caps, letters;
    caps.AddBox(onScreen(area), Ground, {});
    const TextStyle style{
        .Size = 22 * Device().Scale() * drawn, .Align = TextAlign::Center | TextAlign::Capline};
    for (const auto& [letter, place] : Keys()) {
        caps.AddBox(onScreen(place), Cap, {});
        const TextLayout layout(ToUtf8({&letter, 1}), *font, style);
        AddText(letters, layout, layout.Place(onScreen(place)), Ink);
    }
    batch.Add(caps, {nullptr, nullptr, Color::White()});
    batch.Add(letters, {Glyphs().Picture(), TextMaterial(), Color::White()});
}

}  // namespace engine
