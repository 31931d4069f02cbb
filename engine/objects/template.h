// Templates and scenes are XML under content/: objects, their components, and the values of their fields.
//
//   <object name="Confirm" template="ui/button">            a copy of another template, with changes
//     <PushButton label="Label" enabled="false"/>           a component: its attributes are its fields
//     <object name="Label"><TextLabel text="OK"/></object>  same name as in the base: changes it; else a new child
//     <object name="Body/Title"><TextLabel size="40"/></object>   an inherited one that lies deeper
//     <RewardList><items><item id="gold"/></items></RewardList>   lists and records are elements
//   </object>
//
// A field that refers to an object or component takes a path: looked up below the component's own object, then below
// each parent; "." is the own object, ".." its parent. "@ui/list_row" is another template. An asset is named by its path.
// An element named after an abstract class fills that part of the one component on the object that derives from it,
// and waits for a derived template when there is none. remove="true" takes an inherited object or component away.
//
// Unknown classes, fields and paths are errors that name file, line and the nearest valid name.
#pragma once

#include "engine/objects/asset.h"
#include "engine/objects/scene_object.h"

namespace engine {

class Template final : public Asset {
public:
    explicit Template(SceneObject& i_Root) : m_Root(&i_Root) {}
    ~Template() override;
    const SceneObject& root() const { return *m_Root; } // never live; read it, copy it
    SceneObject& root() { return *m_Root; }

private:
    Ref<SceneObject> m_Root;
};

// None, and a logged error, when it cannot be read.
SceneObject* Instantiate(const Ref<Template>& i_Template, SceneObject* i_Parent = nullptr);
SceneObject* Instantiate(std::string_view i_TemplatePath, SceneObject* i_Parent = nullptr);

// Reads XML text as a template; for tests and tools. Errors are thrown as FormatError: "file:line: what is wrong".
std::unique_ptr<Template> ReadTemplate(std::string_view i_Xml, const std::string& i_FileName);
// Every error of every template, scene and settings file under content/.
std::vector<std::string> CheckAllContent();

} // namespace engine
