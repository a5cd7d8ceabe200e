/*
 * Plays the whole story with ten seeded players first, then prints tables that combine their
 * averages with separate battle simulations. The playthroughs fill two shared lists as a side
 * effect, labyrinth trips and town hall times, so they must finish before those tables are
 * printed. The simulator supplies parties and win rates for story missions, side missions, tower
 * floors and expeditions. The daily progress report and the best coin plans come last.
 */
namespace Korvo.Bench;

using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>Simulates players to report how long they take to reach each mission, and how often they win it.</summary>
static partial class BalanceBench
{
    const int BattlesPerParty = 200;
    /// <summary>
    /// Also passed to the simulation of round durations, so a change affects that column as well as
    /// the number of playthroughs.
    /// </summary>
    const int Players = 10;
    const int LabyrinthRuns = 20;

    public static void Run()
    {
        var simulator = new BattleSimulator(BuiltContent.Game);
        var labyrinths = BuiltContent.Game.Tables.Labyrinth.Labyrinths;
        var labyrinthResults = new List<(string Labyrinth, LabyrinthExplorer.Result Trip)>();
        var townHallReports = new List<Playthrough.MissionReport>();
        // ToLookup runs all playthroughs at once, with the seeds 0 to 9. A deferred query would
        // leave the two lists above empty when they are read, or play the story again for each
        // mission.
        var missionReports = Enumerable.Range(0, Players).SelectMany(Play).ToLookup(report => report.Mission);
        double hours = 0;
        Console.WriteLine(
            "  mission     minutes   total  crafts  repeats   power  heroes'   won  in old gear  seconds per round"
        );
        foreach (var mission in simulator.Story)
        {
            // An unknown key gives an empty sequence, on which Average throws, so every story
            // mission needs at least one report.
            var reports = missionReports[mission.Id];
            var party = simulator.CreateParty(mission);
            double minutes = reports.Average(report => report.Time.TotalMinutes);
            // The running total is increased inside the string: missions of 30 and 60 minutes show
            // 0.5 h and then 1.5 h.
            Console.WriteLine(
                $"  {mission.Id, -11} {minutes, 7:0} {hours += minutes / 60, 5:0.0} h {reports.Average(report => report.Crafts), 7:0} "
                    + $"{reports.Average(report => report.OtherBattles), 8:0} {mission.Power, 7} {BattleSimulator.GetPartyPower(party, mission), 8} {simulator.GetWinRate(mission, party, BattlesPerParty), 5:0%} "
                    + $"{simulator.GetWinRate(mission, simulator.CreateParty(mission, hasOldGear: true), BattlesPerParty), 12:0%}  "
                    + string.Join(
                        " + ",
                        simulator
                            .GetAverageRoundDurations(mission, party, Players)
                            .Select(round => $"{round.TotalSeconds:0}")
                    )
            );
        }
        Console.WriteLine(
            $"  The highest town hall takes {townHallReports.Average(report => report.Time.TotalHours):0.0} h more."
        );

        Console.WriteLine("\n  labyrinth     opens after   explored  battles  lost  fallen");
        foreach (var labyrinth in labyrinths)
        {
            // Holds the trips of all players, up to 10 × 20 = 200. Averaging 1 for explored and 0
            // for not explored gives a share, so 150 explored trips of 200 show as 75%.
            var results = labyrinthResults.FindAll(one => one.Labyrinth == labyrinth.Id).ConvertAll(one => one.Trip);
            Console.WriteLine(
                $"  {labyrinth.Id, -13} {labyrinth.After, -11} {results.Average(result => result.IsExplored ? 1 : 0), 10:0%} "
                    + $"{results.Average(result => result.Battles), 8:0.0} {results.Average(result => result.Defeats), 5:0.0} {results.Average(result => result.FallenHeroes), 7:0.0}"
            );
        }

        Console.WriteLine("\n  side mission     opens after   won");
        // The party is the one for the mission that unlocks the side mission, so the rate applies
        // to a player who tries it as soon as it opens.
        foreach (var (mission, unlockedBy) in simulator.SideMissions)
            Console.WriteLine(
                $"  {mission.Id, -16} {unlockedBy.Id, -11} {simulator.GetWinRate(mission, simulator.CreateParty(unlockedBy), BattlesPerParty), 5:0%}"
            );

        Console.WriteLine("\n  floor  like          power   won  five missions earlier");
        foreach (var floor in BuiltContent.Game.Config.TowerMissions)
            Console.WriteLine(
                $"  {floor.Level, 5}  {BuiltContent.Game.Tables.Floors[floor.Id].Like, -11} {floor.Power, 7} "
                    + $"{simulator.GetWinRate(floor, simulator.CreateParty(floor), BattlesPerParty), 5:0%} "
                    + $"{simulator.GetWinRate(floor, simulator.CreateParty(floor, missionsBehind: 5), BattlesPerParty), 22:0%}"
            );

        Console.WriteLine("\n  expedition       certain win from     win rate");
        foreach (var level in simulator.Expeditions)
        {
            // Story is searched in order, so this is the earliest mission whose party is certain
            // to win. Expeditions without such a mission get no row.
            var first = simulator.Story.Find(mission => IsSureWin(level, mission));
            if (first != null)
                Console.WriteLine(
                    $"  {level.Id, -16} {first.Id, -20} {simulator.GetWinRate(level, simulator.CreateParty(first), BattlesPerParty), 8:0%}"
                );
        }

        ReportMonths();

        Console.WriteLine("\n  maximum coins per hour         a program   a person");
        foreach (string game in SavedGame.Names)
        {
            var (program, person) = ProfitOptimizer.FindBestPlans(game, BuiltContent.Game);
            Console.WriteLine($"  {game, -29} {program.Coins, 11:N0} {person.Coins, 10:N0}");
        }

        // Builds the party for the story mission but rates its power against the expedition level.
        bool IsSureWin(MissionDTO level, MissionDTO mission) =>
            level
                .GetAutoBattleProbability(BattleSimulator.GetPartyPower(simulator.CreateParty(mission), level))
                .IsSureWin();

        // Runs one player through the story and on to the highest town hall. It returns the
        // mission reports, while the other results go to the lists captured from Run.
        List<Playthrough.MissionReport> Play(int seed)
        {
            using var player = new Playthrough(BuiltContent.Game, seed);
            var reports = new List<Playthrough.MissionReport>();
            foreach (var report in player.PlayStory())
            {
                reports.Add(report);
                // Trips are simulated as soon as the report of the opening mission arrives, before
                // the next report is requested. Find returns only the first match, so two
                // labyrinths must not open after the same mission, or the second gets no trips to
                // average.
                if (labyrinths.Find(labyrinth => labyrinth.After == report.Mission) is { } opened)
                    labyrinthResults.AddRange(
                        Enumerable.Range(0, LabyrinthRuns).Select(_ => (opened.Id, player.SimulateLabyrinth(opened.Id)))
                    );
            }
            // Continues with the same player, so it has to follow the story loop.
            townHallReports.Add(player.PlayUntilMaxTownHall());
            return reports;
        }
    }
}
