#pragma once

namespace Engine {
class Assets;
}

// What loads the stored assets of quests: sequences/<key>.sequence.json and dialogs/<key>.json.
void AddQuestLoaders(Engine::Assets& assets);
