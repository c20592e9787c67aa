#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/data/AssetRef.h"
#include "sequencer/model/Enums.h"

// A line that somebody says.
struct DialogMessage {
    static constexpr std::string_view CONCAT_SYMBOL = ":##:";  // between the paragraphs of a text
    static constexpr std::string_view ICON_NONE = "NoOne";

    std::string ID;  // "main_001_001_dialog_english##1"
    std::string SpeakerName, SpeakerAssetName;
    std::string IconName;
    DialogIconLocate IconLocate = DialogIconLocate::Inherit;
    std::string Text;

    void Fields(Engine::FieldVisitor& v) {
        v("ID", ID);
        v("SpeakerName", SpeakerName);
        v("SpeakerAssetName", SpeakerAssetName);
        v("IconName", IconName);
        v("IconLocate", IconLocate);
        v("Text", Text);
    }
};

// What is said in a quest, in one language.
class DialogAsset final : public Engine::Asset {
public:
    std::vector<DialogMessage> Model;
    std::vector<std::string> ReferenceAavatarImage;  // the faces

    void Fields(Engine::FieldVisitor& v) {
        v("Model", Model);
        v("ReferenceAavatarImage", ReferenceAavatarImage);
    }
};
