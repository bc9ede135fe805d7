#include "engine/draw/StatusBar.h"

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Desktop.h"
#include "engine/draw/Batch.h"
#include "engine/draw/Sprite.h"

namespace engine {

namespace {

constexpr Color DarkInk{5 / 255.0f, 18 / 255.0f, 66 / 255.0f, 1};
constexpr Color LightInk{241 / 255.0f, 244 / 255.0f, 252 / 255.0f, 1};

/// Puts the pieces of the status sheet next to one another, on whole pixels.
class Pieces {
public:
    Pieces(Batch& batch, float scale, Color ink) : _batch(batch), _scale(scale), _ink(ink) {}

    void Add(const std::string& piece, float x, float middle) {
        const auto sprite = Assets().Find<Sprite>("device/status.svg#" + piece);
        if (!sprite) return;  // a test that brings its own few assets
        const SpriteImage image = sprite->At(_scale);
        const Vec2 size = sprite->Size * _scale;
        MeshBuilder mesh;
        mesh.AddBox({{std::round(x), std::round(middle - size.Y / 2)}, size}, _ink, image.Uv);
        _batch.Add(mesh, {image.Texture, nullptr, Color::White()});
    }

private:
    Batch& _batch;
    const float _scale;
    const Color _ink;
};

}  // namespace

void DrawStatusBar(Batch& batch, const DesktopDevice& device) {
    const float unit = device.Scale();
    const Vec2 size = device.Size();
    const Color ink = device.HasLightStatusBar ? LightInk : DarkInk;
    Pieces pieces(batch, unit, ink);
    if (const float height = device.StatusBarHeight(); height > 0) {
        const float middle = size.Y - height / 2;
        constexpr float digit = 8.7f, cell = 10, colon = 4.8f, colonCell = 6;
        float x = 22;
        for (const char c : Format("{0:00}:{1:00}", Clock().Now().Hour(), Clock().Now().Minute())) {
            const float spare = (c == ':' ? colonCell - colon : cell - digit) / 2;
            pieces.Add(c == ':' ? "colon" : std::string(1, c), (x - spare) * unit, middle);
            x += c == ':' ? colon : digit;
        }
        pieces.Add("battery", size.X - 48 * unit, middle);
        pieces.Add("wifi", size.X - 73 * unit, middle);
    }
    if (device.SafeArea().Y > 0) {
        pieces.Add("line", size.X / 2 - 54 * unit, 7 * unit);
    }
}

}  // namespace engine
