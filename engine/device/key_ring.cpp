#include "engine/device/key_ring.h"

#include <libsecret/secret.h>

#include <map>

#include "engine/log.h"
#include "engine/protected_settings.h"

namespace {

const SecretSchema schema{
    "nibbleton.settings", SECRET_SCHEMA_NONE, {{"key", SECRET_SCHEMA_ATTRIBUTE_STRING}}, 0, 0, 0, 0, 0, 0, 0, 0};

/// False, with a line in the log, if the key ring does not answer or its owner keeps it closed.
bool hasWorked(GError* error) {
    if (!error) return true;
    log(std::string("the key ring cannot be used: ") + error->message);
    g_error_free(error);
    return false;
}

/// Where nobody has made a key ring yet, the first secret would make the desktop ask for one, in the middle of a sign-in.
bool isMade() {
    GError* error = nullptr;
    SecretService* service = secret_service_get_sync(SECRET_SERVICE_NONE, nullptr, &error);
    SecretCollection* ring =
        service ? secret_collection_for_alias_sync(service, SECRET_COLLECTION_DEFAULT, SECRET_COLLECTION_NONE, nullptr, &error)
                : nullptr;
    bool isThere = hasWorked(error) && ring;
    g_clear_object(&ring);
    g_clear_object(&service);
    return isThere;
}

/// What the key ring does not take stays in the file.
class KeyRing : public ProtectedSettings {
public:
    explicit KeyRing(std::unique_ptr<ProtectedSettings> file) : file(std::move(file)) {}

    std::string get(std::string_view key) override {
        std::string name(key);
        if (auto found = known.find(name); found != known.end()) return found->second;
        GError* error = nullptr;
        gchar* secret = secret_password_lookup_sync(&schema, nullptr, &error, "key", name.c_str(), nullptr);
        std::string value = hasWorked(error) && secret ? secret : file->get(key);
        secret_password_free(secret);
        return known[name] = value;
    }

    void set(std::string_view key, std::string_view value) override {
        std::string name(key), secret(value);
        known[name] = secret;
        if (!isMade()) return file->set(key, value);
        GError* error = nullptr;
        secret_password_store_sync(&schema, SECRET_COLLECTION_DEFAULT, ("Play: " + name).c_str(), secret.c_str(), nullptr, &error,
                                   "key", name.c_str(), nullptr);
        hasWorked(error) ? file->remove(key) : file->set(key, value);
    }

    void remove(std::string_view key) override {
        std::string name(key);
        GError* error = nullptr;
        secret_password_clear_sync(&schema, nullptr, &error, "key", name.c_str(), nullptr);
        hasWorked(error);
        file->remove(key);
        known[name].clear();
    }

private:
    std::unique_ptr<ProtectedSettings> file;
    std::map<std::string, std::string> known;
};

}  // namespace

void useKeyRing() { protectedSettings = std::make_unique<KeyRing>(std::move(protectedSettings)); }
