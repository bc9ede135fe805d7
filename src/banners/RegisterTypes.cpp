#include "banners/RegisterTypes.h"

#include "banners/cards/CardList.h"
#include "banners/cards/CardRule.h"
#include "banners/cards/GameCard.h"
#include "banners/cards/PromoCard.h"
#include "banners/carousel/BannerCarousel.h"
#include "banners/carousel/DefaultBannerAnimation.h"
#include "banners/frame/BannerFrame.h"
#include "banners/wallets/WalletCard.h"
#include "engine/data/Types.h"

namespace banners {

void RegisterTypes() {
    engine::Types()
        .Add<BannerCarousel,
            BannerFrame,
            BannerScroll,
            BannerSlot,
            Card,
            CardList,
            CardRule,
            CarouselSettings,
            CollectScreen,
            DefaultBannerAnimation,
            GameCard,
            GiftBadge,
            PromoCard,
            WalletCard,
            WalletChip>();
    engine::Types().AllowInPackages({"banners/card"});
}

}  // namespace banners
