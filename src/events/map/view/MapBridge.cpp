#include "events/map/view/MapBridge.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <algorithm>
#include <utility>

namespace events::map {

void MapBridge::Parting::Fields(engine::Visitor& visit) {
    VISIT(UnlockedPos, PercentScreenTop, PercentScreenBottom);
}

void MapBridge::Fields(engine::Visitor& visit) {
    VISIT(_pond, _arc, _body, _stage, _lock);
    visit("leftClouds", _left.All);
    visit("rightClouds", _right.All);
    VISIT(_cloud, _lockedPos, _phone, _tablet, _tabletLandscape);
    VISIT(_arcStartPos, _arcFinishPos, _arcDurationY, _arcDurationX, _durationAlpha, _easeMove, _easeAlpha);
}

const MapBridge::Parting& MapBridge::PartingHere() const {
    if (!core::ScreenUtils::IsTablet()) return _phone;
    return core::ScreenUtils::IsLandscape() ? _tabletLandscape : _tablet;
}

void MapBridge::Show(std::uint32_t stageBefore, const MapState& state, const MapLook& look) {
    engine::Kill(_opening);
    _isUnlocked = state.IsUnlocked(stageBefore);
    _parted = 1;
    _stage->SetKey("awards_challenges_progress"_text,
        {std::to_string(stageBefore + 2), std::to_string(state.LevelsByStages.size())});
    _lock->Alpha = _isUnlocked ? 0.0f : 1.0f;
    engine::RectOf(_arc->GetNode()).Pos = _isUnlocked ? _arcFinishPos : _arcStartPos;
    ShowPicture(*_pond, look.Bridge);
    ShowPicture(*_arc, look.LockArc);
    ShowPicture(*_body, look.LockBody);
    Cover(_left, look.CloudLeft, -1);
    Cover(_right, look.CloudRight, 1);
    PlaceClouds(1);
}

/// Shows enough clouds to reach beyond the screen's edge. A cloud is cut at its outer side. Its mirror image
/// continues it, and the next cloud begins where that ends.
void MapBridge::Cover(Clouds& clouds, const MapLook::Picture& picture, float outwards) {
    constexpr float firstAt = 47.5f, next = 299, half = 150;
    const auto isMirrored = [](std::size_t cloud) { return cloud % 2 == 1; };
    const auto placeOf = [](std::size_t cloud) {
        return firstAt + next * static_cast<float>((cloud + 1) / 2);
    };
    const float side = engine::RectOf(GetNode()).Width() / 2;
    std::size_t needed = 1;
    // A mirrored cloud covers the screen only as far as its middle, because its lowest part ends there.
    while (placeOf(needed - 1) + (isMirrored(needed - 1) ? 0 : half) < side) ++needed;
    while (clouds.Each.size() < needed) {
        clouds.Each.push_back(*engine::Instantiate(*_cloud, clouds.All.Get()).Get<engine::Image>());
    }
    for (std::size_t i = 0; i < clouds.Each.size(); ++i) {
        engine::Node& cloud = clouds.Each[i]->GetNode();
        ShowPicture(*clouds.Each[i], picture);
        engine::RectOf(cloud).Pos.X = outwards * placeOf(i);
        cloud.Scale.X = isMirrored(i) ? -1.0f : 1.0f;
        cloud.SetActive(i < needed);
    }
}

void MapBridge::Follow(float at, float view) {
    if (!_isUnlocked) return;
    const Parting& parting = PartingHere();
    constexpr float smallest = 0.001f;
    const float way = std::max(parting.PercentScreenBottom - parting.PercentScreenTop, smallest);
    const float closed = engine::Clamp01((parting.PercentScreenBottom - 1 + at / view) / way);
    PlaceClouds(engine::Lerp(1.0f, closed, _parted));
}

void MapBridge::ComeOut(float below) {
    constexpr float edge = 18, fades = 24;
    const float alpha = engine::Clamp01((below - edge) / fades);
    for (const Clouds* clouds : {&_left, &_right}) clouds->All->GetOrAdd<engine::CanvasGroup>().Alpha = alpha;
}

void MapBridge::PlaceClouds(float closed) {
    const float place = engine::Lerp(PartingHere().UnlockedPos, _lockedPos, closed);
    engine::RectOf(*_left.All).Pos.X = place;
    engine::RectOf(*_right.All).Pos.X = -place;
}

void MapBridge::Unlock() {
    constexpr float parts = 0.1f;
    if (std::exchange(_isUnlocked, true)) return;  // drawn open already, because the screen was turned
    _parted = 0;
    engine::Rect& arc = engine::RectOf(_arc->GetNode());
    _opening = engine::Sequence(*this)
                   .Unscaled()
                   .Append(engine::MoveY(arc, _arcFinishPos.Y, _arcDurationY).Ease(_easeMove))
                   .Append(engine::MoveX(arc, _arcFinishPos.X, _arcDurationX).Ease(_easeMove))
                   .Append(engine::Fade(*_lock, 0, _durationAlpha).Ease(_easeAlpha))
                   .Insert(UntilOpen(), engine::To(*this, &MapBridge::_parted, 1.0f, parts));
}

}  // namespace events::map
