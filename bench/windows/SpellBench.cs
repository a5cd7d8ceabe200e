/*
 * Times the spells screen in a drawn late game, then fights one battle and requests its replay
 * from the server twice.
 */
namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Remote;

/// <summary>
/// Measures the spells screen, and how long the server takes to simulate a battle again for its replay.
/// </summary>
static class SpellBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = DrawnGame.Start(pair);
        game.MeasureOpening("spells", () => DrawnGame.PrepareMessage(game, "show_spells_screen"));

        // The battle must be over before the turn below, because replays[0] needs at least one
        // recorded battle.
        game.StartBattle("camp_3_8").FightUntilResult().ReturnToTown();
        pair.RunTurn(turn =>
        {
            var replays = turn.ExecuteRequest<ReplayListCallbackModel>(
                RemoteEventName.replay_list,
                new SimpleStringDto()
            ).Battles;
            foreach (string time in new[] { "first", "again" })
            {
                // The clock starts after the list was fetched, so it covers just the request for
                // the replay.
                var clock = Stopwatch.StartNew();
                var reply = turn.ExecuteRequest<ReplayDataCallbackModel>(
                    RemoteEventName.replay_data,
                    new SimpleStringDto { Data = replays[0].ServerId }
                );
                var texts = reply.Updates;
                // The shift divides the number of characters by 1024 and rounds down: 50,000
                // characters print as 48 KB.
                Console.WriteLine(
                    $"  replay of three rounds {time}: {clock.ElapsedMilliseconds} ms, {texts.Count} steps, {texts.Sum(text => text.Length) >> 10} KB"
                );
            }
        });
    }
}
