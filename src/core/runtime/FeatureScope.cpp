#include "core/runtime/FeatureScope.h"

#include "engine/scene/Node.h"

#include <algorithm>
#include <utility>

namespace core {

const std::string* FeatureContent::FindText(std::string_view key, std::string_view language) const {
    if (!Texts) return nullptr;
    if (!Language.empty()) language = Language;
    constexpr std::string_view common = "um_";
    if (!TextPrefix.empty() && key.starts_with(common)) {
        const auto* own = Texts->Find(TextPrefix + std::string(key.substr(common.size())), language);
        if (own && !own->empty()) return own;
    }
    return Texts->Find(key, language);
}

const FeatureScope* FeatureScope::Of(const engine::Node& node) {
    return node.InParents<FeatureScope>();
}

void FeatureScope::Use(std::shared_ptr<const FeatureContent> content) {
    if (std::exchange(_content, std::move(content)) == _content) return;
    std::vector<engine::Ref<engine::Component>> all;  // weak references: a component may destroy others
    for (engine::Component* component : GetNode().All<engine::Component>()) all.emplace_back(*component);
    for (engine::Component* component : GetNode().AllBelow<engine::Component>()) all.emplace_back(*component);
    for (const auto& component : all) {
        if (auto* follower = dynamic_cast<IFollowsFeatureScope*>(component.Get())) follower->OnFeatureScope();
    }
}

const SdfFont* FeatureScope::FindFont(ProjectFontStyle style) const {
    return _content && _content->Fonts ? _content->Fonts->Find(style) : nullptr;
}

std::optional<engine::Color> FeatureScope::FindColor(std::string_view key, std::string_view theme) const {
    if (!_content) return std::nullopt;
    const auto colors = _content->Colors.find(key);
    if (colors == _content->Colors.end()) return std::nullopt;
    auto own = colors->second.find(theme);
    if (own == colors->second.end()) own = colors->second.find(ThemeFor(theme));
    return own == colors->second.end() ? std::nullopt : std::optional(own->second);
}

std::string_view FeatureScope::ThemeFor(std::string_view theme) const {
    if (!_content || _content->DefaultTheme.empty()) return theme;
    const bool isKnown = std::ranges::find(_content->Themes, theme) != _content->Themes.end();
    return isKnown ? theme : _content->DefaultTheme;
}

std::string_view FeatureScope::ColorName(std::string_view key) const {
    if (!_content) return key;
    const auto own = _content->ColorNames.find(key);
    return own != _content->ColorNames.end() ? std::string_view(own->second) : key;
}

std::string_view FeatureScope::SoundId(std::string_view id) const {
    if (!_content) return id;
    const auto own = _content->Sounds.find(id);
    return own != _content->Sounds.end() ? std::string_view(own->second) : id;
}

}  // namespace core
