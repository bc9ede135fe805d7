#include "core/localization/Language.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/data/XmlReader.h"
#include "services/avatars/AvatarsData.h"
#include "services/rewarded/RewardedSettings.h"
#include "tools/content/ContentCheck.h"
#include "tools/content/KeyUse.h"

#include <algorithm>
#include <set>

namespace tools {

namespace {

/// Finds items with the same name in a list. The game uses only the first one.
void CheckTwins(const std::string& file, const engine::XmlElement& list, Findings& findings) {
    static constexpr std::string_view names[] = {"code", "crownType", "id", "key"};
    std::set<std::string> known;
    for (const engine::XmlElement& item : list.Children) {
        CheckTwins(file, item, findings);
        if (item.Name != "item" || item.Attributes.empty()) continue;
        const auto& [name, value] = item.Attributes.front();
        if (std::ranges::find(names, name) != std::end(names) && !known.insert(value).second)
            findings.Add(
                file, item.Line, engine::Format("an earlier item has the {0} '{1}', too", name, value));
    }
}

/// New players begin with an avatar that everybody may have.
void CheckFirstAvatar(const std::string& file, const engine::XmlElement& root, Findings& findings) {
    const auto all = engine::Assets().Find<services::AvatarsSettings>(file.substr(0, file.rfind('.')));
    if (!all || all->First == 0) return;
    const auto first = std::ranges::find(all->Avatars, all->First, &services::AvatarSettings::Id);
    if (first == all->Avatars.end() || first->IsWon)
        findings.Add(file, root.Line, "new players can't have the avatar " + std::to_string(all->First));
}

/// A device gets one language. If two serve it, or two are the default, players may get the wrong one.
void CheckLanguages(const std::string& file, const engine::XmlElement& root, Findings& findings) {
    const auto all = engine::Assets().Find<core::Languages>(file.substr(0, file.rfind('.')));
    if (!all) return;
    if (std::ranges::count(all->List, true, &core::Language::IsDefault) != 1)
        findings.Add(file, root.Line, "exactly one language must be the default");
    std::set<std::string> served;
    for (std::size_t i = 0; i < all->List.size(); ++i) {
        const int line = root.Child("languages")->Children[i].Line;
        const core::Language& language = all->List[i];
        if (language.Serves.empty() && !language.IsDefault)
            findings.Add(file, line, "no device gets '" + language.Code + "', because it serves none");
        if (language.NumberGroupSeparator == language.NumberDecimalSeparator)
            findings.Add(file,
                line,
                "'" + language.Code + "' separates thousands and decimals alike, by '" +
                    language.NumberGroupSeparator + "'");
        for (const std::string& tag : language.Serves) {
            if (!served.insert(tag).second)
                findings.Add(file, line, "an earlier language serves '" + tag + "', too");
        }
    }
}

/// The game asks for each reward by its key. For a misspelt one, players would get nothing.
void CheckRewards(const std::string& file, const engine::XmlElement& root, Findings& findings) {
    const auto all =
        engine::Assets().Find<services::RewardedManagerSettings>(file.substr(0, file.rfind('.')));
    if (!all) return;
    for (std::size_t i = 0; i < all->RewardedItems.size(); ++i) {
        const services::RewardedItem& item = all->RewardedItems[i];
        const int line = root.Child("rewardedItems")->Children[i].Line;
        const auto asksForIt = [&](const Literal& literal) {
            return literal.Text == item.Key && !literal.File.ends_with(".xml");
        };
        if (std::ranges::none_of(AllLiterals(), asksForIt))
            findings.Add(file, line, "the game asks for no reward '" + item.Key + "'");
        if (item.CountRewards < 1) findings.Add(file, line, "countRewards is 1 or more");
    }
}

}  // namespace

void CheckRecords(Findings& findings) {
    for (const std::string& file : engine::Assets().List("", ".xml")) {
        const auto root = engine::ParseXml(engine::Assets().Read(file).ValueOr(""), file);
        if (!root) continue;  // the rule for files reports why
        CheckTwins(file, *root, findings);
        if (root->Name == "AvatarsSettings") CheckFirstAvatar(file, *root, findings);
        if (root->Name == "Languages") CheckLanguages(file, *root, findings);
        if (root->Name == "RewardedManagerSettings") CheckRewards(file, *root, findings);
    }
}

}  // namespace tools
