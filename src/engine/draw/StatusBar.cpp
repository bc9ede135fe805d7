#include "engine/draw/StatusBar.h"

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/draw/Batch.h"
#include "engine/draw/Sprite.h"

namespace engine {

namespace {

constexpr Color DarkInk{5 / 255.0f, 18 / 255.0f, 66 / 255.0f, 1};
constexpr Color LightInk{241 / 255.0f, 244 / 255.0f, 252 / 255.0f, 1};

/// Draws parts of the status bar's sheet side by side, on whole pixels.
class Pieces {
public:
    Pieces(Batch& batch, float scale, Color ink) : _batch(batch), _scale(scale), _ink(ink) {}

    void Add(const std::string& piece, Vec2 middle) {
        const auto sprite = Assets().Find<Sprite>("device/status.svg#" + piece);
        if (!sprite) return;  // some tests have no such asset
        const SpriteImage image = sprite->At(_scale);
        const Vec2 size = sprite->Size * _scale;
        const Vec2 corner = middle - size / 2;
        MeshBuilder mesh;
        mesh.AddBox({{std::round(corner.X), std::round(corner.Y)}, size}, _ink, image.Uv);
        _batch.Add(mesh, {image.Texture, nullptr, Color::White()});
    }

private:
    Batch& _batch;
    const float _scale;
    const Color _ink;
};

}  // namespace

void DrawStatusBar(Batch& batch, const DesktopDevice& device, Vec2 pixels) {
    const float share = pixels.Y / device.Size().Y;
    const float unit = device.Scale() * share;
    const Color ink = device.HasLightStatusBar ? LightInk : DarkInk;
    Pieces pieces(batch, unit, ink);
    if (const float height = device.StatusBarHeight() * share; height > 0) {
        const float middle = pixels.Y - height / 2;
        float x = std::round(22 * unit);
        for (const char c : Clock().Now().Format("HH:mm")) {
            const float width = std::round((c == ':' ? 4.8f : 8.7f) * unit);
            pieces.Add(c == ':' ? "colon" : std::string(1, c), {x + width / 2, middle});
            x += width;
        }
        pieces.Add("wifi", {pixels.X - 64 * unit, middle});
        pieces.Add("battery", {pixels.X - 33.5f * unit, middle});
    }
    if (device.SafeArea().Y > 0) pieces.Add("line", {pixels.X / 2, 7 * unit});
}

}  // namespace engine
