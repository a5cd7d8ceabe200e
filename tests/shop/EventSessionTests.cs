/*
 * Plays an event that owns a region of the map, from its battles and stalls to its end and its
 * return. The tests tap their way through the client and move time either with Wait on the driver
 * or by advancing the server's clock directly, which lets an event end in the middle of a battle.
 * CheckThatItIsGone gathers what must hold once the event is over, and CheckLetter looks for the
 * mail that follows it. The gem days test stands apart: it adds a short event of its own to the
 * client's storage.
 */
namespace Korvo.Tests.Shop;

using Korvo.Core;
using Korvo.Game.InGameEvents;
using Korvo.Game.Mail;
using Korvo.Game.Player;
using Korvo.Game.Shop;

/// <summary>An event with its own region on the map: how to get there, its rewards, and its end.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class EventSessionTests
{
    const string Sweets = "event_ny_candy";
    /// <summary>
    /// Counted from the start of the Late session, this is long enough for the event to be over.
    /// Four more days of Pause, thirteen in all, reach the next one.
    /// </summary>
    static readonly TimeSpan UntilItEnds = TimeSpan.FromDays(9);
    static readonly TimeSpan Pause = TimeSpan.FromDays(4);

    static MissionState GetMissionState(Driver game, string mission) =>
        game.GetService<CampaignStorage>().FindMissionByName(mission).State;

    [Fact]
    public void Event_battles_give_the_currency_of_the_event_shop() =>
        PlaySession.Late.Run(game =>
        {
            game.Tap("candy").CheckScreen("Event").Tap("To the fair").Wait(1).CheckScreen("Map of an event");
            long sweets = game.GetCurrencyAmount(Sweets);
            game.Tap("Fight")
                .EnterArena()
                .PlaceHeroes()
                .CheckScreen("Battle at the fair")
                .FightUntilResult()
                .CheckScreen("Result at the fair");
            // The reward varies, and both ends of the range count: from 100 sweets, 126 and 130
            // pass, while 125 and 131 fail.
            Assert.InRange(game.GetCurrencyAmount(Sweets), sweets + 26, sweets + 30); // For the mission "fair_6".
            game.Tap("Leave").Wait(1);
            Assert.Equal("MapScreenNode", Screen.CurrentNode);
            Assert.Equal(MissionState.Complete, GetMissionState(game, "fair_6"));

            // Read again because the battle has changed the balance; the purchase below is
            // measured against this value.
            sweets = game.GetCurrencyAmount(Sweets);
            game.Tap("The stalls")
                .CheckScreen("Stalls")
                .ExpectText("1 left")
                .Tap("90")
                .Wait(2)
                .CheckScreen("Bought at the stalls");
            // The stall had a single item left, so its label must vanish with the purchase.
            Assert.DoesNotContain(Screen.Texts, text => text.Contains("1 left"));
            Assert.Equal(sweets - 90, game.GetCurrencyAmount(Sweets));
        });

    [Fact]
    public void The_event_card_in_the_activities_opens_the_event_map() =>
        PlaySession.Late.Run(game =>
        {
            game.Tap("Battle").Tap("after").Wait(1).Tap("The Snow Fair").Wait(1);
            Assert.Equal("MapScreenNode", Screen.CurrentNode);
            Assert.Equal("region_fair", game.GetService<CampaignStorage>().CurrentRegion.Id);
        });

    /// <summary>
    /// Each case names the screen expected after the end, then the taps that lead to the starting
    /// screen. Without taps the player waits in town. From the event map the player is sent back to
    /// town, but in the shop the screen stays open.
    /// </summary>
    [Theory]
    [
        InlineData("TownScreenNode"),
        InlineData("TownScreenNode", "candy"),
        InlineData("TownScreenNode", "candy", "To the fair")
    ]
    [
        InlineData("ShopScreenNode", "candy", "To the stalls"),
        InlineData("ShopScreenNode", "candy", "To the fair", "The stalls")
    ]
    [InlineData("ActivitiesScreenNode", "Battle")]
    public void An_ended_event_disappears_whichever_screen_is_open(string leadsTo, params string[] way) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            foreach (string step in way)
                game.Tap(step);
            game.Wait(UntilItEnds).Wait(3);
            // Matches when "To the fair" is the last step, which leaves the player on the event
            // map. The way that goes on to "The stalls" does not match. The message must be closed
            // before the current screen is read.
            if (way is [.., "To the fair"])
                game.ExpectVisible("error_event_over".Translate()).GoBack();
            Assert.Equal(leadsTo, Screen.CurrentNode);
            Assert.Empty(Screen.FindObjects("The Snow Fair").Concat(Screen.FindObjects("candy")));
            // Comes last because it returns to town, which would hide the screen that the checks
            // above are about.
            CheckThatItIsGone(game);
        });

    [Fact]
    public void An_event_battle_can_outlast_the_event_and_the_next_event_starts_over() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.StartBattle("fair_1");
            game.Pair.RunTurn(turn => turn.MakeHeroesUnbeatable());
            // Moves the server's clock while the battle is still open, so the event is over before
            // the result arrives.
            game.Pair.Server.Time.Advance(UntilItEnds);
            game.FightUntilResult().Wait(3).ExpectVisible("Leave");
            // With the event over, the result offers the way out but no next battle.
            Assert.Empty(Screen.FindObjects("battle_result.next".Translate()));
            game.Tap("Leave").Wait(3);
            CheckThatItIsGone(game);

            game.Wait(Pause).Wait(3).Tap("candy").Tap("To the fair").Wait(1);
            // The battle for fair_1 was fought before the pause. Finding it active again and
            // fair_2 closed shows that progress was reset.
            Assert.Equal(MissionState.Active, GetMissionState(game, "fair_1"));
            Assert.Equal(MissionState.Close, GetMissionState(game, "fair_2"));
        });

    [Fact]
    public void Starting_another_battle_after_the_event_has_ended_shows_a_message() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The error is expected, so it is allowed before the first step that could lead to it.
            game.AllowErrors("error_event_over").StartBattle("fair_1");
            game.Pair.RunTurn(turn => turn.MakeHeroesUnbeatable());
            // Here time passes after the result has appeared, so the button for the next battle is
            // already on the screen and the refusal comes when it is tapped.
            game.FightUntilResult().Wait(3).Wait(UntilItEnds);
            game.Tap("battle_result.next".Translate()).ExpectVisible("error_event_over".Translate());
        });

    [Fact]
    public void After_two_weeks_away_the_player_finds_the_next_event_and_a_letter() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The client is restarted after the jump, so it learns of the ended event at its next
            // start and not while running.
            game.Pair.Server.Time.Advance(TimeSpan.FromDays(14));
            game.Pair.RestartClient().StartGame();
            game.WaitForIdle().ReturnToTown().Tap("candy").Tap("To the fair").Wait(1);
            Assert.Equal(0, game.GetCurrencyAmount(Sweets));
            Assert.Equal(MissionState.Active, GetMissionState(game, "fair_1"));
            Assert.Equal(MissionState.Close, GetMissionState(game, "fair_2"));
            // CheckThatItIsGone would fail here, since the next event already shows its "candy"
            // button and has fair_1 active.
            CheckLetter(game);
        });

    [Fact]
    public void The_gem_days_popup_closes_when_they_end() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var events = game.GetService<InGameEventsStorage>();
            var now = game.Pair.Server.Time.Now.ToUnixTimeSeconds();
            events.UpdateCustomEvent(
                new()
                {
                    EventId = "event_gems",
                    StartDate = now,
                    FinishDate = now + 10,
                }
            );
            events.AllInGameEvents.Find(shown => shown.EventId == "event_gems").ShowPromo();
            // The popup must be seen within the ten seconds that the event lasts; twelve more
            // seconds then carry the client past its end.
            game.WaitForIdle().ExpectVisible("Gem days").Wait(12);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    /// <summary>
    /// Expects no running event of this kind: in one, the button is back and fair_1 is active, not
    /// closed. Leaves the client in town.
    /// </summary>
    static void CheckThatItIsGone(Driver game)
    {
        Assert.Null(game.GetService<ShopStorage>().GetMainCategory("event_currency"));
        game.ReturnToTown();
        Assert.Empty(Screen.FindObjects("candy"));
        Assert.DoesNotContain(
            game.GetService<InGameEventsStorage>().AllInGameEvents,
            shown => shown.EventId == "event_fair"
        );
        Assert.False(game.GetService<ActivityStorage>().IsRegionExist("region_fair"));
        Assert.Equal(0, game.GetCurrencyAmount(Sweets));
        Assert.Equal(MissionState.Close, GetMissionState(game, "fair_1"));
        CheckLetter(game);
    }

    /// <summary>
    /// The letter must still offer its reward, so a letter whose reward has been taken would not
    /// pass.
    /// </summary>
    static void CheckLetter(Driver game) =>
        Assert.Contains(
            game.GetService<MailStorage>().Mails,
            letter => letter.Title == "The fair has moved on" && letter.ShowTakeRewardButton
        );
}
