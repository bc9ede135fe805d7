#include "core/storage/FileChange.h"

#include "core/data/ApplicationUtils.h"
#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Bytes.h"
#include "engine/data/Paths.h"

namespace core {

namespace {

constexpr std::uint32_t ListMark = 0x31444546;  // a list of changes begins with these bytes: "FED1"

engine::Path AppFolder() {
    return engine::Paths().Persistent.parent_path();
}

void AppendText(std::string& bytes, std::string_view text) {
    AppendNumber(bytes, static_cast<std::uint32_t>(text.size()));
    bytes += text;
}

bool IsWithin(const engine::Path& folder, const engine::Path& file) {
    return std::mismatch(folder.begin(), folder.end(), file.begin(), file.end()).first == folder.end();
}

std::string_view ReadText(ByteReader& in) {
    return in.Bytes(in.UInt32());
}

}  // namespace

bool FileChange::Concerns(const engine::Path& file, bool isRing) const {
    if (File == file) return IsOfRing() == isRing;
    return What == Kind::Remove && IsWithin(File, file);
}

bool FileChange::CanBeHadAgain() const {
    return What == Kind::Replace && IsWithin(ApplicationUtils::Resources(), File);
}

std::string WriteChanges(const FileChanges& changes) {
    std::string bytes;
    AppendNumber(bytes, ListMark);
    for (const FileChange& change : changes) {
        AppendNumber(bytes, change.What);
        AppendText(bytes, change.File.lexically_relative(AppFolder()).string());
        AppendText(bytes, change.Bytes);
    }
    Crc32Algorithm::ComputeAndWriteToEnd(bytes);
    return bytes;
}

std::optional<FileChanges> ReadChanges(std::string_view bytes) {
    if (!Crc32Algorithm::IsValidWithCrcAtEnd(bytes)) return std::nullopt;
    ByteReader in(bytes.substr(0, bytes.size() - sizeof(std::uint32_t)));
    if (in.UInt32() != ListMark) return std::nullopt;
    FileChanges changes;
    while (in.HasMore()) {
        const auto what = in.Number<FileChange::Kind>();
        const auto file = engine::FileStore::Inside(AppFolder(), ReadText(in));
        const std::string_view content = ReadText(in);
        if (in.Failed() || !file || what > FileChange::Kind::Remove) return std::nullopt;
        changes.push_back({what, *file, std::string(content)});
    }
    return changes;
}

}  // namespace core
