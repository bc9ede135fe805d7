#include "ui/popups/ContentPopup.h"

#include "engine/layout/LayoutElement.h"
#include "ui/sound/PlaybackController.h"
#include "ui/themes/ThemedComponents.h"

#include <utility>

namespace ui {

namespace {

// Distances in the popup, in units: between the parts, below a title, and around a content between title and
// text.
constexpr float TopPadding = 30;
constexpr float BelowCross = 44;
constexpr float BelowFirstContent = 20;
constexpr engine::Edges AroundContent{24, 24, 16, 0};

void ShowOrHide(
    core::LocalizedSdfTextField& field, const std::string& key, std::vector<std::string> values = {}) {
    field.GetNode().SetActive(!key.empty());
    if (!key.empty()) field.SetKey(key, std::move(values));
}

}  // namespace

void ContentPopup::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_panel, _ground, _title, _frame, _time, _countdown, _text, _button, _secondButton, _cross);
}

// ---- Filling the popup

void ContentPopup::Fill(ContentPopupData data) {
    _popup = std::move(data);
    // The popup may still have the texts of another feature. They must go first, or their keys would be
    // searched in the new feature.
    if (_content) engine::Destroy(*_content);
    for (auto* text : {_title.Get(), _text.Get(), &_button->Text(), &_secondButton->Text()})
        text->SetText({});
    Get<core::FeatureScope>()->Use(_popup.Feature);
    Get<engine::Canvas>()->Order = _popup.SortingOrder;
    ShowTexts(_popup.TitleKey, _popup.TextKey, _popup.TextValues);
    ShowButton(_popup.Button.TextKey);
    _secondButton->GetNode().SetActive(_popup.SecondButton.has_value());
    if (_popup.SecondButton) _secondButton->Text().SetKey(_popup.SecondButton->TextKey);
    _cross->GetNode().SetActive(_popup.Cross.has_value());

    _time->SetActive(_popup.End.has_value());
    _end.Stop();
    if (_popup.End) {
        _end.Start(*_popup.End, {}, _popup.Clock);
        _countdown->Follow(_end);
    }
    PutContentFirst(false);
    FillContent();
}

void ContentPopup::FillContent() {
    ContentFrame().SetActive(_popup.Content != nullptr);
    if (!_popup.Content) return;
    _content = engine::Instantiate(*_popup.Content, &ContentFrame());
    if (_popup.FillContent) _popup.FillContent(*_content);
}

void ContentPopup::ShowTexts(
    const engine::TextKey& titleKey, const engine::TextKey& textKey, std::vector<std::string> values) {
    ShowOrHide(*_title, titleKey, values);
    ShowOrHide(*_text, textKey, std::move(values));
}

void ContentPopup::ShowButton(const engine::TextKey& textKey) {
    _button->Text().SetKey(textKey);
}

void ContentPopup::ShowTime(const engine::TextKey& textKey) {
    _time->SetActive(!textKey.empty());
    if (!textKey.empty()) _countdown->Get<core::LocalizedSdfTextField>()->SetKey(textKey);
}

void ContentPopup::PutContentFirst(bool isFirst) {
    ContentFrame().SetIndex(isFirst ? 0 : 1);
    _frame->Padding = isFirst ? engine::Edges{0, 0, 0, BelowFirstContent} : AroundContent;
    _panel->Padding.Top = isFirst ? 0 : _popup.Cross ? BelowCross : TopPadding;
}

void ContentPopup::Paint(std::vector<GradientStop> stops, float angle) {
    _ground->GetNode().GetOrAdd<ThemedColor>().SetColorKey(
        stops.empty() ? "popup_background"_color : "white"_color);
    _ground->Angle = angle;
    _ground->SetStops(std::move(stops));
}

engine::Node& ContentPopup::PutBehind(const engine::Template& background) {
    engine::Node& node = engine::Instantiate(background, &_panel->GetNode());
    node.GetOrAdd<engine::LayoutElement>().Ignore = true;
    node.SetFirst();
    engine::Rect& rect = engine::RectOf(node);
    rect.Anchors = {{0.5f, 0}, {0.5f, 1}};
    rect.SizeDelta.Y = 0;
    return node;
}

// ---- Closing the popup

void ContentPopup::OnInit() {
    _button->OnClick.Add(*this, [this] { OnButton(); });
    _secondButton->OnClick.Add(*this, [this] { OnSecondButton(); });
    _cross->OnClick.Add(*this, [this] { CloseBy(*_popup.Cross); });
}

void ContentPopup::OnEscape() {
    if (!_popup.IsClosedByBackKey) return;
    if (_popup.BackKey) return CloseBy(*_popup.BackKey);
    if (_popup.Cross) return CloseBy(*_popup.Cross);
    CloseBy(_popup.SecondButton ? _popup.SecondButton->Click : _popup.Button.Click);
}

void ContentPopup::CloseBy(const Callback& action) {
    const Callback own = action;  // the function may open the popup again with new data
    PlayClick();
    if (own) own();
    Manager().Back();
}

void ContentPopup::PlayClick() const {
    Playback().PlaySound(GetNode(), "button_click");
}

void ContentPopup::AfterHide() {
    if (IsOpen()) return;
    _end.Stop();
    if (_content) engine::Destroy(*_content);
    if (Callback closed = std::exchange(_popup, {}).OnClosed) Manager().OpenNext(std::move(closed));
}

}  // namespace ui
