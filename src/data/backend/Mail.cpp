/*
 * Works out what a mail shows from its raw fields: its local date, its kind of attachment and its
 * texts by language.
 */
#include "data/backend/Mail.h"

#include "engine/text/Dates.h"

namespace Tavrin::Omber::Backend {

Engine::Ticks Mail::Date(const Engine::Clock& clock) const { return clock.ToLocal(Engine::FromUnixSeconds(Timestamp)); }

bool Mail::IsItem() const { return AttType != "gem" && AttType != "ring" && AttType != "coin" && AttType != "soul"; }

std::string Mail::GetTitle(std::string_view locale) const {
    // There is no second try with another language: a mail written only in "en_US" has an empty
    // title for "de_DE".
    const MailContent* content = MailLocales.Find(locale);
    return content ? content->Title : "";
}

std::string Mail::GetBody(std::string_view locale) const {
    const MailContent* content = MailLocales.Find(locale);
    return content ? content->Body : "";
}

}  // namespace Tavrin::Omber::Backend
