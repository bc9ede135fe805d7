#pragma once

#include "engine/data/Fields.h"

#include <string>
#include <utility>
#include <vector>

namespace platform {

struct QuellUrl {
    void Fields(engine::Visitor& visit) { VISIT(Key, Value); }
    std::string Key;    // the address
    std::string Value;  // the words that lead there
};

/// The text of a consent question with its links, for games that draw the question themselves.
class QuellTextWithLinks {
public:
    QuellTextWithLinks() = default;
    explicit QuellTextWithLinks(std::string message, std::vector<QuellUrl> urls = {})
        : _message(std::move(message)), _urls(std::move(urls)) {}
    void Fields(engine::Visitor& visit) { VISIT(_message, _urls); }

    /// The text, in which `<a>` and `</a>` stand around the first occurrence of each link's words.
    std::string Message() const;
    std::vector<std::string> Urls() const;  // the addresses, in the order of the links

private:
    std::string _message;
    std::vector<QuellUrl> _urls;
};

}  // namespace platform
