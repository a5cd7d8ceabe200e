/*
 * Maps the names of account screens and popups to actions that open them, in Routes, or leave
 * them, in ExitRoutes. Depending on the entry, an action changes the account on the server, sends
 * a UI message or calls a client service directly. The timed popups share ShowPopup, and a forced
 * registration is carried out by RegisterAccount.
 */
namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.UI;

sealed class AccountRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["RemovedAccountInfoScreenNode"] = game =>
                game.RunTurn(turn =>
                    {
                        // Sets the deletion six days ahead, in Unix seconds. The refresh has to
                        // follow the change, so that the client knows the date when the screen is
                        // requested.
                        turn.Account.Info.TimeToRealDeleteAccount = turn.Now.AddDays(6).ToUnixTimeSeconds();
                        turn.Refresh(RemoteEventName.player);
                    })
                    .SendUiMessage("show_removed_account_screen"),
            ["UseRubyPopupNode"] = game =>
                ShowPopup(game, popups => popups.TryShowUseRubies(price: 40, onOk: null, onCancel: null)),
            ["DoNotShowAgainPopupNode"] = game =>
                ShowPopup(game, popups => popups.TryShowTimeoutPopup("referrals.question", onOk: null, onCancel: null)),
        };

    /// <summary>
    /// Waits after the call, so that the route ends with the popup open and the client idle.
    /// </summary>
    static void ShowPopup(Driver game, Action<TimeoutedPopupsHandler> showPopup)
    {
        showPopup(game.GetService<TimeoutedPopupsHandler>());
        game.WaitForIdle();
    }

    public Dictionary<string, Action<Driver>> ExitRoutes =>
        new()
        {
            ["ForceRegistrationPopupNode"] = game =>
            {
                // While registration is forced, the popup is left by really signing up. Otherwise
                // a signal for a successful sign-in is raised, without any registration.
                if (game.GetService<PlayerAccountInfo>().IsForceRegistration.Value)
                {
                    RegisterAccount(game);
                    return;
                }
                game.GetService<GameMessenger>()
                    .RaiseEvent(new SocialAuthUpdateSignal(SocialConst.CredentialType.PLATFORM, isSuccess: true));
                game.WaitForIdle();
            },
            ["RemovedAccountInfoScreenNode"] = game =>
            {
                // Usually, the gallery only shows this screen. If the account is really deleted, this restores it.
                if (!game.GetService<PlayerAccountInfo>().IsDeletedAccount)
                    game.SendUiMessage("GoToHomeScreen");
                else
                    game.Pair.WaitForTown();
            },
            ["LoginScreenNode"] = game => game.Pair.WaitForTown(),
        };

    static void RegisterAccount(Driver game)
    {
        // The browser is disposed of at the end of the method, after the wait. The name contains
        // the player's ID, so that different players register under different names.
        using var browser = new FakeBrowser();
        game.Tap("settings.link".Translate());
        browser.SubmitSignInForm(game.Pair, "register", name: $"Ada{game.GetService<Player>().ID}");
        game.Wait(4); // The game asks the server every second whether the player has signed in.
    }
}
