#pragma once

namespace GamePlay {

// The two dialogs of a quest, and what they say; to be put below the object of its interface.
inline constexpr const char* kDialogs =
    R"({"name": "Dialogs", "rect": {}, "components": [{"type": "Canvas"}], "children": [
  {"name": "Ask", "active": false, "rect": {},
   "components": [{"type": "CheckPanel", "yesButton": "@Yes", "noButton": "@No", "yesButtonLocalize": "@Yes",
                   "noButtonLocalize": "@No", "contentAnchor": "@Content"}],
   "children": [
    {"name": "Content", "rect": {}},
    {"name": "Yes", "rect": {}, "components": [{"type": "Button"}, {"type": "Label"}, {"type": "LocalizedText"}]},
    {"name": "No", "rect": {}, "components": [{"type": "Button"}, {"type": "Label"}, {"type": "LocalizedText"}]}]},
  {"name": "Tell", "active": false, "rect": {},
   "components": [{"type": "InformPanel", "yesButton": "@Yes", "yesButtonLocalize": "@Yes",
                   "contentAnchor": "@Content"}],
   "children": [
    {"name": "Content", "rect": {}},
    {"name": "Yes", "rect": {}, "components": [{"type": "Button"}, {"type": "Label"}, {"type": "LocalizedText"}]}]},
  {"name": "Text", "active": false, "rect": {},
   "components": [{"type": "Label"}, {"type": "GamePlayCheckContent", "content": "@"}]}]})";

}  // namespace GamePlay
