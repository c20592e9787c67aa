#pragma once

namespace Tavrin::Tessel {

// Work that is resumed with the seconds that have passed, until it is finished.
class IResumable {
public:
    virtual ~IResumable() = default;
    virtual bool Finished() const = 0;
    virtual void Resume(float delta) = 0;
    // Its executor lets go of it before it is finished.
    virtual void Dispose() {}
};

}  // namespace Tavrin::Tessel
