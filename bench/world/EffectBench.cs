/*
 * Plays battle effects in a running sample fight and prints what they cost in four situations: no
 * effects, each effect alone, a busy fight, and many auras at once. The first three advance the
 * whole pair, while the last stops the battle's events and steps only the client. The parts run in
 * a fixed order on one battle, because the second use of an effect means something only after the
 * first. The local functions share the counter turn, which picks the units and, in the busy fight,
 * the effect.
 */
namespace Korvo.Bench;

using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Presentation;
using Korvo.Settings.Content;
using Korvo.Workshop;

/// <summary>
/// Measures the effects of a battle: at their first and second use, in a busy fight, and while 200 run at the same
/// time.
/// </summary>
static class EffectBench
{
    public static void Run() =>
        PlaySession.Late.Run(game =>
        {
            var sparring = new SampleBattle(game.Pair, toughness: 100).StartFight(speed: 3);
            var auras = sparring.GetService<AuraVfxManager>();
            var bus = sparring.GetService<BattleMessenger>();
            var painter = game.Pair.ScreenCapture.EnableDrawing();
            var units = sparring.Units.ToArray();
            var root = sparring.GetService<VfxManager>().FXRoot.Object;
            var looks = game.GetService<SpecialReactiveProperty<ClientConfigs>>().Value;
            // Abilities can share an asset. Without Distinct, a later use of the same asset would
            // be listed as its first.
            string[] effects =
            [
                .. looks
                    .AbilitiesConfig.Abilities.SelectMany(look => look.CastFX.Concat(look.DamageFXs))
                    .Select(fx => fx.AssetId)
                    .Distinct(),
            ];
            // Each frame waits 1/30 s of game time, so Play(60) covers two seconds.
            FrameTimes Play(int frames) => FrameTimes.Measure(() => game.Pair.Wait(1 / 30.0), frames);
            // An effect may be found among the active components, below the root of the effects,
            // or in both places. Union counts it once.
            int CountEffects(string effect) =>
                SceneObject
                    .FindActiveComponents<BaseFxBehaviour>()
                    .Union(root.GetComponentsInChildren<BaseFxBehaviour>())
                    .Count(fx => fx.Object.Name == effect);

            // It stays 0 while the effects are measured singly, so these all go from unit 0 to
            // unit 5.
            int turn = 0;
            int madeAnew = 0;
            // The result is dropped: these frames only warm the fight up before the plain
            // measurement.
            Play(60);
            var plain = Play(60);
            var first = new List<(double Time, string Name)>();
            var again = new List<double>();
            // Read before any effect starts, because the painter's value changes with later
            // frames.
            int usualDraws = painter.DrawCalls;
            foreach (string effect in effects)
                first.Add((MeasureEffect(effect, 4), effect));
            // Two seconds pass so that effects of the first round can end before the second
            // begins.
            Play(60);
            foreach (string effect in effects)
            {
                // Count only this effect, because the running fight may create others.
                int made = CountEffects(effect);
                // If a use leaves the number of objects with this name unchanged, it adds 0 to
                // madeAnew.
                again.Add(MeasureEffect(effect, 4));
                madeAnew += CountEffects(effect) - made;
            }
            Console.WriteLine(
                $"  without effects         {plain.MedianSummary}; {plain.MaxSummary}; {usualDraws} draws"
            );
            // With an even count this takes the upper of the two middle values: of four times, the
            // third.
            double usual = first.Select(use => use.Time).Order().ElementAt(first.Count / 2);
            Console.WriteLine($"  {effects.Length} effects, the main thread's longest frame:");
            // Tuples compare by their first element, so Max finds the longest time and brings the
            // name of its effect along.
            Console.WriteLine(
                $"              first use   {first.Max().Time:0} ms ({first.Max().Name}), median {usual:0} ms"
            );
            Console.WriteLine($"              again       {again.Max():0} ms, {madeAnew} created again");

            // Auras on all units, and another effect in every third frame.
            foreach (var (i, aura) in looks.AurasConfig.Auras.Where(look => look.FXs.Length > 0).Index())
            foreach (var unit in units.Where((_, n) => n % 4 == i % 4))
                StartAura(aura.Id, unit.Uid);
            Play(30);
            var busy = FrameTimes.Measure(
                () =>
                {
                    // The counter rises before the test, so 150 frames start 50 effects: frame 3
                    // starts effects[1], frame 6 effects[2], and the index wraps at the end of the
                    // list.
                    if (++turn % 3 == 0)
                        StartEffect(effects[turn / 3 % effects.Length]);
                    game.Pair.Wait(1 / 30.0);
                },
                150
            );
            Console.WriteLine(
                $"  a busy fight            {busy.MedianSummary}; {busy.MaxSummary}; {painter.DrawCalls} draws, {painter.Triangles} triangles"
            );

            // 200 auras, while the fight itself is stopped.
            sparring.GetService<BattleEventsController>().Dispose();
            // Needs at least 20 auras and 16 units. The pairs repeat after 80 steps, so i = 80
            // starts the same aura on the same unit as i = 0.
            for (int i = 0; i < 200; i++)
                StartAura(looks.AurasConfig.Auras[i % 20].Id, units[i % 16].Uid);
            // These 2.5 seconds of client time let the auras load and start before anything is
            // measured.
            for (int i = 0; i < 150; i++)
                game.Pair.StepClient(TimeSpan.FromSeconds(1 / 60.0));
            // Of the 120 sorted values, the one at index 60 is printed as the median.
            var running = FrameTimes.Measure(() => game.Pair.StepClient(TimeSpan.FromSeconds(1 / 60.0)), 120);
            // Counts the effects that are really active now, so the printed number can differ from
            // the 200 requested.
            int count = SceneObject.FindActiveComponents<BaseFxBehaviour>().Count(fx => fx.Stage == FxStage.Active);
            Console.WriteLine(
                $"  {count} running             {running.AllocatedBytes.Order().ElementAt(60)} bytes a frame (minimum {running.AllocatedBytes.Min()})"
            );

            void StartAura(string aura, string unit) =>
                bus.RaiseEvent(
                    new UnitAuraStartSignal(
                        new()
                        {
                            Id = aura,
                            TargetUid = unit,
                            CasterUid = unit,
                        }
                    )
                );

            // The target is five units after the caster, modulo 16: with turn = 12, unit 12 aims
            // at unit 1.
            void StartEffect(string effect) =>
                auras.InstantiateFxAsync(
                    new()
                    {
                        AddressableReference = new(effect),
                        CasterUid = units[turn % 16].Uid,
                        TargetUids = [units[(turn + 5) % 16].Uid],
                        Scale = 2,
                        DestinationPositions = [units[(turn + 5) % 16].Position],
                    }
                );

            // The effect is requested before the measured frames, so the result is the main
            // thread's longest time among the frames that follow the request.
            double MeasureEffect(string effect, int frames)
            {
                StartEffect(effect);
                return Play(frames).MainThreadTimes.Max();
            }
        });
}
