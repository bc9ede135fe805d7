#include "tools/levels/Field.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <string_view>

namespace tools {

namespace {

/// The place of a dot in a field, as its distances from the field's edges.
struct Place {
    int Left, Top, Right, Bottom;

    int Width() const { return Left + Right + 1; }
    int Height() const { return Top + Bottom + 1; }
    int Side() const { return std::min(Left, Right); }
    int End() const { return std::min(Top, Bottom); }
    int FromMiddle() const { return std::abs(Top - Bottom) / 2; }  // rows
};

/// The number of dots that a round corner doesn't have in this row.
int Rounding(int row) {
    constexpr std::array lacking{4, 2, 1, 1};
    return row < std::ssize(lacking) ? lacking[row] : 0;
}

bool IsInHeart(const Place& at) {
    const int middle = at.Width() / 2 - 1;
    const bool isNotch = at.Top < 2 && at.Side() >= middle - (at.Top == 0);
    return !isNotch && at.Side() + at.Top > 0 && at.Side() + at.Bottom >= middle;
}

/// The outline of a fir tree: three steps, each wider than the one above it.
bool IsInFir(const Place& at) {
    const int tier = (at.Height() + 2) / 3;
    const std::array begins{at.Width() / 2 - 2, 3, 2};
    return at.Side() >= begins[at.Top / tier] - at.Top % tier;
}

/// The outline of a house's window with four panes. The bars between the panes end before the frame: if the
/// panes were separate, they would all look alike.
bool IsInWindow(const Place& at) {
    constexpr int frame = 3;
    const bool isOnBar = at.Side() >= at.Width() / 2 - 1 || at.FromMiddle() == 0;
    return !isOnBar || at.Side() < frame || at.End() < frame;
}

struct Outline {
    std::string_view Name;
    bool (*Has)(const Place&);
};
constexpr std::array Outlines{
    Outline{"octagon", [](const Place& at) { return at.Side() + at.End() >= 3; }},
    Outline{"valentine", &IsInHeart},
    Outline{"gust",  // an outline that leans to the right
        [](const Place& at) {
            const int lean = 4 * at.Bottom / (at.Height() - 1);
            return at.Left >= lean && at.Right >= 4 - lean;
        }},
    Outline{"dome", [](const Place& at) { return at.Side() >= Rounding(at.Top); }},
    Outline{"petals", [](const Place& at) { return at.Side() >= 3 || at.End() >= 3; }},
    Outline{"swell",  // an outline with waves on its sides
        [](const Place& at) { return (at.Top / 4 % 2 == 0 ? at.Right : at.Left) >= 2; }},
    Outline{"disc", [](const Place& at) { return at.Side() >= Rounding(at.End()); }},
    Outline{"gable", [](const Place& at) { return at.Side() + at.Top >= at.Width() / 2 - 1; }},
    Outline{"slate", [](const Place& at) { return at.Side() < at.Width() / 2 - 2 || at.FromMiddle() > 2; }},
    Outline{"waist", [](const Place& at) { return at.Side() + at.FromMiddle() >= 3; }},
    Outline{"casement", &IsInWindow},
    Outline{"spruces", &IsInFir},
};

Shape Cut(Shape field, const Outline& outline) {
    for (int y = 0; y < field.Height; ++y) {
        for (int x = 0; x < field.Width; ++x) {
            field.Dots[static_cast<std::size_t>(y) * field.Width + x] =
                outline.Has({x, y, field.Width - 1 - x, field.Height - 1 - y});
        }
    }
    return field;
}

/// Finds gaps inside the picture, such as eyes. They get no arrows, because these could never leave before
/// the picture does.
std::vector<bool> FindEyes(const Shape& field) {
    std::vector<bool> isEye(field.Dots.size());
    for (std::size_t i = 0; i < isEye.size(); ++i) isEye[i] = !field.Core[i];
    std::vector<std::pair<int, int>> outside{{0, 0}};
    while (!outside.empty()) {
        const auto [x, y] = outside.back();
        outside.pop_back();
        if (!field.Has(x, y) || !isEye[static_cast<std::size_t>(y) * field.Width + x]) continue;
        isEye[static_cast<std::size_t>(y) * field.Width + x] = false;
        for (const auto& [dx, dy] : {std::pair(1, 0), std::pair(-1, 0), std::pair(0, 1), std::pair(0, -1)})
            outside.emplace_back(x + dx, y + dy);
    }
    return isEye;
}

/// Hides the picture in the middle of the field. The field must be larger than the picture on all sides.
Shape Hide(const Shape& picture, Shape field) {
    if (picture.Width + 2 > field.Width || picture.Height + 2 > field.Height) return {};
    field.Core.assign(field.Dots.size(), false);
    const int left = (field.Width - picture.Width) / 2, top = (field.Height - picture.Height) / 2;
    for (int y = 0; y < picture.Height; ++y) {
        for (int x = 0; x < picture.Width; ++x) {
            field.Core[static_cast<std::size_t>(top + y) * field.Width + left + x] = picture.Has(x, y);
        }
    }
    const std::vector<bool> isEye = FindEyes(field);
    for (std::size_t i = 0; i < isEye.size(); ++i) field.Dots[i] = !isEye[i];
    return field;
}

}  // namespace

Shape FindField(const std::string& name, const std::vector<NamedShape>& shapes) {
    const std::size_t sizeEnd = std::min(name.find(':'), name.size());
    // The part of the field's name behind the size, such as ":heart".
    const std::string_view what = std::string_view(name).substr(sizeEnd);
    int width = 0, height = 0;
    const bool hasSize = std::sscanf(name.c_str(), "%dx%d", &width, &height) == 2;
    const auto picture = std::ranges::find(shapes, hasSize ? what : name, &NamedShape::Name);
    if (!hasSize) return picture == shapes.end() ? Shape{} : picture->Picture;
    if (width < 1 || width > 100 || height < 1 || height > 100) return {};
    const Shape full = Shape::Full(width, height);
    if (what.empty()) return full;
    const auto outline = std::ranges::find(Outlines, what.substr(1), &Outline::Name);
    if (outline != Outlines.end()) return Cut(full, *outline);
    return picture == shapes.end() ? Shape{} : Hide(picture->Picture, full);
}

}  // namespace tools
