namespace Korvo.Tests.Shop;

using System.Text;
using Korvo.Engine;
using Korvo.Game.InGameEvents;
using Korvo.Net;
using Korvo.PlatformEventService;

/// <summary>The banners of the web platform, whose content host may send anything.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class BannerTests : IDisposable
{
    static readonly byte[] Picture = Sprite
        .Load(
            "p",
            "<svg xmlns='http://www.w3.org/2000/svg' width='8' height='8'><rect width='8' height='8'/></svg>"u8.ToArray()
        )
        .ToPng();

    const int FilesOfBanner = 1 + 3; // The manifest and its pictures.

    readonly ClientServerPair _pair = new ClientServerPair(new InProcessServer()).SignIn();
    readonly List<string> _requested = [];
    string _manifest = """
        {"event_id":"fair","widget":{"images":[{"name":"w.png"}],"texts":[{"key":"timer"}]},
        "images":[{"name":"a.png","order":2},{"name":"b.png","order":1}]}
        """;
    Func<string, HttpReply> _pictures = _ => new(200, Picture);

    public BannerTests()
    {
        AsyncServices.Http = new InlineHttpTransport(call =>
        {
            if (!call.Url.Contains("/banners/"))
            {
                var reply = _pair.Server.Game.HandleRequest(new(call.Method, new(call.Url), call.Body));
                return new(reply.Status, reply.Body);
            }
            _requested.Add(call.Url);
            return call.Url.EndsWith("json") ? new(200, Encoding.UTF8.GetBytes(_manifest)) : _pictures(call.Url);
        });
    }

    public void Dispose() => _pair.Dispose();

    PlatformEventController Banners => _pair.GetService<PlatformEventController>();
    string Live => string.Join(' ', Banners.CurrentEvents.Value.Select(banner => banner.EventId));

    void SetEvents(params string[] ids) =>
        _pair
            .GetService<InGameEventsStorage>()
            .UpdateEvents([.. ids.Select(id => new InGameEventDto { EventId = id, VisualId = "platform" })]);

    string GetFolder(string name) => Path.Combine(Folders.Data + "/Platform", name);

    [Fact]
    public void A_banner_is_downloaded_only_once_even_if_it_is_listed_again()
    {
        SetEvents("fair");
        SetEvents("fair");
        _pair.Step(60);
        Assert.Equal("fair", Live);
        Assert.Equal(FilesOfBanner, _requested.Count);
    }

    [Fact]
    public void A_downloaded_banner_stays_on_the_device_after_a_restart()
    {
        SetEvents("fair");
        _pair.Step(60);
        Assert.True(File.Exists(GetFolder("fair/Widget/Images/w.png")));
        _requested.Clear();

        _pair.RestartClient().SignIn().Step(20);
        SetEvents("fair");
        _pair.Step(60); // Long enough for another download.
        Assert.Equal("fair", Live);
        Assert.Empty(_requested);
    }

    [Fact]
    public void A_banner_that_is_downloaded_while_its_stored_copy_is_loaded_is_shown_once()
    {
        SetEvents("fair");
        _pair.Step(60);

        using var banners = new PlatformEventController(_pair.GetService<HostController>()); // As after a restart.
        List<InGameEventDto> list = [new() { EventId = "fair" }];
        banners.UpdateEvents(list); // Starts a download, because the stored copy has not been loaded yet.
        _pair.Step(2);
        banners.UpdateEvents(list);
        Assert.Single(banners.CurrentEvents.Value); // The stored copy.
        _pair.Step(60);
        Assert.Single(banners.CurrentEvents.Value);
    }

    [Fact]
    public void A_banner_whose_files_are_incomplete_is_downloaded_again_after_a_restart()
    {
        string obstacle = GetFolder("fair/Widget/Images/w.png");
        Directory.CreateDirectory(obstacle); // The last file, so all others are written.
        SetEvents("fair");
        _pair.Step(60);
        Assert.Equal("", Live);

        Directory.Delete(obstacle);
        _pair.RestartClient().SignIn().Step(20);
        SetEvents("fair");
        _pair.Step(60);
        Assert.Single(Banners.CurrentEvents.Value.Single().Widget.Images);
    }

    [Fact]
    public void Images_of_an_interrupted_download_are_removed_by_the_next_one()
    {
        Directory.CreateDirectory(GetFolder("fair/Images"));
        File.WriteAllBytes(GetFolder("fair/Images/old.png"), Picture); // No longer in the manifest.
        SetEvents("fair");
        _pair.Step(60);
        _requested.Clear();

        _pair.RestartClient().SignIn().Step(20);
        SetEvents("fair");
        _pair.Step(60); // Long enough for another download.
        Assert.Equal("fair", Live);
        Assert.Empty(_requested);
    }

    [Fact]
    public void A_damaged_banner_is_logged_on_the_main_thread()
    {
        Directory.CreateDirectory(GetFolder("fair"));
        var worker = new InlineWorkQueue();
        AsyncServices.Content = worker;
        using var banners = new PlatformEventController(hostController: null);

        worker.RunJobsNow(); // In the game, this is another thread.
        Assert.DoesNotContain(_pair.Log, IsAboutBanner);
        worker.RunCallbacks();
        Assert.Single(_pair.Log, IsAboutBanner);

        static bool IsAboutBanner(string record) => record.Contains("ERROR WITH JSON READ");
    }

    [Fact]
    public void A_new_end_that_arrives_during_the_download_is_used()
    {
        SetEnd(1000);
        _pair.Step(2);
        Assert.InRange(_requested.Count, 1, FilesOfBanner - 1); // The download has begun, but not ended.

        SetEnd(2000);
        _pair.Step(60);
        Assert.Equal(2000, Banners.CurrentEvents.Value.Single().EndTime);

        void SetEnd(long end) =>
            _pair
                .GetService<InGameEventsStorage>()
                .UpdateEvents([
                    new()
                    {
                        EventId = "fair",
                        VisualId = "platform",
                        FinishDate = end,
                    },
                ]);
    }

    [Fact]
    public void The_pictures_of_a_banner_are_sorted_by_the_order_in_its_manifest()
    {
        _manifest = """
            {"event_id":"fair","widget":{"images":[]},
            "images":[{"name":"second.png","order":2},{"name":"first.png","order":1}]}
            """;
        SetEvents("fair");
        _pair.Step(60);
        Assert.Equal(
            ["first.png", "second.png"],
            Banners.CurrentEvents.Value.Single().Images.Select(image => image.Filename)
        );
    }

    [Fact]
    public void A_banner_shortcut_looks_the_same_after_a_restart()
    {
        // The shortcut consists of several pictures. One of them is used twice.
        _manifest = """
            {"event_id":"fair","images":[{"name":"a.png","order":1}],
            "widget":{"images":[{"name":"sky.png"},{"name":"star.png"},{"name":"hill.png"},{"name":"star.png"}]}}
            """;
        SetEvents("fair");
        _pair.Step(90);

        _pair.RestartClient().SignIn().Step(20);
        SetEvents("fair");
        Assert.Equal(
            ["sky.png", "star.png", "hill.png", "star.png"],
            Banners.CurrentEvents.Value.Single().Widget.Images.Select(image => image.Filename)
        );
    }

    [Fact]
    public void A_banner_removed_during_its_download_does_not_appear()
    {
        SetEvents("fair");
        _pair.Step(2);
        Assert.InRange(_requested.Count, 1, FilesOfBanner - 1); // The download has begun, but not ended.

        SetEvents("other");
        _manifest = "{}"; // The other banner has no content, so it does not appear either.
        _pair.Step(60);
        Assert.Equal("", Live);
    }

    [Theory]
    [
        InlineData("\"fair\"", "\"../../fair\""),
        InlineData("a.png", "../a.png"),
        InlineData("w.png", "/tmp/w.png"),
        InlineData("a.png", "..")
    ]
    [InlineData("{", "[")]
    public void Banners_with_invalid_names_or_manifests_are_skipped(string good, string bad)
    {
        _manifest = _manifest.Replace(good, bad);
        SetEvents("fair");
        _pair.Step(60);
        Assert.Equal("", Live);
        Assert.False(Directory.Exists(GetFolder("")));
        Assert.Single(_requested); // Only the manifest.
    }

    [Fact]
    public void A_banner_with_a_missing_picture_is_skipped() => AssertSkippedIfOnePictureIs(new(404, Picture));

    [Theory]
    [InlineData(10)]
    [InlineData(5_000_000)]
    public void A_banner_with_a_broken_picture_is_skipped(int size) =>
        AssertSkippedIfOnePictureIs(new(200, new byte[size]));

    const int MaxPictureSize = 4 * 1024 * 1024;

    [Fact]
    public void A_banner_with_pictures_of_the_maximum_size_is_shown()
    {
        _pictures = _ => new(200, CreatePicture(MaxPictureSize));
        SetEvents("fair");
        _pair.Step(60);
        Assert.Equal("fair", Live);
    }

    [Fact]
    public void A_banner_with_an_oversized_picture_is_skipped() =>
        AssertSkippedIfOnePictureIs(new(200, CreatePicture(MaxPictureSize + 1)));

    /// <summary>Adds zeros to the end of a valid picture. They do not make it invalid.</summary>
    static byte[] CreatePicture(int size) => [.. Picture, .. new byte[size - Picture.Length]];

    void AssertSkippedIfOnePictureIs(HttpReply badPicture)
    {
        _pictures = address => address.EndsWith("b.png") ? badPicture : new(200, Picture);
        SetEvents("fair");
        _pair.Step(60);
        Assert.Equal("", Live);
        Assert.False(Directory.Exists(GetFolder("fair")));
    }

    [Theory]
    [InlineData("http://127.0.0.1:9095/content", "http://127.0.0.1:9095/banners/fair/manifest.json")]
    [InlineData("cdn.example.org/files/x", "https://cdn.example.org/banners/fair/manifest.json")]
    public void Banners_are_requested_from_the_content_host_whatever_its_path(string address, string expected)
    {
        _pair.GetService<HostController>().CurrentConnectData.Host.CDN = address;
        SetEvents("fair");
        _pair.Step(3);
        Assert.Equal(expected, _requested[0]);
    }
}
