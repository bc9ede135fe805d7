#include "ui/hub/MeWindowController.h"

#include "core/runtime/ScreenUtils.h"

#include <algorithm>
#include <utility>

namespace ui {

// ---- The entries of the Me hub

void MeWindowController::Open(MeWindowSettings settings) {
    _settings = std::move(settings);
    const MeWindowElementsSettings elements = _settings.AppStateSender->GetElementsSettings(*this);
    _defaultElement = elements.DefaultElement;
    SetElements(elements.ElementsList);
    GetWindowView().ScrollToTop();
}

void MeWindowController::SetElements(const std::vector<Element>& elements) {
    GetWindowView().FinishSlide();
    std::vector<std::unique_ptr<MeWindowElementModel>> models;
    std::vector<EntrySettings> entries;
    for (const Element& element : elements) {
        const auto known = std::ranges::find(_models, element, &MeWindowElementModel::Settings);
        if (known == _models.end()) {
            models.push_back(std::make_unique<MeWindowElementModel>(MeWindowElementModel{element, {}}));
        } else {
            models.push_back(std::move(*known));
            _models.erase(known);
        }
        entries.push_back(*element);
    }
    for (const auto& model : _models) Remove(*model);
    _models = std::move(models);
    GetWindowView().Cards().SetEntries(std::move(entries));
    for (const auto& model : _models) {
        if (model->Settings->IsSpace()) continue;
        EntryRow& row = RowOf(*model);
        row.SetHasChevron(!core::ScreenUtils::IsTablet());  // on tablets the pane opens beside the entry
        row.SetIsSelected(core::ScreenUtils::IsTablet() && IsShown() && model.get() == _current);
        row.OnClick.Add(*this, [this, element = model->Settings] { Press(element); });
    }
}

void MeWindowController::Remove(MeWindowElementModel& model) {
    if (&model == _next) _next = nullptr;
    if (&model == _current) CloseContent();
    if (!model.Content) return;
    model.Content->OnUnload();
    engine::Destroy(model.Content->GetNode());
}

MeWindowController::MeWindowElementModel* MeWindowController::ModelOf(const Element& element) const {
    const auto model = std::ranges::find(_models, element, &MeWindowElementModel::Settings);
    return model == _models.end() ? nullptr : model->get();
}

EntryRow& MeWindowController::RowOf(const MeWindowElementModel& model) const {
    return GetWindowView().Cards().Row(model.Settings->Name());
}

void MeWindowController::Press(Element element) {
    if (_isClosing) GetWindowView().FinishSlide();
    if (element->PressActionDefault) element->PressActionDefault();
    _settings.AppStateSender->OnClickSound();
    // The entry may be gone now, because its action may have replaced the list of entries.
    if (MeWindowElementModel* model = ModelOf(element)) ChooseContent(*model);
}

// ---- The panes of the entries

void MeWindowController::ChooseContent(MeWindowElementModel& model) {
    if (_current && !core::ScreenUtils::IsTablet()) return;  // on phones the pane covers the entries
    if (&model == _current && !_next) return;
    if (!MakeContent(model)) return;
    if (!_current) return OpenContent(model);
    // If the player chooses several entries, the pane of the last one opens.
    if (std::exchange(_next, &model)) return;

    _contentMove = std::make_shared<int>();
    SubscribeContent(false);
    RowOf(*_current).SetIsSelected(false);
    const Callback hide = InTime([this] { _current->Content->HideLogic(); });
    const Callback openNext = InTime([this] { OpenContent(*std::exchange(_next, nullptr)); });
    if (auto* animation = _current->Content->Get<IHideAnimation>())
        return animation->PlayHide(hide, openNext);
    hide();
    openNext();
}

bool MeWindowController::MakeContent(MeWindowElementModel& model) {
    if (model.Content) return true;
    const auto& templateOf = model.Settings->GetContentTemplateFunc;
    const auto pane = templateOf ? templateOf() : nullptr;
    if (!pane) return false;
    model.Content = engine::Instantiate(*pane, &GetWindowView().PaneParent()).Get<AbstractWindowContent>();
    engine::RectOf(model.Content->GetNode()).Fill();
    model.Content->OnInit(model.Settings->ContentSettings);
    model.Content->GetNode().SetActive(false);  // hidden at first, because the last pane may still be closing
    return true;
}

void MeWindowController::OpenContent(MeWindowElementModel& model) {
    _current = &model;
    _contentMove = std::make_shared<int>();
    const Callback subscribe = InTime([this] {
        _contentMove = nullptr;
        SubscribeContent(IsSubscribed());
    });
    if (!core::ScreenUtils::IsTablet()) {
        ShowContent();
        return GetWindowView().SlidePane(true, subscribe);
    }
    if (auto* animation = model.Content->Get<IShowAnimation>()) {
        return animation->PlayShow(InTime([this] { ShowContent(); }), subscribe);
    }
    ShowContent();
    subscribe();
}

/// Makes a callback for the present animation of a pane. The callback does nothing if another animation has
/// begun before it is called.
Callback MeWindowController::InTime(Callback callback) {
    return engine::Guard(*this, [this, move = _contentMove, callback = std::move(callback)] {
        if (move == _contentMove) callback();
    });
}

void MeWindowController::ShowContent() {
    MeWindowView& view = GetWindowView();
    const MeWindowElementSettingsBase& settings = *_current->Settings;
    view.SetHeader(settings.LocalizationKeyContentTitle, settings.ShowContentHeaderSeparator);
    view.SetPanePadding(settings.CustomContentPadding);
    view.PlacePane(true);
    RowOf(*_current).SetIsSelected(core::ScreenUtils::IsTablet());
    _current->Content->ShowLogic();
}

void MeWindowController::HideContent() {
    if (!_current) return;
    _contentMove = nullptr;
    SubscribeContent(false);
    RowOf(*_current).SetIsSelected(false);
    _current->Content->HideLogic();
    GetWindowView().PlacePane(false);
    // The player has already chosen another entry. Its pane opens when the window is shown again.
    if (_next) _current = std::exchange(_next, nullptr);
}

void MeWindowController::CloseContent() {
    HideContent();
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
    if (!_current || _contentMove) return;
    _settings.AppStateSender->OnClickSound();
    if (const auto& action = _current->Settings->PressActionContentBack) action();
    _contentMove = std::make_shared<int>();
    SubscribeContent(false);
    _isClosing = true;
    GetWindowView().SlidePane(false, [this] {
        _isClosing = false;
        CloseContent();
    });
}

void MeWindowController::GoBack() {
    if (_current && !core::ScreenUtils::IsTablet()) return OnContentBackClick();
    _settings.AppStateSender->OnClickSound();
    _settings.AppStateSender->OnBack();
}

// ---- Showing and hiding the Me hub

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
        if (model->Settings == _defaultElement && model->IsAvailable()) return ChooseContent(*model);
    }
}

void MeWindowController::OnHide(bool playAnimation, Callback onComplete) {
    GetWindowView().FinishSlide();
    AbstractWindowController::OnHide(playAnimation, [this, onComplete = std::move(onComplete)] {
        // The window may have been shown again while it was closing.
        if (!IsShown() && HasView()) HideContent();
        if (onComplete) onComplete();
    });
}

void MeWindowController::OnSubscribe() {
    _settings.AppStateSender->RequestUpdate.Add(*this, [this] { GetWindowView().Cards().Update(); });
    GetWindowView().BackButton().OnClick.Add(*this, &MeWindowController::OnContentBackClick);
    GetWindowView().TabBar().Subscribe(
        [this](TabBarButtonType type) { _settings.AppStateSender->OnTabBarClick(type); },
        [this] { _settings.AppStateSender->OnClickSound(); });
    GetWindowView().Cards().Update();  // entries may have changed while a popup was open
    if (!_contentMove) SubscribeContent(true);
}

void MeWindowController::OnUnsubscribe() {
    _settings.AppStateSender->RequestUpdate.RemoveAll(*this);
    if (!HasView()) return;
    GetWindowView().BackButton().OnClick.RemoveAll(*this);
    GetWindowView().TabBar().Unsubscribe();
    SubscribeContent(false);
}

void MeWindowController::OnOrientationChanged(QuellScreenOrientation) {
    GetWindowView().Turn();  // first, because the pane may need its new size
    GetWindowView().Cards().Update();
    if (_current) _current->Content->OnOrientationChanged();
}

}  // namespace ui
