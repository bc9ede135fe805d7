#pragma once

#include "ui/popups/QuellPopup.h"

namespace services {

/// Messages that any screen may need:
///   windows.Open<ui::QuellPopupController>(PopupHelper::CreateNoInternetPopupData(), {.IsPopup = true});
class PopupHelper {
public:
    /// The picture on all messages about a problem.
    static constexpr const char* NoInternetPicture = "popups/no-internet.svg";
    static constexpr const char* SmthWrongPicture = "popups/went-wrong.svg";
    static constexpr const char* WrongDatePicture = "popups/wrong-date.svg";

    static ui::QuellPopupData CreateNoInternetPopupData();
    /// The message that something went wrong. Its second button opens the support desk.
    static ui::QuellPopupData CreateSmthWrongPopupData();
    /// Closes the message with the sound of a click.
    static void ClosePopup();
};

}  // namespace services
