/*
 * Compares runs of the game that differ in one property of the clock, and expects the player to
 * see the same. PlayFrom plays a day with or without daylight saving time and collects the texts
 * on the screens, while GetCountdowns starts a saved game on a device whose clock is ahead and
 * collects the remaining times. Each run has its own session, so both sides of a comparison start
 * from the same state. One more test sets the clock back during a battle and checks that the
 * battle and the next craft still proceed.
 */
namespace Korvo.Tests.App;

using System.Globalization;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.Labyrinth;
using Korvo.Game.Ladder;
using Korvo.Game.Mail;
using Korvo.Game.Quests;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Social;
using static TimeZoneInfo;

/// <summary>The game does not depend on the clock of the player's device.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class DeviceClockTests
{
    /// <summary>
    /// One hour is added from the last Sunday in March at 2:00 until the last Sunday in October at
    /// 3:00, in local time. Week 5 stands for the last one in the month, and of the DateTime values
    /// just the time of day counts.
    /// </summary>
    static readonly AdjustmentRule SummerTime = AdjustmentRule.CreateAdjustmentRule(
        DateTime.MinValue.Date,
        DateTime.MaxValue.Date,
        TimeSpan.FromHours(1),
        TransitionTime.CreateFloatingDateRule(DateTime.MinValue.AddHours(2), 3, 5, DayOfWeek.Sunday),
        TransitionTime.CreateFloatingDateRule(DateTime.MinValue.AddHours(3), 10, 5, DayOfWeek.Sunday)
    );

    /// <summary>The player reads the same texts whether or not daylight saving time starts or ends at night.</summary>
    [Theory]
    [InlineData("2030-03-30T20:00Z")]
    [InlineData("2030-10-26T20:00Z")]
    public void Daylight_saving_changes_do_not_affect_the_game(string evening) =>
        Assert.Equal(PlayFrom(evening, hasSummerTime: false), PlayFrom(evening, hasSummerTime: true));

    /// <summary>
    /// Time goes back while a round is running, so the battle has to reach its result although the
    /// clock shows an earlier time than at its start.
    /// </summary>
    [Theory, InlineData(5), InlineData(120)]
    public void Setting_the_clock_back_does_not_delay_battles_or_crafting(int minutes) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.MakeHeroesUnbeatable();
            game.StartBattle("camp_1_1").PlaceHeroes().StartRound();
            // Remembers the crafts that the saved game already has, so that Except leaves the one
            // started below.
            var begun = game.GetService<CraftStorage>().AllActiveCrafts.ToList();
            game.Pair.Server.Time.Now -= TimeSpan.FromMinutes(minutes);
            game.WaitForResult().ReturnToTown().Tap("Craft").Tap("StartButton").ReturnToTown();
            var craft = game.GetService<CraftStorage>().AllActiveCrafts.Except(begun).Single();
            // Despite its name, the value goes down as time passes: after a wait of 60 seconds it
            // must be 60 to 62 lower.
            int left = craft.ElapsedSeconds;
            game.Wait(60);
            Assert.InRange(left - craft.ElapsedSeconds, 60, 62);
        });

    [Fact]
    public void A_wrong_device_clock_does_not_change_the_countdowns()
    {
        var (expected, expectedOffers) = GetCountdowns(ahead: TimeSpan.Zero);
        var (actual, actualOffers) = GetCountdowns(ahead: TimeSpan.FromDays(3));
        AssertClose(expected, actual, toleranceInSeconds: 2);

        // The countdown of an offer ends ten minutes before the offer, or one minute if less than an hour seems to be
        // left. Only this choice still depends on the device's clock.
        const int longReserve = 10 * 60;
        const int shortReserve = 60;
        // If the two runs choose different reserves, their countdowns differ by 600 - 60 = 540
        // seconds. With the usual 2 seconds, the tolerance is 542.
        AssertClose(expectedOffers, actualOffers, toleranceInSeconds: longReserve - shortReserve + 2);
    }

    static void AssertClose(List<double> expected, List<double> actual, double toleranceInSeconds)
    {
        Assert.NotEmpty(expected);
        // Countdowns that have run out in both runs would be equal and prove nothing, so each must
        // have at least a second left.
        Assert.All(expected, seconds => Assert.InRange(seconds, 1, int.MaxValue));
        Assert.Equal(expected.Count, actual.Count);
        for (int i = 0; i < expected.Count; i++)
            Assert.Equal(expected[i], actual[i], toleranceInSeconds);
    }

    /// <summary>Starts the game on a device whose clock is wrong, and returns all countdowns in seconds.</summary>
    static (List<double> Countdowns, List<double> CountdownsOfOffers) GetCountdowns(TimeSpan ahead)
    {
        using var pair = new ClientServerPair();
        // Set before the game starts, so that it sees the wrong time from its first frame on. The
        // server keeps its own time.
        Clock.WallClock = new WrongClock(pair.Server.Time, ahead);
        SavedGame.Get("late").Load(pair).StartGame().Wait(1);
        var quests = pair.GetService<QuestData>();
        // AssertClose compares by position, so the order must be the same in both runs.
        List<double> countdowns =
        [
            quests.SecondsToDailyUpdate,
            quests.QuestCategories.Values.OfType<DailyQuestCategory>().Single().SecondsLeft,
            pair.GetService<ClansStorage>().BossData.SecondsToNextUpdate,
            pair.GetService<AidRequestsConroller>().SecondsToRefresh,
            pair.GetService<LabyrinthController>().LabyrinthEntity.FakeSecondsLeft,
            pair.GetService<LadderStorage>().LadderSeasonData.TimeLeft.TotalSeconds,
            .. pair.GetService<MailStorage>().Mails.Select(letter => letter.ExpiresIn),
        ];
        // Kept apart from the other countdowns, because they need a much larger tolerance.
        List<double> countdownsOfOffers =
        [
            .. pair.GetService<ShopStorage>()
                .AllItems.Values.OfType<OfferStorePurchaseItem>()
                .Select(offer => offer.TimeLeft),
        ];
        return (countdowns, countdownsOfOffers);
    }

    static List<string> PlayFrom(string evening, bool hasSummerTime)
    {
        var read = new List<string>();
        // Both runs have the same base offset of one hour, and differ in the adjustment rule
        // alone.
        var time = new TestTime
        {
            Now = DateTimeOffset.Parse(evening, CultureInfo.InvariantCulture),
            Zone = CreateCustomTimeZone("Berlin", TimeSpan.FromHours(1), "", "", "", hasSummerTime ? [SummerTime] : []),
        };
        (PlaySession.Late.WithoutWindow with { Time = time }).Run(game =>
        {
            // Reads the screens at the start and after 12 hours. The evenings in the test data are
            // at 20:00 UTC and the clocks change at 1:00 UTC, so the change falls into the first
            // wait and the second reading comes after it.
            for (int hours = 0; hours < 24; hours += 12)
            {
                game.Tap("Craft").Tap("StartButton").ReturnToTown();
                var screens = Gallery.DirectNodes.Where(node => node.EndsWith("ScreenNode"));
                // The town comes first, because the game is already there after the craft has been
                // started.
                foreach (string node in screens.Prepend(Driver.TownNode))
                {
                    Gallery.OpenNode(game, node);
                    // Each entry names the hour and the screen, so a failed comparison shows where
                    // the texts differ.
                    read.Add($"After {hours} h, {node}: {string.Join(" | ", Screen.Texts)}");
                }
                // A lucky craft can open an offer over the town.
                game.ReturnToTown().Wait(TimeSpan.FromHours(12)).Tap("Collect").ReturnToTown();
            }
        });
        return read;
    }
}
