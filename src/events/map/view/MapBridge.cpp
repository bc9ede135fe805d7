#include "events/map/view/MapBridge.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

namespace events::map {

namespace {

constexpr float CloudsPart = 212;  // to each side
const engine::Vec2 ArcClosed{0, 0}, ArcOpen{24, 14};

/// Share of the view, from above, at which the clouds are closed again.
float ClosedFrom() {
    return core::ScreenUtils::IsTablet() ? 0.04f : 0.06f;
}

}  // namespace

void MapBridge::Fields(MapBridge& self, engine::Visitor& visit) {
    visit("pond", self._pond);
    visit("arc", self._arc);
    visit("body", self._body);
    visit("stage", self._stage);
    visit("lock", self._lock);
    visit("leftClouds", self._leftClouds);
    visit("rightClouds", self._rightClouds);
    visit("left", self._left);
    visit("right", self._right);
}

void MapBridge::Show(const std::string& stage, bool isUnlocked, const MapLook& look) {
    engine::Kill(_opening);
    _isUnlocked = isUnlocked;
    _parted = 1;
    _stage->SetText(stage);
    _lock->Alpha = isUnlocked ? 0.0f : 1.0f;
    engine::RectOf(_arc->GetNode()).Pos = isUnlocked ? ArcOpen : ArcClosed;
    _pond->SetSprite(look.Bridge);
    _arc->SetSprite(look.LockArc);
    _body->SetSprite(look.LockBody);
    CoverWith(_left, look.CloudLeft);
    CoverWith(_right, look.CloudRight);
    PlaceClouds(1);
}

void MapBridge::CoverWith(
    const std::vector<engine::Ref<engine::Image>>& clouds, const MapLook::Picture& cloud) {
    constexpr float reaches = 197, next = 124;  // from the middle outwards, and how much further each does
    float covered = reaches;
    const float side = engine::RectOf(GetNode()).Width() / 2;
    for (std::size_t i = 0; i < clouds.size(); ++i, covered += next) {
        clouds[i]->SetSprite(cloud);
        clouds[i]->GetNode().SetActive(i == 0 || covered < side + next);
    }
}

void MapBridge::Follow(float at, float view) {
    if (!_isUnlocked) return;
    const float closed = engine::Clamp01(at / (view * (1 - ClosedFrom())));
    PlaceClouds(engine::Lerp(1.0f, closed, _parted));
}

void MapBridge::PlaceClouds(float closed) {
    const float aside = CloudsPart * (1 - closed);
    engine::RectOf(*_leftClouds).Pos.X = -aside;
    engine::RectOf(*_rightClouds).Pos.X = aside;
}

void MapBridge::Unlock() {
    constexpr float rises = 0.3f, fades = 0.3f, parts = 1.2f;
    _isUnlocked = true;
    _parted = 0;
    engine::Rect& arc = engine::RectOf(_arc->GetNode());
    _opening = engine::Sequence(*this)
                   .Unscaled()
                   .Append(engine::MoveY(arc, ArcOpen.Y, rises).Ease(engine::Ease::InOutBack))
                   .Append(engine::MoveX(arc, ArcOpen.X, UntilOpen - rises).Ease(engine::Ease::InOutBack))
                   .Append(engine::Fade(*_lock, 0, fades).Ease(engine::Ease::InOutQuart))
                   .Insert(UntilOpen,
                       engine::To(*this, &MapBridge::_parted, 1.0f, parts).Ease(engine::Ease::InOutCubic));
}

}  // namespace events::map
