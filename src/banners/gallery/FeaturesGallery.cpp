#include "banners/gallery/FeaturesGallery.h"

#include "banners/cards/PromoCard.h"
#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"
#include "banners/frame/BannerFrame.h"
#include "core/localization/LocalizationController.h"
#include "core/localization/SdfFontsController.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "ui/gallery/PopupsGallery.h"
#include "ui/sound/PlaybackController.h"
#include "ui/themes/ThemeManager.h"

#include <utility>

namespace banners {

void FeaturesGalleryServices::InitContainer(core::ContextBase& services) {
    services.Bind(std::make_unique<core::LocalizationController>());
    services.Bind(std::make_unique<core::SdfFontsController>());
    services.Bind(std::make_unique<BannersProviderController>());
}

void FeaturesGallery::Sample::Fields(Sample& self, engine::Visitor& visit) {
    visit("priority", self.Priority);
    visit("titleKey", self.TitleKey);
    visit("textKey", self.TextKey);
    visit("buttonKey", self.ButtonKey);
    visit("hours", self.Hours);
    visit("template", self.Template);
    visit("picture", self.Picture);
    visit("day", self.Day);
    visit("evening", self.Evening);
}

std::shared_ptr<const core::FeatureContent> FeaturesGallery::Sample::Content() const {
    auto content = std::make_shared<core::FeatureContent>();
    content->Texts = engine::Assets().Get<core::TextTable>("gallery/banners/texts");
    for (const auto& [key, color] : Day) content->Colors[key]["day"] = color;
    for (const auto& [key, color] : Evening) content->Colors[key]["evening"] = color;
    return content;
}

void FeaturesGallery::Fields(FeaturesGallery& self, engine::Visitor& visit) {
    visit("carousel", self._carousel);
    visit("list", self._list);
    visit("windows", self._windows);
    visit("buttons", self._buttons);
    visit("button", self._button);
    visit("banners", self._banners);
    visit("cards", self._cards);
}

void FeaturesGallery::OnStart() {
    ui::Playback().AddSettings(engine::Assets().Get<ui::SoundEngineSettingsScriptable>("sounds/game"));
    _windows->Initialize(core::ProjectContext::GetInstance<core::LocalizationController>());
    for (const Sample& sample : _banners) AddBanner(sample);
    AddButton("1", [this] { ShowBanners(1); });
    AddButton("2", [this] { ShowBanners(2); });
    AddButton("7", [this] { ShowBanners(_shown.size()); });
    AddButton("?", [this] { MixBanners(); });
    AddButton("Popups", [this] { _windows->Open<ui::PopupsGallery>(); });
    AddButton("Theme", [] {
        const int count = static_cast<int>(ui::Themes().GetThemeNames().size());
        ui::Themes().SetTheme((ui::Themes().Theme() + 1) % count);
    });
    ShowBanners(_shown.size());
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

// ---- Banners --------------------------------------------------------------------------------------------

void FeaturesGallery::AddBanner(const Sample& sample) {
    const auto fill = [&sample](BannerFrame& frame) {
        if (!sample.TitleKey.empty()) frame.SetTitle(sample.TitleKey);
        frame.SetButton(sample.ButtonKey);
        if (sample.Hours > 0) frame.SetEnd(engine::Clock().UtcNow() + engine::Duration::Hours(sample.Hours));
    };
    _shown.push_back(std::make_unique<Banner>(BannerData{.OrderPriority = sample.Priority,
        .Template = sample.Template,
        .Feature = sample.Content(),
        .Fill = fill,
        .Click = [this] { ShowCards(); }}));
    core::ProjectContext::GetInstance<BannersProviderController>()->Register(*_shown.back());
}

void FeaturesGallery::ShowBanners(std::size_t count) {
    for (std::size_t i = 0; i < _shown.size(); ++i) i < count ? _shown[i]->Show() : _shown[i]->Hide();
}

void FeaturesGallery::MixBanners() {
    for (const auto& banner : _shown) engine::Random().Int(0, 2) ? banner->Show() : banner->Hide();
}

// ---- Cards ----------------------------------------------------------------------------------------------

WidgetData FeaturesGallery::CardOf(const Sample& sample) const {
    WidgetData card{.Priority = sample.Priority, .Feature = sample.Content()};
    if (sample.Hours > 0) card.End = engine::Clock().UtcNow() + engine::Duration::Hours(sample.Hours);
    if (!sample.ButtonKey.empty()) card.Button = CardButton{sample.ButtonKey};
    return PromoCard::Of({.Picture = sample.Picture, .TitleKey = sample.TitleKey, .TextKey = sample.TextKey},
        std::move(card));
}

void FeaturesGallery::ShowCards() {
    std::vector<WidgetData> cards;
    for (const Sample& sample : _cards) cards.push_back(CardOf(sample));
    _list->Fill(std::move(cards));
    _list->SetIsOnTop(true);
    _list->Reveal();
}

}  // namespace banners
