namespace Korvo.Social;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Net;
using Korvo.Settings;
using Korvo.Tasks;
using Korvo.UI;
using static Korvo.Const.SocialConst;

/// <summary>Manages the sign-in methods, and the selected one.</summary>
public sealed class SocialAuthenticationController(
    GameMessenger gameMessenger,
    PlayerPublicDataController playerPublicData,
    SpecialReactiveProperty<GameConfig> gameConfig,
    PlatformSite site,
    TaskFactory taskFactory,
    IPrefsStorageController prefs,
    IAuthenticationProvider[] providers
)
{
    public CredentialType SelectedProvider { get; private set; }

    /// <summary>The credentials for requests to the sign-in service.</summary>
    public AuthCredentialModel Credential => new(SelectedProvider, GetIdForType(SelectedProvider));

    /// <summary>Called once, by a task at the start of the game.</summary>
    public void Initialize()
    {
        foreach (var provider in providers)
            provider.Initialize();
        AuthenticateSelectedAccount();
    }

    /// <summary>Despite its name, does not sign in. Only selects the method of the last successful sign-in.</summary>
    public void AuthenticateSelectedAccount()
    {
        string chosen = prefs.GetString(SOCIAL_TYPE_PREF, "");
        if (Enum.IsDefined(typeof(CredentialType), chosen))
            SelectedProvider = Enum.Parse<CredentialType>(chosen);
    }

    /// <summary>
    /// Selects a sign-in method. Does not sign in yet, because the player must confirm the selection first.
    /// </summary>
    public void PrepareProvider(CredentialType type) => SelectedProvider = type;

    /// <summary>Signs in. Does nothing if the method has no provider. No window waits for a signal then.</summary>
    public void AuthenticateByType(CredentialType type)
    {
        GetProviderByType(type)
            ?.Authenticate(isSuccess =>
            {
                if (isSuccess)
                {
                    prefs.SaveString(SOCIAL_TYPE_PREF, $"{type}"); // for the next start
                    SelectedProvider = type;
                    if (playerPublicData.OwnPlayerInited())
                        playerPublicData.UpdateOwnPlayerData();
                }
                SendSocialUpdatedSignal(type, isSuccess);
            });
    }

    public IAuthenticationProvider GetProviderByType(CredentialType type) =>
        Array.Find(providers, provider => provider.SocialType == type);

    /// <summary>Returns the id of the user who has signed in with this method, or an empty text.</summary>
    public string GetIdForType(CredentialType type) => GetProviderByType(type)?.User?.Id ?? "";

    /// <summary>
    /// Asks for confirmation, and signs out on the web platform. The type does not matter, because the platform has a
    /// single page for this.
    /// </summary>
    public void SignOutByType(CredentialType type) =>
        DialogWindow.Instance.ShowDialog(
            MessagesConst.WARNING_TITLE,
            MessagesConst.SOCIAL_SIGN_OUT,
            () =>
            {
                Device.OpenUrl(site.GetLink(gameConfig.Value.PlatformSignOutRedirectPath ?? ""));
                TokenHelper.DeleteToken(); // so that the next start asks the player to sign in again
                Reconnect();
            },
            onCancel: null
        );

    public void SendSocialUpdatedSignal(CredentialType type, bool isSuccess) =>
        gameMessenger.RaiseEvent(new SocialAuthUpdateSignal(type, isSuccess));

    [Unused]
    public void ClearSelectedSocialType() => prefs.SaveString(SOCIAL_TYPE_PREF, "");

    /// <summary>Despite its name, restarts the whole game.</summary>
    public void Reconnect() => taskFactory.Create<RestartTask>().Start();
}
