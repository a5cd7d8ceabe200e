namespace Korvo.Bench;

using Korvo.Battle;
using Korvo.Battle.Model;
using Korvo.Workshop;

/// <summary>
/// Measures a fight of sixteen units at the highest speed. The server runs on the main thread here, and snapshots are
/// parsed there too, so the real game is faster.
/// </summary>
static class FightBench
{
    public static void Run() =>
        PlaySession.Late.Run(game =>
        {
            var sparring = new SampleBattle(game.Pair, toughness: 30).StartFight(speed: 3);
            var playback = sparring.GetService<BattleEventsController>();
            var model = sparring.GetService<RemoteBattleModel>();
            var painter = game.Pair.ScreenCapture.EnableDrawing();
            FrameTimes Play(int framesASecond, int frames) =>
                FrameTimes.Measure(() => game.Pair.Wait(1.0 / framesASecond), frames);

            Play(30, 30); // A warm-up, because nothing has been drawn yet.
            var usual = Play(30, 150);
            Console.WriteLine(
                $"  16 units at speed 3     {usual.MedianSummary}; {painter.DrawCalls} draws, {painter.Triangles} triangles"
            );
            Console.WriteLine($"                          {usual.MaxSummary}, including the server");

            // The client alone plays its buffered snapshots, at 144 frames a second. Only frames that apply no snapshot
            // are counted.
            List<long> own = [];
            for (int i = 0; i < 200; i++)
            {
                if (i % 40 == 0)
                    Play(10, 20);
                var before = (playback.EventInQueue, model.UpdateId.Value);
                long bytes = FrameTimes
                    .Measure(() => game.Pair.StepClient(TimeSpan.FromSeconds(1 / 144.0)), 1)
                    .AllocatedBytes[0];
                if (i % 40 >= 4 && before == (playback.EventInQueue, model.UpdateId.Value))
                    own.Add(bytes);
            }
            Console.WriteLine(
                $"  without snapshots       {own.Average():0} bytes a frame (median {own.Order().ElementAt(own.Count / 2)}, maximum {own.Max()})"
            );
            Console.WriteLine($"  {sparring.Units.Count(unit => unit.IsAlive.Value)} units are still alive");
        });
}
