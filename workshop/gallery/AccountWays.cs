namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.Player;

sealed class AccountWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways => [];

    public Dictionary<string, Action<Driver>> WaysOut => new()
    {
        ["ForceRegistrationPopupNode"] = game =>
        {
            game.Get<GameMessenger>().RaiseEvent(new SocialAuthUpdateSignal(SocialConst.CredentialType.PLATFORM, true));
            game.Rest();
        },
        ["RemovedAccountInfoScreenNode"] = game =>
        {
            // The gallery only looks at it; the monkey has deleted his account.
            if (!game.Get<PlayerAccountInfo>().IsDeletedAccount) game.Send("GoToHomeScreen");
            else game.Pair.UntilInTown();
        },
        ["LoginScreenNode"] = game => game.Pair.UntilInTown(),
    };
}
