#include "core/links/page_link.h"

#include "core/analytics/analytics_manager.h"
#include "core/helpers/helpers.h"
#include "core/links/links.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/settings.h"

bool NeedsPage::isKnown() const { return !pageAddress(page).empty(); }

void NeedsPage::created() {
    if (!isKnown()) hide();
}

void PageLink::created() {
    if (address().empty()) return hide();
    get<Button>()->onTap.add(this, [this] {
        constexpr float pause = 0.6f;  // a second quick tap opens nothing
        get<Collider>()->setOn(false);
        after(pause, [this] { get<Collider>()->setOn(true); });
        if (!event.empty()) AnalyticsManager::instance->logEvent(event);
        openPage();
    });
}

std::string PageLink::address() const { return pageAddress(page); }

void PageLink::openPage() const {
    playClick();
    openOrExplain(address());
}

std::string ChatLink::address() const {
    std::string service = settings.get(page, ""), number = settings.get("SUPPORTNUMBER", "");
    if (service.empty() || number.empty()) return "";
    return service + "/send?phone=" + escaped(number) + "&text=Hi%20from%20Wumblet%20Nibbleton%20Games";
}

std::string MailLink::address() const {
    std::string mail = settings.get(page, "");
    return isEmailAddress(mail) ? "mailto:" + mail : "";
}

void MailLink::openPage() const {
    if (!linkOpener(address())) sayNotAvailable();
}
