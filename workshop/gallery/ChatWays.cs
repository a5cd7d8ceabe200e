namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Engine;

/// <summary>The chat is looked at by somebody who has accepted its rules, and the rules by one who has not.</summary>
sealed class ChatWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            ["ChatScreenNode"] = game => Open(game, isAccepted: true),
            ["ChatRulesPopupNode"] = game => Open(game, isAccepted: false),
        };

    static Driver Open(Driver game, bool isAccepted)
    {
        Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{isAccepted}");
        return game.Send("show_chat_screen_node");
    }
}
