#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace tools {

/// What is wrong with the content, each once, with its file and, where there is one, its line.
class Findings {
public:
    void Add(std::string_view file, int line, std::string_view text);
    /// For faults that name their place themselves.
    void Add(std::string_view text);
    /// What a second look at the same files has found. What it says of a place about a thing that the first
    /// one has named there, or about nothing by name where there is a fault, is that fault in other words.
    void AddNew(const Findings& second);
    /// What is only unfinished stands after all that is wrong.
    void AddLast(std::string_view file, int line, std::string_view text);
    /// Worth knowing, but nothing that a player would notice.
    void Note(std::string_view file, int line, std::string_view text);

    std::vector<std::string> Faults() const {
        std::vector<std::string> all = _faults;
        all.insert(all.end(), _last.begin(), _last.end());
        return all;
    }
    template <class Condition>
    void Drop(Condition condition) {
        DropFaults(condition);
        std::erase_if(_notes, condition);
    }
    template <class Condition>
    void DropFaults(Condition condition) {
        std::erase_if(_faults, condition);
        std::erase_if(_last, condition);
    }
    const std::vector<std::string>& Notes() const { return _notes; }

    /// Every file could be read: only then it is known what nobody asks for.
    bool AreFilesRead = true;

private:
    std::vector<std::string> _faults, _last;
    std::vector<std::string> _notes;
};

}  // namespace tools
