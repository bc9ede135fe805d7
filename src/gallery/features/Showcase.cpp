#include "gallery/features/Showcase.h"

#include "banners/cards/PromoCard.h"
#include "banners/carousel/BannersProviderController.h"
#include "banners/frame/BannerFrame.h"
#include "banners/wallets/WalletCard.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"

#include <utility>

namespace gallery {

namespace {

engine::Date EndOf(const ShowcaseSettings::Sample& sample) {
    return engine::Clock().UtcNow() + engine::Duration::Hours(sample.Hours);
}

}  // namespace

void ShowcaseSettings::Sample::Fields(engine::Visitor& visit) {
    VISIT(Priority, Title, Text, Button, Hours, Template, Picture, Day, Evening);
}

void ShowcaseSettings::Gift::Fields(engine::Visitor& visit) {
    VISIT(Icon, IconColorKey, Had, Amount, HasVideo, Unit);
}

void ShowcaseSettings::Fields(engine::Visitor& visit) {
    VISIT(Banners, Cards, Gifts);
}

Showcase::Showcase(std::shared_ptr<const ShowcaseSettings> settings) : _settings(std::move(settings)) {
    for (const Sample& sample : _settings->Banners) {
        const auto fill = [&sample](banners::BannerFrame& frame) {
            frame.SetTitle(sample.Title);
            frame.SetButton(sample.Button);
            if (sample.Hours > 0) frame.SetEnd(EndOf(sample));
        };
        _banners.push_back(
            std::make_unique<banners::Banner>(banners::BannerData{.OrderPriority = sample.Priority,
                .Template = sample.Template,
                .Feature = ContentOf(sample),
                .Fill = fill}));
    }
}

void Showcase::OnInitialize() {
    for (const auto& banner : _banners) {
        _game.AddTo<banners::BannersProviderController>(*banner);
        banner->Show();
    }
    _game.AddTo<banners::WinScreenWidgetsProvidersRegistry>(*this);
    SetInitialized();
}

std::shared_ptr<const core::FeatureContent> Showcase::ContentOf(const Sample& sample) {
    auto content = std::make_shared<core::FeatureContent>();
    content->Texts = engine::Assets().Get<core::TextTable>("gallery/banners/texts");
    for (const auto& [key, color] : sample.Day) content->Colors[key]["day"] = color;
    for (const auto& [key, color] : sample.Evening) content->Colors[key]["evening"] = color;
    return content;
}

std::vector<banners::WidgetData> Showcase::GetWidgetsData(gameplay::GameMode) {
    std::vector<banners::WalletGift> gifts;
    for (const ShowcaseSettings::Gift& gift : _settings->Gifts) {
        gifts.push_back({.Icon = gift.Icon,
            .IconColorKey = gift.IconColorKey,
            .StartAmount = gift.Had,
            .Amount = gift.Amount});
        if (gift.HasVideo) gifts.back().Double = [] {};
        if (gift.Unit.empty()) continue;
        gifts.back().AmountFormatter = [unit = gift.Unit](std::int64_t amount, bool withPlus) {
            return engine::Format("{0}{1} {2}", withPlus ? "+" : "", amount, unit);
        };
    }
    std::vector<banners::WidgetData> cards;
    if (!gifts.empty()) cards.push_back(banners::WalletCard::Of(gifts, {.Id = {0, 1, 0}}));
    for (const Sample& sample : _settings->Cards) {
        banners::WidgetData card{.Id = {0, 0, static_cast<std::uint32_t>(cards.size() + 1)},
            .Priority = sample.Priority,
            .Feature = ContentOf(sample)};
        if (sample.Hours > 0) card.End = EndOf(sample);
        if (!sample.Button.empty()) card.Button = banners::CardButton{sample.Button};
        cards.push_back(banners::PromoCard::Of(
            {.Picture = sample.Picture, .Title = sample.Title, .Text = sample.Text}, std::move(card)));
    }
    return cards;
}

}  // namespace gallery
