namespace Korvo.Social;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using static Korvo.Const.PlayerPrefsConst;
using static Korvo.Const.SocialConst;

/// <summary>
/// The selected sign-in method, and the one with the most advanced account on this device. Screens bind to these
/// properties.
/// </summary>
[DataRoot("SocialAuthStorage")]
public sealed class SocialAuthStorage(
    SocialAuthenticationController socialAuthenticationController,
    IPrefsStorageController prefsStorageController
)
{
    public SocialAuthItem SelectedProvider => new(socialAuthenticationController.SelectedProvider);

    /// <summary>
    /// The sign-in method with the highest town hall. If several are equal, the one with the strongest squad, and then
    /// the first one.
    /// </summary>
    public SocialAuthItem CurrentProvider =>
        new(
            Enum.GetValues<CredentialType>()
                .OrderBy(type => (int)type)
                .Select(type =>
                    (
                        Type: type,
                        Level: ReadValue(type, CREDENTIAL_USER_LVL),
                        Power: ReadValue(type, CREDENTIAL_USER_POWER)
                    )
                )
                .Aggregate(
                    (best, next) =>
                        next.Level != 0 && (next.Level, next.Power).CompareTo((best.Level, best.Power)) > 0
                            ? next
                            : best
                )
                .Type
        );

    int ReadValue(CredentialType type, string keySuffix) => prefsStorageController.GetInt($"{type}{keySuffix}", 0);
}

/// <summary>A sign-in method, with the progress that is stored for it on this device.</summary>
public sealed class SocialAuthItem(CredentialType credentialType)
{
    public CredentialType CredentialType { get; } = credentialType;
    public string Name => $"sign_in.{CredentialType}".Translate();
    public int Level => Prefs.GetInt($"{CredentialType}{CREDENTIAL_USER_LVL}");
    public int Power => Prefs.GetInt($"{CredentialType}{CREDENTIAL_USER_POWER}");
}
