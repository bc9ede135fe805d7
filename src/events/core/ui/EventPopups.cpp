#include "events/core/ui/EventPopups.h"

#include "awards/server/AwardPictures.h"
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
#include "events/core/ui/OwnWindows.h"
#include "platform/native/QuellZendesk.h"
#include "services/avatars/AvatarView.h"
#include "services/popups/PopupHelper.h"
#include "ui/kit/AmountFormatter.h"
#include "ui/popups/FinishPopup.h"
#include "ui/popups/PromoPopup.h"
#include "ui/popups/QuellPopup.h"
#include "ui/popups/RewardPopup.h"
#include "ui/windows/IWindowsManager.h"

#include <algorithm>
#include <utility>

namespace events {

using core::ProjectContext;

namespace {

enum class Popup { Promo, Tutorial, Locked, Won, Over, Reward, Stage, AvatarPromo, AvatarReward };

/// What a popup says and what it is called. Texts are the event's own, but for those that begin with
/// "events_".
struct Row {
    Popup What;
    std::string_view Kind;  // none: all that have no row of their own above
    std::string_view ScreenId;
    std::string_view Title, Text, Button;
    std::string_view Second = {};   // another button, or the first one as long as more pages follow
    std::string_view Over = {};     // beside the clock
    std::string_view LogName = {};  // none: the screen's id
};
constexpr Row rows[] = {
    {Popup::Promo, {}, "g_promo_popup", "title", "promo_popup_text", "play_now", "ok"},

    {Popup::Tutorial,
        "map",
        "map_simple_tutorial",
        "tutorial_title",
        {},
        "tutorial_button_ok",
        "tutorial_button_next"},
    {Popup::Tutorial,
        "postcard",
        "g_event_tutorial",
        "tutorial_title",
        {},
        "tutorial_button_ok",
        "tutorial_button_next"},
    {Popup::Tutorial, {}, "events_tutorial_common", "tutorial_title", {}, "ok", "tutorial_continue"},

    {Popup::Locked, {}, "g_locked_popup", "events_locked_title", "events_locked_text", "common_ok"},

    {Popup::Won,
        "map",
        "map_simple_finish_win",
        "finish_win_title",
        "finish_win_text",
        "finish_win_button_ok"},
    {Popup::Won, "postcard", "g_event_win", "finish_win_title", "finish_win_text", "finish_win_button_ok"},
    {Popup::Won, {}, "events_finish_common", "finish_title", "finish_text", "ok", {}, {}, "g_event_win"},

    {Popup::Over,
        "map",
        "map_simple_finish_lose",
        "finish_lose_title",
        "finish_lose_text",
        "finish_lose_button_ok",
        {},
        "finish_lose_timer"},
    {Popup::Over,
        "postcard",
        "g_event_time_over",
        "finish_lose_title",
        "finish_lose_text",
        "finish_lose_button_ok",
        {},
        "finish_lose_timer"},
    {Popup::Over,
        {},
        "events_finish_common",
        "title",
        "completed_time_is_up",
        "ok",
        {},
        "completed_title",
        "g_event_time_over"},

    {Popup::Reward,
        "map",
        "map_simple_reward",
        "rewards_title",
        {},
        "rewards_button_ok",
        "rewards_button_next"},
    {Popup::Reward, {}, "g_event_reward", "reward_title", {}, "reward_button_ok", "reward_button_next"},
    {Popup::Stage,
        "map",
        "map_simple_reward",
        "rewards_title_stage",
        {},
        "rewards_button_ok_stage",
        "rewards_button_next"},
    {Popup::Stage, {}, "g_event_reward", "reward_title", {}, "reward_button_ok", "reward_button_next"},

    {Popup::AvatarPromo,
        {},
        "events_avatar_promo",
        "avatar_promo_title",
        "avatar_promo_text",
        "avatar_promo_button_ok",
        {},
        {},
        "lo_avatar_prom"},
    {Popup::AvatarReward,
        {},
        "events_avatar_reward",
        "avatar_reward_title",
        "avatar_reward_text",
        "avatar_reward_button_apply",
        "avatar_reward_button_later",
        {},
        "lo_avatar_reward"},
};

/// The page of hints that an event gives, which may bring another thing at the end of its stages.
constexpr struct {
    std::string_view Kind;  // none: all others
    std::string_view Title, Text, TextInProcess;
} gifts[] = {
    {"map", "rewards_title", "reward_hints", "reward_hints_in_process"},
    {{}, "events_gift_title", "events_gift_text", "events_gift_text"},
};

constexpr struct {
    EventsAlertPopupType Type;
    std::string_view ScreenId, Title, Text, LogName;
} alerts[] = {
    {EventsAlertPopupType::SomethingWrong,
        "smth_wrong_popup",
        "um_smth_wrong_popup_title",
        "um_smth_wrong_popup_text",
        "g_event_smth_wrong"},
    {EventsAlertPopupType::NoInternet,
        "no_internet_popup",
        "um_no_internet_popup_title",
        "um_no_internet_popup_text",
        "g_event_no_connection"},
    {EventsAlertPopupType::NoDiskSpace,
        "storage_full_popup",
        "um_storage_full_popup_title",
        "um_storage_full_popup_text",
        "g_event_full_storage"},
};

const Row& RowOf(Popup what, const EventFace& event) {
    return *std::ranges::find_if(rows, [&](const Row& row) {
        return row.What == what && (row.Kind.empty() || row.Kind == event.Kind->Name);
    });
}

std::string KeyOf(std::string_view text, const EventFace& event) {
    const bool isOfTheGame = text.starts_with("events_") || text.starts_with("common_");
    return text.empty() || isOfTheGame ? std::string(text) : event.Key(text);
}

/// A popup in the making: it tells the log that it is open, and which of its buttons was pressed.
class Opening {
public:
    Opening(Popup what, const EventFace& event, std::string placement)
        : _event(event), _row(RowOf(what, event)), _placement(std::move(placement)) {}

    ui::ContentPopupData Data(ui::Callback closed) const {
        return {.ScreenId = std::string(_row.ScreenId),
            .Feature = _event.Content->Feature(),
            .TitleKey = Key(_row.Title),
            .TextKey = Key(_row.Text),
            .Button = {Key(_row.Button), Pressed("ok")},
            .OnClosed = std::move(closed)};
    }
    std::string Key(std::string_view text) const { return KeyOf(text, _event); }
    const Row& Texts() const { return _row; }

    ui::Callback Pressed(std::string_view action, ui::Callback then = {}) const {
        return [meta = _event.Meta, segment = _event.Segment, name = LogName(), action, then] {
            EventsCoreAnalytics::ScreenAction(meta, name, action, segment);
            if (then) then();
        };
    }

    template <class Window>
    bool Open(typename Window::OpenData data) const {
        auto* windows = ProjectContext::GetInstance<ui::IWindowsManager>();
        const OwnWindows own(*_event.Content);
        if (!windows || !windows->Open<Window>(std::move(data), {.IsPopup = true})) return false;
        EventsCoreAnalytics::Screen(_event.Meta, LogName(), _placement, _event.Segment);
        return true;
    }

private:
    std::string_view LogName() const { return _row.LogName.empty() ? _row.ScreenId : _row.LogName; }

    const EventFace& _event;
    const Row& _row;
    std::string _placement;
};

std::vector<ui::GradientStop> PromoGradient(const EventPromo& promo, const EventFace& event) {
    if (!promo.GradientPoints.empty()) return promo.GradientPoints;
    const std::string prefix = std::string(event.Kind->ColorPrefix) + "promopopup_gradient_";
    const auto white = engine::Color::White();  // unless the event has its own
    return {{.Position = 0, .Color = white, .ColorKey = prefix + "bottom"},
        {.Position = 1, .Color = white, .ColorKey = prefix + "top"}};
}

/// Some events say it in other words where any level counts, or each arrow.
std::shared_ptr<const ui::SlidedPages> TutorialOf(const EventFace& event) {
    const char* own = event.Counts == EventLevelMode::Any           ? "tutorial_any"
                      : event.Counts == EventLevelMode::ScorePoints ? "tutorial_points"
                                                                    : "tutorial";
    const auto pages = event.Get<ui::SlidedPages>(own);
    return pages ? pages : event.Get<ui::SlidedPages>("tutorial");
}

/// "+3", in the event's own words if it has some.
std::string AmountOf(const EventsReward& reward, const EventFace& event) {
    const auto& texts = *ProjectContext::GetInstance<core::LocalizationController>();
    return ui::FormatAmount(reward.Amount, true, texts, event.Content->Feature().get());
}

/// What is known of an award by its number in the catalog.
const EventAward* FindAward(const EventFace& event, const EventAwards* awards, std::uint32_t id) {
    const auto offered = std::ranges::find(event.Awards, id, &MasterConfigEventAward::AwardId);
    return awards && offered != event.Awards.end() ? awards->Find(offered->Value) : nullptr;
}

ui::Reward PageOfAward(std::uint32_t id, std::shared_ptr<const engine::Sprite> picture) {
    return {.Show = [id, picture = std::move(picture)](ui::RewardPage& page) {
        if (picture) return page.ShowPicture(picture);
        auto* pictures = ProjectContext::GetInstance<awards::AwardPictures>();
        if (!pictures) return page.ShowMissing();
        pictures->Get(id, awards::AwardResourceType::Thumbnail, engine::Guard(page, [&page](auto found) {
            found ? page.ShowPicture(std::move(found)) : page.ShowMissing();
        }));
    }};
}

/// The award stands on the event's own panel.
void PutAward(engine::Node& panel, std::uint32_t id, const std::shared_ptr<const engine::Sprite>& picture) {
    engine::Node* place = panel.Find("award");
    if (!place) return;
    place->SetActive(true);
    if (picture) return place->GetOrAdd<engine::Image>().SetSprite(picture);
    engine::Instantiate(*engine::Assets().Get<engine::Template>("awards/picture"), place)
        .Get<awards::AwardPicture>()
        ->Show(id);
}

void OpenSupportDesk() {
    constexpr float untilThePopupHasGone = 0.05f;
    core::InvokeAction(
        engine::App::Current(),
        [] {
            if (auto* desk = ProjectContext::GetInstance<platform::IQuellZendesk>()) desk->ShowUserTickets();
        },
        untilThePopupHasGone);
}

}  // namespace

bool EventPopups::ShowPromo(ui::Callback play, ui::Callback closed) const {
    const auto promo = _event.Get<EventPromo>("promo");
    if (!promo || promo->Kind == PromoPopupType::None) return false;
    const Opening opening(Popup::Promo, _event, _placement);
    ui::PromoPopupData data{opening.Data(std::move(closed))};
    data.Popup.Content = promo->Content;
    data.Popup.Button.Click = opening.Pressed("play", std::move(play));
    data.Popup.BackKey = opening.Pressed("close");
    if (promo->Kind == PromoPopupType::DefaultWithCloseButton ||
        promo->Kind == PromoPopupType::WithGradientAndCloseButton) {
        data.Popup.Cross = data.Popup.BackKey;
    } else {
        data.Popup.SecondButton = {opening.Key(opening.Texts().Second), opening.Pressed("ok")};
    }
    if (promo->Kind == PromoPopupType::WithGradient ||
        promo->Kind == PromoPopupType::WithGradientAndCloseButton) {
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
    const Opening opening(Popup::Tutorial, _event, _placement);
    EventTutorialData data{{pages}, std::string(opening.Texts().ScreenId)};
    data.Feature = _event.Content->Feature();
    data.TitleKey = opening.Key(opening.Texts().Title);
    data.NextKey = opening.Key(opening.Texts().Second);
    data.DoneKey = opening.Key(opening.Texts().Button);
    data.Pressed = [next = opening.Pressed("continue"), done = opening.Pressed("ok")](
                       bool isLastPage) { isLastPage ? done() : next(); };
    data.Turned = [steps = engine::Ref<Onboarding>(firstSteps)](int page) {
        if (steps) steps->ChangeTutorialSlide(page);
    };
    data.Closed = std::move(closed);
    if (!opening.Open<EventTutorial>(std::move(data))) return false;
    if (firstSteps) {
        firstSteps->OpenTutorial();
        firstSteps->ChangeTutorialSlide(0);
    }
    return true;
}

bool EventPopups::ShowLocked(int met, int needed, ui::Callback closed) const {
    const Opening opening(Popup::Locked, _event, _placement);
    ui::PromoPopupData data{opening.Data(std::move(closed))};
    data.Popup.Content = engine::Assets().Get<engine::Template>("events/ui/locked");
    const auto promo = _event.Get<EventPromo>("promo");
    const auto picture = promo ? promo->Content : _event.Get<engine::Template>("won");  // what awaits them
    data.Popup.FillContent = [picture, met, needed](engine::Node& content) {
        content.Get<LockedPanel>()->Show(picture.get(), met, needed);
    };
    data.Popup.End = _event.End;
    return opening.Open<ui::PromoPopup>(std::move(data));
}

bool EventPopups::ShowWon(ui::Callback closed) const {
    const Opening opening(Popup::Won, _event, _placement);
    ui::FinishPopupData data{opening.Data(std::move(closed))};
    data.Popup.Content = _event.Get<engine::Template>("won");
    data.Popup.FillContent = [awards = _event.Awards, looks = _event.Get<EventAwards>("awards")](
                                 engine::Node& content) {
        if (awards.empty()) return;
        const auto first = std::ranges::min_element(awards, {}, &MasterConfigEventAward::Value);
        const EventAward* look = looks ? looks->Find(first->Value) : nullptr;
        PutAward(content, first->AwardId, look ? look->Picture : nullptr);
    };
    return data.Popup.Content && opening.Open<ui::FinishPopup>(std::move(data));
}

bool EventPopups::ShowOver(ui::Callback closed) const {
    const Opening opening(Popup::Over, _event, _placement);
    ui::FinishPopupData data{opening.Data(std::move(closed))};
    data.Popup.Content = _event.Get<engine::Template>("over");
    data.OverTextKey = opening.Key(opening.Texts().Over);
    return data.Popup.Content && opening.Open<ui::FinishPopup>(std::move(data));
}

bool EventPopups::ShowReward(const UnseenStep& step, int stage, ui::Callback closed) const {
    const Opening opening(step.Award ? Popup::Stage : Popup::Reward, _event, _placement);
    ui::RewardPopupData data{opening.Data(std::move(closed))};
    const std::vector<std::string> values{std::to_string(stage)};
    data.Popup.TextValues = values;
    data.NextTextKey = opening.Key(opening.Texts().Second);

    const auto awards = _event.Get<EventAwards>("awards");
    const EventAward* award = step.Award ? FindAward(_event, awards.get(), *step.Award) : nullptr;
    const auto picture = award ? award->Picture : nullptr;
    const std::string awardText = award ? _event.Key("award_" + award->Name + "_text") : std::string();
    if (step.Award) {
        data.Rewards.push_back(PageOfAward(*step.Award, picture));
        data.Rewards.back().TextKey = awardText;
        data.Rewards.back().TextValues = values;
    }
    const auto& gift = *std::ranges::find_if(
        gifts, [&](const auto& row) { return row.Kind.empty() || row.Kind == _event.Kind->Name; });
    for (const EventsReward& reward : step.Rewards) {
        if (reward.RewardType != EventsRewardType::Hints || reward.Amount == 0) continue;
        data.Rewards.push_back({.Show = [](ui::RewardPage& page) {
            page.ShowPicture(engine::Assets().Get<engine::Sprite>("popups/gift.svg"));
        }});
        data.Rewards.back().TitleKey = opening.Key(gift.Title);
        data.Rewards.back().Count = AmountOf(reward, _event);
        data.Rewards.back().TextKey = opening.Key(_event.IsComplete ? gift.Text : gift.TextInProcess);
    }
    if (data.Rewards.empty()) return false;
    for (std::size_t i = 0; i + 1 < data.Rewards.size(); ++i)
        data.Rewards[i].Take = opening.Pressed("continue");

    const auto panel = _event.Get<engine::Template>("given");
    if (data.Rewards.size() > 1 || !step.Award || !panel)
        return opening.Open<ui::RewardPopup>(std::move(data));
    data.Popup.TextKey = awardText;
    data.Popup.Content = panel;
    data.Popup.FillContent = [id = *step.Award, picture](
                                 engine::Node& content) { PutAward(content, id, picture); };
    return opening.Open<ui::FinishPopup>({std::move(data.Popup)});
}

bool EventPopups::ShowAvatarPromo(std::uint32_t avatar, ui::Callback closed) const {
    const Opening opening(Popup::AvatarPromo, _event, _placement);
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
    const Opening opening(Popup::AvatarReward, _event, _placement);
    ui::RewardPopupData data{opening.Data(std::move(closed))};
    data.Popup.Button.Click = opening.Pressed(
        "apply", [avatar] { ProjectContext::GetInstance<services::PlayerAvatars>()->Wear(avatar); });
    data.Popup.SecondButton = {opening.Key(opening.Texts().Second), opening.Pressed("later")};
    data.Rewards.push_back({.Show = [picture = avatars->PictureOf(avatar)](
                                        ui::RewardPage& page) { page.ShowPicture(picture); }});
    return opening.Open<ui::RewardPopup>(std::move(data));
}

bool EventPopups::ShowAlert(EventsAlertPopupType type, ui::Callback leave) const {
    auto* windows = ProjectContext::GetInstance<ui::IWindowsManager>();
    if (!windows) return false;
    const auto& row = *std::ranges::find(alerts, type, &std::remove_cvref_t<decltype(alerts[0])>::Type);
    const auto button = [&](std::string_view action, ui::Callback then) {
        return [meta = _event.Meta, segment = _event.Segment, name = row.LogName, action, leave, then] {
            EventsCoreAnalytics::ScreenAction(meta, name, action, segment);
            services::PopupHelper::ClosePopup();
            if (leave) leave();
            if (then) then();
        };
    };
    ui::QuellPopupData alert{.TitleKey = std::string(row.Title),
        .TextKey = std::string(row.Text),
        .ScreenId = std::string(row.ScreenId),
        .Button1Data = {"common_ok", button("ok", {})}};
    if (type == EventsAlertPopupType::SomethingWrong) {
        alert.Button2Data = {"um_smth_wrong_popup_button", button("contact_us", &OpenSupportDesk)};
    }
    if (!windows->Open<ui::QuellPopupController>(std::move(alert), {.IsPopup = true})) return false;
    EventsCoreAnalytics::Screen(_event.Meta, row.LogName, _placement, _event.Segment);
    return true;
}

}  // namespace events
