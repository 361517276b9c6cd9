// Data tables, read on their first use.
//
//     struct petconfig : RawData<int> {
//         int level = 0;
//         std::string name;
//         static constexpr int MAXKEY = 3;
//         static constexpr const char* CRC = "2303207b169415b636a6be50e016dc8c";
//         BOOST_DESCRIBE_CLASS(petconfig, (RawData<int>), (level, name), (), ())
//     };
//     RawDataIntDictionary<petconfig> pets("config/rawdata/petconfig", petconfig::MAXKEY, 1, petconfig::CRC);
//     if (petconfig* pet = pets.Get(12)) ...        // reads the whole file once, then a hash look-up
//
// The description gives the file's columns in their order. Records keep their place in memory for the whole run and are
// shared by everyone. Errors of the file reach whoever asked first.
#pragma once

#include "client/files/RawFileReaderUtils.h"
#include "client/files/RecordStore.h"
#include "engine/core/OrderedMap.h"

namespace client {

class IRawDataCollection {
public:
    virtual ~IRawDataCollection() = default;
    virtual bool ReadAll() = 0;
    // Anew from the file. Who holds a record keeps the old one, and everybody does when the new file can't be read or
    // when the record was told to stay.
    virtual void Reload() = 0;
};

// What all tables share.
struct RawDataConfig {
    static inline std::function<void(const std::string& url)> onRawDataLoaded;
    static inline std::string rootPath;  // folder of loose table files
    static inline int bundlesOpened = 0;
    // By url; the first table made for it.
    static OrderedMap<std::string, IRawDataCollection*>& s_RawDataDictAll();
};

// The base of every record. A record that needs more than its columns declares its own Read or DoneRead.
template <class TKey>
struct RawData {
    TKey id{};
    BOOST_DESCRIBE_CLASS(RawData, (), (id), (), ())
};

// The part of a table that doesn't depend on its records.
class RawDataTable : public IRawDataCollection {
public:
    ~RawDataTable() override;
    const std::string& filename() const { return filename_; }
    static bool ShouldLoadFromBundle();
    // It couldn't be read, but its bundle may be open by now.
    bool isDue() const { return failedAt_ >= 0 && failedAt_ != RawDataConfig::bundlesOpened; }

protected:
    void Init(const std::string& fileurl, int Keys, int Splitter, const std::string& crc);
    // Opens a file and tests its header. False when it holds nothing.
    bool Open(RawFile& file, const std::string& fileUrl) const;
    std::string SubTableName(int64_t part) const;
    void LogDuplicate(const std::string& id) const;
    void CheckEnd(const RawFile& file) const;

    int mKeyCount = 0, m_Splitter = 1;
    std::string m_Fileurl, m_CRC, filename_;
    int failedAt_ = -1;  // with so many bundles opened; below 0: never
};

// What isn't needed for each look-up is virtual, so that only those who make tables compile it.
template <class TKey, class TValue>
class RawDataDictionary : public RawDataTable {
public:
    using Records = RecordStore<TKey, TValue>;
    // Hands out a record for a key that the file lacks; false when it has none.
    using ExternalDataSourceDelegate = std::function<bool(const TKey& key, TValue& record)>;

    // A table without a file, filled by its owner.
    RawDataDictionary() = default;
    RawDataDictionary(const std::string& fileurl, int Keys, int Splitter, const std::string& crc) {
        if (RawDataConfig::onRawDataLoaded) RawDataConfig::onRawDataLoaded(fileurl);
        Init(fileurl, Keys, Splitter, crc);
    }
    RawDataDictionary(const RawDataDictionary&) = delete;

    ExternalDataSourceDelegate externalDataSource;

    // None when there is no such record.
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
    // For who changes a record while the game runs: it outlasts reading anew.
    void LetStay(const TKey& key) { staying_.insert(key); }
    // A record that stays, and that those see who hold the present one.
    void Write(TValue record) {
        TValue* present = GetData().Find(record.id);
        LetStay(record.id);
        if (present)
            *present = std::move(record);
        else
            Add(std::move(record));
    }
    // Counts as empty until another bundle is open.
    void CountAsFailed() {
        if (!exists_) CreateData(0);
        failedAt_ = RawDataConfig::bundlesOpened;
    }
    Records& GetData() {
        if (!exists_) ReadFile(m_Fileurl);
        return data_;
    }
    // What is there, without reading.
    Records* Data() { return exists_ ? &data_ : nullptr; }

    virtual void CreateData(int capacity) {
        data_.Clear();
        if (capacity > 0) data_.Reserve(static_cast<size_t>(capacity));
        exists_ = true;
        failedAt_ = -1;
    }
    // The record in its place; one that stood there before stays.
    virtual TValue* Add(TValue record) {
        TKey key = record.id;
        exists_ = true;
        data_.Add([&](TValue& place) { place = std::move(record); });
        return data_.Find(key);
    }
    // Takes all records out; the file is not read again.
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
        // A record takes at least a byte for each column, so a wrong count can't claim more room than the file is long.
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
