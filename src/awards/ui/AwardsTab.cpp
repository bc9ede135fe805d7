#include "awards/ui/AwardsTab.h"

#include "awards/AwardsFacade.h"
#include "awards/Reports.h"
#include "awards/ui/AwardShelf.h"
#include "core/container/ProjectContext.h"
#include "engine/net/Reachability.h"
#include "services/features/IDailyChallengeFacade.h"
#include "ui/sound/PlaybackController.h"

#include <algorithm>
#include <utility>

namespace awards {

void AwardsTab::Fields(engine::Visitor& visit) {
    VISIT(_list, _countInRow, _countInWideRow, _note, _empty, _missing, _loading, _title, _text, _retry);
}

void AwardsTab::Show(AwardsFacade& awards, ActiveOptions tab, const std::set<std::uint32_t>& news) {
    _awards = &awards;
    _tab = tab;
    _news = &news;
    _retry->OnClick.Add(*this, &AwardsTab::Retry);
    _list->SetSource(this);
    Refresh();
}

void AwardsTab::Refresh() {
    if (!_awards) return;
    constexpr float wide = 560;  // units
    const int columns = std::max(Get<engine::Rect>()->Size().X >= wide ? _countInWideRow : _countInRow, 1);
    const Shelves shelves{
        _awards->Manager(), _awards->Catalog(), *_news, _awards->Settings().ShowProgressOnZero, columns};
    auto rows = _tab == ActiveOptions::Challenges ? shelves.Challenges() : shelves.Events();
    const bool isSame = rows == _rows && columns == _columns;
    if (!isSame) {
        const bool isSameLength = rows.size() == _rows.size() && columns == _columns;
        _rows = std::move(rows);
        _columns = columns;
        if (isSameLength) {
            _list->Changed(0, RowCount());  // the list stays scrolled to the same place
        } else {
            _list->Recounted();
        }
    }
    _note->SetActive(_rows.empty());
    if (_rows.empty()) ShowNote();
}

bool AwardsTab::LacksPictures() const {
    return std::ranges::any_of(GetNode().AllBelow<AwardPicture>(), [](const AwardPicture* picture) {
        return picture->IsAwake() && picture->GetState() == AwardPicture::State::Failed;
    });
}

void AwardsTab::FillRow(int row, engine::Node& node) {
    if (auto* shelf = node.Get<AwardShelf>())
        return shelf->Fill(Row(row), _columns, [this](const ShelfAward& award) { Open(award); });
    node.Below<core::LocalizedSdfTextField>()->SetText(Row(row).Year);
}

void AwardsTab::Open(const ShelfAward& award) const {
    auto& daily = *core::ProjectContext::GetInstance<services::IDailyChallengeFacade>();
    if (!award.IsCup || !daily.OpenCalendar(award.Year, award.Month)) return;
    ui::Playback().PlaySound(ui::SoundType::button_click);
    Analytics.Send("g_awards_action", {"dc_calendar"});
}

void AwardsTab::ShowNote() {
    const auto& catalog = _awards->Catalog();
    const bool isEmpty = catalog.IsLoaded() && _tab == ActiveOptions::Events;
    const bool isOffline = engine::IsOffline();
    const bool isLoading = !isEmpty && !isOffline && catalog.IsUpdating() && !catalog.IsLoaded();
    _empty->SetActive(isEmpty);
    _loading->SetActive(isLoading);
    _missing->SetActive(!isLoading);
    _retry->GetNode().SetActive(!isEmpty);
    const std::string key = isOffline ? "um_awards_toast_network_no_" : "um_awards_toast_network_bad_";
    _title->SetKey(isEmpty ? "awards_events_empty_title"_text : key + "title");
    _text->SetKey(isEmpty ? "awards_events_empty_text"_text : key + "desc");
}

void AwardsTab::Retry() {
    auto& catalog = _awards->Catalog();
    if (catalog.IsUpdating()) return;
    ui::Playback().PlaySound(ui::SoundType::button_click);
    if (!catalog.IsLoaded()) Analytics.Send("g_awards_action", {"retry"});
    _awards->AskAgain();
    Refresh();
}

}  // namespace awards
