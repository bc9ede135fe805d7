#pragma once

#include "ui/popups/QuellPopup.h"

namespace services {

/// The messages that any screen may have to show:
///   windows.Open<ui::QuellPopupController>(PopupHelper::CreateNoInternetPopupData(), {.IsPopup = true});
class PopupHelper {
public:
    /// What is drawn on messages about trouble, whoever opens them.
    static constexpr const char* NoInternetPicture = "popups/no-internet.svg";
    static constexpr const char* SmthWrongPicture = "popups/went-wrong.svg";
    static constexpr const char* WrongDatePicture = "popups/wrong-date.svg";

    static ui::QuellPopupData CreateNoInternetPopupData();
    /// Its second button opens the support desk.
    static ui::QuellPopupData CreateSmthWrongPopupData();
    /// With the sound of a click.
    static void ClosePopup();
};

}  // namespace services
