#include "servers/AwardBook.h"

#include "awards/state/AwardsManager.h"
#include "engine/base/Format.h"
#include "engine/data/ValueText.h"
#include "engine/data/XmlReader.h"

namespace servers {

using namespace awards;

void BookAward::Fields(engine::Visitor& visit) {
    VISIT(Id, SetId, Weight, Picture, LegacyId, Titles);
}

void BookTournament::Fields(engine::Visitor& visit) {
    VISIT(LastDay, Medals);
}

void AwardBook::Fields(engine::Visitor& visit) {
    VISIT(FirstYear, Cups, Tournaments, Awards);
}

engine::Result<AwardBook> AwardBook::Read(std::string_view xml, std::string_view file) {
    const auto root = engine::ParseXml(xml, file);
    if (!root) return engine::Fail(root.Fault());
    AwardBook book;
    try {
        engine::XmlFieldReader(file, nullptr).Read(*root, [&](engine::Visitor& visit) {
            book.Fields(visit);
        });
    } catch (const engine::ContentError& fault) {
        return engine::Fail(std::string(fault.what()));
    }
    return book;
}

AwardsCatalogResponseModel AwardBook::ToCatalog(engine::Date now, const std::string& language) const {
    AwardsCatalogResponseModel catalog;
    const auto add = [&](std::uint32_t id, AwardBackendType type, std::string picture) -> auto& {
        auto& award = catalog.content.emplace_back();
        award.res = std::move(picture);
        award.meta.award_id = id;
        award.meta.type = engine::NameOf(type);
        return award.meta;
    };
    for (const BookAward& award : Awards) {
        auto& meta = add(award.Id, AwardBackendType::liveops, award.Picture);
        meta.set_id = award.SetId;
        meta.weight = award.Weight;
        const auto own = award.Titles.find(language), english = award.Titles.find("en");
        const auto title = own != award.Titles.end() ? own : english;
        if (title != award.Titles.end()) meta.localization["title"] = title->second;
    }
    if (FirstYear == 0) return catalog;
    for (int year = FirstYear; year <= now.Year() + 1; ++year) {
        for (int month = 1; month <= 12; ++month) {
            auto& meta =
                add(AwardsManager::CupOf(year, month), AwardBackendType::dc, engine::Format(Cups, month));
            meta.uiParams = {{"dc_month", std::to_string(month)}, {"dc_year", std::to_string(year)}};
        }
    }
    const engine::Date end = engine::Date::Of(now.Year() + 2, 1, 1);
    for (engine::Date day = engine::Date::Of(FirstYear, 1, 1); day < end; day = day.AddDays(1)) {
        for (const BookTournament& each : Tournaments) {
            if (each.LastDay != day.WeekDay() || each.Medals.empty()) continue;
            // In earlier games, all medals of a tournament had one number, without a last digit, and a crown
            // told which one it is. Players keep them.
            add(AwardsManager::MedalOf(day.Year(), day.Month(), day.Day(), 0) / 10,
                AwardBackendType::tournaments,
                each.Medals.front());
            int medal = 0;
            for (const std::string& picture : each.Medals) {
                add(AwardsManager::MedalOf(day.Year(), day.Month(), day.Day(), ++medal),
                    AwardBackendType::tournaments,
                    picture);
            }
        }
    }
    return catalog;
}

}  // namespace servers
