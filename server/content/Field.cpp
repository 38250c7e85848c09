#include "server/content/Field.h"

#include <algorithm>
#include <cmath>
#include <fstream>

namespace Corvane::Falvora::Server {

Field::Field(std::shared_ptr<const Json> file, const Json* value, std::string place)
    : _file(std::move(file)), _value(value), _place(std::move(place)) {}

Field Field::OfFile(const std::filesystem::path& file) {
    const std::string name = file.filename().string();
    std::ifstream stream(file);
    if (!stream) throw ContentError(name + ": can't be read");
    try {
        auto root = std::make_shared<const Json>(Json::parse(stream));
        return Field(root, root.get(), name + ": ");
    } catch (const Json::exception& error) {
        throw ContentError(name + ": " + error.what());
    }
}

void Field::Fail(std::string_view complaint) const {
    throw ContentError(_place + (_place.ends_with(": ") ? "" : ": ") + std::string(complaint));
}

Field Field::operator[](std::string_view member) const {
    const bool atTop = _place.ends_with(": ");
    Field field(_file, nullptr, _place + (atTop ? "" : ".") + std::string(member));
    if (!_value->is_object() || !_value->contains(member)) field.Fail("is missing");
    field._value = &_value->at(std::string(member));
    return field;
}

bool Field::Has(std::string_view member) const {
    return _value->is_object() && _value->contains(member);
}

std::vector<Field> Field::List() const {
    if (!_value->is_array()) Fail("should be a list");
    std::vector<Field> fields;
    for (const Json& element : *_value) {
        fields.push_back(Field(_file, &element, _place + "[" + std::to_string(fields.size()) + "]"));
    }
    return fields;
}

std::vector<std::pair<std::string, Field>> Field::Members() const {
    if (!_value->is_object()) Fail("should be an object");
    std::vector<std::pair<std::string, Field>> members;
    for (const auto& [name, value] : _value->items()) members.emplace_back(name, (*this)[name]);
    return members;
}

std::string Field::Text() const {
    if (!_value->is_string() || _value->get_ref<const std::string&>().empty()) Fail("should be a text");
    return _value->get<std::string>();
}

bool Field::Flag() const {
    if (!_value->is_boolean()) Fail("should be true or false");
    return _value->get<bool>();
}

int Field::Integer(int lowest, int highest) const {
    if (!_value->is_number_integer()) Fail("should be a whole number");
    const auto value = _value->get<std::int64_t>();
    if (value < lowest || value > highest) {
        Fail("should lie between " + std::to_string(lowest) + " and " + std::to_string(highest));
    }
    return int(value);
}

double Field::Number(double lowest, double highest) const {
    if (!_value->is_number()) Fail("should be a number");
    const auto value = _value->get<double>();
    if (!(value >= lowest && value <= highest)) Fail("is out of range");
    return value;
}

std::string Field::Text(std::string_view member, std::string_view otherwise) const {
    return Has(member) ? (*this)[member].Text() : std::string(otherwise);
}

bool Field::Flag(std::string_view member, bool otherwise) const {
    return Has(member) ? (*this)[member].Flag() : otherwise;
}

int Field::Integer(std::string_view member, int otherwise) const {
    return Has(member) ? (*this)[member].Integer() : otherwise;
}

void Field::AllowOnly(const std::vector<std::string_view>& members) const {
    for (const auto& [name, field] : Members()) {
        if (std::find(members.begin(), members.end(), name) == members.end()) field.Fail("is unknown here");
    }
}

}  // namespace Corvane::Falvora::Server
