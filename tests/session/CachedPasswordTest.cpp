// The password of the last login on this device.

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Preferences.h"
#include "ui/LocalSettingsCache.h"

namespace {

// Saves, reads back and clears the last login through the preferences. The stored text must not
// contain the password, and a text that cannot be decrypted reads as an empty one.
TEST(CachedPassword, IsKeptEncryptedAndReadsAsNoneWhenItCannotBeRead) {
    App app;
    LocalSettingsCache::SaveCredentials("mai", "mật khẩu");
    EXPECT_EQ(LocalSettingsCache::Password(), "mật khẩu");
    EXPECT_EQ(Preferences::GetText("auth.password").find("mật"), std::string::npos);
    Preferences::SetText("auth.password", "from another device");
    EXPECT_EQ(LocalSettingsCache::Password(), "");
    // An empty password removes the stored entry, but the name alone still counts as cached
    // credentials.
    LocalSettingsCache::SaveCredentials("mai", "");
    EXPECT_FALSE(Preferences::Has("auth.password"));
    EXPECT_TRUE(LocalSettingsCache::HasCachedCredentials());
    LocalSettingsCache::ClearCredentials();
    EXPECT_FALSE(LocalSettingsCache::HasCachedCredentials());
}

}  // namespace
