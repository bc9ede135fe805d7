#include "services/popups/PopupHelper.h"

#include "core/container/ProjectContext.h"
#include "engine/run/App.h"
#include "services/Constants.h"
#include "services/support/ProjectZendeskController.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/InputLocker.h"

#include <string>

namespace services {

namespace {

namespace Keys = Constants::Localization;
namespace ScreenId = Constants::ScreenId;

ui::QuellPopupData Message(
    const engine::TextKey& title, const engine::TextKey& text, std::string_view screen, const char* picture) {
    return {.TitleKey = title,
        .TextKey = text,
        .ScreenId = std::string(screen),
        .Button1Data = {Keys::AlertOkButtonKey, &PopupHelper::ClosePopup},
        .Picture = picture};
}

void OpenHelpCenter() {
    ui::LockedClick(engine::App::Current(), ScreenId::SomethingWrong, [] {
        if (auto* desk = core::ProjectContext::GetInstance<ProjectZendeskController>())
            desk->ShowHelpCenter();
    });
}

}  // namespace

ui::QuellPopupData PopupHelper::CreateNoInternetPopupData() {
    return Message(
        Keys::AlertNoInternetTitleKey, Keys::AlertNoInternetKey, ScreenId::NoInternet, NoInternetPicture);
}

ui::QuellPopupData PopupHelper::CreateSmthWrongPopupData() {
    auto message = Message(
        Keys::SomethingWrongTitle, Keys::SomethingWrongBody, ScreenId::SomethingWrong, SmthWrongPicture);
    message.Button2Data = {Keys::SomethingWrongContact, &OpenHelpCenter};
    return message;
}

void PopupHelper::ClosePopup() {
    ui::Playback().PlaySound(ui::SoundType::button_click);
    auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
    if (windows && windows->GetTop()) windows->Back();
}

}  // namespace services
