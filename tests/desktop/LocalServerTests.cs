/*
 * Kills the process of a running local server, and checks that a new one replaces it and ends when
 * the server object is disposed.
 */
namespace Korvo.Tests.Desktop;

using System.Diagnostics;
using Korvo.Desktop;
using Korvo.Tests.Server;

/// <summary>The local server that the game starts, and restarts if necessary.</summary>
public sealed class LocalServerTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-beside-").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void The_local_server_restarts_after_a_crash_and_ends_with_the_game()
    {
        int second;
        using (var server = new LocalServer(BuiltContent.Folder, _folder))
        {
            string address = server.WaitForAddress();
            int first = server.ProcessId;
            Process.GetProcessById(first).Kill();
            // The id changes when the new server is ready.
            Assert.True(SpinWait.SpinUntil(() => server.ProcessId != first, TimeSpan.FromMinutes(1)));
            // The address is from before the crash, so the new process must answer at the same
            // one.
            Assert.Equal("ok", new TestClient(new Uri(address).Authority).SignIn());
            second = server.ProcessId;
        }
        // GetProcessById throws this exception if no process with the id is running.
        Assert.Throws<ArgumentException>(() => Process.GetProcessById(second));
    }
}
