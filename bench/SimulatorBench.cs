/*
 * Simulates three cases with 200 seeds each and prints the median time of a step and its ratio to
 * real time. Run builds the plans: the last story mission, and a duel of an eight-hero party
 * against itself. Report divides each battle's time by its step count, so that long and short
 * battles compare. The last case repeats the duel with snapshots, which shows what they add.
 */
namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Const.Battle;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>Measures how much faster battles are simulated than shown.</summary>
static class SimulatorBench
{
    public static void Run()
    {
        var content = BuiltContent.Game;
        var balance = new BattleSimulator(BuiltContent.Game);
        var party = balance.CreateParty(balance.Story[^1]);
        // Heroes repeat if the party has fewer than eight: with five, places 5 to 7 take heroes 0
        // to 2 again, under ids of their own.
        var eight = party with
        {
            Heroes = [.. Enumerable.Range(0, 8).Select(i => party.Heroes[i % party.Heroes.Count] with { Id = $"{i}" })],
            Limit = 8,
        };
        var crowd = content.CreateBattlePlan(BattleType.DUEL, eight, eight, "crowd", seed: 0);
        Report("the last mission", content.CreateBattlePlan(balance.Story[^1], party, "mission", seed: 0));
        Report("sixteen heroes", crowd);
        Report(
            "sixteen heroes, snapshots as text",
            crowd,
            battle => Json.Write(new BattleView(battle, battle.Sides[0]).CreateSnapshot())
        );

        // The first 100 battles are a warm-up.
        void Report(string name, BattlePlan plan, Action<Battle> watch = null)
        {
            // Slicing has to come before sorting, while the list is still in seed order. Index 50
            // of the remaining 100 sorted times is the median.
            var times = Enumerable
                .Range(0, 200)
                .Select(seed =>
                {
                    long start = Stopwatch.GetTimestamp();
                    int steps = balance.Simulate(plan with { Seed = seed }, watch).StepId;
                    return Stopwatch.GetElapsedTime(start).TotalSeconds / steps;
                })
                .ToList()[100..]
                .Order()
                .ToList();
            Console.WriteLine(
                $"  {name, -34} {times[50] * 1e6, 7:0.0} µs a step, {1 / times[50] / Fight.StepsPerSecond, 7:0} times real time"
            );
        }
    }
}
