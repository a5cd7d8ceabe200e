namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Opens the chat for a player who has accepted its rules, and the rules for one who has not.</summary>
sealed class ChatRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["ChatScreenNode"] = game => OpenChat(game, areRulesAccepted: true),
            ["ChatRulesPopupNode"] = game => OpenChat(game, areRulesAccepted: false),
        };

    static Driver OpenChat(Driver game, bool areRulesAccepted)
    {
        Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{areRulesAccepted}");
        return game.SendUiMessage("show_chat_screen_node");
    }
}
