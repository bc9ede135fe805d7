#include "engine/text/DistanceField.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float Far = 1e10f;

/// For each place of a line the least of (distance to another place)² + that one's value: the lower
/// envelope of parabolas that stand on the values (Felzenszwalb and Huttenlocher).
class LineTransform {
public:
    explicit LineTransform(std::size_t longest) : _values(longest), _peaks(longest), _borders(longest + 1) {}

    void Run(float* line, std::size_t count, std::size_t step) {
        for (std::size_t i = 0; i < count; ++i) _values[i] = line[i * step];
        std::size_t last = 0;
        _peaks[0] = 0;
        _borders[0] = -Far;
        _borders[1] = Far;
        for (std::size_t i = 1; i < count; ++i) {
            float border = Meeting(_peaks[last], i);
            while (border <= _borders[last] && last > 0) border = Meeting(_peaks[--last], i);
            if (border > _borders[last]) ++last;
            _peaks[last] = i;
            _borders[last] = last == 0 ? -Far : border;
            _borders[last + 1] = Far;
        }
        for (std::size_t i = 0, at = 0; i < count; ++i) {
            while (_borders[at + 1] < static_cast<float>(i)) ++at;
            const float way = static_cast<float>(i) - static_cast<float>(_peaks[at]);
            line[i * step] = way * way + _values[_peaks[at]];
        }
    }

private:
    float Meeting(std::size_t a, std::size_t b) const {
        const auto x = static_cast<float>(a), y = static_cast<float>(b);
        return (_values[b] - _values[a] + y * y - x * x) / (2 * (y - x));
    }

    std::vector<float> _values;
    std::vector<std::size_t> _peaks;
    std::vector<float> _borders;
};

/// Squared distances to the places that hold 0, over the whole picture.
void Spread(std::vector<float>& squares, std::size_t width, std::size_t height) {
    LineTransform transform(std::max(width, height));
    for (std::size_t x = 0; x < width; ++x) transform.Run(&squares[x], height, width);
    for (std::size_t y = 0; y < height; ++y) transform.Run(&squares[y * width], width, 1);
}

}  // namespace

GreyPicture DistanceFieldOf(const GreyPicture& shape, int spread) {
    const auto width = static_cast<std::size_t>(shape.Width), height = static_cast<std::size_t>(shape.Height);
    std::vector<float> toShape(width * height), toGround(width * height);
    for (std::size_t i = 0; i < toShape.size(); ++i) {
        const float cover = static_cast<float>(shape.Pixels[i]) / 255;
        const float out = std::max(0.0f, 0.5f - cover), in = std::max(0.0f, cover - 0.5f);
        toShape[i] = cover == 0 ? Far : out * out;
        toGround[i] = cover == 1 ? Far : in * in;
    }
    Spread(toShape, width, height);
    Spread(toGround, width, height);

    GreyPicture field(shape.Width / 2, shape.Height / 2);
    const float unit = 127.5f / (2 * static_cast<float>(spread));  // of a step in the double-size shape
    for (std::size_t y = 0; y + 1 < height; y += 2) {
        for (std::size_t x = 0; x + 1 < width; x += 2) {
            float inside = 0;
            for (const std::size_t i : {y * width + x, y * width + x + 1, (y + 1) * width + x, (y + 1) * width + x + 1}) {
                inside += (std::sqrt(toGround[i]) - std::sqrt(toShape[i])) / 4;
            }
            field.Pixels[y / 2 * (width / 2) + x / 2] =
                static_cast<std::uint8_t>(std::lround(std::clamp(127.5f + inside * unit, 0.0f, 255.0f)));
        }
    }
    return field;
}

}  // namespace engine
