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
    readonly PoolItem.Loader _templateLoader = new();

    public AsyncOperationListTests()
    {
        _fixture.Build();
        _fixture.StartClient();
        ContentSystem.AddLoader(_templateLoader);
        _list.SetCompleteDelegate(() => _events.Add("all"));
    }

    public void Dispose() => _fixture.Dispose();

    static ResourceTask<TextAsset> Load(string address) => ResourceManager.Instance.Load<TextAsset>(address);

    void Instantiate(string address) =>
        _list.RegisterDelegateWithInstantiate(address, new(1, 0, 0), Quaternion.Identity, parent: null, _instances.Add);

    /// <summary>Adds an operation to the list. It ends when the returned action is called.</summary>
    Action StartOperation() => _list.GetCompleteDelegate();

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
        _list.RegisterDelegate(Load("a"), action: null); // A load ends by itself, here within three frames.
        var endOperation = StartOperation();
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
        for (int i = 0; i < 9; i++)
            Instantiate("a");
        _fixture.Step(3);
        Assert.Equal(9, _instances.Count);

        // Once the template is loaded, an instance is created at once.
        Instantiate("a");
        Assert.Equal(10, _instances.Count);
        Assert.Equal(1, _templateLoader.Loads);
    }

    [Fact]
    public void The_list_completes_even_if_a_template_is_missing()
    {
        Instantiate("a");
        Instantiate("missing");
        _list.CanFinish(); // All operations were added.
        _fixture.Step(3);
        Assert.Single(_instances);
        Assert.Equal(["all"], _events);
    }

    [Fact]
    public void Release_destroys_the_instances_but_keeps_their_template()
    {
        Instantiate("a");
        Instantiate("a");
        _fixture.Step(3);
        Assert.Equal(2, _instances.Count);

        _list.Release();
        Assert.All(_instances, instance => Assert.False(instance));

        Instantiate("a");
        Assert.True(_instances[2]);
        Assert.Equal(1, _templateLoader.Loads);
        _list.Dispose();
        Assert.False(_instances[2]);
    }

    [Fact]
    public void A_released_list_ignores_what_was_still_loading()
    {
        _list.RegisterDelegate(Load("a"), _ => _events.Add("first"));
        Instantiate("b");
        _list.Release();

        // The list is used again, for a single operation.
        _list.SetCompleteDelegate(() => _events.Add("second"));
        var endOperation = StartOperation();
        _list.CanFinish(); // All operations were added.

        _fixture.Step(3);
        Assert.Empty(_instances);
        Assert.Empty(_events); // The loads of "a" and "b" have ended, but not the operation.

        endOperation();
        Assert.Equal(["second"], _events);
    }
}
