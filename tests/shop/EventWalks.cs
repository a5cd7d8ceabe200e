/*
 * Follows an event with its own map region through play, expiry and return, and checks that no
 * trace but a letter is left. A test gets a Driver from Walk, acts through chained taps and waits,
 * and reads the result from the static Sight or from the client's services. Sharing one xunit
 * collection makes the tests run one after another, which the static view of the screen depends
 * on. Two helpers hold the common checks: CheckThatItIsGone for the time between two events, and
 * CheckLetter, which also holds once the next event runs.
 */
namespace Korvo.Tests.Shop;

using Korvo.Core;
using Korvo.Game.InGameEvents;
using Korvo.Game.Mail;
using Korvo.Game.Player;
using Korvo.Game.Shop;

/// <summary>An event with a region of the map to itself: the way there, what it gives, and its end.</summary>
[Collection(nameof(OneClient))]
public sealed class EventWalks
{
    const string Sweets = "event_ny_candy";
    /// <summary>
    /// The waits add up from the session's start: after 9 days the event is over, after 9 + 4 = 13
    /// the next one is open, and the absence of 14 days below ends in that one too.
    /// </summary>
    static readonly TimeSpan UntilItEnds = TimeSpan.FromDays(9);
    static readonly TimeSpan Pause = TimeSpan.FromDays(4);

    /// <summary>
    /// Asks the client's own storage, so it shows what the player's map would show and not what the
    /// server holds.
    /// </summary>
    static MissionState StateOf(Driver game, string mission) =>
        game.Get<CampaignStorage>().FindMissionByName(mission).State;

    [Fact]
    public void Its_battles_give_what_its_stalls_take() =>
        Walk.Late.Through(game =>
        {
            game.Tap("candy").See("Event").Tap("To the fair").Wait(1).See("Map of an event");
            long sweets = game.Has(Sweets);
            game.Tap("Fight")
                .EnterArena()
                .PlaceHeroes()
                .See("Battle at the fair")
                .FightToTheEnd()
                .See("Result at the fair");
            // Compared with the balance before the fight, because the session may begin with
            // sweets. The gain varies between 26 and 30, both included.
            Assert.InRange(game.Has(Sweets), sweets + 26, sweets + 30);
            game.Tap("Leave").Wait(1);
            Assert.Equal("MapScreenNode", Sight.Node);
            Assert.Equal(MissionState.Complete, StateOf(game, "fair_6"));

            sweets = game.Has(Sweets);
            // The tap on "90" presses the price, and the same 90 must be missing from the balance
            // afterwards.
            game.Tap("The stalls").See("Stalls").Read("1 left").Tap("90").Wait(2).See("Bought at the stalls");
            Assert.DoesNotContain(Sight.Texts, text => text.Contains("1 left"));
            Assert.Equal(sweets - 90, game.Has(Sweets));
        });

    [Fact]
    public void Its_card_is_the_last_of_the_ways_to_play_and_a_button_leads_there() =>
        Walk.Late.Through(game =>
        {
            game.Tap("Battle").Tap("after").Wait(1).Tap("The Snow Fair").Wait(1);
            Assert.Equal("MapScreenNode", Sight.Node);
            Assert.Equal("region_fair", game.Get<CampaignStorage>().CurrentRegion.Id);
        });

    /// <summary>
    /// The first text is the node expected at the end, the rest are the taps before it. For
    /// example, "candy" and "To the stalls" open the shop, and the player is still there when the
    /// event is over.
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
    public void Wherever_the_player_is_all_of_it_ends(string leadsTo, params string[] way) =>
        Walk.Late.Undrawn.Through(game =>
        {
            foreach (string step in way)
                game.Tap(step);
            game.Wait(UntilItEnds).Wait(3);
            // The pattern looks at the last step alone. A player standing on the event map gets a
            // message and must dismiss it; one who went on to the stalls gets none that this test
            // waits for.
            if (way is [.., "To the fair"])
                game.Expect("error_event_over".Translate()).Back();
            // The open screen is checked first, since CheckThatItIsGone goes home and would
            // replace it.
            Assert.Equal(leadsTo, Sight.Node);
            Assert.Empty(Sight.Find("The Snow Fair").Concat(Sight.Find("candy")));
            CheckThatItIsGone(game);
        });

    [Fact]
    public void A_battle_outlasts_it_and_the_next_one_begins_anew() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.StartBattle("fair_1");
            // Strong heroes keep a defeat from deciding what the result screen offers.
            game.Pair.Act(turn => turn.MakeHeroesMighty());
            // The event ends between the start of the battle and its result. The battle can still
            // be finished, but leads to no further one.
            game.Pair.Server.Time.Advance(UntilItEnds);
            game.FightToTheEnd().Wait(3).Expect("Leave");
            Assert.Empty(Sight.Find("battle_result.next".Translate()));
            game.Tap("Leave").Wait(3);
            CheckThatItIsGone(game);

            // The fight for fair_1 lies in the previous event, so an active fair_1 and a closed
            // fair_2 mean that the new event has begun from the first mission.
            game.Wait(Pause).Wait(3).Tap("candy").Tap("To the fair").Wait(1);
            Assert.Equal(MissionState.Active, StateOf(game, "fair_1"));
            Assert.Equal(MissionState.Close, StateOf(game, "fair_2"));
        });

    [Fact]
    public void Who_wants_the_next_battle_after_its_end_hears_why_there_is_none() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.AllowErrors("error_event_over").StartBattle("fair_1");
            game.Pair.Act(turn => turn.MakeHeroesMighty());
            // The order matters: the result is on the screen before the event ends, so it still
            // has the button for the next battle. With the end first, as in the test above, that
            // button is missing.
            game.FightToTheEnd().Wait(3).Wait(UntilItEnds);
            game.Tap("battle_result.next".Translate()).Expect("error_event_over".Translate());
        });

    [Fact]
    public void Who_was_away_for_two_weeks_finds_the_next_one_and_his_letter() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.Pair.Server.Time.Advance(TimeSpan.FromDays(14));
            // Restarting after the clock has moved makes the client load the new state at its
            // start instead of seeing the old event run out.
            game.Pair.Restart().Play();
            game.Rest().GoHome().Tap("candy").Tap("To the fair").Wait(1);
            // Sweets from the earlier event do not carry over to the next one.
            Assert.Equal(0, game.Has(Sweets));
            Assert.Equal(MissionState.Active, StateOf(game, "fair_1"));
            Assert.Equal(MissionState.Close, StateOf(game, "fair_2"));
            CheckLetter(game);
        });

    [Fact]
    public void The_news_of_gem_days_go_with_them() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            var events = game.Get<InGameEventsStorage>();
            // Taken from the server's clock, which tests move, and not from that of the machine.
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
            // The event lasts ten seconds, so a wait of twelve passes its end, and the popup must
            // have given way to the town.
            game.Rest().Expect("Gem days").Wait(12);
            Assert.Equal(Driver.Town, Sight.Node);
        });

    static void CheckThatItIsGone(Driver game)
    {
        Assert.Null(game.Get<ShopStorage>().GetMainCategory("event_currency"));
        // Going home must come before the search for "candy", the button that leads to the event
        // from town.
        game.GoHome();
        Assert.Empty(Sight.Find("candy"));
        Assert.DoesNotContain(game.Get<InGameEventsStorage>().AllInGameEvents, shown => shown.EventId == "event_fair");
        Assert.False(game.Get<ActivityStorage>().IsRegionExist("region_fair"));
        Assert.Equal(0, game.Has(Sweets));
        // Closed, not active: between two events even the first mission cannot be played.
        Assert.Equal(MissionState.Close, StateOf(game, "fair_1"));
        CheckLetter(game);
    }

    /// <summary>
    /// Looks for the title and an open reward in the same letter; two letters with one of these
    /// each would fail.
    /// </summary>
    static void CheckLetter(Driver game) =>
        Assert.Contains(
            game.Get<MailStorage>().Mails,
            letter => letter.Title == "The fair has moved on" && letter.ShowTakeRewardButton
        );
}
