#include "game/start/Servers.h"

#include "engine/assets/ContentFolder.h"
#include "game/core/BuildSetting.h"
#include "game/online/LinkedPeer.h"
#include "game/online/QuillonNetwork.h"
#include "service/ServiceLink.h"
#include "service/udp/UdpLink.h"

namespace vobrk {

Servers::Servers() {
    std::unique_ptr<Link> link;
    if (BuildSetting::Get("ServerAddress").empty()) {
        service = std::make_unique<Service>();
        service->isEverythingOpen = BuildSetting::Get("EverythingIsOpen") == "yes";
        service->teachesBeginners = !service->isEverythingOpen;
        link = std::make_unique<ServiceLink>(*service);
    } else {
        link = std::make_unique<UdpLink>();
    }
    QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>(std::move(link));

    if (!BuildSetting::Get("CDNUrl").empty()) return;
    web = std::make_unique<WebServer>(WebServer::Settings{.content = ContentFolder()});
    BuildSetting::Set("CDNUrl", web->Address() + "/cdn.txt");
    BuildSetting::Set("BoardUrl", web->Address() + "/KorvaneBoard.txt");
    BuildSetting::Set("LogServerUrl", web->Address());
    BuildSetting::Set("ChannelLogUrl", web->Address());
    BuildSetting::Set("RecordUrl", web->Address() + "/record");
}

Servers::~Servers() { QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>(); }

}  // namespace vobrk
