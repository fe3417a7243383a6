#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/packs/pack.h"
#include "engine/web.h"

/// The packs that this device has downloaded, as the stored setting "ASSET_BUNDLE" tells.
std::vector<PackVersion> downloadedPacks();
/// Adds one, or notes its newer version.
void noteDownloadedPack(const PackVersion& bundle);

/// The pack in just this version if it is on the device; else none. Without a content server those count too that came with
/// the app.
std::shared_ptr<Pack> findPack(const PackVersion& bundle);

/// A pack on its way from the device or, if it is not there, from the server.
class PackFetch {
public:
    PackFetch() = default;
    PackFetch(const std::string& address, PackVersion bundle);
    bool isDone() const { return found || request.isDone(); }
    float progress() const { return found ? 1 : request.progress(); }
    /// None if it could not be had.
    std::shared_ptr<Pack> pack();
    std::string problem() const { return request.answer().problem(); }
    bool isDeviceFull() const { return request.answer().isDeviceFull; }

private:
    PackVersion bundle;
    std::shared_ptr<Pack> found;
    WebRequest request;
};
