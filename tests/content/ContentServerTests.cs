/*
 * Plays one download from start to end: it builds two files into a pack, serves them with
 * GameServer through SocketHost and lets the ContentSystem of the client fetch them. The services,
 * the address rule and the provider are static and have to be set before Initialize. A partial
 * file is then laid down, so that the download has to continue it.
 */
namespace Korvo.Tests.Content;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.LocalServer;
using Korvo.Tests.Engine;

/// <summary>Builds content from its sources, and downloads it from the game server over real sockets.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ContentServerTests
{
    [Fact]
    public async Task A_client_downloads_content_from_the_game_server_and_resumes_after_disconnecting()
    {
        // The noise makes the pack larger than the 100,000 bytes which are cut from it below.
        using var stage = new ContentFixture(
            "* Tutorial",
            ("town.txt", PackDownloadTests.CreateNoise(300_000)),
            ("hero.txt", "brave")
        );
        stage.Build();
        using var server = new GameServer(
            TimeProvider.System,
            new(Store.InMemory),
            GameContent.Load(Path.Combine(stage.OutputFolder, "server"))
        );
        // Port 0 lets the system choose a free one, so the address is read from the server
        // afterwards.
        await using var host = await SocketHost.Start(server, 0);
        using var http = new ThreadedHttpTransport();
        using var worker = new ThreadedWorkQueue();
        AsyncServices.Http = http;
        AsyncServices.Content = worker;
        ContentSystem.InternalIdTransform = id => id.Replace("%need_replace%", $"http://{server.Address}/content");
        // The client moves on only when stepped, so the loop does that before each look. After 20
        // seconds without success the test fails.
        void WaitUntil(Func<bool> done) =>
            Assert.True(
                SpinWait.SpinUntil(
                    () =>
                    {
                        stage.Step();
                        return done();
                    },
                    20_000
                )
            );

        ContentSystem.Provider = new PackProvider(Path.Combine(stage.OutputFolder, "program"), stage.Data);
        var start = ContentSystem.Initialize();
        WaitUntil(() => start.IsDone);

        // The partial file of an interrupted download.
        const int DownloadedBytes = 100_000;
        var pack = ContentSystem.Catalog.Packs.Single();
        string part = Path.Combine(stage.Data, "bundles_temp", pack.FileName + ".part");
        Directory.CreateDirectory(Path.GetDirectoryName(part));
        File.WriteAllBytes(
            part,
            File.ReadAllBytes(Path.Combine(stage.OutputFolder, "server", pack.FileName))[..DownloadedBytes]
        );

        var task = ResourceManager.Instance.Download("Tutorial");
        // Only the missing bytes are announced, so the partial file has been noticed.
        Assert.Equal(pack.Size - DownloadedBytes, task.Size);
        WaitUntil(() => task.DownloadHandle.IsDone);
        Assert.Null(task.DownloadHandle.Exception);

        var load = ResourceManager.Instance.Load<TextAsset>("hero");
        WaitUntil(() => load.Handle.IsDone);
        Assert.Equal("brave", load.Handle.Result.Text);
        // Just the finished pack is left, and the ".part" file has gone.
        Assert.Equal([pack.FileName], stage.GetDataFiles("bundles_temp"));
    }
}
