#include "events/postcard/LevelPreview.h"

#include <utility>

namespace events::postcard {

void LevelPreview::Open(ILevelPreviewController* preview, engine::Node& screen) {
    _preview = preview;
    _cell = nullptr;
    if (_preview) _preview->OnScreenShow(screen);
}

void LevelPreview::Close() {
    const auto preview = std::exchange(_preview, nullptr);
    if (!preview) return;
    preview->OnScreenHide();
    preview->DoFinalize();
}

void LevelPreview::Subscribe(std::function<void()> click) {
    if (_preview) _preview->Subscribe(std::move(click));
}

void LevelPreview::Unsubscribe() {
    if (!_preview) return;
    _preview->Unsubscribe();
    _preview->HideAnimation(true);
}

void LevelPreview::Choose(const CellPlace& place, const CellState& cell, const Postcard& card) {
    const PostcardCell& shown = card.Cell(place.Cell);
    if (!_preview || std::exchange(_cell, &shown) == &shown) return;
    _levelId = cell.LevelId;
    _preview->SetData({.LevelId = cell.LevelId,
        .Stage = static_cast<std::uint32_t>(place.Card),
        .Difficulty = cell.Difficulty,
        .Metadata = cell.Meta,
        .Target = engine::RectOf(shown.GetNode()),
        .AdditionalTarget = shown.Mark(),
        .AreaRt = card.Area(),
        .Scale = shown.Scale(),
        .IsNewLevel = cell.Progress <= 0});
}

void LevelPreview::ShowChosen() {
    if (_preview && _cell) _preview->ChangeView(true);
}

void LevelPreview::TapCell(bool isOther) {
    if (!_preview) return;
    if (isOther || _preview->CurrentLevelId() != _levelId) return _preview->ChangeView(true);
    if (_preview->IsShown()) return _preview->HideAnimation(true);
    _preview->ShowAnimation(true);
}

void LevelPreview::TurnTo(std::size_t card) {
    if (!_preview || !_cell) return;
    if (_preview->Stage() == card) {
        _preview->ShowAnimation(true);
    } else {
        _preview->HideAnimation(true);
    }
}

void LevelPreview::Hide() {
    if (_preview) _preview->HideAnimation(true);
}

}  // namespace events::postcard
