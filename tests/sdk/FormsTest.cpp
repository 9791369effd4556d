/*
 * Posts one well-formed address and several malformed ones as a sign-up form, and steps sixty
 * frames for each answer to arrive with its status.
 */
#include "sdk/Forms.hpp"
#include "Fixture.hpp"

using FormsTest = SdkTest;

TEST_F(FormsTest, TheStandInKnowsAnAddressAndKeepsItToItself)
{
    const std::vector<std::pair<const char*, long>> cases{
        {"mira+news@varnel.example", 200},
        {"", 400},
        {"mira", 400},
        {"@varnel.example", 400},
        {"mira@varnel", 400},
        {"a@b@c", 400},
        {"a@b .c", 400},
        {"mira@example.", 400},
    };
    for (const auto& [email, status] : cases) {
        const auto answer = sdk::postForm("standin:emailsignup", {{"email_address", email}, {"app_title", "golf"}});
        EXPECT_FALSE(answer->isDone);
        frames(60);
        EXPECT_TRUE(answer->isDone);
        EXPECT_EQ(answer->status, status) << email;
    }
    // The first logged line belongs to the accepted address, hence the 200; the address itself
    // must not be in it.
    EXPECT_EQ(sent("forms").front(), R"({"call":"emailsignup","app_title":"golf","status":200})");
}
