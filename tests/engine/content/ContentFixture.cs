namespace Korvo.Tests.Engine;

using Korvo.ContentBuilder;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>
/// Builds the sources of a test into packs. A content server that the test controls sends them to a client with an
/// empty data folder.
/// </summary>
public sealed class ContentFixture : IDisposable
{
    readonly string _root = Directory.CreateTempSubdirectory("korvo-content-").FullName;
    readonly IWorkQueue _contentBefore = AsyncServices.Content;
    readonly IHttpTransport _httpBefore = AsyncServices.Http;

    public readonly GameFixture Fixture = new();

    public ContentFixture(string rules = "* Tutorial", params (string Path, string Text)[] sources)
    {
        WriteSource("packs.txt", rules);
        foreach (var (path, text) in sources)
            WriteSource(path, text);
        Server = new FakeContentServer(Path.Combine(OutputFolder, "server"));
        AsyncServices.Content = new InlineWorkQueue();
        AsyncServices.Http = Server;
        ContentSystem.InternalIdTransform = id => id.Replace("%need_replace%", FakeContentServer.Address);
    }

    public string Sources => Path.Combine(_root, "sources");
    public string OutputFolder => Path.Combine(_root, "built");
    public string Data => Path.Combine(_root, "data");
    public FakeContentServer Server { get; }

    public void WriteSource(string path, string text)
    {
        path = Path.Combine(Sources, path);
        Directory.CreateDirectory(Path.GetDirectoryName(path));
        File.WriteAllText(path, text);
    }

    public void Build() => new ContentPipeline(Sources, OutputFolder, []).Build();

    /// <summary>
    /// Starts the client's content system like a new start of the program. The files in the data folder stay.
    /// </summary>
    public void StartClient()
    {
        ContentSystem.Provider = new PackProvider(Path.Combine(OutputFolder, "program"), Data);
        WaitFor(ContentSystem.Initialize());
    }

    public void Step(int frames = 1, double seconds = 1 / 60.0) => Fixture.Step(frames, seconds);

    /// <summary>Runs frames until the operation has ended.</summary>
    public T WaitFor<T>(T handle)
        where T : ContentHandle
    {
        for (int frames = 0; !handle.IsDone; frames++)
        {
            Assert.True(frames < 10_000, $"{handle.DebugName} never completes.");
            Step();
        }
        return handle;
    }

    public string LoadText(string address)
    {
        var load = WaitFor(ContentSystem.Load<TextAsset>(address));
        Assert.Null(load.Exception);
        return load.Result.Text;
    }

    public string[] GetDataFiles(string folder) =>
        Directory.Exists(Path.Combine(Data, folder))
            ? [.. Directory.GetFiles(Path.Combine(Data, folder)).Select(Path.GetFileName).Order()]
            : [];

    public void Dispose()
    {
        ContentSystem.CancelDownloads(); // Windows cannot delete a file that is still being written.
        AsyncServices.Content = _contentBefore;
        AsyncServices.Http = _httpBefore;
        ContentSystem.ResetToDefaults();
        ResourceManager.Reset();
        Fixture.Dispose();
        Directory.Delete(_root, true);
    }
}
