/*
 * Compares two core services with the same work written by hand, so that the difference shows what
 * the service itself costs. RunSignals sends one signal through the messenger and then calls the
 * same handlers directly. RunDataPaths reads nested values by a text path through the data
 * provider, next to plain property access. The two benchmarks share no state and can run in either
 * order.
 */
namespace Korvo.Bench;

using Korvo.Core;
using Korvo.Core.DataProvider;

/// <summary>Measures what core services do most often: raise a signal, and read a value by its path.</summary>
public static class CoreBench
{
    const int RepeatCount = 1000;

    sealed class Signal(int number) : IGameSignal
    {
        public readonly int Number = number;
    }

    sealed class Hero
    {
        /// <summary>
        /// Lets a path select a list element by this value, as "hero_9" does below.
        /// </summary>
        [IsKey]
        public string Id;
        public SpecialReactiveProperty<int> Level { get; } = new(3);
    }

    sealed class Army
    {
        public Hero General { get; } = new();
        public List<Hero> Heroes = [.. Enumerable.Range(0, 20).Select(i => new Hero { Id = "hero_" + i })];
    }

    sealed class Source(Army army) : IDataProviderSource
    {
        /// <summary>
        /// The first part of each path that RunDataPaths reads.
        /// </summary>
        public string SourceName => "Army";
        public object Object => army;
    }

    public static void RunSignals()
    {
        var bus = new GameMessenger();
        // Every handler writes to this captured variable, so each call has an effect.
        int sum = 0;
        // Ten different methods, because the compiler would inline a single one.
        Action<Signal>[] handlers =
        [
            s => sum += s.Number,
            s => sum -= s.Number,
            s => sum ^= s.Number,
            s => sum |= s.Number,
            s => sum = s.Number,
            s => sum += 2 * s.Number,
            s => sum -= 2 * s.Number,
            s => sum ^= 2 * s.Number,
            s => sum |= 2 * s.Number,
            s => sum = 2 * s.Number,
        ];
        foreach (var handler in handlers)
            bus.Subscribe(handler);
        // Reused for all calls, so creating signals is not part of the measured time.
        var signal = new Signal(1);
        Measure.Compare(
            5000,
            (
                $"{RepeatCount} signals to ten handlers",
                () =>
                {
                    for (int i = 0; i < RepeatCount; i++)
                        bus.RaiseEvent(signal);
                }
            ),
            (
                $"{RepeatCount} times ten delegates",
                () =>
                {
                    // Calls the same delegates in the same order as they were subscribed, 1000 ×
                    // 10 = 10,000 calls a run.
                    for (int i = 0; i < RepeatCount; i++)
                        foreach (var handler in handlers)
                            handler(signal);
                }
            )
        );
    }

    public static void RunDataPaths()
    {
        var army = new Army();
        var data = new DataProvider([new Source(army)]);
        // Declared as object, so the version by hand has to box its int too.
        object read = null;
        Measure.Compare(
            5000,
            (
                $"{RepeatCount} × \"Army.General.Level.Value\"",
                () =>
                {
                    for (int i = 0; i < RepeatCount; i++)
                        read = data.GetData("Army.General.Level.Value");
                }
            ),
            (
                $"{RepeatCount} × the same by hand",
                () =>
                {
                    for (int i = 0; i < RepeatCount; i++)
                        read = army.General.Level.Value;
                }
            ),
            (
                $"{RepeatCount} × \"Army.Heroes.hero_9.Level.Value\"",
                () =>
                {
                    // Besides following properties, this path must find one hero among 20. The key
                    // belongs to the tenth.
                    for (int i = 0; i < RepeatCount; i++)
                        read = data.GetData("Army.Heroes.hero_9.Level.Value");
                }
            )
        );
        // Uses the last value read, so the compiler cannot treat the reads as unnecessary.
        GC.KeepAlive(read);
    }
}
