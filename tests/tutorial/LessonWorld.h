#pragma once

#include <memory>
#include <set>
#include <string>

#include "tutorial/TutorialFlagDataStore.h"
#include "ui/common/IBackButtonRegister.h"

namespace Tavrin::Omber::Tutorial {

// What all lessons need: flags in memory, and a back key that can be locked.
struct LessonWorld : Common::IBackButtonRegister {
    struct Flags : TutorialFlagDataStore {
        std::set<std::string> set;
        void SetTutorialFlag(const std::string& flag, bool isOn) override {
            isOn ? (void)set.insert(flag) : (void)set.erase(flag);
        }
        bool IsTutorialCompleted(const std::string& flag) const override { return set.contains(flag); }
    };

    std::weak_ptr<Engine::Connection> PushCallBack(std::function<void()>) override { return {}; }
    void PopCallBack() override {}
    void ClearStack() override {}
    void Lock() override { isLocked = true; }
    void Unlock() override { isLocked = false; }

    bool isLocked = false;
    const std::shared_ptr<Flags> flags = std::make_shared<Flags>();
};

}  // namespace Tavrin::Omber::Tutorial
