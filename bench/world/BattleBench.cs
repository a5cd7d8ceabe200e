namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Battle;
using Korvo.Const.Battle;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.UI;
using Korvo.Workshop;

/// <summary>A battle as a player has it. Server and parser work on the main thread here, so the frames are longer than the program's.</summary>
static class BattleBench
{
    const string Mission = "camp_3_8";
    const int UnitsOfASide = 8, BattlesInARow = 20;
    static readonly TimeSpan Frame = TimeSpan.FromSeconds(1 / 30.0);

    public static void Run()
    {
        Walk.Through("late", game => game.Watch(() => Loading(game)));
        Walk.Through("late", Crowd);
        Walk.Through("late", Memory, isDrawn: false);
    }

    /// <summary>No frame is shorter than a sixtieth of a second, since some steps of the loading wait for time to pass.</summary>
    static void Loading(Driver game)
    {
        foreach (string time in new[] { "first", "again" })
        {
            var (taken, frame) = (TimeSpan.Zero, Frame / 2);
            game.Get<BattleStarterController>().TryStartMission(game.Get<CampaignStorage>().FindMissionByName(Mission), false, checkPlayerHeroes: false);
            for (int lines = game.Pair.Log.Count; game.Pair.Log.Skip(lines).Count(line => line.Contains("TaskCompleted|LoadingWindowTask")) < 2; taken += frame)
            {
                long start = Stopwatch.GetTimestamp();
                game.Pair.Wait(frame);
                frame = TimeSpan.FromTicks(Math.Max(Stopwatch.GetElapsedTime(start).Ticks, Frame.Ticks / 2));
            }
            Console.WriteLine($"  from the start to the arena, {time}: {taken.TotalSeconds:0.00} s");
            game.EnterArena().GoHome();
        }
    }

    static void Crowd(Driver game)
    {
        game.Pair.Server.Game.Act(game.Get<Player>().ID, turn => turn.BeginBattle(Crowded(turn)));
        game.EnterArena().Tap("×1").Tap("×2").PlaceHeroes().Fight().Await(() => Placing.Battle.Status.Value == BattleStatus.Update, "the fight");
        var (battle, events) = (Placing.Battle, Placing.Service<BattleEventsController>());
        game.Watch(() =>
        {
            double[] times = [.. Enumerable.Range(0, 240).Select(_ => Timed(() => game.Pair.Wait(Frame)))];
            int units = battle.AllEntities.Count(entity => entity.HealthMax > 0);
            Console.WriteLine($"  {units} units at speed {events.CurrentSpeed}: median frame {FrameTimes.Median(times):0.0} ms, "
                + $"longest {times.Skip(30).Max():0.0}, {events.EventInQueue} steps wait");

            // In frames this short, most neither read nor apply a snapshot.
            var quiet = new List<double>();
            for (int i = 0; i < 600; i++)
            {
                var (before, bytes) = ((battle.UpdateId.Value, events.EventInQueue), GC.GetAllocatedBytesForCurrentThread());
                game.Pair.Wait(Frame / 6);
                if (before == (battle.UpdateId.Value, events.EventInQueue)) quiet.Add(GC.GetAllocatedBytesForCurrentThread() - bytes);
            }
            Console.WriteLine($"  a frame without a snapshot allocates {FrameTimes.Median([.. quiet]):0} bytes (median)");
        });
        game.Picture("battle-bench").GoHome();
    }

    /// <summary>Eight against eight, and all too tough to fall while they are measured.</summary>
    static BattlePlan Crowded(Turn turn)
    {
        var party = turn.PartyOf() with { Limit = UnitsOfASide };
        var plan = turn.Content.PlanOf(turn.Config.CampaignOf(Mission).MissionInfos[^1], party with { Heroes = party.Heroes.ConvertAll(Tough) }, "bench", 1);
        var enemies = plan.Rounds.SelectMany(round => round.Enemies).Take(UnitsOfASide).Select(Tough);
        return plan with { Rounds = [plan.Rounds[0] with { Enemies = [.. enemies] }] };

        static Fighter Tough(Fighter fighter) => fighter with { Health = fighter.Health * 100 };
    }

    static void Memory(Driver game)
    {
        for (int battle = 1; battle <= BattlesInARow; battle++)
        {
            game.StartBattle("camp_1_1").FightToTheEnd().Pair.Log.Clear();
            if (battle is 1 or 2 or BattlesInARow / 2 or BattlesInARow)
                Console.WriteLine($"  after battle {battle,2}: {GC.GetTotalMemory(true) / 1e6:0.0} MB on the heap, {Environment.WorkingSet / 1e6:0} MB in all");
        }
    }

    static double Timed(Action action)
    {
        long start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
