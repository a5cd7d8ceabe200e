namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>
/// The shortcut for linking an account. It disappears when the player has received the reward for linking one.
/// </summary>
public sealed class SocialAuthShortcutLogicComponent : AbstractShortcutLogicComponent
{
    PlayerAccountInfo _accountInfo;

    [Inject]
    void Construct(PlayerAccountInfo accountInfo) => _accountInfo = accountInfo;

    public override bool IsShortcutCanBeShowed() => !_accountInfo.IsRewardedPlatformAuth.Value;
}
