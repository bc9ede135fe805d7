#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/Deadline.h"
#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"
#include "engine/draw/Canvas.h"
#include "engine/layout/RowColumn.h"
#include "engine/scene/Template.h"
#include "ui/effects/Gradient.h"
#include "ui/kit/Countdown.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"
#include "ui/windows/InTurn.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace ui {

/// A button of a popup. Its action runs first, then the popup closes by itself. The action opens a window by
/// `OpenNext`, or the popup would stay open below that window.
struct PopupButton {
    engine::TextKey TextKey;
    Callback Click = {};
};

/// The parts that every popup of a feature can have. Missing parts aren't shown.
struct ContentPopupData {
    std::string ScreenId;
    /// The feature's own texts, colors and sounds.
    std::shared_ptr<const core::FeatureContent> Feature = {};
    engine::TextKey TitleKey = {};
    engine::TextKey TextKey = {};
    std::vector<std::string> TextValues = {};  // the values for the placeholders in title and text
    /// The feature's own picture or controls. They get the panel's full width. A part with its own width must
    /// be below the template's root. The template's layout sets the height. `FillContent` is called with the
    /// content after it is made.
    std::shared_ptr<const engine::Template> Content = {};
    std::function<void(engine::Node&)> FillContent = {};
    /// The popup shows a countdown to this time, in UTC or local.
    std::optional<engine::Date> End = {};
    core::ServerClock Clock = {};
    PopupButton Button;
    std::optional<PopupButton> SecondButton = {};
    /// The function of the cross in the corner. Afterwards the popup closes. None: there is no cross.
    std::optional<Callback> Cross = {};
    /// The function of the back key. Afterwards the popup closes. None: the key does the same as the cross,
    /// or as the last button.
    std::optional<Callback> BackKey = {};
    bool IsClosedByBackKey = true;
    /// Called after the popup is closed, in any way. This function can open the window that follows, before
    /// other popups get their turn.
    Callback OnClosed = {};
    std::optional<int> SortingOrder = {};  // windows with a higher number are drawn above the popup
};

/// The base of all popups that features fill: title, content, countdown, text, buttons. Derived popups add
/// their own record. Callbacks tell the caller what happens.
class ContentPopup : public AbstractWindowViewController {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return _popup.ScreenId; }

protected:
    void Fill(ContentPopupData data);
    const ContentPopupData& Popup() const { return _popup; }

    // ---- Functions with which derived popups change their look
    void ShowTexts(
        const engine::TextKey& titleKey, const engine::TextKey& textKey, std::vector<std::string> values);
    void ShowButton(const engine::TextKey& textKey);
    /// Shows a text in place of the countdown, beside the same picture of a clock.
    void ShowTime(const engine::TextKey& textKey);
    /// True: the content is above the title and has the panel's full width. False: it is between title and
    /// text.
    void PutContentFirst(bool isFirst);
    engine::Node& ContentFrame() const { return _frame->GetNode(); }
    /// Sets the colors of the panel. Without colors the panel is a plain card.
    void Paint(std::vector<GradientStop> stops, float angle);
    /// Puts a picture behind everything else on the panel, in the middle and as high as the panel.
    engine::Node& PutBehind(const engine::Template& background);

    /// Plays the sound of a tap, runs the action and closes the popup.
    void CloseBy(const Callback& action);
    void PlayClick() const;

    void OnInit() override;
    void AfterHide() override;
    virtual void OnButton() { CloseBy(_popup.Button.Click); }
    virtual void OnSecondButton() { CloseBy(_popup.SecondButton->Click); }
    void OnEscape() override;
    /// False once the popup is closed. A popup that is covered by a screen is still open.
    virtual bool IsOpen() const = 0;

private:
    void FillContent();

    engine::Ref<core::LocalizedSdfTextField> _title, _text;
    engine::Ref<engine::Column> _panel;
    engine::Ref<engine::Column> _frame;  // contains the content
    engine::Ref<Gradient> _ground;
    engine::Ref<engine::Node> _time;
    engine::Ref<Countdown> _countdown;
    engine::Ref<QuellAnimatedButton> _button, _secondButton, _cross;

    ContentPopupData _popup;
    engine::Ref<engine::Node> _content;
    core::Deadline _end;
};

}  // namespace ui
