#pragma once
#include <string>

#include "game/demo/DemoFigure.h"

namespace vobrk {

// Strolls about until it has been hit often enough; then it leaves its coins.
class DemoMonster : public DemoFigure {
protected:
    void Start() override { StartRoutine(Stroll()); }
    void OnDie() override { StartRoutine(Vanish()); }

private:
    void Update() override { Walk(way); }
    Routine Stroll();
    Routine Vanish();

    Vector2 way;
};

// Lies there until somebody comes by.
class DemoCoins : public Component {};

// Leads to another scene.
class DemoGate : public Component {
public:
    std::string scene;

protected:
    void ReadFields(FieldReader& reader) override;
};

// Words that rise and fade.
class DemoWords : public Component {
protected:
    void Start() override { StartRoutine(Rise()); }

private:
    Routine Rise();
};

// Tells on itself which hooks the engine has called.
class DemoSign : public Component {
protected:
    void Awake() override { Write("醒来"); }
    void OnEnable() override { Write("启用"); }
    void Start() override { Write("开始"); }
    void OnDisable() override { Write("停用"); }
    void OnDestroy() override { Write("销毁"); }

private:
    void Update() override { updates++; }
    void LateUpdate() override;
    void Write(const std::string& hook);

    std::string hooks;
    int updates = 0;
};

}  // namespace vobrk
