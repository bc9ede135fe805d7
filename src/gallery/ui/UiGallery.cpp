#include "gallery/ui/UiGallery.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/base/Clock.h"

namespace gallery {

void UiGallery::Fields(engine::Visitor& visit) {
    VISIT(_pages, _tabBar, _hint, _guides, _segments, _countdowns);
}

void UiGallery::OnCreate() {
    core::ProjectContext::AddCallback<core::LocalizationController>(
        *this, [this](core::LocalizationController& texts) {
            std::vector<ui::SegmentedControls::Item> items;
            for (const auto key : {"settings_sound"_text, "settings_music"_text, "settings_vibration"_text}) {
                items.push_back({texts.GetValueByKey(key), items.empty() ? "" : "2"});
            }
            _segments->Init(items, [this](int index) { _segments->SelectControl(index, true); });
            _segments->Subscribe();
        });
    _hint->OnClick.Add(*this, [this] { _hint->UpdateAmount((_hint->Amount() + 3) % 4, false); });
    _guides->OnClick.Add(*this, [this] { _guides->UpdateState(!_guides->IsOn()); });

    const auto countdowns = _countdowns->AllBelow<ui::Countdown>();
    const struct {
        core::Deadline& End;
        double Hours;
    } ends[] = {{_inDays, 53.5}, {_inHours, 18.7}, {_inMinutes, 0.125}};
    for (std::size_t i = 0; i < countdowns.size(); ++i) {
        ends[i].End.Start(engine::Clock().UtcNow() + engine::Duration::Hours(ends[i].Hours), {});
        countdowns[i]->Follow(ends[i].End);
    }

    const std::vector tabs{ui::TabBarButtonType::Main,
        ui::TabBarButtonType::DailyChallenge,
        ui::TabBarButtonType::Me,
        ui::TabBarButtonType::CustomButton1};
    _tabBar->SetButtons(tabs, tabs.front());
    _tabBar->Show();
    _tabBar->Subscribe([this, tabs](ui::TabBarButtonType type) {
        for (std::size_t i = 0; i < _pages.size(); ++i) _pages[i]->SetActive(tabs[i] == type);
    });
}

}  // namespace gallery
