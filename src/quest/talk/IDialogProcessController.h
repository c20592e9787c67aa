#pragma once

// Whoever is led on by a tap.
class IDialogProcessController {
public:
    virtual void ManualProceed() = 0;

protected:
    ~IDialogProcessController() = default;
};
