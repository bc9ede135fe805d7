#include "platform/native/QuellTextWithLinks.h"

#include "engine/data/ValueText.h"

namespace platform {

std::string QuellTextWithLinks::Message() const {
    std::string message = _message;
    for (const QuellUrl& url : _urls) {
        const std::string words(engine::Trim(url.Value));
        const auto at = message.find(words);
        if (words.empty() || at == std::string::npos) continue;
        message.replace(at, words.size(), "<a>" + words + "</a>");
    }
    return message;
}

std::vector<std::string> QuellTextWithLinks::Urls() const {
    std::vector<std::string> addresses;
    for (const QuellUrl& url : _urls) addresses.push_back(url.Key);
    return addresses;
}

}  // namespace platform
