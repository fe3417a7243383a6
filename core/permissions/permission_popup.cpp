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
        popup->explain(canAskAgain ? asked.ifDenied : asked.ifDeniedForGood,
                       canAskAgain ? popup->yesPermission : popup->yesSetting);
    });
}

void PermissionPopup::explain(const std::string& key, const Ref<Object>& way) {
    messageText->text = LocalizationManager::instance->getLocalizedValue(key, messageText);
    for (auto& button : {yesSetting, yesPermission, ok}) button->setShown(button == way);
    popup->show();
}

void PermissionPopup::permissionYesButtonClick() {
    popup->hide();
    ask(request);
}

void PermissionPopup::openSettingsYesButtonClick() {
    if (!GameManager::instance->buttonLock) playClick();
}

void PermissionPopup::openSettingsNoButtonClick() {
    if (GameManager::instance->buttonLock) return;
    playClick();
    popup->hide();
}
