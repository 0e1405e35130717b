#pragma once
#include <string>
#include <vector>

namespace vobrk {

// The big map of a long run, as the room knows it. It has layers of nodes, and the players visit one node of
// each layer.
class RunMap {
public:
    struct Node {
        int layer = 0, position = 0;
        int kind = 0;             // 0 fight, 1 camp, 2 and 7 chests, 3 and 6 elite, 4 leader
        std::string cardRewards;  // keys of CardRewardRandomConfig, one for each way out, separated by %
        bool isWalked = false;

        std::string FirstReward() const { return cardRewards.substr(0, cardRewards.find('%')); }
    };
    RunMap();  // of the present run

    const std::vector<std::vector<Node>>& Layers() const { return layers; }
    const Node& Here() const { return layers.at(layer).at(position); }
    const std::vector<Node>& Next() const;  // where the players can go; none at the end of the map
    const Node* FindNext(int layer, int position) const;
    bool IsNext(const Node& node) const { return node.layer == layer + 1; }

    static std::string NameOf(const std::string& bigMap);  // empty: it has no name

private:
    std::vector<std::vector<Node>> layers;
    int layer = 0, position = 0;  // where the players are
};

}  // namespace vobrk
