#include "tournaments/state/TournamentLook.h"

#include "engine/assets/Assets.h"

#include <algorithm>

namespace tournaments {

void TournamentBanners::Banner::Fields(engine::Visitor& visit) {
    VISIT(Type, Template);
}

void TournamentBanners::Fields(engine::Visitor& visit) {
    VISIT(Banners);
}

std::shared_ptr<const engine::Template> TournamentBanners::Find(std::string_view type) const {
    const auto found = std::ranges::find(Banners, type, &Banner::Type);
    return found == Banners.end() ? nullptr : found->Template;
}

}  // namespace tournaments
