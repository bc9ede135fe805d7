#pragma once

#include "engine/data/Files.h"

#include <cstdint>
#include <fstream>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

/// What takes long to work out and comes out the same each time, such as drawings and the shapes of letters,
/// kept from one start to the next. One file in the system's cache folder: it may be emptied at any time, and
/// a damaged, foreign or full one begins anew. All of that costs time and nothing else. For any thread.
class DerivedThings {
public:
    /// What was kept under that name, which tells all that it depends on but the game's own code: another
    /// build starts with nothing. Whoever reads it still checks counts and sizes.
    std::optional<std::string> Find(const std::string& name);
    /// From one of the next frames on.
    void Keep(const std::string& name, std::string_view content);

private:
    struct Place {
        std::uint64_t At = 0;
        std::uint32_t Size = 0, Sum = 0;
    };
    void Open();
    bool ReadPlaces();
    void BeginAnew();
    void Write();

    std::mutex _lock;
    bool _isOpen = false;
    Path _path;
    std::ifstream _file;
    std::map<std::string, Place> _places;
    std::uint64_t _size = 0;  // with what is on its way there:
    std::string _waiting;
    std::vector<std::pair<std::string, Place>> _waitingPlaces;  // in it
};

DerivedThings& Derived();

}  // namespace engine
