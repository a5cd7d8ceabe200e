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
        BindServices(container: null);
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
        BindServices(project);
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

    /// <summary>Binds a service for each combination of three type parameters.</summary>
    /// <param name="container">If null, the services are created by hand instead.</param>
    static void BindServices(Container container)
    {
        BindServices<D0>(container);
        BindServices<D1>(container);
        BindServices<D2>(container);
        BindServices<D3>(container);
        BindServices<D4>(container);
        BindServices<D5>(container);
        BindServices<D6>(container);
    }

    static void BindServices<A>(Container container)
    {
        BindServices<A, D0>(container);
        BindServices<A, D1>(container);
        BindServices<A, D2>(container);
        BindServices<A, D3>(container);
        BindServices<A, D4>(container);
        BindServices<A, D5>(container);
        BindServices<A, D6>(container);
    }

    static void BindServices<A, B>(Container container)
    {
        BindService<A, B, D0>(container);
        BindService<A, B, D1>(container);
        BindService<A, B, D2>(container);
        BindService<A, B, D3>(container);
        BindService<A, B, D4>(container);
        BindService<A, B, D5>(container);
        BindService<A, B, D6>(container);
    }

    static void BindService<A, B, C>(Container container)
    {
        if (container != null)
            container.Bind<Service<ByContainer, A, B, C>>().WithInterfaces();
        else
            new Service<ByHand, A, B, C>(container: null, late: null).Initialize();
    }

    class Service
    {
        public static int InstanceCount;
        protected int Ticks;
    }

    /// <summary>A service that needs two others. The type parameters only serve to create many services.</summary>
    sealed class Service<Way, A, B, C> : Service, IInitializable, ITickable, IDisposable
    {
        readonly Service<Way, C, B, D0> _first;
        readonly Lazy<Service<Way, B, A, D1>> _late;

        public Service(Container container, Lazy<Service<Way, B, A, D1>> late)
        {
            // All services that are needed at once have D0 at the end. They need none themselves, so there are no circles.
            bool needsFirst = typeof(C) != typeof(D0);
            if (container != null && needsFirst)
                _first = container.Resolve<Service<Way, C, B, D0>>();
            _late = late; // created in Initialize, when circles do no harm
            InstanceCount++;
        }

        public void Initialize() => _ = _late?.Value;

        public void Tick() => Ticks++;

        public void Dispose() { }
    }
}
