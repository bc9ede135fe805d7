#include "banners/RegisterTypes.h"

#include "banners/cards/CardList.h"
#include "banners/cards/CardRule.h"
#include "banners/cards/GameCard.h"
#include "banners/cards/PromoCard.h"
#include "banners/carousel/BannerCarousel.h"
#include "banners/frame/BannerFrame.h"
#include "banners/gallery/FeaturesGallery.h"
#include "banners/wallets/WalletCard.h"
#include "engine/data/Types.h"

namespace banners {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<BannerCarousel>("BannerCarousel");
    types.Add<BannerFrame>("BannerFrame");
    types.Add<BannerScroll>("BannerScroll");
    types.Add<BannerSlot>("BannerSlot");
    types.Add<Card>("Card");
    types.Add<CardList>("CardList");
    types.Add<CardRule>("CardRule");
    types.Add<CarouselSettings>("CarouselSettings");
    types.Add<CollectScreen>("CollectScreen");
    types.Add<FeaturesGallery>("FeaturesGallery");
    types.Add<FeaturesGalleryServices>("FeaturesGalleryServices");
    types.Add<GameCard>("GameCard");
    types.Add<GiftBadge>("GiftBadge");
    types.Add<PromoCard>("PromoCard");
    types.Add<ShowcaseSettings>("ShowcaseSettings");
    types.Add<WalletCard>("WalletCard");
    types.Add<WalletChip>("WalletChip");
}

}  // namespace banners
