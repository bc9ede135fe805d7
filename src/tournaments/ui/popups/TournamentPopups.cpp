#include "tournaments/ui/popups/TournamentPopups.h"

#include "core/container/ProjectContext.h"
#include "engine/assets/Assets.h"
#include "engine/net/Reachability.h"
#include "services/avatars/AvatarView.h"
#include "services/popups/PopupHelper.h"
#include "services/support/ProjectZendeskController.h"
#include "tournaments/ui/TournamentScreens.h"
#include "tournaments/ui/gifts/Gifts.h"
#include "tournaments/ui/popups/NicknamePopup.h"
#include "tournaments/ui/popups/PopupFrame.h"
#include "tournaments/ui/popups/Result.h"
#include "tournaments/ui/popups/Tutorial.h"
#include "ui/popups/FinishPopup.h"
#include "ui/popups/PromoPopup.h"
#include "ui/popups/QuellPopup.h"

namespace tournaments {

using core::ProjectContext;

namespace {

/// The background of a tournament's popups: a gradient of the tournament's colors.
const std::vector<ui::GradientStop> Sky = {{.Position = 0, .ColorKey = "tn_promotion_background"_color},
    {.Position = 0.45f, .ColorKey = "tn_head_bottom"_color},
    {.Position = 1, .ColorKey = "tn_head_top"_color}};

std::shared_ptr<const engine::Template> Content(const char* name) {
    return engine::Assets().Get<engine::Template>(std::string("tournaments/") + name);
}

bool ShowCalibrationPassed(const TournamentsFacade& tournaments, const StandingsState& standings) {
    const PopupFrame frame(tournaments, standings, "tr_event_calibration");
    ui::FinishPopupData data{frame.Data("tournaments_calibration_finished_pop_up")};
    data.Popup.TitleKey = "tournaments_calibration_finish_title"_text;
    data.Popup.TextKey = tournaments.Settings().CalibrationFinishKey;
    data.Popup.Content = Content("placed");
    data.Popup.Button = {"tournaments_ok"_text, frame.Reporting("ok")};
    return frame.Open<ui::FinishPopup>(std::move(data)) != nullptr;
}

// ---- The invitation

/// An invitation that the player reads. It closes if its tournament ends.
class Invitation final : public engine::Tracked {
public:
    Invitation(TournamentsFacade& tournaments, const std::string& tournament) {
        tournaments.Changed.Add(*this, [&tournaments, tournament] {
            const StandingsState now = tournaments.Standings();
            auto* windows = ProjectContext::GetInstance<ui::IWindowsManager>();
            if (windows && (now.Id != tournament || now.Phase != Phase::Running))
                windows->Close<ui::PromoPopup>();
        });
    }
    bool IsAccepted = false;
};

bool ShowPromo(TournamentsFacade& tournaments, const StandingsState& standings) {
    const PromoLook look = standings.Look.Promo ? *standings.Look.Promo : PromoLook{};
    if (look.Form == PromoForm::None) return false;
    const bool isPlain = look.Form == PromoForm::Default || look.Form == PromoForm::DefaultWithCloseButton;
    const bool hasCross =
        look.Form == PromoForm::DefaultWithCloseButton || look.Form == PromoForm::GradientWithCloseButton;

    const PopupFrame frame(tournaments, standings, "tr_promo_popup");
    ui::PromoPopupData data{frame.Data("tournaments_promo_popup")};
    ui::ContentPopupData& popup = data.Popup;
    popup.TitleKey = "tournaments_leaderboards_title"_text;
    popup.TextKey = tournaments.Settings().PromoPopupDescriptionKey;
    popup.Content = look.Content ? look.Content : Content(isPlain ? "promo_plain" : "promo");
    popup.FillContent = [own = standings.Look](engine::Node& node) { PutPictures(node, own); };
    if (isPlain) {
        popup.End = standings.End;
        popup.Clock = standings.Clock;
    } else {
        data.Gradient = Sky;
    }
    const auto invitation = std::make_shared<Invitation>(tournaments, standings.Id);
    popup.Button = {"tournaments_play_now"_text, [frame, invitation] {
                        frame.Report("play");
                        invitation->IsAccepted = true;
                    }};
    if (hasCross) {
        popup.Cross = frame.Reporting("close");
    } else {
        popup.SecondButton = {"tournaments_ok"_text, frame.Reporting("ok")};
        popup.BackKey = frame.Reporting("close");
    }
    popup.OnClosed = [invitation] {
        if (invitation->IsAccepted) ProjectContext::GetInstance<TournamentScreens>()->Open("tr_promo_popup");
    };
    return frame.Open<ui::PromoPopup>(std::move(data)) != nullptr;
}

OncePerTournament PromotionOf(const BoardState& board) {
    return board.Type == LeaderboardType::max_score ? OncePerTournament::IsPromotionShownMax
                                                    : OncePerTournament::IsPromotionShownTotal;
}

}  // namespace

bool Show(TournamentsFacade& tournaments, const PopupState& popup) {
    if (popup.Type == PopUpType::EventEnded) return ShowResult(tournaments, popup);
    const bool isShown = popup.Type == PopUpType::Promo ? ShowPromo(tournaments, popup.Standings)
                                                        : ShowCalibrationPassed(tournaments, popup.Standings);
    if (isShown) tournaments.PopupShown(popup.Type);
    return isShown;
}

// ---- Popups that screens open

bool ShowTutorial(TournamentsFacade& tournaments) {
    const TournamentsSettings& settings = tournaments.Settings();
    const StandingsState standings = tournaments.Standings();
    const PopupFrame frame(tournaments, standings, "tr_onboarding");
    const auto& own = standings.Look.Tutorial;
    const auto pages = own && !own->Pages.empty()
                           ? own
                           : engine::Assets().Get<ui::SlidedPages>("tournaments/tutorial_pages");
    const bool isShown = frame.Open<TournamentTutorial>(
        TutorialData{{pages}, frame, settings.TutorialDescKey, !settings.TutorialIsStars}, 1);
    if (isShown) tournaments.TutorialSeen();
    return isShown;
}

bool ShowTutorialOnce(TournamentsFacade& tournaments) {
    return !tournaments.HasSeenTutorial() && ShowTutorial(tournaments);
}

bool IsAvatarPromotionDue(const TournamentsFacade& tournaments, const BoardState& board) {
    // For avatars that are won by points, only the settings can have a text that explains it.
    const bool hasWords =
        board.GiftPlaces > 0 || !tournaments.Settings().AvatarsPromotionPopupCustomKey.empty();
    const auto* tournament = tournaments.Current();
    const auto& avatars = *ProjectContext::GetInstance<services::PlayerAvatars>();
    return hasWords && tournament && !tournament->Has(PromotionOf(board)) && avatars.PictureOf(board.Gift);
}

bool ShowAvatarPromotion(TournamentsFacade& tournaments, const BoardState& board, Gifts* gifts) {
    if (!IsAvatarPromotionDue(tournaments, board)) return false;
    const StandingsState standings = tournaments.Standings();
    const PopupFrame frame(tournaments, standings, "tr_avatar_prom", engine::NameOf(board.Type));
    ui::PromoPopupData data{frame.Data("tournaments_avatars_promotion_pop_up")};
    ui::ContentPopupData& popup = data.Popup;
    popup.TitleKey = "tournaments_promo_title"_text;
    popup.TextKey = tournaments.Settings().AvatarsPromotionPopupCustomKey;
    if (popup.TextKey.empty()) {
        popup.TextKey = board.GiftPlaces == 1 ? "tournaments_promo_description_first"_text
                                              : "tournaments_promo_description_prize"_text;
        popup.TextValues = {std::to_string(board.GiftPlaces)};
    }
    popup.End = standings.End;
    popup.Clock = standings.Clock;
    popup.Content = Content("avatar_to_win");
    const auto picture = std::make_shared<engine::Ref<engine::Node>>();
    popup.FillContent = [picture, avatar = board.Gift](engine::Node& content) {
        auto& view = *content.Below<services::AvatarView>();
        view.Show(avatar);
        *picture = view.GetNode();
    };
    popup.Button = {"tournaments_ok"_text, [picture, gifts = engine::Ref<Gifts>(gifts)] {
                        if (gifts && *picture) gifts->FlyFrom(**picture);
                    }};
    popup.OnClosed = [gifts = engine::Ref<Gifts>(gifts)] {
        if (gifts) gifts->Reveal();
    };
    data.Gradient = Sky;
    if (!frame.Open<ui::PromoPopup>(std::move(data))) return false;
    if (gifts) gifts->Hide();
    tournaments.Current()->Note(PromotionOf(board));
    return true;
}

bool ShowNickname(TournamentsFacade& tournaments) {
    if (!tournaments.CanChangeNickname()) return false;
    const PopupFrame frame(tournaments, tournaments.Standings(), "tr_change_nickname_popup", "tr_screen");
    return frame.Open<NicknamePopup>(NicknameData{&tournaments, frame}) != nullptr;
}

// ---- Messages about problems

void Tell(const TournamentsFacade& tournaments, Trouble trouble) {
    auto* windows = ProjectContext::GetInstance<ui::IWindowsManager>();
    if (!windows) return;
    const ui::Callback close = [] { services::PopupHelper::ClosePopup(); };
    ui::QuellPopupData data{.TitleKey = "tournaments_no_internet_title"_text,
        .TextKey = "tournaments_no_internet_description"_text,
        .ScreenId = "tournaments_no_internet_pop_up",
        .Button1Data = {"tournaments_ok"_text, close},
        .Picture = services::PopupHelper::NoInternetPicture};
    if (const int order = tournaments.Settings().PopUpSortingOrder; order >= 0) data.SortingOrder = order;
    if (trouble == Trouble::OldStandings) {
        data.TextKey = "tournaments_no_internet_description_leaderboards"_text;
        if (!engine::IsOffline()) data.TitleKey = "tournaments_widget_no_internet_header"_text;
    }
    if (trouble == Trouble::SomethingWrong) {
        data.TitleKey = "tournaments_smth_wrong_popup_title"_text;
        data.TextKey = "tournaments_smth_wrong_popup_text"_text;
        data.ScreenId = "tournaments_issue_waiting_results";
        data.Picture = services::PopupHelper::SmthWrongPicture;
        data.Button2Data = {
            "tournaments_smth_wrong_popup_button"_text, [close] {
                if (auto* desk = ProjectContext::GetInstance<services::ProjectZendeskController>())
                    desk->ShowHelpCenter();
                close();
            }};
    }
    windows->Open<ui::QuellPopupController>(std::move(data), {.IsPopup = true});
}

}  // namespace tournaments
