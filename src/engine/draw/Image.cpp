#include "engine/draw/Image.h"

#include "engine/draw/Batch.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sharpness.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace engine {

namespace {

constexpr int MostTiles = 10'000;

Box Part(Box whole, Vec2 from, Vec2 to) {
    return Box::FromMinMax(whole.Min() + whole.Size() * from, whole.Min() + whole.Size() * to);
}

// A line as thin as a pixel is drawn in whole pixels. In a small window some lines of a list would be
// missing, or twice as thick as their neighbours.
float WholePixels(float size) {
    const float scale = Sharpness().PixelsPerUnit(), pixels = size * scale;
    return pixels > 0 && pixels < 2 ? std::max(1.0f, std::round(pixels)) / scale : size;
}

// Adds to each vertex its place in the rectangle, from 0 to 1. Some shaders blend colors by it.
void AddPlaces(MeshBuilder& mesh, Box box) {
    if (box.Width == 0 || box.Height == 0) return;
    for (Vertex& vertex : mesh.Vertices) {
        vertex.Uv.Z = (vertex.Position.X - box.X) / box.Width;
        vertex.Uv.W = (vertex.Position.Y - box.Y) / box.Height;
    }
}

}  // namespace

void Image::Fields(Visitor& visit) {
    Graphic::Fields(visit);
    VISIT(Sprite, Kind, PreserveAspect, Corner, Multiplier, Fill, Origin);
}

void Image::SetSprite(std::shared_ptr<const engine::Sprite> sprite) {
    if (Sprite == sprite) return;
    Sprite = std::move(sprite);
    MarkDirty();
}

void Image::SetFill(float fill) {
    if (Fill == fill) return;
    Fill = fill;
    MarkDirty();
}

void Image::SetNativeSize() {
    if (Sprite) RectNow().SetSize(Sprite->NativeSize());
}

// A picture is loaded only when it comes into sight, because drawing vectors into pixels takes long. A
// picture with mesh effects is always loaded, since these may draw outside its box.
void Image::DrawInto(Batch& batch) {
    const bool isWaiting = Sprite && !_shown.Texture;
    if (isWaiting && !batch.Sees(RectNow().Box()) && !Get<MeshEffect>()) return;
    if (Sprite) FollowScale(batch.Scale());
    Graphic::DrawInto(batch);
}

/// A picture that its nodes enlarge needs more pixels. It gets them when its size rests, because loading it
/// in each size of an animation takes too long.
void Image::FollowScale(float scale) {
    constexpr float visible = 1.05f;  // a smaller difference can't be seen
    scale = std::max(1.0f, scale);
    const bool isResting = std::exchange(_scale, scale) == scale || Sharpness().IsFull();
    if (!isResting || std::max(scale / _drawnScale, _drawnScale / scale) < visible) return;
    _drawnScale = scale;
    MarkDirty();
}

float Image::PixelsPerUnit() const {
    return Sharpness().PixelsPerUnit() * _drawnScale;
}

float Image::Unit() const {
    return 100 / (Sprite->PixelsPerUnit * (Multiplier == 0 ? 1 : Multiplier));
}

void Image::BuildMesh(MeshBuilder& mesh) {
    _shown = {};
    Box box = RectNow().Box();
    if (!Sprite) {
        if (Kind == ImageKind::Radial) {
            BuildRadial(mesh, box);
        } else {
            const Vec2 size{WholePixels(box.Width), WholePixels(box.Height)};
            mesh.AddBox(Box(box.Center() - size / 2, size), Color, {0, 0, 1, 1});
        }
        AddPlaces(mesh, box);
        return;
    }
    if (Kind == ImageKind::Sliced) {
        BuildSliced(mesh, box);
    } else if (Kind == ImageKind::Tiled) {
        BuildTiled(mesh, box);
    } else {
        const Vec2 shares = box.Size() / Sprite->Size;
        const float scale = std::min(std::abs(shares.X), std::abs(shares.Y));
        if (PreserveAspect) {
            const Vec2 size{std::copysign(Sprite->Size.X * scale, box.Width),
                std::copysign(Sprite->Size.Y * scale, box.Height)};
            box = Box(-(RectNow().Pivot * size), size);
        }
        const float largest = std::max(std::abs(shares.X), std::abs(shares.Y));
        _shown = Sprite->At((PreserveAspect ? scale : largest) * PixelsPerUnit());
        if (Kind == ImageKind::Radial) {
            BuildRadial(mesh, box);
        } else {
            mesh.AddBox(box, Color, _shown.Uv);
        }
    }
    AddPlaces(mesh, box);
}

void Image::BuildSliced(MeshBuilder& mesh, Box box) {
    const Edges border = Sprite->Border;
    const Vec2 size{std::abs(box.Width), std::abs(box.Height)};
    float unit = Unit();
    if (Corner > 0) unit = Corner / std::max({border.Left, border.Right, border.Top, border.Bottom, 1.0f});
    // If the corners don't fit into the box, all of them shrink by the same factor. So the ends of a low
    // button stay round.
    if (border.Width() > 0) unit = std::min(unit, size.X / border.Width());
    if (border.Height() > 0) unit = std::min(unit, size.Y / border.Height());
    _shown = Sprite->At(unit * PixelsPerUnit());
    if (size.X == 0 || size.Y == 0) return;

    const Vec2 corner = Vec2{border.Left, border.Bottom} * unit / size;
    const Vec2 farCorner = Vec2{1, 1} - Vec2{border.Right, border.Top} * unit / size;
    const std::array<Vec2, 4> places{Vec2{}, corner, farCorner, Vec2{1, 1}};
    const std::array<Vec2, 4> cuts{Vec2{},
        Vec2{border.Left, border.Bottom} / Sprite->Size,
        Vec2{1, 1} - Vec2{border.Right, border.Top} / Sprite->Size,
        Vec2{1, 1}};
    for (std::size_t row = 0; row < 4; ++row) {
        for (std::size_t column = 0; column < 4; ++column) {
            const Vec2 place{places[column].X, places[row].Y};
            const Vec2 cut{cuts[column].X, cuts[row].Y};
            mesh.AddVertex(Vec2{box.X, box.Y} + box.Size() * place,
                Color,
                Vec2{_shown.Uv.X, _shown.Uv.Y} + _shown.Uv.Size() * cut);
        }
    }
    for (std::uint32_t row = 0; row < 3; ++row) {
        for (std::uint32_t column = 0; column < 3; ++column) {
            const std::uint32_t at = row * 4 + column;
            if (places[column].X >= places[column + 1].X || places[row].Y >= places[row + 1].Y) continue;
            mesh.AddQuad(at, at + 4, at + 5, at + 1);
        }
    }
}

void Image::BuildTiled(MeshBuilder& mesh, Box box) {
    const float unit = Unit();
    _shown = Sprite->At(unit * PixelsPerUnit());
    // The size of a tile, as a share of the box.
    const Vec2 tile = Sprite->Size * unit / Vec2{std::abs(box.Width), std::abs(box.Height)};
    if (!(tile.X > 0 && tile.Y > 0) || std::ceil(1 / tile.X) * std::ceil(1 / tile.Y) > MostTiles) return;
    for (float y = 0; y < 1 - 1e-4f; y += tile.Y) {
        for (float x = 0; x < 1 - 1e-4f; x += tile.X) {
            const Vec2 end{std::min(1.0f, x + tile.X), std::min(1.0f, y + tile.Y)};
            const Vec2 shown = (end - Vec2{x, y}) / tile;
            mesh.AddBox(Part(box, {x, y}, end), Color, Part(_shown.Uv, {}, shown));
        }
    }
}

void Image::BuildRadial(MeshBuilder& mesh, Box box) {
    const float fill = Clamp01(Fill);
    if (fill <= 0) return;
    const Box uv = _shown.Texture ? _shown.Uv : Box{0, 0, 1, 1};
    const auto add = [&](Vec2 share) {
        return mesh.AddVertex(
            Vec2{box.X, box.Y} + box.Size() * share, Color, Vec2{uv.X, uv.Y} + uv.Size() * share);
    };
    // Returns where a line from the middle meets the edge of the box, as a share of its size. The line's
    // direction counts in quarter turns, clockwise from the bottom. The corners of the box lie at 0.5, 1.5
    // and so on.
    const auto onEdge = [](float quarters) {
        const float angle = quarters * Pi / 2;
        const Vec2 way{-std::sin(angle), -std::cos(angle)};
        return Vec2{0.5f, 0.5f} + way * (0.5f / std::max(std::abs(way.X), std::abs(way.Y)));
    };
    // The visible part of the picture begins at its side `Origin`. Sides are numbered counterclockwise from
    // the bottom, but `from` and `to` count quarter turns clockwise.
    const float from = static_cast<float>((4 - Origin % 4) % 4);
    const float to = from + fill * 4;
    const std::uint32_t middle = add({0.5f, 0.5f});
    std::uint32_t last = add(onEdge(from));
    for (float corner = from + 0.5f; corner < to; corner += 1) {
        const std::uint32_t next = add(onEdge(corner));
        mesh.AddTriangle(middle, last, next);
        last = next;
    }
    mesh.AddTriangle(middle, last, add(onEdge(to)));
}

void ShowPicture(Image& image, std::shared_ptr<const Sprite> picture) {
    image.SetEnabled(picture != nullptr);
    image.SetSprite(std::move(picture));
}

void TextureImage::Fields(Visitor& visit) {
    Graphic::Fields(visit);
    VISIT(Texture, Uv);
}

void TextureImage::SetTexture(std::shared_ptr<const engine::Texture> texture) {
    Texture = std::move(texture);
    MarkDirty();
}

void TextureImage::DrawInto(Batch& batch) {
    Camera* camera = Live.Get();
    if (camera && !camera->Enabled()) {
        const Node& filmed = *camera->GetNode().Parent();
        // If the camera's picture is tinted or transparent, it must first be drawn into a texture: otherwise
        // its parts would shine through each other.
        if (batch.Alpha() == 1 && Color == Color::White() && Tint() == Color::White()) {
            batch.AddView(camera->View(), RectNow().Box(), WalkVisuals(filmed));
            return;
        }
        camera->RenderNow(filmed);
    }
    Graphic::DrawInto(batch);
}

void TextureImage::BuildMesh(MeshBuilder& mesh) {
    const Box box = RectNow().Box();
    mesh.AddBox(box, Color, Uv);
    AddPlaces(mesh, box);
}

}  // namespace engine
