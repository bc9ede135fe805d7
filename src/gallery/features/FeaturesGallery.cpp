#include "gallery/features/FeaturesGallery.h"

#include "banners/cards/GameCard.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/base/Random.h"
#include "gallery/ui/PopupsGallery.h"
#include "ui/sound/PlaybackController.h"

namespace gallery {

void FeaturesGallery::Fields(engine::Visitor& visit) {
    VISIT(_carousel, _list, _windows, _page, _buttons, _settings);
}

void FeaturesGallery::OnStart() {
    ui::Playback().AddSettings(engine::Assets().Get<ui::SoundEngineSettingsScriptable>("sounds/game"));
    _windows->Initialize(core::ProjectContext::GetInstance<core::LocalizationController>());

    _buttons->Add("1", [this] { ShowBanners(1); });
    _buttons->Add("2", [this] { ShowBanners(2); });
    _buttons->Add("7", [this] { ShowBanners(7); });
    _buttons->Add("?", [this] { MixBanners(); });
    _buttons->Add("Cards", [this] { ShowCards(); });
    _buttons->Add("Board", [this] {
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
    _buttons->Add("Popups", [this] { _windows->Open<PopupsGallery>(); });
    _buttons->Add("Theme", &ShowNextTheme);

    _features.emplace(_settings);
    auto& all = *core::ProjectContext::GetInstance<banners::BannersProviderController>();
    for (const auto& banner : _features->Banners()) all.Register(*banner);
    ShowBanners(7);
    _carousel->Start(true);
    _carousel->SetTakesInput(true);
    ShowCards();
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
