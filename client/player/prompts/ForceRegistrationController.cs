namespace Korvo.App;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Leads the player back to the registration each time he reaches the main screen, as long as the server demands it.
/// </summary>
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
        playerPublicData.UnsubscribeOnPlayerDataUpdate(playerPublicData.OwnPlayerId, FollowDemand);
    }

    bool IsRegistered =>
        playerPublicData.GetOwnPlayerPublicData()?.IsSocialPlatformLogin(AuthorizationMethods.PLATFORM) ?? false;

    void OnPlayerInited(bool isInited)
    {
        if (!isInited)
            return;
        player.IsInited.Unsubscribe(OnPlayerInited);
        if (playerPublicData.GetOwnPlayerPublicData() != null)
            FollowDemand();
        else
            playerPublicData.SubscribeOnPlayerDataUpdate(playerPublicData.OwnPlayerId, FollowDemand);
    }

    void FollowDemand()
    {
        player.AccountInfo.IsForceRegistration.Unsubscribe(OnForceRegistration);
        if (!IsRegistered)
            player.AccountInfo.IsForceRegistration.Subscribe(OnForceRegistration);
    }

    void OnForceRegistration(bool isDemanded)
    {
        if (!isDemanded)
            return;
        player.AccountInfo.IsForceRegistration.Unsubscribe(OnForceRegistration);
        mainScreenWaiter.AddWaitElement(
            MainScreenOrder.Registration,
            turn =>
            {
                turn.Free();
                if (IsRegistered)
                    return;
                // While this waited for its turn, the server may have taken the demand back.
                if (player.AccountInfo.IsForceRegistration.Value)
                    uiMessenger.Raise(SHOW_FORCE_REGISTRATION);
                player.AccountInfo.IsForceRegistration.Subscribe(OnForceRegistration);
            },
            isNeedAutoRemove: true
        );
    }
}
