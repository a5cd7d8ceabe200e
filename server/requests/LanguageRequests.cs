namespace Korvo.LocalServer;

/// <summary>Sets the language in which the server writes to a player.</summary>
static class LanguageRequests
{
    /// <summary>Ignored before the sign-in, because the sign-in itself contains the language too.</summary>
    [Request(RemoteEventName.chat_change_localization, AllowsAnonymous = true)]
    static void ChangeLanguage(Turn turn, ChatChangeLocalizationRequestModel request)
    {
        if (turn.Account == null)
            return;

        string oldName = turn.Account.Info.Name;
        turn.SetLanguage(request.LanguageCode);
        bool wasDefaultNameTranslated = turn.Account.Info.Name != oldName;
        if (wasDefaultNameTranslated)
        {
            turn.Refresh(RemoteEventName.player);
            turn.Publish(new AppearanceChanged());
        }

        // All views with texts that the server translates.
        turn.Refresh(
            RemoteEventName.chat_list,
            RemoteEventName.mail_list,
            RemoteEventName.friends,
            RemoteEventName.clan_get_member_info,
            RemoteEventName.clan_get_join_requests,
            RemoteEventName.premium_store
        );
        turn.SendTranslatedBotMessages();
    }

    /// <summary>Also translates the default name of a player who has not chosen one.</summary>
    public static void SetLanguage(this Turn turn, string language)
    {
        const string defaultNameKey = "new_player.name";
        var info = turn.Account.Info;
        bool hasDefaultName = info.Name == turn.Texts[defaultNameKey];

        bool isSupported = ClanRules.IsValidLanguage(language) && turn.Content.SupportsLanguage(language);
        turn.Account.Chat.Language = isSupported ? language : null;
        if (hasDefaultName)
            info.Name = turn.Texts[defaultNameKey]; // now in the new language
    }
}
