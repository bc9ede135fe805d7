#pragma once

#include "core/runtime/FeatureScope.h"

#include <memory>
#include <span>
#include <string_view>

namespace events {

using core::ColorName;

// A color that a package doesn't have is taken from the game's theme, under the same key:
// `assets/themes/keys/events_core.xml`.

// Colors of an invitation with a gradient. Their keys begin with the prefix of the event's kind, such as
// `um_ev_map_simple_`.
inline constexpr std::string_view PromoGroundTop = "promopopup_gradient_top";
inline constexpr std::string_view PromoGroundBottom = "promopopup_gradient_bottom";
inline constexpr std::string_view PromoButtonShadow = "promopopup_button_shadow";

/// The colors of all popups of events.
inline const ColorName PopupColors[] = {{"veil", "um_ev_core_popup_out"_color},
    {"popup_background", "um_ev_core_popup_bg"_color},
    {"popup_title", "um_ev_core_popup_title"_color},
    {"popup_text", "um_ev_core_popup_text"_color},
    {"popup_timer", "um_ev_core_popup_timer_text"_color},
    {"button_background", "um_ev_core_popup_btn_bg"_color},
    {"button_text", "um_ev_core_popup_btn_text"_color},
    {"button_filled_shadow", "um_ev_core_popup_btn_shadow"_color},
    {"button_text_background", "um_ev_core_popup_btn_empty_bg"_color},  // of a popup's second button
    {"button_icon", "um_ev_core_popup_btn_close"_color},
    {"dots_on", "um_ev_core_popup_dots_on"_color},
    {"dots_off", "um_ev_core_popup_dots_off"_color},
    {"popup_loader", "um_ev_core_popup_loader"_color},
    {"popup_missing", "um_ev_core_popup_no_wifi"_color},
    {"reward_count_outline", "um_ev_core_popup_counter_outline"_color},
    {"reward_count", "um_ev_core_popup_counter_bg"_color},
    {"reward_count_text", "um_ev_core_popup_counter_text"_color},
    {"reward_rays", "um_ev_core_popup_reward_icon_bg"_color},
    {"avatar_ground", "um_ev_core_popup_avatar_bg_no_wifi"_color},  // if the avatar's picture is missing
    {"avatar_outline", "um_ev_core_popup_avatar_outline"_color},
    {"avatar_figure", "um_ev_core_popup_avatar_default_avatar"_color}};
/// Colors for the popup that invites the player to an event. They replace those of all popups.
inline const ColorName PromoColors[] = {{"popup_title", "um_ev_core_promo_popup_title"_color},
    {"popup_text", "um_ev_core_promo_popup_text"_color},
    {"button_background", "um_ev_core_promo_popup_btn_bg"_color},
    {"button_text", "um_ev_core_promo_popup_btn_text"_color},
    {"button_icon", "um_ev_core_promo_popup_btn_close"_color}};
inline const ColorName LockedColors[] = {{"popup_text", "um_ev_core_gradual_popup_text"_color},
    {"button_background", "um_ev_core_gradual_popup_btn_bg"_color},
    {"button_text", "um_ev_core_gradual_popup_btn_text"_color},
    {"button_filled_shadow", "um_ev_core_gradual_popup_btn_shadow"_color}};
inline const ColorName AvatarColors[] = {{"popup_loader", "um_ev_core_popup_avatar_loader"_color}};

/// The event's content, in which the controls that `names` lists get colors of the event. If two lists name
/// the same control, the later one counts.
std::shared_ptr<const core::FeatureContent> WithColors(
    const core::FeatureContent& event, std::initializer_list<std::span<const ColorName>> names);

}  // namespace events
