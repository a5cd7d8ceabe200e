namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Engine;

/// <summary>
/// Measures how long the container takes to create the services, and what their updates cost in a frame.
/// </summary>
public static class ContainerBench
{
    public static void Run()
    {
        // Creates the services without the container, for comparison. In both cases, compiling the constructors takes
        // most of the time at the first start.
        long before = Stopwatch.GetTimestamp();
        BindHundreds<D0>(null);
        BindHundreds<D1>(null);
        BindHundreds<D2>(null);
        BindHundreds<D3>(null);
        BindHundreds<D4>(null);
        BindHundreds<D5>(null);
        BindHundreds<D6>(null);
        Console.WriteLine(
            $"  {Service.InstanceCount} services created by hand: {Stopwatch.GetElapsedTime(before).TotalMilliseconds:0.0} ms"
        );

        MeasureStart("first start");
        var project = MeasureStart("a restart");

        before = Stopwatch.GetTimestamp();
        for (int i = 0; i < 1000; i++)
            project.Tick();
        Console.WriteLine(
            $"  ticking all of them: {Stopwatch.GetElapsedTime(before).TotalMicroseconds / 1000:0.0} µs a frame"
        );
    }

    static Container MeasureStart(string name)
    {
        Service.InstanceCount = 0;
        long before = Stopwatch.GetTimestamp();
        var project = new Container();
        BindHundreds<D0>(project);
        BindHundreds<D1>(project);
        BindHundreds<D2>(project);
        BindHundreds<D3>(project);
        BindHundreds<D4>(project);
        BindHundreds<D5>(project);
        BindHundreds<D6>(project);
        double bound = Stopwatch.GetElapsedTime(before).TotalMilliseconds;
        project.Start();
        Console.WriteLine(
            $"  {Service.InstanceCount} services, {name}: {bound:0.0} ms to bind, {Stopwatch.GetElapsedTime(before).TotalMilliseconds - bound:0.0} ms to create"
        );
        return project;
    }

    // Type parameters for 7 × 7 × 7 service classes. They are structs, so each class is compiled separately, like real
    // services.
    struct D0;

    struct D1;

    struct D2;

    struct D3;

    struct D4;

    struct D5;

    struct D6;

    struct ByHand;

    struct ByContainer;

    static void BindHundreds<A>(Container container)
    {
        BindTens<A, D0>(container);
        BindTens<A, D1>(container);
        BindTens<A, D2>(container);
        BindTens<A, D3>(container);
        BindTens<A, D4>(container);
        BindTens<A, D5>(container);
        BindTens<A, D6>(container);
    }

    static void BindTens<A, B>(Container container)
    {
        BindOne<A, B, D0>(container);
        BindOne<A, B, D1>(container);
        BindOne<A, B, D2>(container);
        BindOne<A, B, D3>(container);
        BindOne<A, B, D4>(container);
        BindOne<A, B, D5>(container);
        BindOne<A, B, D6>(container);
    }

    static void BindOne<A, B, C>(Container container)
    {
        if (container != null)
            container.Bind<Service<ByContainer, A, B, C>>().WithInterfaces();
        else
            new Service<ByHand, A, B, C>(null, null).Initialize();
    }

    class Service
    {
        public static int InstanceCount;
        protected int Ticks;
    }

    sealed class Service<Way, A, B, C> : Service, IInitializable, ITickable, IDisposable
    {
        readonly Service<Way, C, B, D0> _first;
        readonly Lazy<Service<Way, B, A, D1>> _late;

        public Service(Container container, Lazy<Service<Way, B, A, D1>> late)
        {
            if (container != null && typeof(C) != typeof(D0))
                _first = container.Resolve<Service<Way, C, B, D0>>();
            _late = late;
            InstanceCount++;
        }

        public void Initialize() => _ = _late?.Value;

        public void Tick() => Ticks++;

        public void Dispose() { }
    }
}
