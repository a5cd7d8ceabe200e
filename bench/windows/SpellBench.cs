namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Remote;

/// <summary>
/// What the spells screen costs while it opens and at rest, and how long the server takes to fight a battle again for a
/// replay.
/// </summary>
static class SpellBench
{
    public static void Run()
    {
        using var pair = SavedGame.Named("late").Load(new Pair(isDrawn: true));
        var game = Watched.Start(pair);
        game.MeasureOpening("spells", () => Watched.Send(game, "show_spells_screen"));

        game.StartBattle("camp_3_8").FightToTheEnd().GoHome();
        pair.Act(turn =>
        {
            var replays = turn.Ask<ReplayListCallbackModel>(RemoteEventName.replay_list, new SimpleStringDto()).Battles;
            foreach (string time in new[] { "first", "again" })
            {
                var clock = Stopwatch.StartNew();
                var reply = turn.Ask<ReplayDataCallbackModel>(
                    RemoteEventName.replay_data,
                    new SimpleStringDto { Data = replays[0].ServerId }
                );
                var texts = reply.Updates;
                Console.WriteLine(
                    $"  replay of three rounds {time}: {clock.ElapsedMilliseconds} ms, {texts.Count} steps, {texts.Sum(text => text.Length) >> 10} KB"
                );
            }
        });
    }
}
