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
                       canAskAgain ? popup->yes_permission : popup->yes_setting);
    });
}

void PermissionPopup::explain(const std::string& key, const Ref<Object>& way) {
    txt_msg->text = LocalizationManager::instance->GetLocalizedValue(key, txt_msg);
    for (auto& button : {yes_setting, yes_permission, ok}) button->setShown(button == way);
    popup->show();
}

void PermissionPopup::PermissionYesBtnClick() {
    popup->hide();
    ask(request);
}

void PermissionPopup::OpenSettingsYesButtonClick() {
    if (!GameManager::instance->disableClickOnUI) SoundManager::instance->PlayButtonSound(0);
}

void PermissionPopup::OpenSettingsNoButtonClick() {
    if (GameManager::instance->disableClickOnUI) return;
    SoundManager::instance->PlayButtonSound(0);
    popup->hide();
}
