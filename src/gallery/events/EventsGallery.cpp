#include "gallery/events/EventsGallery.h"

#include "banners/carousel/BannersProviderController.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/scene/Scenes.h"
#include "events/core/ui/EventBanner.h"
#include "events/core/ui/EventCards.h"
#include "events/core/ui/EventLooks.h"
#include "events/core/ui/EventPopups.h"
#include "services/avatars/PlayerAvatars.h"
#include "ui/sound/PlaybackController.h"

#include <utility>

namespace gallery {

namespace {

constexpr std::uint32_t WonAvatar = 20;

/// Whether this kind of event has the popup with this name.
bool HasPopup(const events::EventTypeInfo& kind, const events::EventContent& event, std::string_view name) {
    if (name == "promo") return event.Get<events::EventPromo>("promo") != nullptr;
    const bool isReward = name == "award" || name == "hints" || name == "award and hints" || name == "coins";
    return !isReward || !kind.Words.Gift.ScreenId.empty();
}

}  // namespace

void EventsGallery::Fields(engine::Visitor& visit) {
    VISIT(_carousel, _list, _windows, _buttons, _badge);
}

void EventsGallery::OnStart() {
    ui::Playback().AddSettings(engine::Assets().Get<ui::SoundEngineSettingsScriptable>("sounds/game"));
    core::ProjectContext::AddCallback<core::LocalizationController, services::PlayerAvatars>(
        *this, [this](core::LocalizationController& texts, services::PlayerAvatars&) {
            _windows->Initialize(&texts);
            for (const auto& [kind, event] : KindSamples()) {
                auto content = std::make_unique<SampleEvent>(*kind, event);
                if (content->Get<engine::Template>("banner")) _samples.push_back({*kind, std::move(content)});
            }
            for (const Sample& sample : _samples) {
                _buttons->Add(std::string(sample.Kind.Name), [this, &sample] { Choose(sample); });
            }
            _buttons->Add("theme", &ShowNextTheme);
            AddPopups();
            _carousel->Start(false);
            _carousel->SetTakesInput(true);
            _badge->Clicked.Add(*this, [this] { events::EventPopups(Face()).ShowAvatarPromo(WonAvatar); });
            Choose(_samples.front());
        });
}

void EventsGallery::AddPopups() {
    const auto add = [this](const char* name, std::function<void(const events::EventPopups&)> show) {
        _buttons->Add(name, [this, show = std::move(show)] { show(events::EventPopups(Face())); });
    };
    const auto award = [this] { return events::UnseenStep{.Award = Face().Awards.front().AwardId}; };
    const events::EventsReward hints{events::EventsRewardType::Hints, 3};

    // Promo popups have several forms. Each tap on this button shows the next one.
    _buttons->Add("promo", [this, form = 0]() mutable {
        events::EventPromo shown = *_sample->Content->Get<events::EventPromo>("promo");
        constexpr int forms = 4;
        shown.Kind = static_cast<events::PromoPopupType>(1 + form++ % forms);
        _sample->Content->Replace("promo", std::move(shown));
        events::EventPopups(Face()).ShowPromo({});
    });
    add("tutorial", [](const events::EventPopups& popups) { popups.ShowTutorial(); });
    add("locked", [](const events::EventPopups& popups) { popups.ShowLocked({.Done = 1, .Needed = 3}); });
    add("won", [](const events::EventPopups& popups) { popups.ShowWon(); });
    add("over", [](const events::EventPopups& popups) { popups.ShowOver(); });
    add("award", [award](const events::EventPopups& popups) { popups.ShowReward(award(), 1); });
    add("hints", [hints](const events::EventPopups& popups) { popups.ShowReward({.Rewards = {hints}}, 1); });
    add("award and hints", [award, hints](const events::EventPopups& popups) {
        events::UnseenStep step = award();
        step.Rewards.push_back(hints);
        popups.ShowReward(step, 1);
    });
    // Only a package can bring a page for coins, because this game has none.
    _buttons->Add("coins", [this, award] {
        events::EventAwards own = *_sample->Content->Get<events::EventAwards>("awards");
        own.CommonRewardPages = engine::Assets().Get<events::EventAwards>("gallery/coins")->CommonRewardPages;
        _sample->Content->Replace("awards", std::move(own));
        events::UnseenStep step = award();
        step.Rewards = {{events::EventsRewardType::Coins, 25}};
        events::EventPopups(Face()).ShowReward(step, 1);
    });
    add("avatar", [](const events::EventPopups& popups) { popups.ShowAvatarPromo(WonAvatar); });
    add("avatar won", [](const events::EventPopups& popups) { popups.ShowAvatarReward(WonAvatar); });
    add("wrong", [](const events::EventPopups& popups) {
        popups.ShowAlert(events::EventsAlertPopupType::SomethingWrong);
    });
    add("offline", [](const events::EventPopups& popups) {
        popups.ShowAlert(events::EventsAlertPopupType::NoInternet);
    });
    add("full", [](const events::EventPopups& popups) {
        popups.ShowAlert(events::EventsAlertPopupType::NoDiskSpace);
    });
    _buttons->Add("screen",
        [this] { engine::Scenes().Load("gallery/" + std::string(_sample->Kind.Target) + "_gallery"); });
}

events::EventFace EventsGallery::Face() const {
    return {.Kind = &_sample->Kind,
        .Content = _sample->Content.get(),
        .Meta = {"gallery", 1, std::string(_sample->Kind.Name), "1.0.0"},
        .Awards = {{.AwardId = 501, .Value = 0}, {.AwardId = 502, .Value = 1}, {.AwardId = 503, .Value = 2}},
        .End = engine::Clock().UtcNow() + engine::Duration::Hours(102.3f)};
}

void EventsGallery::Choose(const Sample& sample) {
    _sample = &sample;
    for (const auto& button : _buttons->GetNode().Children()) {
        button->SetActive(HasPopup(sample.Kind, *sample.Content, button->Name));
    }
    _badge->Show(events::NextAvatar{WonAvatar, 0.6f});
    _badge->Enter();
    ShowBanners();
    ShowCards();
}

void EventsGallery::ShowBanners() {
    auto& all = *core::ProjectContext::GetInstance<banners::BannersProviderController>();
    for (const auto& banner : _banners) all.Unregister(*banner);
    _banners.clear();
    for (const auto& [state, name] : engine::NamesOf<events::EventBannerState>()) {
        auto banner = events::MakeEventBanner(Face());
        banner.Fill = [face = Face(), state = state](
                          banners::BannerFrame& frame) { events::FillEventBanner(frame, face, state); };
        _banners.push_back(std::make_unique<banners::Banner>(std::move(banner)));
        all.Register(*_banners.back());
        _banners.back()->Show(false);
    }
}

void EventsGallery::ShowCards() {
    _list->Fill({events::MakePromoCard(Face(), {})});
    _list->SetIsOnTop(true);
    _list->Reveal();
}

}  // namespace gallery
