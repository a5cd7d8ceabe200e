/*
 * Checks that loaded content is released together with whatever owns it: a scene object, the
 * created instance itself or the font manager. Each test loads something, waits for its handle,
 * ends the owner and then asks whether the handle is still valid. Where a scene object is the
 * owner, one more frame is stepped before that check.
 */
namespace Korvo.Tests.Core;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Tests.Engine;
using Korvo.Tools;

[Collection(nameof(SingleClientCollection))]
public sealed class ContentLifetimeTests : IDisposable
{
    readonly ContentFixture _fixture = new(sources: [("font.txt", "Aa"), ("house.txt", "")]);

    public ContentLifetimeTests()
    {
        _fixture.Build();
        _fixture.StartClient();
        ContentSystem.AddLoader(new PoolItem.Loader());
    }

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void Content_is_released_with_the_object_that_uses_it()
    {
        var owner = new SceneObject("owner");
        var task = ResourceManager.Instance.Load<TextAsset>("font").AddTo(owner);
        _fixture.WaitFor(task.Handle);
        Assert.True(task.Handle.IsValid());
        owner.Destroy();
        _fixture.Step();
        Assert.False(task.Handle.IsValid());
    }

    [Fact]
    public void Destroying_an_instance_releases_its_load_task()
    {
        // AddToSelf ties the task to the instance that it creates.
        var task = ResourceManager.Instance.Instantiate("house", default).AddToSelf();
        _fixture.WaitFor(task.Handle);

        task.Handle.Result.Destroy();
        _fixture.Step();
        Assert.False(task.Handle.IsValid());
        // An exception in a callback might not reach the test, so the recorded faults are checked
        // as well.
        Assert.Empty(_fixture.Fixture.Faults);
    }

    [Fact]
    public void AddToSelf_does_nothing_if_the_instance_cannot_be_loaded()
    {
        var task = ResourceManager.Instance.Instantiate("no such template", default).AddToSelf();
        _fixture.WaitFor(task.Handle);

        // A failed load has no instance to tie the task to, and this must not cause a fault.
        Assert.Equal(ContentStatus.Failed, task.Handle.Status);
        Assert.Empty(_fixture.Fixture.Faults);
    }

    [Fact]
    public void Disposing_the_font_manager_releases_all_fonts()
    {
        var task = ResourceManager.Instance.Load<TextAsset>("font");
        _fixture.WaitFor(task.Handle);
        var manager = new FontManager();
        // The manager takes over the task: its Dispose releases the handle, though the test did
        // the loading. Entry 1 has no load task, so Dispose must cope with null there.
        manager.LoadedFonts[FontLanguage.Korean] = new()
        {
            LoadedData =
            {
                [0] = new() { FontLoadTask = task },
                [1] = new(), // not loaded
            },
        };
        manager.Dispose();
        Assert.False(task.Handle.IsValid());
        Assert.Empty(manager.LoadedFonts);
    }
}
