#pragma once

#include "engine/draw/Canvas.h"
#include "engine/input/Button.h"
#include "ui/windows/AbstractWindowController.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <optional>
#include <string>

namespace ui {

/// Covers the screen while a feature waits for its content; whoever opened it closes it again:
///   windows.Open<LoadingScreen>([this] { StopLoading(); });
class LoadingScreen final : public AbstractWindowViewController, public IOpen<Callback> {
public:
    static void Fields(LoadingScreen& self, engine::Visitor& visit);

    std::string ScreenId() const override { return "loading_screen"; }
    /// The callback runs once, when the screen goes, whoever closes it.
    void Open(Callback onClosed) override { _screenClosed = std::move(onClosed); }

protected:
    void OnInit() override;
    void HideLogic(const Callback& onComplete) override;

private:
    engine::Ref<engine::Button> _backButton;
    Callback _screenClosed;
};

/// What a loading screen tells its opener.
struct QuellLoadingScreenData {
    Callback OnBackButtonClick = {};  // the button or the back key
    Callback OnClose = {};            // it starts to go
    Callback OnShow = {};
    Callback OnSubscribe = {};
    Callback OnUnsubscribe = {};
    std::string ScreenId = "quell_loading_screen";
    std::optional<int> SortingOrder = {};         // none: as it stands
    bool NeedBackInvokeOnBackButtonClick = true;  // going back closes it before its opener hears of it
};

class QuellLoadingScreenView final : public AbstractWindowView {
public:
    static void Fields(QuellLoadingScreenView& self, engine::Visitor& visit);

    void OnSubscribe(const Callback& onBack);
    void SetSortingOrder(int order);

private:
    void OnUnsubscribe() override;

    engine::Ref<engine::Button> _backButton;
    engine::Ref<engine::Canvas> _canvas;
};

/// The loading screen for openers that follow its every step.
class QuellLoadingScreenController final : public AbstractWindowController<QuellLoadingScreenView>,
                                           public IOpen<QuellLoadingScreenData> {
public:
    std::string ScreenId() const override { return _data.ScreenId; }
    void Open(QuellLoadingScreenData data) override;

protected:
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void OnShow(bool playAnimation, Callback onComplete) override;
    void OnHide(bool playAnimation, Callback onComplete) override;

private:
    void GoBack();

    QuellLoadingScreenData _data;
};

}  // namespace ui
