#include "ui/RegisterTypes.h"

#include "engine/data/Types.h"
#include "engine/scene/TemplateDefaults.h"
#include "ui/effects/Flight.h"
#include "ui/effects/Gradient.h"
#include "ui/effects/Lip.h"
#include "ui/effects/MovingObject.h"
#include "ui/effects/ParticleSystemScaleSetter.h"
#include "ui/effects/RawImageUtils.h"
#include "ui/effects/RotatingScript.h"
#include "ui/effects/UIGradientImageEffect.h"
#include "ui/emoji/QuellEmojiElement.h"
#include "ui/hub/MeWindowElements.h"
#include "ui/hub/MeWindowView.h"
#include "ui/kit/AnchorPoint.h"
#include "ui/kit/BadgeButton.h"
#include "ui/kit/ButtonSettings.h"
#include "ui/kit/CommonEventsThemedStatesButton.h"
#include "ui/kit/ComplexImage.h"
#include "ui/kit/Countdown.h"
#include "ui/kit/DeviceSpecific.h"
#include "ui/kit/DragListener.h"
#include "ui/kit/DynamicTimer.h"
#include "ui/kit/EntryCards.h"
#include "ui/kit/FollowingRects.h"
#include "ui/kit/LayoutSize.h"
#include "ui/kit/MultiGraphicsButton.h"
#include "ui/kit/NavBarController.h"
#include "ui/kit/Pager.h"
#include "ui/kit/PressableButton.h"
#include "ui/kit/ProgressBars.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/kit/QuellBoosterButton.h"
#include "ui/kit/QuellSwitch.h"
#include "ui/kit/QuellToggleButton.h"
#include "ui/kit/RecyclingList.h"
#include "ui/kit/RollingBadge.h"
#include "ui/kit/ScrollBar.h"
#include "ui/kit/SegmentedControls.h"
#include "ui/kit/TabBarController.h"
#include "ui/kit/TooltipView.h"
#include "ui/popups/BusyOverlay.h"
#include "ui/popups/ClearPlace.h"
#include "ui/popups/FinishPopup.h"
#include "ui/popups/LoaderRotationAnimation.h"
#include "ui/popups/LoadingScreen.h"
#include "ui/popups/PromoPopup.h"
#include "ui/popups/QuellPopup.h"
#include "ui/popups/QuellPopupAnimation.h"
#include "ui/popups/RewardPopup.h"
#include "ui/popups/SlidedPopUpVc.h"
#include "ui/popups/ToastController.h"
#include "ui/sound/SoundSettings.h"
#include "ui/themes/ThemedComponents.h"
#include "ui/themes/ThemesCatalog.h"
#include "ui/windows/InputLocker.h"
#include "ui/windows/PageFrame.h"
#include "ui/windows/SafeAreas.h"
#include "ui/windows/Tracks.h"
#include "ui/windows/TransitionWindows.h"
#include "ui/windows/UiSceneSettings.h"
#include "ui/windows/WindowFadeAnimation.h"
#include "ui/windows/WindowsManager.h"

namespace ui {

void RegisterTypes() {
    engine::Types()
        .Add<AnchorPoint,
            BadgeButtonColorTable,
            ButtonSettings,
            BusyOverlayWindowController,
            CenterRectTransform,
            ClearPlace,
            CommonEventsThemedStatesButton,
            ComplexImage,
            Countdown,
            DailyChallengeRectDuplication,
            DeviceSpecificActive,
            DeviceSpecificFontSize,
            DeviceSpecificLayoutSize,
            DragListener,
            DynamicTimer,
            EmojiFace,
            EntryCards,
            EntryRow,
            FinishPopup,
            Flight,
            Gradient,
            Lip,
            InputLocker,
            LoaderRotationAnimation,
            LoadingScreen,
            MeWindowElementSettingsBase,
            MeWindowView,
            ModalWindowBehaviour,
            MovingObject,
            MultiGraphicsButton,
            NavBarController,
            PageFrame,
            Tracks,
            TracksBelow,
            Pager,
            ParticleSystemScaleSetter,
            PercentOfParentHeight,
            PressableButton,
            ProgressBarAnimation,
            PromoPopup,
            QuellAnimatedButton,
            QuellBoosterButton,
            QuellPopupAnimation,
            QuellPopupView,
            QuellEmojiElement,
            QuellEmojis,
            QuellSwitch,
            QuellToggleButton,
            RawImageUtils,
            RecyclingList,
            RewardPage,
            RewardPopup,
            RollingBadge,
            RotatingScript,
            RoundedProgressBar,
            SafeAreaBorders,
            SafeAreaContent,
            Segment,
            ScrollBar,
            SegmentedControls,
            SlidedPages,
            SoundEngineSettingsScriptable,
            TabBarButton,
            TabBarController,
            ThemeKeys,
            ThemeSettings,
            ThemedColor,
            ThemedColorPropertyList,
            ThemedSprite,
            ThemedParticles,
            ThemedState,
            ThemesCatalog,
            ToastController,
            TooltipView,
            TransitionWindowBehaviour,
            UIGradientImageEffect,
            UiSceneSettings,
            WindowFadeAnimation,
            WindowsManager>();
    // The components below are one class template with different arguments, so each needs a name of its own.
    engine::Types().Add<DeviceSpecificGrid>("DeviceSpecificGrid");
    engine::Types().Add<DeviceSpecificLayoutElement>("DeviceSpecificLayoutElement");
    engine::Types().Add<DeviceSpecificLayoutGroup>("DeviceSpecificLayoutGroup");
    engine::Types().Add<DeviceSpecificRect>("DeviceSpecificRect");

    engine::Types()
        .AllowInPackages<Gradient,
            RotatingScript,
            SlidedPages,
            SoundEngineSettingsScriptable,
            ThemeSettings,
            ThemedColor,
            ThemedParticles,
            UiSceneSettings>();
    // How much work a gradient is for the device: the square of its number of stops, because each stop cuts
    // all triangles that the earlier stops have made.
    engine::AddTemplateWeight<Gradient>(
        [](const Gradient& gradient) { return gradient.Stops.size() * gradient.Stops.size(); });
    engine::Types().AllowInPackages({"popups/busy",
        "popups/finish_popup",
        "popups/loading_screen",
        "popups/popup",
        "popups/promo_popup",
        "popups/reward_popup"});
}

}  // namespace ui
