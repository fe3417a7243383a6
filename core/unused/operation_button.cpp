/*
 * Looks up the class and its operation by name, and does nothing if either is missing or the
 * operation takes an argument. The object made for the call is destroyed right after it.
 */
#include "core/unused/operation_button.h"

#include "engine/game.h"
#include "engine/touch.h"

void OperationButton::released() {
    const TypeInfo* type = isTouchLost() ? nullptr : findType(className, "");
    const OperationInfo* operation = type && type->make ? type->operation(methodName) : nullptr;
    if (!operation || operation->takesArgument) return;
    Ref<Object> holder = createObject(className);
    operation->call(holder->add(*type), "");
    holder->destroy();
}
