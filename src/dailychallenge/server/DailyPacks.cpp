#include "dailychallenge/server/DailyPacks.h"

#include "core/data/ApplicationUtils.h"
#include "core/data/Crc32Algorithm.h"
#include "core/storage/Deed.h"
#include "dailychallenge/reports/DailyEvents.h"
#include "dailychallenge/state/Dates.h"
#include "engine/run/Posted.h"
#include "platform/packed/RPKPackageParser.h"

#include <algorithm>
#include <utility>

namespace dailychallenge {

namespace {

using Kind = core::FileChange::Kind;
using Reason = core::HandledExceptionReason;

engine::Path Folder() {
    return core::ApplicationUtils::OpsResources() / ModuleFolder;
}
engine::Path PathOf(const DailyFile& file) {
    return Folder() / std::to_string(file.FileId);
}

}  // namespace

DailyPacks::DailyPacks(core::LocalStorage& storage)
    : _storage(storage), _catalog(storage, ModuleFolder, "ResourcesManagerData", {.Report = ReportRecord}),
      _packs(storage, ModuleFolder, "CacheManagerData", {.Report = ReportRecord}) {
    storage.UserDataRemoved.Add(*this, [this] {
        _storage.Disk().Change({Kind::Remove, Folder(), {}});
        Changed.Raise();
    });
}

// ---- Finding a pack

const DailyFile* DailyPacks::FindCached(std::uint32_t id) const {
    const auto found = _packs->CachedFiles.find(id);
    const bool isHere = found != _packs->CachedFiles.end() && _storage.Disk().HasPlain(PathOf(found->second));
    return isHere ? &found->second : nullptr;
}

const DailyFile* DailyPacks::Find(engine::Date month) const {
    const DailyCatalog& catalog = _catalog->Response;
    const auto own = _packs->CachedContent.find(KeyOf(month));
    std::vector<std::uint32_t> files;  // the packs that may have the month's levels, the best one first
    if (own != _packs->CachedContent.end()) files.push_back(own->second.FileId);
    if (catalog.IsRepeatable) {
        for (const auto& [key, content] : _packs->CachedContent) {
            if (MonthOfKey(key).Month() == month.Month()) files.push_back(content.FileId);
        }
    }
    for (const std::uint32_t id : files) {
        if (const DailyFile* cached = FindCached(id)) return cached;
    }
    for (const std::uint32_t id : files) {
        if (const DailyFile* known = catalog.FindFile(id)) return known;
    }
    return nullptr;
}

bool DailyPacks::IsHere(engine::Date month) const {
    const DailyFile* file = Find(month);
    return file && FindCached(file->FileId);
}

std::uint32_t DailyPacks::CupOf(engine::Date month) const {
    const auto own = _packs->CachedContent.find(KeyOf(month));
    return own == _packs->CachedContent.end() ? 0 : own->second.AwardId;
}

/// Deletes a damaged pack, and reports it under the name of its reader.
std::optional<std::string> DailyPacks::ReadPack(const DailyFile& file, std::string_view reader) {
    auto bytes = _storage.Disk().ReadPlain(PathOf(file));
    if (bytes && core::Crc32Algorithm::Compute(*bytes) == file.Crc) return std::move(*bytes);
    Failures.Report(reader, Reason::read_exception, PathOf(file).string(), "crc is invalid");
    _storage.Disk().Change({Kind::Remove, PathOf(file), {}});
    return std::nullopt;
}

std::optional<std::string> DailyPacks::GetResourceString(engine::Date month, std::string_view name) {
    const DailyFile* file = Find(month);
    if (!file || !FindCached(file->FileId)) return std::nullopt;
    auto bytes = ReadPack(*file, "ResourceManager");
    if (!bytes) {
        Damaged.Raise();
        return std::nullopt;
    }
    platform::RPKPackageParser pack;
    (void)pack.Initialize(std::move(*bytes));  // if this fails, the pack is empty
    return pack.ResourceBytes(name).value_or("");
}

// ---- Answers of the server

void DailyPacks::Accept(std::optional<DailyCatalog> catalog, std::string etag, std::uint32_t serverTime) {
    const core::Deed all(_storage);
    if (catalog) {
        std::ranges::stable_sort(catalog->Content, std::greater(), &DailyContent::Date);
        _catalog->Response = std::move(*catalog);
        _catalog->ResponseEtag = std::move(etag);
    }
    _catalog->ServerTime = serverTime;
    for (const DailyContent& content : _catalog->Response.Content) Apply(content);
    RemoveUnused();
    _catalog.SaveLater();
    _packs.SaveLater();
    Changed.Raise();
}

void DailyPacks::Apply(const DailyContent& content) {
    const auto own = _packs->CachedContent.find(content.Date);
    if (own != _packs->CachedContent.end()) {
        if (own->second.UpdatedAt >= content.UpdatedAt) return;
        if (own->second.FileId != content.FileId && FindCached(own->second.FileId)) {
            // The old pack is used until the new one is downloaded.
            const DailyFile* file = _catalog->Response.FindFile(content.FileId);
            if (!file) return;
            const DailyFile* cached = FindCached(content.FileId);
            if (!cached || cached->UpdatedAt < file->UpdatedAt) {
                _packs->CachedContentToUpdate[content.Date] = content;
                return;
            }
        }
    }
    _packs->CachedContent[content.Date] = content;
}

bool DailyPacks::IsUsed(std::uint32_t id) const {
    const auto names = [id](const auto& entry) { return entry.second.FileId == id; };
    return std::ranges::any_of(_packs->CachedContent, names) ||
           std::ranges::any_of(_packs->CachedContentToUpdate, names) || _catalog->Response.FindFile(id);
}

void DailyPacks::RemoveUnused() {
    std::erase_if(_packs->CachedFiles, [this](const auto& entry) {
        if (IsUsed(entry.first)) return false;
        _storage.Disk().Change({Kind::Remove, PathOf(entry.second), {}});
        return true;
    });
}

std::vector<DailyFile> DailyPacks::Missing() {
    std::vector<DailyFile> missing;
    for (const auto* months : {&_packs->CachedContent, &_packs->CachedContentToUpdate}) {
        for (const auto& [key, content] : *months) {
            const DailyFile* file = _catalog->Response.FindFile(content.FileId);
            if (!file || std::ranges::count(missing, file->FileId, &DailyFile::FileId)) continue;
            const DailyFile* cached = FindCached(file->FileId);
            if (!cached || cached->UpdatedAt < file->UpdatedAt ||
                !ReadPack(*cached, "CacheManager.IsSameOrNewerFileExists")) {
                missing.push_back(*file);
            }
        }
    }
    return missing;
}

bool DailyPacks::Put(const DailyFile& file, std::string bytes) {
    if (core::Crc32Algorithm::Compute(bytes) != file.Crc) {
        Failures.Report("CacheManager", Reason::read_exception, PathOf(file).string(), "crc is invalid");
        return false;
    }
    // Each network sends the pack, and one that was down for a while may send an old one.
    const DailyFile* cached = FindCached(file.FileId);
    if (cached && cached->UpdatedAt >= file.UpdatedAt) return true;
    _storage.Disk().Change(
        {Kind::Replace, PathOf(file), std::move(bytes), [](core::WriteFailureReason why) {
             engine::Post([why] { ReportError(ErrorCode::WriteToFile, engine::NameOf(why), "os"); });
         }});
    _packs->CachedFiles[file.FileId] = file;
    std::erase_if(_packs->CachedContentToUpdate, [&](const auto& entry) {
        if (entry.second.FileId != file.FileId) return false;
        DailyContent& own = _packs->CachedContent[entry.first];
        // The month may already have an even newer pack.
        if (own.UpdatedAt < entry.second.UpdatedAt) own = entry.second;
        return true;
    });
    return true;
}

bool DailyPacks::Save(const DailyFile& file, std::string bytes) {
    {
        const core::Deed both(_storage);
        if (!Put(file, std::move(bytes))) return false;
        _packs.SaveLater();
    }
    // `Changed` makes other code save the cups, so it is raised after the packs are saved. If the disk is too
    // full for a new pack, the cups must still be saved.
    Changed.Raise();
    return true;
}

// ---- Packs that ship with the game

void DailyPacks::BeginWith(const DailyCatalog& shipped) {
    if (!_catalog->Response.Content.empty() || _catalog->Response.IsRepeatable == shipped.IsRepeatable)
        return;
    _catalog->Response = {.IsRepeatable = shipped.IsRepeatable};
    _catalog.SaveLater();
}

bool DailyPacks::Lacks(const DailyContent& shipped) const {
    const auto own = _packs->CachedContent.find(shipped.Date);
    return own == _packs->CachedContent.end() || own->second.UpdatedAt < shipped.UpdatedAt ||
           !FindCached(own->second.FileId);
}

void DailyPacks::SaveShipped(std::vector<ShippedPack> packs) {
    for (ShippedPack& pack : packs) {
        const core::Deed both(_storage);
        if (!Put(pack.File, std::move(pack.Bytes))) continue;
        DailyContent& own = _packs->CachedContent[pack.Content.Date];
        // A newer pack was lost. It is used again as soon as it is downloaded.
        if (own.UpdatedAt > pack.Content.UpdatedAt) _packs->CachedContentToUpdate.emplace(own.Date, own);
        own = pack.Content;
        _packs.SaveLater();
    }
    Changed.Raise();
}

}  // namespace dailychallenge
