/*
 * Shows the level and power stored in the preferences for one sign-in method, and hides their
 * group if both are 0. The values are read only in Started, so a later change does not reach the
 * labels.
 */
namespace Korvo.UI.Screens;

using System.Globalization;
using Korvo.App;
using Korvo.Engine;
using Korvo.Social;
using static Korvo.Const.PlayerPrefsConst;
using static Korvo.Const.SocialConst;

/// <summary>The player's level and power at his last sign-in with this method. Hidden if there was none.</summary>
public sealed class LastLoginSessionWidget : Component
{
    [Authored("way")]
    public CredentialType CredentialType;

    [Authored("record")]
    SceneObject _lastSessionLayoutGroup;

    [Authored("power")]
    Label _userPower;

    [Authored("level")]
    Label _userLevel;
    IPrefsStorageController _prefs;
    SocialAuthenticationController _socialAuthentication;

    [Inject]
    void Construct(IPrefsStorageController prefs, SocialAuthenticationController socialAuthentication)
    {
        _prefs = prefs;
        _socialAuthentication = socialAuthentication;
    }

    protected override void Started()
    {
        // The key is the method's text form followed by a constant, and SocialWidget builds the
        // same keys. A missing entry counts as 0.
        int level = _prefs.GetInt(CredentialType + CREDENTIAL_USER_LVL, 0);
        int power = _prefs.GetInt(CredentialType + CREDENTIAL_USER_POWER, 0);
        _userLevel.Text = level.ToString(CultureInfo.InvariantCulture);
        _userPower.Text = power.ToString(CultureInfo.InvariantCulture);
        // One value is enough: level 3 with power 0 still shows the group.
        _lastSessionLayoutGroup.SetActive(level != 0 || power != 0);
    }

    [Unused]
    public void AuthenticateByType()
    {
        GameEventMessage.SendBack(Object);
        _socialAuthentication.AuthenticateByType(CredentialType);
    }
}
