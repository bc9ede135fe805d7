#include "ui/hub/MeWindowController.h"

#include "core/runtime/ScreenUtils.h"

#include <algorithm>
#include <utility>

namespace ui {

bool MeWindowController::MeWindowElementModel::IsAvailable() const {
    return !Settings->GetControlAvailabilityFunc || Settings->GetControlAvailabilityFunc();
}

// ---- Entries

void MeWindowController::Open(MeWindowSettings settings) {
    _settings = std::move(settings);
    Clear();
    const MeWindowElementsSettings elements = _settings.AppStateSender->GetElementsSettings(*this);
    _defaultElement = elements.DefaultElement;
    for (const auto& element : elements.ElementsList) Spawn(element);
}

void MeWindowController::Clear() {
    GetWindowView().FinishSlide();
    HideContent();
    for (const Group& group : std::exchange(_groups, {})) {
        for (const auto& model : group.Models) {
            if (!model->Content) continue;
            model->Content->OnUnload();
            engine::Destroy(model->Content->GetNode());
        }
        if (group.Card) engine::Destroy(*group.Card);
    }
}

MeWindowController::Group& MeWindowController::GroupOf(int id) {
    const auto same = std::find_if(
        _groups.begin(), _groups.end(), [id](const Group& group) { return id > 0 && group.Id == id; });
    if (same != _groups.end()) return *same;
    _groups.push_back({id, GetWindowView().AddCard(), {}});
    return _groups.back();
}

void MeWindowController::Spawn(const MeWindowElementsSettings::Element& element) {
    Group& group = GroupOf(element->GroupId);
    auto& models = group.Models;
    const auto place = std::find_if(models.begin(), models.end(), [&](const auto& other) {
        return other->Settings->GroupOrder > element->GroupOrder;
    });
    const int index = static_cast<int>(place - models.begin());
    auto model = std::make_unique<MeWindowElementModel>();
    model->Settings = element;
    engine::Node& node = engine::Instantiate(*element->ControlTemplate, group.Card.Get());
    node.Name = element->LocalizationKeyTitle;  // so that scripts find it
    node.SetIndex(index);
    model->Control = node.Get<MeWindowControl>();
    model->Control->Fill(*element);
    model->Control->OnClick().Add(*this, [this, pressed = model.get()] { Press(*pressed); });
    models.insert(place, std::move(model));
}

void MeWindowController::UpdateLayout() {
    for (const Group& group : _groups) {
        bool isEmpty = true;
        for (const auto& model : group.Models) {
            const bool isShown = model->IsAvailable();
            model->Control->Show(isShown, !isEmpty);
            if (isShown) isEmpty = false;
        }
        group.Card->SetActive(!isEmpty);
    }
}

void MeWindowController::Press(MeWindowElementModel& model) {
    const engine::Ref<MeWindowControl> control = model.Control;
    const auto settings = model.Settings;
    if (settings->PressActionDefault) settings->PressActionDefault();
    _settings.AppStateSender->OnClickSound();
    const bool isFree = core::ScreenUtils::IsTablet() || (!_current && !GetWindowView().IsSliding());
    // The action may have filled the hub anew.
    if (control && settings->GetContentTemplateFunc && isFree && &model != _current) ShowContent(model);
}

// ---- Panes

void MeWindowController::ShowContent(MeWindowElementModel& model) {
    if (!MakeContent(model)) return;
    HideContent();
    _current = &model;
    MeWindowView& view = GetWindowView();
    view.SetTitle(model.Settings->LocalizationKeyContentTitle);
    model.Content->ShowLogic();
    if (core::ScreenUtils::IsTablet()) {
        model.Control->Select(true);
        view.ShowPane();
        SubscribeContent(IsSubscribed());
    } else {
        view.SlidePane(true, [this] { SubscribeContent(IsSubscribed()); });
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

void MeWindowController::HideContent() {
    if (!_current) return;
    SubscribeContent(false);
    _current->Control->Select(false);
    _current->Content->HideLogic();
    _current = nullptr;
    GetWindowView().PlacePane(false);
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
    GetWindowView().SlidePane(false, [this] { HideContent(); });
}

void MeWindowController::GoBack() {
    if (_current && !core::ScreenUtils::IsTablet()) return OnContentBackClick();
    _settings.AppStateSender->OnClickSound();
    _settings.AppStateSender->OnBack();
}

// ---- The window's life

void MeWindowController::OnShow(bool playAnimation, Callback onComplete) {
    GetWindowView().ShowTabBar(_settings.TabBarButtons);
    UpdateLayout();
    const bool isDefault = _current && _current->Settings == _defaultElement;
    const bool mayStay = _current && (isDefault || _settings.ShouldReopenContent);
    if (!mayStay || !_current->IsAvailable()) HideContent();
    if (!_current && core::ScreenUtils::IsTablet()) ShowDefaultContent();
    AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
}

void MeWindowController::ShowDefaultContent() {
    for (const Group& group : _groups) {
        for (const auto& model : group.Models) {
            if (model->Settings == _defaultElement && model->IsAvailable()) return ShowContent(*model);
        }
    }
}

void MeWindowController::OnHide(bool playAnimation, Callback onComplete) {
    GetWindowView().FinishSlide();
    AbstractWindowController::OnHide(playAnimation, std::move(onComplete));
}

void MeWindowController::OnSubscribe() {
    _settings.AppStateSender->RequestUpdate.Add(*this, &MeWindowController::UpdateLayout);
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
