/*
 * Turns events of the account, the start and the UI into log records and calls to the statistics
 * services. Callers reach the methods through VantorLog.PrecreatedLogs, and a method picks the
 * destinations, the event names and the order of the values. Simple uses of a feature go through
 * ReportFeatureUse, while login, registration, level and tutorial events call the services
 * directly, because names or values differ between them. No state is kept between calls, so
 * repeated calls are not filtered here. Event names and keys are plain texts that the services
 * receive, so renaming one changes the statistics.
 */
namespace Korvo.Logging;

using static LogCategory;

// Events for the account, the start, and the player's actions in the UI. Show only logs an event. Send sends it to the
// analytics service. Report does both, and notifies the attribution service. LogExtension.cs has a table of all these
// methods. The balance comes before or after the other parameters, as existing statistics expect.
public static partial class LogExtension
{
    /// <summary>
    /// The instance only makes these methods callable on PrecreatedLogs. None of them reads it.
    /// </summary>
    extension(PrecreatedLogs precreatedLogs)
    {
        public void SendLogin()
        {
            // No Show call comes before this one, so isLogged is true to get the login into the
            // log as well.
            SendToAttribution("af_login", isLogged: true);
            FirebaseController.SendCustom("login");
        }

        public void SendNewUser(string signupMethod)
        {
            // Names and values alternate in this flat array. The log and the attribution record
            // share it, so the signup method "email" reaches both as "af_registration_method",
            // "email".
            string[] data = ["af_registration_method", signupMethod];
            Show(SYSTEM, "NewUser", data);
            // The log collector already has this event from the line above.
            VantorLog.Log(
                SYSTEM,
                LogParameters
                    .AddLogCommandStatic("af_complete_registration")
                    .ChangeSendAppsFlyer(true)
                    .ChangeSendQuibrelLog(false),
                data
            );
            // Firebase gets only the event, without the signup method.
            FirebaseController.SendCustom("NewUser");
        }

        public void UserInfo(
            int userPower,
            int friendsCount,
            bool isClan,
            bool isClanLeader,
            long rubies,
            long gold,
            string server,
            string systemLanguage,
            string gameLanguage,
            string clientVersionCode
        ) =>
            Report(
                "user_info",
                CreateParametersAfterBalance(
                    ("user_pwr", userPower),
                    ("friends", friendsCount),
                    ("clan", isClan),
                    ("clan_leader", isClanLeader),
                    ("rubies", rubies),
                    ("gold", gold),
                    ("server", server),
                    ("system_language", systemLanguage),
                    ("game_language", gameLanguage),
                    ("client_version_code", clientVersionCode)
                )
            );

        /// <param name="level">The level of the town hall.</param>
        public void SendLevelUp(int level, int power)
        {
            // Level 5 with power 1200 gives "af_level", "5", "af_power", "1200". Attribution and
            // Firebase share these pairs, so a name must stay directly before its value. Dev2Dev
            // gets only the level.
            string[] data = ["af_level", $"{level}", "af_power", $"{power}"];
            SendToAttribution(PLAYER_STATE, "af_level_achieved", data);
            Dev2DevController.SendLevelUp(level);
            FirebaseController.SendCustom("level_achieved", data);
        }

        public void SendTutorialComplete()
        {
            SendToAttribution(PLAYER_STATE, "af_tutorial_completion", "af_success", "true");
            FirebaseController.SendCustom("Hard"); // The name of the first tutorial in the statistics.
        }

        // Step -1 marks the start and -2 the end. Any other value counts as a single step, so 3 is
        // sent to Facebook as "tutorial_step_3".
        public void SendTutorialState(int step)
        {
            const int startOfTutorial = -1;
            const int endOfTutorial = -2;

            // Dev2Dev gets the raw step, including the two negative markers, so changing a marker
            // for Facebook also affects the callers and Dev2Dev.
            Dev2DevController.SendTutorial(step);
            if (step == endOfTutorial)
                FacebookController.SendLogEvent("fb_mobile_hard_tutorial_complete");
            else if (step == startOfTutorial)
                FacebookController.SendLogEvent("fb_mobile_tutorial_start");
            else
                FacebookController.SendLogEvent(
                    "fb_mobile_tutorial_completion",
                    Values(("fb_content_id", $"tutorial_step_{step}"))
                );
        }

        public void SendUserTutorialCompleteEvent(string tutorId) =>
            Send("user_tutorial_complete_event", Values(("tutorial_id", tutorId)));

        // The balance goes first here, unlike in the "rate_us" events below. The choice of the
        // method decides the order.
        public void CraftTutorEvent(string eventType) =>
            Report("craft_tutor", CreateParametersAfterBalance(("event", eventType)));

        public void SendHelpshiftOpen() => ReportFeatureUse(SYSTEM, "HelpshiftOpen", "helpshift_open");

        public void SendSiteOpen() => ReportFeatureUse(SYSTEM, "SiteOpen", "site_open");

        public void SendProfileChangeName() =>
            ReportFeatureUse(PLAYER_STATE, "ProfileChangeName", "profile_change_name");

        public void SendProfileChangeAvatar() =>
            ReportFeatureUse(PLAYER_STATE, "ProfileChangeAvatar", "profile_change_avatar");

        public void SendMailGetAllRewardsClick() =>
            ReportFeatureUse(PLAYER_STATE, "MailGetAllRewardsClick", "mail_get_all_rewards_click");

        // The overload with one argument has no Show call, so this click gets no log command,
        // unlike the one for all rewards.
        public void SendMailGetRewardsClick() => ReportFeatureUse("mail_get_rewards");

        public void SendMailView(string mailCategory)
        {
            // The category goes to the log and the analytics event. Attribution and Firebase get
            // only the bare name.
            Show(PLAYER_STATE, "MailView", "category", mailCategory);
            // Show has already logged the view, so logging is off here to avoid a second record.
            SendToAttribution("mail_view", isLogged: false);
            Send("mail_view", Values(("category", mailCategory)));
            FirebaseController.SendCustom("mail_view");
        }

        public void SendRateUsOpened(int reason) =>
            Report("rate_us_showed", CreateParametersWithBalance(("reason", reason)));

        public void SendRateUsClosed() => Report("rate_us_closed", CreateParametersWithBalance());

        public void SendRateUsRated(int questionId, int rating) =>
            Report("rate_us_rated", CreateParametersWithBalance(("question_id", questionId), ("rating", rating)));

        public void SendRateUsOverallRated(int rating) =>
            Report("rate_us_overall_rated", CreateParametersWithBalance(("rating", rating)));

        /// <param name="duration">In seconds.</param>
        public void ScreenDuration(string screenType, float duration) =>
            Send("screen_duration", Values(("screen_type", screenType), ("duration", duration)));

        public void SendFPS(float fps, string scene, int quality) =>
            Send("median_fps", Values(("fps", fps), ("scene", scene), ("quality", quality)));

        public void SendPing(double ping, string server) =>
            Send("median_ping", Values(("ping", ping), ("server", server)));
    }

    /// <summary>
    /// Reports the use of a feature. In the log, the event is called <paramref name="command"/>; in all services,
    /// <paramref name="name"/>.
    /// </summary>
    static void ReportFeatureUse(LogCategory category, string command, string name)
    {
        Show(category, command);
        ReportFeatureUse(name);
    }

    /// <summary>
    /// Sends the bare name to three services. Callers that want a log record use the overload with
    /// a category and a command, which calls Show first and then this method.
    /// </summary>
    static void ReportFeatureUse(string name)
    {
        Send(name, Values());
        SendToAttribution(name, isLogged: false);
        FirebaseController.SendCustom(name);
    }
}
