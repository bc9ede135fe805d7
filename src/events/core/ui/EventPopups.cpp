#include "events/core/ui/EventPopups.h"

#include "awards/ui/AwardPicture.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "core/runtime/Delays.h"
#include "engine/assets/Assets.h"
#include "engine/run/App.h"
#include "events/core/life/Onboarding.h"
#include "events/core/ui/EventLooks.h"
#include "events/core/ui/EventTutorial.h"
#include "events/core/ui/LockedPanel.h"
#include "services/avatars/AvatarView.h"
#include "services/popups/PopupHelper.h"
#include "services/support/ProjectZendeskController.h"
#include "ui/kit/AmountFormatter.h"
#include "ui/popups/FinishPopup.h"
#include "ui/popups/PromoPopup.h"
#include "ui/popups/QuellPopup.h"
#include "ui/popups/RewardPopup.h"
#include "ui/themes/ThemeManager.h"
#include "ui/windows/IWindowsManager.h"
#include "ui/windows/UiSceneSettings.h"

#include <algorithm>
#include <utility>

namespace events {

using core::ProjectContext;

namespace {

// The texts of popups that are the same for all kinds of events. The other texts are in EventTypeInfo::Words.
constexpr PopupWords PromoWords{.ScreenId = "g_promo_popup",
    .Title = "title",
    .Text = "promo_popup_text",
    .Button = "play_now",
    .SecondButton = "ok",
    .Colors = PromoColors};
constexpr PopupWords LockedWords{.ScreenId = "g_locked_popup",
    .Title = "events_locked_title"_text,
    .Text = "events_locked_text"_text,
    .Button = "common_ok"_text,
    .Colors = LockedColors};
constexpr PopupWords AvatarPromoWords{.ScreenId = "events_avatar_promo",
    .LogName = "lo_avatar_prom",
    .Title = "avatar_promo_title",
    .Text = "avatar_promo_text",
    .Button = "avatar_promo_button_ok",
    .Colors = AvatarColors};
constexpr PopupWords AvatarRewardWords{.ScreenId = "events_avatar_reward",
    .LogName = "lo_avatar_reward",
    .Title = "avatar_reward_title",
    .Text = "avatar_reward_text",
    .Button = "avatar_reward_button_apply",
    .SecondButton = "avatar_reward_button_later",
    .Colors = AvatarColors};

constexpr PopupWords AlertWords(EventsAlertPopupType type) {
    switch (type) {
    case EventsAlertPopupType::NoInternet:
        return {.ScreenId = "no_internet_popup",
            .LogName = "g_event_no_connection",
            .Title = "um_no_internet_popup_title"_text,
            .Text = "um_no_internet_popup_text"_text};
    case EventsAlertPopupType::NoDiskSpace:
        return {.ScreenId = "storage_full_popup",
            .LogName = "g_event_full_storage",
            .Title = "um_storage_full_popup_title"_text,
            .Text = "um_storage_full_popup_text"_text};
    case EventsAlertPopupType::SomethingWrong:
        break;
    }
    return {.ScreenId = "smth_wrong_popup",
        .LogName = "g_event_smth_wrong",
        .Title = "um_smth_wrong_popup_title"_text,
        .Text = "um_smth_wrong_popup_text"_text};
}

/// Opens one popup, and reports that it is open and which button was tapped.
class Opening {
public:
    Opening(const PopupWords& words, const EventFace& event, std::string placement)
        : _event(event), _words(words), _placement(std::move(placement)) {}

    ui::ContentPopupData Data(ui::Callback closed) const {
        return {.ScreenId = std::string(_words.ScreenId),
            .Feature = Feature(),
            .TitleKey = Key(_words.Title),
            .TextKey = Key(_words.Text),
            .Button = {Key(_words.Button), Pressed("ok")},
            .OnClosed = std::move(closed),
            .SortingOrder = _event.SortingOrder};
    }
    std::shared_ptr<const core::FeatureContent> Feature() const {
        return WithColors(*_event.Content->Feature(), {PopupColors, _words.Colors});
    }
    std::string Key(std::string_view text) const {
        const bool isOfTheGame = text.starts_with("events_") || text.starts_with("common_");
        return text.empty() || isOfTheGame ? std::string(text) : _event.Key(text);
    }

    ui::Callback Pressed(std::string_view action, ui::Callback then = {}) const {
        return [meta = _event.Meta, name = LogName(), action, then] {
            meta.Send("lo_screen_action", {name, action});
            if (then) then();
        };
    }

    template <class Window>
    bool Open(typename Window::OpenData data) const {
        auto* windows = ProjectContext::GetInstance<ui::IWindowsManager>();
        const ui::OpenOptions options{.IsPopup = true, .Windows = _event.Get<ui::UiSceneSettings>("windows")};
        if (!windows || !windows->Open<Window>(std::move(data), options)) return false;
        _event.Meta.Send("lo_screen", {LogName(), _placement});
        return true;
    }

private:
    std::string_view LogName() const { return _words.LogName.empty() ? _words.ScreenId : _words.LogName; }

    const EventFace& _event;
    const PopupWords& _words;
    std::string _placement;
};

bool HasGradient(const EventPromo& promo) {
    return promo.Kind == PromoPopupType::WithGradient ||
           promo.Kind == PromoPopupType::WithGradientAndCloseButton;
}

std::vector<ui::GradientStop> PromoGradient(const EventPromo& promo, const EventFace& event) {
    if (!promo.GradientPoints.empty()) return promo.GradientPoints;
    const auto own = [&](std::string_view name) {
        return engine::ColorKey(std::string(event.Kind->ColorPrefix).append(name));
    };
    const auto white = engine::Color::White();  // only for events without their own colors
    return {{.Position = 0, .Color = white, .ColorKey = own(PromoGroundBottom)},
        {.Position = 1, .Color = white, .ColorKey = own(PromoGroundTop)}};
}

/// Events that count levels of any mode, or points, may have their own tutorial.
std::shared_ptr<const ui::SlidedPages> TutorialOf(const EventFace& event) {
    const char* own = event.Counts == EventLevelMode::Any           ? "tutorial_any"
                      : event.Counts == EventLevelMode::ScorePoints ? "tutorial_points"
                                                                    : "tutorial";
    const auto pages = event.Get<ui::SlidedPages>(own);
    return pages ? pages : event.Get<ui::SlidedPages>("tutorial");
}

/// The text for an amount, such as "+3". The event's own texts may have another form for it.
std::string AmountOf(const EventsReward& reward, const EventFace& event) {
    const auto& texts = *ProjectContext::GetInstance<core::LocalizationController>();
    return ui::FormatAmount(reward.Amount, true, texts, event.Content->Feature().get());
}

/// Finds an award of the event by its id in the catalog.
const EventAward* FindAward(const EventFace& event, const EventAwards* awards, std::uint32_t id) {
    const auto offered = std::ranges::find(event.Awards, id, &MasterConfigEventAward::AwardId);
    return awards && offered != event.Awards.end() ? awards->Find(offered->Value) : nullptr;
}

ui::Reward PageOfAward(std::uint32_t id, std::shared_ptr<const engine::Sprite> picture) {
    return {.Show = [id, picture = std::move(picture)](ui::RewardPage& page) {
        if (picture) return page.ShowPicture(picture);
        awards::ShowAward(page, id);
    }};
}

/// Shows the award on the event's own panel, if the panel has a node for it.
void PutAward(engine::Node& panel,
    std::string_view name,
    std::uint32_t id,
    const std::shared_ptr<const engine::Sprite>& picture) {
    engine::Node* place = panel.Find(name);
    if (!place) return;
    place->SetActive(true);
    if (picture) return place->GetOrAdd<engine::Image>().SetSprite(picture);
    engine::Instantiate(*engine::Assets().Get<engine::Template>("awards/picture"), place)
        .Get<awards::AwardPicture>()
        ->Show(id);
}

/// The page of a reward: the event's own one, or the game's for hints. None: nobody has a page for it.
std::optional<ui::Reward> PageOfReward(const EventsReward& reward, const EventRewardPage* own) {
    if (own && own->RewardPage)
        return ui::Reward{.Show = [page = own->RewardPage](ui::RewardPage& place) { place.ShowOwn(*page); }};
    if (reward.RewardType != EventsRewardType::Hints) return std::nullopt;
    return ui::Reward{.Show = [](ui::RewardPage& place) {
        place.ShowPicture(
            engine::Assets().Get<engine::Sprite>("popups/gift.svg"), "um_ev_core_popup_reward_icon"_color);
    }};
}

void OpenSupportDesk() {
    constexpr float untilThePopupHasGone = 0.05f;
    core::InvokeAction(
        engine::App::Current(),
        [] {
            if (auto* desk = ProjectContext::GetInstance<services::ProjectZendeskController>())
                desk->ShowUserTickets();
        },
        untilThePopupHasGone);
}

}  // namespace

std::vector<std::string> EventPopups::TextKeys() const {
    const EventWords& kind = _event.Kind->Words;
    std::vector<const PopupWords*> popups{&kind.Tutorial, &kind.Won, &kind.Over, &kind.Gift};
    if (_event.Get<EventPromo>("promo")) popups.push_back(&PromoWords);
    std::vector<std::string_view> texts{kind.Card.Text, kind.Card.Button, kind.GiftBeforeEnd};
    for (const PopupWords* popup : popups) {
        texts.insert(texts.end(),
            {popup->Title, popup->Text, popup->Button, popup->Next, popup->SecondButton, popup->TimeIsUp});
    }
    std::vector<std::string> keys;
    for (const std::string_view text : texts) {
        std::string key = Opening({}, _event, {}).Key(text);
        if (key.starts_with(_event.Kind->TextPrefix)) keys.push_back(std::move(key));
    }
    return keys;
}

std::vector<std::string> EventPopups::ColorKeys() const {
    const auto promo = _event.Get<EventPromo>("promo");
    if (!promo || !HasGradient(*promo) || !promo->GradientPoints.empty()) return {};
    const std::string prefix(_event.Kind->ColorPrefix);
    return {prefix + std::string(PromoGroundTop), prefix + std::string(PromoGroundBottom)};
}

std::vector<std::string> EventPopups::MissingColors() const {
    const auto& own = _event.Content->Feature()->Colors;
    std::vector<std::string> missing;
    for (const std::string& key : ColorKeys()) {
        if (!own.contains(key)) missing.push_back(key.substr(key.find("gradient")));
    }
    const auto promo = _event.Get<EventPromo>("promo");
    for (std::size_t i = 0; promo && HasGradient(*promo) && i < promo->GradientPoints.size(); ++i) {
        const engine::ColorKey& key = promo->GradientPoints[i].ColorKey;
        const bool isKnown = key.empty() || own.contains(key) || ui::Themes().GetColor(key);
        if (!isKnown) missing.push_back("gradient_color_" + std::to_string(i));
    }
    return missing;
}

bool EventPopups::HasPromo() const {
    const auto promo = _event.Get<EventPromo>("promo");
    return promo && promo->Kind != PromoPopupType::None;
}

bool EventPopups::ShowPromo(ui::Callback play, ui::Callback closed) const {
    if (!HasPromo()) return false;
    const auto promo = _event.Get<EventPromo>("promo");
    const Opening opening(PromoWords, _event, _placement);
    ui::PromoPopupData data{opening.Data(std::move(closed))};
    data.Popup.Content = promo->Content;
    data.Popup.Button.Click = opening.Pressed("play", std::move(play));
    data.Popup.BackKey = opening.Pressed("close");
    if (promo->Kind == PromoPopupType::DefaultWithCloseButton ||
        promo->Kind == PromoPopupType::WithGradientAndCloseButton) {
        data.Popup.Cross = data.Popup.BackKey;
    } else {
        data.Popup.SecondButton = {opening.Key(PromoWords.SecondButton), opening.Pressed("ok")};
    }
    if (HasGradient(*promo)) {
        const std::string shadow = std::string(_event.Kind->ColorPrefix).append(PromoButtonShadow);
        const ColorName own[] = {{"button_filled_shadow", shadow}};
        data.Popup.Feature = WithColors(*data.Popup.Feature, {own});
        data.Gradient = PromoGradient(*promo, _event);
        data.GradientAngle = promo->GradientAngle;
        data.Background = promo->Background;
    } else {
        data.Popup.End = _event.End;
    }
    return opening.Open<ui::PromoPopup>(std::move(data));
}

bool EventPopups::ShowTutorial(Onboarding* firstSteps, ui::Callback closed) const {
    const auto pages = TutorialOf(_event);
    if (!pages || pages->Pages.empty()) return false;
    const PopupWords& words = _event.Kind->Words.Tutorial;
    const Opening opening(words, _event, _placement);
    EventTutorialData data{{pages}, std::string(words.ScreenId)};
    data.Feature = opening.Feature();
    data.TitleKey = opening.Key(words.Title);
    data.NextKey = opening.Key(words.Next);
    data.DoneKey = opening.Key(words.Button);
    data.Pressed = [next = opening.Pressed("continue"), done = opening.Pressed("ok")](bool isLastPage) {
        if (isLastPage) {
            done();
        } else {
            next();
        }
    };
    data.Turned = [steps = engine::Ref<Onboarding>(firstSteps)](int page) {
        if (steps) steps->ChangeTutorialSlide(page);
    };
    data.Closed = std::move(closed);
    data.SortingOrder = _event.SortingOrder;
    if (!opening.Open<EventTutorial>(std::move(data))) return false;
    if (firstSteps) {
        firstSteps->OpenTutorial();
        firstSteps->ChangeTutorialSlide(0);
    }
    return true;
}

bool EventPopups::ShowLocked(const Lock& lock, ui::Callback closed) const {
    const Opening opening(LockedWords, _event, _placement);
    ui::PromoPopupData data{opening.Data(std::move(closed))};
    data.Popup.Content = engine::Assets().Get<engine::Template>("events/ui/locked");
    const auto promo = _event.Get<EventPromo>("promo");
    // The picture behind the padlock shows what the event will be about.
    const auto picture = promo ? promo->Content : _event.Get<engine::Template>("won");
    data.Popup.FillContent = [picture, lock](engine::Node& content) {
        content.Get<LockedPanel>()->Show(picture.get(), lock);
    };
    if (lock.AreLevels) {
        data.Popup.TextKey = "events_locked_levels"_text;
        data.Popup.TextValues = {std::to_string(lock.Needed - lock.Done)};
    }
    data.Popup.End = _event.End;
    return opening.Open<ui::PromoPopup>(std::move(data));
}

bool EventPopups::ShowWon(ui::Callback closed) const {
    const Opening opening(_event.Kind->Words.Won, _event, _placement);
    ui::FinishPopupData data{opening.Data(std::move(closed))};
    data.Popup.Content = _event.Get<engine::Template>("won");
    data.Popup.FillContent = [awards = _event.Awards, looks = _event.Get<EventAwards>("awards")](
                                 engine::Node& content) {
        if (awards.empty()) return;
        const auto first = std::ranges::min_element(awards, {}, &MasterConfigEventAward::Value);
        for (const auto& [id, value] : awards) {
            const EventAward* look = looks ? looks->Find(value) : nullptr;
            const auto picture = look ? look->Picture : nullptr;
            if (value == first->Value) PutAward(content, "award", id, picture);
            if (look) PutAward(content, look->Name, id, picture);
        }
    };
    return data.Popup.Content && opening.Open<ui::FinishPopup>(std::move(data));
}

bool EventPopups::ShowOver(ui::Callback closed) const {
    const Opening opening(_event.Kind->Words.Over, _event, _placement);
    ui::FinishPopupData data{opening.Data(std::move(closed))};
    data.Popup.Content = _event.Get<engine::Template>("over");
    data.OverTextKey = opening.Key(_event.Kind->Words.Over.TimeIsUp);
    return data.Popup.Content && opening.Open<ui::FinishPopup>(std::move(data));
}

bool EventPopups::ShowReward(const UnseenStep& step, int stage, ui::Callback closed) const {
    const EventWords& words = _event.Kind->Words;
    if (words.Gift.ScreenId.empty()) return false;
    const Opening opening(words.Gift, _event, _placement);
    ui::RewardPopupData data{opening.Data(std::move(closed))};
    data.NextTextKey = opening.Key(words.Gift.Next);
    data.Popup.TextKey = {};  // each page has a text of its own, or none

    const auto awards = _event.Get<EventAwards>("awards");
    const EventAward* award = step.Award ? FindAward(_event, awards.get(), *step.Award) : nullptr;
    const auto picture = award ? award->Picture : nullptr;
    if (step.Award) {
        ui::Reward& page = data.Rewards.emplace_back(PageOfAward(*step.Award, picture));
        if (award) page.TextKey = _event.Key("award_" + award->Name + "_text");
        page.TextValues = {std::to_string(stage)};
    }
    for (const EventsReward& reward : step.Rewards) {
        const EventRewardPage* own = awards ? awards->GetRewardPage(reward.RewardType) : nullptr;
        auto page = reward.Amount > 0 ? PageOfReward(reward, own) : std::nullopt;
        if (!page) continue;
        page->Count = AmountOf(reward, _event);
        if (own) page->TextKey = _event.IsComplete ? own->LocalizationKey : own->LocalizationKeyInProcess;
        if (page->TextKey.empty() && reward.RewardType == EventsRewardType::Hints)
            page->TextKey = opening.Key(_event.IsComplete ? words.Gift.Text : words.GiftBeforeEnd);
        data.Rewards.push_back(*std::move(page));
    }
    if (step.Award && data.Rewards.size() > 1 && awards && awards->AwardPageAdditional) {
        data.Rewards.front().Show = [id = *step.Award, picture, page = awards->AwardPageAdditional](
                                        ui::RewardPage& place) {
            PutAward(place.ShowOwn(*page), "award", id, picture);
        };
    }
    if (data.Rewards.empty()) return false;
    for (std::size_t i = 0; i + 1 < data.Rewards.size(); ++i)
        data.Rewards[i].Take = opening.Pressed("continue");

    const auto panel = _event.Get<engine::Template>("given");
    if (data.Rewards.size() > 1 || !step.Award || !panel)
        return opening.Open<ui::RewardPopup>(std::move(data));
    data.Popup.TextKey = data.Rewards.front().TextKey;
    data.Popup.TextValues = data.Rewards.front().TextValues;
    data.Popup.IsClosedByBackKey = false;  // as in the popup with several gifts, so that nobody misses it
    data.Popup.Content = panel;
    data.Popup.FillContent = [id = *step.Award, picture](
                                 engine::Node& content) { PutAward(content, "award", id, picture); };
    return opening.Open<ui::FinishPopup>({std::move(data.Popup)});
}

bool EventPopups::ShowAvatarPromo(std::uint32_t avatar, ui::Callback closed) const {
    const Opening opening(AvatarPromoWords, _event, _placement);
    ui::PromoPopupData data{opening.Data(std::move(closed))};
    data.Popup.Content = engine::Assets().Get<engine::Template>("events/ui/avatar");
    data.Popup.FillContent = [avatar](engine::Node& content) {
        content.Below<services::AvatarView>()->Show(avatar);
    };
    data.Popup.End = _event.End;
    return opening.Open<ui::PromoPopup>(std::move(data));
}

bool EventPopups::ShowAvatarReward(std::uint32_t avatar, ui::Callback closed) const {
    auto* avatars = ProjectContext::GetInstance<services::PlayerAvatars>();
    if (!avatars || !avatars->PictureOf(avatar)) return false;
    const Opening opening(AvatarRewardWords, _event, _placement);
    ui::RewardPopupData data{opening.Data(std::move(closed))};
    data.Popup.Button.Click = opening.Pressed(
        "apply", [avatar] { ProjectContext::GetInstance<services::PlayerAvatars>()->Wear(avatar); });
    data.Popup.SecondButton = {opening.Key(AvatarRewardWords.SecondButton), opening.Pressed("later")};
    data.Rewards.push_back({.Show = [picture = avatars->PictureOf(avatar)](
                                        ui::RewardPage& page) { page.ShowPicture(picture); }});
    return opening.Open<ui::RewardPopup>(std::move(data));
}

bool EventPopups::ShowAlert(EventsAlertPopupType type, ui::Callback leave) const {
    const PopupWords words = AlertWords(type);
    const Opening opening(words, _event, _placement);
    const auto button = [&](std::string_view action, ui::Callback then) {
        return opening.Pressed(action, [leave, then = std::move(then)] {
            services::PopupHelper::ClosePopup();
            if (leave) leave();
            if (then) then();
        });
    };
    ui::QuellPopupData alert{.TitleKey = std::string(words.Title),
        .TextKey = std::string(words.Text),
        .ScreenId = std::string(words.ScreenId),
        .Button1Data = {"common_ok"_text, button("ok", {})},
        .Picture = type == EventsAlertPopupType::NoInternet ? services::PopupHelper::NoInternetPicture
                                                            : services::PopupHelper::SmthWrongPicture,
        .SortingOrder = _event.SortingOrder};
    if (type == EventsAlertPopupType::SomethingWrong) {
        alert.Button2Data = {"um_smth_wrong_popup_button"_text, button("contact_us", &OpenSupportDesk)};
    }
    return opening.Open<ui::QuellPopupController>(std::move(alert));
}

}  // namespace events
