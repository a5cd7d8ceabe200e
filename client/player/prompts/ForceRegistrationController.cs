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
    /// <summary>Whether the registration will open as soon as the main screen is free.</summary>
    bool _isWaiting;

    public void Initialize() => player.IsInited.Subscribe(OnPlayerInited);

    public void Dispose()
    {
        player.IsInited.Unsubscribe(OnPlayerInited);
        player.AccountInfo.IsForceRegistration.Unsubscribe(OnForceRegistration);
        playerPublicData.UnsubscribeOnPlayerDataUpdate(playerPublicData.OwnPlayerId, OnPublicDataReceived);
    }

    bool IsRegistered =>
        playerPublicData.GetOwnPlayerPublicData()?.IsSocialPlatformLogin(AuthorizationMethods.PLATFORM) ?? false;

    void OnPlayerInited(bool isInited)
    {
        if (!isInited)
            return;
        player.IsInited.Unsubscribe(OnPlayerInited);

        // Until the public data arrives, the client does not know whether the player is registered.
        if (playerPublicData.GetOwnPlayerPublicData() != null)
            OnPublicDataReceived();
        else
            playerPublicData.SubscribeOnPlayerDataUpdate(playerPublicData.OwnPlayerId, OnPublicDataReceived);
    }

    /// <summary>Checks the requirement again each time, because the ways to sign in may have changed.</summary>
    void OnPublicDataReceived()
    {
        player.AccountInfo.IsForceRegistration.Unsubscribe(OnForceRegistration);
        player.AccountInfo.IsForceRegistration.Subscribe(OnForceRegistration);
    }

    void OnForceRegistration(bool isRequired)
    {
        if (isRequired)
            WaitForMainScreen();
    }

    void WaitForMainScreen()
    {
        if (_isWaiting || IsRegistered)
            return;

        _isWaiting = true;
        mainScreenWaiter.AddWaitElement(
            MainScreenOrder.Registration,
            element =>
            {
                _isWaiting = false;
                element.Free();
                OpenRegistration();
            },
            isNeedAutoRemove: true
        );
    }

    void OpenRegistration()
    {
        // In the meantime, the player may have registered, or the server may have withdrawn the requirement.
        if (IsRegistered || !player.AccountInfo.IsForceRegistration.Value)
            return;

        uiMessenger.Raise(SHOW_FORCE_REGISTRATION);
        WaitForMainScreen(); // The registration now covers it, and opens again when the player returns.
    }
}
