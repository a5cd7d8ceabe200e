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
    readonly List<SceneObject> _instances = [];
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
    public void The_list_completes_when_every_load_has_succeeded_or_failed()
    {
        _list.RegisterDelegate(Load("a"), t => _events.Add(t.Handle.Result.Text));
        _list.RegisterDelegateWithTimer(
            Load("none"),
            (t, milliseconds) => _events.Add($"{t.Handle.Status} {milliseconds >= 0}")
        );
        _list.RegisterDelegate<TextAsset>(null, _ => _events.Add("never")); // Without a task, nothing is added.
        _list.CanFinish(); // All operations were added.
        _fixture.Step(3);
        Assert.Equal(["A", "Failed True", "all"], _events);

        // After a later load, it completes again.
        _events.Clear();
        _list.RegisterDelegate(Load("b"), t => _events.Add(t.Handle.Result.Text));
        _fixture.Step(3);
        Assert.Equal(["B", "all"], _events);
    }

    [Fact]
    public void The_list_also_waits_for_operations_that_end_with_a_call_or_with_an_event()
    {
        _list.RegisterDelegate(Load("a"), null);
        Action endOperation = _list.GetCompleteDelegate();
        Action raiseEvent = null;
        _list.AddCompleteDelegate(
            subscribe: handler => raiseEvent += handler,
            unsubscribe: handler => raiseEvent -= handler
        );
        _list.CanFinish(); // All operations were added.

        _fixture.Step(3);
        Assert.Empty(_events);
        endOperation();
        Assert.Empty(_events);
        raiseEvent();
        Assert.Equal(["all"], _events);
        Assert.Null(raiseEvent); // The list has unsubscribed.
    }

    [Fact]
    public void An_empty_list_finishes_at_once() =>
        Assert.Multiple(() => _list.CanFinish(), () => Assert.Equal(["all"], _events));

    [Fact]
    public void All_instances_of_an_address_share_one_template()
    {
        int loadsBefore = PoolItem.Loader.Loads;
        for (int i = 0; i < 9; i++)
            Instantiate("a");
        Instantiate("missing");
        _list.CanFinish(); // All operations were added.
        _fixture.Step(3);
        Assert.Equal(9, _instances.Count);
        Assert.Equal(["all"], _events);

        // Once the template is loaded, an instance is created at once.
        Instantiate("a");
        Assert.Equal(10, _instances.Count);
        Assert.Equal(loadsBefore + 1, PoolItem.Loader.Loads);
    }

    [Fact]
    public void Release_destroys_the_instances_but_keeps_their_template()
    {
        Instantiate("a");
        Instantiate("a");
        _fixture.Step(3);
        Assert.Equal(2, _instances.Count);
        int loadsBefore = PoolItem.Loader.Loads;

        _list.Release();
        Assert.All(_instances, instance => Assert.False(instance));

        Instantiate("a");
        Assert.True(_instances[2]);
        Assert.Equal(loadsBefore, PoolItem.Loader.Loads);
        _list.Dispose();
        Assert.False(_instances[2]);
    }

    void Instantiate(string address) =>
        _list.RegisterDelegateWithInstantiate(address, new(1, 0, 0), Quaternion.Identity, parent: null, _instances.Add);

    [Fact]
    public void Operations_of_a_released_batch_do_not_delay_the_next()
    {
        _list.RegisterDelegate(Load("a"), null);
        _list.RegisterDelegateWithInstantiate("b", default, Quaternion.Identity, null, _ => _events.Add("made"));
        _list.Release();

        // The second batch has a single operation, which ends with a call.
        _list.SetCompleteDelegate(() => _events.Add("second"));
        Action endOperation = _list.GetCompleteDelegate();
        _list.CanFinish(); // All operations were added.
        _fixture.Step(3);
        Assert.Empty(_events);

        endOperation();
        Assert.Equal(["second"], _events);
    }
}
