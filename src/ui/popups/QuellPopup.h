#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowController.h"

#include <optional>
#include <string>

namespace ui {

struct QuellPopupButtonData {
    engine::TextKey ButtonTextKey;
    Callback ButtonClick = {};
};

/// A question or a message, as keys of the game's own texts. The popup doesn't close itself. Its actions do,
/// usually by `windows.Back()`.
struct QuellPopupData {
    engine::TextKey TitleKey;
    engine::TextKey TextKey;
    std::string ScreenId;
    QuellPopupButtonData Button1Data;
    std::optional<QuellPopupButtonData> Button2Data = {};
    std::string Picture = {};  // a picture for the message
    /// The function of the back key. If it is missing, the key does the same as the first button. An empty
    /// function does nothing.
    std::optional<Callback> BackButtonClick = {};
    std::optional<int> SortingOrder = {};  // windows with a higher number are drawn above the popup
};

class QuellPopupView final : public AbstractWindowView {
public:
    void Fields(engine::Visitor& visit);

    void Fill(const QuellPopupData& data);
    /// Connects the buttons with their actions. Before this call, taps on the buttons do nothing.
    void Follow(const QuellPopupData& data);
    void Unfollow();

private:
    engine::Ref<engine::Canvas> _rootCanvas;
    engine::Ref<engine::Node> _plate;  // the plate behind the picture; hidden without a picture
    engine::Ref<engine::Image> _picture;
    engine::Ref<core::LocalizedSdfTextField> _title, _text;
    engine::Ref<QuellAnimatedButton> _button1, _button2;
};

/// The window for short messages and questions. While it is on top, it keeps its message, and a second one is
/// dropped.
///   windows.Open<QuellPopupController>({.TitleKey = "restart_popup_title",
///                                       .TextKey = "restart_popup_body",
///                                       .ScreenId = "restart",
///                                       .Button1Data = {"common_ok", [&] { windows.Back(); }}},
///       {.IsPopup = true});
class QuellPopupController final : public AbstractWindowController<QuellPopupView>,
                                   public IOpen<QuellPopupData> {
public:
    std::string ScreenId() const override { return _data ? _data->ScreenId : std::string(); }
    void Open(QuellPopupData data) override;

protected:
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void OnShow(bool playAnimation, Callback onComplete) override;
    void OnHide(bool playAnimation, Callback onComplete) override;
    void OnEscape() override;

private:
    // The present message. It is dropped when the popup closes, because the actions of its buttons must not
    // exist longer than the objects that they use.
    std::optional<QuellPopupData> _data;
    /// Whether an older message is still open below this one in the list of windows. Its data is gone.
    bool _hasOlderQuestion = false;
};

}  // namespace ui
