namespace Korvo.Bench;

using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>Simulates players to report how long they take to reach each mission, and how often they win it.</summary>
static partial class BalanceBench
{
    const int Battles = 200;
    const int Players = 10;
    const int Trips = 20;

    public static void Run()
    {
        var balance = new BattleSimulator(BuiltContent.Game);
        var labyrinths = BuiltContent.Game.Rules.Labyrinth.Labyrinths;
        var trips = new List<(string Labyrinth, LabyrinthExplorer.Result Trip)>();
        var halls = new List<Playthrough.Step>();
        var legs = Enumerable.Range(0, Players).SelectMany(Play).ToLookup(leg => leg.Mission);
        double hours = 0;
        Console.WriteLine(
            "  mission     minutes  in all  crafts  repeats   power  heroes'   won  in old gear  seconds of its rounds"
        );
        foreach (var mission in balance.Story)
        {
            var way = legs[mission.Id];
            var party = balance.CreateParty(mission);
            double minutes = way.Average(leg => leg.Time.TotalMinutes);
            Console.WriteLine(
                $"  {mission.Id, -11} {minutes, 7:0} {hours += minutes / 60, 5:0.0} h {way.Average(leg => leg.Crafts), 7:0} "
                    + $"{way.Average(leg => leg.Repeats), 8:0} {mission.Power, 7} {BattleSimulator.GetPartyPower(party, mission), 8} {balance.GetWinRate(mission, party, Battles), 5:0%} "
                    + $"{balance.GetWinRate(mission, balance.CreateParty(mission, inOldGear: true), Battles), 12:0%}  "
                    + string.Join(
                        " + ",
                        balance
                            .GetAverageRoundDurations(mission, party, Players)
                            .Select(round => $"{round.TotalSeconds:0}")
                    )
            );
        }
        Console.WriteLine($"  The highest town hall comes {halls.Average(leg => leg.Time.TotalHours):0.0} h later.");

        Console.WriteLine("\n  labyrinth     opens after   explored  battles  lost  fallen");
        foreach (var labyrinth in labyrinths)
        {
            var those = trips.FindAll(one => one.Labyrinth == labyrinth.Id).ConvertAll(one => one.Trip);
            Console.WriteLine(
                $"  {labyrinth.Id, -13} {labyrinth.After, -11} {those.Average(trip => trip.IsExplored ? 1 : 0), 10:0%} "
                    + $"{those.Average(trip => trip.Battles), 8:0.0} {those.Average(trip => trip.Defeats), 5:0.0} {those.Average(trip => trip.Fallen), 7:0.0}"
            );
        }

        Console.WriteLine("\n  beside the way   opens after   won");
        foreach (var (mission, after) in balance.SideMissions)
            Console.WriteLine(
                $"  {mission.Id, -16} {after.Id, -11} {balance.GetWinRate(mission, balance.CreateParty(after), Battles), 5:0%}"
            );

        Console.WriteLine("\n  floor  like          power   won  five missions earlier");
        foreach (var floor in BuiltContent.Game.Config.TowerMissions)
            Console.WriteLine(
                $"  {floor.Level, 5}  {BuiltContent.Game.Rules.Floors[floor.Id].Like, -11} {floor.Power, 7} "
                    + $"{balance.GetWinRate(floor, balance.CreateParty(floor), Battles), 5:0%} "
                    + $"{balance.GetWinRate(floor, balance.CreateParty(floor, missionsEarlier: 5), Battles), 22:0%}"
            );

        Console.WriteLine("\n  expedition       shown as sure from   won then");
        foreach (var level in balance.Expeditions)
        {
            var first = balance.Story.Find(mission => IsSure(level, mission));
            if (first != null)
                Console.WriteLine(
                    $"  {level.Id, -16} {first.Id, -20} {balance.GetWinRate(level, balance.CreateParty(first), Battles), 8:0%}"
                );
        }

        ReportMonths();

        Console.WriteLine("\n  who only wants coins, an hour   a program   a person");
        foreach (string game in SavedGame.Names)
        {
            var (program, person) = ProfitOptimizer.Analyze(game, BuiltContent.Game);
            Console.WriteLine($"  {game, -29} {program.Coins, 11:N0} {person.Coins, 10:N0}");
        }

        bool IsSure(MissionDTO level, MissionDTO mission) =>
            level.GetAutoBattleOdds(BattleSimulator.GetPartyPower(balance.CreateParty(mission), level)).IsSureWin();

        List<Playthrough.Step> Play(int seed)
        {
            using var player = new Playthrough(BuiltContent.Game, seed);
            var way = new List<Playthrough.Step>();
            foreach (var leg in player.Play())
            {
                way.Add(leg);
                if (labyrinths.Find(labyrinth => labyrinth.After == leg.Mission) is { } opened)
                    trips.AddRange(
                        Enumerable.Range(0, Trips).Select(_ => (opened.Id, player.SimulateLabyrinth(opened.Id)))
                    );
            }
            halls.Add(player.MaxOutTownHall());
            return way;
        }
    }
}
