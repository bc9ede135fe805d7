#include "events/map/view/MapBridge.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

namespace events::map {

namespace {

const engine::Vec2 ArcClosed{0, 0}, ArcOpen{30, 10};

/// How far the clouds move to each side.
float CloudsPart() {
    using core::ScreenUtils;
    if (!ScreenUtils::IsTablet()) return 212.5f;
    return ScreenUtils::IsLandscape() ? 303 : 240;
}
/// The clouds are closed when the bridge is this near to the top. A share of the view's height.
float ClosedFrom() {
    return core::ScreenUtils::IsTablet() ? 0.04f : 0.06f;
}

}  // namespace

void MapBridge::Fields(engine::Visitor& visit) {
    VISIT(_pond, _arc, _body, _stage, _lock);
    visit("leftClouds", _left.All);
    visit("rightClouds", _right.All);
    VISIT(_cloud);
}

void MapBridge::Show(std::uint32_t stageBefore, const MapState& state, const MapLook& look) {
    engine::Kill(_opening);
    _isUnlocked = state.IsUnlocked(stageBefore);
    _parted = 1;
    _stage->SetKey("awards_challenges_progress"_text,
        {std::to_string(stageBefore + 2), std::to_string(state.LevelsByStages.size())});
    _lock->Alpha = _isUnlocked ? 0.0f : 1.0f;
    engine::RectOf(_arc->GetNode()).Pos = _isUnlocked ? ArcOpen : ArcClosed;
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
    const float closed = engine::Clamp01(at / (view * (1 - ClosedFrom())));
    PlaceClouds(engine::Lerp(1.0f, closed, _parted));
}

void MapBridge::ComeOut(float below) {
    constexpr float edge = 18, fades = 24;
    const float alpha = engine::Clamp01((below - edge) / fades);
    for (const Clouds* clouds : {&_left, &_right}) clouds->All->Get<engine::CanvasGroup>()->Alpha = alpha;
}

void MapBridge::PlaceClouds(float closed) {
    const float aside = CloudsPart() * (1 - closed);
    engine::RectOf(*_left.All).Pos.X = -aside;
    engine::RectOf(*_right.All).Pos.X = aside;
}

void MapBridge::Unlock() {
    constexpr float rises = 0.3f, fades = 0.3f, parts = 0.1f;
    _isUnlocked = true;
    _parted = 0;
    engine::Rect& arc = engine::RectOf(_arc->GetNode());
    _opening = engine::Sequence(*this)
                   .Unscaled()
                   .Append(engine::MoveY(arc, ArcOpen.Y, rises).Ease(engine::Ease::InOutBack))
                   .Append(engine::MoveX(arc, ArcOpen.X, UntilOpen - rises).Ease(engine::Ease::InOutBack))
                   .Append(engine::Fade(*_lock, 0, fades).Ease(engine::Ease::InOutQuart))
                   .Insert(UntilOpen, engine::To(*this, &MapBridge::_parted, 1.0f, parts));
}

}  // namespace events::map
