#pragma once

// Authored trees of objects: *.template.json, and *.scene.json with a list of root objects.
//
//     {"name": "Confirm", "active": false, "layer": "UI", "tag": "Panel",
//      "rect": {"size": [600, 300], "pos": [0, 40]},
//      "components": [{"type": "CheckPanel", "yesButton": "@Yes"}],
//      "children": [
//       {"name": "Frame", "template": "ui/frame", "set": {"Image.color": "#FFFFFF80", "Title:active": false}},
//       {"name": "Yes", "components": [{"type": "Button", "onClick": [{"on": "@/", "call": "OnPick"}]}]}]}
//
// A "rect" stands where "at" says: "TopLeft", "Top", "TopRight", "Left", "Center", "Right", "BottomLeft", "Bottom" or
// "BottomRight" of the object above; or it is as large as that one: "Fill", or along an edge "FillTop", "FillBottom",
// "FillLeft" or "FillRight". "rect": "Fill" is short for {"at": "Fill"}. Other places are given by "anchorMin" and
// "anchorMax".
//
// Components hold their described members, and "enabled" besides. "@path" leads from the object itself to one below it,
// "@/path" from the root, "@path#2" to the second of that name; the member's type picks the component there. Objects
// that aren't placed by "rect" have "pos", "rot" and "scale".
//
// A component's references have to be named, unless its Fields() say Optional(). One that whoever nests the template
// will set, or the program, is null.

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/FunctionRef.h"
#include "engine/data/AssetRef.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class App;
class Json;

// A tree of objects in no scene, from which copies are made.
class Template : public Asset {
public:
    explicit Template(SceneObject* root) : _root(root) {}
    Template(const Template&) = delete;
    Template& operator=(const Template&) = delete;
    ~Template() override;

    SceneObject& Root() const { return *_root; }

private:
    SceneObject* _root;
};

// A component that can tell more of what is wrong with its part of a template, once all of it is read.
class ITemplateCheck {
public:
    virtual ~ITemplateCheck() = default;
    virtual void Check(FunctionRef<void(const std::string& fault)> report) = 0;
};

// What is wrong is logged with file and object, and the rest of the tree is there. Throws when the text is no JSON
// object. The name is the template's own as an asset.
std::unique_ptr<Template> ReadTemplate(std::string_view json, const std::string& name);
// The same in two steps.
Json ParseTemplate(std::string_view json, const std::string& name);
std::unique_ptr<Template> MakeTemplate(const Json& tree, const std::string& name);
// A list of objects, as the children of a root without a name.
std::unique_ptr<Template> ReadSceneFile(std::string_view json, const std::string& name);
// The same form again, without what a new object has anyway. Nested templates are written out.
std::string WriteTemplate(const SceneObject& root);

// A copy in the scene; none of nothing.
SceneObject* Instantiate(const AssetRef<Template>& source, const CopyOptions& options = {});

// Makes templates an asset, and scene files a source of scenes.
void AddTemplateFiles(App& app);

}  // namespace Engine
