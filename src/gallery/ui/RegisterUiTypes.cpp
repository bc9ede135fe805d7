#include "gallery/ui/RegisterUiTypes.h"

#include "engine/data/Types.h"
#include "gallery/ui/BarsGallery.h"
#include "gallery/ui/ColorCube.h"
#include "gallery/ui/EmojiGallery.h"
#include "gallery/ui/EngineGallery.h"
#include "gallery/ui/GalleryParts.h"
#include "gallery/ui/NewsGallery.h"
#include "gallery/ui/NoteWindow.h"
#include "gallery/ui/PagesGallery.h"
#include "gallery/ui/PartsGallery.h"
#include "gallery/ui/PopupsGallery.h"
#include "gallery/ui/ThemesGallery.h"
#include "gallery/ui/UiGallery.h"
#include "gallery/ui/WindowsGallery.h"

namespace gallery {

void RegisterUiTypes() {
    engine::Types()
        .Add<BarsGallery,
            ColorCodes,
            ColorCube,
            EmojiGallery,
            GalleryButtons,
            GalleryFinger,
            GalleryLists,
            GalleryMirror,
            GalleryOnboarding,
            GalleryPane,
            GalleryServices,
            GalleryThemeSwitch,
            ListsPage,
            NewsGallery,
            NoteWindow,
            PartsGallery,
            PopupsGallery,
            SoundsPage,
            ThemesGallery,
            UiGallery,
            WindowsGallery>();
    engine::Types().Add<EngineGallery, GalleryGradient>();
}

}  // namespace gallery
