namespace Korvo.Game.Player;

using Korvo.App;
using Korvo.Const;
using Korvo.Core.DataProvider;

/// <summary>Values of the last login that are stored on this device. Screens bind to these properties.</summary>
[DataRoot("PlayerPrefsStorage")]
public sealed class PlayerPrefsStorage(IPrefsStorageController playerPrefsController)
{
    [Unused]
    public int LastSessionUserLvl => playerPrefsController.GetInt(PlayerPrefsConst.LAST_SESSION_USER_LVL);
    public int LastSessionUserPower => playerPrefsController.GetInt(PlayerPrefsConst.LAST_SESSION_USER_POWER);
    public string LastAuthMethod => playerPrefsController.GetString(PlayerPrefsConst.LAST_AUTH_METHOD);
    public bool IsChatRulesAccepted =>
        bool.TryParse(playerPrefsController.GetString(PlayerPrefsConst.CHAT_RULES_PREF_NAME), out bool isAccepted)
        && isAccepted;
}
