/*
 * Turns JSON into trees of objects, and such trees back into JSON. TemplateReader first builds the
 * objects and attaches their components, putting component members and overrides aside in _parts.
 * It fills those in once the tree stands, so that TemplateLinks can resolve a reference to an
 * object further on. Faults inside the tree are logged and the rest is kept, while text of the
 * wrong JSON kind throws. SceneReader reads a scene the same way under a nameless root, after its
 * nested templates are loaded, and its objects then leave a copy of that root. TemplateWriter
 * notes what differs from new components.
 */
#include "engine/scene/Templates.h"

#include "engine/assets/AssetLinks.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/Suggestion.h"
#include "engine/render/Layers.h"
#include "engine/scene/MemberAddress.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/TemplatesAhead.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

// Named arrays, because ReadPlaceMember takes its name as a template argument and a string literal
// can't be one.
constexpr char kPos[] = "pos", kRot[] = "rot", kScale[] = "scale";

// The usual anchors by name.
struct AnchorRow {
    std::string_view name;
    Vector2 min, max;
};
constexpr AnchorRow kAnchors[] = {
    {"TopLeft", {0, 1}, {0, 1}},
    {"Top", {0.5f, 1}, {0.5f, 1}},
    {"TopRight", {1, 1}, {1, 1}},
    {"Left", {0, 0.5f}, {0, 0.5f}},
    {"Center", {0.5f, 0.5f}, {0.5f, 0.5f}},
    {"Right", {1, 0.5f}, {1, 0.5f}},
    {"BottomLeft", {0, 0}, {0, 0}},
    {"Bottom", {0.5f, 0}, {0.5f, 0}},
    {"BottomRight", {1, 0}, {1, 0}},
    {"Fill", {0, 0}, {1, 1}},
    {"FillTop", {0, 1}, {1, 1}},
    {"FillBottom", {0, 0}, {1, 0}},
    {"FillLeft", {0, 0}, {0, 1}},
    {"FillRight", {1, 0}, {1, 1}},
};

// ---- References ----------------------------------------------------------------------------------------------------

// From a root down, so that ObjectAt() finds it again.
std::string PathBelow(const SceneObject& object, const SceneObject& root) {
    // The object has to be the root or lie below it: the climb ends here and has no check for a
    // missing parent.
    if (&object == &root) return {};
    const SceneObject& parent = *object.Parent();
    // Counts the siblings of the same name up to this one. Among A, B, A the last gets 2 and is
    // written "A#2", while the first stays a plain "A".
    int number = 0;
    for (const SceneObject* sibling : parent.Children()) {
        if (sibling->Name() == object.Name()) ++number;
        if (sibling == &object) break;
    }
    const std::string above = PathBelow(parent, root);
    return (above.empty() ? "" : above + "/") + object.Name() + (number > 1 ? "#" + std::to_string(number) : "");
}

// The references of one object's components.
class TemplateLinks final : public AssetLinks {
public:
    // Until StandAt() is called, relative paths start at the root too. The writer leaves it so, as
    // Write() gives its paths from the root.
    TemplateLinks(Assets& assets, std::string_view owner, SceneObject& root)
        : AssetLinks(assets, owner), _root(root), _object(&root) {}

    // Has to be called before a part is filled in, or "@path" would be looked up from the object
    // of the part before.
    void StandAt(SceneObject& object) { _object = &object; }

    void Read(const Json& value, void* member, const TypeRecord& type) override {
        if (type.kind == FieldKind::Asset) return AssetLinks::Read(value, member, type);
        const std::string* text = value.If<std::string>();
        if (!text || !text->starts_with('@')) throw Exception("expects an object as \"@path\"");
        const std::string_view path = std::string_view(*text).substr(1);
        // "@/Yes" looks for "Yes" from the root and "@Yes" from the current object. "@/" leaves an
        // empty path from the root, which is how Write() puts the root itself.
        SceneObject* const target = path.starts_with('/') ? ObjectAt(_root, path.substr(1)) : ObjectAt(*_object, path);
        if (!target) throw Exception("there is no object at \"" + *text + "\"");
        // The answer of set() tells whether the member took what it was given. The object itself
        // is offered first, then its components in order, so of two that fit the earlier one is
        // taken.
        if (type.reference->set(member, target)) return;
        for (Component* component : target->Components()) {
            if (type.reference->set(member, component)) return;
        }
        throw Exception("the object at \"" + *text + "\" has no " + std::string(type.name));
    }

    Json Write(const void* member, const TypeRecord& type) override {
        if (type.kind == FieldKind::Asset) return AssetLinks::Write(member, type);
        Referable* const target = type.reference->get(member);
        // A reference to a component is written as the path of its object, without saying which
        // component it was; Read() picks one by the member's type again. A null target fails both
        // casts and is written as null.
        const SceneObject* object = dynamic_cast<SceneObject*>(target);
        if (const auto* component = dynamic_cast<Component*>(target)) object = &component->Object();
        // Paths start at the root, so what lies outside its tree has none.
        if (!object || (object != &_root && !object->IsBelow(&_root))) return nullptr;
        return "@/" + PathBelow(*object, _root);
    }

private:
    SceneObject& _root;
    SceneObject* _object;
};

// ---- Reading -------------------------------------------------------------------------------------------------------

class TemplateReader {
public:
    explicit TemplateReader(const std::string& name)
        : _name(name), _assets(App::Current().Part<Assets>()), _scenes(App::Current().Part<Scenes>()) {}

    // Needs a fresh reader for each tree, since _parts and the flags aren't reset. The JSON has to
    // stay where it is until this returns, because _parts points into it.
    std::unique_ptr<Template> Read(const Json& json, bool isScene) {
        SceneObject* root = nullptr;
        _scenes.BuildTemplate([&] {
            root = isScene ? SceneObject::Create("") : Build(json, nullptr);
            if (isScene) BuildChildren(*root, json);
            return root;
        });
        // Takes the tree over before the members are read, so that it is freed if something below
        // throws.
        auto result = std::make_unique<Template>(root);
        // Set only now, so that faults met while building are still logged. From here on Say() is
        // silent when a nested template was missing, for members and checks alike.
        _isQuiet = _isPartial;
        // Members come last: a reference may lead to any object.
        TemplateLinks links(_assets, _name, *root);
        // The links are gone when this returns, so _links may be used no longer than that. While
        // the objects are being built it is still null.
        _links = &links;
        for (const Part& part : _parts) {
            links.StandAt(*part.object);
            if (part.component) {
                ReadComponent(part);
            } else {
                Override(part);
            }
        }
        // A loop of its own, so that a check sees the members of the other components filled in as
        // well, and the overrides applied.
        for (const Part& part : _parts) {
            // Qualified, because the reader has an As() of its own. Overrides have no component
            // and so no check.
            auto* check = part.component ? Engine::As<ITemplateCheck>(part.component) : nullptr;
            if (check) check->Check([&](const std::string& fault) { Report(*part.object, fault); });
        }
        return result;
    }

private:
    // What is read once all objects are there: a component's members or, without one, overrides of a nested template.
    struct Part {
        SceneObject* object;
        Component* component;
        // Points into the tree given to Read(): at a component's whole entry, or at the value of
        // "set".
        const Json* json;
    };
    // What may stand in an object, in the order of reading.
    struct Property {
        std::string_view name;
        // Null for the names that Build() reads itself before it walks the table. They are listed
        // so that they count as known.
        void (TemplateReader::*read)(SceneObject& object, const Json& value);
    };
    static std::span<const Property> Properties();

    void Report(const SceneObject& object, const std::string& fault) const {
        Say(_name + ": " + object.Path() + ": " + fault);
    }
    void Say(const std::string& fault) const {
        if (!_isQuiet) Log::Error(fault);
    }
    // What is read with these options sends its faults through Say(), so that _isQuiet holds for
    // them as well.
    JsonOptions Options(const SceneObject& object, std::string_view part = {}) const {
        std::string place = _name + ": " + object.Path();
        if (!part.empty()) place.append(": ").append(part);
        return {.file = std::move(place),
                .strict = true,
                .inTemplates = true,
                .links = _links,
                .report = [this](const std::string& fault) { Say(fault); }};
    }
    // A fault ends only this piece of the file.
    void Forgiving(FunctionRef<void()> read) const {
        // Exceptions of other kinds pass through and end the whole reading.
        try {
            read();
        } catch (const Exception& fault) {
            Say(fault.what());
        }
    }
    template <class T>
    T As(const Json& json, const SceneObject& object, std::string_view part, T otherwise) const {
        // Reads into the default itself, so a fault that comes before anything is written leaves
        // the default as the answer.
        Forgiving([&] { FromJson(json, otherwise, Options(object, part)); });
        return otherwise;
    }

    SceneObject* Build(const Json& json, SceneObject* parent) {
        const std::string name = json.Has("name") ? json["name"].Text() : "";
        // Nest() gives null when there is nothing to copy. A plain object then stands in, so that
        // the components and children given here still have a place.
        SceneObject* object = json.Has("template") ? Nest(json["template"].Text(), parent) : nullptr;
        if (!object) object = SceneObject::Create(name, parent, json.Has("rect") ? Space::Rect : Space::AsParent);
        // Needed for a nested copy, which Nest() makes without knowing this name. When none is
        // given, the copy is left as it is.
        if (json.Has("name")) object->SetName(name);
        if (!json.IsObject()) Report(*object, "expects an object, not " + std::string(json.KindName()));
        // Goes by the order of the table, not of the file, so it makes no difference where in the
        // JSON a name stands.
        for (const Property& property : Properties()) {
            const Json* value = json.Find(property.name);
            if (value && property.read) (this->*property.read)(*object, *value);
        }
        for (const Json::Member& member : json.Members()) {
            if (std::ranges::find(Properties(), member.name, &Property::name) == Properties().end()) {
                std::vector<std::string_view> known;
                for (const Property& property : Properties()) known.push_back(property.name);
                Report(*object, "objects have no \"" + member.name + "\"" + Suggest(member.name, known));
            }
        }
        return object;
    }

    SceneObject* Nest(const std::string& name, SceneObject* parent) {
        const auto nested = _assets.Load<Template>(AssetLinks(_assets, _name).FullName(name));
        SceneObject* copy = nullptr;
        Forgiving([&] { copy = Instantiate(nested, {.parent = parent}); });
        // A missing template marks the tree as partial, which quiets the second half of Read().
        // One that is null without being missing is logged at once, with the parent's path if
        // there is a parent.
        if (_assets.IsMissing(nested.Slot())) {
            _isPartial = true;
        } else if (!nested) {
            Log::Error(_name + ": " + (parent ? parent->Path() + ": " : "") + "the template \"" + name +
                       "\" can't be nested: it isn't there, or this one is part of it");
        }
        return copy;
    }

    // Serves a scene's list as well as "children". An entry that isn't a JSON object still becomes
    // an object in the tree, since Build() reports it and goes on.
    void BuildChildren(SceneObject& object, const Json& list) {
        if (!list.IsList()) Report(object, "expects a list of objects, not " + std::string(list.KindName()));
        for (const Json& child : list.Items()) Build(child, &object);
    }

    void ReadActive(SceneObject& object, const Json& value) { object.SetActive(As(value, object, "active", true)); }
    void ReadTag(SceneObject& object, const Json& value) { object.SetTag(As(value, object, "tag", std::string())); }
    void ReadLayer(SceneObject& object, const Json& value) {
        const std::string* name = value.If<std::string>();
        // A number that can't be read comes back as -1, which fails the range check below, so it
        // is reported there too.
        const int layer = name ? Layers::NumberOf(*name) : As(value, object, "layer", -1);
        if (layer < 0 || layer > 31) return Report(object, "there is no layer " + value.ToText());
        // Reaches the children that came with a nested copy. Those listed under "children" are
        // built later and can still set a layer of their own.
        object.SetLayerInChildren(layer);
    }
    void ReadRect(SceneObject& object, const Json& value) {
        // Possible with a nested copy, whose kind its own template has settled. A plain object
        // with "rect" is made as a rectangle in Build().
        if (!object.Rect()) return Report(object, "the template isn't placed as a rectangle");
        const Json* const at = value.IsText() ? &value : value.Find("at");
        // The anchors come before the other members, since ReadAnchors() clears the size along a
        // stretched axis. With "at" as "FillTop" and "size" as [0, 40], the size is set afterwards
        // and the result is as wide as the parent and 40 high.
        if (at && !ReadAnchors(*object.Rect(), at->Text())) {
            std::string names;
            for (const AnchorRow& row : kAnchors) names += (names.empty() ? "" : ", ") + std::string(row.name);
            Report(object, "rect.at: expects one of " + names + ", not " + at->ToText());
        }
        Json::Object members;
        for (const Json::Member& member : value.Members()) {
            // "at" isn't among the fields of RectTransform, so it mustn't reach ReadMembers().
            if (member.name != "at") members.push_back(member);
        }
        if (value.IsObject() || value.IsText()) return ReadPlace(object, members);
        Report(object, "\"rect\" expects an object or a place's name, not " + std::string(value.KindName()));
    }
    static bool ReadAnchors(RectTransform& rect, const std::string& name) {
        const auto row = std::ranges::find(kAnchors, name, &AnchorRow::name);
        if (row == std::end(kAnchors)) return false;
        // The delta adds to the span between the anchors. A width of 100 kept under "Fill" would
        // make the rectangle 100 wider than its parent, while "Center" has no span and keeps its
        // size.
        Vector2 size = rect.SizeDelta();
        if (row->min.x != row->max.x) size.x = 0;
        if (row->min.y != row->max.y) size.y = 0;
        rect.SetAnchors(row->min, row->max);
        rect.SetSizeDelta(size);
        return true;
    }
    // Puts the bare value back under its name, so "pos": [1, 2, 3] is read as {"pos": [1, 2, 3]}
    // through the transform's own fields, just as the members of "rect" are.
    template <const char* Name>
    void ReadPlaceMember(SceneObject& object, const Json& value) {
        ReadPlace(object, Json::Object{{Name, value}});
    }
    void ReadPlace(SceneObject& object, const Json& members) {
        Transform& transform = object.Transform();
        // Fields() hands out the raw members, so the rotation, matrix and layout drawn from them
        // are out of date until OnFieldsChanged(). That runs after a fault too, for whatever was
        // read before it.
        ReadMembers(members, transform, Options(object));
        transform.OnFieldsChanged();
    }

    void ReadComponents(SceneObject& object, const Json& list) {
        if (!list.IsList()) Report(object, "\"components\" expects a list, not " + std::string(list.KindName()));
        for (const Json& json : list.Items()) {
            const std::string type = json["type"].Text();
            const ClassInfo* known = _scenes.Classes().Find(type);
            if (known) {
                // Attached now and filled in later, so that a reference from anywhere in the tree
                // can find it. An unknown class is reported and skipped, and the rest of the list
                // goes on.
                _parts.push_back({&object, object.Attach(*known), &json});
            } else {
                std::vector<std::string_view> classes;
                for (const auto& [name, info] : _scenes.Classes().All()) classes.push_back(name);
                Report(object, "no component class is called \"" + type + "\"" + Suggest(type, classes));
            }
        }
    }
    // The null component marks an override. It waits as the members do, since its values may hold
    // references too.
    void RememberOverrides(SceneObject& object, const Json& value) { _parts.push_back({&object, nullptr, &value}); }

    void ReadComponent(const Part& part) const {
        const JsonOptions options = Options(*part.object, part.component->ClassName());
        Json::Object members;
        for (const Json::Member& member : part.json->Members()) {
            // "enabled" and "type" belong to the entry and not to the component's Fields(), so
            // they are kept out of the members. The switch is set at once, before those are read.
            if (member.name == "enabled") {
                part.component->SetEnabled(As(member.value, *part.object, "enabled", true));
            } else if (member.name != "type") {
                members.push_back(member);
            }
        }
        ReadMembers(members, *part.component, options);
    }
    void ReadMembers(const Json& members, Component& component, const JsonOptions& options) const {
        Forgiving([&] { MembersFromJson(members, [&](FieldVisitor& v) { component.Fields(v); }, options); });
    }

    // Addresses lead from the object that has "set". So do relative references in the values:
    // "@Yes" is looked up from there, because Read() has moved the links to that object, and not
    // from the object whose member is set.
    void Override(const Part& part) const {
        SceneObject& object = *part.object;
        for (const auto& [address, value] : part.json->Members()) {
            // Switches such as "Title:active" are tried before members such as "Image.color".
            if (SceneObject* const target = FindSwitch(object, address)) {
                target->SetActive(As(value, object, address, true));
            } else if (const auto place = FindMember(object, address)) {
                Forgiving([&] { FromJson(value, place->member, *place->type, Options(object, address)); });
                // True when the member belongs to the transform itself, as with an overridden
                // "pos". What is derived from it has to be worked out again, as in ReadPlace();
                // other components get no such call.
                if (place->component == &place->component->Transform()) place->component->OnFieldsChanged();
            } else {
                Report(object, "there is no \"" + address + "\" to set");
            }
        }
    }

    // A reference: the string given to the constructor has to outlive the reader.
    const std::string& _name;
    Assets& _assets;
    Scenes& _scenes;
    TemplateLinks* _links = nullptr;
    std::vector<Part> _parts;
    // A nested template is missing, which was said: members that lead to its objects needn't say it again.
    bool _isPartial = false, _isQuiet = false;
};

// The order of the rows matters. "layer" stands before "children", so that it doesn't overwrite
// theirs. "components", "children" and "set" follow each other so that _parts has an object's
// overrides after the members of the objects below it.
std::span<const TemplateReader::Property> TemplateReader::Properties() {
    // Static, as the span handed out points into it.
    static constexpr Property properties[] = {
        {"name", nullptr},
        {"template", nullptr},
        {"tag", &TemplateReader::ReadTag},
        {"active", &TemplateReader::ReadActive},
        {"layer", &TemplateReader::ReadLayer},
        {"rect", &TemplateReader::ReadRect},
        {"pos", &TemplateReader::ReadPlaceMember<kPos>},
        {"rot", &TemplateReader::ReadPlaceMember<kRot>},
        {"scale", &TemplateReader::ReadPlaceMember<kScale>},
        {"components", &TemplateReader::ReadComponents},
        {"children", &TemplateReader::BuildChildren},
        {"set", &TemplateReader::RememberOverrides},
    };
    return properties;
}

// ---- Scenes --------------------------------------------------------------------------------------------------------

Json ParseScene(std::string_view json, const std::string& name) {
    Json tree = Json::Parse(json, {.file = name, .uniqueNames = true});
    if (!tree.IsList()) throw Exception("a scene is a list of objects, not " + std::string(tree.KindName()));
    return tree;
}

// A scene's file, read over several frames: what it is made of comes first.
class SceneReader {
public:
    // The JSON is parsed with the member _name, as the argument has been moved from by then. The
    // members have to stay declared in this order, in which they are initialised.
    SceneReader(Assets& assets, std::string name, std::string_view json)
        : _name(std::move(name)), _json(ParseScene(json, _name)), _parts(assets, _name, _json) {}

    // Has to be called until it says true, as Build() needs _scene. While templates are being
    // loaded it does nothing else; the call that finds none left reads the whole scene at once.
    bool Step() {
        if (_parts.LoadNext()) return false;
        _scene = TemplateReader(_name).Read(_json, true);
        return true;
    }
    void Build() const {
        // The copy arrives under one nameless holder. Taking the front child each time empties the
        // list and keeps the order, so A, B, C leave as A, B, C. The holder itself is no part of
        // the scene and goes last.
        SceneObject* holder = Instantiate(&_scene->Root());
        while (!holder->Children().empty()) holder->Children().front()->SetParent(nullptr);
        Destroy(holder);
    }

private:
    const std::string _name;
    const Json _json;
    TemplatesAhead _parts;
    std::unique_ptr<Template> _scene;
};

// ---- Writing -------------------------------------------------------------------------------------------------------

class TemplateWriter {
public:
    // The links ask for a root that can be changed, because reading needs one. The writer uses
    // them for Write().
    explicit TemplateWriter(const SceneObject& root)
        : _links(App::Current().Part<Assets>(), {}, const_cast<SceneObject&>(root)) {}

    // The layer above is the parent's, or 0 for the root. A tree that lies wholly in layer 5 names
    // it once, at the root, and one in layer 0 not at all.
    Json Write(const SceneObject& object, int layerAbove) {
        Json json;
        json.Add("name", object.Name());
        if (!object.IsActiveSelf()) json.Add("active", false);
        if (!object.Tag().empty()) json.Add("tag", object.Tag());
        if (object.Layer() != layerAbove) {
            const std::string_view name = Layers::NameOf(object.Layer());
            // A layer without a name goes out as its number; ReadLayer() takes either.
            json.Add("layer", name.empty() ? Json(object.Layer()) : Json(name));
        }
        const Json place = ChangedMembers(object.Transform());
        if (object.Rect()) {
            // Written even when nothing differs, since it is the presence of "rect" that makes
            // Build() create a rectangle.
            json.Add("rect", place);
        } else {
            for (const auto& [name, value] : place.Members()) json.Add(name, value);
        }

        Json::List components, children;
        for (const Component* component : object.Components()) {
            // The transform is among the components, but its members were written above with the
            // object's own.
            if (component == &object.Transform()) continue;
            Json entry;
            entry.Add("type", component->ClassName());
            if (!component->IsEnabled()) entry.Add("enabled", false);
            for (const auto& [name, value] : ChangedMembers(*component).Members()) entry.Add(name, value);
            components.push_back(std::move(entry));
        }
        for (const SceneObject* child : object.Children()) children.push_back(Write(*child, object.Layer()));
        if (!components.empty()) json.Add("components", std::move(components));
        if (!children.empty()) json.Add("children", std::move(children));
        return json;
    }

private:
    // Those that differ from a new component's.
    Json ChangedMembers(const Component& component) {
        // Made without being attached and dropped again, so a component's Fields() has to work
        // when there is no object around it.
        const std::unique_ptr<Component> fresh(component.Class().make());
        const Json before = Members(*fresh), now = Members(component);
        Json changed = Json::Object();
        for (const auto& [name, value] : now.Members()) {
            // What is left out needs no entry, because a new component starts with it when the
            // file is read.
            if (value != before[name]) changed.Add(name, value);
        }
        return changed;
    }
    Json Members(const Component& component) {
        return MembersToJson([&](FieldVisitor& v) { const_cast<Component&>(component).Fields(v); },
                             {.inTemplates = true, .links = &_links, .shortForms = true});
    }

    TemplateLinks _links;
};

}  // namespace

Template::~Template() { Scenes::FreeTemplate(_root); }

std::unique_ptr<Template> ReadTemplate(std::string_view json, const std::string& name) {
    // Two steps, so that TemplatesAhead can look for nested templates in the tree before objects
    // are made from it.
    return MakeTemplate(ParseTemplate(json, name), name);
}

Json ParseTemplate(std::string_view json, const std::string& name) {
    Json tree = Json::Parse(json, {.file = name, .uniqueNames = true});
    if (!tree.IsObject()) throw Exception("a template is an object, not " + std::string(tree.KindName()));
    return tree;
}

std::unique_ptr<Template> MakeTemplate(const Json& tree, const std::string& name) {
    return TemplateReader(name).Read(tree, false);
}

std::unique_ptr<Template> ReadSceneFile(std::string_view json, const std::string& name) {
    // Nothing is loaded ahead here: nested templates are loaded in Nest(), as the reading comes to
    // them.
    return TemplateReader(name).Read(ParseScene(json, name), true);
}

std::string WriteTemplate(const SceneObject& root) { return TemplateWriter(root).Write(root, 0).ToText(1) + "\n"; }

SceneObject* Instantiate(const AssetRef<Template>& source, const CopyOptions& options) {
    return source ? Instantiate(&source->Root(), options) : nullptr;
}

void AddTemplateFiles(App& app) {
    Assets& assets = app.Part<Assets>();
    assets.AddLoader<Template>([](Assets& assets, std::string_view name) -> std::unique_ptr<Asset> {
        const std::string path = std::string(name) + ".template.json";
        const auto text = assets.Read(path);
        if (!text) throw Exception("there is no file " + path);
        return ReadTemplate(*text, std::string(name));
    });
    app.Part<Scenes>().AddSource([&assets](std::string_view name) {
        SceneFile file;
        if (const auto text = assets.Read(std::string(name) + ".scene.json")) {
            // Shared by both functions, so the parsed scene and its templates live until the two
            // are dropped. The text is parsed right here, so a file that isn't a list throws now
            // and not in prepare. Without a file, neither function is set.
            const auto reader = std::make_shared<SceneReader>(assets, std::string(name), *text);
            file.prepare = [reader] { return reader->Step(); };
            file.build = [reader] { reader->Build(); };
        }
        return file;
    });
}

}  // namespace Engine
