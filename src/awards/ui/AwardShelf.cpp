#include "awards/ui/AwardShelf.h"

#include "core/localization/AsWritten.h"
#include "engine/input/Slider.h"
#include "engine/scene/Clone.h"

#include <algorithm>

namespace awards {

namespace {

constexpr float BoxWidth = 160, BoxHeight = 156, CrownHeight = 25;  // the size of an AwardPicture
constexpr float BarHeight = 9;  // the bar of a cup to come, between its texts
constexpr float ShareOfCell = 0.84f, Largest = 0.8f;

/// The height of the texts below an award, with the space under them.
float TextsHeight(float scale) {
    return 36 + 60 * scale;
}

}  // namespace

void AwardCell::Fields(engine::Visitor& visit) {
    VISIT(_button, _picture, _new, _star, _starToCome, _texts, _bar, _title, _line);
}

void AwardCell::OnCreate() {
    _picture->StateChanged.Add(*this, &AwardCell::FollowPicture);
    FollowPicture();
}

void AwardCell::Fill(const ShelfAward& award) {
    _award = award;
    core::ShowAsWritten(*_title, award.Title);
    _line->SetText(award.Line);
    _star->SetActive(award.IsCup && award.Look.IsWon);
    _starToCome->SetActive(award.IsCup && !award.Look.IsWon);
    _bar->SetActive(award.Progress.has_value());
    _bar->Below<engine::Slider>()->SetValue(award.Progress.value_or(0));
    _picture->Show(award.Id, award.Look);
}

void AwardCell::FollowPicture() {
    const bool isShown = _picture->GetState() == AwardPicture::State::Shown;
    _texts->SetActive(isShown);
    _new->SetActive(isShown && _award.IsNew);
    _button->GetNode().SetActive(isShown && _award.IsCup);
}

void AwardCell::SetScale(float scale) {
    _picture->GetNode().Scale = {scale, scale};
    engine::RectOf(*_new).Pos.Y = BoxHeight * scale - 3;
}

void AwardShelf::Fields(engine::Visitor& visit) {
    VISIT(_cell, _parent, _board);
}

void AwardShelf::Fill(
    const ShelfRow& row, int columns, const std::function<void(const ShelfAward&)>& tapped) {
    _columns = std::max(columns, 1);
    _hasCrowns = std::ranges::any_of(row.Awards, [](const ShelfAward& award) { return !award.IsCup; });
    while (_cells.size() < row.Awards.size()) {
        AwardCell& cell = *engine::Instantiate(*_cell, &*_parent).Get<AwardCell>();
        cell.Button().OnClick.Add(*this, [&cell, tapped] { tapped(cell.Award()); });
        _cells.push_back(cell);
    }
    for (std::size_t i = 0; i < _cells.size(); ++i) {
        const bool isUsed = i < row.Awards.size();
        _cells[i]->GetNode().SetActive(isUsed);
        if (isUsed) _cells[i]->Fill(row.Awards[i]);
    }
    Place();
}

void AwardShelf::Place() {
    const float width = engine::RectOf(*_parent).Size().X / static_cast<float>(_columns);
    const float scale = std::min(Largest, width * ShareOfCell / BoxWidth);
    const float height = (BoxHeight + (_hasCrowns ? CrownHeight : 0)) * scale;
    Get<engine::LayoutElement>()->Preferred.Y = height + TextsHeight(scale) + (_hasCrowns ? 0 : BarHeight);
    _board->Pos.Y = -height;
    for (std::size_t i = 0; i < _cells.size(); ++i) {
        engine::Rect& place = engine::RectOf(_cells[i]->GetNode());
        place.PinTo(engine::Edge::Left, width * static_cast<float>(i), width);
        place.Pos.Y = -height;
        _cells[i]->SetScale(scale);
    }
}

}  // namespace awards
