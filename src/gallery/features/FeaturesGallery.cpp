#include "gallery/features/FeaturesGallery.h"

#include "banners/cards/GameCard.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/base/Random.h"
#include "gallery/ui/PopupsGallery.h"
#include "ui/sound/PlaybackController.h"
#include "ui/themes/ThemeManager.h"

#include <utility>

namespace gallery {

void FeaturesGallery::Fields(engine::Visitor& visit) {
    VISIT(_carousel, _list, _windows, _page, _buttons, _button, _settings);
}

void FeaturesGallery::OnStart() {
    ui::Playback().AddSettings(engine::Assets().Get<ui::SoundEngineSettingsScriptable>("sounds/game"));
    auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    _windows->Initialize(&texts);
    _page->Scale.X = texts.IsArabic() ? -1 : 1;

    AddButton("1", [this] { ShowBanners(1); });
    AddButton("2", [this] { ShowBanners(2); });
    AddButton("7", [this] { ShowBanners(7); });
    AddButton("?", [this] { MixBanners(); });
    AddButton("Cards", [this] { ShowCards(); });
    AddButton("Board", [this] {
        // Shows two messages over the board. The second one waits until the first one is gone.
        for (int points : {40, 80}) {
            banners::GameCard::ShowOver(*_page,
                {.Icon = engine::Assets().Get<engine::Sprite>("banners/coin.svg"),
                    .Message = {"game_screen_level_nr"_text, {"+" + std::to_string(points)}},
                    .Line = {"common_done"_text},
                    .Before = {{"game_screen_level_nr"_text, {"120 / 120"}}},
                    .After = {{"game_screen_level_nr"_text, {"0 / 200"}}, {}, 0}});
        }
    });
    AddButton("Popups", [this] { _windows->Open<PopupsGallery>(); });
    AddButton("Theme", [] {
        const int count = static_cast<int>(ui::Themes().GetThemeNames().size());
        ui::Themes().SetTheme((ui::Themes().Theme() + 1) % count);
    });

    _features.emplace(_settings);
    auto& all = *core::ProjectContext::GetInstance<banners::BannersProviderController>();
    for (const auto& banner : _features->Banners()) all.Register(*banner);
    ShowBanners(7);
    _carousel->Start(true);
    _carousel->SetTakesInput(true);
    ShowCards();
}

void FeaturesGallery::AddButton(const std::string& text, std::function<void()> action) {
    engine::Node& node = engine::Instantiate(*_button, _buttons.Get());
    node.Name = text;
    auto& button = *node.Get<ui::QuellAnimatedButton>();
    button.Text().SetText(text);
    button.OnClick.Add(*this, std::move(action));
}

void FeaturesGallery::ShowBanners(std::size_t count) {
    const auto& banners = _features->Banners();
    for (std::size_t i = 0; i < banners.size(); ++i) {
        if (i < count) {
            banners[i]->Show();
        } else {
            banners[i]->Hide();
        }
    }
}

void FeaturesGallery::MixBanners() {
    for (const auto& banner : _features->Banners()) {
        if (engine::Random().Int(0, 2)) {
            banner->Show();
        } else {
            banner->Hide();
        }
    }
}

void FeaturesGallery::ShowCards() {
    _list->Fill(_features->GetWidgetsData(gameplay::GameMode::Default));
    _list->SetIsOnTop(true);
    _list->Reveal();
}

}  // namespace gallery
