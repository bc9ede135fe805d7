#include "events/core/packages/SwappedTexts.h"

#include "engine/data/XmlReader.h"

#include <algorithm>

namespace events {

namespace {

using engine::XmlElement;

std::string Escaped(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        constexpr std::pair<char, const char*> marks[] = {{'&', "&amp;"}, {'<', "&lt;"}, {'"', "&quot;"}};
        const auto mark = std::ranges::find(marks, c, &std::pair<char, const char*>::first);
        mark == std::end(marks) ? void(escaped += c) : void(escaped += mark->second);
    }
    return escaped;
}

std::string ToXml(const XmlElement& element) {
    std::string xml = "<" + element.Name;
    for (const auto& [name, value] : element.Attributes) xml += " " + name + "=\"" + Escaped(value) + "\"";
    xml += ">" + Escaped(element.Text);
    for (const XmlElement& child : element.Children) xml += ToXml(child);
    return xml + "</" + element.Name + ">";
}

XmlElement* Find(XmlElement& texts, const std::string* key) {
    const auto found = std::ranges::find_if(texts.Children, [&](const XmlElement& text) {
        const std::string* own = text.Attribute("key");
        return own && key && *own == *key;
    });
    return found == texts.Children.end() ? nullptr : &*found;
}

}  // namespace

engine::Result<std::string> SwapTexts(std::string_view texts, std::string_view swaps) {
    auto all = engine::ParseXml(texts, "texts");
    const auto list = engine::ParseXml(swaps, "swaps");
    if (!all || !list) return engine::Fail(all ? list.Fault() : all.Fault());
    for (const XmlElement& swap : list->Children) {
        const std::string* key = swap.Attribute("key");
        const XmlElement* other = Find(*all, swap.Attribute("value"));
        if (!key || !other) return engine::Fail("line " + std::to_string(swap.Line) + " names no text");
        XmlElement swapped = *other;
        for (auto& [name, value] : swapped.Attributes) {
            if (name == "key") value = *key;
        }
        if (XmlElement* own = Find(*all, key)) {
            *own = std::move(swapped);
        } else {
            all->Children.push_back(std::move(swapped));
        }
    }
    return ToXml(*all);
}

}  // namespace events
