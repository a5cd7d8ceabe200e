namespace Korvo.Social;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using static Korvo.Const.PlayerPrefsConst;
using static Korvo.Const.SocialConst;

/// <summary>
/// The ways to sign in, for views: the chosen one, and the one with which the player has come farthest on this device.
/// </summary>
[DataRoot("SocialAuthStorage")]
public sealed class SocialAuthStorage(
    SocialAuthenticationController socialAuthenticationController,
    IPrefsStorageController prefsStorageController
)
{
    public SocialAuthItem SelectedProvider => new(socialAuthenticationController.SelectedProvider);

    /// <summary>The highest town hall counts, then the strongest squad; of equal ones the first.</summary>
    public SocialAuthItem CurrentProvider =>
        new(
            Enum.GetValues<CredentialType>()
                .OrderBy(type => (int)type)
                .Select(type =>
                    (Type: type, Level: Read(type, CREDENTIAL_USER_LVL), Power: Read(type, CREDENTIAL_USER_POWER))
                )
                .Aggregate(
                    (best, next) =>
                        next.Level != 0 && (next.Level, next.Power).CompareTo((best.Level, best.Power)) > 0
                            ? next
                            : best
                )
                .Type
        );

    int Read(CredentialType type, string what) => prefsStorageController.GetInt($"{type}{what}", 0);
}

/// <summary>A way to sign in.</summary>
public sealed class SocialAuthItem(CredentialType credentialType)
{
    public CredentialType CredentialType { get; } = credentialType;
    public string Name => $"sign_in.{CredentialType}".Translate();
    public int Level => Prefs.GetInt($"{CredentialType}{CREDENTIAL_USER_LVL}");
    public int Power => Prefs.GetInt($"{CredentialType}{CREDENTIAL_USER_POWER}");
}
