#pragma once

#include "engine/data/Keys.h"

#include <string_view>

/// Names and numbers that several screens and services share. Analytics, the remote configuration and the ads
/// settings use them, too.
namespace services::Constants {

using Text = std::string_view;

namespace ScreenId {
inline constexpr Text Splash = "splash_window";
inline constexpr Text WinScreen = "win_screen";
inline constexpr Text GameScreen = "game_screen";
inline constexpr Text Tutorial = "tutorial";
inline constexpr Text Options = "options";
inline constexpr Text Settings = "settings";
inline constexpr Text About = "about";
inline constexpr Text MainScreen = "main_screen";
inline constexpr Text DailyScreen = "daily_screen";
inline constexpr Text NoInternet = "no_internet";
inline constexpr Text BusyScreen = "busy_screen";
inline constexpr Text SomethingWrong = "something_wrong";
inline constexpr Text SelectDifficulty = "select_difficulty";
inline constexpr Text RestartPopup = "are_you_sure_popup";
inline constexpr Text SecondChancePopup = "second_chance_popup";
inline constexpr Text MeTab = "me";
}  // namespace ScreenId

namespace AdsPlacements {
inline constexpr Text GameStartInterstitial = "game_start";
inline constexpr Text GameContinueInterstitial = "game_continue";
inline constexpr Text GameFinishInterstitial = "game_finish";
inline constexpr Text GameOnProgressInterstitial = "interstitial_on_progress";
inline constexpr Text GameOnProgressIsReadyFalseInterstitial = "interstitial_on_progress_is_ready_false";
inline constexpr Text GameHintRewarded = "game_hint";
inline constexpr Text GameOverRewarded = "second_chance";
inline constexpr Text GameScreenBanner = "game_screen";
}  // namespace AdsPlacements

/// The keys of the remote settings that say when an interstitial may interrupt a level.
/// They count only if all four have come.
namespace ConfigKeys {
inline constexpr Text GameProgressInterDelayKey = "gsinter_delay";
inline constexpr Text GameProgressInterAffectedByAllIntersKey = "gsinter_inters";
inline constexpr Text GameProgressInterAffectedByRewardedKey = "gsinter_rewarded";
inline constexpr Text GameProgressInterAffectedByCrossPromoKey = "gsinter_crosspromo";
}  // namespace ConfigKeys

namespace Localization {
inline const engine::TextKey AlertNoInternetTitleKey = "um_no_internet_popup_title"_text;
inline const engine::TextKey AlertNoInternetKey = "um_no_internet_popup_text"_text;
inline const engine::TextKey AlertOkButtonKey = "common_ok"_text;
inline const engine::TextKey SomethingWrongTitle = "common_smth_wrong_popup_title"_text;
inline const engine::TextKey SomethingWrongBody = "common_smth_wrong_popup_text"_text;
inline const engine::TextKey SomethingWrongContact = "common_smth_wrong_popup_button"_text;
}  // namespace Localization

/// The number of won levels after which the game window gives its two lessons.
namespace Tutorial {
inline constexpr int FirstTutorialLevelIndex = 0;
inline constexpr int SecondTutorialLevelIndex = 5;
}  // namespace Tutorial

}  // namespace services::Constants
