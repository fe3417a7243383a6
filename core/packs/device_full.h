#pragma once

/// Tells whoever wanted to keep something that there is no room for it.
void sayDeviceIsFull();
