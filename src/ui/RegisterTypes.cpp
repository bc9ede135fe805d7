#include "ui/RegisterTypes.h"

#include "engine/data/Types.h"
#include "ui/effects/Flight.h"
#include "ui/effects/Gradient.h"
#include "ui/effects/Lip.h"
#include "ui/effects/MovingObject.h"
#include "ui/effects/ParticleSystemScaleSetter.h"
#include "ui/effects/UIGradientImageEffect.h"
#include "ui/gallery/BarsGallery.h"
#include "ui/gallery/ColorCube.h"
#include "ui/gallery/EmojiGallery.h"
#include "ui/gallery/GalleryParts.h"
#include "ui/gallery/NoteWindow.h"
#include "ui/gallery/PagesGallery.h"
#include "ui/gallery/PopupsGallery.h"
#include "ui/gallery/ThemesGallery.h"
#include "ui/gallery/UiGallery.h"
#include "ui/gallery/WindowsGallery.h"
#include "ui/hub/MeWindowElements.h"
#include "ui/hub/MeWindowView.h"
#include "ui/kit/BadgeButton.h"
#include "ui/kit/ButtonSettings.h"
#include "ui/kit/Countdown.h"
#include "ui/kit/DeviceSpecific.h"
#include "ui/kit/DragListener.h"
#include "ui/kit/DynamicTimer.h"
#include "ui/kit/EntryCards.h"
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
#include "ui/popups/BusyOverlay.h"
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
#include "ui/windows/PageFrame.h"
#include "ui/windows/SafeAreas.h"
#include "ui/windows/Tracks.h"
#include "ui/windows/TransitionWindows.h"
#include "ui/windows/UiSceneSettings.h"
#include "ui/windows/WindowFadeAnimation.h"
#include "ui/windows/WindowsManager.h"

namespace ui {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<BadgeButtonColorTable>("BadgeButtonColorTable");
    types.Add<BarsGallery>("BarsGallery");
    types.Add<ButtonSettings>("ButtonSettings");
    types.Add<BusyOverlayWindowController>("BusyOverlayWindowController");
    types.Add<ColorCube>("ColorCube");
    types.Add<Countdown>("Countdown");
    types.Add<DeviceSpecificFontSize>("DeviceSpecificFontSize");
    types.Add<DeviceSpecificGrid>("DeviceSpecificGrid");
    types.Add<DeviceSpecificLayoutElement>("DeviceSpecificLayoutElement");
    types.Add<DeviceSpecificLayoutGroup>("DeviceSpecificLayoutGroup");
    types.Add<DeviceSpecificLayoutSize>("DeviceSpecificLayoutSize");
    types.Add<DeviceSpecificRect>("DeviceSpecificRect");
    types.Add<DragListener>("DragListener");
    types.Add<DynamicTimer>("DynamicTimer");
    types.Add<EmojiFace>("EmojiFace");
    types.Add<EmojiGallery>("EmojiGallery");
    types.Add<EntryCards>("EntryCards");
    types.Add<EntryRow>("EntryRow");
    types.Add<GalleryLists>("GalleryLists");
    types.Add<FinishPopup>("FinishPopup");
    types.Add<Flight>("Flight");
    types.Add<GalleryOnboarding>("GalleryOnboarding");
    types.Add<GalleryPane>("GalleryPane");
    types.Add<GalleryFinger>("GalleryFinger");
    types.Add<GalleryServices>("GalleryServices");
    types.Add<GalleryThemeSwitch>("GalleryThemeSwitch");
    types.Add<Gradient>("Gradient");
    types.Add<Lip>("Lip");
    types.Add<ListsPage>("ListsPage");
    types.Add<ListsScreen>("ListsScreen");
    types.Add<LoaderRotationAnimation>("LoaderRotationAnimation");
    types.Add<LoadingScreen>("LoadingScreen");
    types.Add<MeWindowElementSettingsBase>("MeWindowElementSettingsBase");
    types.Add<MeWindowView>("MeWindowView");
    types.Add<ModalWindowBehaviour>("ModalWindowBehaviour");
    types.Add<MovingObject>("MovingObject");
    types.Add<MultiGraphicsButton>("MultiGraphicsButton");
    types.Add<NavBarController>("NavBarController");
    types.Add<NoteWindow>("NoteWindow");
    types.Add<PageFrame>("PageFrame");
    types.Add<Tracks>("Tracks");
    types.Add<TracksBelow>("TracksBelow");
    types.Add<Pager>("Pager");
    types.Add<ParticleSystemScaleSetter>("ParticleSystemScaleSetter");
    types.Add<PopupsGallery>("PopupsGallery");
    types.Add<PressableButton>("PressableButton");
    types.Add<ProgressBarAnimation>("ProgressBarAnimation");
    types.Add<PromoPopup>("PromoPopup");
    types.Add<QuellAnimatedButton>("QuellAnimatedButton");
    types.Add<QuellBoosterButton>("QuellBoosterButton");
    types.Add<QuellPopupAnimation>("QuellPopupAnimation");
    types.Add<QuellPopupView>("QuellPopupView");
    types.Add<QuellEmojiElement>("QuellEmojiElement");
    types.Add<QuellEmojis>("QuellEmojis");
    types.Add<QuellSwitch>("QuellSwitch");
    types.Add<QuellToggleButton>("QuellToggleButton");
    types.Add<RecyclingList>("RecyclingList");
    types.Add<RewardPage>("RewardPage");
    types.Add<RewardPopup>("RewardPopup");
    types.Add<RollingBadge>("RollingBadge");
    types.Add<RoundedProgressBar>("RoundedProgressBar");
    types.Add<SafeAreaBorders>("SafeAreaBorders");
    types.Add<SafeAreaContent>("SafeAreaContent");
    types.Add<Segment>("Segment");
    types.Add<ScrollBar>("ScrollBar");
    types.Add<SegmentedControls>("SegmentedControls");
    types.Add<SlidedPages>("SlidedPages");
    types.Add<SoundsPage>("SoundsPage");
    types.Add<SoundEngineSettingsScriptable>("SoundEngineSettingsScriptable");
    types.Add<TabBarButton>("TabBarButton");
    types.Add<TabBarController>("TabBarController");
    types.Add<ThemeKeys>("ThemeKeys");
    types.Add<ThemeSettings>("ThemeSettings");
    types.Add<ThemedColor>("ThemedColor");
    types.Add<ThemedColorPropertyList>("ThemedColorPropertyList");
    types.Add<ThemedSprite>("ThemedSprite");
    types.Add<ThemedParticles>("ThemedParticles");
    types.Add<ThemedState>("ThemedState");
    types.Add<ThemesCatalog>("ThemesCatalog");
    types.Add<ThemesGallery>("ThemesGallery");
    types.Add<ToastController>("ToastController");
    types.Add<TransitionWindowBehaviour>("TransitionWindowBehaviour");
    types.Add<UIGradientImageEffect>("UIGradientImageEffect");
    types.Add<UiGallery>("UiGallery");
    types.Add<UiSceneSettings>("UiSceneSettings");
    types.Add<WindowFadeAnimation>("WindowFadeAnimation");
    types.Add<WindowsGallery>("WindowsGallery");
    types.Add<WindowsManager>("WindowsManager");
}

}  // namespace ui
