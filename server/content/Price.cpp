#include "server/content/Price.h"

#include "server/content/Field.h"

namespace Corvane::Falvora::Server {

Price Price::Read(const Field& field) {
    field.AllowOnly({"soft", "hard", "level"});
    if (field.Has("soft") == field.Has("hard")) field.Fail("needs either soft or hard");
    Price price;
    price.currency = field.Has("hard") ? Currency::Hard : Currency::Soft;
    price.amount = field[field.Has("hard") ? "hard" : "soft"].Integer();
    price.level = field.Integer("level", 1);
    return price;
}

}  // namespace Corvane::Falvora::Server
