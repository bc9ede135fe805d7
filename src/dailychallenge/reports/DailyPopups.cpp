#include "dailychallenge/reports/DailyPopups.h"

#include "core/container/ProjectContext.h"
#include "services/popups/PopupHelper.h"
#include "services/popups/PopupTurns.h"
#include "ui/windows/IWindowsManager.h"

namespace dailychallenge {

namespace {

struct Message {
    PopupReason Why;
    engine::TextKey Title, Text;
    const char *ScreenId, *Picture;
};
using services::PopupHelper;
const Message Messages[] = {
    {PopupReason::no_internet,
        "dc_no_internet_popup_title"_text,
        "dc_no_internet_popup_text"_text,
        "dc_no_internet",
        PopupHelper::NoInternetPicture},
    {PopupReason::no_content,
        "dc_smth_wrong_popup_title"_text,
        "dc_smth_wrong_popup_text"_text,
        "dc_download_error",
        PopupHelper::SmthWrongPicture},
    {PopupReason::incorrect_date,
        "um_date_and_time_popup_title"_text,
        "um_date_and_time_popup_text"_text,
        "dc_wrong_time",
        PopupHelper::WrongDatePicture},
};

void Open(PopupReason why) {
    auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
    if (!windows) return;
    const Message& message = *std::ranges::find(Messages, why, &Message::Why);
    ui::QuellPopupData data{.TitleKey = message.Title,
        .TextKey = message.Text,
        .ScreenId = message.ScreenId,
        .Button1Data = {"dc_tutorial_ok"_text, &PopupHelper::ClosePopup},
        .Picture = message.Picture};
    if (why == PopupReason::no_content) {
        data.Button2Data = {"um_smth_wrong_popup_button"_text,
            PopupHelper::CreateSmthWrongPopupData().Button2Data->ButtonClick};
    }
    windows->Open<ui::QuellPopupController>(std::move(data), {.IsPopup = true});
}

}  // namespace

void Tell(PopupReason why) {
    core::ProjectContext::GetInstance<services::PopupTurns>()->ShowInTurn([why] { Open(why); });
}

}  // namespace dailychallenge
