#include "ui/hub/MeWindowController.h"

#include "core/runtime/ScreenUtils.h"

#include <utility>

namespace ui {

// ---- Entries

void MeWindowController::Open(MeWindowSettings settings) {
    _settings = std::move(settings);
    Clear();
    const MeWindowElementsSettings elements = _settings.AppStateSender->GetElementsSettings(*this);
    _defaultElement = elements.DefaultElement;
    std::vector<EntrySettings> entries;
    for (const auto& element : elements.ElementsList) {
        _models.push_back(std::make_unique<MeWindowElementModel>(element));
        entries.push_back(*element);
    }
    GetWindowView().Cards().SetEntries(std::move(entries));
    for (const auto& model : _models) {
        EntryRow& row = RowOf(*model);
        row.SetHasChevron(!core::ScreenUtils::IsTablet());  // there the pane opens beside it
        row.OnClick.Add(*this, [this, pressed = model.get()] { Press(*pressed); });
    }
}

void MeWindowController::Clear() {
    GetWindowView().FinishSlide();
    CloseContent();
    for (const auto& model : std::exchange(_models, {})) {
        if (!model->Content) continue;
        model->Content->OnUnload();
        engine::Destroy(model->Content->GetNode());
    }
}

EntryRow& MeWindowController::RowOf(const MeWindowElementModel& model) const {
    return GetWindowView().Cards().Row(model.Settings->Name());
}

void MeWindowController::Press(MeWindowElementModel& model) {
    const engine::Ref<EntryRow> row = RowOf(model);
    const auto settings = model.Settings;
    if (settings->PressActionDefault) settings->PressActionDefault();
    _settings.AppStateSender->OnClickSound();
    const bool isFree = core::ScreenUtils::IsTablet() || (!_current && !GetWindowView().IsSliding());
    // The action may have filled the hub anew.
    if (row && settings->GetContentTemplateFunc && isFree && &model != _current) OpenContent(model);
}

// ---- Panes

void MeWindowController::OpenContent(MeWindowElementModel& model) {
    if (!MakeContent(model)) return;
    CloseContent();
    _current = &model;
    ShowContent();
    if (core::ScreenUtils::IsTablet()) {
        GetWindowView().FadePaneIn();
        SubscribeContent(IsSubscribed());
    } else {
        GetWindowView().SlidePane(true, [this] { SubscribeContent(IsSubscribed()); });
    }
}

bool MeWindowController::MakeContent(MeWindowElementModel& model) {
    if (model.Content) return true;
    const auto pane = model.Settings->GetContentTemplateFunc();
    if (!pane) return false;
    model.Content = engine::Instantiate(*pane, &GetWindowView().PaneParent()).Get<AbstractWindowContent>();
    model.Content->OnInit(model.Settings->ContentSettings);
    return true;
}

void MeWindowController::ShowContent() {
    MeWindowView& view = GetWindowView();
    view.SetTitle(_current->Settings->LocalizationKeyContentTitle);
    view.SetPanePadding(_current->Settings->CustomContentPadding);
    view.PlacePane(true);
    RowOf(*_current).SetIsSelected(core::ScreenUtils::IsTablet());
    _current->Content->ShowLogic();
}

void MeWindowController::HideContent() {
    if (!_current) return;
    SubscribeContent(false);
    RowOf(*_current).SetIsSelected(false);
    _current->Content->HideLogic();
    GetWindowView().PlacePane(false);
}

void MeWindowController::CloseContent() {
    if (IsShown()) HideContent();  // else it is hidden already
    _current = nullptr;
}

void MeWindowController::SubscribeContent(bool isSubscribed) {
    if (!_current || _isContentSubscribed == isSubscribed) return;
    _isContentSubscribed = isSubscribed;
    if (isSubscribed) {
        _current->Content->OnSubscribe();
    } else {
        _current->Content->OnUnsubscribe();
    }
}

void MeWindowController::OnContentBackClick() {
    if (!_current || GetWindowView().IsSliding()) return;
    if (const auto& action = _current->Settings->PressActionContentBack) action();
    _settings.AppStateSender->OnClickSound();
    SubscribeContent(false);
    GetWindowView().SlidePane(false, [this] { CloseContent(); });
}

void MeWindowController::GoBack() {
    if (_current && !core::ScreenUtils::IsTablet()) return OnContentBackClick();
    _settings.AppStateSender->OnClickSound();
    _settings.AppStateSender->OnBack();
}

// ---- The window's life

void MeWindowController::OnShow(bool playAnimation, Callback onComplete) {
    GetWindowView().ShowTabBar(_settings.TabBarButtons);
    GetWindowView().Cards().Update();
    const bool mayStay = _current && (_current->Settings == _defaultElement || _settings.ShouldReopenContent);
    if (mayStay && _current->IsAvailable()) {
        ShowContent();
    } else {
        _current = nullptr;
        if (core::ScreenUtils::IsTablet()) OpenDefaultContent();
    }
    AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
}

void MeWindowController::OpenDefaultContent() {
    for (const auto& model : _models) {
        if (model->Settings == _defaultElement && model->IsAvailable()) return OpenContent(*model);
    }
}

void MeWindowController::OnHide(bool playAnimation, Callback onComplete) {
    GetWindowView().FinishSlide();
    AbstractWindowController::OnHide(playAnimation, [this, onComplete = std::move(onComplete)] {
        if (!IsShown() && HasView()) HideContent();  // it may have been shown again on its way out
        if (onComplete) onComplete();
    });
}

void MeWindowController::OnSubscribe() {
    _settings.AppStateSender->RequestUpdate.Add(*this, [this] { GetWindowView().Cards().Update(); });
    GetWindowView().BackButton().OnClick.Add(*this, &MeWindowController::OnContentBackClick);
    GetWindowView().Toast().OnSubscribe();
    GetWindowView().TabBar().Subscribe(
        [this](TabBarButtonType type) { _settings.AppStateSender->OnTabBarClick(type); },
        [this] { _settings.AppStateSender->OnClickSound(); });
    Manager().SetOnEscape([this] { GoBack(); });
    if (!GetWindowView().IsSliding()) SubscribeContent(true);
}

void MeWindowController::OnUnsubscribe() {
    _settings.AppStateSender->RequestUpdate.RemoveAll(*this);
    if (!HasView()) return;
    GetWindowView().BackButton().OnClick.RemoveAll(*this);
    GetWindowView().Toast().OnUnsubscribe();
    GetWindowView().TabBar().Unsubscribe();
    SubscribeContent(false);
}

void MeWindowController::OnOrientationChanged(QuellScreenOrientation) {
    if (_current) _current->Content->OnOrientationChanged();
}

}  // namespace ui
