// Data tables, loaded on first use.
//
//     struct petconfig : RawData<int> {
//         int level = 0;
//         std::string name;
//         static constexpr int MAXKEY = 3;
//         static constexpr const char* CRC = "2303207b169415b636a6be50e016dc8c";
//         BOOST_DESCRIBE_CLASS(petconfig, (RawData<int>), (level, name), (), ())
//     };
//     RawDataIntDictionary<petconfig> pets("config/rawdata/petconfig", petconfig::MAXKEY, 1, petconfig::CRC);
//     if (petconfig* pet = pets.Get(12)) ...        // the first call reads the whole file, then it is a hash lookup
//
// The class description lists the file's columns in their order. Records never move in memory and are shared by all
// callers. If the file can't be read, the exception reaches the first caller.
#pragma once

#include "client/files/RawFileReaderUtils.h"
#include "client/files/RecordStore.h"
#include "engine/core/OrderedMap.h"

namespace client {

class IRawDataCollection {
public:
    virtual ~IRawDataCollection() = default;
    virtual bool ReadAll() = 0;
    // Reads the file again. Existing pointers to records keep the old values, and records that were marked with
    // `LetStay` aren't replaced. If the new file can't be read, the table keeps its present records.
    virtual void Reload() = 0;
};

// Settings that all tables share.
struct RawDataConfig {
    static inline std::function<void(const std::string& url)> onRawDataLoaded;
    static inline std::string rootPath;  // folder of the loose table files
    static inline int bundlesOpened = 0;
    // The first table created for each URL.
    static OrderedMap<std::string, IRawDataCollection*>& s_RawDataDictAll();
};

// The base class of every record. A record that needs more than its columns declares its own Read or DoneRead.
template <class TKey>
struct RawData {
    TKey id{};
    BOOST_DESCRIBE_CLASS(RawData, (), (id), (), ())
};

// The part of a table that doesn't depend on its record type.
class RawDataTable : public IRawDataCollection {
public:
    ~RawDataTable() override;
    const std::string& filename() const { return filename_; }
    static bool ShouldLoadFromBundle();
    // Returns whether another attempt to read makes sense: reading has failed, but more bundles have been opened since.
    bool isDue() const { return failedAt_ >= 0 && failedAt_ != RawDataConfig::bundlesOpened; }

protected:
    void Init(const std::string& fileurl, int Keys, int Splitter, const std::string& crc);
    // Opens a file and checks its header. Returns false if the file is empty.
    bool Open(RawFile& file, const std::string& fileUrl) const;
    std::string SubTableName(int64_t part) const;
    void LogDuplicate(const std::string& id) const;
    void CheckEnd(const RawFile& file) const;

    int mKeyCount = 0, m_Splitter = 1;
    std::string m_Fileurl, m_CRC, filename_;
    int failedAt_ = -1;  // number of opened bundles at the last failure; negative if there was none
};

// Functions that aren't needed for lookups are virtual, so that only files that create tables compile them.
template <class TKey, class TValue>
class RawDataDictionary : public RawDataTable {
public:
    using Records = RecordStore<TKey, TValue>;
    // Provides the record for a key that the file lacks. Returns false if there is no such record.
    using ExternalDataSourceDelegate = std::function<bool(const TKey& key, TValue& record)>;

    // A table without a file, filled by its owner.
    RawDataDictionary() = default;
    RawDataDictionary(const std::string& fileurl, int Keys, int Splitter, const std::string& crc) {
        if (RawDataConfig::onRawDataLoaded) RawDataConfig::onRawDataLoaded(fileurl);
        Init(fileurl, Keys, Splitter, crc);
    }
    RawDataDictionary(const RawDataDictionary&) = delete;

    ExternalDataSourceDelegate externalDataSource;

    // Returns the record with this key, or null if there is none.
    TValue* Get(const TKey& key, bool warning = true) {
        if (m_Splitter > 1) return GetSplit(key);
        if (!exists_ && !ReadFile(m_Fileurl)) return nullptr;
        if (TValue* record = data_.Find(key)) return record;
        return externalDataSource ? AskOutside(key) : nullptr;
    }

    bool ReadAll() override { return exists_ || ReadFile(m_Fileurl); }
    void Reload() override {
        subTablesRead_.clear();
        if (m_Splitter > 1) return data_.Clear();
        if (!exists_) return void(ReadAll());
        auto present = data_.TakeOut();
        try {
            ReadFile(m_Fileurl);
        } catch (...) {
            data_.PutBack(std::move(present));
            failedAt_ = RawDataConfig::bundlesOpened;
            throw;
        }
        for (TValue* record : present.records)
            if (staying_.contains(record->id)) data_.PutBack(*record);
    }
    // Protects a record that was changed at run time: reloading the table doesn't replace it.
    void LetStay(const TKey& key) { staying_.insert(key); }
    // Writes a record that survives reloading. Existing pointers to it see the new values.
    void Write(TValue record) {
        TValue* present = GetData().Find(record.id);
        LetStay(record.id);
        if (present)
            *present = std::move(record);
        else
            Add(std::move(record));
    }
    // Makes the table count as empty until another bundle is opened.
    void CountAsFailed() {
        if (!exists_) CreateData(0);
        failedAt_ = RawDataConfig::bundlesOpened;
    }
    Records& GetData() {
        if (!exists_) ReadFile(m_Fileurl);
        return data_;
    }
    // The records that are loaded already, or null. Never reads the file.
    Records* Data() { return exists_ ? &data_ : nullptr; }

    virtual void CreateData(int capacity) {
        data_.Clear();
        if (capacity > 0) data_.Reserve(static_cast<size_t>(capacity));
        exists_ = true;
        failedAt_ = -1;
    }
    // Adds a record and returns it. If the key is taken, drops the new record and returns the existing one.
    virtual TValue* Add(TValue record) {
        TKey key = record.id;
        exists_ = true;
        data_.Add([&](TValue& place) { place = std::move(record); });
        return data_.Find(key);
    }
    // Removes all records. The file is not read again.
    void Clear() { data_.Clear(); }

    bool ReadFile(const std::string& fileUrl) {
        failedAt_ = -1;
        bool read = ReadFile_Impl(fileUrl);
        exists_ = true;
        return read;
    }

protected:
    virtual std::string GetSubTableName(const TKey&) const { return ""; }

private:
    virtual TValue* AskOutside(const TKey& key) {
        TValue answer;
        if (!externalDataSource(key, answer)) return nullptr;
        answer.id = key;
        return Add(std::move(answer));
    }
    virtual TValue* GetSplit(const TKey& key) {
        exists_ = true;
        if (TValue* record = data_.Find(key)) return record;
        std::string name = GetSubTableName(key);
        if (!subTablesRead_.contains(name)) {
            ReadFile(name);
            subTablesRead_.insert(name);
        }
        return data_.Find(key);
    }

    virtual bool ReadFile_Impl(const std::string& fileUrl) {
        RawFile file;
        if (!Open(file, fileUrl)) return false;
        exists_ = true;
        // Each column takes at least one byte. The file's length thus limits the memory that a wrong count can reserve.
        data_.Reserve(std::min<size_t>(std::max(file.EntryCount, 0), file.reader().left() / std::max(mKeyCount, 1)));
        for (int i = 0; i < file.EntryCount; ++i) {
            TKey id;
            bool added = data_.Add([&](TValue& record) {
                if constexpr (requires { record.Read(file); })
                    record.Read(file);
                else
                    RawFileReaderUtils::ReadColumns(file, record);
                if constexpr (requires { record.DoneRead(fileUrl); }) record.DoneRead(fileUrl);
                id = record.id;
            });
            if (!added) LogDuplicate(fmt::format("{}", id));
        }
        CheckEnd(file);
        return true;
    }

    Records data_;
    bool exists_ = false;
    std::unordered_set<std::string> subTablesRead_;
    std::unordered_set<TKey> staying_;
};

template <class TValue>
class RawDataIntDictionary : public RawDataDictionary<int, TValue> {
public:
    RawDataIntDictionary() = default;
    RawDataIntDictionary(const std::string& fileurl, int Keys, int Splitter, const std::string& crc) {
        this->Init(fileurl, Keys, Splitter, crc);
    }

protected:
    std::string GetSubTableName(const int& key) const override { return this->SubTableName(key / this->m_Splitter); }
};

}  // namespace client
