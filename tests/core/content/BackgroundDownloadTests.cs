/*
 * Tests the queue of BackgroundDownloadingManager against a fake content server. The fixture
 * builds three packs, one per label, and starts a client. StartDownload then queues tasks, and
 * stepping frames moves the bytes. Handlers of the manager's events and of each task write to
 * _events, so a test can compare the full order of starts, results and ends. Limiting the server's
 * bytes per frame keeps a download running long enough to act in the middle of it.
 */
namespace Korvo.Tests.Core;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Tests.Engine;
using static Korvo.Core.Content.BackgroundDownloadingManager;

[Collection(nameof(SingleClientCollection))]
public sealed class BackgroundDownloadTests : IDisposable
{
    /// <summary>
    /// Only the first file is large, so that A can be caught in mid-download while B and C finish
    /// quickly.
    /// </summary>
    readonly ContentFixture _fixture = new(
        "a.txt A\nb.txt B\nc.txt C",
        ("a.txt", PackDownloadTests.CreateNoise(2000)),
        ("b.txt", "b"),
        ("c.txt", "c")
    );
    readonly BackgroundDownloadingManager _manager = new();
    readonly List<string> _events = [];

    public BackgroundDownloadTests()
    {
        _fixture.Build();
        _fixture.StartClient();
        _manager.OnNewDownloadStarted += task => _events.Add("start " + string.Join('+', task.ResourceNames));
        _manager.OnDownloadCompleted += task => _events.Add("end " + string.Join('+', task.ResourceNames));
    }

    public void Dispose() => _fixture.Dispose();

    /// <param name="labels">One label, or several with "+" between them.</param>
    DownloadTask StartDownload(string labels, bool completeByNotif = false) =>
        _manager.Download(
            labels.Split('+'),
            showNotif: true,
            completeByNotif,
            isSuccess => _events.Add($"{labels} {(isSuccess ? "succeeded" : "failed")}")
        );

    static ContentPack GetPack(string address) => ContentSystem.Catalog.FindLocation(address).Pack;

    /// <summary>
    /// Inverts each bit, which keeps the length but changes each byte, so only a check of the
    /// content can notice the damage.
    /// </summary>
    static byte[] Damage(byte[] bytes) => [.. bytes.Select(b => (byte)~b)];

    [Fact]
    public void Downloads_run_one_at_a_time()
    {
        _fixture.Server.BytesPerFrame = 500; // The first download takes several frames.
        var first = StartDownload("A");
        StartDownload("B");
        StartDownload("C");
        Assert.Same(first, _manager.CurrentTask);

        _fixture.Step(20);
        // A task's own callback comes before the manager's end event, and the next task starts
        // only after both.
        Assert.Equal(
            ["start A", "A succeeded", "end A", "start B", "B succeeded", "end B", "start C", "C succeeded", "end C"],
            _events
        );
        Assert.Null(_manager.CurrentTask);
    }

    [Fact]
    public void A_released_task_neither_runs_nor_reports_its_end()
    {
        _fixture.Server.BytesPerFrame = 500;
        var running = StartDownload("A");
        // Releasing a waiting task drops it from the queue, so B does not even log a start. A is
        // released while running and has logged its start, but logs no result or end. In both
        // cases the queue must move on to C.
        StartDownload("B").Release(); // still waits for its turn
        StartDownload("C");
        _fixture.Step(2);
        running.Release();
        _fixture.Step(20);
        Assert.Equal(["start A", "start C", "C succeeded", "end C"], _events);
    }

    [Fact]
    public void A_task_knows_how_much_it_has_downloaded()
    {
        _fixture.Server.BytesPerFrame = 500;
        var task = StartDownload("A");
        StartDownload("B"); // has not started, so it does not count

        _fixture.Step(2);
        // Two frames at 500 bytes each. The total is the size of pack A alone, although B is
        // already queued.
        Assert.Equal(2 * 500, task.CurrentSize);
        Assert.Equal(GetPack("a").Size, task.TaskSize);
    }

    [Fact]
    public void With_completeByNotif_the_notification_reports_the_success_instead_of_the_manager()
    {
        StartDownload("A", completeByNotif: true);
        StartDownload("B");
        _fixture.Step(20);

        // There is no notification here, so nothing says "A succeeded".
        Assert.Equal(["start A", "end A", "start B", "B succeeded", "end B"], _events);
    }

    [Fact]
    public void A_task_with_nothing_to_download_completes_at_once_and_does_not_raise_OnDownloadCompleted()
    {
        // With both packs already stored, a new task has a size of 0 and finishes inside the call
        // to StartDownload. That is why no frame is stepped before the events are compared.
        _fixture.WaitFor(ContentSystem.Download("A", "B"));

        Assert.Equal(0, StartDownload("A").TaskSize);
        StartDownload("B");

        Assert.Equal(["start A", "A succeeded", "start B", "B succeeded"], _events); // without "end A" and "end B"
    }

    [Theory]
    [InlineData(2, "A succeeded")]
    [InlineData(3, "A failed")]
    public void A_download_is_attempted_three_times(int failures, string result)
    {
        // The captured parameter counts down with each reply. With 2, the first two replies are
        // damaged and the third is good. With 3, all attempts are used up and the task fails. Both
        // cases make exactly three requests.
        _fixture.Server.DamageBody = bytes => failures-- > 0 ? Damage(bytes) : bytes;
        StartDownload("A");
        // A failed task still raises the end event, so a handler of OnDownloadCompleted cannot
        // take it as a sign of success.
        _fixture.Step(20);
        Assert.Equal(["start A", result, "end A"], _events);
        Assert.Equal(3, _fixture.Server.Requests.Count);
    }

    [Fact]
    public void A_retry_that_finds_everything_downloaded_completes_the_task()
    {
        string packA = GetPack("a").FileName;
        string packB = GetPack("b").FileName;
        var requests = _fixture.Server.Requests;

        // One task downloads both packs. The small pack B arrives in one frame, but damaged. Before the task repeats
        // it, it waits for the large pack A.
        _fixture.Server.BytesPerFrame = (int)GetPack("b").Size;
        _fixture.Server.DamageBody = bytes =>
        {
            // True only while the request list is exactly A, B. The later request for B makes the
            // list longer, so that reply arrives intact.
            bool isFirstReplyWithB = requests.SequenceEqual([packA, packB]);
            return isFirstReplyWithB ? Damage(bytes) : bytes;
        };
        StartDownload("A+B");
        _fixture.Step(3);
        // B has failed by now, but no third request has been made, because the task is still
        // waiting for A.
        Assert.Equal([packA, packB], requests);

        // Meanwhile, another part of the game needs B and downloads it again.
        Assert.Equal("b", _fixture.LoadText("b"));
        Assert.Equal([packA, packB, packB], requests);
        Assert.Equal(["start A+B"], _events);

        // When A arrives, nothing is left to repeat.
        _fixture.Server.BytesPerFrame = int.MaxValue;
        _fixture.Step(20);
        Assert.Equal(["start A+B", "A+B succeeded", "end A+B"], _events);
        // Still three requests: the retry looks again at what is missing, finds nothing and counts
        // as a success.
        Assert.Equal(3, requests.Count);
    }

    [Fact]
    public void A_completion_handler_can_start_another_download()
    {
        // B is queued while the manager is still finishing A. This must neither lose B nor block
        // C.
        StartDownload("A").OnComplete += _ => StartDownload("B");
        StartDownload("C");
        _fixture.Step(20);
        // Sorted, because the test leaves open whether B or C runs first.
        Assert.Equal(
            ["A succeeded", "B succeeded", "C succeeded"],
            _events.Where(e => e.EndsWith("succeeded")).Order()
        );
        Assert.Null(_manager.CurrentTask);
    }
}
