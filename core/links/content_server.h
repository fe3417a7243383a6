#pragma once
#include <string>
#include <string_view>

#include "engine/settings.h"

/// An address on the content server, whose name is the setting "CONTENTSERVER"; empty if none is set.
inline std::string onContentServer(std::string_view path) {
    std::string server = settings.get("CONTENTSERVER", "");
    if (server.ends_with('/')) server.pop_back();
    return server.empty() ? server : server.append(path);
}

/// Packs and films come from there; without one everything came with the app.
inline bool hasContentServer() { return !onContentServer("").empty(); }
