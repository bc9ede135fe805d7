#include "gallery/ui/PopupsGallery.h"

#include "engine/base/Clock.h"
#include "engine/scene/Scenes.h"
#include "ui/effects/Flight.h"
#include "ui/kit/TabBarController.h"
#include "ui/popups/FinishPopup.h"
#include "ui/popups/PromoPopup.h"
#include "ui/popups/RewardPopup.h"

#include <utility>

namespace gallery {

void PopupsGallery::Prize::Fields(engine::Visitor& visit) {
    VISIT(Picture, Count, Title, Text);
}

void PopupsGallery::Sample::Fields(engine::Visitor& visit) {
    VISIT(Name, Kind, Title, Text, Next, Button, Second, Over, Content, Gradient, Prizes, Hours, HasCross);
}

void PopupsGallery::Fields(engine::Visitor& visit) {
    ui::AbstractWindowViewController::Fields(visit);
    VISIT(_samples, _list, _star);
}

void PopupsGallery::OnInit() {
    _package = std::make_shared<core::FeatureContent>();
    _package->Texts = engine::Assets().Get<core::TextTable>("gallery/popups/texts");
    const auto color = [](const char* day, const char* evening) {
        return std::map<std::string, engine::Color, std::less<>>{
            {"day", *engine::Color::FromHex(day)}, {"evening", *engine::Color::FromHex(evening)}};
    };
    _package->Colors = {{"win-top", color("#CFC7FF", "#332E6B")},
        {"win-middle", color("#E9E5FF", "#4A4391")},
        {"reward_rays", color("#FFFFFFD9", "#CFC7FF80")}};
    Get<core::FeatureScope>()->Use(_package);
    for (const Sample& sample : _samples) _list->Add(sample.Name, [this, &sample] { Open(sample); });
}

void PopupsGallery::Open(const Sample& sample) {
    const ui::OpenOptions options{.IsPopup = true};
    ui::ContentPopupData popup{.ScreenId = sample.Name,
        .Feature = _package,
        .TitleKey = sample.Title,
        .TextKey = sample.Text,
        .Content = sample.Content,
        .Button = {sample.Button}};
    if (sample.Hours > 0) popup.End = engine::Clock().UtcNow() + engine::Duration::Hours(sample.Hours);
    if (!sample.Second.empty()) popup.SecondButton = {sample.Second};
    if (sample.HasCross) popup.Cross = ui::Callback();
    switch (sample.Kind) {
    case Kind::Promo:
        Manager().Open<ui::PromoPopup>({std::move(popup), sample.Gradient}, options);
        break;
    case Kind::Reward:
        OpenReward(sample, std::move(popup));
        break;
    case Kind::Finish:
        Manager().Open<ui::FinishPopup>({std::move(popup), sample.Over}, options);
        break;
    case Kind::Flight:
        FlyAway();
        break;
    }
}

void PopupsGallery::OpenReward(const Sample& sample, ui::ContentPopupData popup) {
    ui::RewardPopupData data{std::move(popup)};
    data.NextTextKey = sample.Next;
    data.Gradient = sample.Gradient;
    for (const Prize& prize : sample.Prizes) {
        const auto show = [picture = prize.Picture](ui::RewardPage& page) {
            if (picture) return page.ShowPicture(picture);
            page.ShowMissing();
        };
        data.Rewards.push_back({show, prize.Count, prize.Title, prize.Text});
    }
    Manager().Open<ui::RewardPopup>(std::move(data), {.IsPopup = true});
}

void PopupsGallery::FlyAway() {
    const auto* bar = engine::FindFirst<ui::TabBarController>();
    ui::Flight& star = ui::Flight::Lift(*_star);
    star.KeepScreen();
    // Without a bar it comes down where it was, or it would stay above all windows for ever.
    star.To(engine::RectOf(bar ? bar->GetNode() : *_star), {.Rise = 0.5f});
    Manager().Back();
}

}  // namespace gallery
