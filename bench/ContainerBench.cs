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
        Hundreds<D0>(null);
        Hundreds<D1>(null);
        Hundreds<D2>(null);
        Hundreds<D3>(null);
        Hundreds<D4>(null);
        Hundreds<D5>(null);
        Hundreds<D6>(null);
        Console.WriteLine(
            $"  {Service.Made} services made by hand: {Stopwatch.GetElapsedTime(before).TotalMilliseconds:0.0} ms"
        );

        Start("first start");
        var project = Start("a restart");

        before = Stopwatch.GetTimestamp();
        for (int i = 0; i < 1000; i++)
            project.Tick();
        Console.WriteLine(
            $"  ticking all of them: {Stopwatch.GetElapsedTime(before).TotalMicroseconds / 1000:0.0} µs a frame"
        );
    }

    static Container Start(string name)
    {
        Service.Made = 0;
        long before = Stopwatch.GetTimestamp();
        var project = new Container();
        Hundreds<D0>(project);
        Hundreds<D1>(project);
        Hundreds<D2>(project);
        Hundreds<D3>(project);
        Hundreds<D4>(project);
        Hundreds<D5>(project);
        Hundreds<D6>(project);
        double bound = Stopwatch.GetElapsedTime(before).TotalMilliseconds;
        project.Start();
        Console.WriteLine(
            $"  {Service.Made} services, {name}: {bound:0.0} ms to bind, {Stopwatch.GetElapsedTime(before).TotalMilliseconds - bound:0.0} ms to make"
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

    static void Hundreds<A>(Container c)
    {
        Tens<A, D0>(c);
        Tens<A, D1>(c);
        Tens<A, D2>(c);
        Tens<A, D3>(c);
        Tens<A, D4>(c);
        Tens<A, D5>(c);
        Tens<A, D6>(c);
    }

    static void Tens<A, B>(Container c)
    {
        One<A, B, D0>(c);
        One<A, B, D1>(c);
        One<A, B, D2>(c);
        One<A, B, D3>(c);
        One<A, B, D4>(c);
        One<A, B, D5>(c);
        One<A, B, D6>(c);
    }

    static void One<A, B, C>(Container c)
    {
        if (c != null)
            c.Bind<Service<ByContainer, A, B, C>>().WithInterfaces();
        else
            new Service<ByHand, A, B, C>(null, null).Initialize();
    }

    class Service
    {
        public static int Made;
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
            Made++;
        }

        public void Initialize() => _ = _late?.Value;

        public void Tick() => Ticks++;

        public void Dispose() { }
    }
}
