namespace Korvo.Tests.Engine;

using Korvo.Engine;

/// <summary>What can go wrong during a download, and how the game recovers.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class PackDownloadTests : IDisposable
{
    const int ForgeLength = 20_000;

    /// <summary>Where the client stores the packs that it has downloaded.</summary>
    const string DownloadFolder = "bundles_temp";

    /// <summary>Where the client keeps uncompressed packs. It looks for each pack here first.</summary>
    const string CacheFolder = "bundles";

    /// <summary>
    /// The files in "town" have the label Tutorial. They are in one pack, which is compressed to less than their length.
    /// </summary>
    readonly ContentFixture _fixture = new(
        "start/* Program\nextra/* Extra\n* Tutorial",
        ("start/login.txt", "welcome"),
        ("town/forge.txt", CreateNoise(ForgeLength)),
        ("town/mine.txt", "deep"),
        ("extra/cave.txt", CreateNoise(5_000))
    );

    public PackDownloadTests()
    {
        _fixture.Build();
        _fixture.StartClient();
    }

    public void Dispose() => _fixture.Dispose();

    internal static string CreateNoise(int length)
    {
        var random = new Random(length);
        return string.Concat(Enumerable.Range(0, length).Select(_ => (char)random.Next(33, 126)));
    }

    static long GetDownloadSize(params string[] keys) => ContentSystem.GetDownloadSize(keys).Result;

    string Pack => _fixture.Server.Requests[0].Split(' ')[0];

    [Fact]
    public void Files_that_come_with_the_program_are_not_downloaded()
    {
        Assert.Equal("welcome", _fixture.LoadText("login"));
        Assert.Empty(_fixture.Server.Requests);
    }

    [Fact]
    public void The_download_size_counts_each_compressed_pack_once()
    {
        long tutorialSize = GetDownloadSize("Tutorial");
        Assert.InRange(tutorialSize, ForgeLength / 2, ForgeLength); // Without compression, it would be larger.

        // The file "forge" is in the same pack.
        Assert.Equal(tutorialSize, GetDownloadSize("Tutorial", "forge"));
        Assert.Equal(tutorialSize + GetDownloadSize("Extra"), GetDownloadSize("Tutorial", "forge", "Extra"));
    }

    [Fact]
    public void A_download_reports_its_progress_and_releases_itself_at_the_end()
    {
        long size = GetDownloadSize("Tutorial");
        _fixture.Server.BytesPerFrame = 1000;

        var download = ContentSystem.Download("Tutorial", "forge"); // The file "forge" is in the same pack.
        Assert.False(download.IsDone);
        _fixture.Step(5);
        Assert.Equal(new DownloadStatus(size, 5 * 1000, IsDone: false), download.GetDownloadStatus());

        _fixture.WaitFor(download);
        Assert.Equal(ContentStatus.Succeeded, download.Status);
        Assert.False(download.IsValid()); // It is released.
    }

    [Fact]
    public void A_pack_is_downloaded_only_once_even_if_the_client_restarts()
    {
        _fixture.WaitFor(ContentSystem.Download("Tutorial", "forge")); // The file "forge" is in the same pack.
        Assert.Equal(0, GetDownloadSize("Tutorial"));
        Assert.Equal("deep", _fixture.LoadText("mine"));

        _fixture.StartClient();
        Assert.Equal("deep", _fixture.LoadText("mine"));
        Assert.Single(_fixture.Server.Requests);
    }

    [Fact]
    public void An_update_downloads_only_the_packs_that_changed()
    {
        // Pictures are packed separately from texts.
        long textSize = GetDownloadSize("Tutorial");
        _fixture.WriteSource("town/square.png", CreateNoise(30_000));
        _fixture.Build();
        _fixture.StartClient();
        Assert.InRange(GetDownloadSize("Tutorial"), 30_000, 60_000); // the picture and the texts
        _fixture.WaitFor(ContentSystem.Download("Tutorial"));

        _fixture.WriteSource("town/mine.txt", "deeper");
        _fixture.Build();
        _fixture.StartClient();
        Assert.Equal(textSize, GetDownloadSize("Tutorial"), 100.0);
        Assert.Equal("deeper", _fixture.LoadText("mine"));
        Assert.Equal(0, GetDownloadSize("Tutorial"));
    }

    [Fact]
    public void A_download_completes_even_if_its_packs_have_arrived_since_the_size_was_checked()
    {
        _fixture.WaitFor(ContentSystem.Download("Tutorial"));
        bool isCompleted = false;

        ContentSystem.Provider.Download(ContentSystem.Catalog.GetPacks(["Tutorial"]), _ => isCompleted = true);

        Assert.False(isCompleted);
        _fixture.Step();
        Assert.True(isCompleted);
    }

    [Fact]
    public void A_load_joins_the_running_download_of_its_pack()
    {
        _fixture.Server.BytesPerFrame = 1000;
        var download = ContentSystem.Download("Tutorial");
        Assert.Equal("deep", _fixture.LoadText("mine"));
        Assert.True(download.IsDone);
        Assert.Single(_fixture.Server.Requests);
    }

    [Fact]
    public void Short_connection_losses_never_fail_a_download()
    {
        _fixture.Server.DisconnectAfter = 1000;
        var download = ContentSystem.Download("Tutorial");
        long size = download.GetDownloadStatus().TotalBytes;

        // The first retry starts after a second.
        _fixture.Step(2, seconds: 0.4);
        Assert.Equal(new DownloadStatus(size, 1000, IsDone: false), download.GetDownloadStatus());
        Assert.Single(_fixture.Server.Requests);

        Assert.Equal(ContentStatus.Succeeded, _fixture.WaitFor(download).Status);
        Assert.Equal(Math.Ceiling(size / 1000.0), _fixture.Server.Requests.Count);
    }

    [Fact]
    public void A_download_fails_if_four_retries_bring_nothing_new()
    {
        _fixture.Server.DisconnectAfter = 0;

        var download = _fixture.WaitFor(ContentSystem.Download("Tutorial"));

        Assert.Equal(ContentStatus.Failed, download.Status);
        Assert.Equal(1 + 4, _fixture.Server.Requests.Count);
    }

    [Fact]
    public void A_server_that_repeats_the_same_part_causes_no_endless_retries()
    {
        _fixture.Server.SupportsRanges = false; // Each reply begins with the first byte again.
        _fixture.Server.DisconnectAfter = 7000;

        var download = _fixture.WaitFor(ContentSystem.Download("Tutorial"));

        Assert.Equal(ContentStatus.Failed, download.Status);
        Assert.Equal(1 + 4, _fixture.Server.Requests.Count);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_download_survives_losing_the_connection_while_the_server_ignores_ranges(bool serverKnowsRangesLater)
    {
        _fixture.Server.SupportsRanges = false;
        _fixture.Server.DisconnectAfter = (int)GetDownloadSize("Tutorial") / 2;
        var download = ContentSystem.Download("Tutorial");
        _fixture.Step(2, seconds: 1);
        _fixture.Step(); // The second reply, which begins with the first byte again.
        Assert.Equal(2, _fixture.Server.Requests.Count);

        _fixture.Server.SupportsRanges = serverKnowsRangesLater;
        _fixture.Server.DisconnectAfter = int.MaxValue;
        Assert.Equal(ContentStatus.Succeeded, _fixture.WaitFor(download).Status);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_interrupted_download_fails_clearly_and_resumes_after_a_restart(bool serverKnowsRanges)
    {
        _fixture.Server.SupportsRanges = serverKnowsRanges; // If not, it sends the whole pack again.

        // The first attempt receives 7000 bytes.
        _fixture.Server.DisconnectAfter = 7000;
        var download = ContentSystem.Download("Tutorial");
        _fixture.Step(2);
        Assert.Single(_fixture.Server.Requests);

        // The client retries by itself, but receives nothing more, and gives up.
        _fixture.Server.DisconnectAfter = 0;
        _fixture.WaitFor(download);
        Assert.Equal(ContentStatus.Failed, download.Status);
        Assert.Contains("could not be downloaded: connection lost", download.Exception.Message);
        Assert.NotEqual(0, GetDownloadSize("Tutorial"));

        // After a restart of the client, the connection works again.
        int requestsBeforeRestart = _fixture.Server.Requests.Count;
        _fixture.Server.DisconnectAfter = int.MaxValue;
        _fixture.StartClient();
        Assert.Equal("deep", _fixture.LoadText("mine"));

        // Both the first retry and the first request after the restart have only asked for the rest of the pack.
        Assert.Equal(Pack + " bytes=7000-", _fixture.Server.Requests[1]);
        Assert.Equal(Pack + " bytes=7000-", _fixture.Server.Requests[requestsBeforeRestart]);
        Assert.Equal([Pack], _fixture.GetDataFiles(DownloadFolder));
    }

    [Fact]
    public void A_download_goes_to_the_folder_that_was_set_last()
    {
        // The last folder was already set before.
        foreach (string folder in new[] { "first", "second", "first" })
            ContentSystem.Provider.SetDownloadFolder(Path.Combine(_fixture.Data, folder));
        _fixture.WaitFor(ContentSystem.Download("Tutorial"));
        Assert.Equal([Pack], _fixture.GetDataFiles("first"));
    }

    [Fact]
    public void A_cancelled_download_fails_and_later_resumes_where_it_stopped()
    {
        _fixture.Server.BytesPerFrame = 1000;
        var download = ContentSystem.Download("Tutorial");
        long size = GetDownloadSize("Tutorial");
        _fixture.Step(4);
        ContentSystem.CancelDownloads();
        Assert.Contains("cancelled", _fixture.WaitFor(download).Exception.Message);
        Assert.Equal(size - 4000, GetDownloadSize("Tutorial"));

        Assert.Equal("deep", _fixture.LoadText("mine")); // This text is in the pack, so the download goes on.
        Assert.EndsWith("bytes=4000-", _fixture.Server.Requests[1]);
    }

    /// <summary>
    /// The reply is too short. The client receives it, checks it, and then waits a moment before it requests the rest.
    /// It can be cancelled in any of these frames.
    /// </summary>
    [Theory, InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void A_cancelled_download_does_not_resume_by_itself(int frames)
    {
        _fixture.Server.DamageBody = bytes => bytes[..5000];
        ContentSystem.Download("Tutorial");
        _fixture.Step(frames);

        ContentSystem.CancelDownloads();
        _fixture.Step(120); // The request for the rest would follow after a second.
        Assert.Single(_fixture.Server.Requests);
    }

    [Fact]
    public void A_pack_that_arrives_damaged_is_deleted_and_downloaded_again()
    {
        _fixture.Server.DamageBody = bytes =>
        {
            bytes[100] ^= 1;
            return bytes;
        };
        var download = _fixture.WaitFor(ContentSystem.Download("Tutorial"));
        Assert.Contains("damaged", download.Exception.Message);
        Assert.Empty(_fixture.GetDataFiles(DownloadFolder));

        _fixture.Server.DamageBody = null;
        Assert.Equal("deep", _fixture.LoadText("mine"));
    }

    [Theory]
    [InlineData("a bit in the middle")]
    [InlineData("the second half")]
    [InlineData("the size of a file")]
    public void A_pack_damaged_on_disk_is_reported_and_downloaded_again(string damage)
    {
        _fixture.WaitFor(ContentSystem.Download("Tutorial"));
        string path = Path.Combine(_fixture.Data, DownloadFolder, Pack);
        byte[] bytes = File.ReadAllBytes(path);
        if (damage == "a bit in the middle")
            bytes[bytes.Length / 2] ^= 1;
        if (damage == "the second half")
            bytes = bytes[..(bytes.Length / 2)];
        // In the list at the end of a zip file, the four bytes from 24 on are the size of a file.
        if (damage == "the size of a file")
            bytes.AsSpan(bytes.AsSpan().IndexOf("PK\x01\x02"u8) + 24, 4).Fill(0xF0);
        File.WriteAllBytes(path, bytes);

        var load = _fixture.WaitFor(ContentSystem.Load<TextAsset>("forge"));
        Assert.Contains($"{Pack} was damaged", load.Exception.Message);
        Assert.Equal(CreateNoise(ForgeLength), _fixture.LoadText("forge"));
    }

    [Fact]
    public void A_full_disk_gives_a_clear_error_and_a_later_retry_works()
    {
        string fullFile = SimulateFullDisk();

        var download = _fixture.WaitFor(ContentSystem.Download("Tutorial"));
        Assert.Contains("No space left", download.Exception.Message);

        File.Delete(fullFile); // Now there is space again.
        Assert.Equal("deep", _fixture.LoadText("mine"));
    }

    [Fact]
    public void A_full_disk_that_is_noticed_only_on_cancelling_is_also_reported()
    {
        string fullFile = SimulateFullDisk();
        _fixture.Server.BytesPerFrame = 1000;
        var download = ContentSystem.Download("Tutorial");
        _fixture.Step(2);
        Assert.False(download.IsDone); // So few bytes are still in a buffer, which is written when the file is closed.

        ContentSystem.CancelDownloads();
        Assert.Contains("No space left", _fixture.WaitFor(download).Exception.Message);

        File.Delete(fullFile); // Now there is space again.
        Assert.Equal("deep", _fixture.LoadText("mine"));
    }

    /// <summary>Lets the next download write into a device that is always full. Returns the file that leads there.</summary>
    string SimulateFullDisk()
    {
        Assert.SkipUnless(File.Exists("/dev/full"), "This test needs a device that is always full.");
        string pack = ContentSystem.Catalog.FindLocation("mine").Pack.FileName;
        string partialFile = Path.Combine(_fixture.Data, DownloadFolder, pack + ".part");
        Directory.CreateDirectory(Path.GetDirectoryName(partialFile));
        File.CreateSymbolicLink(partialFile, "/dev/full");
        return partialFile;
    }

    [Fact]
    public void CleanCache_deletes_packs_that_are_not_in_the_catalogue()
    {
        _fixture.WaitFor(ContentSystem.Download("Tutorial", "Extra"));
        WriteDataFile(CacheFolder, "outdated.bundle");
        WriteOtherFiles();

        bool hasDeleted = _fixture.WaitFor(ContentSystem.CleanCache()).Result;
        Assert.True(hasDeleted);
        Assert.DoesNotContain("outdated.bundle", _fixture.GetDataFiles(CacheFolder));
        Assert.Equal(0, GetDownloadSize("Tutorial", "Extra")); // Both packs are still there.
        AssertOtherFilesExist();

        bool hasDeletedMore = _fixture.WaitFor(ContentSystem.CleanCache()).Result;
        Assert.False(hasDeletedMore);
    }

    [Fact]
    public void CleanCache_can_delete_all_packs_but_no_other_files()
    {
        _fixture.WaitFor(ContentSystem.Download("Tutorial", "Extra"));
        Assert.Equal(2, _fixture.GetDataFiles(DownloadFolder).Length);
        WriteOtherFiles();

        _fixture.WaitFor(ContentSystem.CleanCache(all: true));

        Assert.Equal(["photo.png"], _fixture.GetDataFiles(DownloadFolder));
        Assert.NotEqual(0, GetDownloadSize("Tutorial"));
        AssertOtherFilesExist();
    }

    void WriteOtherFiles()
    {
        WriteDataFile(folder: "", "login.data");
        WriteDataFile(CacheFolder, "notes.txt");
        WriteDataFile(DownloadFolder, "photo.png");
    }

    void AssertOtherFilesExist()
    {
        Assert.Equal(["login.data"], _fixture.GetDataFiles(folder: ""));
        Assert.Equal(["notes.txt"], _fixture.GetDataFiles(CacheFolder));
        Assert.Contains("photo.png", _fixture.GetDataFiles(DownloadFolder));
    }

    void WriteDataFile(string folder, string name)
    {
        string path = Path.Combine(_fixture.Data, folder);
        Directory.CreateDirectory(path);
        File.WriteAllText(Path.Combine(path, name), "not a pack");
    }

    [Fact]
    public void An_uncompressed_copy_of_a_pack_replaces_the_downloaded_one()
    {
        _fixture.WaitFor(ContentSystem.Download("Tutorial"));
        Assert.Equal("deep", _fixture.LoadText("mine")); // This opens the downloaded pack.
        string downloaded = Path.Combine(_fixture.Data, DownloadFolder, Pack);
        string copy = Path.Combine(_fixture.Data, CacheFolder, Pack);
        Directory.CreateDirectory(Path.GetDirectoryName(copy));

        _fixture.WaitFor(ContentSystem.CopyUncompressed(downloaded, copy));

        // The text "forge" is only a part of the pack, but longer than the whole compressed pack.
        Assert.True(new FileInfo(downloaded).Length < ForgeLength);
        Assert.True(new FileInfo(copy).Length > ForgeLength);

        // Now the client reads the copy instead of downloading the pack again.
        File.Delete(downloaded);
        Assert.Equal(CreateNoise(ForgeLength), _fixture.LoadText("forge"));
        Assert.Single(_fixture.Server.Requests);
    }

    [Fact]
    public void Copying_a_damaged_pack_fails_and_leaves_no_file_behind()
    {
        WriteDataFile(DownloadFolder, "damaged.bundle");
        WriteDataFile(CacheFolder, "notes.txt");
        string damaged = Path.Combine(_fixture.Data, DownloadFolder, "damaged.bundle");
        string copy = Path.Combine(_fixture.Data, CacheFolder, "copy.bundle");

        Assert.IsType<InvalidDataException>(_fixture.WaitFor(ContentSystem.CopyUncompressed(damaged, copy)).Exception);

        Assert.Equal(["notes.txt"], _fixture.GetDataFiles(CacheFolder));
    }
}
