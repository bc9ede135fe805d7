#include "engine/draw/SvgCost.h"

#include "engine/data/ValueText.h"

#include <pugixml.hpp>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <numbers>
#include <optional>
#include <string_view>
#include <vector>

namespace engine {

namespace {

constexpr double MostSides = 100;       // the largest coordinate, as a multiple of the view box's side
constexpr double CornersASecond = 1e5;  // the number of corners of lines that are drawn in a second
constexpr double FillsASecond = 60;     // how often the whole picture can be painted over in a second
constexpr int MostLevels = 64;
constexpr double PixelsAcross = 4096;  // the size for which the cost is estimated
constexpr double FarAway = 1e30;       // stands for what isn't a valid number

/// Reads the numbers of a path or a list one by one.
class SvgNumbers {
public:
    explicit SvgNumbers(std::string_view text) : _left(text) {}

    /// Reads the letter of a path's next command. Returns 0 if no letter comes next.
    char Command() {
        Skip();
        if (_left.empty() || !IsLetter(_left.front())) return 0;
        const char letter = _left.front();
        _left.remove_prefix(1);
        return letter;
    }
    bool HasMore() {
        Skip();
        return !_left.empty() && !IsLetter(_left.front());
    }
    /// Reads a number. If it is missing or written like 0e999, this returns `FarAway`, because the code that
    /// draws would use some other value.
    double Next() {
        Skip();
        double number = 0;
        if (!_left.empty() && _left.front() == '+') _left.remove_prefix(1);
        const auto read = std::from_chars(_left.data(), _left.data() + _left.size(), number);
        const auto length = static_cast<std::size_t>(read.ptr - _left.data());
        const bool isOdd = number == 0 && _left.substr(0, length).find_first_of("eE") != _left.npos;
        _left.remove_prefix(std::min(std::max<std::size_t>(length, 1), _left.size()));
        return isOdd || read.ec != std::errc() ? FarAway : number;
    }
    /// Reads a flag of an arc. It is one digit, and the next number may follow without a space.
    double Flag() {
        Skip();
        const bool isFlag = _left.starts_with('0') || _left.starts_with('1');
        _left.remove_prefix(_left.empty() ? 0 : 1);
        return isFlag ? 0 : FarAway;
    }

private:
    static bool IsLetter(char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; }
    void Skip() {
        const std::size_t at = _left.find_first_not_of(" ,\t\r\n()%");
        _left.remove_prefix(std::min(at, _left.size()));
    }
    std::string_view _left;
};

/// The measures of a line in a drawing: its length, its largest coordinate, and its corners and pieces.
struct DrawnLine {
    double Length = 0, Farthest = 0;
    double Corners = 0, Pieces = 0;  // counts for the line: a curve has one corner but many pieces

    void To(double x, double y) {
        Length += std::abs(x - _x) + std::abs(y - _y);
        Farthest = std::max({Farthest, std::abs(x), std::abs(y)});
        _left = std::min(_left, x);
        _right = std::max(_right, x);
        _low = std::min(_low, y);
        _high = std::max(_high, y);
        _x = x;
        _y = y;
    }
    /// The area of the box around a path, plus all circles of its arcs.
    double Area() const { return _arcs + std::max(0.0, _right - _left) * std::max(0.0, _high - _low); }
    void AddPath(std::string_view path);
    /// Adds a shape that isn't a path, such as a circle. Its outline is never longer than four times the sum
    /// of its numbers.
    void AddNumbers(std::string_view text) {
        for (SvgNumbers in(text); in.HasMore(); ++Corners, Pieces += 8) {
            const double number = std::abs(in.Next());
            Length += 4 * number;
            Farthest = std::max(Farthest, number);
        }
    }

private:
    double _x = 0, _y = 0, _arcs = 0;
    double _left = FarAway, _right = -FarAway, _low = FarAway, _high = -FarAway;
};

void DrawnLine::AddPath(std::string_view path) {
    SvgNumbers in(path);
    char command = 'M';
    double startX = 0, startY = 0;
    while (true) {
        if (const char next = in.Command()) {
            command = next;
            if ((command | 0x20) == 'z') To(startX, startY);
            continue;
        }
        if (!in.HasMore()) return;
        const char kind = static_cast<char>(command | 0x20);
        const double fromX = command == kind ? _x : 0, fromY = command == kind ? _y : 0;
        constexpr double curve = 8;  // the pieces of a curve of usual size, roughly
        ++Corners;
        Pieces += kind == 'm' || kind == 'l' || kind == 'h' || kind == 'v' ? 1 : curve;
        if (kind == 'h') {
            To(fromX + in.Next(), _y);
        } else if (kind == 'v') {
            To(_x, fromY + in.Next());
        } else {
            if (kind == 'a') {
                const double width = in.Next(), height = in.Next();
                Length += 7 * (std::abs(width) + std::abs(height));
                _arcs += 4 * std::abs(width * height);
                Farthest = std::max({Farthest, std::abs(width), std::abs(height)});
                (void)in.Next();  // skips the angle of the arc
                Farthest = std::max({Farthest, in.Flag(), in.Flag()});
            }
            const int points = kind == 'c' ? 3 : kind == 's' || kind == 'q' ? 2 : 1;
            for (int i = 0; i < points; ++i) {
                const double x = fromX + in.Next();
                To(x, fromY + in.Next());
            }
        }
        if (kind == 'm') {
            startX = _x;
            startY = _y;
        }
    }
}

/// The values that a shape inherits from the elements around it.
struct SvgPen {
    double Scale = 1, Width = 1;
    double Away = 0;  // the largest distance that transforms may move the shape
    double Dash = 0;  // the length of a dash with its gap; 0 for whole lines
    bool IsUsed = false;
    int Depth = 0;  // the number of elements that the shape is nested in

    void Read(const pugi::xml_node& shape) {
        const auto take = [this](std::string_view stroke, std::string_view width, std::string_view dashes) {
            if (!stroke.empty()) IsUsed = Trim(stroke) != "none";
            if (SvgNumbers in(width); in.HasMore()) Width = std::abs(in.Next());
            if (!dashes.empty()) Dash = 0;
            for (SvgNumbers in(dashes); in.HasMore();) Dash += std::abs(in.Next());
        };
        const auto text = [&shape](const char* name) { return shape.attribute(name).as_string(); };
        take(text("stroke"), text("stroke-width"), text("stroke-dasharray"));
        const bool isSheet = std::string_view(shape.name()) == "style";
        const std::string_view style = isSheet ? shape.text().as_string() : text("style");
        const auto styled = [style](std::string_view name) {
            const std::size_t at = style.rfind(name);
            const std::string_view rest = at == style.npos ? "" : style.substr(at + name.size());
            return rest.substr(0, rest.find_first_of(";}"));
        };
        take(styled("stroke:"), styled("stroke-width:"), styled("stroke-dasharray:"));
        if (SvgNumbers in(text("viewBox")); in.HasMore()) Away += std::abs(in.Next()) + std::abs(in.Next());
        Transform(text("transform"));
        Transform(styled("transform:"));
        Transform(text("gradientTransform"));
    }

private:
    void Transform(std::string_view steps) {
        while (!steps.empty()) {
            const std::string_view name = Trim(TakeUntil('(', steps));
            SvgNumbers in(TakeUntil(')', steps));
            std::array<double, 6> numbers{};
            for (double& number : numbers) number = in.HasMore() ? std::abs(in.Next()) : 0;
            // Numbers that aren't valid make the whole drawing invalid, even where they are angles.
            if (std::ranges::max(numbers) >= FarAway) Away = FarAway;
            const auto [a, b, c, d, e, f] = numbers;
            if (name.ends_with("translate")) {
                Away += Scale * (a + b);
            } else if (name.ends_with("rotate")) {
                Away += Scale * 2 * (b + c);
            } else if (name.ends_with("scale") || name.ends_with("matrix")) {
                Away += Scale * (e + f);
                Scale *= std::max({a, b, c, d});
            } else if (name.find("skew") != name.npos) {
                Scale *= 1 + std::abs(std::tan(a * std::numbers::pi / 180));
            }
        }
    }
};

/// Whether an element has the same attribute twice, or too many attributes. The first isn't valid XML, and
/// the code that draws may use the other value than this check.
bool HasOneTwice(const pugi::xml_node& element) {
    constexpr int most = 100;
    int count = 0;
    return std::ranges::any_of(element.attributes(),
        [&](const auto& each) { return ++count > most || element.attribute(each.name()) != each; });
}

class LineCheck {
public:
    explicit LineCheck(float side) : _side(side) {}

    void Add(const pugi::xml_node& element, SvgPen pen) {
        _isDeep = _isDeep || ++pen.Depth > MostLevels;
        if (_isDeep) return;
        _isUnclear = _isUnclear || HasOneTwice(element);
        pen.Read(element);
        const std::string_view name = element.name();
        // A length in percent or inches may be as large as the picture, so it counts as that.
        const auto length = [&](const char* each) {
            const std::string_view text = element.attribute(each).as_string();
            double number = 0;
            return text.empty() ? 0 : ParseNumber(text, number) ? std::abs(number) : _side;
        };
        double area = length("width") * length("height") +
                      4 * (length("r") * length("r") + length("rx") * length("ry"));
        DrawnLine line;
        if (name == "path" || name.starts_with("poly")) {
            line.AddPath(element.attribute(name == "path" ? "d" : "points").as_string());
            area = line.Area();
        } else if (std::ranges::find(Shapes, name) != Shapes.end()) {
            for (const auto& attribute : element.attributes()) {
                if (std::ranges::find(Places, attribute.name()) != Places.end())
                    line.AddNumbers(attribute.value());
            }
        }
        const double farthest = std::max(line.Farthest, _side / 1000) * pen.Scale + pen.Away;
        _isFar = _isFar || farthest > MostSides * _side;
        if (name.ends_with("Gradient")) _stops.push_back(0);
        if (name == "stop" && !_stops.empty()) ++_stops.back();
        const auto fill = [&](double units) {
            _seconds += std::min(1.0, units * pen.Scale * pen.Scale / (_side * _side)) / FillsASecond;
        };
        double corners = line.Pieces;
        if (line.Pieces > 0) fill(area);
        if (pen.IsUsed && line.Pieces > 0) {
            fill(line.Length * pen.Width);
            // The round ends of a line need more corners if the line is wide. If a line is scaled, its dashes
            // are scaled, too, so their number stays.
            const double radius = pen.Width * pen.Scale * PixelsAcross / _side / 2;
            const double ends = line.Corners + (pen.Dash > 0 ? line.Length / pen.Dash : 0);
            corners += line.Pieces + ends * (2 + 4 * std::sqrt(radius));
        }
        _seconds += corners / CornersASecond;
        if (name == "style") _sheet = pen;
        for (const auto& child : element.children()) Add(child, name == "svg" ? _sheet.value_or(pen) : pen);
    }
    Result<float> Seconds() const {
        if (_isDeep) return Fail("nested too deeply");
        if (_isUnclear) return Fail("an element has an attribute twice, or more than a hundred");
        if (_isFar) return Fail("a line leads far out of the picture");
        if (std::ranges::count(_stops, 1) > 0) return Fail("a gradient needs two stops");
        if (!(_seconds < 1)) return Fail("its lines would take too long to draw");
        return static_cast<float>(_seconds);
    }

private:
    static constexpr std::array<std::string_view, 6> Shapes{
        "rect", "circle", "ellipse", "line", "linearGradient", "radialGradient"};
    static constexpr std::array<std::string_view, 13> Places{
        "x", "y", "width", "height", "cx", "cy", "r", "rx", "ry", "x1", "x2", "y1", "y2"};

    double _side, _seconds = 0;
    bool _isFar = false, _isDeep = false, _isUnclear = false;
    // The number of stops of each gradient. With only one, drawing would read past the end of a list.
    std::vector<int> _stops;
    std::optional<SvgPen> _sheet;  // styles from a style sheet are used for all elements
};

}  // namespace

Result<float> SecondsOfSvg(const pugi::xml_node& document, float side) {
    LineCheck check(side);
    check.Add(document, {});
    return check.Seconds();
}

}  // namespace engine
