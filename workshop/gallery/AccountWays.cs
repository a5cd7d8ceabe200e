/*
 * Holds two tables of actions, keyed by the name of a screen or popup: Ways leads to it and
 * WaysOut leads away from it. Each action drives the client through the given Driver, with a turn
 * on the server where the account itself must change. Ask and Register hold the steps that are too
 * long for an entry or shared by several.
 */
namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.UI;

sealed class AccountWays : IGalleryWays
{
    /// <summary>
    /// Each read builds a new dictionary, so a change to a returned one does not last.
    /// </summary>
    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            ["RemovedAccountInfoScreenNode"] = game =>
                game.Act(turn =>
                    {
                        // The screen depends on account data, so the date, six days from the
                        // server's now, is set and sent to the client before the message.
                        turn.Account.Info.TimeToRealDeleteAccount = turn.Now.AddDays(6).ToUnixTimeSeconds();
                        turn.Refresh(RemoteEventName.player);
                    })
                    .Send("show_removed_account_screen"),
            ["UseRubyPopupNode"] = game => Ask(game, questions => questions.TryShowUseRubies(40, null, null)),
            ["DoNotShowAgainPopupNode"] = game =>
                Ask(game, questions => questions.TryShowTimeoutPopup("referrals.question", null, null)),
        };

    /// <summary>
    /// Runs the question against the client's popup handler, then rests so that the popup can
    /// settle.
    /// </summary>
    static void Ask(Driver game, Action<TimeoutedPopupsHandler> question)
    {
        question(game.Get<TimeoutedPopupsHandler>());
        game.Rest();
    }

    public Dictionary<string, Action<Driver>> WaysOut =>
        new()
        {
            ["ForceRegistrationPopupNode"] = game =>
            {
                // A forced registration is completed in full. In the other case, raising the
                // signal of a successful sign-in replaces it.
                if (game.Get<PlayerAccountInfo>().IsForceRegistration.Value)
                {
                    Register(game);
                    return;
                }
                game.Get<GameMessenger>()
                    .RaiseEvent(new SocialAuthUpdateSignal(SocialConst.CredentialType.PLATFORM, true));
                game.Rest();
            },
            ["RemovedAccountInfoScreenNode"] = game =>
            {
                // The gallery only looks at it; the monkey has deleted his account.
                if (!game.Get<PlayerAccountInfo>().IsDeletedAccount)
                    game.Send("GoToHomeScreen");
                else
                    game.Pair.UntilInTown();
            },
            ["LoginScreenNode"] = game => game.Pair.UntilInTown(),
        };

    /// <summary>
    /// Follows the link in the game first, then submits the form in the browser. The wait gives the
    /// client time to notice the registration.
    /// </summary>
    static void Register(Driver game)
    {
        using var browser = new Browser();
        game.Tap("settings.link".Translate());
        browser.Submit(game.Pair, "register", name: $"Ada{game.Get<Player>().ID}");
        game.Wait(4);
    }
}
