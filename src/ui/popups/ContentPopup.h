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

/// A button of a popup. Its action runs before the popup closes, which it does by itself.
struct PopupButton {
    engine::TextKey TextKey;
    Callback Click = {};
};

/// What any popup of a feature may have. What is left out isn't there.
struct ContentPopupData {
    std::string ScreenId;
    /// The feature's own texts, colors and sounds.
    std::shared_ptr<const core::FeatureContent> Feature = {};
    engine::TextKey TitleKey = {};
    engine::TextKey TextKey = {};
    std::vector<std::string> TextValues = {};  // for both
    /// The feature's own picture or controls, from side to side: what keeps its own width lies below its
    /// root. Its layout says how high it is; code may fill it once it is made.
    std::shared_ptr<const engine::Template> Content = {};
    std::function<void(engine::Node&)> FillContent = {};
    /// A countdown to that moment, in UTC.
    std::optional<engine::Date> End = {};
    core::ServerClock Clock = {};
    PopupButton Button;
    std::optional<PopupButton> SecondButton = {};
    /// A cross in the corner, and what it does besides closing.
    std::optional<Callback> Cross = {};
    /// What the back key does besides closing. None: what the cross does, else the last button.
    std::optional<Callback> BackKey = {};
    /// The popup has gone, whoever closed it. What follows it opens here, before anybody else has a turn.
    Callback OnClosed = {};
    std::optional<int> SortingOrder = {};  // above or below other canvases
};

/// The frame of all popups that features fill: title, content, countdown, text, buttons. Those that come from
/// it add their own record. Whoever opens one hears of each step by its callbacks.
class ContentPopup : public AbstractWindowViewController {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return _popup.ScreenId; }

protected:
    void Fill(ContentPopupData data);
    const ContentPopupData& Popup() const { return _popup; }

    // ---- What the kinds change
    void ShowTexts(
        const engine::TextKey& titleKey, const engine::TextKey& textKey, std::vector<std::string> values);
    void ShowButton(const engine::TextKey& textKey);
    /// On the countdown's place: a text beside its clock.
    void ShowTime(const engine::TextKey& textKey);
    /// The content goes from edge to edge above the title, not between title and text.
    void PutContentFirst(bool isFirst);
    engine::Node& ContentFrame() const { return _frame->GetNode(); }
    /// None: the panel is a plain card.
    void Paint(std::vector<GradientStop> stops, float angle);
    /// Behind all else on the panel: in the middle and as high as the panel.
    engine::Node& PutBehind(const engine::Template& background);

    /// With the click's sound and its action.
    void CloseBy(const Callback& action);
    void PlayClick() const;

    void OnInit() override;
    void OnSubscribe() override;
    void AfterHide() override;
    virtual void OnButton() { CloseBy(_popup.Button.Click); }
    virtual void OnSecondButton() { CloseBy(_popup.SecondButton->Click); }
    virtual void OnBackKey();
    /// False once it is closed; covered by a screen it is still open.
    virtual bool IsOpen() const = 0;

private:
    void FillContent();

    engine::Ref<core::LocalizedSdfTextField> _title, _text;
    engine::Ref<engine::Column> _panel;
    engine::Ref<engine::Column> _frame;  // holds the content
    engine::Ref<Gradient> _ground;
    engine::Ref<engine::Node> _time;
    engine::Ref<Countdown> _countdown;
    engine::Ref<QuellAnimatedButton> _button, _secondButton, _cross;

    ContentPopupData _popup;
    engine::Ref<engine::Node> _content;
    core::Deadline _end;
};

}  // namespace ui
