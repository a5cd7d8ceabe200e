namespace Korvo.App;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Opens the registration whenever the player reaches the main screen, if the server requires it.</summary>
public sealed class ForceRegistrationController(
    MainScreenWaiter mainScreenWaiter,
    Player player,
    UIMessenger uiMessenger,
    PlayerPublicDataController playerPublicData
) : IInitializable, IDisposable
{
    public void Initialize() => player.IsInited.Subscribe(OnPlayerInited);

    public void Dispose()
    {
        player.IsInited.Unsubscribe(OnPlayerInited);
        player.AccountInfo.IsForceRegistration.Unsubscribe(OnForceRegistration);
        playerPublicData.UnsubscribeOnPlayerDataUpdate(playerPublicData.OwnPlayerId, SubscribeIfUnregistered);
    }

    bool IsRegistered =>
        playerPublicData.GetOwnPlayerPublicData()?.IsSocialPlatformLogin(AuthorizationMethods.PLATFORM) ?? false;

    void OnPlayerInited(bool isInited)
    {
        if (!isInited)
            return;
        player.IsInited.Unsubscribe(OnPlayerInited);
        if (playerPublicData.GetOwnPlayerPublicData() != null)
            SubscribeIfUnregistered();
        else
            playerPublicData.SubscribeOnPlayerDataUpdate(playerPublicData.OwnPlayerId, SubscribeIfUnregistered);
    }

    void SubscribeIfUnregistered()
    {
        player.AccountInfo.IsForceRegistration.Unsubscribe(OnForceRegistration);
        if (!IsRegistered)
            player.AccountInfo.IsForceRegistration.Subscribe(OnForceRegistration);
    }

    /// <summary>Waits until the main screen is free. Meanwhile, further changes are ignored.</summary>
    void OnForceRegistration(bool isRequired)
    {
        if (!isRequired)
            return;
        player.AccountInfo.IsForceRegistration.Unsubscribe(OnForceRegistration);
        mainScreenWaiter.AddWaitElement(
            MainScreenOrder.Registration,
            element =>
            {
                element.Free();
                OpenRegistration();
            },
            isNeedAutoRemove: true
        );
    }

    void OpenRegistration()
    {
        if (IsRegistered)
            return;

        // Checks again, because the server may have withdrawn the requirement in the meantime.
        if (player.AccountInfo.IsForceRegistration.Value)
            uiMessenger.Raise(SHOW_FORCE_REGISTRATION);

        // Subscribe calls the handler at once, so it already waits for the next time that the main screen is free.
        player.AccountInfo.IsForceRegistration.Subscribe(OnForceRegistration);
    }
}
