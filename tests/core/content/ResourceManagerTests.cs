/*
 * Checks the resource manager from loading, instantiating and releasing assets to downloading
 * content by label. Each test builds the labelled files below, starts a client, and moves time on
 * by stepping the fixture, as results arrive only in later frames. The download tests set the
 * server's bytes per frame first, so that progress and speed can be worked out from the number of
 * frames. The manager is a shared instance, and the log recorder lets tests compare its error
 * messages.
 */
namespace Korvo.Tests.Core;

using System.Runtime.CompilerServices;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Settings.Content;
using Korvo.Tests.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class ResourceManagerTests : IDisposable
{
    /// <summary>
    /// Big enough that a download at 1000 bytes a frame is still under way after eleven frames, at
    /// 30 to 70 per cent.
    /// </summary>
    const int Big = 30_000;

    readonly ContentFixture _fixture = new(
        "start/* Program\ncaves/* Labyrinth\nchapters/* Chapters_4_5 Priority_Low Priority_High\n* Tutorial Priority_Low",
        ("start/boot.txt", "on"),
        ("town.txt", PackDownloadTests.CreateNoise(Big)),
        ("caves/cave.txt", "dark"),
        ("chapters/boss.txt", "big")
    );

    /// <summary>
    /// Field initialisers run before the constructor's body, so messages from building and starting
    /// are recorded too.
    /// </summary>
    readonly LogRecorder _log = LogRecorder.StartRecording();
    readonly IResourceManager _manager = ResourceManager.Instance;

    public ResourceManagerTests()
    {
        _fixture.Build();
        _fixture.StartClient();
        ContentSystem.AddLoader(new PoolItem.Loader());
    }

    public void Dispose() => _fixture.Dispose();

    T WaitForResult<T>(ResourceTask<T> task) => _fixture.WaitFor(task.Handle).Result;

    [Fact]
    public void A_load_reports_success_or_failure_exactly_once()
    {
        var results = new List<(string Address, ContentStatus Status, string Text)>();
        foreach (string address in (string[])["boot", "nothing"])
            _manager.Load<TextAsset>(address).OnLoadComplete += t =>
                results.Add((t.Name, t.Handle.Status, t.Handle.Result?.Text));
        Assert.Empty(results);
        _fixture.Step(3);
        const string textOfBoot = "on";
        Assert.Equal([("boot", ContentStatus.Succeeded, textOfBoot), ("nothing", ContentStatus.Failed, null)], results);
        Assert.Equal(
            [
                "RESOURCE_SYSTEM ERROR |Resource manager error: Load TextAsset \"nothing\", There is no content at the address \"nothing\".",
            ],
            _log.Records
        );
    }

    [Fact]
    public void Configuration_assets_are_read_from_JSON()
    {
        _fixture.WriteSource(
            "start/City.json",
            """{"CurrentCityStyle": "winter", "CityStyles": [{"StyleId": "summer"}, {"StyleId": "winter"}]}"""
        );
        _fixture.WriteSource("start/Coin.json", """{"Icon": "sword"}""");
        // The constructor has already built and started without the two new files, so both steps
        // are repeated.
        _fixture.Build();
        _fixture.StartClient();

        var city = WaitForResult(_manager.Load<CityConfig>(new ContentReference("City")));
        // The current style is the second in the list, so taking simply the first one would give
        // "summer".
        Assert.Equal("winter", city.GetCurrentStyle().StyleId);

        // An icon is a reference to another asset.
        var currency = WaitForResult(_manager.Load<CurrencyConfig>("Coin"));
        // No content has the address "sword". The reference keeps the address without loading its
        // target.
        Assert.Equal("sword", currency.Icon.AssetId);
    }

    [Fact]
    public void Several_labels_are_downloaded_as_one_task_with_progress_and_speed()
    {
        var events = new List<string>();
        _manager.Downloader.OnDownloadStart += () => events.Add("start");
        _manager.Downloader.OnDownloadEnd += () => events.Add("end");
        _fixture.Server.BytesPerFrame = 1000;

        var task = _manager.Download(["Tutorial", "Labyrinth"]);
        task.OnDownloadedComplete += t => events.Add("done " + t.IsDownloaded);
        Assert.Equal("Tutorial", task.Name); // The first label.
        Assert.False(task.IsDownloaded);
        Assert.Equal(task.Size, _manager.GetSize(["Tutorial", "Labyrinth"]).Size);

        // Eleven frames of 0.1 seconds make 1.1 seconds, so a full second has passed for the
        // measurement of the speed.
        _fixture.Step(11, seconds: 0.1);
        _manager.Downloader.GetDownloadData(out int count, out long size, out float complete, out long speed);
        Assert.Equal(1, count);
        Assert.Equal(task.Size, size);
        Assert.InRange(speed, 9_000, 12_000); // about 1000 bytes in each of ten frames a second
        Assert.Equal(task.DownloadHandle.GetDownloadStatus().Percent, complete);
        Assert.InRange(complete, 0.3f, 0.7f);

        // Forty more frames allow 40,000 bytes, which is enough for the rest.
        _fixture.Step(40, seconds: 0.1);
        // The order matters: the task reports its own completion before the downloader announces
        // the end.
        Assert.Equal(["start", "done True", "end"], events);
        Assert.False(task.DownloadHandle.IsValid());
    }

    [Fact]
    public void A_download_of_complete_content_has_ended_when_it_is_returned_and_raises_no_event()
    {
        _fixture.WaitFor(_manager.Download("Tutorial").DownloadHandle);

        var again = _manager.Download("Tutorial");
        bool isRaised = false;
        // The task has ended before anyone can subscribe, and the event is not raised later.
        // Callers must therefore look at IsDownloaded before they wait for the event.
        again.OnDownloadedComplete += _ => isRaised = true;
        Assert.True(again.IsDownloaded);
        Assert.Equal(0, again.Size);

        _fixture.Step(3);
        Assert.False(isRaised);
    }

    [Fact]
    public void The_download_speed_is_measured_even_after_a_restart()
    {
        // So slow that the first download is still running when the game is cleared.
        _fixture.Server.BytesPerFrame = 10;
        _manager.Download("Tutorial");
        Game.Clear();
        _manager.Download("Labyrinth");

        // One second. The first download gets no more data, because a restart ends all requests.
        _fixture.Step(10, seconds: 0.1);
        _manager.Downloader.GetDownloadData(out _, out _, out _, out long speed);
        // Ten frames of 10 bytes make 100 bytes in the one second. Bytes of the download before
        // the restart must not change this.
        Assert.Equal(10 * 10, speed);
    }

    [Fact]
    public void An_ended_download_still_counts_but_its_bytes_are_missing_in_the_next_speed()
    {
        _fixture.Server.BytesPerFrame = 1000;
        _manager.Download("Tutorial");
        _fixture.Step(11, seconds: 0.1);
        _manager.Downloader.GetDownloadData(out _, out _, out _, out long firstSpeed);
        // Lets the first download end within the next three frames.
        _fixture.Server.BytesPerFrame = int.MaxValue;
        _fixture.Step(3, seconds: 0.1);

        _fixture.Server.BytesPerFrame = 10;
        var running = _manager.Download("Labyrinth");
        _fixture.Step(11, seconds: 0.1);
        _manager.Downloader.GetDownloadData(out int count, out long size, out float complete, out long speed);
        Assert.Equal(2, count);
        // The size covers the running download only, although the count above includes the ended
        // one.
        Assert.Equal(running.Size, size);
        // The progress is divided by both downloads, and the ended one adds nothing: a running
        // download at 40 per cent gives 0.2.
        Assert.Equal(running.DownloadHandle.GetDownloadStatus().Percent / 2, complete);
        // The speed is the change of the loaded bytes since the last measurement, and the ended
        // download's bytes have left the total. With a first speed of 10,000, the result lies
        // between -9,910 and -9,880.
        Assert.InRange(speed, 90 - firstSpeed, 120 - firstSpeed);
    }

    [Fact]
    public void A_failed_download_completes_with_IsDownloaded_false()
    {
        _fixture.Server.DisconnectAfter = 0;
        var results = new List<bool>();
        _manager.Download("Tutorial").OnDownloadedComplete += t => results.Add(t.IsDownloaded);
        _fixture.Step(30, seconds: 1);
        // A failure raises the same event as a success, and only once, so a listener has to read
        // IsDownloaded.
        Assert.Equal([false], results);
    }

    [Fact]
    public void An_empty_list_of_names_logs_an_error_and_creates_no_task()
    {
        Assert.Null(_manager.Download([]));
        // The cast passes null as a list. It is treated like an empty list, which is why two equal
        // messages are expected.
        Assert.Null(_manager.GetSize((IReadOnlyList<string>)null));
        Assert.Equal(2, _log.Records.Count(r => r.EndsWith("|There is empty download list!")));
    }

    [Fact]
    public void UnloadAll_releases_all_instances_but_keeps_the_list_of_addresses()
    {
        var one = WaitForResult(_manager.Instantiate("boot", default));
        var two = WaitForResult(_manager.Instantiate("boot", default));
        Assert.True(one);
        Assert.True(two);
        Assert.NotSame(one, two);
        SceneObject late = null;
        // No frame passes between this request and UnloadAll, so the instance cannot exist yet.
        _manager.Instantiate("cave", default).OnLoadComplete += t => late = t.Handle.Result;

        _manager.UnloadAll();
        // A destroyed object converts to false, although the variable still refers to it.
        Assert.False(one);
        Assert.False(two);

        // An instance that was still loading is created, and destroyed at once.
        _fixture.Step(10);
        Assert.NotNull(late);
        Assert.False(late.IsAlive);

        string list = Path.Combine(_fixture.Data, "lists", "keys.txt");
        _manager.SaveLoadedKeys(list);
        // "boot" was instantiated twice but is listed once, and both addresses outlive their
        // instances.
        Assert.Equal(["boot", "cave"], File.ReadAllLines(list));
    }

    [Fact]
    public void Released_loads_do_not_stay_in_memory()
    {
        var first = LoadAndRelease();

        // The manager forgets its released tasks when its list of tasks is full.
        for (int i = 0; i < 10; i++)
            LoadAndRelease();
        GC.Collect();
        Assert.False(first.IsAlive);

        // If this method were inlined, its local variable could keep the task alive in the caller,
        // and the collection would prove nothing.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference LoadAndRelease()
        {
            var task = _manager.Load<TextAsset>("town");
            _fixture.WaitFor(task.Handle);
            task.Release();
            return new(task);
        }
    }

    [Fact]
    public void An_address_has_the_priority_of_its_highest_label()
    {
        // boss.txt is labelled with both priorities, town.txt with the low one, and boot.txt with none.
        var manager = (ResourceManager)_manager;
        // The rule for chapters names the low priority first, so the position in the list does not
        // decide.
        Assert.Equal(ResourcePriority.Priority_High, manager.GetResourcePriority("boss"));
        Assert.Equal(ResourcePriority.Priority_Low, manager.GetResourcePriority("town"));
        Assert.Equal(ResourcePriority.Unknown, manager.GetResourcePriority("boot"));
    }
}
