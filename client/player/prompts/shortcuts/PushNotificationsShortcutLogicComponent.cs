namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Services;

/// <summary>The shortcut for allowing notifications. It appears when the player has linked an account.</summary>
public sealed class PushNotificationsShortcutLogicComponent : AbstractShortcutLogicComponent
{
    PlayerAccountInfo _accountInfo;
    IPushNotificationsController _pushNotifications;

    [Inject]
    void Construct(PlayerAccountInfo accountInfo, IPushNotificationsController pushNotifications)
    {
        _accountInfo = accountInfo;
        _pushNotifications = pushNotifications;
    }

    public override bool IsShortcutCanBeShowed() =>
        _accountInfo.IsRewardedPlatformAuth.Value && !_pushNotifications.IsHavePermission();
}
