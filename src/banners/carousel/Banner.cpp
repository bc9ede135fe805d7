#include "banners/carousel/Banner.h"

#include "banners/carousel/BannerCarousel.h"

#include <utility>

namespace banners {

Banner::Banner(BannerData data) : _data(std::move(data)) {}

Banner::~Banner() {
    if (_carousel) _carousel->Drop(*this);
    SetFocus(false);
    Report();
}

void Banner::Show(bool isAnimated, ui::Callback onDone) {
    Want(true, isAnimated, std::move(onDone));
}

void Banner::Hide(bool isAnimated, ui::Callback onDone) {
    Want(false, isAnimated, std::move(onDone));
}

void Banner::Want(bool isWanted, bool isAnimated, ui::Callback onDone) {
    const engine::Ref<Banner> self = *this;
    const int wish = ++_wishes;
    const ui::Callback replaced = std::exchange(_onDone, std::move(onDone));
    _isWanted = isWanted;
    _isAnimated = isAnimated;
    if (replaced) engine::Guarded("banner", replaced);
    if (!self || _wishes != wish) return;  // a callback has called Show or Hide again
    _carousel ? _carousel->Follow(*this) : Report();
}

void Banner::Report() {
    if (const ui::Callback done = std::exchange(_onDone, {})) engine::Guarded("banner", done);
}

void Banner::Finish() {
    if (_carousel) _carousel->Finish(*this);
}

void Banner::Refresh() {
    if (_carousel) _carousel->Fill(*this);
}

void Banner::Join(BannerCarousel& carousel) {
    _carousel = carousel;
    _isAnimated = true;
    if (_data.WasShownBefore && _wasSeen) _data.WasShownBefore = true;
}

void Banner::Leave() {
    _carousel = {};
    const engine::Ref<Banner> self = *this;
    SetFocus(false);
    if (self) Report();
}

void Banner::SetFocus(bool hasFocus) {
    _wasSeen |= hasFocus;
    if (std::exchange(_hasFocus, hasFocus) != hasFocus) FocusChanged.Raise(hasFocus);
}

}  // namespace banners
