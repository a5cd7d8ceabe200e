/*
 * Plays sessions on simulated time to see which popup meets a player when premium is about to end
 * or has ended. Hours pass either in GetNodeAfterWaiting, with the game running, or by advancing
 * the server's clock around a client restart, and the current screen node is compared afterwards.
 * Screen and Prefs are static and thus shared between sessions; the common xUnit collection keeps
 * these tests from running side by side.
 */
namespace Korvo.Tests.Shop;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Settings.Content;

/// <summary>Reminders for players whose premium ends soon, or has ended.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class PremiumTests
{
    [Fact]
    public void Premium_players_are_reminded_once_before_and_once_after_its_end() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            GrantPremium(game, ItemType.PREMIUM, days: 7);
            Assert.True(game.WaitForIdle().GetService<PlayerAccountInfo>().IsPremium.Value);
            // 120 of the 168 hours are over. With two days left it is too early for a reminder.
            Assert.Equal("TownScreenNode", GetNodeAfterWaiting(game, 5 * 24));

            // The player returns after six days and six hours.
            game.Pair.RestartClient();
            game.Pair.Server.Time.Advance(TimeSpan.FromHours(30));
            game.Pair.StartGame();
            game.Wait(2);
            Assert.Equal("PremiumPromoPopupNode", Screen.CurrentNode);
            game.ExpectVisible("Your premium ends in less than a day.").ReturnToTown();
            // At about 152 hours premium still has 16 to run, but the first reminder was already
            // seen and must not come again.
            Assert.Equal("TownScreenNode", GetNodeAfterWaiting(game, 2));

            // Now about 176 hours have passed, eight more than the term, so the second reminder is
            // due.
            Assert.Equal("PremiumPromoPopupNode", GetNodeAfterWaiting(game, 24));
            game.ExpectVisible("Your premium has ended. Everything you made with it stays yours.").ReturnToTown();
            Assert.Equal("TownScreenNode", GetNodeAfterWaiting(game, 24));

            // After a second purchase there is another reminder, even if the player returns just after its end.
            GrantPremium(game, ItemType.PREMIUM, days: 7);
            Assert.Equal("TownScreenNode", GetNodeAfterWaiting(game, 5 * 24));
            game.Pair.RestartClient();
            // 120 + 48.5 hours is half an hour past the end. The whole last day went by while the
            // client was away, so only the message about the end may appear.
            game.Pair.Server.Time.Advance(TimeSpan.FromHours(48.5));
            game.Pair.StartGame();
            game.Wait(2);
            Assert.Equal("PremiumPromoPopupNode", Screen.CurrentNode);
            game.ExpectVisible("Your premium has ended. Everything you made with it stays yours.").ReturnToTown();
        });

    [Fact]
    public void Super_premium_players_get_no_premium_reminder_until_it_has_ended() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            Prefs.Set(PlayerPrefsConst.IS_PREMIUM_PROMO_SHOWED, 0); // The popup for premium is due.
            Assert.True(game.GetService<PlayerAccountInfo>().IsSuperPremium.Value);
            Assert.Equal("TownScreenNode", GetNodeAfterWaiting(game, 2));
            // 31 days outlast the super premium of this save. Its own popup comes first, and the
            // one for premium follows only after going back.
            Assert.Equal("SuperPremiumPromoPopupNode", GetNodeAfterWaiting(game, 31 * 24));

            game.GoBack().Wait(2);
            Assert.Equal("PremiumPromoPopupNode", Screen.CurrentNode);
        });

    [Fact]
    public void A_purchase_without_reminders_keeps_the_stored_ones() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            GrantPremium(game, ItemType.PREMIUM, days: 7);
            string stored = GetReminders();
            // Without this check the comparison at the end could pass with nothing stored at all.
            Assert.NotEqual("", stored);

            // An empty configuration leaves the next purchase without checkpoints, and such a
            // purchase must not overwrite the stored ones.
            game.GetService<SpecialReactiveProperty<PremiumPromoCheckpointsGroupsConfig>>().Value = new();
            GrantPremium(game, ItemType.PREMIUM, days: 1);
            Assert.Equal(stored, GetReminders());

            string GetReminders() =>
                game.Wait(2).GetService<AccountInfoStorage>().GetValue(UIConst.PREMIUM_CHECKPOINTS_DATA, "");
        });

    /// <summary>Waits, and returns to the town, because the game then looks for reminders.</summary>
    static string GetNodeAfterWaiting(Driver game, int hours)
    {
        game.Tap("Shop").Wait(TimeSpan.FromHours(hours)).GoBack().Wait(2);
        return Screen.CurrentNode;
    }

    /// <summary>
    /// The term is granted in minutes: 7 days become 7 * 24 * 60 = 10080.
    /// </summary>
    static void GrantPremium(Driver game, ItemType premium, int days) =>
        game.Pair.RunTurn(turn => turn.Grant(premium.Of("premium", days * 24 * 60)));
}
