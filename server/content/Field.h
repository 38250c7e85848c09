#pragma once

#include <filesystem>
#include <limits>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "server/wire/Json.h"

namespace Corvane::Falvora::Server {

/// An authored file holds something that the game can't use. The text names file and field.
class ContentError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A value in an authored file that knows where it stands, so that whoever reads it
/// need not care how to complain: "weapons.json: weapons[3].price.soft: ...".
class Field {
public:
    static Field OfFile(const std::filesystem::path& file);

    Field operator[](std::string_view member) const;
    bool Has(std::string_view member) const;
    std::vector<Field> List() const;
    /// The members of an object in the order of the file.
    std::vector<std::pair<std::string, Field>> Members() const;

    std::string Text() const;
    bool Flag() const;
    int Integer(int lowest = 0, int highest = std::numeric_limits<int>::max()) const;
    double Number(double lowest = std::numeric_limits<double>::lowest(),
                  double highest = std::numeric_limits<double>::max()) const;

    std::string Text(std::string_view member, std::string_view otherwise) const;
    bool Flag(std::string_view member, bool otherwise) const;
    int Integer(std::string_view member, int otherwise) const;

    /// Refuses members that nobody reads: they are misspelt.
    void AllowOnly(const std::vector<std::string_view>& members) const;

    const Json& Raw() const { return *_value; }
    [[noreturn]] void Fail(std::string_view complaint) const;

private:
    Field(std::shared_ptr<const Json> file, const Json* value, std::string place);

    std::shared_ptr<const Json> _file;
    const Json* _value;
    std::string _place;
};

}  // namespace Corvane::Falvora::Server
