namespace Korvo.Tests.App;

using Korvo.App;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Tests.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class ComponentPoolTests : IDisposable
{
    readonly GameFixture _fixture = new();
    readonly List<string> _events = [];

    public void Dispose() => _fixture.Dispose();

    class Indicator : Component, IPoolDespawnable
    {
        protected List<string> _events;
        public event Action<IPoolDespawnable> ReturnToPoolSignal;

        [Inject]
        void Construct(List<string> events) => _events = events;

        public void ReturnToPool() => ReportReturnOf(this);

        public void ReportReturnOf(IPoolDespawnable returned) => ReturnToPoolSignal(returned);

        public void OnDespawned() => _events.Add("back");
    }

    sealed class Number : Indicator, IPoolFactoryReady<int>
    {
        public void OnSpawned(int value) => _events.Add($"{value} {(Object.ActiveSelf ? "active" : "inactive")}");
    }

    sealed class NumberTemplate : Template
    {
        protected internal override SceneObject Build(Transform parent) =>
            new SceneObject("number", parent).AddComponent<Number>().Object;
    }

    ComponentPoolFactory<int, Number> NewPool(int startSize)
    {
        var container = new Container();
        container.BindInstance(_events);
        return new(container, new NumberTemplate(), startSize, _fixture.Canvas.Transform);
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(10, 0, 10)]
    [InlineData(10, 10, 10)]
    [InlineData(10, 11, 11)]
    public void A_pool_grows_only_when_it_is_empty(int startSize, int taken, int created)
    {
        var pool = NewPool(startSize);
        Assert.Equal(taken, Enumerable.Range(0, taken).Select(pool.Create).Distinct().Count());
        Assert.Equal(created, _fixture.Canvas.Transform.ChildCount);
    }

    [Fact]
    public void A_returned_object_is_reused_in_order_and_only_once()
    {
        var pool = NewPool(startSize: 2);
        var returned = pool.Create(1);
        returned.ReturnToPool();
        returned.ReturnToPool(); // Has no effect.

        // The pool still has its other object, which comes first, because it has waited longer.
        var next = pool.Create(2);
        Assert.NotSame(returned, next);
        Assert.Same(returned, pool.Create(3));

        // Now the pool is empty, and creates a new object.
        var created = pool.Create(4);
        Assert.NotSame(returned, created);
        Assert.NotSame(next, created);
    }

    [Fact]
    public void Objects_are_told_when_they_leave_the_pool_and_when_they_return()
    {
        var pool = NewPool(startSize: 1);
        var number = pool.Create(1);
        number.ReturnToPool();
        number.ReturnToPool(); // Has no effect.
        pool.Create(2);
        pool.Create(3); // A new object, because the pool is empty.
        number.ReturnToPool();

        // The pool does not activate its objects.
        Assert.Equal(["1 inactive", "back", "2 inactive", "3 inactive", "back"], _events);
    }

    [Fact]
    public void A_pool_rejects_objects_of_another_type()
    {
        var pool = NewPool(startSize: 1);
        void OnLogged(string line, string stackTrace, LogType type) => _events.Add(line);
        EngineConsole.Logged += OnLogged;
        var number = pool.Create(1);
        number.ReportReturnOf(new Indicator()); // Normally, an object only reports its own return.
        EngineConsole.Logged -= OnLogged;
        Assert.Contains("Indicator does not belong to the pool", _events[^1]);

        // The number itself is still in use, so the pool has to create a second one.
        pool.Create(2);
        Assert.Equal(2, _fixture.Canvas.Transform.ChildCount);
    }
}
