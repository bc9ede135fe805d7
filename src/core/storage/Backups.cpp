#include "core/storage/Backups.h"

#include "engine/base/Format.h"

#include <algorithm>
#include <optional>

namespace core {

namespace {

std::optional<int> TwoDigits(std::string_view text) {
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    if (!isDigit(text[0]) || !isDigit(text[1])) return std::nullopt;
    return (text[0] - '0') * 10 + text[1] - '0';
}

engine::Date ModifiedOrNever(const engine::Path& file) {
    return engine::Files().Modified(file).ValueOr(engine::Date());
}

}  // namespace

std::vector<int> SortByAge(std::vector<int> indices) {
    std::ranges::sort(indices);
    const auto gap = std::ranges::adjacent_find(indices, [](int a, int b) { return b != a + 1; });
    if (gap != indices.end()) std::rotate(indices.begin(), gap + 1, indices.end());
    return indices;
}

int NextWriteIndex(const std::vector<int>& byAge, int saveFilesCount) {
    return byAge.empty() || byAge.back() >= saveFilesCount ? 0 : byAge.back() + 1;
}

engine::Path Backups::PathOf(const engine::Path& file, int index) {
    return engine::Format("{0}_back{1:00}", file.string(), index);
}

Backups Backups::Find(const engine::Path& file, int saveFilesCount) {
    Backups found;
    std::vector<int> indices;
    const auto pathOf = [&](int index) { return PathOf(file, index); };
    const std::string prefix = file.filename().string() + "_back";
    const engine::Path folder = file.parent_path();
    if (std::filesystem::is_directory(folder)) {
        for (const auto& entry : std::filesystem::directory_iterator(folder)) {
            const std::string name = entry.path().filename().string();
            if (!name.starts_with(prefix)) continue;
            const std::string_view rest = std::string_view(name).substr(prefix.size());
            if (rest.size() != 2) continue;
            const auto index = TwoDigits(rest);
            if (index) {
                indices.push_back(*index);
            } else {
                found.Misnamed.push_back(entry.path());
            }
        }
    }

    indices = SortByAge(std::move(indices));
    const std::size_t kept = static_cast<std::size_t>(saveFilesCount);
    if (indices.size() == kept + 1 && indices.front() == 0 && indices.back() == saveFilesCount) {
        // The game was killed after it had written a copy and before it deleted the oldest one, so all names
        // for copies are in use. The newest copy is then found by its time: each copy has a later one than
        // the copy before it.
        const auto newest = std::ranges::max_element(
            indices, [&](int a, int b) { return ModifiedOrNever(pathOf(a)) < ModifiedOrNever(pathOf(b)); });
        std::rotate(indices.begin(), newest + 1, indices.end());
    }
    while (indices.size() > kept) {
        found.Surplus.push_back(pathOf(indices.front()));
        indices.erase(indices.begin());
    }
    for (const int index : indices) found.Files.push_back(pathOf(index));
    // A ring with a gap doesn't grow: new copies would fill the gap, which shows which copy is the newest.
    if (indices.size() == kept || !std::ranges::is_sorted(indices)) found.Outdated = found.Files.front();
    found.Next = pathOf(NextWriteIndex(indices, saveFilesCount));
    return found;
}

}  // namespace core
