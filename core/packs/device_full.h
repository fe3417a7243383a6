#pragma once

/// Tells whoever wanted to keep something that there is no room for it. For files that are written `byChild` it comes by itself,
/// once until the app is put away.
void sayDeviceIsFull();
