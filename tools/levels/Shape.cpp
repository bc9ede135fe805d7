#include "tools/levels/Shape.h"

#include "engine/base/Format.h"

#include <algorithm>
#include <sstream>

namespace tools {

int Shape::Count() const {
    return static_cast<int>(std::ranges::count(Dots, true));
}

bool Shape::HasCore() const {
    return std::ranges::find(Core, true) != Core.end();
}

bool Shape::Allows(Symmetry symmetry) const {
    if (symmetry == Symmetry::Free) return true;
    for (int y = 0; y < Height; ++y) {
        if (Width % 2 != 0 && Has(Width / 2, y)) return false;
        for (int x = 0; x < Width / 2; ++x) {
            const int imageY = symmetry == Symmetry::Mirrored ? y : Height - 1 - y;
            if (Has(x, y) != Has(Width - 1 - x, imageY)) return false;
        }
    }
    return true;
}

Shape Shape::Full(int width, int height) {
    return {width, height, std::vector<bool>(static_cast<std::size_t>(width) * height, true), {}};
}

engine::Result<std::vector<NamedShape>> ReadShapes(const std::string& text) {
    std::vector<NamedShape> shapes;
    std::istringstream lines(text);
    std::string line;
    bool isInside = false, isMirrored = false;
    for (int number = 1; std::getline(lines, line); ++number) {
        if (line.empty() || line.starts_with("//")) {
            isInside = false;
            continue;
        }
        if (!isInside) {
            std::istringstream words(line);
            std::string name, kind;
            words >> name >> kind;
            isInside = true;
            isMirrored = kind == "mirrored";
            if (std::ranges::count(shapes, name, &NamedShape::Name) > 0) {
                return engine::Fail(engine::Format("line {0}: a second '{1}'", number, name));
            }
            shapes.push_back({name, {}});
            continue;
        }
        if (isMirrored) line.append(line.rbegin(), line.rend());
        Shape& shape = shapes.back().Picture;
        if (shape.Height == 0) shape.Width = static_cast<int>(line.size());
        if (line.size() != static_cast<std::size_t>(shape.Width) ||
            line.find_first_not_of("#.o") != std::string::npos) {
            return engine::Fail(engine::Format("line {0}: not a row of '{1}'", number, shapes.back().Name));
        }
        ++shape.Height;
        for (const char c : line) {
            shape.Dots.push_back(c != '.');
            shape.Core.push_back(c == 'o');
        }
    }
    return shapes;
}

}  // namespace tools
