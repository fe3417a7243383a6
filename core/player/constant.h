/*
 * Holds values shared between scenes, along with fixed keys and addresses. Two macros turn lists
 * into functions: a page reads the setting named like itself, and an endpoint puts its path behind
 * `BASEURL`. Both read the settings at each call, so a changed address counts from the next call
 * on.
 */
#pragma once
#include <string>
#include <string_view>

#include "engine/settings.h"
#include "engine/until_closed.h"

/// Values that scenes hand to each other, and the fixed names of settings, services and scenes.
struct Constant {
    static inline UntilClosed<int> submenuIndex;
    static inline UntilClosed<bool> isCameraSelected;  ///< the nail salon was entered for its camera

    // The parent's key has no ending, unlike the name of its constant.
    static constexpr std::string_view LOGINSTATUSPARENT = "LOGINSTATUS";
    static constexpr std::string_view LOGINSTATUSTEACHER = "LOGINSTATUSTEACHER";
    static constexpr std::string_view LOGINSTATUSADMIN = "LOGINSTATUSADMIN";
    static constexpr std::string_view LOGINMAIL = "LOGINMAIL";
    static constexpr std::string_view LOGINSESSION = "LOGINSESSION";

    // Already percent-encoded, %3D for = and %26 for &, so that all of it stays the value of one
    // `referrer` parameter. It begins with &, so it belongs behind an address that already has a
    // query.
    static constexpr std::string_view UTM_SOURCE_MOREAPPS = "&referrer=utm_source%3DWumbletPetcare%26utm_term%3DMoreAppsSection";
    static constexpr std::string_view UTM_SOURCE_HOME = "&referrer=utm_source%3DWumbletPetcare%26utm_term%3DHome";
    static constexpr std::string_view SUBMENU = "newsubmenuandroid";

    // The maker's pages and the account service are settings of the same name; empty where none is set.
#define PAGE(name) \
    static std::string name() { return settings.get(#name, ""); }
    // The function's name is also the key, so renaming one changes which setting it reads.
    PAGE(FACEBOOK)
    PAGE(YOUTUBE)
    PAGE(INSTAGRAM)
    PAGE(LINKEDIN)
    PAGE(PRINTABLES)
    PAGE(CONTACTUS)
    PAGE(TIKTOK)
    PAGE(SPOTIFY)
    PAGE(BASEURL)
#undef PAGE

#define ENDPOINT(name, path) \
    static std::string name() { return service(path); }
    ENDPOINT(SIGNIN, "/signin")
    ENDPOINT(OTPVERIFY, "/otp")
    ENDPOINT(SIGNOUT, "/logout/")
    ENDPOINT(STOREGAMEDATA, "/gamejsonstore")
    ENDPOINT(GETGAMEDATA, "/gamejsonget")
    ENDPOINT(STOREREWARDDATA, "/csvjsonstore")
    ENDPOINT(GETREWARDDATA, "/csvjsonget")
    ENDPOINT(STORECHARACTERDATA, "/characterstore")
    ENDPOINT(GETCHARACTERDATA, "/characterget")
    ENDPOINT(STOREPROFILEPIC_AUDIO, "/imgaudstore")
    ENDPOINT(GETPROFILEPIC_AUDIO, "/imgaudget")
    ENDPOINT(TEACHER_SIGNIN, "/teacher_signin")
    ENDPOINT(TEACHER_OTPVERIFY, "/otp_verify")
    ENDPOINT(TEACHER_DOCUMENT_UPLOAD, "/upload_document")
    ENDPOINT(TEACHER_DOCUMENT_STATUS, "/document_status")
    ENDPOINT(ADMINSTATUS, "/admin_status")
#undef ENDPOINT

private:
    static std::string service(std::string_view path) {
        std::string address = BASEURL();
        // Each path brings its own slash: "host/" and "/otp" give "host/otp".
        if (address.ends_with('/')) address.pop_back();
        return address.empty() ? address : address.append(path);
    }
};
