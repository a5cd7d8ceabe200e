namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Net;
using static Korvo.Const.SocialConst;

/// <summary>Knows the ways to sign in, and which of them the player has chosen.</summary>
public sealed class SocialAuthenticationController(GameMessenger gameMessenger,
    PlayerPublicDataController playerPublicData, IAuthenticationProvider[] providers)
{
    const string SOCIAL_TYPE = "social_type";

    public CredentialType SelectedProvider { get; private set; }

    /// <summary>What the sign-in service is asked with.</summary>
    public AuthCredentialModel Credential => new(SelectedProvider, GetIdForType(SelectedProvider));

    public void Initialize()
    {
        foreach (var provider in providers) provider.Initialize();
        AuthenticateSelectedAccount();
    }

    public void AuthenticateSelectedAccount()
    {
        string chosen = Prefs.GetString(SOCIAL_TYPE);
        if (Enum.IsDefined(typeof(CredentialType), chosen)) SelectedProvider = Enum.Parse<CredentialType>(chosen);
    }

    public void AuthenticateByType(CredentialType type)
    {
        if (GetProviderByType(type) is not { } provider) return;
        provider.Authenticate(isSuccess =>
        {
            if (isSuccess)
            {
                Prefs.Set(SOCIAL_TYPE, $"{type}");
                Prefs.Flush();
                SelectedProvider = type;
                if (playerPublicData.OwnPlayerInited()) playerPublicData.UpdateOwnPlayerData();
            }
            SendSocialUpdatedSignal(type, isSuccess);
        });
    }

    public IAuthenticationProvider GetProviderByType(CredentialType type) => Array.Find(providers, provider => provider.SocialType == type);

    /// <summary>Empty while nobody has signed in that way.</summary>
    public string GetIdForType(CredentialType type) => GetProviderByType(type)?.User?.Id ?? "";

    public void SendSocialUpdatedSignal(CredentialType type, bool isSuccess) => gameMessenger.RaiseEvent(new SocialAuthUpdateSignal(type, isSuccess));
}
