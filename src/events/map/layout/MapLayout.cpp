#include "events/map/layout/MapLayout.h"

#include <algorithm>
#include <map>
#include <numeric>
#include <stdexcept>

namespace events::map {

namespace {

/// The places that stay empty if a piece of road has more places than levels: as `RemoveIndexesOrder` lists
/// them, or else the first ones.
std::vector<bool> EmptyPlaces(const MapPiece& piece, std::size_t levels) {
    std::vector<bool> isEmpty(piece.Levels.size());
    std::size_t surplus = isEmpty.size() - levels;
    std::vector<std::size_t> order;
    if (piece.RemoveIndexesOrder.size() >= surplus) {
        order.assign(piece.RemoveIndexesOrder.begin(), piece.RemoveIndexesOrder.end());
    }
    for (std::size_t i = 0; i < isEmpty.size(); ++i) order.push_back(i);
    for (const std::size_t place : order) {
        if (surplus == 0 || place >= isEmpty.size() || isEmpty[place]) continue;
        isEmpty[place] = true;
        --surplus;
    }
    return isEmpty;
}

class Builder {
public:
    explicit Builder(const MapLook& look) : _look(look) {
        if (const std::string fault = look.Faults(); !fault.empty()) throw std::invalid_argument(fault);
        for (const MapPiece& piece : look.FinishNodes) _finishes.push_back(&piece);
        std::ranges::stable_sort(_finishes, {}, [](const MapPiece* piece) { return piece->Levels.size(); });
    }

    MapLayout Build(const std::vector<std::uint32_t>& levelsByStages) {
        if (std::accumulate(levelsByStages.begin(), levelsByStages.end(), std::uint64_t{0}) == 0) {
            throw std::invalid_argument("total levels LevelsByStage <= 0");
        }
        Add(MapRowKind::BeforeStart, _look.BeforeStart);
        for (_stage = 0; _stage < levelsByStages.size(); ++_stage) {
            if (_stage > 0) Add(MapRowKind::Bridge, _look.BridgeHeight).Stage = _stage - 1;
            AddStage(levelsByStages[_stage]);
        }
        Add(MapRowKind::AfterFinish, _look.AfterFinish);
        return std::move(_layout);
    }

private:
    MapRow& Add(MapRowKind kind, float height) {
        _layout.Rows.push_back({.Kind = kind, .Bottom = _layout.Height, .Height = height, .Stage = _stage});
        _layout.Height += height;
        return _layout.Rows.back();
    }

    /// Builds the road of a stage: one first piece, as many full middle pieces as needed, and the smallest
    /// last piece that has places for the other levels.
    void AddStage(std::size_t count) {
        const MapPiece& start = _look.StartNode;
        const MapPiece& finish = FinishFor(count);
        for (std::size_t placed = 0; placed < count;) {
            const bool isStart = placed == 0;
            const std::size_t left = count - placed;
            const MapPiece& piece = isStart                           ? start
                                    : left > finish.Levels.size() + 1 ? _look.MiddleNode
                                                                      : finish;
            const std::size_t capacity = piece.Levels.size();
            // If the stage's levels exactly fill the first piece of road, the last level moves to the last
            // piece.
            const bool leavesOne = isStart && left == capacity && left > 1;
            AddPiece(piece, leavesOne ? left - 1 : std::min(left, capacity));
            placed += _layout.Rows.back().Levels.size();
        }
    }

    const MapPiece& FinishFor(std::size_t count) const {
        const std::size_t start = _look.StartNode.Levels.size(), middle = _look.MiddleNode.Levels.size();
        if (count <= start) return *_finishes.front();
        const std::size_t rest = (count - start - 1) % middle + 1;
        const auto fits = std::ranges::find_if(
            _finishes, [rest](const MapPiece* end) { return end->Levels.size() >= rest; });
        return fits == _finishes.end() ? *_finishes.back() : **fits;
    }

    void AddPiece(const MapPiece& piece, std::size_t levels) {
        MapRow& row = Add(MapRowKind::Piece, piece.Height);
        row.Piece = &piece;
        row.Number = _pieces++;
        row.FirstLevel = _level;
        _level += static_cast<std::uint32_t>(levels);
        const std::vector<bool> isEmpty = EmptyPlaces(piece, levels);
        for (std::size_t i = 0; i < isEmpty.size(); ++i) {
            (isEmpty[i] ? row.Stones : row.Levels).push_back(piece.Levels[i]);
        }
        if (_look.Background != MapType::WithBackObjects) return;
        for (const MapThing& thing : piece.Things) {
            const auto from = std::ranges::find(_look.Things, thing.From, &MapThings::Name);
            if (from == _look.Things.end() || from->Pictures.empty()) continue;
            const std::size_t next = _taken[thing.From]++ % from->Pictures.size();
            row.Things.push_back({&thing, from->Pictures[next]});
        }
    }

    const MapLook& _look;
    std::vector<const MapPiece*> _finishes;  // the last pieces of road of a stage, the smallest first
    MapLayout _layout;
    std::uint32_t _stage = 0, _level = 0;
    int _pieces = 0;
    std::map<std::string, std::size_t> _taken;  // number of used pictures, by the name of their list
};

}  // namespace

MapLayout MapLayout::Build(const MapLook& look, const std::vector<std::uint32_t>& levelsByStages) {
    return Builder(look).Build(levelsByStages);
}

int MapLayout::RowOfLevel(std::uint32_t level) const {
    const auto row = std::ranges::find_if(Rows, [level](const MapRow& each) {
        return level >= each.FirstLevel && level - each.FirstLevel < each.Levels.size();
    });
    return static_cast<int>(row - Rows.begin());
}

int MapLayout::BridgeAbove(std::uint32_t stage) const {
    const auto row = std::ranges::find_if(
        Rows, [stage](const MapRow& each) { return each.Kind == MapRowKind::Bridge && each.Stage == stage; });
    return row == Rows.end() ? -1 : static_cast<int>(row - Rows.begin());
}

float MapLayout::HeightOfLevel(std::uint32_t level) const {
    const MapRow& row = Rows.at(RowOfLevel(level));
    return row.Bottom + row.Levels[level - row.FirstLevel].At.Y;
}

float MapLayout::BeginOf(std::uint32_t stage, const MapLook& look) const {
    if (stage == 0) return 0;
    const int bridge = BridgeAbove(stage - 1);
    if (bridge < 0) return Height;
    const MapRow& row = Rows[bridge];
    return row.Bottom + row.Height - look.BridgeVerticalOffset;
}

float MapLayout::ScrollTo(std::uint32_t level, const MapLook& look, float view) const {
    const std::uint32_t stage = Rows.at(RowOfLevel(level)).Stage;
    const float middle = std::max(HeightOfLevel(level) - view / 2, BeginOf(stage, look));
    return Clamp(std::min(middle, BeginOf(stage + 1, look) - view), view);
}

float MapLayout::Clamp(float scroll, float view) const {
    return std::clamp(scroll, 0.0f, std::max(Height - view, 0.0f));
}

float PlaceX(const MapPlace& place, float pathWidth) {
    return place.At.X + pathWidth / 2 * static_cast<float>(static_cast<int>(place.Anchor) - 1);
}

}  // namespace events::map
