/*
 * Fetches one path per case from an in-process server, whose content folder has other files beside
 * it in a temporary folder, and checks the status and text of the reply.
 */
namespace Korvo.Tests.Server;

public sealed class DownloadTests : IDisposable
{
    /// <summary>
    /// xUnit creates an instance for each case, so no two cases share this folder.
    /// </summary>
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-files").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Theory]
    [InlineData("content/packs/a%20b.bundle", 200)]
    [InlineData("content/packs", 404)]
    [InlineData("content/packs/none", 404)]
    [InlineData("content/tables/rules.json", 404)]
    [InlineData("content/packs/..%2Ftables/rules.json", 404)]
    [InlineData("content/..%2Fsecret", 404)]
    [InlineData("content/%2E%2E%2Fserver-secret/file", 404)]
    [InlineData("content//etc/hostname", 404)]
    [InlineData("content/%00", 404)]
    public void Only_client_files_can_be_downloaded(string path, int status)
    {
        // "server-secret" starts with the content folder's name, so comparing only the start of
        // the full path would not keep "../server-secret/file" out.
        string[] files = ["server/packs/a b.bundle", "server/tables/rules.json", "secret", "server-secret/file"];
        foreach (string file in files)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(_folder, file)));
            // Each file contains its own relative path, so the reply's text shows which one was
            // served.
            File.WriteAllText(Path.Combine(_folder, file), file);
        }

        // Of the content for this server, only the packs are for clients.
        using var server = new InProcessServer(content: new(folder: Path.Combine(_folder, "server")));
        var reply = new TestClient(server).Fetch("GET", path);

        Assert.Equal(status, reply.Status);
        Assert.Equal(status == 200 ? "server/packs/a b.bundle" : "No such file.", reply.Text);
    }
}
