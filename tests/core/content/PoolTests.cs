/*
 * Checks how pools create, hand out, take back and drop objects. Each test gets its own built
 * content, client and root transform, asks a pool for objects, and then steps the fixture, because
 * a template loads only while frames pass. A callback decides by its return value whether an
 * object stays in use, and the pool's flags and the items' IsUsed must follow. ContentPool returns
 * null when nothing is free, whereas ContentPoolSync creates more objects once its template is
 * loaded.
 */
namespace Korvo.Tests.Core;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Tests.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class PoolTests : IDisposable
{
    readonly ContentFixture _fixture = new("* Program", ("spark.txt", ""), ("smoke.txt", ""));
    readonly Transform _root;

    /// <summary>Returned by a callback that keeps its object. Otherwise, the object goes back to the pool.</summary>
    const bool KeepObject = true;

    public PoolTests()
    {
        _fixture.Build();
        _fixture.StartClient();
        ContentSystem.AddLoader(new PoolItem.Loader());
        // The z of 7 marks this parent, so that a test can recognise it in the world position of a
        // pooled object.
        _root = new SceneObject("effects") { Transform = { LocalPosition = new(0, 0, 7) } }.Transform;
    }

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void Pool_objects_are_created_on_demand_and_reused()
    {
        var pool = new ContentPool<PoolItem>("spark", _root);
        var taken = new List<PoolItem>();
        Func<PoolItem, bool> take = item =>
        {
            taken.Add(item);
            return KeepObject;
        };
        Assert.Null(pool.GetObject());
        pool.GetObjectAsync(take);
        // Without a callback nobody keeps the object, so it ends up free. That is why two requests
        // below give one taken item and one free one.
        pool.GetObjectAsync(null);
        Assert.Equal(2, pool.LoadedInFrame);
        Assert.True(pool.IsLoadingExist);
        Assert.False(pool.IsPoolHaveFreeObject);

        _fixture.Step(3);
        Assert.Single(taken);
        Assert.False(pool.IsLoadingExist);
        Assert.True(pool.IsPoolHaveFreeObject);
        Assert.True(taken[0].IsUsed);
        // The 7 comes from _root and the other two coordinates from the pool, as the root has x
        // and y of 0.
        Assert.Equal(new(10000, 10000, 7), taken[0].Transform.Position);

        // A free object exists now, so the callback runs inside this call and no frame is needed.
        // LoadedInFrame is 1, not 3, because it counts anew after the steps.
        pool.GetObjectAsync(take);
        Assert.Equal(1, pool.LoadedInFrame);
        Assert.Equal(2, taken.Count);
        Assert.Equal(taken[0].GetId() + 1, taken[1].GetId());
        taken[0].ReturnToPool();
        Assert.False(taken[0].IsUsed);
        // The second item is still in use, so the returned one is the only free object.
        Assert.Same(taken[0], pool.GetObject());
        Assert.True(taken[0].IsUsed);

        // Both items are in use, so this request has to wait for a new object. Disposing must
        // cancel it, and must also destroy the items that were never returned.
        pool.GetObjectAsync(_ => throw new InvalidOperationException("The callback ran after the pool was disposed."));
        pool.Dispose();
        _fixture.Step(3);
        Assert.Equal(0, _root.ChildCount);
        Assert.Empty(_fixture.Fixture.Faults);
    }

    /// <summary>Lists in the interface need this: they take a new element from the pool like any free one.</summary>
    [Fact]
    public void While_a_callback_runs_its_object_is_still_free()
    {
        var pool = new ContentPool<PoolItem>("spark", _root);
        PoolItem loaded = null;
        List<PoolItem> freeObjects = [];
        pool.GetObjectAsync(item =>
        {
            loaded = item;
            // Each call takes one object out of the pool, so the loop ends with null as soon as
            // none is free.
            while (pool.GetObject() is { } free)
                freeObjects.Add(free);
            return KeepObject;
        });
        _fixture.Step(3);

        Assert.True(loaded);
        Assert.Equal([loaded], freeObjects);
        Assert.False(pool.IsPoolHaveFreeObject); // The callback has kept the object.
    }

    [Fact]
    public void A_pool_never_returns_destroyed_objects()
    {
        var pool = new ContentPool<PoolItem>("spark", _root);
        pool.Prewarm(initSize: 1);
        _fixture.Step(3);
        // Taking the prewarmed object empties the pool, which forces the next request to create a
        // second one. The loop below then covers both ways in which an object can arise.
        var prewarmed = pool.GetObject();
        PoolItem requested = null;
        pool.GetObjectAsync(item =>
        {
            requested = item;
            return KeepObject;
        });
        _fixture.Step(3);

        foreach (var item in new[] { prewarmed, requested })
        {
            item.ReturnToPool();
            Assert.True(pool.IsPoolHaveFreeObject);
            // The item is destroyed while the pool holds it as free, and nobody tells the pool. It
            // has to notice this itself when it is asked.
            item.Object.Destroy();
            Assert.False(pool.IsPoolHaveFreeObject);
            Assert.Null(pool.GetObject()); // This method never creates a new object.
        }
    }

    [Fact]
    public void A_pool_stops_loading_when_its_template_does_not_exist()
    {
        bool hasFailed = false;
        var pool = new ContentPool<PoolItem>("no such template", _root);
        pool.GetObjectAsync(onLoadComplete: null, onFailed: () => hasFailed = true);
        Assert.True(pool.IsLoadingExist);

        _fixture.Step(3);
        Assert.True(hasFailed);
        Assert.False(pool.IsLoadingExist);
    }

    [Fact]
    public void A_missing_template_needs_no_callback_for_the_failure()
    {
        var pool = new ContentPool<PoolItem>("no such template", _root);
        pool.GetObjectAsync(_ => KeepObject);
        Assert.True(pool.IsLoadingExist);

        _fixture.Step(3);
        Assert.False(pool.IsLoadingExist);
        Assert.Empty(_fixture.Fixture.Faults);
    }

    [Fact]
    public void A_synchronous_pool_always_has_an_object_once_its_template_is_loaded()
    {
        var pool = new ContentPoolSync<PoolItem>(new ContentReference("smoke"), _root, 3);
        int free = 0;
        // The children are counted inside the event, which proves that all three objects exist
        // before OnReady is raised.
        pool.OnReady += p => free = _root.ChildCount;
        Assert.Null(pool.GetObject());
        _fixture.Step(3);
        Assert.Equal(3, free);
        Assert.True(pool.IsReady);

        // One more than the initial three, so the last call has to create an object at once. The
        // set would have fewer than four entries if an object were handed out twice.
        var items = Enumerable.Range(0, 4).Select(_ => pool.GetObject()).ToHashSet();
        Assert.Equal(4, items.Count);
        Assert.All(items, item => Assert.True(item.IsUsed));
    }

    [Fact]
    public void A_synchronous_pool_without_a_template_stays_empty_and_logs_its_address()
    {
        // Recording has to start before the pool exists, or the message could be missed.
        var log = LogRecorder.StartRecording();
        var missing = new ContentPoolSync<PoolItem>("nothing", _root, 3);
        _fixture.Step(3);
        Assert.Null(missing.GetObject());
        Assert.Contains(log.Records, r => r.Contains("nothing"));
    }

    [Fact]
    public void A_collection_keeps_one_pool_for_each_address()
    {
        var pools = new ContentPoolCollection<PoolItem>();
        // The address alone selects the pool: a string and a ContentReference are equal here, and
        // a different parent makes no second pool.
        Assert.Same(pools.GetPool("spark", _root), pools.GetPool(new ContentReference("spark"), parent: null));
        Assert.NotSame(pools.GetPool("spark", _root), pools.GetPool("smoke", _root));
    }
}
