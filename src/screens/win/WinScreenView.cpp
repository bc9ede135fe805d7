#include "screens/win/WinScreenView.h"

#include <algorithm>
#include <utility>

namespace screens {

namespace {

// Shares of the card's height: the edges around the board's picture, and the card's least width. The card's
// template uses the same share for the edges.
constexpr float Edges = 24.0f / 210, Narrowest = 120.0f / 210;

/// Fills a place of the screen from a template, and removes what an earlier level had there.
void PutInto(engine::Node& place,
    const std::shared_ptr<const engine::Template>& content,
    const std::function<void(engine::Node&)>& fill) {
    while (!place.Children().empty()) engine::Destroy(*place.Children().back());
    place.SetActive(content != nullptr);
    if (!content) return;
    engine::Node& made = engine::Instantiate(*content, &place);
    if (fill) fill(made);
}

}  // namespace

void WinScreenView::Fields(engine::Visitor& visit) {
    AbstractWindowView::Fields(visit);
    VISIT(_animator, _gamePreview, _card, _title, _line, _rays, _mark, _ownPicture, _cards, _buttons);
}

ui::QuellAnimatedButton& WinScreenView::Button(services::WinScreenButtonType type) {
    return *_buttons->Find(engine::NameOf(type))->Get<ui::QuellAnimatedButton>();
}

void WinScreenView::Apply(const services::ResultLook& look) {
    Get<core::FeatureScope>()->Use(look.Feature);
    _animator->HasConfetti = look.HasConfetti;
    _cards->KeepsOrientation = look.KeepsOrientation;
    _rays->Get<ui::ThemedColor>()->SetColorKey(look.RaysKey);
    _rays->LeaveOutBelow(look.Mark ? 3 : 0);
    _title->SetKey(look.TitleKey, look.TitleValues);
    _line->GetNode().SetActive(!look.LineKey.empty());
    if (!look.LineKey.empty()) _line->SetKey(look.LineKey, look.LineValues);
    PutInto(*_mark, look.Mark, look.FillMark);
    PutInto(*_ownPicture, look.Picture, look.FillPicture);
    _gamePreview->GetNode().SetActive(!look.Picture);

    for (const auto& [type, name] : engine::NamesOf<services::WinScreenButtonType>()) {
        ui::QuellAnimatedButton& button = Button(type);
        button.GetNode().SetActive(look.Buttons.contains(type));
        const auto text = look.ButtonTextKeys.find(type);
        if (text == look.ButtonTextKeys.end()) continue;
        button.Text().SetKey(text->second);
        button.Note().GetNode().SetActive(false);  // the note would still name the next level
    }
}

void WinScreenView::ApplyLevelPreview(gameplay::WinPicture picture) {
    _gamePreview->SetTexture(picture.Board);
    _card->Aspect = std::max(Edges + (1 - Edges) * picture.Width, Narrowest);
    _picture = std::move(picture);
}

void WinScreenView::Land() {
    _animator->AnimateAfterInter([this] { _cards->Reveal(); });
}

void WinScreenView::PlayShow(ui::Callback showLogic, ui::Callback onComplete) {
    _animator->AnimateBeforeInter(
        _picture.Sheet.Get(), showLogic, [this, onComplete = std::move(onComplete)] {
            InterPlacementReached.Raise();
            onComplete();
        });
    if (_picture.PlayArrowsAppear) _picture.PlayArrowsAppear();
}

void WinScreenView::PlayHide(ui::Callback hideLogic, ui::Callback onComplete) {
    _animator->PlayHide(std::move(hideLogic), std::move(onComplete));
}

}  // namespace screens
