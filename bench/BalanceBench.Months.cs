/*
 * Plays a single simulated player with a fixed seed, one evening per day, and prints the progress
 * while playing. The same loop also fills three lists for the tables that follow: days without new
 * possessions, quests rewarded since the story ended, and earnings measured at chosen points. The
 * first evening without a mission sets the end day, which turns an open-ended loop into a
 * countdown.
 */
namespace Korvo.Bench;

// The progress of a player who plays half an hour a day, until half a year after the last boss.
static partial class BalanceBench
{
    const int DaysAfterStory = 180;
    const int DaysPerMonth = 30;
    const int MissionsInFirstRegion = 10;
    const int MissionsBetweenSamples = 4;
    static readonly TimeSpan HalfHour = TimeSpan.FromMinutes(30);

    static void ReportMonths()
    {
        var story = BuiltContent.Game.Tables.Battle.Expectations.Keys.ToList();
        // After these missions, the earnings of all activities are compared: the end of the first land, then every half
        // land.
        var sampleMissions = story
            .Where((_, i) => i >= MissionsInFirstRegion && (i - MissionsInFirstRegion) % MissionsBetweenSamples == 0)
            .ToList();
        var earnings = new List<(string After, Dictionary<string, double> Worth)>();
        var goals = new List<string>();
        var emptyDays = new List<int>();
        Console.WriteLine(
            "\n  30 minutes a day:  mission     level  hall  power  crafts  won   coins  new  mastered  heroes at max  buildings research  missing"
        );
        using var player = new Playthrough(BuiltContent.Game, seed: 1);
        int? end = null;
        // Until the end day is known, the difference is day - day = 0, so the loop goes on. If the
        // story ends on day 100, day 280 is the last one played.
        for (int day = 1; day - (end ?? day) <= DaysAfterStory; day++)
        {
            var evening = player.PlayEvening(HalfHour);
            if (evening.Mission == null)
                end ??= day;
            // This is 0 before the end and also on the end day itself, so later checks need since
            // > 0 to mean "after the end".
            int since = day - (end ?? day);
            string date = $"day {day, 3} {(end == null ? "" : $"(+{since})"), -6}";
            // Prints days 1, 3, 7, 14, 21 and 28, the end day, and then every 30th day after it.
            if (day is 1 or 3 || end == day || day <= 30 && day % 7 == 0 || since > 0 && since % DaysPerMonth == 0)
                Console.WriteLine(
                    $"  {date}     {evening.Mission ?? "-", -10} {evening.Level, 6} {evening.TownHall, 5} {evening.Power, 6} "
                        + $"{evening.Crafts, 7} {evening.Battles, 4} {evening.Coins, 7:N0} {evening.NewPossessions.Count, 4} {evening.MasteredRecipes, 9} {evening.MaxLevelHeroes, 14} "
                        + $"{evening.BuildingLevelsLeft, 10} {evening.TechnologyLevelsLeft, 8}  {evening.MissingResources}"
                );
            if (evening.NewPossessions.Count == 0 && end == null)
                emptyDays.Add(day);
            if (end != null)
                goals.AddRange(evening.RewardedQuests.Select(quest => $"{date} {quest}"));
            // Without a mission the player counts as past the whole story, so even a sample at the
            // last mission can be passed.
            int reached = evening.Mission == null ? story.Count : story.IndexOf(evening.Mission);
            // Takes at most one sample an evening. If an evening passes two sample missions, the
            // second is measured on the next evening.
            if (earnings.Count < sampleMissions.Count && reached > story.IndexOf(sampleMissions[earnings.Count]))
                earnings.Add((sampleMissions[earnings.Count], player.MeasureHourlyEarnings()));
            if (since == DaysPerMonth)
                earnings.Add(("one month later", player.MeasureHourlyEarnings()));
        }
        Console.WriteLine($"  days with nothing new before the last boss: {string.Join(", ", emptyDays)}");
        Console.WriteLine("\n  quests after the last boss");
        goals.ForEach(goal => Console.WriteLine("  " + goal));

        Console.WriteLine(
            "\n  earnings per hour, in coins and compared to crafting\n  after       "
                + string.Concat(earnings.Select(one => $"{one.After, 18}"))
        );
        // Each measurement must contain every activity, because a missing key throws here.
        foreach (string way in HourlyEarnings.Activities.Keys)
            Console.WriteLine(
                $"  {way, -12}"
                    + string.Concat(
                        earnings.Select(one =>
                            $"{one.Worth[way], 12:N0} {one.Worth[way] / one.Worth["crafting"], 5:0.0}"
                        )
                    )
            );
    }
}
