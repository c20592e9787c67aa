#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "server/Database.h"
#include "server/Routes.h"

namespace StandIn {

// The data-table service: hands out each data set's newest revision, whatever the tag.
class DataTables {
public:
    DataTables(Database& database, std::int64_t now) : _database(database), _now(now) {}

    // Answers the revision's number. It is a new one when its bytes differ from the last one's.
    std::int64_t Publish(const std::string& dataSet, std::string bytes);
    // A revision made of one table of texts, with the places of files that its cells name.
    struct File {
        std::string hash, address;
    };
    void Publish(const std::string& dataSet, const std::string& table, const std::vector<std::string>& columns,
                 const std::vector<std::vector<std::string>>& rows, const std::map<std::string, File>& files = {});

    void AddTo(Routes& routes) const;

private:
    struct Revision {
        std::string id, latest, bytes;
    };
    Database& _database;
    std::int64_t _now;
    std::map<std::string, Revision> _revisions;  // by data set
};

}  // namespace StandIn
