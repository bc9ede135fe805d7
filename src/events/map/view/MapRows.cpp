#include "events/map/view/MapRows.h"

#include "core/runtime/ScreenUtils.h"

#include <algorithm>

namespace events::map {

namespace {

float OuterEdge(const MapThing& thing, float screen) {
    using core::ScreenUtils;
    if (ScreenUtils::IsTablet()) return ScreenUtils::IsLandscape() ? thing.TabletLandscape : thing.Tablet;
    constexpr float mayStickOut = 14;
    return std::min(thing.Phone, screen / 2 + mayStickOut);
}

/// Makes more levels, stones or things if there are too few for a piece of road. They stay for later pieces.
template <class T>
void Grow(std::vector<engine::Ref<T>>& all,
    std::size_t needed,
    const engine::Template& one,
    const engine::Ref<engine::Node>& parent) {
    while (all.size() < needed) all.push_back(*engine::Instantiate(one, parent.Get()).template Get<T>());
}

}  // namespace

// ---- A piece of road

void MapPieceRow::Fields(engine::Visitor& visit) {
    VISIT(_upperHill, _lowerHill, _road, _garden, _lanterns, _thing, _stone, _level);
}

void MapPieceRow::Show(const MapRow& row, const MapState& state, const MapLook& look) {
    ShowRoad(*row.Piece);
    ShowHills(row, look);
    ShowThings(row);
    const float path =
        std::min(look.PathMaxWidth, engine::RectOf(GetNode()).Width() - 2 * look.PathMinIndent);
    ShowStones(row, path);
    ShowLevels(row, path, state, look);
}

void MapPieceRow::ShowRoad(const MapPiece& piece) {
    ShowPicture(*_road, piece.Road);
    _road->SetNativeSize();
    if (piece.NodeTemplate == _ownRoadFrom) return;
    if (_ownRoad) engine::Destroy(*_ownRoad);
    _ownRoad = nullptr;
    _ownRoadFrom = piece.NodeTemplate;
    if (!_ownRoadFrom) return;
    _ownRoad = engine::Instantiate(*_ownRoadFrom, _garden.Get());
    _ownRoad->SetFirst();
}

void MapPieceRow::ShowHills(const MapRow& row, const MapLook& look) {
    constexpr float firstBelow = 60, nextBelow = 244, aside = 68;
    // The height that a hill needs. It fades out downwards, and must not cover the levels of the piece below.
    constexpr float needs = 160;
    const bool hasHills = look.Background == MapType::WithBackObjects && look.Terrace;
    const auto show = [&](engine::Image& hill, int number, float below) {
        hill.GetNode().SetActive(hasHills && below + needs < row.Height);
        hill.SetSprite(look.Terrace);
        engine::RectOf(hill.GetNode()).Pos = {number % 2 == 0 ? 0 : -aside, -below};
    };
    show(*_upperHill, row.Number, firstBelow);
    show(*_lowerHill, row.Number + 1, firstBelow + nextBelow);
}

void MapPieceRow::ShowThings(const MapRow& row) {
    const float screen = engine::RectOf(GetNode()).Width();
    Grow(_things, row.Things.size(), *_thing, _garden);
    for (std::size_t i = 0; i < _things.size(); ++i) {
        engine::Node& node = _things[i]->GetNode();
        const float edge = i < row.Things.size() ? OuterEdge(*row.Things[i].Place, screen) : 0;
        node.SetActive(edge > 0);
        if (edge <= 0) continue;
        const auto& [place, picture] = row.Things[i];
        const bool isLeft = place->Side == MapSide::Left;
        ShowPicture(*_things[i], picture);
        _things[i]->SetNativeSize();
        engine::Rect& rect = engine::RectOf(node);
        rect.Pivot = {isLeft ? 0.0f : 1.0f, 0};
        rect.Pos = {isLeft ? -edge : edge, place->At};
    }
}

void MapPieceRow::ShowStones(const MapRow& row, float path) {
    Grow(_stones, row.Stones.size(), *_stone, _lanterns);
    for (std::size_t i = 0; i < _stones.size(); ++i) {
        _stones[i]->GetNode().SetActive(i < row.Stones.size());
        if (i >= row.Stones.size()) continue;
        engine::RectOf(_stones[i]->GetNode()).Pos = {PlaceX(row.Stones[i], path), row.Stones[i].At.Y};
    }
}

void MapPieceRow::ShowLevels(const MapRow& row, float path, const MapState& state, const MapLook& look) {
    Grow(_levels, row.Levels.size(), *_level, _lanterns);
    for (std::size_t i = 0; i < _levels.size(); ++i) {
        _levels[i]->GetNode().SetActive(i < row.Levels.size());
        if (i >= row.Levels.size()) continue;
        engine::RectOf(_levels[i]->GetNode()).Pos = {PlaceX(row.Levels[i], path), row.Levels[i].At.Y};
        _levels[i]->Show(row.FirstLevel + static_cast<std::uint32_t>(i), state, look);
    }
}

MapLevel* MapPieceRow::Find(std::uint32_t level) const {
    for (const auto& each : _levels) {
        if (each->GetNode().Active() && each->Level() == level) return each.Get();
    }
    return nullptr;
}

// ---- The lower and the upper end of the map

void MapEdgeRow::Fields(engine::Visitor& visit) {
    VISIT(_picture, _all);
}

void MapEdgeRow::Show(const MapLook::Picture& picture, bool isDrawn) {
    _all->SetActive(isDrawn && picture);
    _picture->SetSprite(picture);
}

}  // namespace events::map
