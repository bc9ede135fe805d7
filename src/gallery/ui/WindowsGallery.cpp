#include "gallery/ui/WindowsGallery.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "gallery/ui/NoteWindow.h"
#include "gallery/ui/PagesGallery.h"
#include "gallery/ui/PopupsGallery.h"
#include "ui/popups/LoadingScreen.h"
#include "ui/popups/QuellPopup.h"
#include "ui/sound/PlaybackController.h"

namespace gallery {

void WindowsGallery::Entry::Fields(engine::Visitor& visit) {
    ui::MeWindowElementSettingsBase::Fields(visit);
    VISIT(Opens, Pane);
}

void WindowsGallery::Fields(engine::Visitor& visit) {
    VISIT(_windows, _entries, _pages, _first);
}

void WindowsGallery::OnStart() {
    ui::Playback().AddSettings(engine::Assets().Get<ui::SoundEngineSettingsScriptable>("sounds/game"));
    MakeElements();
    core::ProjectContext::AddCallback<core::LocalizationController>(
        *this, [this](core::LocalizationController& texts) {
            _windows->Initialize(&texts);
            OpenHub();
            Open(_first);
        });
}

void WindowsGallery::MakeElements() {
    for (const Entry& entry : _entries) {
        auto element = std::make_shared<ui::MeWindowElementSettingsBase>(entry);
        if (!entry.Opens.empty()) element->PressActionDefault = [this, &entry] { Open(entry.Opens); };
        if (entry.Pane) {
            element->GetContentTemplateFunc = [&entry] { return entry.Pane; };
            if (!_elements.DefaultElement) _elements.DefaultElement = element;
        }
        _elements.ElementsList.push_back(std::move(element));
    }
}

void WindowsGallery::OpenHub() {
    _windows->Open<ui::MeWindowController>({.AppStateSender = this,
        .TabBarButtons = {ui::TabBarButtonType::Main,
            ui::TabBarButtonType::DailyChallenge,
            ui::TabBarButtonType::Me},
        .ShouldReopenContent = true});
}

void WindowsGallery::OnTabBarClick(ui::TabBarButtonType type) {
    if (type == ui::TabBarButtonType::Me) return;
    _windows->Close<ui::MeWindowController>();
    OpenHub();  // opens the hub again; its panes keep their state
}

void WindowsGallery::Open(const std::string& window) {
    const ui::Callback back = [this] { _windows->Back(nullptr); };
    const ui::OpenOptions popup{.IsPopup = true};
    if (window == "toast") {
        _windows->GetController<ui::MeWindowController>()->ToastInstance().ShowFor(
            5, "um_no_internet_popup_title"_text, "um_no_internet_popup_text"_text);
    }
    if (window == "popups") _windows->Open<PopupsGallery>();
    if (window == "note") _windows->Open<NoteWindow>("game_screen_tip_zoom"_text, popup);
    if (window == "page") ui::OpenPage<SoundsPage>(*_windows);
    if (window == "onboarding") _windows->Open<GalleryOnboarding>({_pages}, popup);
    if (window == "loading") _windows->Open<ui::LoadingScreen>(ui::QuellLoadingScreenData());
    if (window == "message") {
        _windows->Open<ui::QuellPopupController>({.TitleKey = "um_no_internet_popup_title"_text,
                                                     .TextKey = "um_no_internet_popup_text"_text,
                                                     .ScreenId = "no_internet",
                                                     .Button1Data = {"common_ok"_text, back}},
            popup);
    }
    if (window == "question") {
        _windows->Open<ui::QuellPopupController>(
            {.TitleKey = "restart_popup_title"_text,
                .TextKey = "restart_popup_body"_text,
                .ScreenId = "restart",
                .Button1Data = {"main_screen_button_restart_game"_text, back},
                .Button2Data = {{"common_cancel"_text, back}}},
            popup);
    }
}

void WindowsGallery::OnClickSound() {
    ui::Playback().PlaySound(ui::SoundType::button_click);
}

void GalleryOnboarding::RequestButtonSound() {
    ui::Playback().PlaySound(ui::SoundType::button_click);
}

}  // namespace gallery
