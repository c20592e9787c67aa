#pragma once

#include "engine/render/IAnimated.h"
#include "engine/render/Rig.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// A body on a page, playing one animation again and again. It stands where the rectangle's pivot is; the rig's stage is
// as high as the rectangle, whose width doesn't matter.
class RigImage : public Graphic, public IAnimated {
public:
    RigImage() { _catchesPointer.reset(); }
    void Fields(FieldVisitor& v) override;
    void OnEnable() override;

    // From the beginning of the animation. None: nothing is to be seen.
    void SetRig(AssetRef<Engine::Rig> rig);
    const std::string& AnimationName() const { return _animation; }
    // From its beginning.
    void SetAnimationName(std::string name);

    void Animate(float seconds) override;
    const Texture* MainTexture() const override;
    void BuildMesh(MeshBuilder& mesh) override;

private:
    const RigFrame* Frame() const;

    AssetRef<Engine::Rig> _rig;
    std::string _animation = "Idle1";
    float _start = 0;  // seconds into the animation, so that several bodies don't breathe as one
    float _speed = 1;
    float _time = 0;
    const RigFrame* _shown = nullptr;
};

}  // namespace Engine
