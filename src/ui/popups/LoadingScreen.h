#pragma once

#include "engine/draw/Canvas.h"
#include "engine/input/Button.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <optional>
#include <string>

namespace ui {

/// What a loading screen tells its opener.
struct QuellLoadingScreenData {
    Callback OnBackButtonClick = {};  // the button or the back key
    Callback OnClose = {};            // it goes, whoever closes it
    Callback OnShow = {};
    Callback OnSubscribe = {};
    Callback OnUnsubscribe = {};
    std::string ScreenId = "loading_screen";
    std::optional<int> SortingOrder = {};         // none: as it stands
    bool NeedBackInvokeOnBackButtonClick = true;  // going back closes it before its opener hears of it
};

/// Covers the screen while a feature waits for its content; whoever opened it closes it again:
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
    void AfterShow() override;
    void HideLogic(const Callback& onComplete) override;

private:
    void GoBack();

    engine::Ref<engine::Button> _backButton;
    QuellLoadingScreenData _data;
};

}  // namespace ui
