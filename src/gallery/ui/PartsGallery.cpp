#include "gallery/ui/PartsGallery.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"

namespace gallery {

void PartsGallery::Fields(engine::Visitor& visit) {
    VISIT(_lock, _switches, _sized, _lives, _days);
}

void PartsGallery::OnCreate() {
    _lock->OnClick.Add(*this, [this] {
        for (const auto& each : _switches) each->SetInteractable(!each->Interactable());
    });
    _sized->OnClick.Add(*this, [this] {
        constexpr ui::ButtonLayoutType sizes[] = {
            ui::ButtonLayoutType::Large, ui::ButtonLayoutType::ExtraLarge, ui::ButtonLayoutType::Medium};
        _size = (_size + 1) % 3;
        _sized->SetLayoutType(sizes[_size]);
    });
    _lives->SetData({.Layout = ui::BoosterLayout::AdBackground,
        .AdIncreaseAmount = 30,
        .Formatter = [](std::int64_t minutes, bool withPlus) {
            return engine::Format("{0}{1} min", withPlus ? "+" : "", minutes);
        }});
    _lives->OnClick.Add(*this, [this] { _lives->UpdateAmount(_lives->Amount() == 0 ? 30 : 0); });
    _end.Start(engine::Clock().UtcNow() + engine::Duration::Hours(53.5), {});
    _days->Follow(_end, [](engine::Duration left) { return engine::Format("{0} days", left.Days() + 1); });
}

}  // namespace gallery
