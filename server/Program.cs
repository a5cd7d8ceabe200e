/*
 * Runs the server process from its arguments to its exit code: 0 after a requested stop, 1 for a
 * database or file error, 2 for invalid arguments. Run loads the content, creates the game server
 * and puts it on sockets, then waits for one completion source that a signal or the end of
 * standard input completes. Disposal goes in reverse order, so the socket host stops before the
 * game server that it calls.
 */
namespace Korvo.LocalServer;

using System.Runtime;
using System.Runtime.InteropServices;
using Microsoft.Data.Sqlite;

public static class Program
{
    public static async Task<int> Main(string[] args)
    {
        if (ServerOptions.Parse(args) is not { } options)
        {
            Console.WriteLine(ServerOptions.Help);
            return 2;
        }
        try
        {
            await Run(options);
            return 0;
        }
        catch (SqliteException e)
        {
            Console.Error.WriteLine(
                e.SqliteErrorCode switch
                {
                    SQLitePCL.raw.SQLITE_BUSY => $"Another server is already using {options.DataFolder}.",
                    SQLitePCL.raw.SQLITE_FULL => $"There's no disk space left for {options.DataFolder}.",
                    SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB =>
                        $"The saved games in {options.DataFolder} are damaged. Restore a backup of players.db, or move it away to start over.",
                    _ => $"The saved games in {options.DataFolder} can't be used: {e.Message}",
                }
            );
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine(e.Message);
        }
        return 1;
    }

    static async Task Run(ServerOptions options)
    {
        var end = new TaskCompletionSource();
        // Registered before the slow steps, so that a signal during the start is remembered and
        // ends the server as soon as it reaches the wait.
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);

        Directory.CreateDirectory(options.DataFolder);
        // Compiles the methods that the last start needed in advance, because the player waits for the first sign-in.
        ProfileOptimization.SetProfileRoot(options.DataFolder);
        ProfileOptimization.StartProfile("start.profile");
        var content = GameContent.Load(options.ContentFolder);
        using var server = new GameServer(
            TimeProvider.System,
            new(Path.Combine(options.DataFolder, "players.db")),
            content,
            options.IsTestRealm
        )
        {
            HasTutorial = options.HasTutorial,
        };
        server.Log += line => Console.Error.WriteLine(line);
        await using var host = await SocketHost.Start(server, options.Port);
        // The address is known only after the host has started, because port 0 lets the system
        // choose.
        Console.WriteLine($"Ready at http://{server.Address}");

        // Loads the tables and texts and compiles the fingerprints now, because the first sign-in needs all of them.
        _ = Task.Run(() =>
        {
            _ = (content.Config, Fingerprint.Compute(content.CreateNewPlayer()), content.English);
            server.WarmUp();
        });
        // The copy throws the input away and finishes when the other end closes. The continuation
        // also runs if reading fails.
        if (options.ExitsWithParent)
            _ = Console.OpenStandardInput().CopyToAsync(Stream.Null).ContinueWith(_ => end.TrySetResult());
        await end.Task;

        void Stop(PosixSignalContext signal)
        {
            // Without this, the default handling would end the process before anything is
            // disposed.
            signal.Cancel = true;
            end.TrySetResult();
        }
    }
}
