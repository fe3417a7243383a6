/*
 * Moves secrets from the settings' file into the desktop's key ring and falls back to the file
 * where the ring is shut or refuses. Reading goes through `find`, which tries the file, then what
 * this run has already read, then the ring. The file can also hold a note for a key: `kept` says
 * that the ring has the secret, the two that begin with "left" say that a copy there counts no
 * more. Setting and removing keep note, file and ring in step.
 */
#include "engine/device/key_ring.h"

#include <libsecret/secret.h>

#include <functional>
#include <map>

#include "engine/log.h"
#include "engine/protected_settings.h"

namespace {

const SecretSchema schema{
    "nibbleton.settings", SECRET_SCHEMA_DONT_MATCH_NAME, {{"key", SECRET_SCHEMA_ATTRIBUTE_STRING}}, 0, 0, 0, 0, 0, 0, 0, 0};

/// False, with a line in the log, if the key ring does not answer or its owner keeps it closed.
bool hasWorked(GError* error) {
    if (!error) return true;
    log(std::string("the key ring cannot be used: ") + error->message);
    g_error_free(error);
    return false;
}

class DesktopKeyRing : public KeyRing {
public:
    std::optional<std::string> get(const std::string& name, bool mayAskOwner) override {
        // Starts as empty, so no item and a failed search both read as "holds none". Only an item
        // without a readable secret, such as a locked one, turns it into none.
        std::optional<std::string> secret = "";
        int unlock = mayAskOwner ? SECRET_SEARCH_UNLOCK : SECRET_SEARCH_NONE;
        eachItem(name, SECRET_SEARCH_LOAD_SECRETS | unlock, [&](SecretItem* item) {
            SecretValue* value = secret_item_get_secret(item);
            const gchar* text = value ? secret_value_get_text(value) : nullptr;
            secret = text ? std::optional<std::string>(text) : std::nullopt;
            if (value) secret_value_unref(value);
        });
        return secret;
    }

    bool set(const std::string& name, const std::string& secret) override {
        if (!isMade()) return false;
        GError* error = nullptr;
        bool isStored = secret_password_store_sync(&schema, SECRET_COLLECTION_DEFAULT, ("Play: " + name).c_str(), secret.c_str(),
                                                   nullptr, &error, "key", name.c_str(), nullptr);
        // `hasWorked` stands first so that an error is logged and freed whatever the other value
        // says.
        return hasWorked(error) && isStored;
    }

    bool remove(const std::string& name) override {
        int removed = 0, left = 0;
        // The search does not unlock anything. A locked item counts as left, and so does one whose
        // deletion failed.
        eachItem(name, SECRET_SEARCH_ALL, [&](SecretItem* item) {
            GError* error = nullptr;
            bool isRemoved = !secret_item_get_locked(item) && secret_item_delete_sync(item, nullptr, &error);
            (hasWorked(error) && isRemoved ? removed : left)++;
        });
        return removed > 0 && left == 0;
    }

private:
    /// Where nobody has made a key ring yet, the first secret would make the desktop ask for one, in the middle of a sign-in.
    static bool isMade() {
        GError* error = nullptr;
        SecretService* service = secret_service_get_sync(SECRET_SERVICE_NONE, nullptr, &error);
        SecretCollection* ring = service ? secret_collection_for_alias_sync(service, SECRET_COLLECTION_DEFAULT,
                                                                            SECRET_COLLECTION_NONE, nullptr, &error)
                                         : nullptr;
        bool isThere = hasWorked(error) && ring;
        g_clear_object(&ring);
        g_clear_object(&service);
        return isThere;
    }

    /// A closed key ring finds nothing by the schema's name, so that is compared afterwards.
    static void eachItem(const std::string& name, int flags, const std::function<void(SecretItem*)>& use) {
        GError* error = nullptr;
        GHashTable* wanted = secret_attributes_build(&schema, "key", name.c_str(), nullptr);
        GList* items =
            secret_service_search_sync(nullptr, &schema, wanted, static_cast<SecretSearchFlags>(flags), nullptr, &error);
        for (GList* one = items; one; one = one->next) {
            auto item = static_cast<SecretItem*>(one->data);
            gchar* owner = secret_item_get_schema_name(item);
            if (secret_item_get_locked(item) || g_strcmp0(owner, schema.name) == 0) use(item);
            g_free(owner);
        }
        g_list_free_full(items, g_object_unref);
        g_hash_table_unref(wanted);
        hasWorked(error);
    }
};

/// What the key ring does not take stays in the file. There also stands what the key ring holds, because a closed one can answer
/// as if it were empty.
class RingedSettings : public ProtectedSettings {
public:
    RingedSettings(std::unique_ptr<KeyRing> ring, std::unique_ptr<ProtectedSettings> file)
        : ring(std::move(ring)), file(std::move(file)) {}

    std::string get(std::string_view key) override { return find(key).value_or(""); }
    bool isClosed(std::string_view key) override { return !find(key); }

    void set(std::string_view key, std::string_view value) override {
        if (value.empty()) return remove(key);
        std::string name(key), secret(value);
        // `find` has to run first, for it may set `isShut`. A shut ring is given nothing for the
        // rest of the run, even for a key that was read before.
        if (find(key) && !isShut && !isLeft(key) && ring->set(name, secret)) {
            // The note is written before the file's copy goes: between the two steps a value in
            // the file still wins in `find`.
            file->set(noteOf(key), kept);
            file->remove(key);
            known[name] = secret;
        } else {
            leave(key);
            file->set(key, value);
        }
    }

    void remove(std::string_view key) override {
        bool isRemoved = find(key) && !isLeft(key) && ring->remove(std::string(key));
        isRemoved ? file->remove(noteOf(key)) : leave(key);
        file->remove(key);
        // Leaves an empty entry, so that `find` does not ask the ring for it again.
        known[std::string(key)].clear();
    }

    std::string clearLeft(std::string_view key) override {
        if (!isLeft(key)) return "";
        bool wasRead = file->get(noteOf(key)) == leftAndRead;
        auto secret = ring->get(std::string(key), false);
        // If the ring is still closed or does not let go of the item, the note stays and a later
        // call can try again.
        if (!secret || !ring->remove(std::string(key))) return "";
        file->remove(noteOf(key));
        // Only a secret that could not be read when it was left is handed back.
        return wasRead ? "" : *secret;
    }

private:
    static constexpr std::string_view kept = "kept", left = "left", leftAndRead = "left, and was read";
    static std::string noteOf(std::string_view key) { return std::string(key) + " in the key ring"; }
    bool isLeft(std::string_view key) { return file->get(noteOf(key)).starts_with(left); }

    /// None while the key ring hides it. One that does not open is not asked again before the next start.
    std::optional<std::string> find(std::string_view key) {
        std::string name(key), own = file->get(key), note = file->get(noteOf(key));
        // A value in the file wins over the ring, and for a key that was left even an empty one
        // does.
        if (!own.empty() || isLeft(key)) return own;
        if (auto one = known.find(name); one != known.end()) return one->second;
        auto secret = isShut ? std::nullopt : ring->get(name, true);
        // An empty answer counts as shut if the note says `kept`, for then the ring should have
        // had something. From then on `find` asks the ring for no key at all.
        isShut = !secret || (secret->empty() && note == kept);
        if (isShut) return {};
        if (!secret->empty()) file->set(noteOf(key), kept);
        return known[name] = *secret;
    }

    /// The key ring may still hold it, but it counts no more.
    void leave(std::string_view key) {
        bool wasRead = find(key).has_value();
        // No new note if the key was left already, or if a value could be found and no `kept` says
        // that the ring has one.
        if (isLeft(key) || (wasRead && file->get(noteOf(key)) != kept)) return;
        file->set(noteOf(key), wasRead ? leftAndRead : left);
    }

    std::unique_ptr<KeyRing> ring;
    std::unique_ptr<ProtectedSettings> file;
    std::map<std::string, std::string> known;
    bool isShut = false;
};

}  // namespace

std::unique_ptr<KeyRing> desktopKeyRing() { return std::make_unique<DesktopKeyRing>(); }

void useKeyRing(std::unique_ptr<KeyRing> ring) {
    // The settings so far move in as `file` before the new ones take their place.
    protectedSettings = std::make_unique<RingedSettings>(std::move(ring), std::move(protectedSettings));
}
