#include "core/permissions/permission_popup.h"

#include "core/game_manager/game_manager.h"
#include "core/localization/localization_manager.h"
#include "core/permissions/permissions.h"
#include "core/sound_manager/sound_manager.h"

void PermissionPopup::ask(Request wanted) {
    request = std::move(wanted);
    requestPermission(request.right, [popup = Ref<PermissionPopup>(this)](Permission answer) {
        if (!popup) return;
        auto& asked = popup->request;
        if (answer == Permission::granted) return asked.granted();
        bool canAskAgain = answer == Permission::denied;
        popup->explain(canAskAgain ? asked.ifDenied : asked.ifDeniedForGood, canAskAgain ? popup->toAskAgain : popup->toSettings);
    });
}

void PermissionPopup::explain(const std::string& key, const Ref<Object>& button) {
    reason->text = LocalizationManager::instance->getLocalizedValue(key, reason);
    for (auto& one : {toSettings, toAskAgain, ok}) one->setShown(one == button);
    question->show();
}

void PermissionPopup::askAgain() {
    question->hide();
    ask(request);
}

void PermissionPopup::openSettings() {
    if (!GameManager::instance->buttonLock) playClick();
}

void PermissionPopup::close() {
    if (GameManager::instance->buttonLock) return;
    playClick();
    question->hide();
}
