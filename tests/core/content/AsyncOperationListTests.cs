namespace Korvo.Tests.Core;

using System.Numerics;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Tests.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class AsyncOperationListTests : IDisposable
{
    readonly ContentFixture _fixture = new("* Program", ("a.txt", "A"), ("b.txt", "B"));
    readonly List<string> _events = [];
    readonly AsyncOperationList _list = new();

    public AsyncOperationListTests()
    {
        _fixture.Build();
        _fixture.StartClient();
        ContentSystem.AddLoader(new PoolItem.Loader());
        _list.SetCompleteDelegate(() => _events.Add("all"));
    }

    public void Dispose() => _fixture.Dispose();

    static ResourceTask<TextAsset> Load(string address) => ResourceManager.Instance.Load<TextAsset>(address);

    [Fact]
    public void The_list_reports_completion_after_every_operation_succeeded_or_failed()
    {
        _list.RegisterDelegate(Load("a"), t => _events.Add(t.Handle.Result.Text));
        _list.RegisterDelegateWithTimer(
            Load("none"),
            (t, milliseconds) => _events.Add($"{t.Handle.Status} {milliseconds >= 0}")
        );
        _list.RegisterDelegate<TextAsset>(null, _ => _events.Add("never"));

        // The list also waits for an operation that ends with a call, and for one that ends with an event.
        var endOperation = _list.GetCompleteDelegate();
        Action raised = null;
        _list.AddCompleteDelegate(subscribe: h => raised += h, unsubscribe: h => raised -= h);
        _list.CanFinish();
        _fixture.Step(3);
        Assert.Equal(["A", "Failed True"], _events);

        endOperation();
        raised();
        Assert.Null(raised);
        Assert.Equal("all", _events[^1]);

        _list.RegisterDelegate(Load("b"), t => _events.Add(t.Handle.Result.Text));
        _fixture.Step(3);
        Assert.Equal(["all", "B", "all"], _events[2..]);
    }

    [Fact]
    public void An_empty_list_finishes_at_once() =>
        Assert.Multiple(() => _list.CanFinish(), () => Assert.Equal(["all"], _events));

    [Fact]
    public void Instances_of_one_address_share_a_template_and_are_destroyed_by_Release()
    {
        int loads = PoolItem.Loader.Loads;
        var made = new List<SceneObject>();
        void Instantiate(string address) =>
            _list.RegisterDelegateWithInstantiate(address, new(1, 0, 0), Quaternion.Identity, parent: null, made.Add);

        for (int i = 0; i < 9; i++)
            Instantiate("a");
        Instantiate("missing");
        _list.CanFinish();
        _fixture.Step(3);
        Assert.Equal(9, made.Count);
        Assert.Equal(["all"], _events);

        Instantiate("a");
        Assert.Equal(10, made.Count);
        Assert.Equal(loads + 1, PoolItem.Loader.Loads);

        _list.Release();
        Assert.All(made, o => Assert.False(o));

        Instantiate("a");
        Assert.Equal(11, made.Count);
        Assert.Equal(loads + 1, PoolItem.Loader.Loads);
        _list.Dispose();
        Assert.False(made[10]);
    }

    [Fact]
    public void Operations_of_a_released_batch_do_not_delay_the_next()
    {
        _list.RegisterDelegate(Load("a"), null);
        _list.RegisterDelegateWithInstantiate("b", default, Quaternion.Identity, null, _ => _events.Add("made"));
        _list.Release();

        // The second batch only has this operation.
        _list.SetCompleteDelegate(() => _events.Add("second"));
        var endOperation = _list.GetCompleteDelegate();
        _list.CanFinish();
        _fixture.Step(3);
        Assert.Empty(_events);

        endOperation();
        Assert.Equal(["second"], _events);
    }
}
