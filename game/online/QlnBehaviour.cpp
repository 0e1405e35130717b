#include "game/online/QlnBehaviour.h"

#include "game/online/QuillonNetwork.h"

namespace vobrk {

void QlnBehaviour::Awake() {
    auto& targets = QuillonNetwork::SendBasalMessageTargets;
    if (std::ranges::find(targets, Ref(Owner())) == targets.end()) targets.push_back(Owner());
    QuillonNetwork::QlnCallBackList.push_back(this);
}

void QlnBehaviour::OnDestroy() {
    std::erase(QuillonNetwork::SendBasalMessageTargets, Ref(Owner()));
    std::erase(QuillonNetwork::QlnCallBackList, Ref(this));
}

}  // namespace vobrk
