#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace tools {

/// The faults in the content, each of them once, with file and, if known, line.
class Findings {
public:
    void Add(std::string_view file, int line, std::string_view text);
    /// Adds a fault that begins with its place, as in "card.xml:2: no asset …".
    void Add(std::string_view text);
    /// Adds what a second check of the same files has found. A fault is dropped if the first check has
    /// already named the same thing in the same place, or if it names nothing and the place has a fault
    /// already.
    void AddNew(const Findings& second);
    /// Adds a fault that only means unfinished work, such as a missing translation. It is printed after all
    /// other faults.
    void AddLast(std::string_view file, int line, std::string_view text);

    std::vector<std::string> Faults() const {
        std::vector<std::string> all = _faults;
        all.insert(all.end(), _last.begin(), _last.end());
        return all;
    }
    template <class Condition>
    void Drop(Condition condition) {
        std::erase_if(_faults, condition);
        std::erase_if(_last, condition);
    }

    /// False if a file of the content couldn't be read. That file may use anything, so nothing can be called
    /// unused.
    bool AreFilesRead = true;

private:
    std::vector<std::string> _faults, _last;
};

}  // namespace tools
