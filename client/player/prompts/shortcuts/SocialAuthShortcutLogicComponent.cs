namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>Linking an account, until it has been rewarded.</summary>
public sealed class SocialAuthShortcutLogicComponent : AbstractShortcutLogicComponent
{
    PlayerAccountInfo _accountInfo;

    [Inject]
    void Construct(PlayerAccountInfo accountInfo) => _accountInfo = accountInfo;

    public override bool IsShortcutCanBeShowed() => !_accountInfo.IsRewardedPlatformAuth.Value;
}
