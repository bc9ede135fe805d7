#include "tournaments/ui/popups/PopupFrame.h"

#include "engine/draw/Image.h"
#include "tournaments/reports/TournamentReports.h"
#include "tournaments/ui/Visit.h"

namespace tournaments {

PopupFrame::PopupFrame(const TournamentsFacade& tournaments,
    const StandingsState& standings,
    std::string screen,
    std::string_view placement)
    : _tournament(standings.Name), _screen(std::move(screen)),
      _placement(placement.empty() ? TopScreen() : std::string(placement)), _content(standings.Look.Content),
      _windows(standings.Look.Windows), _sortingOrder(tournaments.Settings().PopUpSortingOrder) {}

ui::ContentPopupData PopupFrame::Data(std::string screenId) const {
    ui::ContentPopupData data{.ScreenId = std::move(screenId), .Feature = _content};
    if (_sortingOrder >= 0) data.SortingOrder = _sortingOrder;
    return data;
}

// ---- Reports for analytics

std::string PopupFrame::ScreenOf(int page) const {
    return page == 0 ? _screen : _screen + std::to_string(page);
}

void PopupFrame::ReportSeen(int page) const {
    Analytics.Send("tournaments_screen", {_tournament, ModuleVersion, ScreenOf(page), _placement});
}

void PopupFrame::Report(std::string_view action, int page) const {
    Analytics.Send("tournaments_screen_action", {_tournament, ModuleVersion, action, ScreenOf(page)});
}

void PopupFrame::ReportTurn(int page, int from) const {
    if (page != from) Report(page > from ? "continue" : "back", from + 1);
}

ui::Callback PopupFrame::Reporting(std::string action) const {
    return [frame = *this, action = std::move(action)] { frame.Report(action); };
}

void PutPictures(const engine::Node& content, const TournamentLook& look) {
    const std::pair<const char*, std::shared_ptr<const engine::Sprite>> places[] = {
        {"banner", look.Banner}, {"left", look.Left}, {"right", look.Right}};
    for (const auto& [name, picture] : places) {
        engine::Node* place = content.Find(name);
        if (!place) continue;
        place->SetActive(picture != nullptr);
        place->GetOrAdd<engine::Image>().SetSprite(picture);
    }
}

}  // namespace tournaments
