#pragma once

#include "engine/draw/Canvas.h"
#include "engine/input/Button.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <optional>
#include <string>

namespace ui {

/// The functions that a loading screen calls.
struct QuellLoadingScreenData {
    Callback OnBackButtonClick = {};  // the player presses the button or the back key
    Callback OnClose = {};            // the screen closes, for any reason
    Callback OnShow = {};
    Callback OnSubscribe = {};
    Callback OnUnsubscribe = {};
    std::string ScreenId = "loading_screen";
    // Windows with a higher number are drawn above this screen. None: the last opening's number stays.
    std::optional<int> SortingOrder = {};
    // Closes the screen when the player goes back, before `OnBackButtonClick` is called.
    bool NeedBackInvokeOnBackButtonClick = true;
};

/// Covers the screen while a feature waits for its content. The code that opens it also closes it:
///   windows.Open<LoadingScreen>({.OnClose = [this] { StopLoading(); }});
class LoadingScreen final : public AbstractWindowViewController, public IOpen<QuellLoadingScreenData> {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return _data.ScreenId; }
    void Open(QuellLoadingScreenData data) override;

protected:
    void OnInit() override;
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void ShowLogic(const Callback& onComplete) override;
    void HideLogic(const Callback& onComplete) override;
    void OnEscape() override { GoBack(); }

private:
    void GoBack();

    engine::Ref<engine::Button> _backButton;
    QuellLoadingScreenData _data;
};

}  // namespace ui
