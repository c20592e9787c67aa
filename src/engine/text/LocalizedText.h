#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"

namespace Engine {

// What shows one text: labels of the interface, texts in the world.
class ITextHolder {
public:
    virtual ~ITextHolder() = default;
    virtual const std::string& Text() const = 0;
    virtual void SetText(std::string text) = 0;
};

// Puts the translation of a term into the text on the same object, now and whenever the language changes. Without a
// term it leaves the text alone.
class LocalizedText : public Component {
public:
    void Fields(FieldVisitor& v) override { v("term", _term); }
    void OnCreate() override;
    void OnEnable() override;

    const std::string& Term() const { return _term; }
    void SetTerm(std::string term);
    void Localize();
    // What was shown last, with parameters and changes.
    const std::string& Translation() const { return _translation; }

    // Before the translation is shown; handlers may change it.
    Signal<std::string&> OnLocalize;
    Signal<> OnLocalized;

private:
    std::string _term;
    std::string _translation;
    int _version = -1;  // of the translations, when it was last localised
};

// Values for the places of a translation: "{[name]}" shows the value called "name". A template gives samples.
class LocalizedParams : public Component {
public:
    void Fields(FieldVisitor& v) override { v("values", _values); }
    void OnFieldsChanged() override;

    // Earlier values stay. With `translate` the value is a term itself.
    void Set(std::string name, std::string value, bool refresh = true, bool translate = false);
    void Clear() { _values.clear(); }

    // Places without a value stay as they are.
    std::string Fill(std::string_view text) const;

private:
    struct Value {
        std::string text;
        bool translate = false;

        static constexpr RecordForm kForm = RecordForm::FirstMember;
        void Fields(FieldVisitor& v) {
            v("text", text);
            v("translate", translate);
        }
    };
    std::map<std::string, Value, std::less<>> _values;
};

}  // namespace Engine
