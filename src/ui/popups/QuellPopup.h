#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowController.h"
#include "ui/windows/InTurn.h"

#include <optional>
#include <string>

namespace ui {

struct QuellPopupButtonData {
    engine::TextKey ButtonTextKey;
    Callback ButtonClick = {};
};

/// A question or a message, as text keys. The popup never closes itself: its actions do, mostly by
/// `windows.Back()`.
struct QuellPopupData {
    engine::TextKey TitleKey;
    engine::TextKey TextKey;
    std::string ScreenId;
    QuellPopupButtonData Button1Data;
    std::optional<QuellPopupButtonData> Button2Data = {};
    std::string Picture = {};  // a sprite that tells it without words
    /// The back key. Left out, it does what the first button does; an empty function does nothing.
    std::optional<Callback> BackButtonClick = {};
    std::optional<int> SortingOrder = {};  // above or below other canvases
};

class QuellPopupView final : public AbstractWindowView {
public:
    void Fields(engine::Visitor& visit);

    void Fill(const QuellPopupData& data);
    /// Until then nobody hears its buttons.
    void Follow(const QuellPopupData& data);
    void Unfollow();

private:
    engine::Ref<engine::Canvas> _rootCanvas;
    engine::Ref<engine::Node> _plate;  // only there with a picture
    engine::Ref<engine::Image> _picture;
    engine::Ref<core::LocalizedSdfTextField> _title, _text;
    engine::Ref<QuellAnimatedButton> _button1, _button2;
};

/// The one window for short messages and confirmations. A second one waits until the first is answered; the
/// same once more says nothing new.
///   windows.Open<QuellPopupController>({.TitleKey = "restart_popup_title",
///                                       .TextKey = "restart_popup_body",
///                                       .ScreenId = "restart",
///                                       .Button1Data = {"common_ok", [&] { windows.Back(); }}},
///       {.IsPopup = true});
class QuellPopupController final
    : public InTurn<QuellPopupController, AbstractWindowController<QuellPopupView>, QuellPopupData> {
public:
    std::string ScreenId() const override { return _data ? _data->ScreenId : std::string(); }

protected:
    void Take(QuellPopupData data) override;
    bool IsNews(const QuellPopupData& data) const override;
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void OnShow(bool playAnimation, Callback onComplete) override;
    void OnHide(bool playAnimation, Callback onComplete) override;

private:
    std::optional<QuellPopupData> _data;  // until it is closed: its actions must not outlive their owners
    bool _hasOlderQuestion = false;       // further down among the open windows; its data is lost
};

}  // namespace ui
