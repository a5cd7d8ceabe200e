namespace Korvo.Tests.Core;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Tests.Engine;
using static Korvo.Core.Content.BackgroundDownloadingManager;

[Collection(nameof(SingleClientCollection))]
public sealed class BackgroundDownloadTests : IDisposable
{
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
        _manager.OnNewDownloadStarted += t => _events.Add("start " + t.ResourceNames[0]);
        _manager.OnDownloadCompleted += t => _events.Add("end " + t.ResourceNames[0]);
    }

    public void Dispose() => _fixture.Dispose();

    DownloadTask StartDownload(string label, bool completeByNotif = false) =>
        _manager.Download([label], showNotif: true, completeByNotif, ok => _events.Add($"{label} {ok}"));

    static byte[] Damage(byte[] bytes) => [.. bytes.Select(b => (byte)~b)];

    [Fact]
    public void Downloads_run_one_at_a_time()
    {
        _fixture.Server.BytesPerFrame = 500;
        var first = StartDownload("A");
        StartDownload("B");
        StartDownload("C");
        Assert.Same(first, _manager.CurrentTask);

        _fixture.Step(2);
        Assert.Equal(1000, first.CurrentSize);
        Assert.InRange(first.TaskSize, 1500, 2500);
        _fixture.Step(20);
        Assert.Equal(
            ["start A", "A True", "end A", "start B", "B True", "end B", "start C", "C True", "end C"],
            _events
        );
        Assert.Null(_manager.CurrentTask);
    }

    [Fact]
    public void The_callback_of_a_download_can_be_left_to_its_notification()
    {
        StartDownload("A", completeByNotif: true);
        StartDownload("B");
        _fixture.Step(20);
        Assert.Equal(["start A", "end A", "start B", "B True", "end B"], _events); // without "A True"
    }

    [Fact]
    public void A_task_with_nothing_to_download_completes_at_once_and_does_not_raise_OnDownloadCompleted()
    {
        _fixture.WaitFor(ContentSystem.Download("A", "B"));

        Assert.Equal(0, StartDownload("A").TaskSize);
        StartDownload("B");

        Assert.Equal(["start A", "A True", "start B", "B True"], _events); // without "end A" and "end B"
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(3, false)]
    public void A_download_is_attempted_three_times(int failures, bool succeeds)
    {
        _fixture.Server.DamageBody = bytes => failures-- > 0 ? Damage(bytes) : bytes;
        StartDownload("A");
        _fixture.Step(20);
        Assert.Equal(["start A", $"A {succeeds}", "end A"], _events);
        Assert.Equal(3, _fixture.Server.Requests.Count);
    }

    [Fact]
    public void A_retry_that_finds_everything_downloaded_completes_the_task()
    {
        // One task downloads two packs. The small pack B arrives first, and damaged, while A is still on its way.
        bool isDamaged = false;
        _fixture.Server.BytesPerFrame = 200;
        _fixture.Server.DamageBody = bytes =>
        {
            bool isPackB = bytes.Length < 1000;
            if (!isPackB || isDamaged)
                return bytes;
            isDamaged = true;
            return Damage(bytes);
        };
        _manager.Download(["A", "B"], showNotif: true, completeByNotif: false, ok => _events.Add($"both {ok}"));
        _fixture.Step(3);

        // Another part of the game needs B, and downloads it again before the task can.
        Assert.Equal("b", _fixture.LoadText("b"));
        _fixture.Step(20);
        Assert.Equal(["start A", "both True", "end A"], _events); // "start" and "end" only name the first pack.
        Assert.Equal(3, _fixture.Server.Requests.Count); // A, the damaged B, and the B for the other part.
    }

    [Fact]
    public void A_completion_handler_can_start_another_download()
    {
        StartDownload("A").OnComplete += _ => StartDownload("B");
        StartDownload("C");
        _fixture.Step(20);
        Assert.Equal(["B True", "C True"], _events.Where(h => h is "B True" or "C True").Order());
        Assert.Null(_manager.CurrentTask);
    }
}
