#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace tools {

/// What is wrong with the content, each with its file and, where there is one, its line.
class Findings {
public:
    void Add(std::string_view file, int line, std::string_view text);
    /// For faults that name their place themselves.
    void Add(std::string_view text) { _faults.emplace_back(text); }
    /// Worth knowing, but nothing that a player would notice.
    void Note(std::string_view file, int line, std::string_view text);

    const std::vector<std::string>& Faults() const { return _faults; }
    const std::vector<std::string>& Notes() const { return _notes; }

private:
    std::vector<std::string> _faults;
    std::vector<std::string> _notes;
};

}  // namespace tools
