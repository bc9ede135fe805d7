#include "engine/draw/Batch.h"

#include "engine/base/Guarded.h"
#include "engine/base/Singletons.h"
#include "engine/draw/MaskPicture.h"
#include "engine/draw/Masks.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Sharpness.h"
#include "engine/draw/Texture.h"

#include <cmath>
#include <cstring>

namespace engine {

namespace {

// Whether two lists of vertices or indices are equal byte by byte. Their types have no padding, and numbers
// that differ a little must count as different.
template <class T>
bool SameBytes(const std::vector<T>& a, const std::vector<T>& b) {
    return a.size() == b.size() && (a.empty() || std::memcmp(a.data(), b.data(), a.size() * sizeof(T)) == 0);
}
static_assert(sizeof(DrawnVertex) == 28);

// The place of a white point on each texture page, in pixels from the left and from below. It lies inside the
// white square in the page's lower left corner.
constexpr float WhitePixel = 1;

// Rounds to whole pixels. Halves always go up, even with small rounding errors: otherwise equal pictures
// would differ in size.
Vec2 ToWhole(Vec2 pixels) {
    return {std::floor(pixels.X + 0.5f + 1e-3f), std::floor(pixels.Y + 0.5f + 1e-3f)};
}

struct Materials {
    std::shared_ptr<const Material> Smooth = std::make_shared<Material>("smooth");
    std::shared_ptr<const Material> Shape = std::make_shared<Material>("shape");
    std::shared_ptr<const Material> Hole = std::make_shared<Material>("hole");
};

/// Multiplies a tint with colors that are stored as bytes.
class Tinted {
public:
    explicit Tinted(const Color& tint) : _tint(tint.ToBytes()) {}
    std::uint32_t operator()(std::uint32_t color) {
        if (_tint == 0xFFFFFFFF) return color;
        if (color != _last) {
            _last = color;
            _tinted = 0;
            for (int shift = 0; shift < 32; shift += 8) {
                _tinted |= ((color >> shift & 255) * (_tint >> shift & 255) + 127) / 255 << shift;
            }
        }
        return _tinted;
    }

private:
    const std::uint32_t _tint;
    std::uint32_t _last = 0, _tinted = 0;
};

// Draws a visual, such as a picture or a text. If it throws, the rest of the screen is still drawn.
void Draw(Visual& visual, Batch& batch) {
    try {
        visual.DrawInto(batch);
    } catch (...) {
        ReportCurrentException("drawing " + visual.GetNode().Path());
    }
}

}  // namespace

Matrix View::ToPixels() const {
    const float scale = Pixels.Y / (2 * HalfHeight);
    return Matrix::Make(Pixels / 2 - Center * scale, 0, {scale, scale});
}

bool DrawCall::JoinsWith(const DrawCall& next) const {
    DrawCall joined = next;
    joined.First = First;
    joined.Count = Count;
    return First + Count == next.First && joined == *this;
}

bool DrawList::operator==(const DrawList& other) const {
    return Calls == other.Calls && SameBytes(Vertices, other.Vertices) && SameBytes(Indices, other.Indices);
}

void DrawList::Clear() {
    Vertices.clear();
    Indices.clear();
    Calls.clear();
}

Batch::Batch(const View& view, DrawList old)
    : _view(view), _toPixels(view.ToPixels()), _sharpScale(Sharpness().PixelsPerUnit()),
      _list(std::move(old)), _clip({}, view.Pixels) {
    _list.Clear();
}

void Batch::Add(const std::vector<WalkedVisual>& visuals) {
    for (const WalkedVisual& visual : visuals) {
        if (visual.Alpha <= 0 || !visual.IsPainted || !visual.Visual->IsDrawn()) continue;
        SetMasks(visual.Masks);
        _clip = ClipInPixels(visual.Clip);
        if (_clip.Width <= 0 || _clip.Height <= 0) continue;
        _place = _toPixels * visual.World;
        _alpha = visual.Alpha;
        Draw(*visual.Visual, *this);
    }
}

void Batch::BeginOverlay() {
    SetMasks({});
    _place = Matrix();
    _alpha = 1;
    _clip = {{}, _view.Pixels};
}

DrawList Batch::Finish() {
    // The versions of textures and materials are read last. Until then, other graphics may still change a
    // shared texture that earlier draw calls use.
    for (DrawCall& call : _list.Calls) {
        if (call.Picture) call.PictureVersion = call.Picture->Version();
        if (call.Material) call.MaterialVersion = call.Material->Version();
    }
    return std::move(_list);
}

Box Batch::Shown() const {
    return _masks.empty() ? Box({}, _view.Pixels) : _masks.back().Picture->Area;
}

Box Batch::ClipInPixels(const std::optional<Box>& clip) const {
    if (!clip) return Shown();
    const auto round = [](Vec2 p) { return Vec2{std::round(p.X), std::round(p.Y)}; };
    const Vec2 a = round(_toPixels * clip->Min()), b = round(_toPixels * clip->Max());
    return Shown().Overlap(Box::FromMinMax(a, b));
}

DrawCall Batch::CallFor(const Look& look) const {
    DrawCall call;
    call.Picture = look.Picture;
    call.Material = _ink ? _ink : look.Material;
    if (!_masks.empty()) call.Mask = _masks.back().Picture;
    call.Clip = _clip;
    return call;
}

void Batch::Push(const DrawCall& call) {
    if (call.Count == 0) return;
    if (!_list.Calls.empty() && _list.Calls.back().JoinsWith(call)) {
        _list.Calls.back().Count += call.Count;
    } else {
        _list.Calls.push_back(call);
    }
}

/// Lets a plain color join the draw call before it, if the texture of that call has a white corner. Returns
/// the place of the white corner in the texture.
std::optional<Vec2> Batch::TakeWhite(DrawCall& call) const {
    if (call.Picture || _list.Calls.empty()) return std::nullopt;
    const auto& last = _list.Calls.back().Picture;
    if (!last || !last->HasWhiteCorner) return std::nullopt;
    call.Picture = last;
    return Vec2{WhitePixel, WhitePixel} / last->Size();
}

float Batch::Scale() const {
    return std::sqrt(std::abs(_place.Determinant())) / _sharpScale;
}

bool Batch::Sees(const Box& box) const {
    Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
    for (const Vec2 corner : {box.Min(), {box.Min().X, box.Max().Y}, box.Max(), {box.Max().X, box.Min().Y}}) {
        const Vec2 at = _place * corner;
        min = {std::min(min.X, at.X), std::min(min.Y, at.Y)};
        max = {std::max(max.X, at.X), std::max(max.Y, at.Y)};
    }
    return min.X < _clip.Max().X && max.X > _clip.X && min.Y < _clip.Max().Y && max.Y > _clip.Y;
}

/// Whether the newest mesh in the list covers the whole picture without a gap. It lies in the box `bounds`.
bool Batch::CoversAll(const MeshBuilder& mesh, const Box& bounds) const {
    if (!_masks.empty() || bounds.Overlap(_clip) != Box({}, _view.Pixels)) return false;
    const DrawnVertex* vertices = &_list.Vertices[_list.Vertices.size() - mesh.Vertices.size()];
    float area = 0;
    for (std::size_t i = 0; i < mesh.Indices.size(); i += 3) {
        const auto corner = [&](std::size_t number) { return vertices[mesh.Indices[i + number]].Position; };
        const Vec2 a = corner(1) - corner(0), b = corner(2) - corner(0);
        area += std::abs(a.X * b.Y - a.Y * b.X) / 2;
    }
    return area > 0.99999f * bounds.Width * bounds.Height;
}

void Batch::Add(const MeshBuilder& mesh, const Look& look) {
    DrawCall call = CallFor(look);
    const std::optional<Vec2> white = TakeWhite(call);
    const bool isUpright = _place.XY == 0 && _place.YX == 0;
    const bool isSharp = look.IsSharp && isUpright && std::abs(std::abs(_place.XX) - _sharpScale) < 1e-3f &&
                         std::abs(std::abs(_place.YY) - _sharpScale) < 1e-3f;
    const Color tint = look.Tint * Color{1, 1, 1, _alpha};
    const Matrix place = _place;  // a copy, which the compiler can keep in registers
    const std::size_t firstVertex = _list.Vertices.size();
    _list.Vertices.resize(firstVertex + mesh.Vertices.size());
    DrawnVertex* to = _list.Vertices.data() + firstVertex;
    Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
    Color lastColor{-1, -1, -1, -1};
    std::uint32_t lastBytes = 0, anyBytes = 0, allBytes = 0xFFFFFFFF;
    for (const Vertex& vertex : mesh.Vertices) {
        Vec2 at = place * vertex.Position;
        if (isSharp) at = ToWhole(at);
        if (vertex.Color != lastColor) {
            lastColor = vertex.Color;
            lastBytes = (vertex.Color * tint).ToBytes();
            anyBytes |= lastBytes;
            allBytes &= lastBytes;
        }
        min = {std::min(min.X, at.X), std::min(min.Y, at.Y)};
        max = {std::max(max.X, at.X), std::max(max.Y, at.Y)};
        to->Position = at;
        to->Color = lastBytes;
        to->Uv = white ? Vec4{white->X, white->Y, vertex.Uv.Z, vertex.Uv.W} : vertex.Uv;
        ++to;
    }
    const bool isSeen = anyBytes != 0 && min.X < call.Clip.Max().X && max.X > call.Clip.X &&
                        min.Y < call.Clip.Max().Y && max.Y > call.Clip.Y;
    if (!isSeen) {
        _list.Vertices.resize(firstVertex);
        return;
    }
    // Filling the screen is most of a slow phone's work in a frame, so what is hidden isn't drawn.
    const bool isOpaque =
        (!look.Picture || look.Picture->IsOpaque) && !look.Material && allBytes >> 24 == 255;
    if (isOpaque && firstVertex > 0 && CoversAll(mesh, Box::FromMinMax(min, max))) {
        _list.Clear();
        return Add(mesh, look);
    }
    call.First = static_cast<std::uint32_t>(_list.Indices.size());
    for (const std::uint32_t index : mesh.Indices) {
        _list.Indices.push_back(static_cast<std::uint32_t>(firstVertex) + index);
    }
    call.Count = static_cast<std::uint32_t>(mesh.Indices.size());
    Push(call);
}

void Batch::Add(const Mesh& mesh, const Look& look) {
    if (mesh.Corners.empty() || !Sees(mesh.Bounds())) return;
    DrawCall call = CallFor(look);
    Vec4 uv;
    if (mesh.IsSmooth) {
        call.Material = _ink ? _ink : Singleton<Materials>().Smooth;
    } else if (const auto white = TakeWhite(call)) {
        uv = {white->X, white->Y, 0, 0};
    }
    auto& vertices = _list.Vertices;
    const auto first = static_cast<std::uint32_t>(vertices.size());
    vertices.resize(first + mesh.Corners.size());
    DrawnVertex* to = &vertices[first];
    const Matrix place = _place;
    const bool isSmooth = mesh.IsSmooth;
    const float scale = std::sqrt(std::abs(place.Determinant()));
    Tinted tinted(look.Tint * Color{1, 1, 1, _alpha});
    for (const MeshCorner& corner : mesh.Corners) {
        to->Position = place * corner.At;
        to->Color = tinted(corner.Color);
        if (isSmooth) {
            // The triangles reach half a pixel beyond the edge of the shape, so that the edge can fade out
            // over a whole pixel.
            const float radius = corner.Radius * scale, beyond = 0.5f / radius;
            const Vec2 way = place * corner.FromMiddle - place * Vec2{};
            to->Position += way * beyond;
            to->Uv = {way.X * (1 + beyond), way.Y * (1 + beyond), radius + 0.5f, std::min(1.0f, 2 * radius)};
        } else {
            to->Uv = uv;
        }
        ++to;
    }
    auto& indices = _list.Indices;
    call.First = static_cast<std::uint32_t>(indices.size());
    for (const std::uint32_t index : mesh.Indices) indices.push_back(first + index);
    call.Count = static_cast<std::uint32_t>(mesh.Indices.size());
    Push(call);
}

void Batch::AddView(const View& view, Box box, const std::vector<WalkedVisual>& visuals) {
    const Vec2 a = _place * box.Min(), b = _place * box.Max();
    const Vec2 min{std::min(a.X, b.X), std::min(a.Y, b.Y)}, max{std::max(a.X, b.X), std::max(a.Y, b.Y)};
    const Box pixels = Box::FromMinMax(ToWhole(min), ToWhole(max));
    _clip = _clip.Overlap(pixels);
    // A camera's view is moved to whole pixels, as sharp pictures are. So it doesn't jump when the same view
    // is later drawn through a texture.
    const Vec2 shift = pixels.Center() - (min + max) / 2;
    const float scale = box.Height / (2 * view.HalfHeight);
    const Matrix place = Matrix::Make(shift, 0, {1, 1}) * _place *
                         Matrix::Make(box.Center() - view.Center * scale, 0, {scale, scale});
    for (const WalkedVisual& visual : visuals) {
        if (visual.Alpha <= 0 || !visual.IsPainted || !visual.Visual->IsDrawn()) continue;
        _place = place * visual.World;
        _alpha = visual.Alpha;
        Draw(*visual.Visual, *this);
    }
}

// ---- Masks -------------------------------------------------------------------------------------------
// What lies below a mask's node is multiplied with a picture of the mask, pixel by pixel. So a mask costs
// only the area that it covers.

void Batch::SetMasks(const std::vector<const ShapeMask*>& masks) {
    std::size_t common = 0;
    while (common < masks.size() && common < _masks.size() && masks[common] == _masks[common].Mask) ++common;
    _masks.resize(common);
    for (; common < masks.size(); ++common) _masks.push_back({masks[common], PictureOf(*masks[common])});
}

/// Returns the picture of a mask that lies inside those that are set.
std::shared_ptr<const MaskPicture> Batch::PictureOf(const ShapeMask& mask) const {
    const Box around = Shown();
    Batch shape(_view);
    shape._masks = _masks;
    shape._clip = around;
    shape._ink = Singleton<Materials>().Shape;
    if (mask.Inverted) {
        MeshBuilder all;
        all.AddBox(around, Color::White(), {});
        shape.Add(all, {});
        shape._masks.clear();
        shape._ink = Singleton<Materials>().Hole;
    }
    if (Graphic* graphic = mask.Get<Graphic>()) {
        shape._place = _toPixels * mask.GetNode().WorldMatrix();
        Draw(*graphic, shape);
    }
    return FindMask(shape.Finish(), around);
}

}  // namespace engine
