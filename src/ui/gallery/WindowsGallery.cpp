#include "ui/gallery/WindowsGallery.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "ui/gallery/NoteWindow.h"
#include "ui/gallery/PagesGallery.h"
#include "ui/gallery/PopupsGallery.h"
#include "ui/popups/LoadingScreen.h"
#include "ui/popups/QuellPopup.h"
#include "ui/sound/PlaybackController.h"

namespace ui {

void WindowsGallery::Entry::Fields(engine::Visitor& visit) {
    MeWindowElementSettingsBase::Fields(visit);
    VISIT(Opens, Pane);
}

void WindowsGallery::Fields(engine::Visitor& visit) {
    VISIT(_windows, _entries, _pages, _first);
}

void WindowsGallery::OnStart() {
    Playback().AddSettings(engine::Assets().Get<SoundEngineSettingsScriptable>("sounds/game"));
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
        auto element = std::make_shared<MeWindowElementSettingsBase>(entry);
        if (!entry.Opens.empty()) element->PressActionDefault = [this, &entry] { Open(entry.Opens); };
        if (entry.Pane) {
            element->GetContentTemplateFunc = [&entry] { return entry.Pane; };
            if (!_elements.DefaultElement) _elements.DefaultElement = element;
        }
        _elements.ElementsList.push_back(std::move(element));
    }
}

void WindowsGallery::OpenHub() {
    _windows->Open<MeWindowController>({.AppStateSender = this,
        .TabBarButtons = {TabBarButtonType::Main, TabBarButtonType::DailyChallenge, TabBarButtonType::Me},
        .ShouldReopenContent = true});
}

void WindowsGallery::OnTabBarClick(TabBarButtonType type) {
    if (type == TabBarButtonType::Me) return;
    _windows->Close<MeWindowController>();
    OpenHub();  // with its panes as they were
}

void WindowsGallery::Open(const std::string& window) {
    const Callback back = [this] { _windows->Back(nullptr); };
    const OpenOptions popup{.IsPopup = true};
    if (window == "toast") ShowToast();
    if (window == "popups") _windows->Open<PopupsGallery>();
    if (window == "note") _windows->Open<NoteWindow>("game_screen_tip_zoom", popup);
    if (window == "page") OpenPage<SoundsPage>(*_windows);
    if (window == "screen") OpenPage<ListsScreen>(*_windows);
    if (window == "onboarding") _windows->Open<GalleryOnboarding>({_pages}, popup);
    if (window == "loading") _windows->Open<LoadingScreen>(QuellLoadingScreenData());
    if (window == "message") {
        _windows->Open<QuellPopupController>({.TitleKey = "um_no_internet_popup_title",
                                                 .TextKey = "um_no_internet_popup_text",
                                                 .ScreenId = "no_internet",
                                                 .Button1Data = {"common_ok", back}},
            popup);
    }
    if (window == "question") {
        _windows->Open<QuellPopupController>({.TitleKey = "restart_popup_title",
                                                 .TextKey = "restart_popup_body",
                                                 .ScreenId = "restart",
                                                 .Button1Data = {"main_screen_button_restart_game", back},
                                                 .Button2Data = {{"common_cancel", back}}},
            popup);
    }
}

void WindowsGallery::ShowToast() {
    const auto* texts = core::ProjectContext::GetInstance<core::LocalizationController>();
    ToastController& toast = _windows->GetController<MeWindowController>()->ToastInstance();
    toast.OnInit({.TitleText = texts->GetValueByKey("um_no_internet_popup_title"),
        .DescriptionText = texts->GetValueByKey("um_no_internet_popup_text"),
        .OnClickEvent = [&toast] { toast.PlayHide(); }});
    toast.PlayShow();
}

void WindowsGallery::OnClickSound() {
    Playback().PlaySound(SoundType::button_click);
}

void GalleryOnboarding::RequestButtonSound() {
    Playback().PlaySound(SoundType::button_click);
}

}  // namespace ui
